using System.Net;
using System.Net.Sockets;

namespace Client;

/// Brings one connection into the frame: hands what has arrived to its receivers, then ticks them every 50 ms.
[Place(Places.DispatchCentres)]
public sealed class SimpleMsgDispatchCenter : Component, IGetIpType, IDispatcherCenter
{
    public const int FRAME_TIME = 50;

    /// A server that never stops talking must not keep the frame from ending; the rest waits for the next.
    const double MostSeconds = .25;

    /// Switches delivery and ticks of all centres. What arrives meanwhile waits.
    public static bool netEnabled = true;

    public string m_strCommandNameSpace = "";
    public List<IGameLogicMediator> m_lisGameLogicMediator = [];
    public List<IGameLogicCommand> m_lisGameLogicCommand = [];
    public DispatcherInitInfo m_dispatcherInitInfo = new();
    public IDispatcher? m_dispatcher;
    public IHandleMsgDispatcher? m_handleMsgDispatcher;
    public bool m_bIsAction = true;

    long m_iLastTime = -1;

    public void Init(DispatcherInitInfo dispatcherInitInfo) => m_dispatcherInitInfo = dispatcherInitInfo;

    public void AddCommand(IGameLogicCommand command) => m_lisGameLogicCommand.Add(command);
    public void AddCommand(List<IGameLogicCommand> commands) => m_lisGameLogicCommand.AddRange(commands);
    public void AddMediator(IGameLogicMediator mediator) => m_lisGameLogicMediator.Add(mediator);
    public void AddMediator(List<IGameLogicMediator> mediators) => m_lisGameLogicMediator.AddRange(mediators);

    public void AddCommand(string commandNameSpace)
    {
        m_strCommandNameSpace = commandNameSpace;
        AddCommand(CommandGetterUtil.GetCommand(commandNameSpace));
    }

    /// Builds the connection and registers it. Receivers added later get ticks, but no messages.
    public void StartAction(bool bIsDefault, bool bImmediatelyLink)
    {
        var info = m_dispatcherInitInfo;
        m_handleMsgDispatcher = new BaseHandleMsgDispatcher(m_lisGameLogicMediator, m_lisGameLogicCommand, info.m_dispatcherKey);
        if (info.m_type == DispathcerType.HTTP)
        {
            var http = gameObject.AddComponent<HttpDispatcher>();
            http.Init(info.m_dispatcherKey, info.m_aesDec, info.m_httpDataPack, info.m_logicDataBale, this);
            m_dispatcher = http;
            if (bImmediatelyLink) http.Connect(info.m_strURL, info.m_strBakURL);
        }
        else m_dispatcher = MakeSocket(bImmediatelyLink);

        if (bIsDefault) RegisterDefault(m_dispatcher, m_handleMsgDispatcher);
        else
        {
            InsideMsgUtil.RegisterHandleMsgDispatcher(m_handleMsgDispatcher);
            DispatcherUtil.RegisterDispatcher(info.m_dispatcherKey, m_dispatcher);
        }
    }

    SocketDispatcher MakeSocket(bool link)
    {
        var info = m_dispatcherInitInfo;
        var socket = new SocketDispatcher(info.m_dispatcherKey, info.m_aesDec, info.m_dataBale, info.m_logicDataBale, this);
        socket.SetProxyServerInfo(info.m_strProxyIp, info.m_iProxyPort, info.m_strIntranetIp, info.m_iIntranetPort);
        if (link) socket.BeginToConnect(info.m_strIp, info.m_iPort);
        return socket;
    }

    void RegisterDefault(IDispatcher dispatcher, IHandleMsgDispatcher receivers)
    {
        InsideMsgUtil.RegisterDefaultHandleMsgDispatcher(receivers);
        DispatcherUtil.RegisterDefaultDispatcher(m_dispatcherInitInfo.m_dispatcherKey, dispatcher, this);
    }

    /// The default connection moves to another server.
    public void ChangeConnect(string strHost, uint iPort, string strIntranetHost, uint iIntranetPort)
    {
        var info = m_dispatcherInitInfo;
        if (Alive(m_dispatcher))
        {
            m_dispatcher.Close();
            DispatcherUtil.DestorySocketDispatcher(info.m_dispatcherKey);
        }
        (info.m_strIp, info.m_iPort, info.m_strIntranetIp, info.m_iIntranetPort) = (strHost, iPort, strIntranetHost, iIntranetPort);
        info.m_dataBale = (IDataPack)Activator.CreateInstance(info.m_dataBale.GetType())!;  // half a frame may be left in the old one
        m_dispatcher = MakeSocket(true);
        m_handleMsgDispatcher ??= new BaseHandleMsgDispatcher(m_lisGameLogicMediator, m_lisGameLogicCommand, info.m_dispatcherKey);
        RegisterDefault(m_dispatcher, m_handleMsgDispatcher);
    }

    public void GetIPType(string serverIp, string serverPorts, out string newServerIp, out AddressFamily mIPType)
    {
        newServerIp = Platform.GetIPv6(serverIp, serverPorts);
        mIPType = IPAddress.TryParse(newServerIp, out var address) ? address.AddressFamily : AddressFamily.InterNetwork;
    }

    /// For good: a stopped centre delivers nothing more.
    public void Stop()
    {
        CancelDelayedCalls();
        m_bIsAction = false;
    }

