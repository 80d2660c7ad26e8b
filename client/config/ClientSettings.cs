/*
 * Holds the settings of channels and their sub-channels, and merges the two. A channel's row is
 * found by name; a sub-channel's row is found by the same kind of name together with the app's
 * identifier and the SDK ids. OverrideClientSetting then writes the sub-channel's values into the
 * channel's row itself, so whoever holds that object sees the merged settings from then on. Page
 * addresses and catalogue file names are put together from the fields at each call.
 */
namespace Client;

/// Which servers, pages, ways to log in and features a build has: one row for each channel that it is handed out through.
public sealed class ConfigClientSettingList : TConfigList<ConfigClientSetting>
{
    /// <summary>
    /// The first row with exactly this name wins, case included; null if there is none.
    /// </summary>
    public ConfigClientSetting? FindClientSetting(string name) => values.Find(row => row.name == name);
}

public sealed class ConfigClientSetting : ConfigRowAutoParse
{
    /// <summary>
    /// Both the key for FindClientSetting and the first part of the catalogue's file names, so
    /// changing a name changes which files are asked for.
    /// </summary>
    public string name = "debug";
    public bool isRelease;
    public string serverName = "debug", desc = "", channel = "";
    /// <summary>
    /// Set explicitly because the enum's zero value is EPlatform.all.
    /// </summary>
    public EPlatform device = EPlatform.android;
    public bool gmCmdEnabled = true;
    public string cdn = "", bundleID = "", version = "1.0.1";
    public int androidVersionCode;
    public string productName = "", appWebUrl = "";
    public bool useApkPatch;
    public string miniGameDwnloadUrl = "", miniGameBundleID = "", agent = "";
    public int agentID, agentIdForUpdate;
    public string loginPanel = "Default", sdk = "";
    public int sdkDebugMode = -1;
    public bool isOfficialPkg, showOfficialLogin = true, showSafetyCenter = true, openPrivacyPolicy;
    public bool newPlayerEnabled = true, useNewRegister = true;
    /// <summary>
    /// Made anew for each row, so rows don't share one list of tokens.
    /// </summary>
    public StringList pppyMethod = new();
    public bool isPppyOpen;
    public string privacyPolicyUrl = "", userAgreementUrl = "", thirdPartyShareListUrl = "", logoutUrl = "";
    public string announcementUrl = "", entryUrl = "", byInterfaceUrl = "", registerAccountUrl = "";
    public string registerVerificationCodeUrl = "", changePwdUrl = "", changePwdMsgUrl = "", resetPwdUrl = "";
    public string resetPwdMsgUrl = "", bindAccountUrl = "", bindAccountMsgUrl = "", cancelBindAccountUrl = "";
    public string setSecondPwdUrl = "", customerServiceUrl = "", customerServiceKey = "", launcherChannelName = "";
    public string personalUrl = "";
    public int maxPkgAsset = 1000;
    public bool isMigrateOpen = true, isOfficialRegisterOpen = true, isSdkLoginOpen = true, isOfficialLoginOpen = true;
    public bool isToolSdkLoginOpen, escExitGameEnabled, otherUserNameMaskEnabled, customerServiceEnabled = true;
    public bool teamRoomOpen = true, chatEnabled = true, vipLuckDrawEnabled = true, friendInviteActivityEnabled = true;
    public bool givePropEnabled = true, smallGameEnabled = true, downloadResume;

    public bool IsPppyOpen() => isPppyOpen;
    public string GetCDN() => cdn;
    public string GetVersion() => version;
    /// <summary>
    /// This page and those down to GetPersonalUrl are returned as they stand, without
    /// byInterfaceUrl in front.
    /// </summary>
    public string GetPrivacyPolicyUrl() => privacyPolicyUrl;
    public string GetUserAgreementUrl() => userAgreementUrl;
    public string GetThirdPartyShareListUrl() => thirdPartyShareListUrl;
    public string GetLogoutUrl() => logoutUrl;
    public string GetCustomerServiceUrl() => customerServiceUrl;
    public string GetCustomerServiceKey() => customerServiceKey;
    public string GetPersonalUrl() => personalUrl;

    // Account pages

