namespace Client;

/// The client's own events: a name and a content, delivered at once to the receivers of one connection.
/// A message sent from a receiver is delivered whole before the first one goes on.
public static class InsideMsgUtil
{
    static readonly Dictionary<string, IHandleMsgDispatcher> m_dicHandleMsgDispatcher = [];
    static string m_sDefaultDispatcherKey = "";

    public static void RegisterHandleMsgDispatcher(IHandleMsgDispatcher handleMsgDispatcher) =>
        m_dicHandleMsgDispatcher[handleMsgDispatcher.GetKey()] = handleMsgDispatcher;

    /// Nothing, when others have taken its key meanwhile.
    internal static void UnregisterHandleMsgDispatcher(IHandleMsgDispatcher handleMsgDispatcher)
    {
        if (m_dicHandleMsgDispatcher.GetValueOrDefault(handleMsgDispatcher.GetKey()) == handleMsgDispatcher) m_dicHandleMsgDispatcher.Remove(handleMsgDispatcher.GetKey());
    }

    public static void RegisterDefaultHandleMsgDispatcher(IHandleMsgDispatcher handleMsgDispatcher)
    {
        m_sDefaultDispatcherKey = handleMsgDispatcher.GetKey();
        RegisterHandleMsgDispatcher(handleMsgDispatcher);
    }

    public static void SendInsideMsg(string msgKey, object? content, string dispatcherKey)
    {
        if (m_dicHandleMsgDispatcher.TryGetValue(dispatcherKey, out var receivers)) receivers.HandleInteralMsgDispatcher(msgKey, content);
    }

    public static void SendInsideMsg(string msgKey, object? content) => SendInsideMsg(msgKey, content, m_sDefaultDispatcherKey);

    /// Plays a record to the receivers as if a server had sent it. The key must be registered.
    public static void SendNetMsg(int iMsgType, object msgStruct, string dispatcherKey) =>
        Play(iMsgType, XConvert.ToByte(msgStruct), dispatcherKey);

    public static void SendNetMsg(int iMsgType, List<object> msgStructs, string dispatcherKey) =>
        Play(iMsgType, XConvert.Join(msgStructs), dispatcherKey);

    static void Play(int type, byte[]? body, string key)
    {
        body ??= [];
        m_dicHandleMsgDispatcher[key].HandleMsgDispatcher(type, body, body.Length);
    }

    [ResetStatics]
    static void Reset()
    {
        m_dicHandleMsgDispatcher.Clear();
        m_sDefaultDispatcherKey = "";
    }
}
