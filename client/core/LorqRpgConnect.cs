/*
 * Carries static session values such as account, room and volumes, and moves the client into a
 * room's scene and back out. LoadGameScene finds the scene for ROOM_TYPE in the config that
 * Prepare loads, and RpgExit picks lobby or login. Results of a web page go to two replaceable
 * callbacks, while purchase calls are answered without a purchase. The choice of a debug server is
 * kept apart from all this, in the user preferences, so it outlasts the run.
 */
namespace Client;

/// What a host application hands over when it starts the battle inside itself, and the way back to it.
public static class LorqRpgConnect
{
    public static int RUN_TYPE { get; set; }
    public static int AGENT_ID { get; set; }
    public static string VERSION { get; set; } = "";
    public static int VERSION_CODE { get; set; }
    public static string BUNDLE_VERSION { get; set; } = "";
    public static string BUNDLE_KEY { get; set; } = "";
    public static string WEB_URL_INTERFACE { get; set; } = "";
    public static float EFFECT_VOLUME { get; set; }
    public static float MUSIC_VOLUME { get; set; }
    public static long CLIENT_BET { get; set; }
    public static bool TELFARE_ENABLE { get; set; }
    public static bool CHAT_ENABLE { get; set; }
    public static int CHAT_VIP { get; set; }
    public static int BANG_TYPE { get; set; }
    public static int USER_ID { get; set; }
    public static string USER_TOKEN { get; set; } = "";
    /// <summary>
    /// Must be set before LoadGameScene, which takes both the room id and the scene name from it.
    /// </summary>
    public static int ROOM_TYPE { get; set; }
    public static int ROOM_MIN_GUN_BET { get; set; }
    public static int ROOM_MAX_GUN_BET { get; set; }
    public static long BNK_MONEY { get; set; }
    public static int PIBO_POINT { get; set; }
    public static int PPPY_EXTRA_GOLD { get; set; }
    public static long MAX_MONEY { get; set; }
    public static int TODAY_INIT_PPPY_NUM { get; set; }
    public static int MAX_PPPY_NUM_ONE_DAY { get; set; }
    public static string ROOM_IP { get; set; } = "";
    public static uint ROOM_PORT { get; set; }
    public static string ROOM_INTRANET_IP { get; set; } = "";
    public static uint ROOM_INTRANET_PORT { get; set; }
    public static uint ENTERRPG_OPEN_ACTIVITY_TYPE { get; set; }

    public static bool s_bEnterDelay, s_bExitDelay;
    public static int s_beforeFrateRate = 60;
    /// <summary>
    /// Either may be null; a result that arrives then is dropped.
    /// </summary>
    public static Action<string>? m_handleWebCloseCallBackSuccess, m_handleWebCloseCallBackFail;

    public static void Prepare()
    {
        GlobalObject.Initialize();
        // The check lets Prepare run again without a second StreamObj.
        if (!StreamMgr.CheckInstance()) ComponentExtension.RegisterSingleton<StreamMgr>(new GameObject("StreamObj"));
        ZERER_Config.GetInstance()?.Load();
    }

    /// <summary>
    /// Raises the flag and loads nothing; roomType isn't kept, as LoadGameScene goes by ROOM_TYPE.
    /// </summary>
    public static void RpgEnter(int roomType) => s_bEnterDelay = true;
    public static void RpgEnterDelay() { }
    public static void RpgExitDelay() { }

    public static void LoadGameScene()
    {
        ResLoader.loadingRoomID = ROOM_TYPE;
        string scene = ZERER_Config.Get()?.roomExtraInfo.GetRoomSceneName(ROOM_TYPE) ?? "";
        // A room without a scene name leaves the current scene running, though loadingRoomID has
        // changed by now.
        if (scene == "") return;
        // Set before the load starts, because the scene loaded next is ZERER_Loading and the
        // room's own scene is known only by this name.
        ResLoader.loadingSceneName = scene;
        ResLoader.LoadSceneAsync("ZERER_Loading");
    }

    /// Back to the lobby, or to the login when the client or its content has to be renewed first.
    public static void RpgExit()
    {
        s_bExitDelay = true;
        ResLoader.UnloadAllAssets();
        // The client's version is asked first: if both it and the catalog have changed, the login
        // opens without autoLogin being set here. A changed catalog alone sets it, and with
        // neither changed the lobby follows.
        if (VersionUpdateManager.Get() is { } version && version.IsNeedUpdate()) ResLoader.LoadLogin();
        else if (AssetBundleCatalogMgr.Get() is { isCatalogChanged: true })
        {
            ResLoader.LoadLogin();
            AppSetting.autoLogin = true;
        }
        else ResLoader.LoadLobby();
    }

