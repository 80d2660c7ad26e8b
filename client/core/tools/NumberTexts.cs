using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Client;

/// What panels and scripts use everywhere. This file: log switches, and the texts for numbers, gold, names and times.
public static partial class Util
{
    public const float FloatScaller = 1000;

    static readonly StringBuilder strBuilder = new();

    // ---- log switches

    /// Without a settings row nothing is known to be a test.
    static bool IsReleaseBuild => AppSetting.clientSetting?.isRelease ?? true;

    public static void LogDebug(object? obj) { if (!IsReleaseBuild) Log.Info($"{obj}"); }
    public static void LogDebugError(object? obj) { if (!IsReleaseBuild) Log.Error($"{obj}"); }
    public static void LogSystem(object? obj) => Log.Info($"{obj}");
    public static void LogSystemError(object? obj) => Log.Error($"{obj}");
    public static void LogEditor(object? obj) { }
    public static void LogEditorError(object? obj) { }
    public static void LogEditorFile(object? obj) { }
    public static void ShowTypeName(object obj) => Log.Info(obj.GetType().Name);

    // Traces of the gold accounts: callers stay, the player's build records nothing.
    public static void StartDebugGold() { }
    public static void StopDebugGold() { }
    public static void DebugGoldLog(string module, long curGold, long serverGold) { }
    public static void DebugGoldLog(string module, long addGold, int a, int b) { }
    public static void DebugGoldLogDec(string module, long decGold) { }
    public static void DebugGoldForLua(string module) { }

    // ---- amounts

    /// Plain below a million, then "W" for ten thousands and "Y" for hundred millions.
    /// The steps above are taken in single precision, so 99,999,999 already reads "1Y".
    public static string ConvertGoldUnin(long gold)
    {
        float g = gold, q = g / 100_000_000;
        return g switch
        {
            >= 10_000_000_000 => $"{(int)q}Y",
            >= 1_000_000_000 => FloatPrecisionToString(q, 1) + "Y",
            >= 100_000_000 => FloatPrecisionToString(q, 2) + "Y",
            _ when gold >= 1_000_000 => $"{gold / 10_000}W",
            _ => $"{gold}",
        };
    }

    /// Empty for a seat that nobody plays at.
    public static string GetPlayerGoldByUnin(int pos) =>
        GDUtil.tableItem.m_ArrSPlayers[pos] is ZERER_GamePlayerNode player ? ConvertGoldUnin(player.m_iCurGoldNum * 100) : "";

    /// Three digits that matter, with the Chinese unit.
    public static string GetSuitablePreciseDecimalFloorNumText(long goldNum)
    {
        var (unit, divisor) = goldNum switch
        {
            >= 1_000_000_000_000 => ("万亿", 1_000_000_000_000),
            >= 100_000_000 => ("亿", 100_000_000),
            >= 10_000 => ("万", 10_000),
            _ => ("", 1L),
        };
        var decimals = (goldNum / divisor) switch { >= 100 => 0, >= 10 => 1, _ => 2 };
        return Math.Round(goldNum / (double)divisor, decimals).ToString("G15", CultureInfo.InvariantCulture) + unit;
    }

    /// Turns the last two numbers of an announcement into gold at the present bet, and colours the name that stands
    /// between hyphens. The name's own digits stay as they are, and so does a number too large to be a multiple.
    public static string AnnouncementMultipleMagnify(string str)
    {
        var name = MarkedName.Match(str).Value;
        var text = name == "" ? str : str.Replace(name, " ", StringComparison.Ordinal);
        foreach (var run in DigitRuns.Matches(text).TakeLast(2).Reverse())
            if (int.TryParse(run.ValueSpan, CultureInfo.InvariantCulture, out var multiple))
                text = text[..run.Index] + GetSuitablePreciseDecimalFloorNumText(multiple * ZERER_GlobalData.CLIENT_BET) + text[(run.Index + run.Length)..];
        return name == "" ? text : text.Replace(" ", $"<color=#76B4FA>{name}</color>", StringComparison.Ordinal);
    }

    public static float FloatPrecision(float v, int n) => (float)Math.Round((double)v, n);

    public static string FloatPrecisionToString(float v, int n) =>
        FloatPrecision(v, n).ToString("G7", CultureInfo.InvariantCulture);

    public static string FloatToString(float v)
    {
        var text = v.ToString("F2", CultureInfo.InvariantCulture);
        if (text.EndsWith(".00", StringComparison.Ordinal)) return text[..^3];
        return text.EndsWith('0') ? text[..^1] : text;
    }

    public static string TrimEndZero(string content)
    {
        if (!content.Contains('.')) return content;
        return content.EndsWith(".0", StringComparison.Ordinal) || content.EndsWith(".00", StringComparison.Ordinal)
            ? content[..content.IndexOf('.')]
            : content.TrimEnd('0');
    }

    public static bool FloatEqual(float a, float b) => MathF.Abs(a - b) <= float.Epsilon;

    public static int LocalToNet(float v) => (int)(v * FloatScaller);
    public static float NetToLocal(int i) => i / FloatScaller;

    // ---- names and lines

