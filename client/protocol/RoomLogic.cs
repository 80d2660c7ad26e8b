/*
 * Applies the room server's messages to the shared session in GDUtil and responds with inside
 * messages or further requests. Two front ends, a handler for the battle scene and an overridable
 * command, each hold a RoomLogic, whose flags remember what has already happened. In the battle
 * scene the seat request goes out when the user extra info record arrives, and the sit-down result
 * and player lists then fill the table. Players are kept twice: m_ArrSPlayers by the server's seat
 * and m_ArrCPlayers by the place on screen, with DealPlayerDataUtil.SChangeC leading from seat to
 * place. Code that removes a player clears both.
 */
using System.Buffers.Binary;
using static Client.GameInsideMessageType;

namespace Client;

/// Turns what the room server says into the session's records and inside messages. Both handler classes below work with it.
sealed class RoomLogic
{
    /// <summary>
    /// Neither flag is ever reset. Once seated is set, a further sit-down result counts as a return
    /// to the table; once introduced is set, player lists no longer overwrite the local player's
    /// known record.
    /// </summary>
    bool seated, introduced;

    static void Tell(string name, object? content) => InsideMsgUtil.SendInsideMsg(name, content);
    /// <summary>
    /// Swaps the four bytes, for fields whose byte order differs from the client's: 0x01000000
    /// becomes 1. Fields copied without it are taken as they arrive, so check each new field
    /// separately.
    /// </summary>
    static int Turned(int value) => BinaryPrimitives.ReverseEndianness(value);

    /// The node at a seat that a server named; null for an empty seat, and for one that the table does not have.
    public static FactoryPlayerNode? At(int seat) => (uint)seat < GDUtil.tableItem.m_ArrSPlayers.Length ? GDUtil.tableItem.m_ArrSPlayers[seat] : null;

    // ---- login

    public void HandleAuthenRes(byte[] pMsg)
    {
        var res = XConvert.ToObject<AuthenResBaseDef>(pMsg);
        // Runs whatever the result code is, so a refused login also overwrites the session's
        // records.
        Introduce(GDUtil.myPlay, res.PlayerInfo);
        var me = GDUtil.myPlay;
        // The login reply is the source of the local player's money; InitPlayInfo leaves it alone
        // when a player list comes.
        me.m_iMoney = MoneyOf(res.PlayerInfo);
        me.m_iBuyMonthNum = res.iBuyMonthNum;
        (me.m_iBuyGoldNum, me.m_iBuyRedGemNum) = (res.iBuyGoldNum, res.iBuyRedGemNum);

        var table = GDUtil.tableItem;
        (table.m_iMinPoint, table.m_iMaxPoint, table.m_iBasePoint) = (Turned(res.iMinPoint), Turned(res.iMaxPoint), Turned(res.iBasePoint));
        (table.m_iMinTime, table.m_iMaxTime, table.m_iServerTime) = (Turned(res.iMinTime), Turned(res.iMaxTime), Turned(res.iServerTime));
        (table.m_iServerID, table.m_iCenterServerID, table.m_iGameType) = (res.iServerID, res.iCenterServerID, res.iGameType);
        (table.m_iPropMaxNum, table.m_iIfChoiceMultiple) = (Turned(res.iPropMaxNum), Turned(res.iIfChoiceMultiple));

        Log.Info("result:" + res.cResult);
        // Comes last, because the two server numbers are read back from the table and listeners
        // should find the session filled.
        TellResult(res.cResult, table.m_iCenterServerID, table.m_iServerID);
    }

    /// Success, or why not; 17 also tells which room holds the account.
    public static void TellResult(int code, int centreServer, int server)
    {
        // Here 0 means success, while the sit-down result uses 1.
        if (code == 0)
        {
            Tell(LOGIN_AUTHENTICATION_SUCCESS, null);
            return;
        }
        // A refusal raises two messages, this one with text and code and the last with the bare
        // code. For 17 the room's numbers go out in between.
        Tell(LOGIN_AUTHENTICATION_ERROR, new object[] { Refusal(code), code });
        if (code == 17) Tell(LOGIN_CLIP_ROOM, new[] { centreServer, server });
        Tell(LOGIN_AUTHENTICATION_ERROR_DETAIL, code);
    }

