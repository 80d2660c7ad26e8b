using System.Collections.Concurrent;

namespace Client;

/// The HTTP game channel: every request is one signed GET, every reply a message of the request's type.
/// It has no connection of its own; connecting settles the address and may ask the HTTP-DNS service for it.
public sealed partial class HttpDispatcher : Component, IDispatcher
{
    /// What the player is told when a request has failed for good; the flag sends him back to the login scene.
    internal static Action<string, bool>? ShowFailure;

    readonly ConcurrentQueue<Decompression> m_queMsg = new();
    readonly ConcurrentQueue<SocketStatusInfo> m_queSocketExp = new();

    IAesDec m_aesDec = new DefaultAesDec();
    IHttpDataPack m_httpDataPack = new DefaultHttpDataPack();
    ILogicDataPack? m_logicDataPack;

    public string m_strDispatcherKey = "", m_strURL = "", m_strBakURL = "";

    public void Init(string strDispatcherKey, IAesDec aesDec, IHttpDataPack httpDataPack, ILogicDataPack logicDataBale, IGetIpType getIpType)
    {
        m_strDispatcherKey = strDispatcherKey;
        (m_aesDec, m_httpDataPack, m_logicDataPack) = (aesDec, httpDataPack, logicDataBale);
        CAsyncTcpClient.SetIGetIpType(getIpType);
    }

    /// The address is that of the web settings, whatever is asked for.
    public bool Connect(string strUrl, string strBakUrl)
    {
        m_strURL = CenterServerManage.GetHandleRpgMsgUrl();
        m_strBakURL = strBakUrl;
        if (strUrl.Contains("192.168", StringComparison.Ordinal) || !m_bUseDPlus)
        {
            m_lisDplusIPS.Add(Host);
            Tell(SocketStatusInfo.SOCKET_LINK_SUCCESS, m_strURL);
        }
        else GetDPlusIPArr();
        return true;
    }

    public void ChangeConnect(string strUrl, string strBakURL) => Connect(strUrl, strBakURL);

    string Host
    {
        get
        {
            UrlUtil.ParseUrl(m_strURL, out var host, out _, out _);
            return host;
        }
    }

    /// The length of the signed packet; 0 when there is nothing to send.
    public int SendMsg(object obj, int bType, int iTimeOut, bool showWait)
    {
        if (obj == null) return 0;
        if (!XConvert.TryToByte(obj, out var bytes))
        {
            Log.Error("byteMsg is null");
            return 0;
        }
        m_logicDataPack?.Pack(bytes!, bType);
        bytes = m_aesDec.Encrypt(bytes!);
        HttpUtil.Get(m_strURL + m_httpDataPack.Pack(bytes), (code, text) => TakeReply(bType, code, text, showWait), iTimeOut, showWait);
        return bytes.Length;
    }

    void TakeReply(int type, int code, string text, bool isAwaited)
    {
        text = text.Trim();
        if (code == 0 && text == "")
        {
            if (isAwaited) ShowFailure?.Invoke("网络错误,请检查网络并重试", false);        // whom the player waits for has nothing to say
            return;
        }
        // An error page that comes with status 200 is no reply either.
        if (code == 0 && text.All(char.IsAsciiHexDigit))
        {
            Deliver(type, text);
            return;
        }
        // Not the request itself: it holds the user's token, or a password.
        Log.Error($"httpFailed -> {m_strURL} type {type}");
        if (code != 0 && text == "Request timeout") ShowFailure?.Invoke("请求超时,请检查网络并重试", false);
        else ShowFailure?.Invoke("网络错误,请检查网络并重试", true);
    }

    const byte ErrorMark = 255;

    void Deliver(int type, string text)
    {
        var bytes = m_aesDec.Decrypt(m_httpDataPack.unPack(text));
        if (bytes.Length == 0) return;
        if (bytes[0] == ErrorMark) Tell(BaseErrorInfo.BASE_ERROR_INFO, new BaseErrorInfo(bytes, type));
        else m_queMsg.Enqueue(new Decompression(type, bytes, bytes.Length));
    }

    void Tell(string name, object content) => m_queSocketExp.Enqueue(new SocketStatusInfo(name, content));

    public Decompression? GetMsg() => m_queMsg.TryDequeue(out var message) ? message : null;
    public SocketStatusInfo? GetSocketStatus() => m_queSocketExp.TryDequeue(out var status) ? status : null;

    public int SendMsg(object obj, int bType) => SendMsg(obj, bType, 0, false);
    public int SendMsg(object obj, int bType, string otherData) => SendMsg(obj, bType, 0, false);
    public int SendMsg(object obj, int bType, string otherData, int iTimeOut, int iReplayTime) => SendMsg(obj, bType, 0, false);

    // ---- what only sockets know

    public bool Connect(string strHost, uint iPort, Action? callBack = null) => true;
    public void ChangeConnect(string strHost, uint iPort, string strIntranetHost, uint iIntranetPort) { }
    public int SendMsg(List<object> objs, int bType) => 0;
    public int SendMsg(List<object> objs, int bType, string otherData) => 0;
    public int SendMsg(List<object> objs, int bType, string otherData, int iTimeout, int iReplayTime) => 0;
    public void LockMsg() => m_bLock = true;
    public void LockMsgType(List<int> msgTypes) { }
    public void UnlockMsg() => m_bLock = false;
    public void Close() { }
    public bool IsConnect() => true;
    public bool IsProxy() => false;
    public void SetProxyServerInfo(List<string> proxyIp, List<uint> proxyPort, string aimIp, uint aimPort) { }
    public void SetProxyAuthenInfo(object authenInfo) { }

    [ResetStatics]
    static void Reset()
    {
        ShowFailure = null;
        (DnsUrl, DnsKey) = ("", "");
    }
}
