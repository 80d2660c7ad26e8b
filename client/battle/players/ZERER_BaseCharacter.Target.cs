namespace Client;

// Whom it shoots at.
public partial class ZERER_BaseCharacter
{
    const float SearchFromAnew = 1, WidestSearch = 2000;
    const int AppointedIsBest = 100000;

    public ZERER_BaseMonster? attackTarget { get; set; }

    /// Seconds for which an order to attack holds although the next round is refused.
    public float forceAttackTime = .2f, forceAttackTimer;
    public int m_iAttackTurnPos = 1, m_iLastAttackTime;
    public int m_pAvatarLastAttackMainID, m_pAvatarLastAttackSubID;

    /// Grows while nobody is found.
    public float m_fSearchCircleRadius = 6;

    // ---- the target

    public void ChangeAttackTarget(ZERER_BaseMonster? target)
    {
        if (m_bSelf && !SwitchOwnTarget(target)) return;
        attackTarget = target;
        if (target is null) return;
        if (m_bSelf) MarkOwnTarget(target);
        if (!IsMainBody && m_noumenon?.IsSelf() == true) m_noumenon.SaveAvatarTarget(this);
    }

    /// False while a skill holds the aim.
    bool SwitchOwnTarget(ZERER_BaseMonster? target)
    {
        if (target is not null && target != attackTarget && attackTarget is not null && IsAnimatorLockTarget())
        {
            LuaGlobalFunc.ShowTip("技能释放过程中无法切换目标");
            return false;
        }
        if (attackTarget is not { } old) return true;
        if (target != old && old.m_iIsOnLock == 1) old.OnLockedByPlayer(0);
        old.m_iIsOnLock--;
        return true;
    }

    void MarkOwnTarget(ZERER_BaseMonster target)
    {
        if (m_myPlayer is { } me && m_iVirtualPos < me.m_iLockFishMainId.Length)
            (me.m_iLockFishMainId[m_iVirtualPos], me.m_iLockFishSubId[m_iVirtualPos]) = ((int)target.m_iMainId, (int)target.m_iSubId);
        target.OnLockedByPlayer(m_bIsOnLock ? 2 : 1);
        target.m_iIsOnLock++;
        if (target.monsterInfo.IsShowBulletMonster() && ZERER_GlobalData.bulletMonsterAttackTipsTime <= Time.Game) BattleLink.Tell("showBulletMonsterFullOfStock");
    }

    /// Lets go of one that can no longer be attacked.
    public bool IsHaveAttackTarget()
    {
        if (attackTarget is null) return false;
        if (attackTarget.IsCanBeAttack()) return true;
        ChangeAttackTarget(null);
        return false;
    }

    // ---- how far

    static float FlatDistance(Vector3 a, Vector3 b) => Vector2.Distance(new(a.X, a.Z), new(b.X, b.Z));
    float BossRange(ZERER_BaseMonster? target) => target?.IsBoss() == true ? characterConfigInfo.bossExtraRange : 0;

    bool Reaches(ZERER_BaseMonster? target) => target is not null && !target.IsLostGameObject() && !m_bOnSkillUsed
        && FlatDistance(target.GetCenterPos(), GetBodyPos()) <= characterConfigInfo.attackEndDistance + BossRange(target);

    public virtual bool CanAttackAim() => Reaches(attackTarget);
    public virtual bool IsOutOfAttackRang() => attackTarget is not null && !m_bOnSkillUsed && IsOutOfAttackEndRange(attackTarget.GetCenterPos(), characterConfigInfo.attackEndDistance);

    public virtual bool IsOutOfAttackEndRange(Vector3 target, float range)
    {
        if (!IsBodyNull()) return FlatDistance(target, GetBodyPos()) > range + BossRange(attackTarget);
        Log.Error("m_pBodyInfo is null ?? !!!");
        return false;
    }

    public bool IsInAttackStartRange(Vector3 target, float extra = 0) =>
        Vector3.Distance(target, GetBodyPos()) <= characterConfigInfo.attackeStartDistance + extra + BossRange(attackTarget);

    public virtual bool CanStartAttackAim() => CanStartAttackAim(0);
    public bool CanStartAttackAim(float extra) => attackTarget is not null && IsInAttackStartRange(attackTarget.GetCenterPos(), extra);

    public virtual void LookAtTarget(Transform? target)
    {
        if (target != null) TurnToTargetPos(target.Position with { Y = GetBodyPos().Y });
    }

    // ---- orders

    /// Within reach he shoots in this very frame, else he runs there first.
    public virtual void AttackMonster(ZERER_BaseMonster? monster)
    {
        if (!m_bSelf || !TryShot() || monster is null) return;
        if (Room?.IsDreadLordRoom() == true || !Reaches(monster)) Pursue(monster);
        else Attack(monster);
        if (!IsMainBody) (m_pAvatarLastAttackMainID, m_pAvatarLastAttackSubID) = ((int)monster.m_iMainId, (int)monster.m_iSubId);
    }

    /// A shot that the server announces for another seat.
    public virtual void OnShot(ZERER_BaseMonster monster) => Attack(monster);

