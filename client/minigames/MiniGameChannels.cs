namespace Client;

/// A mini-game speaks to two ports of one server: it plays on the first, and bulletins come from the second.
static class MiniGameChannels
{
    /// To the address that the session's records hold.
    public static DispatcherInitInfo Main(FactoryGlobalParams session) =>
        Channel(session, session.m_strKey, session.m_iPort, session.m_iIntranetPort, ZERER_GlobalData.g_szProxyIp, ZERER_GlobalData.g_iProxyPort);

    public static DispatcherInitInfo Bulletins(FactoryGlobalParams session) =>
        Channel(session, session.m_strBullKey, session.m_iBullPort, session.m_iIntranetBullPort, session.m_strProxyIP, session.m_iProxyPort);

    static DispatcherInitInfo Channel(FactoryGlobalParams session, string key, uint port, uint intranetPort, List<string> proxies, List<uint> proxyPorts) => new()
    {
        m_dispatcherKey = key,
        m_strIp = session.m_strIP, m_iPort = port,
        m_strIntranetIp = session.m_strIntranetIP, m_iIntranetPort = intranetPort,
        m_strProxyIp = proxies, m_iProxyPort = proxyPorts,
        m_aesDec = new UlmoAesDec(), m_logicDataBale = new UlmoLogicDataPack(), m_dataBale = new UlmoDataPack(),
    };

    /// The server and the player that the lobby has chosen. False when it has not.
    public static bool TakeLobbysChoice(FactoryGlobalParams session)
    {
        string server = ZERER_GlobalData.m_szIp = ZERER_GlobalData.m_szIp.Trim(), intranet = ZERER_GlobalData.g_szIntranetIp = ZERER_GlobalData.g_szIntranetIp.Trim();
        if (server == "") return false;
        session.SetGameInfo(server, ZERER_GlobalData.m_iPort, intranet, (uint)ZERER_GlobalData.g_iIntranetPort);
        (session.m_iUserId, session.m_strUserToken) = (ZERER_GlobalData.m_iUserId, ZERER_GlobalData.m_szUserToken);
        Log.Info($"ip:{server}iport{ZERER_GlobalData.m_iPort}");
        return true;
    }

    public static void ReConnect()
    {
        var session = GDUtil.globalParams;
        DispatcherUtil.GetDispatcher(session.m_strKey)?.ChangeConnect(session.m_strIP, session.m_iPort, session.m_strIntranetIP, session.m_iIntranetPort);
    }

    public static void SendKeepAlive()
    {
        UlmoBaseSendMsg.SendKeepAlive(GDUtil.globalParams.m_strKey);
        UlmoBaseSendMsg.SendKeepAlive(GDUtil.globalParams.m_strBullKey);
    }
}
