namespace Client;

/// A battle that no server plays. The mode's script does: what the battle sends comes to it, and it answers through a server
/// of this process, whose records take the same road as real ones.
public abstract class LocalGameMain : GameMain
{
    const string SetUp = "SetupGuideRes", OnRecord = "HandleInterceptObjMsg", OnRecords = "HandleInterceptObjListMsg";

    LocalBattleServer server = null!;
    LocalDispatcher dispatcher = null!;
    BaseHandleMsgDispatcher receivers = null!;

    protected abstract LocalBattleServer NewServer(string script);
    protected abstract LocalDispatcher NewDispatcher();

    /// Before the map is there.
    protected virtual void BeforeMap() { }

    public override void OnResReady()
    {
        base.OnResReady();
        BeforeMap();
        GameMapManager.Get()?.InitScene();
        CallFunc(SetUp, server, this);
    }

    /// Nobody sits down here, so the battle's key stays empty.
    public override void SetRunData()
    {
        GDUtil.init(typeof(ZERER_GamePlayerNode), typeof(ZERER_GameTableItem), typeof(ZERER_GameGlobalParam), false);
        var session = (ZERER_GameGlobalParam)GDUtil.globalParams;
        ZERER_GlobalData.m_serverRoomType = session.m_iRoomType = LorqRpgConnect.ROOM_TYPE;
        ZERER_GlobalData.InitClentBet();
        m_httpInitInfo = HttpChannel();
        m_httpMediatorList.Add(new ZERER_LoginLogicMediator("ZERER_HttpMediator"));

        server = NewServer("ZERER_GameUdpMediator");
        dispatcher = NewDispatcher();
        receivers = new BaseHandleMsgDispatcher([server], [], session.m_strFishChildKey);
        InsideMsgUtil.RegisterHandleMsgDispatcher(receivers);
        DispatcherUtil.RegisterDispatcher(session.m_strFishChildKey, dispatcher);
    }

    public override void ConnectBull() { }

    public override void EndScene()
    {
        base.EndScene();
        server.Dispose();
        InsideMsgUtil.UnregisterHandleMsgDispatcher(receivers);
        if (DispatcherUtil.GetDispatcher(receivers.GetKey()) == dispatcher) DispatcherUtil.DestorySocketDispatcher(receivers.GetKey());
    }

    public override void OnStep() => TickMediator();

    public void TickMediator() => server.UpdateFiftyMs();

    public void HandleInterceptObjMsg(object record, int type) => CallFunc(OnRecord, record, type);
    public void HandleInterceptObjListMsg(List<object> list, int type) => CallFunc(OnRecords, list, type);

    /// The script counts the dead, and knows what comes next.
    internal void CountDead(int monsterType) => CallFunc("IncreaseDeadMonsterAmount", monsterType, 1);
}
