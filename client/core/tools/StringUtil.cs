using System.Diagnostics.CodeAnalysis;
using System.Text.RegularExpressions;

namespace Client;

/// Texts from fixed-size wire fields, and what a player may be called.
public static partial class StringUtil
{
    [return: NotNullIfNotNull(nameof(str))]
    public static string? EraseZeroTail(string? str) => str?.IndexOf('\0') is >= 0 and var end ? str[..end] : str;

    public static bool IsChinese(string input) => Chinese.IsMatch(input);

    /// The width on screen in half characters. A question mark counts 2, as everything outside ASCII does.
    public static int GetStringByteLength(string str) => str.Sum(c => c is > '\x7f' or '?' ? 2 : 1);

    /// Whether a player's name breaks the rule: two Chinese characters, then at least one more or a letter, digit or underscore.
    public static bool IsNameSpecialCharacter(string name) => !PlayerName.IsMatch(name);

    [GeneratedRegex("[\u4e00-\u9fa5]")] private static partial Regex Chinese { get; }
    [GeneratedRegex("^[\u4e00-\u9fa5]{2}[\u4e00-\u9fa5a-zA-Z0-9_]+\\z")] private static partial Regex PlayerName { get; }
}
