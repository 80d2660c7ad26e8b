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
