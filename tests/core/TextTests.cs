/*
 * Checks the helpers that turn numbers, times, names and sizes into text, and some small geometry
 * and date functions beside them. Nearly all are called directly with literal inputs, and the
 * expected values pin down rounding, padding and the answers to odd input. Two tests need state
 * set first: the announcement text depends on the static client bet, and the hours left depend on
 * the wall clock of a test world.
 */
using System.Text;

namespace Tests;

public class TextTests
{
    /// <summary>
    /// 万 is 10,000 and 亿 is 100,000,000. The Latin style still writes 999_999 in full and cuts
    /// 12_345_678 down to 1234W, where the Chinese style rounds to 1235万. The Chinese unit is
    /// chosen before rounding: 99_999_999 is 9999.9999万 and becomes 10000万, not 1亿.
    /// </summary>
    [Theory]
    [InlineData(0, "0", "0")]
    [InlineData(-5, "-5", "-5")]
    [InlineData(9_999, "9999", "9999")]
    [InlineData(12_345, "12345", "1.23万")]
    [InlineData(123_456, "123456", "12.3万")]
    [InlineData(999_999, "999999", "100万")]         // 99.9999 has one decimal, and rounds up
    [InlineData(12_345_678, "1234W", "1235万")]
    [InlineData(99_999_999, "1Y", "10000万")]
    [InlineData(105_000_000, "1.05Y", "1.05亿")]
    [InlineData(999_999_999, "10Y", "10亿")]
    [InlineData(1_234_567_890, "12.3Y", "12.3亿")]
    [InlineData(12_345_678_901, "123Y", "123亿")]
    [InlineData(1_234_567_890_123, "12345Y", "1.23万亿")]
    public void Gold_in_both_styles(long gold, string latin, string chinese)
    {
        Assert.Equal(latin, Util.ConvertGoldUnin(gold));
        Assert.Equal(chinese, Util.GetSuitablePreciseDecimalFloorNumText(gold));
    }

    /// <summary>
    /// In both texts with numbers the first one, 84, stays as it is, and later ones are multiplied
    /// by the bet of 100: 8 becomes 800. The number of eleven digits, too large for an int, is left
    /// alone. A name between dashes is coloured, dashes included.
    /// </summary>
    [Theory]
    [InlineData("恭喜-王小虎84-用84倍击中8倍", "恭喜<color=#76B4FA>-王小虎84-</color>用8400倍击中800倍")]
    [InlineData("奖金84中8和99999999999", "奖金84中800和99999999999")]
    [InlineData("没有", "没有")]
    public void An_announcement_shows_gold_in_place_of_multiples(string text, string expected)
    {
        ZERER_GlobalData.CLIENT_BET = 100;
        Assert.Equal(expected, Util.AnnouncementMultipleMagnify(text));
    }

    [Theory]
    [InlineData(3, "3")]
    [InlineData(2.5f, "2.5")]
    [InlineData(1.25f, "1.25")]
    [InlineData(0.1f, "0.1")]
    public void Floats_lose_their_empty_decimals(float value, string text) => Assert.Equal(text, Util.FloatToString(value));

    [Fact]
    public void Times()
    {
        static string Clock(int s) { var b = new StringBuilder(); Util.TimeFormat(b, s); return b.ToString(); }
        static string Minutes(float s) { var b = new StringBuilder(); Util.TimeFormatMinuteSeconds(b, s); return b.ToString(); }
        // 3661 is 3600 + 60 + 1. A negative time shows as zero, and hours run on past 99 instead
        // of turning into days.
        Assert.Equal(["01:01:01", "00:00:00", "100:00:00"], [Clock(3661), Clock(-1), Clock(360_000)]);
        // Fractions of a second are cut off, not rounded, so 59.9 does not show as a full minute.
        Assert.Equal(["00:59", "60:00"], [Minutes(59.9f), Minutes(3600)]);
        // 90_061 seconds are one day, one hour, one minute and one second; this form keeps only
        // the largest unit.
        Assert.Equal("1天", Util.GetSpecialFormatDisplayTime(90_061));
        Assert.Equal("1天01:01:01", Util.GetFormatDisplayTimeWithDay(90_061));
        Assert.Equal("1小时2分5秒", Util.GetFormatDisplayTime(3725, "hhmmss"));
        // A time of zero shows dashes in place of the numbers, while the units stay.
        Assert.Equal("--小时--分--秒", Util.GetFormatDisplayTime(0, "hhmmss"));
        Assert.Equal("1天1小时", Util.GetFormatDisplayTime(90_061, "ddhh"));
        Assert.Equal("01:01:01:01", Util.GetNormalFormatDisplayTime(90_061, "ddhhmmss"));
        // Without hours in the format the minutes take them over: 7507 is 125 * 60 + 7.
        Assert.Equal("125:07", Util.GetNormalFormatDisplayTime(7507, "mmss"));
    }

