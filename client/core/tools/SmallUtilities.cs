namespace Client;

public static class UtilityImageConversion
{
    /// The picture in its own size; an empty texture of the given size when the bytes are no picture.
    public static Texture2D GetTexture2D(int width, int height, byte[] imageData)
    {
        try { return new Texture2D(Picture.Read(imageData)); }
        catch (Exception e)
        {
            Log.Warn($"These bytes are no picture: {e.Message}");
            return new Texture2D(width, height);
        }
    }
}

public static class UtilityAccountInfoFormatChecker
{
    /// The form of an identity-card number: 17 digits, then a digit or "X". The check digit itself is not looked at.
    public static bool CheckIdCode(string s) =>
        s.Length == 18 && s.AsSpan(0, 17).IndexOfAnyExceptInRange('0', '9') < 0 && (char.IsAsciiDigit(s[17]) || s[17] == 'X');
}

/// Lets a test scene start the way a host application does.
public sealed class CombineTest : Component
{
    public void OnStart()
    {
        LorqRpgConnect.ROOM_TYPE = 65;
        LorqRpgConnect.Prepare();
    }
}
