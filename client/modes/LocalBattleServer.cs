using static Client.GameInsideMessageType;
using static Client.ZERER_BaseMonster;

namespace Client;

/// The battle server of a local mode. Its script calls these operations; each forges the records that a server would have
/// sent and hands over their bytes as if they had arrived.
public abstract class LocalBattleServer(string luaFile, LocalGameMain main) : ZERER_GameUdpMediator(luaFile)
{
    /// Counted in battle frames, of which three pass in a step of 50 ms.
    const int FramesInStep = 3, Period = 51;
    const int FullHp = 100;

    protected LocalGameMain? main = main;
    public int m_iAttackFrame, m_iHpRecoverFrame;
    public bool m_bMonsterAttack;
    public ZERER_GameLogicDataPack? mLogicData;

    public ZERER_GameTableItem? tableItem => field ??= GDUtil.tableItem as ZERER_GameTableItem;
    public ZERER_GamePlayerNode? playerNode => field ??= GDUtil.myPlay as ZERER_GamePlayerNode;
    public ZERER_GameGlobalParam? globalParam => field ??= GDUtil.globalParams as ZERER_GameGlobalParam;

    protected ZERER_GamePlayerNode Me => playerNode!;
    protected static ZERER_BaseCharacter? Self => GamePlayerManager.Get()?.GetSelfCharacter();
    protected void Tell(string message, object? content) => InsideMsgUtil.SendInsideMsg(message, content, globalParam!.m_strFishChildKey);

    // ---- every now and then

    /// Whether monsters strike by themselves once the script has allowed it.
    protected virtual bool MonstersStrike => true;

    public override void UpdateFiftyMs()
    {
        base.UpdateFiftyMs();
        if (IsDue(ref m_iHpRecoverFrame)) RecoverPlayerHP();
        if (!IsDue(ref m_iAttackFrame) || !m_bMonsterAttack || !MonstersStrike || GamePlayerManager.Get()?.GetCharacterByPos(0) is not { } hunter) return;
        foreach (var monster in GameMonsterManager.Get()?.m_lisMonsters.ToArray() ?? [])
            if (monster.monsterAttackInfo != null) Strike(monster, hunter);
    }

    static bool IsDue(ref int frames)
    {
        frames += FramesInStep;
        if (frames < Period) return false;
        frames = 0;
        return true;
    }

    protected static void Strike(ZERER_BaseMonster monster, ZERER_BaseCharacter hunter)
    {
        monster.m_vecBirthPos = monster.GetBodyPos();
        monster.DoAttack(hunter, 0);
    }

    // ---- the table

    /// The local player takes the first seat, and his body comes.
    public virtual void AddSinglePlayer()
    {
        BeginToSpeak();
        SitDown(Me, 0);
        Introduce(Me);
        m_bMonsterAttack = false;
        HandleInsideMsg(ADD_AIRCRAFT, Me.m_iTableNumExtra);
    }

    protected void BeginToSpeak() => mLogicData = new ZERER_GameLogicDataPack();

    /// False when somebody sits there.
    protected bool SitDown(ZERER_GamePlayerNode node, int seat)
    {
        var seats = tableItem!.m_ArrSPlayers;
        if (seats[seat] != null) return seats[seat] == node;
        seats[seat] = tableItem.m_ArrCPlayers[DealPlayerDataUtil.SChangeC(seat)] = node;
        return true;
    }

    protected virtual void Introduce(ZERER_GamePlayerNode node)
    {
        node.m_iOnlineGiftValue = 0;
        node.m_iCurExpLevel = node.m_iCurExpValue = node.m_iCurBetValue = 1;
        node.m_iDisplayPos = 0;
        node.m_iRpgCurHp = node.m_iRpgMaxHp = FullHp;
        node.m_iVipLev = 1;
        node.CalculateHitFrameAddSpeed();
        node.m_iBlueDiamondType = node.m_iBlueDiamondLev = node.m_iMatchCurPoint = node.m_iIntegral = 0;
        node.m_userRevelation = new() { iTaskData = new int[10], iTaskArchive = new int[10] };
    }

