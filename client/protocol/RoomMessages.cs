/*
 * Holds the message numbers by which requests are labelled and replies dispatched, plus the layout
 * of the platform login request. The switches in the room's mediator and in BaseGameLogic compare
 * incoming numbers with these constants. A number has meaning only together with its connection
 * and direction, so equal values in different groups are not interchangeable. They are part of the
 * agreement with the servers: changing one here alone breaks the exchange.
 */
namespace Client;

/// Messages of the room server and of the bulletin server.
public static class FactoryMessage
{
    /// <summary>
    /// Used for both legs of the speed test; the cType field in the record tells them apart.
    /// </summary>
    public const int TEST_NET_MSG = 0xFE01;
    public const int AUTHEN_REQ_MSG = 0xFE02;
    public const int AUTHEN_RES_MSG = 0xFE03;
    public const int SITDOWN_REQ_MSG = 0xFE04;
    public const int SITDOWN_RES_MSG = 0xFE05;
    public const int READY_REQ_MSG = 0xFE06;
    public const int READY_NOTICE_MSG = 0xFE07;
    public const int ESCAPE_REQ_MSG = 0xFE08;
    public const int ESCAPE_NOTICE_MSG = 0xFE09;
    public const int LEAVE_REQ_MSG = 0xFE0A;
    public const int AGAIN_LOGIN_RES_MSG = 0xFE0B;
    public const int LOGIN_AGAIN_NOTICE_MSG = 0xFE0C;
    public const int KICK_OUT_SERVER_MSG = 0xFE0D;
    public const int PLAYER_INFO_NOTICE_MSG = 0xFE0E;
    public const int SERVE_ORTHER_INFO_RES = 0xFE0F;
    public const int CLIENT_GET_CSERVER_LIST_MSG = 0xFF10;
    public const int USER_PROPINFO_RES_MSG = 0xFB09;
    public const int KEEP_ALIVE_MSG = 0xFF01;
    /// <summary>
    /// Can arrive on the bulletin connection and on the room's; both paths end in the same inside
    /// message.
    /// </summary>
    public const int GAME_BULL_NOTICE_MSG = 0xFF02;
    public const int AUTHEN_REQ_RADIUS_MSG = 0xFF03;
    public const int AUTHEN_RES_RADIUS_MSG = 0xFF04;
    public const int UPDATE_USER_PROP_REQ_MSQ = 0xFF05;
    /// <summary>
    /// Same value as GROUP_SITDOWN_REQ_MSG in GameNetProtocolHttp, so the two have to change
    /// together.
    /// </summary>
    public const int GROUP_SITDOWN_REQ_MSG = 7;
}

/// The room server's later messages; the first three belong to the HTTP game channel.
public static class GameNetProtocolHttp
{
    public const int APP_USER_LOGIN = 4;
    public const int ASK_ACCOUNT_INFO_REQ = 6;
    public const int ASK_ACCOUNT_INFO_RES = 8;

    /// <summary>
    /// Repeats the value of APP_USER_LOGIN, as PLAYER_EXTRA_INFO_MSG repeats that of
    /// ASK_ACCOUNT_INFO_RES. They do not clash, because they travel on different connections.
    /// </summary>
    public const int SERVER_UDP_INFO_RES_MSG = 4;
    public const int SERVER_EXTRA_INFO_MSG = 5;
    public const int GROUP_SITDOWN_REQ_MSG = 7;
    public const int PLAYER_EXTRA_INFO_MSG = 8;
    public const int SERVER_JACK_POT_SYNC_NOTICE = 14;
    public const int PLAYER_DAILY_RANK_INFO_NOTICE = 16;
    public const int RADIUS_GET_USER_PROP_RES = 37;
    public const int RADIUS_FISH_MAIN_INFO_RES = 79;

    // Child types of 79.
    public const int GET_USER_WEAPON_RES = 12;
    /// <summary>
    /// Its arrival makes the client ask for a seat, so without this reply the battle scene's
    /// handler sends no sit-down request.
    /// </summary>
    public const int GET_USER_EXTRA_INFO_RES = 15;
    public const int GET_USER_SKILL_RES = 71;
    public const int GET_USER_PET_RES = 73;
    public const int GET_USER_REVELATION_RES = 75;
    public const int GET_USER_ACHIEVEMENT_RES = 77;

    /// Request 4: log in with an account of the platform.
    public class AppLoginReqDef
    {
        /// <summary>
        /// The order of the fields is the order in the message, and My gives the size of each text,
        /// so neither can change without the server.
        /// </summary>
        public int iMsgType, iUserID;
        [My(32)] public string szUserToken = "";
        public int iIsPwdGetFromPhone;
        [My(20)] public string szUserName = "";
        [My(32)] public string szPwd = "";
        [My(10)] public string szNetInfo = "";
        [My(20)] public string szOsName = "";
        [My(10)] public string szOsVersion = "";
        [My(20)] public string szScreenInfo = "";
        [My(40)] public string szPhoneName = "";
    }
}

/// The team-up server's messages, spoken by scripts. A request and its answer share a number.
public static class TeamUpNetProtocolUdp
{
    public const int UDP_LOGIN_REQ_MSG = 1;
    /// <summary>
    /// Here the answer has its own number, 2, which GROUP_REPEAT_LOGIN_RES also uses.
    /// </summary>
    public const int UDP_LOGIN_RES_MSG = 2;
    public const int GROUP_LOGIN_REQ = 1;
    public const int GROUP_LOGIN_RES = 1;
    public const int GROUP_REPEAT_LOGIN_RES = 2;
    public const int GROUP_ROOM_LIST_REQ = 3;
    public const int GROUP_ROOM_LIST_NOTICE = 3;
    public const int GROUP_CREAT_REQ = 4;
    public const int GROUP_CREAT_RES = 4;
    public const int INVITE_TO_GROUP_REQ = 5;
    public const int INVITE_TO_GROUP_RES = 5;
    public const int AGREE_JOIN_GROUP_REQ = 6;
    /// <summary>
    /// Another exception to the shared numbers: request 6 is answered by 7.
    /// </summary>
    public const int AGREE_JOIN_GROUP_RES = 7;
    public const int JOIN_TO_GROUP_REQ = 8;
    public const int JOIN_TO_GROUP_RES = 8;
    public const int GROUP_ROOM_INFO_NOTICE = 9;
    public const int GROUP_LEAVE_REQ = 10;
    public const int GROUP_LEAVE_NOTICE = 10;
    public const int KICK_OUT_MEMBER_REQ = 11;
    public const int KICK_OUT_MEMBER_RES = 11;
    public const int GROUP_READY_REQ = 12;
    public const int GROUP_READY_RES = 12;
    public const int START_GAME_REQ = 13;
    public const int START_GAME_RES = 13;
    public const int GROUP_CLIENT_DISCONNECT_MSG = 226;
}
