using System.Globalization;
using System.Runtime.InteropServices;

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

public sealed class ZERER_ConfigElephantChariotConfig : TConfigList<ZERER_ConfigElephantChariotConfigItem>
{
    readonly Dictionary<int, List<ZERER_ConfigElephantChariotConfigItem>> m_scoreConfigs = [];

    protected override void LoadContentEnd() => Group(m_scoreConfigs, row => row.score);

    /// One of those that fit the score.
    public List<int>? GetValuesByScore(int score) =>
        m_scoreConfigs.TryGetValue(score, out var sets) ? sets[World.Current.Random.Range(0, sets.Count)].values : null;
}

public sealed class ZERER_ConfigElephantChariotConfigItem : ConfigRowAutoParse
{
    public int score; // several rows may have the same
    public List<int> values = [];
}

public sealed class ZERER_ConfigFungousTreeManConfig : TConfigList<ZERER_ConfigFungousTreeManConfigItem>
{
    readonly Dictionary<int, List<ZERER_ConfigFungousTreeManConfigItem>> m_scoreConfigs = [];

    protected override void LoadContentEnd() => Group(m_scoreConfigs, row => row.score);

    /// One of those that fit the score.
    public List<int>? GetValuesByScore(int score) =>
        m_scoreConfigs.TryGetValue(score, out var sets) ? sets[World.Current.Random.Range(0, sets.Count)].values : null;
}

public sealed class ZERER_ConfigFungousTreeManConfigItem : ConfigRowAutoParse
{
    public int score; // several rows may have the same
    public List<int> values = [];
}

public sealed class ZERER_ConfigFairyDragonScoresInfo : TConfigList<ZERER_ConfigFairyDragonScoresInfoItem>
{
    readonly Dictionary<int, List<int>> m_scores = [];

    protected override void LoadContentEnd()
    {
        m_scores.Clear();
        foreach (var row in values) m_scores[row.level] = [.. row.scores.Split('_', '|').Select(number => int.Parse(number, CultureInfo.InvariantCulture))];
    }

    public List<int>? GetScores(int level)
    {
        if (level is >= 0 and <= 2) return m_scores.GetValueOrDefault(level);
        Log.Error($"read config error, level={level}");
        return null;
    }
}

public sealed class ZERER_ConfigFairyDragonScoresInfoItem : ConfigRowAutoParse
{
    public int level; // 0 to 2
    public string scores = ""; // groups between '_', their numbers between '|'
}

public sealed class ZERER_ConfigFairyDragonScoresCombinationInfo : TConfigList<ZERER_ConfigFairyDragonScoresCombinationInfoItem>
{
    readonly Dictionary<int, List<List<int>>> m_combines = [];

    protected override void LoadContentEnd()
    {
        m_combines.Clear();
        foreach (var row in values)
            m_combines[row.score] = [.. row.combination.Split('_').Select(one => one.Split('|').Select(number => int.Parse(number, CultureInfo.InvariantCulture)).ToList())];
    }

    /// One of the ways to make up the score.
    public List<int>? GetCombine(int score)
    {
        if (m_combines.TryGetValue(score, out var ways)) return ways[Random.Shared.Next(ways.Count)];
        Log.Error($"read config error. score={score}");
        return null;
    }
}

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

public sealed class ZERER_ConfigMonsterLadonBrushRound : TConfigList<ZERER_ConfigMonsterLadonBrushRoundItem>
{
    public List<ZERER_ConfigMonsterLadonBrushRoundItem> GetRoundData(int finalScore) => finalScore is >= 400 and <= 30000 ? values.FindAll(row => row.finalScore == finalScore) : [];
}

public sealed class ZERER_ConfigMonsterLadonBrushRoundItem : ConfigRowAutoParse
{
    public int finalScore;
    public string roundTables = "";
}

public sealed class ZERER_ConfigMonsterLineboss : TConfigList<ZERER_ConfigMonsterLinebossItem>
{
    static readonly int[] lineCounts = [8, 10, 12, 14, 16];