    /// <summary>
    /// Codes without a text of their own still show their number, so 12 ends in "错误编号:12！".
    /// </summary>
    static string Refusal(int code) => code switch
    {
        1 => "房间已满员，请选择其他房间!",
        2 => "操作频繁，请稍后再试!",
        3 => "认证失败，请退出大厅后再登入",
        4 => "没有此用户，如有问题，请联系客服!",
        5 => "星源不足,无法进入游戏!",
        6 => "游戏版本过低，请重装之后\n再进入游戏!",
        7 => "游戏正在维护中，请稍后再进!",
        8 or 31 => "您的星源已超过系统最大值\n请联系客服！",
        9 => "房间已被关闭!",
        10 => "拖欠钱柜星源!",
        14 => "您的帐号在别处登陆\n请重新登录大厅!",
        17 => "帐号卡在游戏中,请重新登录",
        21 => "此帐号已在另一个地方登入了!!",
        22 => "您的帐号已被禁用,如有问题请联系客服!",
        _ => $"认证失败,错误编号:{code}！",
    };

    // ---- seats

    public void HandleSitdownRes(byte[] pMsg)
    {
        var res = XConvert.ToObject<SitDownResDef>(pMsg);
        if (res.cResult != 1)
        {
            // A code with a known text goes out as that text; an unknown one, such as 5, goes out
            // as a number under another name.
            if (NoSeat(res.cResult) is { } text) Tell(USER_SITDOWN_ERROR, text);
            else Tell(USER_SITDOWN_ERROR_NOTEXPECT, (int)res.cResult);
            return;
        }
        // The cast turns a negative seat into a huge number, so one comparison rejects both ends:
        // -1 becomes 4294967295.
        if ((uint)res.cTableNumExtra >= GDUtil.tableItem.m_ArrSPlayers.Length)
        {
            Log.Error($"The server gives the seat {res.cTableNumExtra}, which no table has");
            // Code 0 has a text in NoSeat, so the result cannot be null here.
            Tell(USER_SITDOWN_ERROR, NoSeat(0)!);
            return;
        }
        var me = GDUtil.myPlay;
        // Must be read before the assignment below replaces it, since both StandUp and EmptySeats
        // depend on the old seat.
        int before = me.m_iTableNumExtra;
        // Needed when the player returns to a different seat. The call comes while the node still
        // carries the old numbers, and a node of another type is passed over.
        if (seated && before != res.cTableNumExtra) (me as ZERER_GamePlayerNode)?.StandUp();
        (me.m_iTableNum, me.m_iTableNumExtra, me.m_iRoomNum) = (res.iTableNum, res.cTableNumExtra, res.cRoomNum);
        // Its place in the order matters: EmptySeats compares the old seat with the new number
        // just stored, and run after the next line it would clear the new seat again.
        if (seated) EmptySeats(before);
        GDUtil.tableItem.m_ArrSPlayers[res.cTableNumExtra] = me;
        seated = true;
        Tell(USER_SITDOWN_SUCCESS, res.cTableNumExtra);
    }

    /// After a lost connection. Who is still there comes with the list that follows; the local player's body stays if his seat does.
    static void EmptySeats(int mine)
    {
        var table = GDUtil.tableItem;
        // The old seat is spared when it is also the new one. Returning from 2 to 2 keeps seat 2;
        // going from 2 to 0 empties it with the others.
        for (int seat = 0; seat < table.m_ArrSPlayers.Length; seat++)
            if (table.m_ArrSPlayers[seat] != null && (seat != mine || mine != GDUtil.myPlay.m_iTableNumExtra)) Empty(seat);
    }

    static void Empty(int seat)
    {
        var table = GDUtil.tableItem;
        // The seat must be occupied. With null the search would find the first free place and
        // announce a removal that never took place.
        int place = Array.IndexOf(table.m_ArrCPlayers, table.m_ArrSPlayers[seat]);
        if (place >= 0)
        {
            // Raised while the node still stands at its place, with the screen index; the escape
            // message below carries the server's seat instead.
            Tell(PLAYER_REMOVE, place);
            table.m_ArrCPlayers[place] = null;
        }
        table.m_ArrSPlayers[seat] = null;
        Tell(ESCAPE_NOTICE_MSG, seat);
    }

    /// <summary>
    /// Null means that no text is known, which the caller uses to choose between its two error
    /// messages.
    /// </summary>
    static string? NoSeat(int code) => code switch
    {
        0 => "入座状态异常!",
        9 => "跟踪游戏中!",
        10 => "跟踪失败，会员不在服务器中!",
        11 => "跟踪失败，该会员已经被其他GM跟踪!",
        20 => "房间已满员，请选择进入其他房间!",
        21 => "您所选择的桌子已座满人,请另选其他桌子!",
        22 => "比赛已经结束!",
        23 => "您已完成决赛局数,请于22：10后在比赛专区中查看您的名次!",
        28 => "PK比赛还没有开始，请等待!",
        29 => "您已经完成PK比赛，请等待结果!",
        30 => "该房间正在二郎神任务中，请选择其他房间!",
        -1 => "该机台已经有人在游戏!",
        _ => null,
    };

