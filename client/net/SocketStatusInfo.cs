namespace Client;

/// Something happened to a connection; delivered as an inside message of this name.
public sealed class SocketStatusInfo(string strMsgType, object? content)
{
    public const string SOCKET_NOT_LINK = "socketNotLink";
    public const string SOCKET_LINK_SUCCESS = "socketLinkSuccess";
    public const string SOCKET_ERROR = "socketError";
    public const string SUCCESS_D_PLUS = "successDPlus";
    public const string SOCKET_PROXY = "socketProxy";
    public const string SOCKET_NORMAL = "socketNormal";

    public readonly string m_strMsgType = strMsgType;
    public readonly object? m_content = content;
}

/// What went wrong; type and status of the request for HTTP.
public sealed class SocketDetailInfo(string content, int reqType = 0, string reqHttpStatus = "")
{
    public string errorContent = content;
    public int reqType = reqType;
    public string reqHttpStatus = reqHttpStatus;
}

/// An error reply of the HTTP channel, with the type of the request that it answers.
public sealed class BaseErrorInfo(byte[] data, int reqType)
{
    public const string BASE_ERROR_INFO = "baseErrorInfo";

    public byte[] data = data;
    public int reqType = reqType;
}
