namespace Client;

// Who strikes whom.
public partial class ZERER_BaseMonster
{
    public int m_iCurSkillIndex, m_iAbnormalType = -1, attackType;

    /// Whom it is after, and who hit it last.
    public ZERER_BaseCharacter? attackTarget, m_pAttackMySelf;

    /// How many hunters aim at it.
    public int m_iIsOnLock;

    public bool m_bHasPursue;
    public int mHurtCount, mWeakCount, m_iLastHurtTime = HurtRest;

    public virtual bool IsCanBeAttack() => mCurrentStatus is { canBeAttacked: true } && m_iNowHp > 0 && !m_bHasDead && GetBodyVisible();

    // ---- it strikes

    public virtual bool CheckHit(Vector3 target)
    {
        if (monsterAttackInfo is not { } attack || GetSlotSkillPos() is not { } slot) return false;
        if (attack.GetAttackAreaType(m_iCurSkillIndex) != 4)
            return ZERER_MonsterAttackHelper.CheckHit(default, slot.InverseTransformPoint(target), attack, m_iCurSkillIndex);

        var areas = ZERER_Config.Need().monsterAttackAreaInfo;
        foreach (float number in attack.GetAttackData(m_iCurSkillIndex))
        {
            int area = (int)number;
            if (slot != GetBodyTransform())                         // a body without such a slot stays where it is
            {
                var offset = areas.GetAttackOffset(area);
                slot.LocalPosition = new(offset.X, slot.LocalPosition.Y, offset.Y);
                slot.LocalEulerAngles = slot.LocalEulerAngles with { Y = areas.GetAttackRot(area) };
            }
            if (ZERER_MonsterAttackHelper.CheckHitArea(default, slot.InverseTransformPoint(target), area)) return true;
        }
        return false;
    }

    /// Its blow has begun, long enough ago to be noticed, and will reach this place.
    internal bool Threatens(Vector3 place) => mCurrentStatus is ZERER_AttackMonsterStatus { IsNoticed: true } && CheckHit(place);

    /// Strikes every hunter within its reach. Only his own client tells the server of it.
    public virtual void SendAttackNear()
    {
        foreach (var character in GamePlayerManager.Get()?.m_lisMainCharacters ?? [])
        {
            if (!CheckHit(character.GetBodyPos())) continue;
            if (SitsHere(character))
            {
                if (character.isDead) continue;
                GameMessageSender.Get()?.SendMonsterWantDamageReq(m_iMainId);
            }
            HitEff(this, monsterAttackInfo?.netType == 1 ? character.GetBodyPos() : character.GetCenterPos(), 50, null);
        }
    }

    public override void NormalAttack(GameObject? attack, GameObject? net)
    {
        SendAttackNear();
        if (attack != null && ResLoader.LoadInstance(attack, GetBodyTransform(), false, null) is { } blow && AnnouncedPlace is { } place) blow.transform.Position = place;
    }

    public override ZERER_BaseShot? CreateBullet(Actor? target)
    {
        if (GetCurSkillReferenceNode(m_iCurSkillIndex) is { } part) return CreateBullet(target, part.goEffShot, part.goEffNet, GetSlotSkillPos(), 0);
        Log.Error($"ZERER_MonsterSkillReferenceNode not found:{monsterInfo.baseMonsterType}");
        return null;
    }

    public override ZERER_BaseShot? CreateBullet(Actor? target, GameObject? main, GameObject? hit, Transform? slot, int skillType)
    {
        if (GameShotManager.Get() is not { } shots) return null;
        var record = shots.shotGeneralInfoPool.New();
        record.Rest();
        (record.m_start, record.m_callback, record.owner, record.target) = (slot.Live?.Position ?? GetBodyPos(), null, this, target);
        (record.m_shot, record.m_net) = (main, hit);
        return shots.CreateShot(record);
    }

    public override int GetBulletShotType() => monsterInfo.baseMonsterType;
    public override int GetBulletNetType() => monsterAttackInfo?.netType ?? 0;

    /// Where it has announced that its shot or blow will strike. Whoever has left that place is not hurt.
    internal Vector3? AnnouncedPlace { get; set; }