    public void HandlePlayerInfoNotice(byte[] pMsg)
    {
        Log.Info("HandlePlayerInfoNotice");
        var offset = 0;
        // Reading moves offset past the head, and each entry then moves it past itself, so the
        // entries must be read in order.
        var notice = XConvert.ToObject<PlayerInfoNoticeDef>(pMsg, ref offset, true);
        var table = GDUtil.tableItem;
        // Taken before anything changes, to be compared with the table at the end.
        var before = OnScreen(table);
        table.m_iPlayerNum = notice.cPlayerNum;
        for (var i = 0; i < notice.cPlayerNum; i++)
        {
            var entry = XConvert.ToObject<PlayerInfoResExtraDef>(pMsg, ref offset, true);
            var seat = entry.cTableNumExtra;
            // The entry has already been read, so skipping a seat outside the table leaves offset
            // at the next one.
            if ((uint)seat >= table.m_ArrSPlayers.Length) continue;
            var user = Turned(entry.iUserID);
            // The local player is the one shared myPlay object, never a new node, so references to
            // it stay valid. Another user's node is kept if the same user still sits there; an
            // empty seat or a new user gets a fresh one.
            if (user == GDUtil.globalParams.m_iUserId) table.m_ArrSPlayers[seat] = GDUtil.myPlay;
            else if (table.m_ArrSPlayers[seat]?.m_iUserID != user)
                table.m_ArrSPlayers[seat] = (FactoryPlayerNode)Activator.CreateInstance(GDUtil.getPlayerType ?? typeof(FactoryPlayerNode))!;
            InitPlayInfo(table.m_ArrSPlayers[seat]!, entry, user);
        }
        // Seats that the notice does not mention keep their players. The screen places are then
        // refilled from the seats up to GetMaxPlayerNum.
        for (var seat = 0; seat < table.GetMaxPlayerNum(); seat++) table.m_ArrCPlayers[DealPlayerDataUtil.SChangeC(seat)] = table.m_ArrSPlayers[seat];

        var after = OnScreen(table);
        for (var i = 0; i < before.Length; i++)
        {
            // Places are compared by user, and 0 means empty. If place 1 goes from user 7 to user
            // 9, removal is told first and then arrival, each by place and by server seat.
            if (before[i].User == after[i].User) continue;
            if (before[i].User != 0)
            {
                Tell(PLAYER_REMOVE, i);
                Tell(PLAYER_REMOVE_SERVER, before[i].Seat);
            }
            if (after[i].User != 0)
            {
                Tell(PLAYER_ADD, i);
                Tell(PLAYER_ADD_SERVER, after[i].Seat);
            }
        }
    }

    /// <summary>
    /// Copies the numbers out rather than keeping the nodes, because a node can be rewritten
    /// between the two snapshots.
    /// </summary>
    static (int User, int Seat)[] OnScreen(FactoryTableItem table) =>
        Array.ConvertAll(table.m_ArrCPlayers, node => node == null ? (0, 0) : (node.m_iUserID, node.m_iTableNumExtra));

    /// Others are introduced when they come, the local player once; what he has and where he sits is known better from elsewhere.
    void InitPlayInfo(FactoryPlayerNode node, PlayerInfoResExtraDef entry, int user)
    {
        var isMe = user == GDUtil.globalParams.m_iUserId;
        // The login reply has already given the local player his id, so the id alone would skip
        // him; the flag lets his first list entry through and stops later ones.
        if (node.m_iUserID == user && (!isMe || introduced)) return;
        Introduce(node, entry);
        node.m_iIfAbandon = 0;
        if (isMe) introduced = true;
        else node.m_iMoney = MoneyOf(entry);
    }

    void Introduce(FactoryPlayerNode node, PlayerInfoResExtraDef entry)
    {
        node.m_iUserID = Turned(entry.iUserID);
        node.m_strNickName = entry.szNickName;
        (node.m_iVipType, node.m_iIconNum, node.m_iSeeTableNumExtra, node.m_iIfReady) = (entry.cVipType, entry.cIconNum, entry.cSeeTableNumExtra, entry.cIfReady);
        (node.m_iAreaID, node.m_strAreaName, node.m_iLoginType) = (Turned(entry.iAreaID), entry.szAreaName, entry.cLoginType);
        (node.m_iAmount, node.m_iWinNum, node.m_iLostNum) = (Turned(entry.iAmount), Turned(entry.iWinNum), Turned(entry.iLostNum));
        (node.m_iIntegral, node.m_iExpTime) = (Turned(entry.iIntegral), Turned(entry.iExpTime));
        // The sit-down result knows table numbers above 127, this record does not.
        if (node != GDUtil.myPlay || !seated) (node.m_iTableNum, node.m_iTableNumExtra) = (entry.cTableNum, entry.cTableNumExtra);
    }

