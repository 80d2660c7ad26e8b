namespace Client;

// Its death, as the server decides it, and what it leaves.
public partial class ZERER_BaseMonster
{
    public enum EMonsterDeathType { Alive = -1, Normal, Bomb, Electric, Attracted, PetSkill }

    public int m_iDeadPos = -1, m_iDeadShotID;
    public long m_iDeadBet;
    public EMonsterDeathType m_iDeadType;
    public LogicFishDeadInfo m_deadInfo = new();
    public List<LogicFishExtraDropInfo> m_lisExtraDropInfo = [];
    public int m_iGold;
    public bool m_bHasDead;
    bool isOver;

    /// How many of `m_lisExtraDropInfo` lie on the ground.
    int extraDropped;

    /// The dead body stays to be seen until the very end.
    public bool m_bIsDelayDestroy;

    public void SetDeadPos(int seat) => m_iDeadPos = seat;

    // ---- in the order in which it happens

    /// Who is drawn to his killer dies there; where his status takes no notice of the pull, here.
    public virtual void Dead(LogicFishDeadInfo record, int seat, long bet, int shotId, bool taxFree, EMonsterDeathType type)
    {
        RecordDeadInfo(record, seat, bet, shotId, taxFree, type);
        if (type != EMonsterDeathType.Attracted || m_bHasDead || !DoAttracted(null)) OnRealDead();
        EndAnnouncement();
    }

    public void RecordDeadInfo(LogicFishDeadInfo record, int seat, long bet, int shotId, bool taxFree, EMonsterDeathType type)
    {
        (m_iDeadPos, m_iDeadBet, m_iDeadShotID, m_iDeadType) = (seat, bet, shotId, type);
        m_deadInfo = record.Copy();
        hasGoldDrop = record.iPropOneId == 0 || record.iPropTwoId == 0;
        if (taxFree) m_iGold = ZERER_GlobalData.GetMonsterGoldNum(m_iType);
    }

    /// Its hit points are gone before the server has named a killer: nobody gets anything yet.
    public virtual void OnHPZeroDead()
    {
        if (m_iDeadPos != -1 || m_bHasDead) return;
        RemoveSelfStagePriorityInfo(false);
        OnRealDeadAfter();
        EndAnnouncement();
    }

    public virtual void OnRealDead()
    {
        HandleDrop();
        RemoveSelfStagePriorityInfo(true);
        OnRealDeadAfter();
    }

    public virtual void OnRealDeadAfter()
    {
        m_bHasDead = true;
        Tell(MonsterEvent.Dead);
        SetAnimatorDeath(true);
        SetAnimatorCurSkillType(EActorSkill.Null, false);
        SetDeadEffectVisible(true);
        SetNormalEffectVisible(false);
        FindMonsterStatus<ZERER_ExitMonsterStatus>(MonsterStatusEnum.EXIT)?.HideCountdown();
        if (m_iDeadPos == GDUtil.myPlay.m_iTableNumExtra) PlaySoundDead();
    }

    public virtual void OnDeadUpdate() { }

    /// Called in each frame of its death; acts in the first. What it leaves waits for the killer's name.
    public virtual void OnDeadEnd()
    {
        if (IsShadowOn())
        {
            SetShadowOn(false);
            SetVisibleProjShadow(false);
        }
        if (isOver || m_iDeadPos == -1) return;
        isOver = true;
        OnRealDeadAnimationEnd();
    }

    public virtual void OnRealDeadAnimationEnd()
    {
        m_lisExtraDropInfo.Clear();
        extraDropped = 0;
    }

    // ---- what it leaves

    public virtual void HandleDrop() => DropItems(true);
    public virtual void AddExtraDrop(LogicFishExtraDropInfo drop) => m_lisExtraDropInfo.Add(drop);

    /// Each falls once, however many are announced after it.
    public void DropExtraItems()
    {
        while (extraDropped < m_lisExtraDropInfo.Count)
        {
            var drop = m_lisExtraDropInfo[extraDropped++];
            AddProp(drop.iPropID, drop.iPropNum, drop.iClickID, 0, false, 0);
        }
    }

    /// When the money of a gold drop is announced: at once, when it arrives, or by the show of the death itself.
    int GoldAnnouncement => IsBoss() ? 4 : m_iDeadType is > EMonsterDeathType.Normal ? 6 : 0;