    public void ForceAttackMonster()
    {
        if (IsMoving()) return;
        if (IsHaveAttackTarget() && m_iLastAttackTime <= characterConfigInfo.GetAttackLockTimeForFrame() && CanAttackAim())
        {
            ForceAttack(attackTarget);
            return;
        }
        if (GameMonsterManager.Get() is not { } field || field.SearchMonsterAimInMap().Count == 0) return;
        List<ZERER_BaseMonster> found;
        while ((found = field.SearchMonsterAimInCircle(GetPosV2(), m_fSearchCircleRadius)).Count == 0)
            if (!((m_fSearchCircleRadius = Math.Max(m_fSearchCircleRadius, 0) + 1) < WidestSearch)) return;
        ForceAttack(GetLockAimInAims(found));
        m_fSearchCircleRadius = SearchFromAnew;
    }

    void ForceAttack(ZERER_BaseMonster? monster)
    {
        forceAttackTimer = forceAttackTime;
        AttackMonster(monster);
        m_iLastAttackTime = 0;
    }

    /// The four bodies take turns.
    public void AttackMonsterInAvatars(ZERER_BaseMonster monster)
    {
        ZERER_BaseCharacter?[] turns = [m_avatar0, this, m_avatar2, m_avatar3];
        for (int i = 0; i < turns.Length; i++)
        {
            int turn = (m_iAttackTurnPos + i) % turns.Length;
            if (turns[turn] is not { } body || !body.IsNormal()) continue;
            bool isBusy = body.attackTarget == monster && (body != this || !m_bSelf || m_myPlayer?.bAutoFire() == true);
            if (isBusy) continue;
            if (body == this) m_iLastAttackTime = 0;
            body.AttackMonster(monster);
            m_iAttackTurnPos = (turn + 1) % turns.Length;
            return;
        }
        m_iAttackTurnPos = (m_iAttackTurnPos + 1) % turns.Length;
    }

    // ---- searches of automatic fire

    public virtual void SearchAimAutoFight()
    {
        if (Room?.IsDreadLordRoom() == true || GetNewAim() is not { } aim) return;
        if (InTeamTutorial) Attack(aim);
        else AttackMonster(aim);
    }

    /// The nearest in view; else the best in a circle that widens with each search.
    public ZERER_BaseMonster? GetNewAim()
    {
        if (GameMonsterManager.Get() is not { } field) return null;
        var here = GetBodyPos();
        ZERER_BaseMonster? nearest = null;
        float least = float.MaxValue;
        foreach (var monster in field.SearchMonsterAimInView())
            if (Vector3.DistanceSquared(monster.GetBodyPos(), here) is var far && far < least) (nearest, least) = (monster, far);
        if (nearest is not null) return nearest;

        var around = field.SearchMonsterAimInCircle(GetPosV2(), m_fSearchCircleRadius);
        if (around.Count == 0)
        {
            if (m_fSearchCircleRadius < WidestSearch) m_fSearchCircleRadius++;
            return null;
        }
        m_fSearchCircleRadius = characterConfigInfo.attackEndDistance;
        return GetLockAimInAims(around);
    }

    public virtual void SearchAppointAimAutoFight(List<int> types)
    {
        if (GameMonsterManager.Get() is not { } field) return;
        var seen = field.SearchMonsterAimInView();
        bool isWholeMap = IsMainBody && seen.Count == 0;
        if (isWholeMap) seen = field.SearchMonsterAimInMap();
        if (seen.Count == 0) return;
        int best = 0;
        var choice = GetAppointAimInAims(seen, types, ref best);
        if (best != AppointedIsBest && IsMainBody && !isWholeMap) choice = GetAppointAimInAims(field.SearchMonsterAimInMap(), types, ref best);
        AttackMonster(choice);
    }

    public ZERER_BaseMonster? GetLockAimInAims(List<ZERER_BaseMonster> candidates)
    {
        int best = 0;
        return GetAppointAimInAims(candidates, [], ref best);
    }

    /// The one that pays most; one of the wanted types before all others. A clone stays with its last one and leaves others' alone.
    public ZERER_BaseMonster? GetAppointAimInAims(List<ZERER_BaseMonster> candidates, List<int> types, ref int best)
    {
        ZERER_BaseMonster? choice = null;
        foreach (var monster in candidates)
        {
            if (!IsMainBody && monster.m_iMainId == m_pAvatarLastAttackMainID && monster.m_iSubId == m_pAvatarLastAttackSubID) return monster;
            if (types.Contains(monster.m_iType))
            {
                best = AppointedIsBest;
                return monster;
            }
            if (!IsMainBody && IsAimedAt(monster)) continue;
            if (ZERER_GlobalData.GetMonsterGoldNum(monster.m_iType) is var gold && gold > best) (choice, best) = (monster, gold);
        }
        return choice ?? candidates.FirstOrDefault();
    }

    bool IsAimedAt(ZERER_BaseMonster monster)
    {
        if (m_myPlayer is not { } me) return false;
        for (int i = 0; i < me.m_iLockFishMainId.Length; i++)
            if (me.m_iLockFishMainId[i] == monster.m_iMainId && me.m_iLockFishSubId[i] == monster.m_iSubId) return true;
        return false;
    }
}