    /// <summary>
    /// The amount arrives split into a low and a high part, which are joined into one long.
    /// </summary>
    static long MoneyOf(PlayerInfoResExtraDef entry) => XConvert.ChangeHighAndLow(entry.iMoneyLow, entry.iMoneyHigh, true);

    public static void HandleEscapeNotice(byte[] pMsg)
    {
        var notice = XConvert.ToObject<EscapeNoticeDef>(pMsg);
        var table = GDUtil.tableItem;
        var user = Turned(notice.iUserID);
        // An empty place yields null, which equals no user number, so free places cannot match.
        var place = Array.FindIndex(table.m_ArrCPlayers, node => node?.m_iUserID == user);
        if (place >= 0)
        {
            Tell(PLAYER_REMOVE, place);
            // The seat comes from the node itself, reached through its place, so this has to run
            // before the place is cleared.
            table.m_ArrSPlayers[table.m_ArrCPlayers[place]!.m_iTableNumExtra] = null;
            table.m_ArrCPlayers[place] = null;
        }
        // Raised even if the user was not on screen, with the seat that the server named.
        Tell(ESCAPE_NOTICE_MSG, (int)notice.cTableNumExtra);
    }

    public static void HandleReadyNotice(byte[] pMsg)
    {
        // A notice for an empty or unknown seat has no effect.
        if (At(XConvert.ToObject<ReadyNoticeDef>(pMsg).cTableNumExtra) is { } node) node.m_iIfReady = 1;
    }

    public static void HandleKickOutServerMsg(byte[] pMsg, string closedRoom)
    {
        var code = XConvert.ToObject<KickOutServerDef>(pMsg).cType;
        // Code 12 raises the command twice, first with a string and then with the usual array, so
        // a receiver must accept both kinds of content. Code 13 shares the text but raises it
        // once.
        if (code == 12) Tell(KICK_OUT_SERVER_MSG_COMMAND, "");
        Tell(KICK_OUT_SERVER_MSG_COMMAND, new object[] { KickOut(code, closedRoom), code });
    }

    /// <summary>
    /// Code 19 uses the caller's wording with the number added, so it ends in "type:19".
    /// </summary>
    static string KickOut(int code, string closedRoom) => code switch
    {
        3 => "您的星源不足,请回大厅充值!",
        4 => "您被管理员踢出!",
        8 => "您带的星源过多!",
        9 => "帐号异常!",
        11 => "上级代理被禁!",
        12 or 13 => "您的帐号已在别处登录,请重新登陆大厅!",
        19 => closedRoom + code,
        21 => "决赛已经结束,请等待决赛结果!",
        22 => "您已完成决赛局数,请于22：10后在比赛专区中查看您的名次!",
        29 => "您已经完成PK比赛的局数，请等待结果!",
        _ => "帐号异常!!!" + code,
    };

    // ---- the connection

    /// The keys stay as they were: the session begins again on the other server under them.
    public static void HandleMiddleServerNumRes(byte[] pMsg, bool logAddress)
    {
        var offset = 0;
        var res = XConvert.ToObject<MiddleSeverNumResDef>(pMsg, ref offset, true);
        // With no server on offer nothing is read further and the present connections stay as they
        // are.
        if (res.iSeverNum <= 0)
        {
            Tell(NOT_CENTER_SERVER_NUM, null);
            return;
        }
        Log.Info("middleNum:" + res.iSeverNum);
        // One server record is read, whatever the count says; further records are ignored.
        var server = XConvert.ToObject<SeverInfoDef>(pMsg, ref offset, true);
        var ip = $"{server.cServerIpOne}.{server.cServerIpTwo}.{server.cServerIpThree}.{server.cServerIpFour}";
        var intranetIp = $"{server.cIntranetServerIpOne}.{server.cIntranetServerIpTwo}.{server.cIntranetServerIpThree}.{server.cIntranetServerIpFour}";
        var all = GDUtil.globalParams;
        // Stored before the connections move, so that code reading the session while they change
        // finds the new addresses.
        all.SetOnlyGameInfo(ip, server.sServerPort, intranetIp, server.sIntranetServerPort);
        if (logAddress)
        {
            Log.Info($"ip:{ip} port:{server.sServerPort}");
            Log.Info($"intranetIp:{intranetIp} intranetPort:{server.sIntranetServerPort}");
        }
        DispatcherUtil.GetDispatcherCenter()?.ChangeConnect(ip, server.sServerPort, intranetIp, server.sIntranetServerPort);
        // The bulletin connection moves to the same host but keeps its own ports from the session.
        // A connection that does not exist is passed over.
        DispatcherUtil.GetDispatcher(all.m_strBullKey)?.ChangeConnect(ip, all.m_iBullPort, intranetIp, all.m_iIntranetBullPort);
    }

