namespace Client;

/// Owns every shot in flight.
[Place(Places.BattleManagers + 1)]
public sealed class GameShotManager : GameContainManager<GameShotManager>
{
    /// After a stall no shot flies further than the battle goes on.
    const float MostSteps = 4;

    public ClassObjectPool<ShotGeneralInfo> shotGeneralInfoPool = new();
    public readonly ClassObjectPool<ZERER_BaseShot> mShotPool = new();
    public readonly List<ZERER_BaseShot> m_lisMonsterShots = [];

    public int shotCount => m_lisMonsterShots.Count;
    public int shotContainCount => transform.ChildCount;

    public ZERER_BaseShot? CreateShot(ShotGeneralInfo record) => Create(record);

    /// Takes the record back in any case. None when there is nobody to shoot at.
    public ZERER_BaseShot? Create(ShotGeneralInfo record)
    {
        ZERER_BaseShot? shot = null;
        if (record.target is not null && record.owner is not null)
        {
            shot = mShotPool.New();
            m_lisMonsterShots.Add(shot);
            shot.Init(record);
        }
        record.Rest();
        shotGeneralInfoPool.Release(record);
        return shot;
    }

    /// The arrows of the player's own hunter.
    public void ClearSelfShot()
    {
        for (int i = 0; i < m_lisMonsterShots.Count; i++)
            if (m_lisMonsterShots[i].owner?.IsSelf() == true) m_lisMonsterShots[i].ForceExplosion();
    }

    /// Shots move once in each frame of the screen, after the battle's frame, so that they fly smoothly.
    public override void OnFrame()
    {
        float steps = Math.Min(Time.Delta * Flight.FramesASecond, MostSteps);
        for (int i = 0; i < m_lisMonsterShots.Count; i++)
        {
            var shot = m_lisMonsterShots[i];
            if (!Guard((shot, steps), static it => it.shot.Fly(it.steps))) shot.Abandon();
            if (shot.status != ZERER_BaseShot.SHOT_STATUS.DESTROY) continue;
            m_lisMonsterShots.RemoveAt(i--);
            Guard(shot, static shot => shot.Disable());
            mShotPool.Release(shot);
        }
    }
}
