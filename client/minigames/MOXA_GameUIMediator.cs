namespace Client;

/// Hears the cascade's server: keeps the books of the session, makes a round's stones ready and hands it to the view.
public class MOXA_GameUIMediator : IGameLogicMediator
{
    public static MOXA_GameUIMediator? m_instance;

    public int m_ikeepTime;
    /// Parent of every message box.
    public GameObject? m_uiRootObj;
    /// None in the tutorial.
    public MOXA_Main? m_gameMain;

    public static MOXA_GameUIMediator GetInstnace() => m_instance ??= new MOXA_GameUIMediator();

    [ResetStatics]
    public static void ReleaseInstance() => m_instance = null;

    public virtual void HandleNetMsg(int iMsgType, byte[] pMsg, int iLen, string strSocketDispatcherKey) { }
    public virtual void HandleInsideMsg(string strMsgType, object? msgContent) { }
    public virtual void UpdateFiftyMs() { }
    public virtual void FixedUpdateFiftyMs() { }
    public virtual void Dispose() { }

    /// After a lost connection, or when the player returns to the game.
    public void ReConnect() { }
    public void GameContinueEvent() => ReConnect();

    /// The channel's answer to an identity check, in the tutorial.
    public void OnVerifyIdResult(string result, string msg) { }

    /// True when the round's first stones already hold an upright row that pays.
    public bool IsHaveMinLine() => false;

    public void SendSetBetGuide() => LuaManager.Get()?.Try(lua => lua.LuaEnv.Run("UIUtil.SetGuideCompleted('MOXABetGuide')", "chunk"));
}