    public List<int>? GetMultiList(int id, int lineCount) => values.Find(row => row.id == id)?.Multis(lineCount);

    /// Who can multiply by so much: "id,lines|" for each.
    public string GetIdAndLineCount(int multi) =>
        string.Concat(from row in values from lines in lineCounts where row.Multis(lines)!.Contains(multi) select $"{row.id},{lines}|");

    public List<int> ConvertIntMulti(List<StringVariable> tokens) => tokens.ConvertAll(token => token.intValue);
}

public sealed class ZERER_ConfigMonsterLinebossItem : ConfigRowAutoParse
{
    public string name = "";
    public StringList line_8 = new(); // what 8 lines can multiply by, and so on
    public StringList line_10 = new(), line_12 = new(), line_14 = new(), line_16 = new();

    internal List<int>? Multis(int lines) => (lines switch { 8 => line_8, 10 => line_10, 12 => line_12, 14 => line_14, 16 => line_16, _ => null })?.variables.ConvertAll(token => token.intValue);
}

public sealed class ZERER_ConfigMonsterThor : BinaryConfig<ZERER_ConfigMonsterThorItem>
{
    public List<int>? GetScoreList(int id) => values.Find(row => row.total == id)?.scores;
    public List<int> ConvertIntMulti(List<StringVariable> tokens) => tokens.ConvertAll(token => token.intValue);
}

public sealed class ZERER_ConfigMonsterThorItem : ConfigBinaryParse
{
    public int total;
    public List<int> scores = [];
}

public sealed class ZERER_ConfigMonsterSunDisc : BinaryConfig<ZERER_ConfigMonsterSunDiscItem>
{
    /// Scripts choose what is added up. For more than this nobody can wait, and it would fill the memory.
    const int MostSummands = 10_000_000;

    /// The longest first.
    public List<List<int>> GetSunScoresList(int id, int total) => [.. from row in values where row.id == id && row.total == total orderby row.scores.Count descending select row.scores];

    public List<int> ConvertIntMulti(List<StringVariable> tokens) => tokens.ConvertAll(token => token.intValue);

    /// Every choice of at most so many candidates, each as often as it likes, that adds up to the target.
    public List<List<int>> CombinationSum(int[] candidates, int target, int limitLen)
    {
        List<List<int>> found = [];
        List<int> chosen = [];
        int summands = 0;
        Search(target, 0);
        return found;

        void Search(int rest, int begin)
        {
            if ((summands += chosen.Count) > MostSummands) throw new ArgumentException("there are too many sums to be tried");
            if (rest == 0) found.Add([.. chosen]);
            if (rest <= 0) return;
            for (int i = begin; i < candidates.Length && chosen.Count < limitLen; i++)
            {
                chosen.Add(candidates[i]);
                Search(rest - candidates[i], i);
                chosen.RemoveAt(chosen.Count - 1);
            }
        }
    }
}

public sealed class ZERER_ConfigMonsterSunDiscItem : ConfigBinaryParse
{
    public int id, total;
    public List<int> scores = [];
}

public sealed class ZERER_ConfigMonsterPuppet : TConfigList<ZERER_ConfigMonsterPuppetItem>
{
    /// For each place that multiplies by so much, the scores and that place in any order; the longest first.
    public List<List<int>> GetScoresList(int id, int total)
    {
        List<List<int>> found = [];
        foreach (var row in values)
        {
            if (row.id != id) continue;
            List<int> multis = ConvertIntMulti(row.multi.variables), scores = ConvertIntMulti(row.scores.variables);
            for (int i = 1; i < multis.Count; i++)
            {
                if (multis[i] != total) continue;
                scores = [.. scores.Append(i).OrderBy(_ => World.Current.Random.Value)];
                found.Add(scores);
            }
        }
        return [.. found.OrderByDescending(scores => scores.Count)];
    }

