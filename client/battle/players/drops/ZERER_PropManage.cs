/*
 * Finds item descriptions by id and turns ids and amounts into text for display. Descriptions come
 * from the static m_dicPropDes, and an id without one yields an empty name, a limit of 0 and no
 * cooldown instead of an exception. For amounts getItemNum chooses the rule by id, and
 * getItemNameStr supplies the unit that callers put behind the number.
 */
using System.Globalization;

namespace Client;

/// What the scripts write of an item.
public sealed class PropDescription
{
    public int iPropID, iPropType, iMaxNum, iInPack;
    public List<int> lisOperations = [];
    public int iUseCDTime;
    public bool bBound;
    public string[] strPropDepict = ["", "", "", "", ""];
    public string strPropPrompt = "";
    /// Percent.
    public int iTimeGain;

    public string GetPropName() => strPropDepict[0];
}

/// Kinds of items, and how their names and amounts are written.
public static class ZERER_PropManage
{
    const int Gold = 0, Gem = 1, PhoneMoney = 312;
    const long TenThousand = 10_000, HundredMillion = 100_000_000;

    public const string PROP_PROMPT = "RPGBY_propPrompt";

    public static readonly Dictionary<int, PropDescription> m_dicPropDes = [];
    public static readonly Dictionary<int, string> m_dicPorpPromptMap = [];

    public static bool IsBullet(int id) => id is 602 or >= 605 and <= 608;
    public static bool checkIsNeedUseNow(int id) => id is 321 or 323 or 324 or >= 830 and <= 834;
    public static bool isBook(int id) => id is >= 330 and <= 349 or >= 370 and <= 385;
    public static bool canBeInPhone(int id) => !isBook(id);

    public static PropDescription? GetPropDes(int id) => m_dicPropDes.GetValueOrDefault(id);
    public static int GetPropMaxNum(int id) => GetPropDes(id)?.iMaxNum ?? 0;

    /// <summary>
    /// The gain lengthens the time: 50 percent on 20 gives (0.5 + 1) * 20 = 30, and fractions are
    /// cut off.
    /// </summary>
    public static int GetPropUseCDTime(int id, bool bTimeGain) =>
        GetPropDes(id) is { } prop ? bTimeGain ? (int)((prop.iTimeGain / 100f + 1) * prop.iUseCDTime) : prop.iUseCDTime : 0;

    public static string getItemName(int id) => id switch { Gem => "红宝石", Gold => "星源", _ => GetPropDes(id)?.GetPropName() ?? "" };

    /// <summary>
    /// While the switch is not 1, this id is written as a plain count without a unit.
    /// </summary>
    static bool IsMoney(int id) => id == PhoneMoney && ZERER_GlobalData.ifOpenExchangeTelFare == 1;

    public static string getItemNum(int id, long num, bool needGoldToCn = false, bool forceCn = false, bool bUsePoint = false)
    {
        // The amount is in tenths, so 25 reads 2.5, with a point in every culture.
        if (IsMoney(id)) return (num / 10m).ToString(CultureInfo.InvariantCulture);
        if (id != Gold) return $"{num}";
        long gold = (long)(num * ZERER_GlobalData.CLIENT_BET);
        return needGoldToCn ? Long2Str(gold, forceCn, bUsePoint) : $"{gold}";
    }

    public static string getItemNameStr(int id, bool isSpe = false) => IsMoney(id) ? isSpe ? "y" : "元" : "";

    /// <summary>
    /// The order of the cases matters. 250,000,000 becomes 2亿 with forceCn, else 2.5亿 with
    /// bUsePoint, else 25000万; 12345 stays as it is unless forceCn cuts it to 1万.
    /// </summary>
    public static string Long2Str(long num, bool forceCn, bool bUsePoint) => num switch
    {
        <= 0 => "0",
        _ when num % HundredMillion == 0 || forceCn && num >= HundredMillion => $"{num / HundredMillion}亿",
        > HundredMillion when bUsePoint => string.Create(CultureInfo.InvariantCulture, $"{(double)num / HundredMillion:f1}亿"),
        _ when num % TenThousand == 0 || forceCn && num >= TenThousand => $"{num / TenThousand}万",
        _ => $"{num}",
    };

    public static string Int2Str(long num) => Long2Str(num, false, false);

    /// <summary>
    /// The dictionaries are readonly, so they are emptied in place and references to them stay
    /// valid.
    /// </summary>
    [ResetStatics]
    static void Reset()
    {
        m_dicPropDes.Clear();
        m_dicPorpPromptMap.Clear();
    }
}
