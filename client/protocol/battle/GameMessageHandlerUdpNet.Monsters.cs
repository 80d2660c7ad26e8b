using static Client.GameInsideMessageType;
using static Client.ZERER_BaseMonster;

namespace Client;

/// The server decides where monsters go, whom they strike and when they die; here its decisions become orders.
public partial class GameMessageHandlerUdpNet
{
    readonly MonsterBloodChangeNotice mShareMessageMonsterBloodChangeNotice = new();

    // ---- they come

    public void HandleMonsterCreateNotice(byte[] pMsg)
    {
        var notice = Read<MonsterCreateNoticeDef>(pMsg);
        if (GameMonsterManager.Get() is not { } monsters) return;
        fallen.Remove((notice.iMainID, (byte)notice.iSubID));
        monsters.AddCacheMonsterGeneralInfo(notice.iMainID, notice.iSubID, EMonsterInitStatus.Appear);
        monsters.AddMonsterGeneralInfoForHighPriority(new MonsterGeneralInfo
        {
            m_iMainId = notice.iMainID, m_iSubID = notice.iSubID, m_iGroupID = notice.iGroupID, m_iType = notice.sFishType,
            m_fX = notice.iX / 100f, m_fZ = notice.iZ / 100f, m_iInitStatus = EMonsterInitStatus.Appear,
            m_iNowHp = notice.sNowHp, m_iMaxHp = notice.sMaxHp, m_iRemainExitFrames = notice.iRemainExitFrames,
        });
    }

    public void HandleMonsterSysnchMsg(byte[] pMsg)
    {
        int offset = 0, count = XConvert.ToObject<AllMonsterSysnchInfo>(pMsg, ref offset, true).sNum;
        Log.Info("[HandleMonsterSysnchMsg]monster num: " + count);
        var missing = new Dictionary<long, ZERER_BaseMonster>(GameMonsterManager.Get()?.m_dicMonsters ?? []);
        GameMonsterManager.Get()?.ForgetWaiting();
        if (count > 0) GameRecord.getInstance().SendRecord(ZERER_GlobalData.m_iUserId, 540, 0);
        for (; count > 0; count--)
        {
            var monster = XConvert.ToObject<MonsterSyschDetail>(pMsg, ref offset, true);
            missing.Remove(ZERER_GlobalData.CalculateLocalMonsterID(monster.iMainId, monster.iSubID));
            fallen.Remove((monster.iMainId, (byte)monster.iSubID));
            var status = (EMonsterInitStatus)monster.cStatus;
            if (GameMonsterManager.Get() is not { } monsters) continue;
            monsters.AddCacheMonsterGeneralInfo(monster.iMainId, monster.iSubID, status);
            monsters.AddMonsterGeneralInfo(new MonsterGeneralInfo
            {
                m_iMainId = monster.iMainId, m_iSubID = monster.iSubID, m_iGroupID = monster.iGroupID, m_iType = monster.sType,
                m_fX = monster.iStartX / 100f, m_fZ = monster.iStartZ / 100f, m_fEndX = monster.iEndX / 100f, m_fEndZ = monster.iEndZ / 100f,
                m_iInitStatus = status, m_iCurFrame = monster.sContinueFrame,
                m_iNowHp = monster.sNowHp, m_iMaxHp = monster.sMaxHp, m_iRemainExitFrames = monster.sRemainExitFrames,
            });
        }
        // After a lost connection: they have gone meanwhile.
        foreach (var gone in missing.Values) RemoveUnlessDying(gone);
    }

    // ---- they act

    /// A school sets out together a second later.
    public void HandleMonsterNextAimNotice(byte[] pMsg)
    {
        var aim = Read<MonsterNextAimNoticeDef>(pMsg);
        if (GameMonsterManager.Get() is not { } monsters || monsters.GetMonsterWithoutSubId(aim.iMainID) is not { } monster) return;
        var target = Point(aim.iNextX, aim.iNextZ);
        TimerCallback walk = () => monster.DoPatrol(target + monsters.GetMonsterContainOffSet());
        if (monster.m_iGroupId != 0) TimerManager.Need().AddEvent(walk, 1);
        else TimerManager.Need().AddNextFrameEvent(walk);
    }

    public void HandleMonsterPursueAimNotice(byte[] pMsg)
    {
        var order = Read<MonsterPursueAimNoticeDef>(pMsg);
        if (LeaderOf(order.iMainID) is { } monster && CharacterAt(order.cPos) is { } character) monster.DoPursue(character);
    }

