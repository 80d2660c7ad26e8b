/*
 * Turns the player's wishes into messages for the battle server: props, supports, skills, hero,
 * weapon, lotteries and settling. They leave through the two Send methods, which address the
 * server by the room's key. Some requests leave a note, such as m_bSpendingRedGem, supportsAsked
 * or weaponBeforeRequest, which stays until the answer is handled or ForgetRequests drops it on a
 * new connection. The weapon is changed ahead of its answer, so the earlier one is kept until
 * OnEquipmentAnswer decides.
 */
using static Client.GameNetProtocolUdp;

namespace Client;

/// What the player asks of the battle server besides shooting. The answers' handlers clear what is under way.
public partial class ZERER_GamePlayerNode
{
    const int WhiteDragonGourd = 604;
    const float ReleaseSpread = 3, SupportRange = 7;

    /// <summary>
    /// While m_bSpendingRedGem is set, BuyProp sends nothing, so it has to be cleared once a
    /// purchase is answered.
    /// </summary>
    public bool m_bSpendingRedGem, m_bAlreadyUsePropReq, m_bAlreadyUseSkillReq, m_bAlreadyUseViolent;
    public bool m_bAlreadyBuyReq, m_bAlreadyChangeGunReq, m_bAlreadySendReliefReq, m_bAlreadyUseEquipmentReq, m_bAlreadySignUpReq, m_bAlreadyCallBuyPanel;
    public long m_bAlreadyBuyReqTime, m_lastChangeGunTime, m_lastChangeSeatTime;
    public bool[] m_bAlreadyShotReq = new bool[3];
    public long[] m_alreadyShotReqTime = new long[3];
    public double useSkillTime;
    /// <summary>
    /// The weapon worn before the first unanswered change; null when no change is open.
    /// </summary>
    int? weaponBeforeRequest;

    /// <summary>
    /// The least m_iJackPotNum with which JackPotLottery sends its request; reaching it exactly is
    /// enough.
    /// </summary>
    public int m_iJackPotLotteryNeed = 2000000, m_iJackPotNum;
    public long m_iMinorJackPotNum, m_lMajorJackPotNum, m_lGrandJackPotNum;

    /// <summary>
    /// The seat as a plain byte. Some messages, such as UsePropReq, carry it in the upper four bits
    /// instead, where seat 2 travels as 32.
    /// </summary>
    byte Seat => (byte)m_iTableNumExtra;

    /// <summary>
    /// The key is read at each send, so a message goes to the server that SetFishChildInfo named
    /// last.
    /// </summary>
    static void Send(int type, object record) => DispatcherUtil.SendMsg(type, record, Room?.m_strFishChildKey ?? "");

    /// The record, then an entry for each monster.
    internal static void Send(int type, object record, IEnumerable<ZERER_BaseMonster> monsters) =>
        DispatcherUtil.SendMsg(type, [record, .. monsters.Select(UdpShotDeadFishInfoDef.Of)], Room?.m_strFishChildKey ?? "");

    /// A new connection to the battle server answers nothing that an earlier one was asked.
    internal void ForgetRequests()
    {
        // The answer to an open purchase will not come any more; left set, the flag would block
        // BuyProp from then on.
        m_bSpendingRedGem = m_bAlreadyUsePropReq = false;
        useSkillTime = 0;
        supportsAsked.Clear();
        // Zero counts as a refusal, so the bet from before the request comes back if it was
        // changed ahead of the answer. The test keeps this from running when no change is open.
        if (m_bAlreadyChangeBetReq) OnBetAnswer(0);
        // Puts the earlier weapon back if a change is open; otherwise weaponBeforeRequest is null
        // and nothing happens.
        OnEquipmentAnswer(accepted: false);
    }

    // ---- props

    public void BuyProp(int prop, int count, int costProp, int costCount)
    {
        // Returns without a message while a purchase is open or when he holds too few of the prop
        // he pays with. A cost of 0 needs no holdings.
        if (m_bSpendingRedGem || (costCount > 0 && GetPropNum(costProp) < costCount)) return;
        // Both counts travel as one byte: without this test 300 would be cut to 44 (300 - 256),
        // and another trade would be asked for than the one he chose.
        if (count > byte.MaxValue || costCount > byte.MaxValue)
        {
            Log.Error($"BuyProp {prop}: the server takes no more than {byte.MaxValue} at once, not {count} for {costCount}");
            return;
        }
        Send(UDP_BUY_PROP_REQ, new BuyPropReq { usBuyPropID = (ushort)prop, cBuyPropNum = (byte)count, usCostPropID = (ushort)costProp, ucCostPropNum = (byte)costCount, cPos = Seat });
        // Set only after sending, so that a purchase turned down above does not block the next
        // one.
        m_bSpendingRedGem = true;
    }