    public string GetRegisterUrl() => byInterfaceUrl + registerAccountUrl;
    /// <summary>
    /// The two parts are joined with nothing between them, so the table must supply the slash:
    /// "base/" and "code" give "base/code", while "base" and "code" give "basecode". With
    /// byInterfaceUrl empty, the second field has to be the whole address.
    /// </summary>
    public string GetRegisterVerificationCodeUrl() => byInterfaceUrl + registerVerificationCodeUrl;
    public string GetChangePwdUrl() => byInterfaceUrl + changePwdUrl;
    public string GetChangePwdMsgUrl() => byInterfaceUrl + changePwdMsgUrl;
    public string GetResetPwdUrl() => byInterfaceUrl + resetPwdUrl;
    public string GetResetPwdMsgUrl() => byInterfaceUrl + resetPwdMsgUrl;
    public string GetBindAccountUrl() => byInterfaceUrl + bindAccountUrl;
    public string GetBindAccountMsgUrl() => byInterfaceUrl + bindAccountMsgUrl;
    public string GetCancelBindAccountUrl() => byInterfaceUrl + cancelBindAccountUrl;
    public string GetSetSecondPwdUrl() => byInterfaceUrl + setSecondPwdUrl;

    // The files of the asset catalogue

    const string DebugName = "debug_android";

    /// <summary>
    /// The stem of the catalogue and file system names: with the defaults, name "debug" and version
    /// "1.0.1" give "debug_1.0.1". OverrideClientSetting changes neither field, so a sub-channel
    /// uses its channel's files.
    /// </summary>
    public string GetCatalogOverrideName() => $"{name}_{version}";
    public string GetCatalogFileName() => "catalog_" + GetCatalogOverrideName();
    /// <summary>
    /// Continues the example as "debug_1.0.1_FileSystem.dorv"; the Md5 name differs only in its
    /// ending.
    /// </summary>
    public string GetFileSystemName() => GetCatalogOverrideName() + "_FileSystem.dorv";
    public string GetFileSystemNameMd5() => GetCatalogOverrideName() + "_FileSystemMd5.dorv";
    /// <summary>
    /// Swaps the name for the fixed one but keeps this row's version: "debug_android_1.0.1".
    /// </summary>
    public string GetCatalogOverrideNameDebug() => $"{DebugName}_{version}";
    public string GetFileSystemNameDebug() => GetCatalogOverrideNameDebug() + "_FileSystem.dorv";
    public string GetFileSystemNameMd5Debug() => GetCatalogOverrideNameDebug() + "_FileSystemMd5.dorv";

    public override string ToString() =>
        $"name={name} desc={desc} bundleId={bundleID} agentID={agentID} agentIDForUpdate={agentIdForUpdate} "
        + $"isOfficialPkg={isOfficialPkg} isMigrateOpen={isMigrateOpen} isOfficialRegisterOpen={isOfficialRegisterOpen} "
        + $"isSdkLoginOpen={isSdkLoginOpen} isOfficialLoginOpen={isOfficialLoginOpen}";
}

/// What differs from a channel's row for one of its sub-channels.
public sealed class ConfigSubChannelSettingList : TConfigList<ConfigSubChannelSetting>
{
    /// An SDK id that the row leaves empty fits any.
    public ConfigSubChannelSetting? FindSubChannelSetting(string name, string sdkChannelID, string sdkSubChannelID, int sdkMediaID) => values.Find(row =>
        row.name == name && row.bundleID == App.Identifier
        && (row.sdkChannelID == "" || row.sdkChannelID == sdkChannelID)
        && (row.sdkSubChannelID == "" || row.sdkSubChannelID == sdkSubChannelID)
        && (row.sdkMediaID == 0 || row.sdkMediaID == sdkMediaID));

    /// <summary>
    /// Counts by name alone, without the bundle and SDK ids that FindSubChannelSetting also
    /// compares. A count above 0 therefore doesn't mean that a row will be found for this app.
    /// </summary>
    public int FindSubChannelCount(string name) => values.Count(row => row.name == name);
}

