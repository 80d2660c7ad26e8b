namespace Client;

public enum PetSkillType { Null = -1, Normal, Bomb }

// The bomb that a weapon's function lends the pet: it leaps at a monster, strikes, and what stands around goes with it.
public partial class ZERER_BasePet
{
    const int BombSkill = 1, MostVictims = 31;

    /// Types of the pet's skills in their table, and the places of what they say there.
    const int Bomb = 3, Settlement = 4, HowItBegins = 1, BombRadius = 2, BombDelay = 4;

    public PetSkillType m_iSkillType = PetSkillType.Null;
    /// 0: the usual attack, 1: the bomb.
    public int m_iCurSkillIndex;
    public int m_iWeaponFuncID;
    /// Above 0: a bomb is owed.
    public long m_iWeaponFuncBombMoney;
    public ZERER_BaseMonster? m_skillAttackAim;

    static float SkillData(int pet, int skill, int index) => Skills?.GetSkillDataIndex(pet, skill, index) ?? 0;
    static long Shots(long money, long bet) => bet == 0 ? 0 : money / bet;

    /// While it attacks, the bomb waits for the attack's end.
    public void UseWeaponFuncBomb(int weaponFunction, long bombMoney)
    {
        if (Status == PetStatusEnum.SKILL) m_status!.Idle();        // the one before ends first: its end forgets whom it was for
        pauseAttack = true;
        (m_iWeaponFuncID, m_iWeaponFuncBombMoney) = (weaponFunction, bombMoney);
        m_skillAttackAim = GetSkillAttackAim();
        m_iSkillType = PetSkillType.Bomb;
        if (Status == PetStatusEnum.ATTACK) return;

        m_iCurSkillIndex = BombSkill;
        if (m_skillAttackAim != null) TurnToTargetPos(m_skillAttackAim.GetBodyTransform());
        if (SkillData(m_iType, Bomb, HowItBegins) == 1) m_status?.Jump();
        else m_status?.Skill();
        if (SkillData(m_iType, Settlement, HowItBegins) == 1) ShowSettlement();
    }

    void ShowSettlement()
    {
        long bet = MyNode?.GetMyBet() ?? 0;
        var money = new AddUIMoneyInfo { iMonsterType = m_iType, iUIMoneyType = 1, iFishBet = Shots(m_iWeaponFuncBombMoney, bet), iPlayerBet = bet, iPos = Seat };
        TimerManager.Get()?.AddEvent(() =>
        {
            if (GameMonsterManager.Get() is not { } field) return;
            BattleLink.Tell("petSettle", new List<object> { money, field.triggerPetPassiveSkillScore * bet });
            field.triggerPetPassiveSkillScore = 0;
        }, 1);
        TimerManager.Get()?.AddEvent(() => BattleLink.Tell(GameInsideMessageType.ADD_UIMONEY, money), 10);
    }

    /// Whom its hunter attacks, while that one is near enough for him; else another.
    public ZERER_BaseMonster? GetSkillAttackAim()
    {
        if (m_character == null) return m_skillAttackAim;
        var aim = m_skillAttackAim ?? m_character.attackTarget;
        if (aim == null || aim.IsBodyNull()) aim = m_character.GetNewAim();
        if (aim != null && m_character.IsOutOfAttackEndRange(aim.GetBodyPos(), m_character.characterConfigInfo.attackEndDistance)) aim = m_character.GetNewAim();
        return aim;
    }

    public Vector3 GetReleaseSkillPos() => m_character?.GetBodyPos() ?? GetBodyPos();

    /// Until the skill has ended: its money is counted later, when the bomb strikes.
    internal void StartOwedBomb()
    {
        if (!pauseAttack || m_iWeaponFuncBombMoney <= 0) return;
        m_iCurSkillIndex = BombSkill;
        ChangeStatus(PetStatusEnum.SKILL);
    }

    internal void EndSkill()
    {
        m_skillAttackAim = null;
        m_iWeaponFuncID = 0;
        pauseAttack = false;
        BattleLink.Tell("petPassiveEnd");
    }

    // ---- it strikes

    void OnSkillHit(ZERER_BaseShot shot)
    {
        if (!IsOfMySeat) return;
        var own = "";
        SoundManager.Get()?.PlayAudioItem(ZERER_Config.Get()?.monsterSoundInfo.TryGetSoundAttackNet(m_iType, BombSkill, out own) == true ? own : $"sound_pet_hit_{m_iType}_{BombSkill}");
        var (place, function) = (shot.target is { } target && !target.IsBodyNull() ? target.GetBodyPos() : GetReleaseSkillPos(), shot.m_iSkillType);
        TimerManager.Get()?.AddEvent(() => Explode(place, function), SkillData(m_iType, Bomb, BombDelay));
    }

    /// The least valuable go first.
    void Explode(Vector3 place, int function)
    {
        var radius = SkillData(m_iType, Bomb, BombRadius);
        if (radius <= 0 || GameMonsterManager.Get() is not { } field || ZERER_Config.Get() is not { } tables) return;
        var victims = field.SearchMonsterAimInCircle(new Vector2(place.X, place.Z), radius)
            .Where(monster => !ZERER_GameGlobalParam.IsAvoidBombDamageMonster(monster.m_iType)).Take(MostVictims)
            .OrderBy(monster => tables.monsterInfo.GetMonsterMinGoldNumShow(monster.m_iType)).ToList();
        ZERER_GamePlayerNode.Send(GameNetProtocolUdp.UDP_BY_UNION_MSG, new GameNetProtocolUdp.WeaponFuncBombFishReq
        {
            cMsgType = GameNetProtocolUdp.UDP_BY_UNION_MSG,
            cSubMsgType = GameNetProtocolUdp.UDP_BY_WEAPON_FUNC_BOMB_FISH_REQ,
            cPos = (byte)Seat,
            cType = 1,
            cFishCount = (byte)victims.Count,
            cWeaponFuncID = (byte)function,
        }, victims);
        long bet = MyNode?.GetMyBet() ?? 0;
        field.AddNewBombUiMoneyIntegrate(-1, m_iType, 1, m_iType, Seat, bet, Shots(m_iWeaponFuncBombMoney, bet), null);
        m_iWeaponFuncBombMoney = 0;
    }

    /// Another seat's bomb: its money is shown when it would strike.
    void ShowOthersBombMoney()
    {
        var (seat, owed) = (Seat, m_iWeaponFuncBombMoney);
        TimerManager.Get()?.AddEvent(() =>
        {
            long bet = (RoomLogic.At(seat) as ZERER_GamePlayerNode)?.GetMyBet() ?? 0;
            BattleLink.Tell(GameInsideMessageType.ADD_UIMONEY, new AddUIMoneyInfo
            {
                iUIMoneyType = 1,
                iFishBet = Shots(owed, bet),
                iPlayerBet = bet,
                iMonsterType = m_iType,
                vMonsterPos = GetBodyPos(),
                iPos = seat,
            });
        }, SkillData(m_iType, Bomb, BombDelay));
    }
}