    public void UsePropReq(int prop, int count, int monsterType)
    {
        // May be null; the place then falls back to the origin and the throw point to 1.
        var body = GamePlayerManager.Get()?.GetCharacterByPos(m_iTableNumExtra);
        // The props that release a monster send no count; it travels only with the others.
        if (prop is 364 or 365 or 464 or 611) ReleaseMonster(prop, monsterType, body);
        else if (prop == WhiteDragonGourd)
        {
            var place = body?.GetBodyPos() ?? default;
            var random = World.Current.Random;
            // Places travel as whole hundredths, so 4.25 becomes 425. UseNormalProp casts them to
            // 16 bits, which reaches about 327 units from the origin.
            UseNormalProp(prop, count, (int)((place.X + random.Range(-3, 3)) * 100), (int)((place.Z + random.Range(-3, 3)) * 100), body?.GetThrowGourdPoint() ?? 1);
        }
        else UseNormalProp(prop, count, 0, 0, 1);
        m_bAlreadyUsePropReq = true;
        NoteFirstProp();
    }

    /// Near the player, but bosses come where the room has a place for them.
    void ReleaseMonster(int prop, int monsterType, ZERER_BaseCharacter? body)
    {
        var centre = body?.GetBodyPos() ?? default;
        var spread = ReleaseSpread;
        // For a boss released by 364 or 365 the place comes from the room table, and its Y is not
        // a height but the spread around it: (10, 5, 20) gives an X from 5 to 15 and a Z from 15
        // to 25. A zero vector means that the room has no such place, and the one near the player
        // stays.
        if (prop is 364 or 365 && ZERER_Config.Get() is { } tables && tables.monsterInfo.GetMonsterBossLevel(monsterType) > 0
            && tables.roomInfo.GetSummmonPos(Room?.currentRoomInfo?.roomId ?? 0) is var place && place != Vector3.Zero) (centre, spread) = (place, place.Y);
        var random = World.Current.Random;
        Send(UDP_RELEASE_MONSTER_REQ, new RealseMonsterReq
        {
            sPropId = (short)prop,
            cPos = Seat,
            iX = (int)((centre.X + random.Range(-spread, spread)) * 100),
            iZ = (int)((centre.Z + random.Range(-spread, spread)) * 100),
            cThrowPoint = (byte)(body?.GetThrowGourdPoint() ?? 1),
            iFishType = monsterType,
            cUsetype = (byte)(monsterType != 0 ? 1 : 0),
        });
    }

    static void NoteFirstProp()
    {
        // The user id is part of the key, so each user who shares these preferences is recorded
        // once.
        var key = "FirstUseProp_" + ZERER_GlobalData.m_iUserId;
        if (Preferences.User.Has(key)) return;
        Preferences.User.SetInt(key, 1);
        // Flushed before the record goes out: if the client stops in between, the record is lost
        // rather than sent twice.
        Preferences.User.Flush();
        GameRecord.getInstance().SendRecord(ZERER_GlobalData.m_iUserId, 204, 0);
    }

    /// Always in the local player's name.
    public void UseNormalProp(int prop, int count, int x, int z, int throwPoint) => Send(UDP_USE_PROP_REQ, new UsePropReq
    {
        iPropID = (ushort)prop,
        cPosResult = (byte)(GDUtil.myPlay.m_iTableNumExtra << 4),
        iExtraDataC = count,
        iX = (short)x,
        iZ = (short)z,
        cThrowPoint = (byte)throwPoint,
    });

    // ---- supports

    readonly List<(int Prop, int Count)> supportsAsked = [];

    /// The target in whole units.
    public void UesSupportPropReq(int prop, int count, int x, int z)
    {
        // The answer is matched by prop, so the count has to be remembered here. The same prop may
        // stand in the list several times.
        supportsAsked.Add((prop, count));
        Send(UDP_USE_SUPPORT_REQ, new UsePropReq
        {
            iPropID = (ushort)prop,
            iExtraDataC = count,
            sExtraDataA = (short)x,
            sExtraDataB = (short)z,
            cPosResult = (byte)(m_iTableNumExtra << 4),
        });
    }