    /// Nobody would hear the server any more, and for the server the player would still be there.
    public override void OnDestroy()
    {
        if (m_handleMsgDispatcher != null) InsideMsgUtil.UnregisterHandleMsgDispatcher(m_handleMsgDispatcher);
        foreach (var mediator in m_lisGameLogicMediator) mediator.Dispose();
        if (m_dispatcher is not SocketDispatcher socket) return;
        if (DispatcherUtil.GetDispatcher(socket.Key) == m_dispatcher) DispatcherUtil.DestorySocketDispatcher(socket.Key);
        else socket.Close();
    }

    public override void OnFrame() => TickFrame();
    public override void OnStep() => TickFixed();

    public void TickFrame()
    {
        if (!m_bIsAction || !netEnabled || !Alive(m_dispatcher) || m_handleMsgDispatcher == null) return;
        Deliver(m_handleMsgDispatcher);

        // At most one tick a frame; after a stall the missed ones follow frame by frame.
        var now = (long)(Time.Real * 1000);
        if (m_iLastTime < 0) m_iLastTime = now;
        else if (now - m_iLastTime >= FRAME_TIME) m_iLastTime += FRAME_TIME;
        else return;
        UpdateFiftyMS();
    }

    /// All messages, then what has become of the connection.
    void Deliver(IHandleMsgDispatcher receivers)
    {
        var enough = Time.Real + MostSeconds;
        while (m_bIsAction && m_dispatcher!.GetMsg() is { } message)
        {
            receivers.HandleMsgDispatcher(message.iMsgType, message.pMsg, message.iLen);
            if (Time.Real > enough) return;
        }
        while (m_bIsAction && m_dispatcher!.GetSocketStatus() is { } status)
        {
            try { receivers.HandleInteralMsgDispatcher(status.m_strMsgType, status.m_content); }
            catch (Exception e) { Log.Exception(e); }
        }
    }

    void UpdateFiftyMS()
    {
        for (var i = 0; i < m_lisGameLogicCommand.Count; i++)
        {
            try { m_lisGameLogicCommand[i].UpdateFiftyMs(); }
            catch (Exception e) { Log.Exception(e); }
        }
        for (var i = 0; i < m_lisGameLogicMediator.Count; i++)
        {
            try { m_lisGameLogicMediator[i].UpdateFiftyMs(); }
            catch (Exception e) { Log.Exception(e); }
        }
    }

    public void TickFixed()
    {
        for (var i = 0; i < m_lisGameLogicMediator.Count; i++) m_lisGameLogicMediator[i].FixedUpdateFiftyMs();
    }

    [ResetStatics]
    static void Reset() => netEnabled = true;
}

/// The receivers of one connection, as they were when it started: commands first, then mediators.
public class BaseHandleMsgDispatcher(List<IGameLogicMediator> mediators, List<IGameLogicCommand> commands, string dispatcherKey) : IHandleMsgDispatcher
{
    readonly List<IGameLogicCommand> m_lisGameLogicCommand = [.. commands];
    readonly List<IGameLogicMediator> m_lisGameLogicMediator = [.. mediators];

    /// A receiver that fails does not keep the message from the others.
    public void HandleMsgDispatcher(int iMsgType, byte[] pMsg, int iLen)
    {
        for (var i = 0; i < m_lisGameLogicCommand.Count; i++)
        {
            try { m_lisGameLogicCommand[i].HandleNetMsg(iMsgType, pMsg, iLen, dispatcherKey); }
            catch (Exception e) { Log.Exception(e); }
        }
        for (var i = 0; i < m_lisGameLogicMediator.Count; i++)
        {
            try { m_lisGameLogicMediator[i].HandleNetMsg(iMsgType, pMsg, iLen, dispatcherKey); }
            catch (Exception e) { Log.Exception(e); }
        }
    }

    /// A failure reaches the sender.
    public void HandleInteralMsgDispatcher(string sMsg, object? content)
    {
        for (var i = 0; i < m_lisGameLogicCommand.Count; i++) m_lisGameLogicCommand[i].HandleInsideMsg(sMsg, content);
        for (var i = 0; i < m_lisGameLogicMediator.Count; i++) m_lisGameLogicMediator[i].HandleInsideMsg(sMsg, content);
    }

    public void ClearGameLogic()
    {
        m_lisGameLogicCommand.Clear();
        m_lisGameLogicMediator.Clear();
    }

    public string GetKey() => dispatcherKey;
    public bool isListenSocketDispatcher(string[] keys) => keys.Contains(dispatcherKey);
}

/// Makes one of every receiver class in the namespaces that contain a text.
public static class CommandGetterUtil
{
    public static List<IGameLogicCommand> GetCommand(string strClassNameSpace) => Make<IGameLogicCommand>(strClassNameSpace);
    public static List<IGameLogicMediator> GetMediator(string strClassNameSpace) => Make<IGameLogicMediator>(strClassNameSpace);

    static List<T> Make<T>(string part) =>
        [.. typeof(CommandGetterUtil).Assembly.GetTypes()
            .Where(t => t is { IsClass: true, IsAbstract: false } && t.Namespace?.Contains(part, StringComparison.Ordinal) == true && t.IsAssignableTo(typeof(T)))
            .Select(t => (T)Activator.CreateInstance(t)!)];
}