    public static void HandleTestNetRes(byte[] pMsg)
    {
        var test = XConvert.ToObject<TestNetMsgDef>(pMsg);
        // Type 0 is answered with a second test message built from this record; other types bring
        // the measured delay, stored for the player at the named seat.
        if (test.cType == 0) BaseSendMsg.SendTestSecond(test, GDUtil.globalParams.m_strKey);
        else if (At(test.cTableNumExtra) is { } node) node.m_iNetSpeed = (int)test.iDelayTime;
    }

    public static void HandleUserPropInfoRes(byte[] pMsg)
    {
        var offset = 0;
        // The head gives the count, and offset then points at the first prop record.
        var count = XConvert.ToObject<UserPropInfoResDef>(pMsg, ref offset, true).iNum;
        Log.Info("Get Props iNum:" + count);
        TakeProps(pMsg, offset, count);
    }

    public static void TakeProps(byte[] pMsg, int offset, long count)
    {
        // Shared by two replies whose heads differ but whose prop records are alike. The caller
        // must pass the offset just behind the head; a count of zero or less reads nothing.
        for (; count > 0; count--) GDUtil.myPlay.InitPropInfo(XConvert.ToObject<PropInfoDef>(pMsg, ref offset, true));
    }

    public static void HandleGameBullNoticeMsg(byte[] pMsg)
    {
        Log.Info("HandleGameLogic");
        // Same name, content type and key as in BulletGameLogic, so a receiver need not know which
        // connection brought the notice.
        InsideMsgUtil.SendInsideMsg(BulletGameLogic.BULL_MESSAGE, XConvert.ToObject<BullNotice>(pMsg), GDUtil.globalParams.m_strKey);
    }
}

/// The room server's messages in the battle scene.
public class GameMessageHandlerHttpNet : GameMessageHandler
{
    /// <summary>
    /// Holds the flags for this handler; a BaseGameLogic has its own, though both write to the same
    /// GDUtil session.
    /// </summary>
    readonly RoomLogic logic = new();

    public void HandleAuthenRes(byte[] pMsg, int iLen) => logic.HandleAuthenRes(pMsg);
    public void HandleSitdownRes(byte[] pMsg, int iLen) => logic.HandleSitdownRes(pMsg);
    public void HandlePlayerInfoNotice(byte[] pMsg, int iLen) => logic.HandlePlayerInfoNotice(pMsg);
    public void HandleEscapeNotice(byte[] pMsg, int iLen) => RoomLogic.HandleEscapeNotice(pMsg);
    public void HandleReadyNotice(byte[] pMsg, int iLen) => RoomLogic.HandleReadyNotice(pMsg);
    /// <summary>
    /// This wording is shown for code 19; BaseGameLogic passes a different one.
    /// </summary>
    public void HandleKickOutServerMsg(byte[] pMsg, int iLen) => RoomLogic.HandleKickOutServerMsg(pMsg, "该房间已被关闭，请重新登陆游戏 type:");
    public void HandleMiddleServerNumRes(byte[] pMsg, int iLen) => RoomLogic.HandleMiddleServerNumRes(pMsg, logAddress: false);
    public void HandleTestNetRes(byte[] pMsg, int iLen) => RoomLogic.HandleTestNetRes(pMsg);
    public void HandleUserPropInfoRes(byte[] pMsg, int iLen) => RoomLogic.HandleUserPropInfoRes(pMsg);
    public void HandleGameBullNoticeMsg(byte[] pMsg, int iLen) => RoomLogic.HandleGameBullNoticeMsg(pMsg);

    public void HandleServerUdpInfoResMsg(byte[] pMsg, int iLen) => globalParam!.serverUdpInfo = XConvert.ToObject<ServerUdpInfoRes>(pMsg);

    public void HandleNetGetServerExtraInfo(byte[] pMsg, int iLen)
    {
        var room = XConvert.ToObject<ServerExtraInfoResDef>(pMsg).iGameRoomType;
        // Set in both places before the scene is initialised. The type must be known by the time
        // the user extra info record arrives, because that picks the seat request by it.
        ZERER_GlobalData.m_serverRoomType = globalParam!.m_iRoomType = room;
        GameMapManager.Get()?.InitScene();
    }