    public void HandleMonsterAttackAimNotice(byte[] pMsg)
    {
        var order = Read<MonsterAttackAimNoticeDef>(pMsg);
        if (LeaderOf(order.iMainID) is { } monster && CharacterAt(order.cPos) is { } character) monster.DoAttack(character, order.sSkillId);
    }

    public void HandleMonsterEscapeAimNotice(byte[] pMsg) => LeaderOf(Read<MonsterEscapeAimNoticeDef>(pMsg).iMainID)?.DoEscape();

    static ZERER_BaseMonster? Monster(uint main, uint sub) => GameMonsterManager.Get()?.GetMonster(main, sub);
    static ZERER_BaseMonster? LeaderOf(uint main) => Monster(main, 0);
    static ZERER_BaseCharacter? CharacterAt(int seat) => GamePlayerManager.Get()?.GetCharacterByPos(seat);

    // ---- they are hurt

    /// Shown only for monsters that this client's own shots have hit.
    public void HandleMonsterBloodChangeNotice(byte[] pMsg)
    {
        var notice = mShareMessageMonsterBloodChangeNotice;
        XConvert.ToObjectCustom(notice, pMsg);
        var (seat, hp) = (notice.cPos, Whole(notice.sNowHp));
        var aimed = GamePlayerManager.Get()?.GetCharacter(seat, notice.cVirtualPos)?.attackTarget;
        var monster = aimed?.m_iMainId == notice.uiMainID && aimed.m_iSubId == notice.iSubID ? aimed : Monster(notice.uiMainID, notice.iSubID);
        if (monster?.m_pAttackMySelf is null) return;
        if (hp == 0)
        {
            monster.OnHPZeroDead();
            Tell(SHOT_MONSTER_TO_ZERO_HP, new object[] { (int)seat, monster });
        }
        monster.m_iDelHp = monster.m_iNowHp - hp;
        monster.m_iNowHp = hp;
    }

    public void HandleFishStatusAppearNotice(byte[] pMsg) => tableItem?.m_fishSpeStatusData.AddFishSpeStatus(Read<FishStatusAppearNoticeDef>(pMsg));

    // ---- they leave and die

    public void HandleMonsterExistsNotice(byte[] pMsg)
    {
        const int LeaveNow = 0, RemoveAtOnce = 1, LeaveAfterCountdown = 2;

        var notice = Read<MonsterExitsNotice>(pMsg);
        if (GameMonsterManager.Get() is not { } monsters) return;
        var (main, sub) = ((uint)notice.iMainID, (uint)notice.iSubId);
        if (notice.cTemp == RemoveAtOnce)
        {
            monsters.ForgetWaiting(main, sub);
            if (monsters.GetMonster(main, sub) is { } monster) RemoveUnlessDying(monster);
        }
        else if (notice.cTemp is LeaveNow or LeaveAfterCountdown)
        {
            monsters.ChangeCacheMonsterState(main, sub, EMonsterInitStatus.Leave);
            (monsters.GetMonster(main, 0) ?? monsters.GetMonsterWithoutSubId(main))?.DoExit(Point(notice.iNextX, notice.iNextZ), notice.cTemp);
        }
    }

    static void RemoveUnlessDying(ZERER_BaseMonster monster)
    {
        if (monster.IsDying || monster.IsDeadStatus() || monster.IsDestroyStatus() || monster.IsSpecialStatus()) return;
        if (monster.GetNextStatus() is not (MonsterStatusEnum.DEAD or MonsterStatusEnum.SPECIAL)) Remove(monster);
    }

    static void Remove(ZERER_BaseMonster monster)
    {
        monster.ExitEff();
        monster.ChangeStatus(MonsterStatusEnum.DESTROY);
    }

    public void HandleMonsterExitSyncNotice(byte[] pMsg) => Tell(BOSS_TIME_REFRESH, Read<MonsterExitSyncNotice>(pMsg).iRemainExitFrames);

