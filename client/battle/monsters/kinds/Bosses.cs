namespace Client;

// The bosses that differ from the others in a word or two.

/// Those without a class of their own.
public sealed class ZERER_TestBoss : ZERER_BaseBossMonster
{
    public override void DoAttack(ZERER_BaseCharacter character, int skillId)
    {
        m_iCurSkillIndex = World.Current.Random.Range(0, 2);
        base.DoAttack(character, skillId);
    }
}

/// Strikes with the arm on the hunter's side, or with all.
public sealed class ZERER_Kraken : ZERER_BaseBossMonster
{
    public override void DoAttack(ZERER_BaseCharacter character, int skillId)
    {
        m_iCurSkillIndex = World.Current.Random.Range(0, 2) == 0 ? 2 : character.GetBodyPos().X < GetBodyPos().X ? 0 : 1;
        base.DoAttack(character, skillId);
    }
}

/// Breathes to where the hunter stands: ahead, or to one of its sides.
public sealed class ZERER_IceFishDragon : ZERER_BaseBossMonster
{
    const float Ahead = 15, Turn = 30;

    public Vector3 m_originForword;

    public override void Init(MonsterGeneralInfo record, GameObject parent)
    {
        base.Init(record, parent);
        if (GetBodyTransform() is { } body) m_originForword = body.Forward;
    }

    public override void DoAttack(ZERER_BaseCharacter character, int skillId)
    {
        if (GetBodyTransform() is not { } body) return;
        m_iCurSkillIndex = World.Current.Random.Range(0, 2);
        float turn = m_iCurSkillIndex == 1 ? 0 : AngleTo(character.GetBodyPos() - body.Position) switch { > -Ahead and < Ahead => 0, < 0 => Turn, _ => -Turn };
        body.LocalEulerAngles = new(0, turn, 0);
        base.DoAttack(character, skillId);
    }

    /// In degrees on the ground, against the clock as seen from above.
    float AngleTo(Vector3 way) =>
        float.RadiansToDegrees(MathF.Atan2(m_originForword.X * way.Z - m_originForword.Z * way.X, m_originForword.X * way.X + m_originForword.Z * way.Z));
}

/// Its death is a timeline: that says when it pays and when it is gone.
public sealed class ZERER_Hydra : ZERER_BaseBossMonster
{
    const int Gone = 0, Pays = 1;

    public bool m_bHandleDrop;
    DeathView? deathView;

    protected override Vector3 BossPoint() => RoomPoint;

    public override void Init(MonsterGeneralInfo record, GameObject parent)
    {
        base.Init(record, parent);
        (m_bIsDelayDestroy, m_bHandleDrop) = (true, false);
        InitPlayableDirectorAndTimeLIne();
        SetBodyBaseVisible(true);
    }

    public override void HandleDrop() { }

    public override void OnRealDeadAfter()
    {
        base.OnRealDeadAfter();
        PlayableDirectorPlay();
        deathView = GetBodyTransform()?.GetComponentInChildren<DeathView>(true);
        deathView.Live?.Begin(this);
    }

    public override void OnDeadUpdate()
    {
        base.OnDeadUpdate();
        if (m_bHandleDrop || !IsTimeLineTrigger(Pays)) return;
        m_bHandleDrop = true;
        base.HandleDrop();
        if (GameMonsterManager.Get() is { } field) field.NeedPlayBossBGM = false;
    }

    public override void OnDeadEnd()
    {
        if (!IsTimeLineTrigger(Gone) || !GetBodyVisible()) return;
        deathView.Live?.OnFinish();
        ExitEff();
        SetBodyActive(false);
        m_bIsDelayDestroy = false;
    }
}

/// When its blows land stands in the table of skills.
public sealed class ZERER_LavaLord : ZERER_BaseBossMonster
{
    public override bool IsSpecialSkill() => true;
}

/// Its blows leave no mark on hunters.
public sealed class ZERER_WaterKing : ZERER_BaseBossMonster
{
    public override void SendAttackNear()
    {
        foreach (var character in GamePlayerManager.Get()?.m_lisMainCharacters ?? [])
        {
            if (character.m_iPos != GDUtil.myPlay.m_iTableNumExtra || !CheckHit(character.GetBodyPos())) continue;
            if (character.isDead) return;
            GameMessageSender.Get()?.SendMonsterWantDamageReq(m_iMainId);
        }
    }
}

/// For scripts.
public sealed class ZERER_WorldBoss : ZERER_BaseBossMonster
{
    public override bool IsWorldBoss() => true;
    public override bool IsCanBeAttack() => false;
}
