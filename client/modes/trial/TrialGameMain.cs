namespace Client;

/// What a hero's trial and the boss challenge share: heroes and skills are tried on monsters of this process.
public abstract class TrialGameMain : LocalGameMain
{
    public Dictionary<int, int> guideMonsterIndexDic = new() { [3025] = 0, [3805] = 1, [3403] = 2 };
    public int[] guideMonsterBloodDecreaseAmount = [45, 40, 50];

    // By the level of the skill
    public uint[] accurateArrowDamage = [5000, 6000, 7000, 7000, 7000], arrowRainDamage = [10000, 12000, 15000, 15000, 15000], splitArrowDamage = [200, 300, 400];

    public ZERER_NewPlayerRoomInfoItem? info;

    public void InitData() => info = ZERER_Config.Get()?.newPlayerRoomInfo.Find(ZERER_GlobalData.newPlayerScenes);
}

/// One boss after another.
public sealed class ChallengeBossGameMain : TrialGameMain
{
    public ChallengeBossMediator mChallengeBossMediator { get; private set; } = null!;
    public ChallengeBossDispatcher mChallengeBossDispatcher { get; private set; } = null!;

    public override string GetLevelStartorLuaScriptName() => "ChallengeBossLevelStartor";
    protected override LocalBattleServer NewServer(string script) => mChallengeBossMediator = new ChallengeBossMediator(script, this);
    protected override LocalDispatcher NewDispatcher() => mChallengeBossDispatcher = new(this);
}

/// A hero to try.
public sealed class RoleExperienceGameMain : TrialGameMain
{
    public RoleExperienceMediator mRoleExperienceMediator { get; private set; } = null!;
    public RoleExperienceDispatcher mRoleExperienceDispatcher { get; private set; } = null!;

    public override string GetLevelStartorLuaScriptName() => "RoleExperienceLevelStartor";
    protected override LocalBattleServer NewServer(string script) => mRoleExperienceMediator = new RoleExperienceMediator(script, this);
    protected override LocalDispatcher NewDispatcher() => mRoleExperienceDispatcher = new(this);

    /// Its default channel leads nowhere.
    public override void SetRunData()
    {
        base.SetRunData();
        m_mainInitInfo = new DispatcherInitInfo { m_dispatcherKey = "RoleExperienceGameMain" };
    }
}