    /// A death of the server's own, which leaves a score to pick up.
    public void HandleMonsterDeadNotice(byte[] pMsg)
    {
        const int Score = 402, ScoreOf1000 = 401, ScoreOf100 = 403;

        var notice = Read<MonsterDeadNotice>(pMsg);
        int score = notice.iRDDropScoreValue;
        GameMonsterManager.Get()?.ForgetWaiting((uint)notice.iMainID, (uint)notice.iSubID);
        if (Monster((uint)notice.iMainID, (uint)notice.iSubID) is { } monster)
        {
            if (score > 0 && GamePropManager.Get() is { } drops)
            {
                var drop = drops.GetIdlePropGeneralInfo();
                drop.Rest();
                drop.position = monster.GetBodyPos();
                (drop.iPos, drop.iClickId, drop.iPropNum) = (notice.cPos, -1, 1);
                drop.iPropId = score switch { 1000 => ScoreOf1000, 100 => ScoreOf100, _ => Score };
                drop.m_bDisplayGoldNum = drop.m_bIsDelayShow = false;
                (drop.iMonsterType, drop.iMainID, drop.iSubID) = (monster.m_iType, notice.iMainID, notice.iSubID);
                drops.CreateProp(drop);
            }
            if (monster.GetStatus() == MonsterStatusEnum.EXIT) Remove(monster);
        }
        if (IsMySeat(notice.cPos) && score >= 0) Tell(RANK_REFRESH_INFO, new[] { 0, score });
    }

    public void HandleFishExtraDropPropNotice(byte[] pMsg)
    {
        var drop = Read<UdpFishExtraDropPropNoticeDef>(pMsg);
        if (Monster(drop.iMainID, drop.cSubID) is not { } monster) return;
        monster.AddExtraDrop(new LogicFishExtraDropInfo { iPropID = drop.usPropID, iPropNum = drop.usPropNum, iClickID = drop.cClickID, iPos = drop.cPos });
        monster.DropExtraItems();
    }

    /// How many explosions a bomb monster's death has, and what they pay.
    public void HandleKillSpecialFishNotice(byte[] pMsg)
    {
        const int Bomb = 3;

        var notice = Read<KillSpecialFishNoticeDef>(pMsg);
        notice.iFishValues1[0] = Math.Clamp(notice.iFishValues1[0], 0, notice.iFishValues2.Length + notice.iFishValues3.Length);
        if (notice.cFishKind == Bomb && Monster(notice.iMainID, notice.cSubID) is ZERER_BaseBombMonster monster) monster.PreformRealDead(notice);
    }

    // ---- what they do to players

    public void HandleMonsterMakeDamageNotice(byte[] pMsg)
    {
        var hurt = Read<MonsterMakeDamageNotice>(pMsg);
        if (CharacterAt(hurt.cPos) is { isDead: false }) Tell(PLAYER_ONHURT, new[] { hurt.cPos, (int)hurt.iPlayerNowHP, (int)hurt.iDamage });
    }

    public void HandlePlayerHPRecoverNotice(byte[] pMsg)
    {
        var healed = Read<PlayerHPRecoverNotice>(pMsg);
        if (CharacterAt(healed.cPos) != null) Tell(PLAYER_HP_RECOVER, new[] { healed.cPos, (int)healed.iNowHP, (int)healed.iAddHP });
    }

    // ---- what another client saw

    public void HandleClientSyncNotice(int iSubMsgType, byte[] pMsg)
    {
        int offset = 0;
        switch (iSubMsgType)
        {
            case UDP_BY_CLIENT_SYNC_MONSTER_ABNORMAL_NOTICE:
                var suffering = XConvert.ToObject<MonsterAbnormalNotice>(pMsg, ref offset, true);
                foreach (var monster in Named(pMsg, offset, suffering.iFishNum))
                {
                    monster.m_iAbnormalType = (int)suffering.iAbnormalType;
                    monster.DoAbnormal();
                }
                break;
            case UDP_BY_CLIENT_SYNC_MONSTER_ATTRACTED_NOTICE:
                var pull = XConvert.ToObject<MonsterAttractedNotice>(pMsg, ref offset, true);
                foreach (var monster in Named(pMsg, offset, pull.iFishNum)) monster.DoNormalAttracted(Monster(pull.iMainID, pull.iSubID), pull.usAttractSpeed);
                break;
            case UDP_BY_CLIENT_SYNC_NOTICE_BEGIN or UDP_BY_CLIENT_SYNC_BULLET_MONSTER_FINISH_NOTICE:
                Tell(CLIENT_SYNC_NOTICE, new object[] { iSubMsgType, pMsg });
                break;
        }
    }

    /// Those of the listed monsters that are still alive.
    static IEnumerable<ZERER_BaseMonster> Named(byte[] message, int offset, uint count)
    {
        for (; count > 0; count--)
        {
            var entry = XConvert.ToObject<UdpShotDeadFishInfoDef>(message, ref offset, true);
            if (Monster(entry.iFishMainID, entry.cFishSubID) is { } monster) yield return monster;
        }
    }
}
