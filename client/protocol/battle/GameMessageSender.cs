/*
 * Fills battle records from the scene's player and battle parameters and hands them to
 * DispatcherUtil.SendMsg under the battle's m_strFishChildKey. A plain report travels as one
 * record, while a report about monsters travels as a list with the head record first and one Entry
 * per monster after it. Shots and hits borrow their records from pools, and the other reports
 * build new ones. Methods here don't check that the scene holds a battle, so call them only while
 * one is loaded.
 */
namespace Client;

/// Sends what the battle's units have to say many times a second. Records are used again: in a local battle the answer
/// comes, and with it perhaps the next report, before the first send returns.
public sealed class GameMessageSender : SingletonObject<GameMessageSender>
{
    readonly ClassObjectPool<UdpShotReqDef> mClassObjectPoolForUdpShotReqDef = new();
    readonly ClassObjectPool<UdpShotNetReqDef> mClassPoolForUdpShotNetReqDef = new();
    readonly ClassObjectPool<UdpShotDeadFishInfoDef> mClassPoolForUdpShotDeadFishInfoDef = new();
    readonly ClassObjectPool<List<object>> mClassPoolForListObject = new();
    uint mLastSendShotId;

    /// Both are null where the scene's records are no battle's.
    public static ZERER_GamePlayerNode player => GDUtil.myPlayerNode!;
    public static ZERER_GameGlobalParam globalParams => (GDUtil.globalParams as ZERER_GameGlobalParam)!;
    static byte Seat => (byte)player.m_iTableNumExtra;

    static void Send(int type, object record) => DispatcherUtil.SendMsg(type, record, globalParams.m_strFishChildKey);

    /// A shot has left the bow.
    public void SendUdpShotReqDef(int virtualPos, uint shotId)
    {
        // Asked once so that the bet and the message type below agree on the kind of room.
        bool power = globalParams.IsPowerRoom();
        var shot = mClassObjectPoolForUdpShotReqDef.New();
        // The seat takes the high four bits and virtualPos the low four: seat 3 with virtualPos 1
        // gives 49. A virtualPos above 15 would spill into the seat.
        shot.cPosAndShotPos = (byte)(virtualPos | Seat << 4);
        shot.cShotLevel = (byte)player.GetViolentShotMultiplier();
        // Only the low 16 bits travel, so shot 65537 goes out as 1.
        shot.cShotID = (ushort)shotId;
        shot.uLockedMainId = (uint)player.m_iLockFishMainId[virtualPos];
        shot.usLockedSubId = (ushort)player.m_iLockFishSubId[virtualPos];
        shot.cLockedTarget = (byte)virtualPos;
        shot.usBetValue = (uint)(power ? player.m_iEnergyBet : player.m_iCurBetValue);
        shot.GetCheckID();
        Send(power ? UDP_PET_SHOT_MSG : UDP_SHOT_REQ_MSG, shot);
        mClassObjectPoolForUdpShotReqDef.Release(shot);
    }

    /// A shot has struck. One that strikes twice in a row is reported once.
    public void SendUdpShotNetReqDef(ZERER_BaseMonster? monster, uint shotId)
    {
        // Compares with the last reported shot only: 5, 5, 6, 5 sends 5, 6, 5. Shot 0 is never
        // held back.
        if (mLastSendShotId != 0 && shotId == mLastSendShotId) return;
        mLastSendShotId = shotId;
        // The report still goes out, with an entry of zeros for the target.
        if (monster == null) Log.Error("Shot Target Monster Null");

        var hit = mClassPoolForUdpShotNetReqDef.New();
        hit.cMsgType = UDP_SHOT_NET_REQ_MSG;
        hit.cShotID = (ushort)shotId;
        hit.cPos = Seat;
        hit.cFishNum = 1;
        hit.usBetValue = (uint)player.m_iCurBetValue;
        hit.GetCheckID();
        var target = Entry(monster, mClassPoolForUdpShotDeadFishInfoDef.New());
        var message = mClassPoolForListObject.New();
        // The list is released with its records still in it, so it must be emptied before it is
        // filled.
        message.Clear();
        message.Add(hit);
        message.Add(target);
        DispatcherUtil.SendMsg(globalParams.IsPowerRoom() ? UDP_PET_SHOT_NET_MSG : UDP_SHOT_NET_REQ_MSG, message, globalParams.m_strFishChildKey);
        mClassPoolForListObject.Release(message);
        mClassPoolForUdpShotDeadFishInfoDef.Release(target);
        mClassPoolForUdpShotNetReqDef.Release(hit);
    }