    public void AddMonster(uint type, uint mainId, uint subId, uint groupId, int x, int z, uint nowHp, uint maxHp, uint remainExitFrames) => ConvertLocalToNetMsg(UDP_MONSTER_CREATE_NOTICE, new MonsterCreateNoticeDef
    {
        sFishType = (ushort)type, iMainID = mainId, iSubID = subId, iGroupID = groupId, iX = x, iZ = z, sNowHp = nowHp, sMaxHp = maxHp, iRemainExitFrames = remainExitFrames,
    });

    public void SetMonsterAttack(bool on) => m_bMonsterAttack = on;
    public void SetSelfPlayersPause(bool pause) => GamePlayerManager.Get()?.SetSelfPlayersPause(pause);

    // ---- statuses of the player

    public void SetGunStatus(bool on, int status) => Me.ClientForceSetGunStatus(on, new LogicGunStatus { iGunStatus = status });

    public void SetViolentSkill(bool on) => SetWithLock(on, EGunStatus.GUNBASE_VIOLENT_TWO_STATUS);
    public void SetAvatarSkill(bool on) => SetWithLock(on, EGunStatus.GUNBASE_TRIBLESHOT_STATUS);

    void SetWithLock(bool on, EGunStatus status)
    {
        SetGunStatus(on, (int)status);
        SetGunStatus(on, (int)EGunStatus.GUNBASE_LOCKFISH_STATUS);
    }

    // ---- his life

    public void RecoverPlayerHP()
    {
        if (Self is not { } hunter || hunter.m_iNowHp >= hunter.m_iMaxHp) return;
        int healed = hunter.m_iMaxHp - hunter.m_iNowHp;
        hunter.m_iNowHp = hunter.m_iMaxHp;
        Tell(PLAYER_HP_RECOVER, new[] { 0, hunter.m_iMaxHp, healed });
    }

    /// A tenth of his life, whoever strikes; never the last.
    public void MonsterMakeDamage(uint monsterId, int skillId)
    {
        if (Self is not { isDead: false } hunter) return;
        int damage = hunter.m_iMaxHp / 10;
        if (hunter.m_iNowHp - damage < 1) return;
        hunter.m_iNowHp -= damage;
        Tell(PLAYER_ONHURT, new[] { 0, hunter.m_iNowHp, damage });
    }

    public void OnRecvInterceptRPGUnionMsg(object record, int type)
    {
        if (Bytes([record], UDP_RPG_UNION_MSG)[1] != UDP_RPG_MONSTER_WANT_DAMAGE_REQ) return;
        var blow = (MonsterWantDamageReq)record;
        MonsterMakeDamage(blow.iMainID, blow.cSkillId);
    }

    // ---- kills

    /// What the boss pays when the script ends him.
    protected virtual int BossReward() => 0;
    protected virtual void Earned(int gold) { }

    public void KillBossMonsterInstantly()
    {
        if (GameMonsterManager.Get()?.GetMapBoss() is not { } boss) return;
        int reward = BossReward();
        SayHp(boss, 0);
        boss.m_iNowHp = 0;
        SayKill(boss, reward);
        Rest();
        Earned(reward);
        Count(boss.m_iType);
    }

    public void KillMonsterInstantly(ZERER_BaseMonster? monster)
    {
        if (monster == null) return;
        monster.m_iDeadPos = 0;
        SayHp(monster, 0);
        monster.m_iNowHp = 0;
        monster.ChangeStatus(MonsterStatusEnum.DEAD);
        PayInstantKill(monster);
        Rest();
        Count(monster.m_iType);
    }

    protected virtual void PayInstantKill(ZERER_BaseMonster monster) { }

