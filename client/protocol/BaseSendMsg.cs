/*
 * Builds requests to the room server and hands each to DispatcherUtil.SendMsg with its message id
 * and the caller's key. Nothing is kept between calls; field values come from arguments, settings,
 * ZERER_GlobalData or the current scene's records in GDUtil. SendAuthenReq and the net tests read
 * those records, so GDUtil.init must have filled them first.
 */
using System.Buffers.Binary;

namespace Client;

/// What the client says to the room server.
public static class BaseSendMsg
{
    public static void SendAuthenReq(string sKey)
    {
        var me = GDUtil.globalParams;
        // Drops the dots and appends a 0: 1.2.3 becomes 1230, and a missing setting gives just 0.
        var version = (AppSetting.clientSetting?.version ?? "").Replace(".", "") + "0";
        Log.Info("authen req  " + version);
        // Both ids go out with their four bytes reversed, so 1 is stored as 16777216. The fields
        // cast to byte have room for 0 to 255 only.
        DispatcherUtil.SendMsg(FactoryMessage.AUTHEN_REQ_MSG, new AuthenReqDef
        {
            iUserID = BinaryPrimitives.ReverseEndianness(me.m_iUserId),
            iServerID = BinaryPrimitives.ReverseEndianness(me.m_iServerId),
            cRoomNum = (byte)me.m_iRoomNum,
            szUserToken = me.m_strUserToken,
            szVersionNum = version,
            cNowVerType = (byte)me.m_iNowVerType,
            cBuffer = (byte)me.m_iBuff,
            cLoginType = (byte)me.m_iLoginType,
        }, sKey);
    }

    public static void SendKeepAlive(string sKey) => DispatcherUtil.SendMsg(FactoryMessage.KEEP_ALIVE_MSG, new KeepAliveDef(), sKey);
    public static void SendReadyReq(string sKey) => DispatcherUtil.SendMsg(FactoryMessage.READY_REQ_MSG, new ReadyReqDef(), sKey);
    /// <summary>
    /// Without a table number, 0 is sent.
    /// </summary>
    public static void SendSitDownReq(string strKey) => SendSitDownReq(strKey, 0);
    public static void SendSitDownReq(string strKey, int iTableNum) => DispatcherUtil.SendMsg(FactoryMessage.SITDOWN_REQ_MSG, new SitDownReqDef { iTableNum = iTableNum }, strKey);
    public static void SendGroupSitDownReq(string strKey) => DispatcherUtil.SendMsg(FactoryMessage.GROUP_SITDOWN_REQ_MSG, new GroupSitDownReq { sGroupID = (ushort)ZERER_GlobalData.teamUpGroupID }, strKey);
    public static void SendEscapeReq(sbyte bType, string sKey) => DispatcherUtil.SendMsg(FactoryMessage.ESCAPE_REQ_MSG, new EscapeReqDef { cType = bType }, sKey);
    public static void SendTestNet(string strKey) => SendTest(0, strKey);
    public static void SendTestSecond(TestNetMsgDef firstNetMsg, string strKey) => SendTest(2, strKey);

    static void SendTest(sbyte type, string key) =>
        DispatcherUtil.SendMsg(FactoryMessage.TEST_NET_MSG, new TestNetMsgDef { cType = type, cTableNumExtra = (sbyte)GDUtil.myPlay.m_iTableNumExtra }, key);
}
