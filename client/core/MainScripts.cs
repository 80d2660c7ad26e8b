namespace Client;

/// The login scene. Its script may send requests from "OnStandardLogin" on, so the channel opens at once, and the usual
/// steps then run a second time; the first dispatch centre lives on for the answers.
public sealed class LoginMain : LuaSceneMainScript
{
    public override void Init()
    {
        base.Init();
        CenterServerManage.LoadConfig();
        m_httpInitInfo = HttpChannel();
        m_httpMediatorList.Add(new ZERER_LoginLogicMediator("ZERER_HttpMediator"));
        Connect();
        BindingLua("LoginMain");
        OnResReady();
        GDUtil.init(typeof(FactoryPlayerNode), typeof(FactoryTableItem), typeof(FactoryGlobalParams), false);
        CallFunc("OnStandardLogin");
        RPG_SdkManager.Need().InitSDK();
        Log.Info("clear 特权加成数据");
        LuaManager.Need().Try(lua => lua.ClearPrivilegeAdditionSingleton());
    }
}

public sealed class LobbyMain : LuaSceneMainScript
{
    public override void Init()
    {
        base.Init();
        m_httpInitInfo = HttpChannel();
        InteractiveManager.Get()?.Init(UIManager.UI_CAMERA, Camera.Main, Layers.Mask("GameGun", "GameFish", "GameBoss", "GameExtra"));
    }

    public override void OnResReady()
    {
        BindingLua("LobbyMain");
        m_httpMediatorList.Add(new ZERER_LobbyLogicMediator("ZERER_HttpMediator"));
        GDUtil.init(typeof(ZERER_GamePlayerNode), typeof(ZERER_LobbyTableItem), typeof(ZERER_LobbyGlobalParam), false);
        base.OnResReady();
    }
}

/// The scene between two others shows the loading window and nothing else, and leads on to the room that was asked for.
public sealed class LoadingLevelStartor : LuaSceneMainScript
{
    public override void StartScene()
    {
        base.StartScene();
        UILoadingWindow.Get()?.ShowInstant();
    }

    public override void OnResReady()
    {
        base.OnResReady();
        if (ResLoader.loadingRoomID > 0) ResLoader.LoadSceneFromID(ResLoader.loadingRoomID);
    }
}

public sealed class GameBeforeMain : LuaSceneMainScript
{
    public override void OnResReady()
    {
        base.OnResReady();
        LuaManager.Need().Try(lua => lua.DoHotfix("CommonFix"));
    }
}

/// The connection to the team-up server, beside the lobby's own.
public sealed class TeamUpMain : LuaSceneMainScript
{
    public override void Init()
    {
        base.Init();
        m_mainInitInfo = new DispatcherInitInfo
        {
            m_strIp = ZERER_GlobalData.teamUpSocketIp, m_strIntranetIp = ZERER_GlobalData.teamUpSocketIp,
            m_iPort = ZERER_GlobalData.teamUpSocketPort, m_iIntranetPort = ZERER_GlobalData.teamUpSocketPort,
            m_strProxyIp = ZERER_GlobalData.g_szProxyIp, m_iProxyPort = ZERER_GlobalData.g_iProxyPort,
            m_dispatcherKey = $"{ZERER_GlobalData.teamUpSocketIp}:{ZERER_GlobalData.teamUpSocketPort}",
            m_logicDataBale = new TeamUpLogicDataPack(),
        };
    }

    public override void OnResReady()
    {
        BindingLua("TeamUpMain");
        m_mainMediatorList.Add(new TeamUpLogicMediator("TeamUpUdpMediator"));
        GDUtil.init(typeof(ZERER_GamePlayerNode), typeof(ZERER_GameTableItem), typeof(ZERER_GameGlobalParam), true);
        var channel = m_mainInitInfo!;
        if (GDUtil.globalParams is ZERER_GameGlobalParam game)
            game.SetFishChildInfo(channel.m_strIp, channel.m_iPort, channel.m_strIntranetIp, channel.m_iIntranetPort);
        base.OnResReady();
    }

    /// The earlier connection and its dispatch centre go first: two of them would tick every listener twice.
    public void ReConnect()
    {
        Close();
        foreach (var center in gameObject.GetComponents<SimpleMsgDispatchCenter>())
        {
            if (!ReferenceEquals(center.m_dispatcherInitInfo, m_mainInitInfo)) continue;
            center.m_lisGameLogicMediator.Clear();              // they go on in the next one
            DestroyNow(center);
        }
        Connect();
    }

    public void Close() => Close(m_mainInitInfo);

    public override void EndScene()
    {
        base.EndScene();
        Log.Info("TeamUp destroy");
    }
}

public sealed class TeamUpLogicMediator(string luaFileName) : LuaLogicMediator(luaFileName);