    public static string FormatOtherUserNameWithMask(string name) =>
        name.Length < 2 ? name : strBuilder.Clear().Append(name[0]).Append('*', name.Length - 1).ToString();

    public static string GetPartiallyHiddenText(string originalText, int showHeadAmount, int showTailAmount)
    {
        if (showHeadAmount + showTailAmount >= originalText.Length) return originalText;
        var text = originalText.ToCharArray();
        for (var i = 0; i < text.Length; i++)
            if (i >= showHeadAmount && i < text.Length - showTailAmount) text[i] = '*';
        return new string(text);
    }

    public static string InsertNewLine(string? msg) => msg is null ? "" : string.Join('\n', msg.Split('，', '。', '；'));

    // ---- durations

    public static void TimeFormat(StringBuilder strBuilder, int _seconds)
    {
        var s = Math.Max(0, _seconds);
        strBuilder.Append($"{s / 3600:00}:{s % 3600 / 60:00}:{s % 60:00}");
    }

    public static void TimeFormat(StringBuilder strBuilder, float _seconds) => TimeFormat(strBuilder, (int)_seconds);

    public static void TimeFormatMinuteSeconds(StringBuilder strBuilder, float _seconds)
    {
        var s = Math.Max(0, (int)_seconds);
        strBuilder.Append($"{s / 60:00}:{s % 60:00}");
    }

    static string ClockText(int seconds)
    {
        var text = new StringBuilder(8);
        TimeFormat(text, seconds);
        return text.ToString();
    }

    public static string GetSpecialFormatDisplayTime(int sec) => sec >= 86_400 ? $"{sec / 86_400}天" : ClockText(sec);

    public static string GetFormatDisplayTimeWithDay(int sec) =>
        sec >= 86_400 ? $"{sec / 86_400}天{ClockText(sec % 86_400)}" : ClockText(sec);

    /// "hhmm" gives "1小时2分". Each part that the format names takes its share; the rest goes on to the next.
    public static string GetFormatDisplayTime(int sec, string format)
    {
        var text = new StringBuilder();
        var rest = sec;
        void Part(string key, int size, string unit)
        {
            if (!format.Contains(key, StringComparison.Ordinal)) return;
            text.Append(sec == 0 ? "--" : (rest / size).ToString(CultureInfo.InvariantCulture)).Append(unit);
            rest %= size;
        }
        Part("dd", 86_400, "天");
        Part("hh", 3600, "小时");
        Part("mm", 60, "分");
        Part("ss", 1, "秒");
        return text.ToString();
    }

    /// "hhmmss" gives "01:02:05". The colon belongs to the part before it, so "hhmm" ends with one.
    public static string GetNormalFormatDisplayTime(float sec, string format)
    {
        var text = new StringBuilder();
        var rest = (int)Math.Round((double)sec);
        void Part(string key, int size, string end)
        {
            if (!format.Contains(key, StringComparison.Ordinal)) return;
            text.Append($"{rest / size:00}").Append(end);
            rest %= size;
        }
        Part("dd", 86_400, ":");
        Part("hh", 3600, ":");
        Part("mm", 60, ":");
        Part("ss", 1, "");
        return text.ToString();
    }

    // ---- dates

    static DateTime Now => Time.UtcNow.ToLocalTime();

    /// The epoch as the local clock showed it; stored and sent dates count from here.
    static DateTime LocalEpoch => DateTime.UnixEpoch.ToLocalTime();

    /// Appended to requests that no cache on the way may answer.
    public static string TimeStamp() => $"?timestamp={Now.Ticks}";

    public static long GetTimeStamp() => (long)(Time.UtcNow - DateTime.UnixEpoch).TotalSeconds;

    public static string TimeToString(int time) => FormatTimeToString(time, "yyyyMMddHHmmss");

    public static string FormatTimeToString(int time, string format) =>
        UtcSecondsToDateTime(time).ToString(format, CultureInfo.InvariantCulture);

    public static DateTime UtcSecondsToDateTime(double sec) => LocalEpoch.AddSeconds(sec);
    public static double DateTimeToUtcSeconds(DateTime date) => (date - LocalEpoch).TotalSeconds;

    /// The local time of a moment written in UTC; the earliest date there is when the text does not fit the format.
    public static DateTime GetUTCDateTimeFromString(string date, string format) =>
        DateTime.TryParseExact(date, format, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal, out var result)
            ? result : DateTime.MinValue;

    public static int GetDayOfYear(DateTime time) => time.DayOfYear;

    public static int GetLeftMinutesToNextHour()
    {
        var now = Now;
        var next = now.Date.AddHours(now.Hour + 1);
        var minutes = (int)Math.Ceiling((next - now).TotalSeconds / 60);
        Log.Info($"距离下个整点还差{minutes}分钟");
        return minutes;
    }

    public static double GetLeftTimeByGivenTime(int givenHour) => (Now.Date.AddHours(givenHour) - Now).TotalSeconds;

    /// The day on which the given time will be up.
    public static string GetFormatTimeLeft(TimeSpan ts) => (Now + ts).ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);

    [GeneratedRegex(@"\d+")] private static partial Regex DigitRuns { get; }
    [GeneratedRegex("-.+-")] private static partial Regex MarkedName { get; }
}
