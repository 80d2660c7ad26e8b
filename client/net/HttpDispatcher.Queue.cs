namespace Client;

/// The queue, one request at a time. Scripts fill it and call `ListenerRequest` again and again.
public sealed partial class HttpDispatcher
{
    public List<CHttpRequest> m_readyHttpReq = [], m_lisHttpReq = [];
    long m_lCurrentRequestID;
    bool m_bLock;

    public long GetNextRequestId() => ++m_lCurrentRequestID;

    public void ListenerRequest()
    {
        if (m_bLock) return;
        if (m_lisHttpReq.Count == 0)
        {
            if (m_readyHttpReq.Count == 0) return;
            m_lisHttpReq.Add(m_readyHttpReq[0]);
            m_readyHttpReq.RemoveAt(0);
            m_lisHttpReq[0].Send();
        }
        while (m_lisHttpReq.Count > 0 && Advance(m_lisHttpReq[0])) { }
    }

    /// True when the request has its answer and the next one may be looked at.
    bool Advance(CHttpRequest request)
    {
        var loaded = request.IsLoaded();
        var failed = loaded ? request.GetError() != null : request.IsTimeOut();
        if (!loaded && !failed) return false;
        if (failed && request.NeedReSend())
        {
            request.ReSend();
            return false;
        }

        m_lisHttpReq.RemoveAt(0);
        var type = request.GetMsgType();
        if (failed)
        {
            var detail = loaded ? new SocketDetailInfo("连接失败 ", type, request.GetError()!) : new SocketDetailInfo("连接超时", type, "0");
            if (!loaded) request.CancelRequest();
            Tell(SocketStatusInfo.SOCKET_NOT_LINK, detail);
            return false;
        }
        var text = request.GetResMsg();
        if (text.Length < 2 || !text.All(char.IsAsciiHexDigit))
        {
            Tell(SocketStatusInfo.SOCKET_ERROR, new SocketDetailInfo(text == "" ? "数据为空 " : "数据非法 ", type, "0"));
            return false;
        }
        Deliver(type, text);
        return true;
    }
}
