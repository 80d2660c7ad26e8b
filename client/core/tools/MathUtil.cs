using System.Collections;
using System.Globalization;

namespace Client;

/// Random numbers on the generator that the whole client shares, and small sums of layout and geometry.
public static class MathUtil
{
    public const ulong ONE_KB = 1024, ONE_MB = 1024 * ONE_KB, ONE_GB = 1024 * ONE_MB;

    public static void SetRandomSeed(int seed) => World.Current.Random.Seed(seed);

    /// `max` itself is never drawn.
    public static int RandInt(int min, int max) => World.Current.Random.Range(min, max);
    public static float RandFloat(float min, float max) => World.Current.Random.Range(min, max);

    public static float Clamp(float value, float num1, float num2) =>
        Math.Clamp(value, MathF.Min(num1, num2), MathF.Max(num1, num2));

    /// Where item `index` of `count` stands when they are spaced evenly around 0.
    public static float DivisionValue(int count, int index, float space) => index * space + (1 - count) * space * 0.5f;

    public static bool CheckIfPointOnTheLineRight(Vector2 point, Vector2 lineP1, Vector2 lineP2)
    {
        if (lineP1.Y == lineP2.Y) return false;
        var x = lineP1.X + (point.Y - lineP1.Y) * (lineP2.X - lineP1.X) / (lineP2.Y - lineP1.Y);
        return point.X > x;
    }

    public static bool CheckIfPointOnTheLineTop(Vector2 point, Vector2 lineP1, Vector2 lineP2)
    {
        if (lineP1.X == lineP2.X) return false;
        var y = lineP1.Y + (point.X - lineP1.X) * (lineP2.Y - lineP1.Y) / (lineP2.X - lineP1.X);
        return point.Y > y;
    }

    public static Vector3 GetRandPointInDistance(Vector3 point, float minDistance, float maxDistance)
    {
        var (sin, cos) = MathF.SinCos(RandInt(0, 360) * MathF.PI / 180);
        return point + new Vector3(cos, 0, -sin) * RandFloat(minDistance, maxDistance);
    }

    public static string ByteToString(ulong num) => num switch
    {
        < ONE_KB => $"{num}B",
        < ONE_MB => $"{num / ONE_KB}KB",
        < ONE_GB => $"{num / ONE_MB}MB",
        _ => $"{num / ONE_GB}GB",
    };

    public static bool CheckIfListEquals(IList? list1, IList? list2) =>
        list1 is null || list2 is null ? list1 is null && list2 is null : list1.Cast<object?>().SequenceEqual(list2.Cast<object?>());
}

/// The throw of things that fly in an arc. Gravity is negative: it points down.
public static class PhysicsUtil
{
    /// The launch that passes over the higher of both ends and comes down at `to`.
    public static Vector3 GetParabolaInitVelocity(Vector3 from, Vector3 to, float gravity, float heightOff, float rangeOff)
    {
        var flat = new Vector3(to.X - from.X, 0, to.Z - from.Z);
        var distance = flat.Length();
        var direction = distance > 1e-5f ? flat / distance : Vector3.Zero;
        var top = MathF.Max(to.Y + heightOff, from.Y);
        var up = MathF.Sqrt(-2 * gravity * (top - from.Y));
        var time = MathF.Sqrt((top - from.Y) * -2 / gravity) + MathF.Sqrt((top - to.Y) * -2 / gravity);
        var speed = time > 0 ? (distance + rangeOff) / time : 0;
        return direction * speed + new Vector3(0, up, 0);
    }

    public static Vector3 GetParabolaNextPosition(Vector3 position, Vector3 velocity, float gravity, float time) =>
        position + new Vector3(velocity.X, velocity.Y + gravity * time, velocity.Z) * time;
}

public static class DateUtil
{
    public static long GetCurUTCTimeStampMs() => (long)(Time.UtcNow - DateTime.UnixEpoch).TotalMilliseconds;
    public static string GetCurUTCTimeStampMsString() => GetCurUTCTimeStampMs().ToString(CultureInfo.InvariantCulture);

    public static DateTime ConvertUtcTimeStampMsToDateTime(long utcMs) => DateTime.UnixEpoch.AddMilliseconds(utcMs).ToLocalTime();

    public static bool IsUtcMsInSameDate(long utcMs0, long utcMs1) =>
        ConvertUtcTimeStampMsToDateTime(utcMs0).Date == ConvertUtcTimeStampMsToDateTime(utcMs1).Date;

    public static DateTime ConvertTimestampToDateTime(string timeStamp) =>
        DateTime.UnixEpoch.ToLocalTime().AddSeconds(long.Parse(timeStamp, CultureInfo.InvariantCulture));

    public static int ConvertDateTimeToTimestamp(DateTime dt) => (int)(dt - DateTime.UnixEpoch.ToLocalTime()).TotalSeconds;

    public static DateTime ToDateTime(string? content) => Convert.ToDateTime(content, CultureInfo.CurrentCulture);

    /// "days-hours-minutes-seconds" between two dates, whichever is the later.
    public static string GetDateBetweenDate(DateTime dt1, DateTime dt2)
    {
        var span = (dt1 - dt2).Duration();
        return $"{span.Days}-{span.Hours}-{span.Minutes}-{span.Seconds}";
    }
}
