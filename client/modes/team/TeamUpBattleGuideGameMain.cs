namespace Client;

/// The tutorial with others at the table, whom nobody plays. Its numbers are for the script to read and change.
public sealed class TeamUpBattleGuideGameMain : LocalGameMain
{
    public int[] guideMonsterType = [3025, 3805, 3498], guideMonsterAmount = [4, 1, 1];
    public Dictionary<int, int> guideMonsterIndexDic = new() { [3025] = 0, [3805] = 1, [3498] = 2 };
    public Vector2[][] guideMonsterPos = GuidePlaces.New();
    public int[] guideMonsterBlood = [450, 3600, 10000], guideMonsterBloodDecreaseAmount = [45, 40, 50], guideMonsterBet = [300, 3768, 9806];
    public int[] onixBetArray = [8, 6, 7, 3];
    public int initialPlayerGold, finalPlayerGoldAmount = 30970, arrowRainSkillWaitTime = 20;
    public Vector2[] botPlayerPos = [new(5.39f, 1.78f), new(-.53f, 2.82f), new(-5.18f, .98f)];
    public int teamUpGuideIndex;

    public TeamUpBattleGuideMediator mBattleGuideMediator { get; private set; } = null!;
    public TeamUpBattleGuideDispatcher mBattleGuideDispatcher { get; private set; } = null!;

    public override string GetLevelStartorLuaScriptName() => "TeamUpGuideGameLevelStartor";
    protected override LocalBattleServer NewServer(string script) => mBattleGuideMediator = new TeamUpBattleGuideMediator(script, this);
    protected override LocalDispatcher NewDispatcher() => mBattleGuideDispatcher = new(this);
    protected override void BeforeMap() => teamUpGuideIndex = 0;

    public override void SetRunData()
    {
        LorqRpgConnect.ROOM_TYPE = 0;
        base.SetRunData();
    }

    public void SetTeamUpGuideIndex(int index) => teamUpGuideIndex = index;
    public int GetFinalAddGoldAmount() => 2 * finalPlayerGoldAmount - (int)GDUtil.myPlayerNode!.m_iCurGoldNum;
}
