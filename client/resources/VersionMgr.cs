/*
 * Holds two separate update checks. The first downloads a version file from the content server,
 * compares it number by number with the local version and, only if the server's is higher, fetches
 * the update text and the package's checksum. The second asks a web interface, turns its JSON
 * reply into a VersionUpdateInfo and, if that calls for an update, stops background loading and
 * automatic login. The coroutines of the first must run to their end before its properties mean
 * anything; the second gets its answer in a callback.
 */
using System.Collections;
using System.Globalization;

namespace Client;

/// Learns from the content server whether a newer client exists, and where it is.
public sealed class VersionMgr : SingletonObject<VersionMgr>
{
    /// <summary>
    /// None also stands for a check that hasn't run or has failed, so it is no proof that the
    /// client is current.
    /// </summary>
    public enum EUpdateType { None, Big }

    string mNetVersion = "", mNetApkMd5 = "", mUpdateInfo = "";
    EUpdateType mUpdateType;

    public string netVersion => mNetVersion;
    public string netApkMd5 => mNetApkMd5;
    public string updateInfo => mUpdateInfo;
    public EUpdateType updateType => mUpdateType;

    static string ChannelFile(string name) => $"{AppSetting.GetCDN()}{AppSetting.GetChannelName()}/{name}{Util.TimeStamp()}";

    /// Made by the login scene, wanted in all others.
    public override void OnFirstFrame()
    {
        if (GlobalObject.Get() is { } home) transform.SetParent(home.transform, keepWorld: false);
    }

    public IEnumerator CoCheckClientVersion()
    {
        // Once a newer version is known it isn't asked for again; a result of None is checked anew
        // on each call.
        if (mUpdateType == EUpdateType.Big) yield break;
        string url = ChannelFile("version.dorv");
        Log.Info("versionURL=" + url);
        using (var request = WebRequest.Get(url))
        {
            yield return request.Finished;
            if (request.Succeeded)
            {
                mNetVersion = request.Text.Trim();
                Log.Info("NetVersion=" + mNetVersion);
                UpdateType(Tokens(mNetVersion), Tokens(AppSetting.GetLocalVersion()));
            }
        }
        // These come after the comparison because both end at once while the type is None, and
        // because the package address may contain the version just read.
        yield return GetUpdateInfo();
        yield return GetNetApkMd5();
    }

    static StringList Tokens(string version)
    {
        var tokens = new StringList();
        tokens.Parse(version, '.');
        return tokens;
    }

    /// The first number that differs decides; what one has more than the other does not count.
    void UpdateType(StringList netVersion, StringList curVersion)
    {
        // With 1.3.0 on the server and 1.2.9 here, the second pair decides, 3 over 2, and the last
        // is never looked at. 1.2 against 1.2.1 finds no difference, so the type stays as it was.
        foreach (var (net, own) in netVersion.variables.Zip(curVersion.variables))
            if (net.intValue != own.intValue)
            {
                mUpdateType = net.intValue > own.intValue ? EUpdateType.Big : EUpdateType.None;
                return;
            }
    }

    public IEnumerator GetUpdateInfo()
    {
        if (mUpdateType == EUpdateType.None) yield break;
        string url = ChannelFile("updateinfo.dorv");
        Log.Info("UpdateInfo=" + url);
        using var request = WebRequest.Get(url);
        yield return request.Finished;
        if (request.Succeeded) mUpdateInfo = request.Text;
    }

    public IEnumerator GetNetApkMd5()
    {
        if (mUpdateType == EUpdateType.None) yield break;
        string url = $"{GetApkDwnloadUrl()}.md5{Util.TimeStamp()}";
        Log.Info("dwnload apk md5:" + url);
        using var request = WebRequest.Get(url);
        yield return request.Finished;
        // A failed request clears the checksum, which makes GetApkDwnloadUrlWithMd5 fall back to
        // the time stamp.
        mNetApkMd5 = request.Succeeded ? request.Text : "";
        if (request.Succeeded) Log.Info(mNetApkMd5);
    }

    public IEnumerator CoCheckFromLobby()
    {
        yield return CoCheckClientVersion();
        // If an earlier check already found a newer version, the one above ends without a request
        // and this goes to the login scene straight away.
        if (mUpdateType == EUpdateType.Big) ResLoader.LoadLogin();
    }

    public bool IsCheckForApkUpdateEnabled() => !Util.IsPC() && AppSetting.clientSetting?.useApkPatch == true;
    public bool IsCheckForWebUpdateEnabled() => !Util.IsPC() && WebUrl != "";

    static string WebUrl => AppSetting.clientSetting?.appWebUrl ?? "";
    static bool IsPackage => WebUrl.EndsWith(".apk", StringComparison.OrdinalIgnoreCase);

