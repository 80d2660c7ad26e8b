namespace Client;

/// The show of a bomb monster that an animator times: its loop runs once for each explosion.
public sealed class ActorPerform : KillShow
{
    [NotAuthored] public Transform? mOriginBodyTrans;

    ZERER_BombMonster Bomb => (ZERER_BombMonster)mMonster;

    public void Init(ZERER_BombMonster monster, int bombCount)
    {
        Log.Info("[perform] bomb count:" + bombCount);
        Take(monster);
        mBombCountMax = bombCount;
        mOriginBodyTrans = monster.GetBodyTransform();
        if (mOriginBodyTrans != null) transform.SetPose(mOriginBodyTrans.Position, mOriginBodyTrans.Rotation);
        InitExplosionOrder();
        ShowStage.Get()?.Enter(this);
    }

    public void SetmIsKilledBySelf(bool self) => mIsKilledBySelf = self;
    public void OnCameraStart() => Bomb.OnCameraStart();
    public void OnCameraEnd() => Bomb.OnCameraEnd();

    public override void OnFrame() => GetComponent<ActorModel>()?.SetAnimatorPerformLoop(m_iExplosionOrder.Length - mBombIndex > 1);

    /// Whenever the loop begins.
    public void OnStartPerform()
    {
        GetPerformOrientation();
        if (mBombIndex >= m_iExplosionOrder.Length) return;
        if (mIsKilledBySelf) SoundManager.Get()?.PlayAudioItem($"sound_monster_attack_{mMonster.monsterInfo.baseMonsterType}_{m_iExplosionOrder[mBombIndex]}");
        Bomb.SetExplosionPos(new(transform.Position.X, transform.Position.Z));
        GoOnStage(mMonster.GetBodyPos());
    }

    /// A step without an entry counts, too: the loop must end.
    public void Explosion()
    {
        if (!mIsKilledBySelf || mBombIndex >= m_iExplosionOrder.Length) return;
        if (StepArea is { } area)
        {
            BombReport.Explode(Bomb, Bomb.GetExplosionPos(), area, mOriginBodyTrans.Live?.gameObject, ShowCoins);
            SoundManager.Get()?.PlayAudioItem("sound_eff_explosion_2");
        }
        mBombIndex++;
    }

    public void Explosion(float x, float z, int type, float data1, float data2, float data3, GameObject? slot) =>
        BombReport.Explode(Bomb, x, z, type, data1, data2, data3, slot, ShowCoins);

    void ShowCoins()
    {
        var table = ZERER_Config.Need().monsterBombInfo;
        if (!table.IsUIBombEffect(mMonster.m_iType)) return;
        table.GetBombNumRange(mMonster.m_iType, out int min, out int max);
        for (int i = World.Current.Random.Range(min, max + 1); i > 0; i--) GamePropManager.Get()?.RandomAddUIBombEff(StepArea?.uiBombEffLevel ?? 0, mMonster.m_iType, 0);
    }
}
