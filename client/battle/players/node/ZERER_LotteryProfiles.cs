/*
 * Holds the usual and the super lottery's levels in two dictionaries, and finds the level that an
 * amount of gold reaches. The flag `super` picks the dictionary for each lookup, and ChangeData
 * rewrites prize names for display.
 */
using System.Globalization;

namespace Client;

/// The lottery's levels and prizes; the scripts fill them.
public static class ZERER_LotteryProfiles
{
    const int PhoneCredit = 312;

    /// <summary>
    /// By level, from 0 without gaps: GetCurLotteryLev counts up to Count, and a missing level
    /// would need 0 gold.
    /// </summary>
    public static Dictionary<int, LotteryAttribute> m_dicLotteryAttri = [], m_dicLotteryAttriSuper = [];
    public static LotteryLevelAttribute m_tLotteryLevelAttri = new();

    public static Dictionary<int, LotteryAttribute> getLotteryAttriDic(bool super) => super ? m_dicLotteryAttriSuper : m_dicLotteryAttri;
    public static LotteryAttribute? GetLotteryAttri(int level, bool super) => getLotteryAttriDic(super).GetValueOrDefault(level);
    public static int GetLevNeedGoldNum(int level, bool super) => GetLotteryAttri(level, super)?.m_iNeedGoldNum ?? 0;
    public static int GetFirstAwardFishNeedNum() => m_tLotteryLevelAttri.m_iFishNumNeedFirst;

    /// The last level before the first one that needs more gold; -1 before the first.
    public static int GetCurLotteryLev(long gold, bool super)
    {
        // With needs of 100, 200 and 500, gold of 250 stops the loop at 2 and gives 1; gold of 50
        // gives -1.
        var level = 0;
        while (level < getLotteryAttriDic(super).Count && gold >= GetLevNeedGoldNum(level, super)) level++;
        return level - 1;
    }

    /// Phone credit is counted in tenths of a yuan.
    public static void ChangeData(LotteryAttribute prizes)
    {
        // Dividing by a decimal keeps the tenth: 15 is shown as 1.5, 20 as 2.
        for (var i = 0; i < prizes.m_listPropsID.Count; i++)
            if (prizes.m_listPropsID[i] == PhoneCredit) prizes.m_listPropsName[i] = $"话费*{(prizes.m_listPropsNum[i] / 10m).ToString("0.#", CultureInfo.InvariantCulture)}元";
    }

    [ResetStatics]
    static void Reset() => Statics.Restart(typeof(ZERER_LotteryProfiles));
}

public class LotteryAttribute
{
    public int m_iLevl, m_iNeedGoldNum;
    /// <summary>
    /// One prize has the same index in all three lists.
    /// </summary>
    public List<string> m_listPropsName = [];
    public List<int> m_listPropsID = [], m_listPropsNum = [];
}

public class LotteryLevelAttribute
{
    public int m_iFishNumNeedFirst, m_iFishNumNeedMin, m_iFishNumNeedMax, m_iFishNumNeedAdd;
}
