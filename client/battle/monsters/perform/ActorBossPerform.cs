namespace Client;

/// The death of a boss. It waits behind the curtain until a script says how many blows fall; each of them is the scripts' to show.
public sealed class ActorBossPerform : TimelineShow
{
    /// So long it waits for the script.
    const double Patience = 10;
    static readonly string[] panels = ["UIBattleHpWindow", "UIBattleTitleWindow", "UIBattleMonsterRewardLabaWindow"];

    [NotAuthored] public Vector3 mOriginBodyPos;
    bool hasBegun;

    protected override IReadOnlyList<string> TopPanels => panels;

    public void Init(ZERER_BaseBossMonster boss)
    {
        Take(boss);
        mOriginBodyPos = boss.GetBodyPos();
        if (boss.GetBodyTransform() is { } body) transform.SetPose(body.Position, body.Rotation);
        if (ShowStage.Get() is not { } stage) return;
        stage.Enter(this);
        if (mBombInfo is null)
        {
            Log.Error($"no bomb row for the boss {boss.monsterInfo.baseMonsterType}");
            OnFinish();
        }
        else if (stage.TakeBlows(boss) is { } count) StartPerform(count);
        else stage.DelayCall(() => { if (!hasBegun) OnFinish(); }, Patience);
    }

    public void StartPerform(int count)
    {
        if (hasBegun) return;
        hasBegun = true;
        mBombCountMax = count;
        InitExplosionOrder();
        Begin((TimeLineEventType.ClipStart, OnStartPerform), (TimeLineEventType.Explosion, Explosion), (TimeLineEventType.Finish, OnFinish));
    }

    public void OnStartPerform() => GoOnStage(mOriginBodyPos);

    public void Explosion()
    {
        if (!mIsKilledBySelf) return;
        BattleLink.Tell("bossDeathImpact", new object[] { 2, mBombIndex++ });
        SoundManager.Get()?.PlayAudioItem("sound_eff_explosion_2");
    }

    public override void OnFinish()
    {
        base.OnFinish();
        if (mIsKilledBySelf) GDUtil.myPlayerNode?.FreeFire(mMonster);
    }
}
