using System.Net.Sockets;

namespace Client;

/// A connection to a server. It may receive on other threads; everything here is called on the main thread.
public interface IDispatcher
{
    bool Connect(string strHost, uint iPort, Action? callBack = null);
    bool Connect(string strUrl, string strBakUrl);
    void ChangeConnect(string strHost, uint iPort, string strIntranetHost, uint iIntranetPort);
    void ChangeConnect(string strUrl, string strBakURL);

    /// Sends a record, or the bytes of one. The result is the number of bytes sent, or negative.
    int SendMsg(object obj, int bType);
    int SendMsg(object obj, int bType, string otherData);
    int SendMsg(object obj, int bType, string otherData, int iTimeOut, int iReplayTime);
    int SendMsg(object obj, int bType, int iTimeOut, bool showWait);

    /// Several records as one message.
    int SendMsg(List<object> objs, int bType);
    int SendMsg(List<object> objs, int bType, string otherData);
    int SendMsg(List<object> objs, int bType, string otherData, int iTimeout, int iReplayTime);

    void LockMsg();
    void LockMsgType(List<int> msgTypes);
    void UnlockMsg();

    void Close();
    bool IsConnect();
    bool IsProxy();
    void SetProxyServerInfo(List<string> proxyIp, List<uint> proxyPort, string aimIp, uint aimPort);

    /// The next message or status event that may be delivered; it is taken out of the queue.
    Decompression? GetMsg();
    SocketStatusInfo? GetSocketStatus();
}

/// Marks where messages begin and end on the byte stream.
public interface IDataPack
{
    byte[] Pack(byte[] data, bool bEncrypt);
    /// The number of complete bodies waiting, or -1 when the stream makes no sense.
    int PushData(byte[] data, int iLen);
    byte[]? GetData();
}

/// Writes and reads the message type in the head of a record.
public interface ILogicDataPack
{
    void Pack(byte[] pData, int iMsgType);
    int UnPack(byte[] pData);
}

public interface IAesDec
{
    byte[] Encrypt(byte[] data);
    byte[] Decrypt(byte[] data);
    bool IsEnc();
    bool IsDec();
}

public interface IHttpDataPack
{
    string Pack(byte[] bytes);
    byte[] unPack(string data);
}

/// The handshake that opens a tunnel through a proxy.
public interface IProxy
{
    void SetConnectInfo(string ip, int iPort);
    byte[] SendConnectInfo();
    /// 0 refused, 1 the tunnel is open now, 2 it was open before.
    int JudgeConnectInfoSuccess(byte[] data);
    int GetConnectStatus();
}

public interface IGetIpType
{
    void GetIPType(string serverIp, string serverPorts, out string newServerIp, out AddressFamily mIPType);
}

public interface IDispatcherCenter
{
    void ChangeConnect(string strHost, uint iPort, string strIntranetHost, uint iIntranetPort);
}

/// Receives the messages of a connection.
public interface IGameLogicCommand
{
    void HandleNetMsg(int iMsgType, byte[] pMsg, int iLen, string strSocketDispatcherKey);
    void HandleInsideMsg(string strMsgType, object? msgContent);
    void UpdateFiftyMs();
    void Dispose();
}

/// Receives the messages of a connection, after its commands, and the physics steps.
public interface IGameLogicMediator
{
    void HandleNetMsg(int iMsgType, byte[] pMsg, int iLen, string strSocketDispatcherKey);
    void HandleInsideMsg(string strMsgType, object? msgContent);
    void UpdateFiftyMs();
    void FixedUpdateFiftyMs();
    void Dispose();
}

/// The receivers of one connection.
public interface IHandleMsgDispatcher
{
    void HandleMsgDispatcher(int iMsgType, byte[] pMsg, int iLen);
    void ClearGameLogic();
    void HandleInteralMsgDispatcher(string sMsg, object? content);
    string GetKey();
}
