namespace Client;

public static class UtilityAccountInfoFormatChecker
{
    /// The form of an identity-card number: 17 digits, then a digit or "X". The check digit itself is not looked at.
    public static bool CheckIdCode(string s) =>
        s.Length == 18 && s.AsSpan(0, 17).IndexOfAnyExceptInRange('0', '9') < 0 && (char.IsAsciiDigit(s[17]) || s[17] == 'X');
}