    /// <summary>
    /// A configured address ending in .apk is taken as it is. Otherwise it is a prefix: channel abc
    /// and version 1.3.0 add abc_1.3.0.apk, so mNetVersion must have been read first.
    /// </summary>
    public string GetApkDwnloadUrl() => IsPackage ? WebUrl : $"{WebUrl}{AppSetting.GetChannelName()}_{mNetVersion}.apk";

    /// <summary>
    /// The checksum is added only to an address built from channel and version; a fixed package
    /// address gets the time stamp even when a checksum is known.
    /// </summary>
    public string GetApkDwnloadUrlWithMd5() => GetApkDwnloadUrl() + (!IsPackage && mNetApkMd5 != "" ? "?md5=" + mNetApkMd5 : Util.TimeStamp());
}

public sealed class VersionUpdateInfo
{
    public int updateType, updateState;
    public string? updateContent, newVersionUrl;

    public bool isUseStore => updateType == 1;
    /// <summary>
    /// Any state but 0 asks for an update, but only 1 forces it: a state of 2 gives isNeedUpdate
    /// true and isForce false.
    /// </summary>
    public bool isNeedUpdate => updateState != 0;
    public bool isForce => updateState == 1;
}

/// Asks the game's web interface whether this client must update.
public sealed class VersionUpdateManager : GlobalSingletonObject<VersionUpdateManager>
{
    Dictionary<string, string>? mUpdateInfo;

    public Dictionary<string, string>? updateInfo => mUpdateInfo;
    /// <summary>
    /// Null until a reply has been parsed, and IsNeedUpdate is false until then. A later reply that
    /// can't be parsed leaves the previous object here, though it clears mUpdateInfo.
    /// </summary>
    public VersionUpdateInfo? versionUpdateInfo;

    internal bool IsNeedUpdate() => versionUpdateInfo?.isNeedUpdate == true;

    public string GetVersionUpdateUrl() =>
        $"{AppSetting.clientSetting?.byInterfaceUrl}version/getUpdateInfo.do?agentId={AppSetting.GetAgentIdForUpdate()}&version={AppSetting.GetLocalVersion()}";

    public void GetUpdateInfo()
    {
        string url = GetVersionUpdateUrl();
        Log.Info("GetUpdateInfo url=" + url);
        HttpUtil.Get(url, OnReply);
    }

    void OnReply(int code, string reply)
    {
        if (code != 0 || reply == "") return;
        Log.Info("GetUpdateInfo " + reply);
        try
        {
            // Values become text whatever their JSON type, so 1 and "1" read the same in GetField.
            // A reply of JSON null throws nothing but gives null, and ends in the same error
            // below.
            mUpdateInfo = JsonUtil.DeserializeObject<Dictionary<string, object?>>(reply)?.ToDictionary(pair => pair.Key, pair => $"{pair.Value}");
        }
        catch (Exception)
        {
            mUpdateInfo = null;
        }
        if (mUpdateInfo is null)
        {
            Log.Error("GetUpdateInfo JsonConvert.DeserializeObject failed:" + reply);
            return;
        }
        // GetField reads from mUpdateInfo, so the fields can be filled only after the parse has
        // succeeded.
        var info = versionUpdateInfo = new VersionUpdateInfo();
        GetField("updateState", out info.updateState);
        GetField("updateContent", out info.updateContent);
        GetField("url", out info.newVersionUrl);
        GetField("type", out info.updateType);
        Log.Info($"GetUpdateInfo updateState={info.updateState}");
        Log.Info($"GetUpdateInfo updateContent={info.updateContent}");
        Log.Info($"GetUpdateInfo url={info.newVersionUrl}");
        Log.Info($"GetUpdateInfo type={info.updateType}");
        if (info.isNeedUpdate) StopForUpdate();
    }

    /// <summary>
    /// Runs for optional updates as well as forced ones, since the caller tests isNeedUpdate. It
    /// clears the background load setting and also stops the load that may be running.
    /// </summary>
    static void StopForUpdate()
    {
        AppSetting.assetBackgroundLoad = false;
        AssetBundleCatalogMgr.Get()?.StopBackgroundLoad();
        Log.Info("GetUpdateInfo found new version, cancel background asset dload");
        AppSetting.autoLoginEnabled = AppSetting.autoLogin = false;
    }

    /// 0 for what is missing or no number.
    public void GetField(string name, out int value)
    {
        // The string out argument selects the other overload. A missing field gives null, which
        // TryParse turns into 0, just as it does with text such as 1.5.
        GetField(name, out string? text);
        _ = int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out value);
    }

    public void GetField(string name, out string? value) => value = mUpdateInfo?.GetValueOrDefault(name);
}
