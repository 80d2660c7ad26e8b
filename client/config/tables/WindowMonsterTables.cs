namespace Client;

/// Monsters that open a window of their own.
public sealed class ZERER_ConfigUIMonsterInfo : TConfigList<ZERER_ConfigUIMonsterInfoItem>;

public sealed class ZERER_ConfigUIMonsterInfoItem : ConfigRowAutoParse
{
    public string uiWindowName = "", desc = "";
    public float resultWindowDelayShowTime;
    public int mainWindowHideType;
    public float mainWindowHideTime;
    public int addSelfOneNotice, showBigWin, useSpecialResult;
}

public sealed class ZERER_UIMonsterNymphInfo : TConfigList<ZERER_UIMonsterNymphInfoItem>
{
    /// One of the rows with this total bet, drawn if there are several.
    public ZERER_UIMonsterNymphInfoItem? GetNymphInfo(int total)
    {
        var rows = values.FindAll(row => row.totalBet == total);
        return rows.Count < 2 ? rows.FirstOrDefault() : rows[World.Current.Random.Range(0, rows.Count)];
    }
}

public sealed class ZERER_UIMonsterNymphInfoItem : ConfigRowAutoParse
{
    public int totalBet;
    public StringList ballList = new(), betList = new();
}

public sealed class ZERER_UIMonsterPaladinInfo : TConfigList<ZERER_UIMonsterPaladinInfoItem>
{
    readonly Dictionary<int, ZERER_UIMonsterPaladinInfoItem> m_dicPropSkillInfo = [];

    protected override void LoadContentEnd() => Unique(m_dicPropSkillInfo, row => row.id);
}

public sealed class ZERER_UIMonsterPaladinInfoItem : ConfigRowAutoParse
{
    public int finalScore;
    public string roundTables = "";
}

public sealed class ZERER_ConfigElephantChariotConfig : TConfigList<ZERER_ConfigElephantChariotConfigItem>;

public sealed class ZERER_ConfigElephantChariotConfigItem : ConfigRowAutoParse
{
    public int score; // several rows may have the same
    public List<int> values = [];
}

public sealed class ZERER_ConfigFungousTreeManConfig : TConfigList<ZERER_ConfigFungousTreeManConfigItem>;

public sealed class ZERER_ConfigFungousTreeManConfigItem : ConfigRowAutoParse
{
    public int score; // several rows may have the same
    public List<int> values = [];
}

public sealed class ZERER_ConfigFairyDragonScoresInfo : TConfigList<ZERER_ConfigFairyDragonScoresInfoItem>;

public sealed class ZERER_ConfigFairyDragonScoresInfoItem : ConfigRowAutoParse
{
    public int level; // 0 to 2
    public string scores = ""; // groups between '_', their numbers between '|'
}

public sealed class ZERER_ConfigFairyDragonScoresCombinationInfo : TConfigList<ZERER_ConfigFairyDragonScoresCombinationInfoItem>;

public sealed class ZERER_ConfigFairyDragonScoresCombinationInfoItem : ConfigRowAutoParse
{
    public int score;
    public string combination = ""; // the same form: each group adds up to the score
}

public sealed class ZERER_ConfigLadonBottleInfo : BinaryConfig<ZERER_ConfigLadonBottleInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigLadonBottleInfoItem> m_dicLadonBottleInfo = [];

    protected override void LoadContentEnd() => Unique(m_dicLadonBottleInfo, row => row.totalscore);

    public ZERER_ConfigLadonBottleInfoItem? GetLadonBottleInfoItem(int totalscore) => m_dicLadonBottleInfo.GetValueOrDefault(totalscore);
}

public sealed class ZERER_ConfigLadonBottleInfoItem : ConfigBinaryParse
{
    public int totalscore;
    public List<int> scores = [], changeScores = [], blue = [], red = [], gold = [];
}

public sealed class ZERER_ConfigMonsterLadonBrushRound : TConfigList<ZERER_ConfigMonsterLadonBrushRoundItem>;

