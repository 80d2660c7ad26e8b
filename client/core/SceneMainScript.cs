namespace Client;

/// A scene's main script: loads the tables, describes the scene's connections and who listens on them, and opens them on
/// the next frame, when everything else in the scene has been created.
public abstract class SceneMainScript<T> : LuaBehaviourBase where T : SceneMainScript<T>
{
    /// The bulletin channel connects as soon as it is opened.
    public bool m_backupImmediatelyLinkEnable;

    protected DispatcherInitInfo? m_mainInitInfo, m_bullInitInfo, m_httpInitInfo;
    protected readonly List<IGameLogicCommand> m_mainCommandList = [], m_bullCommandList = [];
    protected readonly List<IGameLogicMediator> m_mainMediatorList = [], m_bullMediatorList = [], m_httpMediatorList = [];

    public virtual void Init() { }
    public virtual void OnResReady() { }
    public virtual void OnNetReady() { }

    public sealed override void ForwardAwake() => StartScene();
    public sealed override void ForwardDestroy() => EndScene();

    public virtual void StartScene()
    {
        base.ForwardAwake();
        ZERER_Config.GetInstance()?.Load();
        Init();
        OnResReady();
        TimerManager.Need().AddNextFrameEvent(Connect);
    }

    public virtual void EndScene()
    {
        base.ForwardDestroy();
        Close(m_mainInitInfo);
        Close(m_bullInitInfo);
    }

    protected static void Close(DispatcherInitInfo? channel)
    {
        if (channel is { m_type: DispathcerType.SOCKET }) DispatcherUtil.DestorySocketDispatcher(channel.m_dispatcherKey);
    }

    public void Connect()
    {
        Open(m_mainInitInfo, m_mainCommandList, m_mainMediatorList, isDefault: true, connectNow: true);
        Open(m_bullInitInfo, m_bullCommandList, m_bullMediatorList, isDefault: false, m_backupImmediatelyLinkEnable);
        Open(m_httpInitInfo, [], m_httpMediatorList, isDefault: false, connectNow: true);
        OnNetReady();
    }

    void Open(DispatcherInitInfo? channel, List<IGameLogicCommand> commands, List<IGameLogicMediator> mediators, bool isDefault, bool connectNow)
    {
        if (channel is null) return;
        var center = gameObject.AddComponent<SimpleMsgDispatchCenter>();
        center.Init(channel);
        center.AddCommand(commands);
        center.AddMediator(mediators);
        center.StartAction(isDefault, connectNow && channel is not { m_type: DispathcerType.SOCKET, m_strIp: "" });
    }

    /// The signed requests to the web service; the same in every scene.
    protected static DispatcherInitInfo HttpChannel()
    {
        string url = CenterServerManage.GetHandleRpgMsgUrl();
        var channel = new DispatcherInitInfo
        {
            m_type = DispathcerType.HTTP,
            m_dispatcherKey = url, m_strURL = url, m_strBakURL = url,
            m_aesDec = new HttpAesDecMD5(),
            m_logicDataBale = new HttpLogicDataPackDefault(0, ""),
            m_httpDataPack = new HttpDataPackDefault(),
        };
        (HexUtil.m_aesDec, HexUtil.m_logicDataPack, HexUtil.m_httpDataPack) = (channel.m_aesDec, channel.m_logicDataBale, channel.m_httpDataPack);
        return channel;
    }
}