    [Fact]
    public void Names()
    {
        // The first character stays and each further one becomes a star, so a name of one
        // character is shown whole.
        Assert.Equal("王**", Util.FormatOtherUserNameWithMask("王小虎"));
        Assert.Equal("王", Util.FormatOtherUserNameWithMask("王"));
        Assert.Equal("138****5678", Util.GetPartiallyHiddenText("13812345678", 3, 4));
        Assert.Equal("甲\n乙\n", Util.InsertNewLine("甲，乙。"));
        // The text ends at the first zero character, and the x behind it goes too.
        Assert.Equal("abc", StringUtil.EraseZeroTail("abc\0\0x"));
        // A Chinese character counts as two, and so does a question mark, unlike the letters.
        Assert.Equal((2, 4, 2), (StringUtil.GetStringByteLength("ab"), StringUtil.GetStringByteLength("汉字"), StringUtil.GetStringByteLength("?")));
        Assert.All(["王小虎", "王小a1"], name => Assert.False(StringUtil.IsNameSpecialCharacter(name)));
        // True means that the name does not pass, which also holds for one of just two characters.
        // The trailing newline matters because $ in a .NET pattern would match before it.
        Assert.All(["王小", "ab王小虎", "王小 虎", "王小虎\n"], name => Assert.True(StringUtil.IsNameSpecialCharacter(name)));
    }

    /// <summary>
    /// The form is 17 digits followed by a digit or a capital X. Only the form counts: a small x, a
    /// wrong length or a letter further in fails.
    /// </summary>
    [Theory]
    [InlineData("12345678901234567X", true)]
    [InlineData("123456789012345678", true)]
    [InlineData("12345678901234567x", false)]
    [InlineData("12345678901234567", false)]
    [InlineData("1234567890123456789", false)]
    [InlineData("1234567A901234567X", false)]
    public void An_identity_number_has_its_form(string number, bool holds) => Assert.Equal(holds, UtilityAccountInfoFormatChecker.CheckIdCode(number));

    [Fact]
    public void Geometry_and_sizes()
    {
        // The two bounds may come in either order.
        Assert.Equal([5, 0, 10], [MathUtil.Clamp(5, 10, 0), MathUtil.Clamp(-1, 10, 0), MathUtil.Clamp(20, 0, 10)]);
        // Spreads three places around zero, two apart: the middle index gives 0 and its neighbours
        // -2 and 2.
        Assert.Equal([-2, 0, 2], [MathUtil.DivisionValue(3, 0, 2), MathUtil.DivisionValue(3, 1, 2), MathUtil.DivisionValue(3, 2, 2)]);
        // Sizes are cut to whole units of 1024, so one byte short of a megabyte is 1023KB, and one
        // and a half gigabytes are 1GB.
        Assert.Equal(["1023B", "1KB", "1023KB", "1MB", "1GB"],
            new ulong[] { 1023, 1024, 1_048_575, 1_048_576, 1_610_612_736 }.Select(MathUtil.ByteToString));
        Assert.True(MathUtil.CheckIfPointOnTheLineRight(new(1, 0), new(0, -1), new(0, 1)));
        Assert.False(MathUtil.CheckIfPointOnTheLineRight(new(-1, 0), new(0, -1), new(0, 1)));
        Assert.True(MathUtil.CheckIfPointOnTheLineTop(new(0, 1), new(-1, 0), new(1, 0)));
        // Rising at 10 under a gravity of -10 takes 2 seconds up and down again and peaks at 5; in
        // that time 5 a second covers the distance of 10.
        Assert.Equal(new(5, 10, 0), PhysicsUtil.GetParabolaInitVelocity(default, new(10, 0, 0), -10, 5, 0));
        DateTime day = new(2030, 3, 4), later = day.Add(new(1, 2, 3, 4));
        Assert.Equal(["1-2-3-4", "1-2-3-4"], [DateUtil.GetDateBetweenDate(day, later), DateUtil.GetDateBetweenDate(later, day)]);
    }

    [Fact]
    public void Hours_left_follow_the_local_clock()
    {
        using var world = new TestWorld();
        var local = new DateTime(2031, 5, 6, 10, 59, 30, DateTimeKind.Local);
        // The clock takes UTC, so the local time is converted first and the test holds in any time
        // zone.
        world.Clock.SetWall(local.ToUniversalTime());
        // Half a minute is left until eleven, and it counts as a full one.
        Assert.Equal(1, Util.GetLeftMinutesToNextHour());
        // Ten o'clock was 59 minutes and 30 seconds ago, so the answer is negative.
        Assert.Equal(-3570, Util.GetLeftTimeByGivenTime(10));
        Assert.Equal(DateUtil.GetCurUTCTimeStampMs() / 1000, Util.GetTimeStamp());
        // The text is read as UTC and comes back as local time. A text that does not fit the
        // format gives DateTime.MinValue instead of an exception.
        Assert.Equal(local, Util.GetUTCDateTimeFromString(local.ToUniversalTime().ToString("yyyy-MM-dd HH:mm:ss"), "yyyy-MM-dd HH:mm:ss"));
        Assert.Equal(DateTime.MinValue, Util.GetUTCDateTimeFromString("soon", "yyyy"));
    }
}