public sealed class ZERER_ConfigMonsterLadonBrushRoundItem : ConfigRowAutoParse
{
    public int finalScore;
    public string roundTables = "";
}

public sealed class ZERER_ConfigMonsterLineboss : TConfigList<ZERER_ConfigMonsterLinebossItem>;

public sealed class ZERER_ConfigMonsterLinebossItem : ConfigRowAutoParse
{
    public string name = "";
    public StringList line_8 = new(); // what 8 lines can multiply by, and so on
    public StringList line_10 = new(), line_12 = new(), line_14 = new(), line_16 = new();
}

public sealed class ZERER_ConfigMonsterThor : BinaryConfig<ZERER_ConfigMonsterThorItem>;

public sealed class ZERER_ConfigMonsterThorItem : ConfigBinaryParse
{
    public int total;
    public List<int> scores = [];
}

public sealed class ZERER_ConfigMonsterSunDisc : BinaryConfig<ZERER_ConfigMonsterSunDiscItem>;

public sealed class ZERER_ConfigMonsterSunDiscItem : ConfigBinaryParse
{
    public int id, total;
    public List<int> scores = [];
}

public sealed class ZERER_ConfigMonsterPuppet : TConfigList<ZERER_ConfigMonsterPuppetItem>;

public sealed class ZERER_ConfigMonsterPuppetItem : ConfigRowAutoParse
{
    public int total;
    public StringList scores = new();
    public StringList multi = new(); // the first is never chosen
}

public sealed class ZERER_ConfigMonsterFortuneTeller : BinaryConfig<ZERER_ConfigMonsterFortuneTellerItem>;

public sealed class ZERER_ConfigMonsterFortuneTellerItem : ConfigBinaryParse
{
    public int total;
    public List<int> scores = [];
    public int multi, demon;
}

public sealed class ZERER_ConfigMonsterAnubisGuardRound : BinaryConfig<ZERER_ConfigMonsterAnubisGuardRoundItem>;

public sealed class ZERER_ConfigMonsterAnubisGuardRoundItem : ConfigBinaryParse
{
    public int roundState; // 1: the first round
    public int totalScore;
    public List<int> scores = [], bet = [];
    public int excessValue; // not 0: fits before a second round
}

public sealed class ZERER_ConfigMonsterAnubisGuardBaseScoreInfo : TConfigList<ZERER_ConfigMonsterAnubisGuardBaseScoreInfoItem>;

public sealed class ZERER_ConfigMonsterAnubisGuardBaseScoreInfoItem : ConfigRowAutoParse
{
    public int round;
    public List<int> baseScore = [];
}

public sealed class ZERER_ConfigMonsterGoldSacrificeRound : TConfigList<ZERER_ConfigMonsterGoldSacrificeRoundItem>;

public sealed class ZERER_ConfigMonsterGoldSacrificeRoundItem : ConfigRowAutoParse
{
    public int totalScore;
    public string roundData = ""; // two elements in each byte
}

public sealed class ZERER_ConfigMonsterGoldSacrificeRateInfo : TConfigList<ZERER_ConfigMonsterGoldSacrificeRateInfoItem>;

public sealed class ZERER_ConfigMonsterGoldSacrificeRateInfoItem : ConfigRowAutoParse
{
    public int eliminateNum;
    public StringList score = new(); // for elements 1 to 5
}

/// The ways of a pearl through the points of the mussel board.
public sealed class ZERER_ConfigMusselPathInfo : BinaryConfig<ZERER_ConfigMusselPathInfoItem>;

public sealed class ZERER_ConfigMusselPathInfoItem : ConfigBinaryParse
{
    public int id, launchIndex, shellIndex;
    public List<int> pearlBigNum = []; // how the counts begin that lead this way
    public List<int> pathIds = [];
}

public sealed class ZERER_ConfigMusselPointInfo : BinaryConfig<ZERER_ConfigMusselPointInfoItem>;

public sealed class ZERER_ConfigMusselPointInfoItem : ConfigBinaryParse
{
    public int id, type, index;
    public float speedX, speedY;
}