    public List<int> ConvertIntMulti(List<StringVariable> tokens) => tokens.ConvertAll(token => token.intValue);
}

public sealed class ZERER_ConfigMonsterPuppetItem : ConfigRowAutoParse
{
    public int total;
    public StringList scores = new();
    public StringList multi = new(); // the first is never chosen
}

public sealed class ZERER_ConfigMonsterFortuneTeller : BinaryConfig<ZERER_ConfigMonsterFortuneTellerItem>
{
    /// Any of those with that total.
    public ZERER_ConfigMonsterFortuneTellerItem? GetShowData(int total) =>
        values.FindAll(row => row.total == total) is { Count: > 0 } rows ? rows[World.Current.Random.Range(0, rows.Count)] : null;
}

public sealed class ZERER_ConfigMonsterFortuneTellerItem : ConfigBinaryParse
{
    public int total;
    public List<int> scores = [];
    public int multi, demon;
}

public sealed class ZERER_ConfigMonsterAnubisGuardRound : BinaryConfig<ZERER_ConfigMonsterAnubisGuardRoundItem>
{
    List<ZERER_ConfigMonsterAnubisGuardRoundItem>? Rounds(float totalScore, bool isFirst) =>
        values.FindAll(row => row.totalScore == totalScore && row.roundState == 1 == isFirst) is { Count: > 0 } rows ? rows : null;

    public List<ZERER_ConfigMonsterAnubisGuardRoundItem>? GetRoundDataList(float totalScore, int roundState, bool hasRoundTwo) =>
        roundState == 1 ? GetRoundOneDataList(totalScore, hasRoundTwo) : Rounds(totalScore, false);

    public List<ZERER_ConfigMonsterAnubisGuardRoundItem>? GetRoundOneDataList(float totalScore, bool hasRoundTwo) =>
        hasRoundTwo ? Rounds(totalScore, true)?.FindAll(row => row.excessValue != 0) : Rounds(totalScore, true);
}

public sealed class ZERER_ConfigMonsterAnubisGuardRoundItem : ConfigBinaryParse
{
    public int roundState; // 1: the first round
    public int totalScore;
    public List<int> scores = [], bet = [];
    public int excessValue; // not 0: fits before a second round
}

public sealed class ZERER_ConfigMonsterAnubisGuardBaseScoreInfo : TConfigList<ZERER_ConfigMonsterAnubisGuardBaseScoreInfoItem>
{
    /// How many there are in round 1, then those of all rounds. Of a round that stands there twice the later row counts.
    public List<int> GetBaseScoreInfo()
    {
        var rounds = values.GroupBy(row => row.round).ToDictionary(round => round.Key, round => round.Last().baseScore);
        return [rounds[1].Count, .. rounds.Values.SelectMany(scores => scores)];
    }
}

public sealed class ZERER_ConfigMonsterAnubisGuardBaseScoreInfoItem : ConfigRowAutoParse
{
    public int round;
    public List<int> baseScore = [];
}

public sealed class ZERER_ConfigMonsterGoldSacrificeRound : TConfigList<ZERER_ConfigMonsterGoldSacrificeRoundItem>
{
    /// The elements of any round with that total.
    public List<int>? GetElemTypeList(float totalScore) =>
        values.FindAll(row => row.totalScore == totalScore) is { Count: > 0 } rounds
            ? [.. from pair in System.Text.Encoding.UTF8.GetBytes(rounds[World.Current.Random.Range(0, rounds.Count)].roundData) from element in new[] { pair >> 4, pair & 15 } select element] : null;
}

public sealed class ZERER_ConfigMonsterGoldSacrificeRoundItem : ConfigRowAutoParse
{
    public int totalScore;
    public string roundData = ""; // two elements in each byte
}