public sealed class ConfigSubChannelSetting : ConfigRowAutoParse
{
    /// <summary>
    /// Several rows may share a name, and the first that fits is taken. A row with empty SDK ids
    /// must therefore stand after the more specific rows of the same name and bundle, or it hides
    /// them.
    /// </summary>
    public string name = "", desc = "", apkNameKey = "", sdkChannelID = "", sdkSubChannelID = "";
    /// <summary>
    /// 0 fits any media id, as an empty text does for the other two ids.
    /// </summary>
    public int sdkMediaID;
    public string productName = "", bundleID = "";
    public int agentID, agentIdForUpdate;
    public bool isOfficialPkg, showSafetyCenter = true, useNewRegister = true, showOfficialLogin = true;
    public bool isMigrateOpen = true, isOfficialRegisterOpen = true, isSdkLoginOpen = true, isOfficialLoginOpen = true;
    public bool isToolSdkLoginOpen, escExitGameEnabled, otherUserNameMaskEnabled, customerServiceEnabled = true;
    public bool teamRoomOpen = true, chatEnabled = true, vipLuckDrawEnabled = true, friendInviteActivityEnabled = true;
    public bool givePropEnabled = true, smallGameEnabled = true;

    /// <summary>
    /// Copies by hand, field by field, and changes the object passed in. A value is copied even
    /// when it is empty, 0 or false, so a sub-channel's row must be filled in completely and can't
    /// leave a field to its channel. What isn't listed, such as version, cdn and the page
    /// addresses, stays the channel's. A new field that sub-channels may change has to be added to
    /// this class and to this list.
    /// </summary>
    public void OverrideClientSetting(ConfigClientSetting clientSetting)
    {
        clientSetting.productName = productName;
        // For a row from FindSubChannelSetting this equals App.Identifier, since the search
        // demands it.
        clientSetting.bundleID = bundleID;
        clientSetting.agentID = agentID;
        clientSetting.agentIdForUpdate = agentIdForUpdate;
        clientSetting.showSafetyCenter = showSafetyCenter;
        clientSetting.showOfficialLogin = showOfficialLogin;
        clientSetting.isOfficialPkg = isOfficialPkg;
        clientSetting.useNewRegister = useNewRegister;
        clientSetting.isMigrateOpen = isMigrateOpen;
        clientSetting.isOfficialRegisterOpen = isOfficialRegisterOpen;
        clientSetting.isSdkLoginOpen = isSdkLoginOpen;
        clientSetting.isOfficialLoginOpen = isOfficialLoginOpen;
        clientSetting.isToolSdkLoginOpen = isToolSdkLoginOpen;
        clientSetting.otherUserNameMaskEnabled = otherUserNameMaskEnabled;
        clientSetting.customerServiceEnabled = customerServiceEnabled;
        clientSetting.teamRoomOpen = teamRoomOpen;
        clientSetting.chatEnabled = chatEnabled;
        clientSetting.vipLuckDrawEnabled = vipLuckDrawEnabled;
        clientSetting.givePropEnabled = givePropEnabled;
        clientSetting.friendInviteActivityEnabled = friendInviteActivityEnabled;
        clientSetting.escExitGameEnabled = escExitGameEnabled;
        clientSetting.smallGameEnabled = smallGameEnabled;

        // A name saved in the user's preferences goes before the one in the table, so this has to
        // come after productName is copied above. With "A" in the row and "B" saved, the result is
        // "B"; with nothing saved it stays "A" and the log says "null".
        bool renamed = Preferences.User.Has("changedAppName");
        if (renamed) clientSetting.productName = Preferences.User.GetString("changedAppName");
        Log.Info("changedAppName:" + (renamed ? clientSetting.productName : "null"));
    }

    /// <summary>
    /// Includes the three SDK ids, which tell apart rows that share a name and bundle.
    /// </summary>
    public override string ToString() =>
        $"name={name} desc={desc} bundleId={bundleID} sdkChannelID={sdkChannelID} sdkSubChannelID={sdkSubChannelID} sdkMediaID={sdkMediaID} "
        + $"agentID={agentID} agentIDForUpdate={agentIdForUpdate} isOfficialPkg={isOfficialPkg} isMigrateOpen={isMigrateOpen} "
        + $"isOfficialRegisterOpen={isOfficialRegisterOpen} isSdkLoginOpen={isSdkLoginOpen} isOfficialLoginOpen={isOfficialLoginOpen}isToolSdkLoginOpen={isToolSdkLoginOpen}";
}