    /// <summary>
    /// Keeps the low eight bits of clickId, so 300 is sent as 44.
    /// </summary>
    public void SendPickPropReq(int pos, int clickId) =>
        Send(UDP_PICK_PROP_REQ, new PickPropReq { cMsgType = UDP_PICK_PROP_REQ, cPos = (byte)pos, iClickId = (short)(clickId & 255) });

    /// A monster's blow has touched the local player.
    public void SendMonsterWantDamageReq(uint mainId)
    {
        // Only a character known to be dead or a picture on the stage stops the report; with no
        // manager or no character it is still sent.
        if (GamePlayerManager.Get()?.GetCharacterByPos(Seat) is { isDead: true } || ShowStage.Get()?.HasPicture == true) return;
        Send(UDP_RPG_UNION_MSG, new MonsterWantDamageReq { cMsgType = UDP_RPG_UNION_MSG, cSubMsgType = UDP_RPG_MONSTER_WANT_DAMAGE_REQ, cPos = Seat, iMainID = mainId });
    }

    public void SendNewPetAtkReq(ZERER_BasePet pet, int petId) => SendNewPetAtkReq(pet.AttackAim, petId);

    /// <summary>
    /// The count is fixed at 1, and a null monster still adds its entry of zeros, so the two match.
    /// </summary>
    public void SendNewPetAtkReq(ZERER_BaseMonster? monster, int petId) => SendWith(
        new NewPetAtkReq { cMsgType = UDP_BY_UNION_MSG, cSubMsgType = UDP_BY_NEW_PET_ATK_REQ, cPos = Seat, ucFishNum = 1, usPetID = (ushort)petId, uiBetValue = (uint)player.GetMyBet() },
        [monster]);

    /// <summary>
    /// Head count and entries come from the same list; an empty one sends the head alone with 0.
    /// </summary>
    public void SendMonsterAbnormalNotice(int pos, int abnormalType, List<ZERER_BaseMonster> monsters) => SendWith(new MonsterAbnormalNotice
    {
        cMsgType = UDP_BY_UNION_MSG, cSubMsgType = UDP_BY_CLIENT_SYNC_MONSTER_ABNORMAL_NOTICE, cPos = (byte)pos,
        iAbnormalType = (uint)abnormalType, iFishNum = (uint)monsters.Count,
    }, monsters);

    /// <summary>
    /// The speed loses its fraction: 2.9 is sent as 2.
    /// </summary>
    public void SendMonsterAttractedNotice(int pos, uint mainId, uint subId, float attractSpeed, List<ZERER_BaseMonster> monsters) => SendWith(new MonsterAttractedNotice
    {
        cMsgType = UDP_BY_UNION_MSG, cSubMsgType = UDP_BY_CLIENT_SYNC_MONSTER_ATTRACTED_NOTICE, cPos = (byte)pos,
        iMainID = mainId, iSubID = subId, usAttractSpeed = (ushort)(int)attractSpeed, iFishNum = (uint)monsters.Count,
    }, monsters);

    static void SendWith(object record, IEnumerable<ZERER_BaseMonster?> monsters) => DispatcherUtil.SendMsg(UDP_BY_UNION_MSG,
        [record, .. monsters.Select(monster => Entry(monster, new()))], globalParams.m_strFishChildKey);

    /// <summary>
    /// Sets all three fields even for null, so a pooled entry keeps nothing from its last use.
    /// </summary>
    static UdpShotDeadFishInfoDef Entry(ZERER_BaseMonster? monster, UdpShotDeadFishInfoDef entry)
    {
        entry.sFishType = (ushort)(monster?.m_iType ?? 0);
        entry.iFishMainID = monster?.m_iMainId ?? 0;
        entry.cFishSubID = (byte)(monster?.m_iSubId ?? 0);
        return entry;
    }
}