public sealed class ZERER_ConfigMonsterGoldSacrificeRateInfo : TConfigList<ZERER_ConfigMonsterGoldSacrificeRateInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigMonsterGoldSacrificeRateInfoItem> byNumber = [];
    int most;

    protected override void LoadContentEnd()
    {
        foreach (var row in EachUnique(byNumber, row => row.eliminateNum)) most = Math.Max(most, row.eliminateNum);
    }

    /// More than the table knows counts as its most.
    public float GetEliRate(int eliCount, int elemType) => byNumber.GetValueOrDefault(Math.Min(eliCount, most))?.score.At(elemType - 1)?.intValue ?? 0;
}

public sealed class ZERER_ConfigMonsterGoldSacrificeRateInfoItem : ConfigRowAutoParse
{
    public int eliminateNum;
    public StringList score = new(); // for elements 1 to 5
}

/// The ways of a pearl through the points of the mussel board.
public sealed class ZERER_ConfigMusselPathInfo : BinaryConfig<ZERER_ConfigMusselPathInfoItem>
{
    /// The first path of that launch and shell whose pearl counts begin those that were reached. Points that are missing are none in the list.
    public List<ZERER_ConfigMusselPointInfoItem?>? GetPathPointInfoList(int launchIndex, int shellIndex, int[] pearlTouchNum)
    {
        var path = values.Find(row => row.launchIndex == launchIndex && row.shellIndex == shellIndex && pearlTouchNum.AsSpan().StartsWith(CollectionsMarshal.AsSpan(row.pearlBigNum)));
        return path?.pathIds.ConvertAll(id => ZERER_Config.Get()?.musselPointInfo.GetItem(id));
    }
}

public sealed class ZERER_ConfigMusselPathInfoItem : ConfigBinaryParse
{
    public int id, launchIndex, shellIndex;
    public List<int> pearlBigNum = []; // how the counts begin that lead this way
    public List<int> pathIds = [];

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"{id}\t{launchIndex}\t{shellIndex}\t{string.Join('|', pearlBigNum)}\t{string.Join('|', pathIds)}");
}

public sealed class ZERER_ConfigMusselPointInfo : BinaryConfig<ZERER_ConfigMusselPointInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigMusselPointInfoItem> mPointInfoDic = [];

    protected override void LoadContentEnd() => Unique(mPointInfoDic, row => row.id);

    public ZERER_ConfigMusselPointInfoItem? GetItem(int id) => mPointInfoDic.GetValueOrDefault(id);
}

public class ZERER_ConfigMusselPointInfoItem : ConfigBinaryParse
{
    public int id, type, index;
    public float speedX, speedY;

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"{id}\t{type}\t{index}\t{speedX}\t{speedY}");
}

/// Points that a designer tries out, each with the one that follows. Scripts load the table by a name of their own.
public sealed class ZERER_ConfigMusselTempPointInfo : BinaryConfig<ZERER_ConfigMusselTempPointInfoItem>
{
    const int LastOfPath = 3;

    readonly Dictionary<int, ZERER_ConfigMusselTempPointInfoItem> mTempPointInfoDic = [];

    public readonly List<List<ZERER_ConfigMusselTempPointInfoItem>> tempPathData = [];

    protected override void LoadContentEnd()
    {
        mTempPointInfoDic.Clear();
        tempPathData.Clear();
        var path = new List<ZERER_ConfigMusselTempPointInfoItem>();
        foreach (var row in values)
        {
            AddUnique(mTempPointInfoDic, row.id, row);
            path.Add(row);
            if (row.type != LastOfPath) continue;
            tempPathData.Add(path);
            path = [];
        }
    }

    public ZERER_ConfigMusselTempPointInfoItem? GetItem(int id) => mTempPointInfoDic.GetValueOrDefault(id);
}

public sealed class ZERER_ConfigMusselTempPointInfoItem : ZERER_ConfigMusselPointInfoItem
{
    public int nextId;

    public ZERER_ConfigMusselPointInfoItem Convert(int replaceId) => new() { id = replaceId, type = type, index = index, speedX = speedX, speedY = speedY };

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"{base.ToString()}\t{nextId}");
}
