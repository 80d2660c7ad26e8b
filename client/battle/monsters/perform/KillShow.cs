namespace Client;

/// The show of a kill: its steps, one for each explosion, and where it stands. What it takes from the battle, `ShowStage` holds.
public abstract class KillShow : Component
{
    const int Headings = 16, MostSteps = 1000;
    const float SearchRadius = 15, SearchAngle = 90;

    [NotAuthored] public int mBombIndex, mBombCountMax;
    [NotAuthored] public bool mIsKilledBySelf;
    [NotAuthored] public ZERER_ConfigMonsterBombInfoItem? mBombInfo;
    [NotAuthored] public List<MonsterBombInfo> mBombMonsterList = [];

    /// For each step, which entry of the bomb's row it uses.
    [NotAuthored] public int[] m_iExplosionOrder = [];

    /// Whose death it shows.
    [NotAuthored] public ZERER_BaseMonster mMonster = null!;
    public ZERER_ConfigMonsterInfoItem mMonsterInfo { get => mMonster.monsterInfo; set => mMonster.monsterInfo = value; }
    public uint m_iMainId { get => mMonster.m_iMainId; set => mMonster.m_iMainId = value; }
    public uint m_iSubId { get => mMonster.m_iSubId; set => mMonster.m_iSubId = value; }
    public long m_lLocalMonsterId { get => mMonster.m_lLocalMonsterId; set => mMonster.m_lLocalMonsterId = value; }
    public int m_iDeadPos { get => mMonster.m_iDeadPos; set => mMonster.m_iDeadPos = value; }

    internal Camera? View { get; private protected set; }
    internal virtual IReadOnlyList<string> Panels => [];
    internal virtual bool TakesMusic => false;

    public int GetDeadPos() => mMonster.m_iDeadPos;
    public void IncBombIndex() => mBombIndex++;
    public ZERER_MotionJumpToMonsterCenter jumpCtrl => gameObject.Require<ZERER_MotionJumpToMonsterCenter>();
    public void Jump(float maxTime) => jumpCtrl.StartJump(maxTime);

    /// What a step uses of the bomb's row.
    private protected MonsterBombInfo? AreaOf(int step) => (uint)step < (uint)m_iExplosionOrder.Length ? mBombMonsterList.ElementAtOrDefault(m_iExplosionOrder[step]) : null;
    private protected MonsterBombInfo? StepArea => AreaOf(mBombIndex);

    protected void Take(ZERER_BaseMonster monster)
    {
        mMonster = monster;
        mBombIndex = 0;
        mIsKilledBySelf = monster.m_iDeadPos == GDUtil.myPlay.m_iTableNumExtra;
        var table = ZERER_Config.Need().monsterBombInfo;
        mBombInfo = table.FindBombInfoItem(monster.monsterInfo.baseMonsterType);
        mBombMonsterList = (mBombInfo is null ? null : table.GetBombInfoList(mBombInfo.monsterType)) ?? [];
    }

    public virtual void InitExplosionOrder() => m_iExplosionOrder = Order(mBombCountMax, mBombMonsterList.Count - 1);

    /// All entries but the last in turn, and that one at the end. Scripts may ask for any number of steps.
    internal static int[] Order(int steps, int last) =>
        [.. Enumerable.Range(0, Math.Clamp(steps, 1, MostSteps) - 1).Select(i => last > 0 ? i % last : i), Math.Max(0, last)];

    /// To where the map shows such things; without such a place, to `here`.
    protected void GoOnStage(Vector3 here)
    {
        if (GameMapManager.Get()?.GetPerformPosition() is { } place) transform.SetPose(place.Position, place.Rotation);
        else transform.Position = here;
    }

    public virtual void GetPerformOrientation() => FaceCrowd(transform);

    /// Turns it to where the most monsters stand; of equals the first wins.
    internal static void FaceCrowd(Transform what)
    {
        if (GameMonsterManager.Get() is not { } field) return;
        var (start, best, most) = (what.LocalRotation, what.LocalRotation, 0);
        for (int i = 1; i <= Headings; i++)
        {
            what.LocalRotation = start * Rotations.Euler(0, i * 360f / Headings, 0);
            int found = field.SearchMonsterAimInSector(SearchRadius, SearchAngle, what.gameObject, true).Count;
            if (found > most) (best, most) = (what.LocalRotation, found);
        }
        what.LocalRotation = best;
    }

    /// The monster goes with its show, and everybody gets back what is theirs.
    public virtual void OnFinish()
    {
        if (IsDestroyed) return;
        mMonster.ChangeStatus(ZERER_BaseMonster.MonsterStatusEnum.DESTROY);
        ShowStage.Get()?.Leave(mMonster);
        ResLoader.DestroyObject(gameObject);
    }
}
