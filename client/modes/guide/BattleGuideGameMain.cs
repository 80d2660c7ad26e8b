namespace Client;

/// The tutorial: crabs, a chest that walks, a boss. Its numbers stand here, for the script to read and change. Of three, the
/// first is for the ordinary monsters, the second for the one that pays on the screen, the third for the boss.
public sealed class BattleGuideGameMain : LocalGameMain
{
    public int[] guideMonsterType = [3025, 3805, 3403], guideMonsterAmount = [4, 1, 1];
    public Dictionary<int, int> guideMonsterIndexDic = new() { [3025] = 0, [3805] = 1, [3403] = 2 };

    /// In hundredths.
    public Vector2[][] guideMonsterPos = GuidePlaces.New();
    public int[] guideMonsterBlood = [450, 3600, 24000], guideMonsterBloodDecreaseAmount = [45, 40, 50], guideMonsterBet = [300, 3768, 9806];
    public int[] onixBetArray = [8, 6, 7, 3];
    public int initialPlayerGold, finalPlayerGoldAmount = 30970, accumulateAddGold, arrowRainSkillWaitTime = 20;
    public ZERER_NewPlayerRoomInfoItem? info;

    public BattleGuideMediator mBattleGuideMediator { get; private set; } = null!;
    public BattleGuideDispatcher mBattleGuideDispatcher { get; private set; } = null!;

    public override string GetLevelStartorLuaScriptName() => "GuideGameMainLevelStartor";
    protected override LocalBattleServer NewServer(string script) => mBattleGuideMediator = new BattleGuideMediator(script, this);
    protected override LocalDispatcher NewDispatcher() => mBattleGuideDispatcher = new(this);

    public void InitData()
    {
        int id = ZERER_GlobalData.newPlayerScenes;
        var row = info = ZERER_Config.Get()?.newPlayerRoomInfo.Find(id) ?? throw new InvalidOperationException("newPlayerRoomInfo has no row " + id);
        guideMonsterType = [row.normalMonsterId, row.UIMonsterId, row.bossMonsterId];
        guideMonsterAmount[0] = row.normalMonsterNum;
        guideMonsterIndexDic = new() { [row.normalMonsterId] = 0, [row.UIMonsterId] = 1, [row.bossMonsterId] = 2 };
        guideMonsterPos[0] = [.. row.normalMonsterPosition.variables.Take(row.normalMonsterNum).Select(place => place.vectorValue2)];
        guideMonsterPos[1][0] = row.UIMonsterPosition.vectorValue2;
        guideMonsterPos[2][0] = row.bossMonsterPosition.vectorValue2;
        guideMonsterBlood = [row.normalMonsterHP, row.UIMonsterHP, row.bossMonsterHP];
        (guideMonsterBet[0], guideMonsterBet[1]) = (row.normalMonsterScore, row.UIMonsterScore);
        arrowRainSkillWaitTime = row.bossSkillWaitTime;
    }

    /// What the boss pays, so that everybody leaves the tutorial with the same.
    public int GetFinalAddGoldAmount() => 2 * finalPlayerGoldAmount + 1 - (int)GDUtil.myPlayerNode!.m_iCurGoldNum;
}

/// Where the tutorials' monsters stand unless told otherwise.
static class GuidePlaces
{
    public static Vector2[][] New() =>
    [
        [new(-1909, -1852), new(-2198, -1982), new(-2551, -1909), new(-2671, -1618)],
        [new(-2450, -1950), new(400, -4000), new(400, -4000), new(400, -4000)],
        new Vector2[4],
    ];
}
