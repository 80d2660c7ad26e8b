namespace Client;

/// For how long something is owned: for good, or until a second of Unix time.
readonly record struct Ownership(byte HaveType, int Until)
{
    const byte ForGood = 0, ForATime = 1;
    const int Day = 24 * 3600;

    /// Not owned yet: the first extension counts from now.
    public static readonly Ownership None = new(ForATime, 0);

    public static int Now => (int)new DateTimeOffset(Time.UtcNow).ToUnixTimeSeconds();
    public static int Days(int days) => (int)Math.Clamp((long)days * Day, int.MinValue, int.MaxValue);

    public bool IsForGood => HaveType == ForGood;
    public bool Holds => IsForGood || HaveType == ForATime && Now < Until;
    public int DaysLeft => Holds && !IsForGood ? (int)Math.Ceiling(((long)Until - Now) / (double)Day) : 0;

    /// 0 seconds: for good. `cover` takes the seconds for the time stamp itself and asks nothing of what was before;
    /// without it the time is added, and what is owned for good stays so.
    public Ownership Extended(int seconds, bool cover)
    {
        if (seconds == 0) return new(ForGood, Until);
        if (cover) return new(ForATime, seconds);
        return IsForGood ? this : new(ForATime, (int)Math.Min(int.MaxValue, (long)Math.Max(Until, Now) + seconds));
    }
}
