/*
 * Carries one queued web request through its tries. After Send, IsLoaded is polled, and it starts
 * the next try itself when one has failed. Each Send makes a fresh CSimpleHttp, so a cancelled
 * visit cannot write into its successor's result. CancelRequest gives the request up, while ReSend
 * moves it once to the second address.
 */
namespace Client;

/// A request in the queue of the HTTP channel, with its tries and its backup address.
public sealed class CHttpRequest([OwnPath] string url, [OwnPath] string? url2, string msg, long lRequestID, int iMsgType, string otherData, int iDelayMaxTime, int iTryConnectMaxCount, string? dplusip)
{
    string m_strReqMsg = url + msg + otherData;
    CSimpleHttp? m_cSimpleHttp;
    double m_iSendTime;
    string? m_strError;
    byte[]? m_sResBytes;
    int m_iAlreadyTryConnect;
    bool m_bRetry;

    public void Send()
    {
        // Connecting gets five seconds more than iDelayMaxTime: 10 gives 15, and 0, which switches
        // IsTimeOut off, gives 5.
        m_cSimpleHttp = new CSimpleHttp { ConnectTimeOut = iDelayMaxTime + 5 };
        if (m_bRetry)
        {
            // The backup is asked under the primary's name.
            UrlUtil.ParseUrl(url, out var host, out _, out _);
            m_cSimpleHttp.Host = host;
        }
        else m_cSimpleHttp.DplusIP = dplusip;
        m_cSimpleHttp.AsyncVisit(m_strReqMsg);
        m_iSendTime = Time.Real;
        m_iAlreadyTryConnect++;
    }

    public bool IsStarLoad() => m_cSimpleHttp != null;

    /// Sends again after a failure, until all tries are used up.
    public bool IsLoaded()
    {
        if (m_cSimpleHttp is not { isDone: true }) return false;
        if (m_cSimpleHttp.error == null) return true;
        Log.Warn("error: " + m_cSimpleHttp.error);
        // The count includes the try that just failed, so with iTryConnectMaxCount 2 the third
        // failure is final. True then means finished, not successful; GetError tells which.
        if (m_iAlreadyTryConnect > iTryConnectMaxCount) return true;
        Send();
        return false;
    }

    public bool IsTimeOut() => iDelayMaxTime > 0 && Time.Real - m_iSendTime > iDelayMaxTime;

    public void CancelRequest()
    {
        m_cSimpleHttp?.CancelRequest();
        m_cSimpleHttp = null;
        // GetError gives this text only while there is no visit, hence the null above.
        m_strError = "request is timeout.";
    }

    public bool NeedReSend() => !string.IsNullOrEmpty(url2) && !m_bRetry;

    public void ReSend()
    {
        if (!NeedReSend()) return;
        m_cSimpleHttp?.CancelRequest();
        // Must precede Send, which chooses the Host name by it. NeedReSend is false from here on.
        m_bRetry = true;
        m_strReqMsg = url2 + msg + otherData;
        Send();
    }

    public string? GetError() => m_cSimpleHttp != null ? m_cSimpleHttp.error : m_strError;
    public string GetResMsg() => m_cSimpleHttp?.text ?? "";
    public byte[]? GetResBytes() => m_sResBytes ??= m_cSimpleHttp?.bytes?.ToArray();
    public int GetMsgType() => iMsgType;
    public long GetUniqueID() => lRequestID;
    public long GetReqID() => lRequestID;
    public int GetTimeOut() => iDelayMaxTime;
    public string GetURL() => url;
    public string? GetURL2() => url2;
    public string GetMsgContent() => msg;
}