    /// The answer has come: how many of the prop he has offered for it. Nothing where he did not ask.
    internal int TakeSupportRequest(int prop)
    {
        // Takes the oldest request for the prop: after asking for 1 and then for 3 of it, the
        // first answer yields 1 and the second 3. This relies on answers coming in the order of
        // the requests.
        int at = supportsAsked.FindIndex(asked => asked.Prop == prop);
        if (at < 0) return 0;
        int count = supportsAsked[at].Count;
        supportsAsked.RemoveAt(at);
        return count;
    }

    /// Fire on any monster near the player that it can harm; false when there is none.
    public bool UseSupportBullet(int prop, int count)
    {
        if (GamePlayerManager.Get()?.GetSelfCharacter() is not { } me || GameMonsterManager.Get() is not { } field) return false;
        var targets = field.SearchMonsterAimInCircle(me.GetPosV2(), SupportRange)
            .FindAll(monster => !ZERER_GameGlobalParam.IsAvoidBombDamageMonster(monster.m_iType) && !monster.IsBoss());
        // Has to come before the draw, since an empty list has no index to pick.
        if (targets.Count == 0) return false;
        // Relies on the upper bound being left out: with 3 targets the index is 0, 1 or 2.
        var target = targets[World.Current.Random.Range(0, targets.Count)].GetPosV2();
        GameSupportManager.Get()?.StartSupportBulletSelect(prop, count, target.X, target.Y);
        return true;
    }

    // ---- skills

    public void UseSkillReq(int skill)
    {
        Log.Info("使用通用技能：" + skill);
        Send(UDP_USE_SKILL_REQ, new UseSkillReqDef { cSkillId = (byte)skill, cPos = Seat });
        useSkillTime = Time.Real;
    }

    /// May the arrow skill be used? The server's grant begins it.
    public void SendWantUseNewSkill(CharacterSkillID type, List<ZERER_BaseMonster>? monsters)
    {
        if (SkillOf(type) is not { } skill) Log.Error($"SendUseNewSkill failed: skill not found {type}");
        else
        {
            var id = skill.GetRealSkillID();
            // The role trial counts every skill as level 1, so one not learnt yet can be tried.
            // Elsewhere level 0 ends the call before useSkillTime is stamped.
            var level = Domain == LevelStartor.EDomain.RoleExperience ? 1 : GetSkillLevel(id);
            if (level == 0) return;
            // Monsters handed in take precedence over the skill's own target; with neither, no
            // message leaves.
            if ((monsters ?? (skill.GetSkillTarget() is { } target ? [target] : null)) is { } aims)
                Send(UDP_BY_UNION_MSG, new WantUseNewSkillReq
                {
                    cMsgType = UDP_BY_UNION_MSG,
                    cSubMsgType = UDP_WANT_USE_NEW_SKILL_REQ,
                    cPos = Seat,
                    ucFishNum = (byte)aims.Count,
                    uiBetValue = (uint)GetMyBet(),
                    ucSkillLv = (byte)level,
                    usSkillId = (ushort)id,
                }, aims);
        }
        useSkillTime = Time.Real;
    }

    /// The skill's arrows have landed.
    public void SendUseNewSkill(CharacterSkillID type, List<ZERER_BaseMonster>? monsters)
    {
        // Must come before SkillOf, so that the id, level and target below all belong to the skill
        // that is really sent.
        if (type == CharacterSkillID.ArrowRain && Room?.IsDreadLordRoom() == true) type = CharacterSkillID.AccurateArrow;
        useSkillTime = Time.Real;
        var skill = SkillOf(type);
        // The skill needs a target of its own even when monsters are handed in, unlike in
        // SendWantUseNewSkill.
        if (skill?.GetSkillTarget() is not { } target)
        {
            if (skill != null) Log.Error($"SendUseNewSkill failed: target not found {type}");
            // Nothing is sent on this path, so the mark is taken off here; otherwise the character
            // would go on counting as using the skill.
            if (GamePlayerManager.Get()?.GetCharacterByPos(m_iTableNumExtra) is { } body) body.m_bOnSkillUsed = false;
            return;
        }
        var id = skill.GetRealSkillID();
        // The count in the record has to equal the number of entries that Send appends after it,
        // so both come from this list.
        List<ZERER_BaseMonster> aims = monsters ?? [target];
        Send(UDP_BY_UNION_MSG, new UseNewSkillReq
        {
            cMsgType = UDP_BY_UNION_MSG,
            cSubMsgType = UDP_USE_NEW_SKILL_REQ,
            cPos = Seat,
            ucFishNum = (byte)aims.Count,
            uiBetValue = (uint)GetMyBet(),
            usSkillId = (ushort)id,
            ucSkillLv = (byte)GetSkillLevel(id),
        }, aims);
        Log.Info("发送了想要使用新技能=========");
    }