    public static string MaskWord(string content) => content;

    /// <summary>
    /// The match is case-sensitive: a text with "success" goes to the success callback, while
    /// "Success" or an empty text goes to the failure one.
    /// </summary>
    public static void HandleWebCloseSuccess(string content) =>
        (content.Contains("success", StringComparison.Ordinal) ? m_handleWebCloseCallBackSuccess : m_handleWebCloseCallBackFail)?.Invoke(content);

    public static void HandleWebCloseFail(string content) => m_handleWebCloseCallBackFail?.Invoke(content);

    // ---- purchases through a host: this client makes none, and says so

    public static void BuyItemWithPiboPoint(int itemId, Action<string>? pppySuccess, Action<string>? messageCallBack, bool bRpgFlag, int productNum)
    {
        // The caller hears back through messageCallBack alone, with an empty text; pppySuccess is
        // not invoked.
        messageCallBack?.Invoke("");
        Log.Error("其实没有购买成功啊");
        Log.Info($"BuyItemWithPiboPoint[{itemId}]");
    }

    public static void OnPppy(int itemId, Action<string>? successCallBack, Action<string>? failCallBack, Action<string>? messageCallBack)
    {
        // Here the refusal goes to failCallBack, and the other two callbacks stay silent.
        failCallBack?.Invoke("");
        Log.Error("其实没有充值成功啊");
        Log.Info($"OnBuy[{itemId}]");
    }

    public static int GetPppyNum(int itemId) => 0;
    public static void InitPiboPointHelper() { }
    /// <summary>
    /// True whatever the numbers, even for an item value of 0, in line with the zero amounts around
    /// it.
    /// </summary>
    public static bool NeedMorePiboPoint(int itemValue, int curPiboPoint) => true;
    public static int GetPiboPointPppyAmount() => 0;
    public static int GetPiboPointItemId() => 0;

    [ResetStatics] static void Reset() => Statics.Restart(typeof(LorqRpgConnect));
}

/// Start parameters, for scripts.
public sealed class GameStartInfo
{
    public int agentId;
    public string version = "";
    /// <summary>
    /// Starts as an empty array, not null, so a script can loop over it before it is filled.
    /// </summary>
    public string[] apiUrl = [];
    public int runType, platformType;
    public string bundleVersion = "", handleMsgVersion = "";
    public int startMode;
}

/// Which server the login debug window has chosen in place of the channel's own.
public static class UtilitySeverSelect
{
    public const string KEY_OVERRIDE_SERVER_URL = "KEY_OVERRIDE_SERVER_URL", KEY_OVERRIDE_DEBUG_SERVER_NAME = "KEY_OVERRIDE_DEBUG_SERVER_NAME",
        DEBUG_SERVER_1_NAME = "debug_server_1", DEBUG_SERVER_2_NAME = "debug_server_2";

    /// <summary>
    /// Asks only whether the key exists, not what is stored under it.
    /// </summary>
    public static bool HasOverrideServerUrl() => Preferences.User.Has(KEY_OVERRIDE_SERVER_URL);
    public static void SetOverrideDebugServerName(string serverName) => Preferences.User.SetString(KEY_OVERRIDE_DEBUG_SERVER_NAME, serverName);
    public static void ResetOverrideDebugServerName() => SetOverrideDebugServerName("");
    public static string GetOverrideDebugServerName() => Preferences.User.GetString(KEY_OVERRIDE_DEBUG_SERVER_NAME);
    /// <summary>
    /// Compares the whole name, so a stored name that is neither constant selects neither server.
    /// </summary>
    public static bool IsSelectDebugServer1() => GetOverrideDebugServerName() == DEBUG_SERVER_1_NAME;
    public static bool IsSelectDebugServer2() => GetOverrideDebugServerName() == DEBUG_SERVER_2_NAME;

    public static void ClearSelectDebugServer()
    {
        // The key has to be deleted: overwritten with an empty text it would still exist, and
        // HasOverrideServerUrl would go on reporting an override. The name is compared by value,
        // so blanking it is enough.
        Preferences.User.Delete(KEY_OVERRIDE_SERVER_URL);
        ResetOverrideDebugServerName();
    }
}
