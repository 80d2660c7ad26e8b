using static Client.ZERER_BaseMonster;

namespace Client;

/// Leaves when its time is up; a ring at its feet shows how long that is.
public sealed class ZERER_ExitMonsterStatus : ZERER_MonsterStatus
{
    public int mExitTime, mLastExitTime;
    public GameObject? exitEff;
    public Material? mExitEffMaterial;

    public override MonsterStatusEnum statusEnum => MonsterStatusEnum.EXIT;
    internal override MonsterStatusEnum returnsAs => statusEnum;

    public override void EnterState()
    {
        base.EnterState();
        mExitTime = mLastExitTime;
        if (m_monster.monsterInfo.exitTime != 0) ShowExitEff(m_monster);
        m_monster.SetVisibleEffExit(true);
    }

    public void ShowExitEff(ZERER_BaseMonster monster)
    {
        if (exitEff == null && ResLoader.LoadPrefabInstance("MonsterExitEff_prefab") is { } effect)
        {
            exitEff = effect;
            effect.transform.SetParent(monster.GetBodyTransform(), false);
            effect.transform.LocalRotation = Rotations.Euler(90, 0, 0);
            effect.transform.LocalScale = new(2);
            if (effect.GetComponent<SpriteRenderer>() is not { } ring) return;
            ring.material = mExitEffMaterial = new Material(ring.material);
        }
        if (exitEff == null)
        {
            Log.Error("MonsterExitEff_prefab 加载失败");
            return;
        }
        exitEff.transform.Position = monster.referenceNode?.transform.Position ?? monster.GetBodyPos();
        exitEff.SetActive(true);
    }

    internal void HideCountdown()
    {
        if (exitEff != null) ResLoader.DestroyObject(exitEff);
        (exitEff, mExitEffMaterial) = (null, null);
    }

    public void SetSpriteRendererFill(int fill, int total)
    {
        if (mExitEffMaterial != null && total > 0) mExitEffMaterial.SetFloat("_Arc1", (int)(fill * 360f / total));
    }

    public override void Update()
    {
        int total = m_monster.monsterInfo.exitTime;
        if (++mExitTime < total)
        {
            SetSpriteRendererFill(mExitTime, total);
            return;
        }
        m_monster.ExitEff();
        HideCountdown();
        m_monster.ChangeStatus(MonsterStatusEnum.DESTROY);
    }

    /// Who is held up goes on counting where it was.
    public override void LeaveState() => mLastExitTime = mExitTime;

    public override bool Hear(MonsterEvent what)
    {
        if (what == MonsterEvent.Dead) HideCountdown();
        return base.Hear(what);
    }
}

/// Falls, lies for a while, and goes.
public sealed class ZERER_DeadMonsterStatus : ZERER_MonsterStatus
{
    public const int m_iTotalDestroyFrame = 300;
    const float FlightTime = .5f, RiseShare = .65f;

    public int m_iCurDestroyFrame;
    public Sequence? m_seq;

    public override MonsterStatusEnum statusEnum => MonsterStatusEnum.DEAD;
    internal override bool canBeAttacked => false;

    /// For as long as the dead lie.
    internal bool HasLain => m_iCurDestroyFrame > m_iTotalDestroyFrame;

    public override void EnterState()
    {
        base.EnterState();
        m_monster.SetColliderEnable(false);
        StopAutoFire();
        m_iCurDestroyFrame = 0;
        m_monster.OnDied();
        PLayDeadFly();
        SendMessageRemoveMonster();
    }

    /// After some kills the player decides anew whether to go on shooting.
    void StopAutoFire()
    {
        if (m_monster.monsterInfo.deathStopAutoAttack != 1 || GDUtil.myPlayerNode is not { } me || m_monster.m_iDeadPos != me.m_iTableNumExtra) return;
        bool byRoom = m_monster.monsterInfo.monsterGrade is 5 or 6 or 8 && (GDUtil.globalParams as ZERER_GameGlobalParam)?.currentRoomInfo?.deathStopAutoAttack == 1;
        if (!byRoom && LevelStartor.Get()?.domain != LevelStartor.EDomain.ChallengeBoss) return;
        me.HoldFire(m_monster);
    }

    public void PLayDeadFly()
    {
        if (!m_monster.IsBoss() && m_seq is null && m_monster.monsterInfo.deadPlay is [> 0, ..]) DOfly();
    }

    /// Away from who killed it, up and down again.
    public void DOfly()
    {
        var killer = m_monster.attackTarget?.IsNormal() == true ? m_monster.attackTarget : m_monster.m_pAttackMySelf;
        if (killer is not { } from || m_monster.GetBodyTransform() is not { } body) return;
        m_monster.LookAtTarget(from.GetBodyTransform());
        var fly = m_monster.monsterInfo.deadPlay;
        m_seq = KnockBack.Throw(body, from.GetBodyPos(), fly[0], fly.ElementAtOrDefault(1), FlightTime, FlightTime * RiseShare, FlightTime * (1 - RiseShare));
    }

    public override void Update()
    {
        m_monster.OnDeadUpdate();
        if (++m_iCurDestroyFrame > m_monster.monsterInfo.deathDelayDestroy && !m_monster.m_bIsDelayDestroy && m_monster.GetBodyVisible())
        {
            m_monster.SetBodyBaseVisible(false);
            m_monster.SetVisibleEffExit(false);
        }
        if (!HasLain || ShowStage.Get()?.IsPerforming(m_monster) == true)
        {
            m_monster.OnDeadEnd();
            return;
        }
        m_seq?.Kill();
        m_seq = null;
        m_monster.ChangeStatus(MonsterStatusEnum.DESTROY);
    }
}

/// The field takes it away in this very frame.
public sealed class ZERER_DestroyMonsterStatus : ZERER_MonsterStatus
{
    public override MonsterStatusEnum statusEnum => MonsterStatusEnum.DESTROY;
    internal override bool canBeAttacked => false;

    public override void EnterState()
    {
        base.EnterState();
        GDUtil.myPlayerNode?.FreeFire(m_monster);                           // at the latest
        m_monster.CloseAttackEff();
        SendMessageRemoveMonster();
    }
}