    public void HandlePlayerExtraInfoMsg(byte[] pMsg, int iLen)
    {
        var info = XConvert.ToObject<PlayerExtraInfoMsg>(pMsg);
        // Replaces the name that Introduce took from the player list; nothing happens if nobody is
        // at that seat.
        if (RoomLogic.At(info.cPos) is { } node) node.m_strNickName = info.szNickName2;
    }

    public void HandlePlayerJackPotNotice(byte[] pMsg, int iLen) => XConvert.ToObject<ServerJackPotSyncNotice>(pMsg);

    public void HandlePlayerDailyRankInfo(byte[] pMsg, int iLen)
    {
        var open = XConvert.ToObject<PlayerDailyRankInfoNotice>(pMsg).cOpenFlag;
        Log.Info("收到：排行榜信息=" + open);
        // Any value other than 1 counts as closed.
        myPlayerNode!.m_bRankOpen = open == 1;
    }

    public void HandleRadiusGetUserPropRes(byte[] pMsg, int iLen)
    {
        var offset = 0;
        var count = XConvert.ToObject<BuYuUserPropInfoResDef>(pMsg, ref offset, true).iAllPropNum;
        Log.Info("Get Buyu Props iNum:" + count);
        RoomLogic.TakeProps(pMsg, offset, count);
    }

    // ---- what the account owns

    public void HandleRadiusFishMainInfoRes(byte[] pMsg, int iLen)
    {
        var offset = 0;
        var head = XConvert.ToObject<FishMainInfoResDef>(pMsg, ref offset, true);
        // Message 79 is an envelope: its head names the child type, and the child's own record
        // begins at offset. Children without a case are ignored.
        HandleFishMain(head.cChildTypeMsg, pMsg, offset);
    }

    public void HandleFishMain(int msgType, byte[] pMsg, int iOffset)
    {
        switch (msgType)
        {
            case GameNetProtocolHttp.GET_USER_WEAPON_RES: HandleGetUserWeaponRes(pMsg, iOffset); break;
            case GameNetProtocolHttp.GET_USER_EXTRA_INFO_RES: HandleGetUserExtraInfoRes(pMsg, iOffset); break;
            case GameNetProtocolHttp.GET_USER_SKILL_RES: HandleGetUserSkillRes(pMsg, iOffset); break;
            case GameNetProtocolHttp.GET_USER_PET_RES: HandleGetUserPetRes(pMsg, iOffset); break;
            case GameNetProtocolHttp.GET_USER_REVELATION_RES: HandleGetUserRevelationRes(pMsg, iOffset); break;
            case GameNetProtocolHttp.GET_USER_ACHIEVEMENT_RES: HandleGetUserAchievementRes(pMsg, iOffset); break;
        }
    }

    /// The player may come from another server, which has told of the same things.
    static void Put<T>(List<T> pack, T thing, Predicate<T> isSame)
    {
        // Removing first keeps one entry per thing when a list is sent again; the renewed entry
        // moves to the end.
        pack.RemoveAll(isSame);
        pack.Add(thing);
    }

    void HandleGetUserWeaponRes(byte[] pMsg, int iOffset)
    {
        // The head is read once, as the loop starts, which also moves iOffset to the first weapon.
        for (var left = XConvert.ToObject<UserWeaponRes>(pMsg, ref iOffset, true).iAllWeaponNum; left > 0; left--)
        {
            var weapon = XConvert.ToObject<UserWeapon>(pMsg, ref iOffset, true);
            // Removed from both lists, because a weapon may have changed sides. If number 5 was in
            // the pack and now comes with cPropUsed 1, it ends up among the equipped ones alone.
            myPlayerNode!.m_equipmentWeapons.RemoveAll(Same);
            myPlayerNode.m_packWeapons.RemoveAll(Same);
            (weapon.cPropUsed == 1 ? myPlayerNode.m_equipmentWeapons : myPlayerNode.m_packWeapons).Add(weapon);
            bool Same(UserWeapon known) => known.iUWID == weapon.iUWID;
            myPlayerNode.UnlockWeapon(weapon);
        }
    }

    /// The last that the client waits for: now it asks for a seat.
    void HandleGetUserExtraInfoRes(byte[] pMsg, int iOffset)
    {
        GameRecord.getInstance().SendRecord(ZERER_GlobalData.m_iUserId, 110, 0);
        var info = XConvert.ToObject<UserGameExtraInfoDef>(pMsg, ref iOffset, true);
        (myPlayerNode!.iProhibitSpeak, myPlayerNode.m_iWeaponFuncEnergy) = (info.iProhibitSpeak, info.iWeaponFuncEnergy);
        var room = GDUtil.globalParams.m_strKey;
        // A team-up room assigns seats by group, so its request carries no table number; other
        // rooms send the chosen table. The answer comes back to HandleSitdownRes.
        if (ZERER_GlobalData.m_serverRoomType == ZERER_GlobalData.SERVER_ROOM_TYPE.ROOM_TEAMUP)
        {
            Log.Info("是组队房间 发送组队房间坐下请求");
            BaseSendMsg.SendGroupSitDownReq(room);
        }
        else BaseSendMsg.SendSitDownReq(room, ZERER_GlobalData.g_iChooseTableNum);
    }

