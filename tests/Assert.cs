namespace Tests;

/// What a log complains of is told whole: the usual message ends after its first words.
class Assert : Xunit.Assert
{
    public static void Empty(IEnumerable<string> complaints)
    {
        if (complaints.Any()) Fail(string.Join("\n\n", complaints));
    }

    public static new void Equal(string? expected, string? actual)
    {
        if (expected == "" && !string.IsNullOrEmpty(actual)) Fail(actual);
        Xunit.Assert.Equal(expected, actual);
    }
}
