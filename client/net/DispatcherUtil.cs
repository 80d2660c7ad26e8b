/*
 * Keeps the table of connections by key through which messages leave, whether over sockets or
 * HTTP. SendMsg and SendOtherMsg look up the key and hand the message to the IDispatcher found
 * there; without a key, they use the default set by RegisterDefaultDispatcher. LuaDispatcherUtil
 * offers the same to scripts with byte arrays, and DispatcherInitInfo gathers the settings and
 * packers of one connection. The table is a plain dictionary without a lock.
 */
using System.Buffers.Binary;

namespace Client;

public enum DispathcerType { SOCKET, HTTP }

/// Describes one connection. The pieces hold its state: they serve no second one.
public sealed class DispatcherInitInfo
{
    public DispathcerType m_type = DispathcerType.SOCKET;
    public string m_dispatcherKey = "";

    public string m_strIp = "";
    public uint m_iPort;
    public string m_strURL = "", m_strBakURL = "";

    /// Proxies, and the server's address as they see it.
    public List<string> m_strProxyIp = [];
    public List<uint> m_iProxyPort = [];
    public string m_strIntranetIp = "";
    public uint m_iIntranetPort;

    public IAesDec m_aesDec = new DefaultAesDec();
    public ILogicDataPack m_logicDataBale = new DefaultLogicPacker();
    /// <summary>
    /// Keeps a torn frame and the bodies not yet fetched, so two connections sharing it would mix
    /// their bytes.
    /// </summary>
    public IDataPack m_dataBale = new DefaultDataPack();
    public IHttpDataPack m_httpDataPack = new DefaultHttpDataPack();
}

/// All connections by their keys. Who sends knows a key, never a connection; to an unknown key nothing is sent.
public static class DispatcherUtil
{
    public static Dictionary<string, IDispatcher> m_dicDispatcher = [];
    public static string m_strDefaultDispatcherKey = "";
    public static IDispatcherCenter? m_dispatcherCenter;

    public static void RegisterDefaultDispatcher(string strKey, IDispatcher dispatcher, IDispatcherCenter center)
    {
        // A former default under another key stays registered and open.
        m_strDefaultDispatcherKey = strKey;
        m_dispatcherCenter = center;
        RegisterDispatcher(strKey, dispatcher);
    }

    /// A socket connection whose place is taken is closed: nobody could reach it any more.
    public static void RegisterDispatcher(string strKey, IDispatcher dispatcher)
    {
        // The comparison keeps a dispatcher that is registered again under its own key from being
        // closed. Other kinds are replaced without a Close.
        if (GetDispatcher(strKey) is SocketDispatcher earlier && earlier != dispatcher) earlier.Close();
        m_dicDispatcher[strKey] = dispatcher;
    }

    public static IDispatcherCenter? GetDispatcherCenter() => m_dispatcherCenter;
    public static IDispatcher? GetDispatcher(string strKey) => m_dicDispatcher.GetValueOrDefault(strKey);

    public static void SendMsg(int msgType, object obj, string strDispatcherKey) => GetDispatcher(strDispatcherKey)?.SendMsg(obj, msgType);
    public static void SendMsg(int msgType, object obj, string strDispatcherKey, int timeOut, bool showWait) => GetDispatcher(strDispatcherKey)?.SendMsg(obj, msgType, timeOut, showWait);
    /// <summary>
    /// Picked by the argument's static type: a list held in a variable of type object goes to the
    /// overloads above and is passed on as a single object.
    /// </summary>
    public static void SendMsg(int msgType, List<object> objs, string strDispatcherKey) => GetDispatcher(strDispatcherKey)?.SendMsg(objs, msgType);
    public static void SendMsg(int iMsgType, object obj) => SendMsg(iMsgType, obj, m_strDefaultDispatcherKey);
    public static void SendMsg(int iMsgType, List<object> objs) => SendMsg(iMsgType, objs, m_strDefaultDispatcherKey);

    public static void SendOtherMsg(int iMsgType, object obj, string otherData, int iTimeOut, int iReplayTime, string strDispatcherKey) =>
        GetDispatcher(strDispatcherKey)?.SendMsg(obj, iMsgType, otherData, iTimeOut, iReplayTime);
    public static void SendOtherMsg(int iMsgType, List<object> objs, string otherData, int iTimeOut, int iReplayTime, string strDispatcherKey) =>
        GetDispatcher(strDispatcherKey)?.SendMsg(objs, iMsgType, otherData, iTimeOut, iReplayTime);

    public static void DestorySocketDispatcher(string strKey)
    {
        // Closes whatever kind stands under the key. It is taken out first, so code that runs
        // during Close no longer finds it.
        if (m_dicDispatcher.Remove(strKey, out var dispatcher)) dispatcher.Close();
    }

    public static void CloseAllSocket()
    {
        // Goes over a copy, since the loop takes entries out of the dictionary. Connections of
        // other kinds stay.
        foreach (var (key, dispatcher) in m_dicDispatcher.ToArray())
            if (dispatcher is SocketDispatcher) DestorySocketDispatcher(key);
    }

    public static void DestroyAll()
    {
        // Close must not register a new key here: adding to the dictionary during this loop
        // throws. The default key and the centre are kept; Reset clears those.
        foreach (var dispatcher in m_dicDispatcher.Values) dispatcher.Close();
        m_dicDispatcher.Clear();
    }

    /// <summary>
    /// Counts by IsConnect, not by class: a socket that is not connected is left out, and another
    /// kind that reports a connection is included.
    /// </summary>
    public static int GetSocketDispatcherCount() => m_dicDispatcher.Values.Count(d => d.IsConnect());

    [ResetStatics]
    static void Reset()
    {
        DestroyAll();
        m_strDefaultDispatcherKey = "";
        m_dispatcherCenter = null;
    }
}

/// How scripts send: records that they wrote themselves, as bytes.
public static class LuaDispatcherUtil
{
    public static void SendMsg(int iMsgType, byte[] obj) => DispatcherUtil.SendMsg(iMsgType, (object)obj);
    public static void SendMsgTo(int msgType, byte[] obj, string strDispatcherKey) => DispatcherUtil.SendMsg(msgType, (object)obj, strDispatcherKey);
    public static void SendMsgTo(int msgType, byte[] obj, string strDispatcherKey, int timeOut, bool showWait) =>
        DispatcherUtil.SendMsg(msgType, obj, strDispatcherKey, timeOut, showWait);

    /// <summary>
    /// Swaps the four bytes on any machine: 1 becomes 16777216, and a second call restores it.
    /// </summary>
    public static int HostToNetworkOrder(int host) => BinaryPrimitives.ReverseEndianness(host);
}
