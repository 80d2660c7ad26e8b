namespace Client;

/// Where a scene's servers are, and what the client tells them about itself.
public class FactoryGlobalParams
{
    public const string PARAM_FILE_NAME = "LobbyPar.dat";
    public const int ACTIVITY_ID = 5, HAPPY_POINT_ID = 3;

    public string m_strIP = "";
    public uint m_iPort;
    public string m_strKey = "", m_strIntranetIP = "";
    public uint m_iIntranetPort;
    public List<string> m_strProxyIP = [];
    public List<uint> m_iProxyPort = [];
    public string m_strUrl = "", m_strBakUrl = "";

    // The bulletin server has the next port.
    public uint m_iBullPort, m_iIntranetBullPort;
    public string m_strBullKey = "";

    public int m_iUserId;
    public string m_strUserToken = "";
    public int m_iGameId, m_iRoomNum = 1, m_iLoginType, m_iNowVerType, m_iBuff, m_iNetFlag = 1;
    public string m_strVersionNum = "V1.01";
    public int m_iServerId;
    public bool m_bLinkCentServer;
    public List<string> m_lisXmlParams = [], m_lisCharter = [];

    public void SetGameInfo(string ip, uint port, string intranetIp, uint intranetPort)
    {
        SetOnlyGameInfo(ip, port, intranetIp, intranetPort);
        m_strKey = $"{ip}:{port}";
        m_strBullKey = $"{ip}:{m_iBullPort}";
    }

    public void SetGameInfo(string url, string bakUrl)
    {
        m_strUrl = m_strKey = url;
        m_strBakUrl = bakUrl;
    }

    /// Another server under the old keys: senders go on as before.
    public virtual void SetOnlyGameInfo(string ip, uint port, string intranetIp, uint intranetPort)
    {
        (m_strIP, m_iPort, m_strIntranetIP, m_iIntranetPort) = (ip, port, intranetIp, intranetPort);
        (m_iBullPort, m_iIntranetBullPort) = (port + 1, intranetPort + 1);
    }
}

public class ZERER_LobbyGlobalParam : FactoryGlobalParams;
public class ZERER_LobbyPlayerNode : FactoryPlayerNode;

/// For scripts that name it. It holds nothing.
public class ZERER_GameContainStruct;