    /// The monster that a hit report names, with its entry.
    protected static ZERER_BaseMonster? TargetOf(List<object> objs, out UdpShotDeadFishInfoDef entry)
    {
        entry = (UdpShotDeadFishInfoDef)objs[1];
        return GameMonsterManager.Get()?.GetMonsterByLocalId(ZERER_GlobalData.CalculateLocalMonsterID(entry.iFishMainID, entry.cFishSubID));
    }

    /// True when the hit kills. Others at the table hurt monsters, too; life is shown only of those that somebody here has hit.
    protected bool Hurt(ZERER_BaseMonster monster, int damage)
    {
        monster.m_pAttackMySelf ??= Self;
        int hp = monster.m_iNowHp;
        if (hp > damage) SayHp(monster, (uint)(hp - damage));
        return hp > 0 && hp <= damage;
    }

    protected void Rest(bool idle = true)
    {
        if (Self is not { } hunter) return;
        hunter.ChangeAttackTarget(null);
        if (idle) hunter.ChangeStatus(ZERER_BaseCharacter.CharacterStatusEnum.IDLE);
    }

    protected void Count(int monsterType)
    {
        if (main != null) main.CountDead(monsterType);
    }

    // ---- what it says

    protected void SayHp(ZERER_BaseMonster monster, uint hp, int skill = 0) => ConvertLocalToNetMsg(UDP_MONSTER_BLOOD_CHANGE_NOTICE, new MonsterBloodChangeNotice
    {
        uiMainID = monster.m_iMainId, iSubID = monster.m_iSubId, cVirtualPos = 1, sNowHp = hp, usSkillID = (ushort)skill,
    });

    protected void SayKill(ZERER_BaseMonster monster, int reward)
    {
        var result = new UdpShotNetReqDef { cMsgType = UDP_SHOT_NET_REQ_MSG, cShotID = (ushort)tableItem!.m_iLastShotId, usBetValue = (uint)Me.m_iCurBetValue, cFishNum = 1 };
        result.GetCheckID();
        ConvertLocalToNetMsg(UDP_SHOT_NET_REQ_MSG, result, new UdpShotDeadFishInfoDef
        {
            sFishType = (ushort)monster.m_iType, iFishMainID = monster.m_iMainId, cFishSubID = (byte)monster.m_iSubId, iRewardGold = reward,
        });
    }

    /// For the scripts, which show how such a monster pays; with the burst of its coins.
    protected void SaySpecialKill(ZERER_BaseMonster monster, int[]?[] values, int bet, int gold)
    {
        var notice = new KillSpecialFishNoticeDef
        {
            cMsgType = UDP_BY_UNION_MSG, cSubMsgType = UDP_KILL_SPECIAL_FISH_DETAIL_NOTICE, iMainID = monster.m_iMainId, cSubID = (byte)monster.m_iSubId,
            iTotaBet = (uint)bet, iFishGold = (uint)gold,
        };
        notice.iFishValues1 = values[0] ?? notice.iFishValues1;
        notice.iFishValues2 = values[1] ?? notice.iFishValues2;
        notice.iFishValues3 = values[2] ?? notice.iFishValues3;
        GameHitEffectManager.Get()?.AddMoneyEff(monster.GetSlotCenter()?.Position ?? monster.GetBodyPos(), monster.monsterInfo.addMoneyEff, 0);
        ConvertLocalToNetMsg(UDP_BY_UNION_MSG, notice);
    }

    protected void ConvertLocalToNetMsg(int type, params List<object> records)
    {
        var bytes = Bytes(records, type);
        HandleNetMsg(type, bytes, bytes.Length, globalParam!.m_strFishChildKey);
    }

    protected byte[] Bytes(List<object> records, int type)
    {
        if (mLogicData is null) throw new InvalidOperationException("AddSinglePlayer comes first");
        var bytes = XConvert.Join(records) ?? throw new ArgumentException("there is nothing to say");
        mLogicData.Pack(bytes, type);
        return bytes;
    }
}