    public void HandleGetUserSkillRes(byte[] pMsg, int iOffset)
    {
        const int SplitArrow = 303;
        for (var left = XConvert.ToObject<UserSkillRes>(pMsg, ref iOffset, true).iAllSkillNum; left > 0; left--)
        {
            var skill = XConvert.ToObject<UserSkill>(pMsg, ref iOffset, true);
            Put(myPlayerNode!.m_packSkill, skill, known => known.sSkillID == skill.sSkillID);
            // The user id is part of the key, so accounts on one device do not share the setting.
            // It is set here and not cleared when the skill is missing from a later list.
            if (skill.sSkillID == SplitArrow) PlayerPrefsUtil.SetBool("HasActiveSplitArrow" + ZERER_GlobalData.m_iUserId, true);
        }
    }

    public void HandleGetUserPetRes(byte[] pMsg, int iOffset)
    {
        for (var left = XConvert.ToObject<UserPetRes>(pMsg, ref iOffset, true).iAllPetNum; left > 0; left--)
        {
            var pet = XConvert.ToObject<UserPet>(pMsg, ref iOffset, true);
            Put(myPlayerNode!.m_packPet, pet, known => known.sPetID == pet.sPetID);
        }
    }

    public void HandleGetUserRevelationRes(byte[] pMsg, int iOffset)
    {
        var res = XConvert.ToObject<UserRevelationRes>(pMsg, ref iOffset, true);
        // The values are copied into the existing object, so whoever holds a reference to it sees
        // the update.
        var mine = myPlayerNode!.m_userRevelation;
        (mine.iExpNum, mine.iLevelNum, mine.iTaskData, mine.iTaskArchive) = (res.iExpNum, res.iLevelNum, res.iTaskData, res.iTaskArchive);
        // Bit i tells whether the reward of level i was collected: a flag of 5, binary 101, gives
        // 1, 0, 1 for the first three.
        for (var i = 0; i < mine.iLevelReward.Length; i++) mine.iLevelReward[i] = res.iRewardCollectedFlag >> i & 1;
    }

    public void HandleGetUserAchievementRes(byte[] pMsg, int iOffset)
    {
        var res = XConvert.ToObject<UserAchievementRes>(pMsg, ref iOffset, true);
        for (var left = res.iAllNum; left > 0; left--)
        {
            var group = XConvert.ToObject<UserAchievement>(pMsg, ref iOffset, true);
            // Assigning by group number overwrites a group sent again; groups not named in this
            // reply keep their earlier values.
            myPlayerNode!.m_dicUserAchInfo[group.iGroupID] = group.iData;
            myPlayerNode.m_dicUserAchStepInfo[group.iGroupID] = group.iArchive;
        }
        myPlayerNode!.m_bAchEnable = res.bFinish == 1;
    }
}

/// The same core as a command, for room connections that scripts open. Each step can be replaced.
public class BaseGameLogic : IGameLogicCommand
{
    // Scripts know the messages that it raises by these.
    public const string LOGIN_AUTHENTICATION_ERROR = GameInsideMessageType.LOGIN_AUTHENTICATION_ERROR;
    /// <summary>
    /// The qualifier is required: within this class the bare name would mean the constant being
    /// defined.
    /// </summary>
    public const string LOGIN_AUTHENTICATION_SUCCESS = GameInsideMessageType.LOGIN_AUTHENTICATION_SUCCESS;
    public const string LOGIN_AUTHENTICATION_ERROR_DETAIL = GameInsideMessageType.LOGIN_AUTHENTICATION_ERROR_DETAIL;
    public const string LOGIN_CLIP_ROOM = GameInsideMessageType.LOGIN_CLIP_ROOM;
    public const string PLAYER_ADD = GameInsideMessageType.PLAYER_ADD;
    public const string PLAYER_REMOVE = GameInsideMessageType.PLAYER_REMOVE;
    public const string PLAYER_ADD_SERVER = GameInsideMessageType.PLAYER_ADD_SERVER;
    public const string PLAYER_REMOVE_SERVER = GameInsideMessageType.PLAYER_REMOVE_SERVER;
    public const string KICK_OUT_SERVER_MSG_COMMAND = GameInsideMessageType.KICK_OUT_SERVER_MSG_COMMAND;
    public const string NOT_CENTER_SERVER_NUM = GameInsideMessageType.NOT_CENTER_SERVER_NUM;
    public const string USER_SITDOWN_ERROR = GameInsideMessageType.USER_SITDOWN_ERROR;
    public const string USER_SITDOWN_SUCCESS = GameInsideMessageType.USER_SITDOWN_SUCCESS;
    public const string USER_SITDOWN_ERROR_NOTEXPECT = GameInsideMessageType.USER_SITDOWN_ERROR_NOTEXPECT;
    public const string TEST_SPEED_REFUSE = GameInsideMessageType.TEST_SPEED_REFUSE;
    public const string ESCAPE_NOTICE_MSG = GameInsideMessageType.ESCAPE_NOTICE_MSG;