    /// <summary>
    /// Goes by the seat of this node; null when the seat has no character or the character lacks
    /// the skill.
    /// </summary>
    ZERER_BaseCharacterSkill? SkillOf(CharacterSkillID type) => GamePlayerManager.Get()?.GetCharacterByPos(m_iTableNumExtra)?.GetSkill(type);

    /// <summary>
    /// This and OnSkillUsed ask the local player's character, whichever node they are called on.
    /// </summary>
    public bool IsTransfer() => GamePlayerManager.Get()?.GetSelfCharacter()?.m_bIsTransfer == true;
    public bool OnSkillUsed() => GamePlayerManager.Get()?.GetSelfCharacter()?.m_bOnSkillUsed == true;

    // ---- hero and weapon

    public void EquipRoleReq(int role)
    {
        Log.Info($"send equip role req,pos:{m_iTableNumExtra},roleId:{role}");
        // Union messages name the common type both as the argument and in the record; the sub type
        // tells them apart.
        Send(UDP_BY_UNION_MSG, new EquipRoleReq { cMsgType = UDP_BY_UNION_MSG, cSubMsgType = UDP_EQUIP_ROLE_REQ, usRoleID = (ushort)role, cPos = Seat });
    }

    /// The session counts the new weapon as equipped at once; a refusal takes that back.
    public void UseEquipmentReq(int weapon)
    {
        var before = ZERER_GlobalData.curEquipWeaponId;
        // Only the first open change is noted: going from weapon 1 to 2 to 3 without an answer
        // keeps 1, and a refusal returns to it. The message still names 2 as the weapon taken off.
        weaponBeforeRequest ??= before;
        ZERER_GlobalData.curEquipWeaponId = weapon;
        Send(UDP_USE_EQUIPMENT_REQ, new UseEquipmentReq { iWillUseEquipmentID = weapon, cPos = Seat, iUnUseEquipmentID = before });
    }

    internal void OnEquipmentAnswer(bool accepted)
    {
        if (!accepted && weaponBeforeRequest is { } before) ZERER_GlobalData.curEquipWeaponId = before;
        // Cleared on acceptance too, so that a later refusal cannot bring back a weapon from
        // before the accepted change.
        weaponBeforeRequest = null;
    }

    // ---- lotteries, ranks, jackpot

    public void LotteryReq(int level) => Send(UDP_LOTTERY_REQ, new LotteryReq { cAwardLvl = (byte)level });
    /// <summary>
    /// Here cPosResult carries the choice, not the seat.
    /// </summary>
    public void ChooseLotteryAward(int choice) => Send(UDP_LOTTERY_CHOOSE_REQ, new LotteryChooseReq { cPosResult = (byte)choice });
    public void GetRankInfo() => Send(UDP_BY_UNION_MSG, new GetDailyRankInfoReq { cMsgType = UDP_BY_UNION_MSG, cSubMsgType = UDP_GET_DAILY_RANK_INFO_REQ, cPos = Seat });
    public void GetLastRankInfo(int rankType) => Send(UDP_BY_UNION_MSG, new GetDailyRankLastReq { cMsgType = UDP_BY_UNION_MSG, cSubMsgType = UDP_BY_GET_DAILY_RANK_LAST_REQ, cRankSubType = (byte)rankType, cPos = Seat });
    public void JackPotRecord() => Send(UDP_SERVER_JACKPOT_RECORD_REQ, new ServerJackpotRecordReq { cMsgType = UDP_SERVER_JACKPOT_RECORD_REQ, cPos = Seat });

    public bool JackPotLottery()
    {
        if (m_iJackPotNum < m_iJackPotLotteryNeed) return false;
        Send(UDP_SERVER_JACKPOT_LOTTERY_REQ, new ServerJackpotLotteryReq { cMsgType = UDP_SERVER_JACKPOT_LOTTERY_REQ, cPos = Seat });
        return true;
    }

    /// Settles at once: no shot of the player may be under way.
    public void ForceAccountReq()
    {
        // Firing is paused before the shots are cleared, and both come before the request; in
        // another order a new shot could slip in ahead of the settlement.
        BattleLink.Tell(GameInsideMessageType.SET_PAUSE_FIRE, true);
        BattleLink.Tell(GameInsideMessageType.CLEAR_SELF_SHOT);
        Send(UDP_FORCEACCOUNT_REQ, new ForceAccountReq { cPos = Seat });
    }
}
