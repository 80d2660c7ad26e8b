namespace Client;

/// Pictures that the client takes and turns.
public static partial class Util
{
    /// What the camera sees, in a file under the player's own folder.
    public static void CameraCaptureToPNG(Camera camera, Rect rect, string dirName, string fileName)
    {
        string folder = Path.Combine(Folders.Persistent, dirName), file = Path.GetFullPath(Path.Combine(folder, fileName + ".png"));
        if (!file.StartsWith(Folders.Persistent + Path.DirectorySeparatorChar, StringComparison.Ordinal)) throw new ArgumentException($"{dirName}/{fileName} lies outside the player's folder");
        int width = (int)rect.width, height = (int)rect.height;
        var target = new RenderTexture(width, height);
        camera.gameObject.SetActive(true);
        var before = camera.target;
        try
        {
            camera.target = target;
            camera.Render();
            if (target.Read() is not { } picture) return;
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllBytes(file, picture.ToPng());
        }
        finally
        {
            camera.target = before;
            EngineObject.Destroy(target);
        }
    }

    /// Writes the mirror image of one texture into another of its size.
    public static void HorizontalFlipTexture(Texture2D texture, Texture2D flipTexture)
    {
        const int Bytes = 4;
        int width = texture.Width;
        Span<byte> from = texture.Pixels, to = flipTexture.Pixels;
        for (int y = 0; y < texture.Height; y++)
            for (int x = 0; x < width; x++)
                from.Slice((y * width + width - 1 - x) * Bytes, Bytes).CopyTo(to[((y * width + x) * Bytes)..]);
        flipTexture.Changed();
    }

    /// Where on a way a point lies, from 0 to 1; 2 when it lies beside it.
    public static float GetPercentByPoint(MotionPath spline, Vector3 point, float mix, float accuracy)
    {
        float step = AccuracyToStepSize(accuracy);
        for (int i = 1; i * step < 1; i++)
            if (Vector3.Distance(spline.At(i * step), point) < mix) return i * step;
        return 2;
    }

    public static float AccuracyToStepSize(float accuracy) => accuracy <= 0 ? .2f : Math.Clamp(1 / accuracy, .001f, .2f);
}