    /// <summary>
    /// Keeps seated and introduced for this command, so use one instance for the whole life of a
    /// connection, reconnects included.
    /// </summary>
    readonly RoomLogic logic = new();

    public virtual void HandleNetMsg(int bMsgType, byte[] pMsg, int iLen, string strSocketDispatcherKey)
    {
        switch (bMsgType)
        {
            // Goes through the virtual methods below, so an override takes effect here. The
            // bulletin notice goes straight to RoomLogic; to change that step, override
            // HandleNetMsg.
            case FactoryMessage.AUTHEN_RES_MSG: HandleAuthenRes(pMsg, iLen); break;
            case FactoryMessage.SITDOWN_RES_MSG: HandleSitdownRes(pMsg, iLen); break;
            case FactoryMessage.PLAYER_INFO_NOTICE_MSG: HandlePlayerInfoNotice(pMsg, iLen); break;
            case FactoryMessage.ESCAPE_NOTICE_MSG: HandleEscapeNotice(pMsg, iLen); break;
            case FactoryMessage.READY_NOTICE_MSG: HandleReadyNotice(pMsg, iLen); break;
            case FactoryMessage.KICK_OUT_SERVER_MSG: HandleKickOutServerMsg(pMsg, iLen); break;
            case FactoryMessage.CLIENT_GET_CSERVER_LIST_MSG: HandleMiddleServerNumRes(pMsg, iLen); break;
            case FactoryMessage.TEST_NET_MSG: HandleTestNetRes(pMsg, iLen); break;
            case FactoryMessage.USER_PROPINFO_RES_MSG: HandleUserPropInfoRes(pMsg, iLen); break;
            case FactoryMessage.GAME_BULL_NOTICE_MSG: RoomLogic.HandleGameBullNoticeMsg(pMsg); break;
        }
    }

    public virtual void HandleAuthenRes(byte[] pMsg, int iLen) => logic.HandleAuthenRes(pMsg);
    public virtual void HandleEscapeNotice(byte[] pMsg, int iLen) => RoomLogic.HandleEscapeNotice(pMsg);
    public virtual void HandleKickOutServerMsg(byte[] pMsg, int iLen) => RoomLogic.HandleKickOutServerMsg(pMsg, "检测到您的网络不稳定，请重新登陆游戏 type:");
    /// <summary>
    /// Unlike the battle scene's handler, this one writes the new addresses to the log.
    /// </summary>
    public virtual void HandleMiddleServerNumRes(byte[] pMsg, int iLen) => RoomLogic.HandleMiddleServerNumRes(pMsg, logAddress: true);
    public virtual void HandlePlayerInfoNotice(byte[] pMsg, int iLen) => logic.HandlePlayerInfoNotice(pMsg);
    public virtual void HandleReadyNotice(byte[] pMsg, int iLen) => RoomLogic.HandleReadyNotice(pMsg);
    public virtual void HandleSitdownRes(byte[] pMsg, int iLen) => logic.HandleSitdownRes(pMsg);
    public virtual void HandleTestNetRes(byte[] pMsg, int iLen) => RoomLogic.HandleTestNetRes(pMsg);
    public virtual void HandleUserPropInfoRes(byte[] pMsg, int iLen) => RoomLogic.HandleUserPropInfoRes(pMsg);
    public virtual void HandleInsideMsg(string strMsgType, object? msgContent) { }
    public virtual void UpdateFiftyMs() { }
    public void Dispose() { }

    /// <summary>
    /// Sends on the room's connection; the replies come back as TEST_NET_MSG and are handled in
    /// RoomLogic.HandleTestNetRes.
    /// </summary>
    public static void sendTestMsg() => BaseSendMsg.SendTestNet(GDUtil.globalParams.m_strKey);
}