    bool HasEvaded(Actor target) => AnnouncedPlace is { } place && monsterAttackInfo?.GetAttackData(m_iCurSkillIndex) is [var radius, ..]
        && Vector3.Distance(place with { Y = 0 }, target.GetBodyPos() with { Y = 0 }) > radius;

    public override void OnCollision(ZERER_BaseShot shot, Actor? target)
    {
        if (target?.IsSelf() == true && !HasEvaded(target)) GameMessageSender.Get()?.SendMonsterWantDamageReq(m_iMainId);
    }

    // ---- it is struck

    /// What others than players do to it leaves the last attacker as he was.
    public override void Hurt(Actor? attacker, ZERER_BaseShot shot)
    {
        if (attacker is not ZERER_BaseCharacter character) return;
        m_pAttackMySelf = character;
        SelectAttackAim(character);
        if (SitsHere(character)) PlaySpeekSound();
        ShowMonsterHitEffect();
        if (GetStatus() is not (MonsterStatusEnum.IDLE or MonsterStatusEnum.PATROL or MonsterStatusEnum.PURSUE or MonsterStatusEnum.EXIT)) return;
        if (monsterInfo.hasHurtAnime == 1 && m_iNewerGuideType <= 0) CountHit(shot);
    }

    /// Every so many hits it flinches.
    void CountHit(ZERER_BaseShot shot)
    {
        bool isFake = shot.bullet.Live?.fakeBullet == true;
        if (shot.m_iSkillType is 301 or 302)
        {
            if (!isFake && shot.bullet.Live?.isSpecial != true && monsterInfo.weakCount > 0) mWeakCount++;
        }
        else if (!isFake && monsterInfo.hurtCount > 0) mHurtCount++;
        if (mWeakCount > 0 && mWeakCount >= monsterInfo.weakCount)
        {
            mWeakCount = 0;
            ChangeStatus(MonsterStatusEnum.WEAK);
        }
        else if (mHurtCount > 0 && mHurtCount >= monsterInfo.hurtCount)
        {
            mHurtCount = 0;
            ChangeStatus(MonsterStatusEnum.HURT);
        }
    }

    const int NeverPursuesIn = 1 << (int)MonsterStatusEnum.APPEAR | 1 << (int)MonsterStatusEnum.PURSUE | 1 << (int)MonsterStatusEnum.ATTACK
        | 1 << (int)MonsterStatusEnum.FREEZE | 1 << (int)MonsterStatusEnum.HURT | 1 << (int)MonsterStatusEnum.WEAK | 1 << (int)MonsterStatusEnum.DEAD
        | 1 << (int)MonsterStatusEnum.DESTROY;

    /// The client of who shot it asks the server to let it run after him.
    public virtual void SelectAttackAim(ZERER_BaseCharacter character)
    {
        if (!SitsHere(character) || !m_bHasAttackAni || monsterAttackInfo is not { } attack || attackTarget?.IsNormal() == true) return;
        if ((NeverPursuesIn >> (int)GetStatus() & 1) != 0) return;
        var his = character.GetBodyPos();
        if (GetStatus() == MonsterStatusEnum.ESCAPE && Vector3.Distance(his, m_vecBirthPos) > attack.pursueRange) return;
        if (Vector3.Distance(his, GetBodyPos()) >= attack.pursueDistance) return;
        m_vecBirthPos = GetBodyPos();
        WantPursue(character.m_iPos);
    }

    // ---- it is aimed at

    /// 0: by nobody; 1: marked; 2: locked.
    public virtual void OnLockedByPlayer(int kind)
    {
        var locked = GameMonsterManager.Get()?.m_dicSelectAims;
        if (kind == 2) locked?.TryAdd(m_lLocalMonsterId, this);
        else locked?.Remove(m_lLocalMonsterId);
        if (kind is < 0 or > 2) return;
        SetSelectCircleVisible(kind == 1);
        SetLockEffectVisible(kind == 2);
    }

    public void SetSelectEffShow(bool show)
    {
        SetVisibleEffSelect(show);
        if (show || m_iIsOnLock == 0 || IsLockEffectVisible()) SetSelectCircleVisible(show);
    }
}