    public void DropItems(bool dropGold)
    {
        if (m_iDeadPos == -1)
        {
            Log.Error("Pos == -1");
            return;
        }
        if (m_bBulletMonster)
        {
            if (!monsterInfo.IsUIMonster()) BattleLink.Tell("showAwardSpecialMonsterPanel", new object[] { m_iType, m_lLocalMonsterId, m_iDeadPos, this });
        }
        else
        {
            int gold = m_iGold + m_deadInfo.iExtraGoldNum;
            if (dropGold && gold >= 1) AddProp(0, gold, 0, GoldAnnouncement, true, 0);
            GameHitEffectManager.Get()?.AddMoneyEff(GetSlotCenter()?.Position ?? GetBodyPos(), monsterInfo.addMoneyEff, m_iDeadPos);
            foreach (var prop in GrantedProps()) AddProp(prop.iPropID, prop.iPropNum, prop.iClickID, prop.Extra, false, 0);
        }
        if (m_iDeadPos != GDUtil.myPlay.m_iTableNumExtra) return;
        if (monsterInfo.deathSoundEff == 2) SoundManager.Get()?.PlayAudioItem("sound_ui_self_kill_boss");
        else if (monsterInfo.deathSoundEff == 1) SoundManager.Get()?.PlayAudioItem("sound_ui_self_kill_elite");
    }

    /// What takes effect at once is not dropped.
    IEnumerable<(int iPropID, int iPropNum, int iClickID, int Extra)> GrantedProps()
    {
        var dead = m_deadInfo;
        if (dead.iPropOneId != 0 && !ZERER_PropManage.checkIsNeedUseNow(dead.iPropOneId)) yield return (dead.iPropOneId, dead.iPropOneNum, dead.iPropOneClickId, dead.sPropID1Extra);
        if (dead.iPropTwoId != 0 && !ZERER_PropManage.checkIsNeedUseNow(dead.iPropTwoId)) yield return (dead.iPropTwoId, dead.iPropTwoNum, dead.iPropTwoClickId, dead.sPropID2Extra);
    }

    public virtual void AddProp(int propId, int count, int clickId, int extraData, bool showGoldNum, int extraDelay)
    {
        if (GamePropManager.Get() is not { } drops) return;
        var record = drops.GetIdlePropGeneralInfo();
        (record.iPos, record.position, record.iPropId, record.iPropNum, record.iClickId) = (m_iDeadPos, GetBodyPos(), propId, count, clickId);
        (record.iBetValue, record.iShotId, record.m_bDisplayGoldNum, record.m_iExtraData) = ((int)m_iDeadBet, m_iDeadShotID, showGoldNum, extraData);
        (record.m_bIsDelayShow, record.m_iExtraDelayTime) = (false, extraDelay);
        (record.iMonsterType, record.iMainID, record.iSubID) = (m_iType, (int)m_iMainId, (int)m_iSubId);
        if (propId == 0)
        {
            record.m_iGoldNumWithoutTax = ZERER_GlobalData.GetMonsterGoldNum(m_iType) + m_deadInfo.iExtraGoldNum;
            hasGoldDrop = true;
        }
        drops.CreateProp(record);
    }

    /// Everything in the order in which a panel lays it out: the best projectile first, gold before what is no projectile.
    public List<LogicFishExtraDropInfo> GetDropInfoList(uint gold)
    {
        var granted = GrantedProps().Select(p => new LogicFishExtraDropInfo { iPropID = p.iPropID, iPropNum = p.iPropNum, iClickID = p.iClickID, iPos = m_iDeadPos });
        List<LogicFishExtraDropInfo> all = [.. granted.Concat(m_lisExtraDropInfo).OrderByDescending(drop => drop.iPropID == 605).ThenByDescending(drop => drop.iPropID)];
        if (gold == 0) return all;
        int place = all.FindIndex(drop => !ZERER_PropManage.IsBullet(drop.iPropID));
        all.Insert(place < 0 ? all.Count : place, new() { iPropNum = (int)gold });
        return all;
    }

    public void SendAddUiMoney()
    {
        if (m_bBulletMonster) return;
        BattleLink.Tell("addUIMoney", new AddUIMoneyInfo
        {
            iUIMoneyType = 1, iFishBet = (long)m_iGold + m_deadInfo.iTotalBet, iPlayerBet = m_iDeadBet, iMonsterType = m_iType, iPos = m_iDeadPos, vMonsterPos = GetBodyPos(),
        });
    }
}
