namespace Engine;

/// Finds the fonts that are already on the player's machine: everything in the game is written in Chinese,
/// and no font of ours travels with it.
[NotForScripts]
public static class SystemFonts
{
    record Known(string Path, int Face, string? Bold = null, bool Chinese = true);

    // In order of preference. A face that lacks Latin letters (Droid) leaves them to the ones after it.
    static readonly Known[] known =
    [
        new("/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc", 2, "/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc"),
        new("/usr/share/fonts/noto-cjk/NotoSansCJK-Regular.ttc", 2, "/usr/share/fonts/noto-cjk/NotoSansCJK-Bold.ttc"),
        new("/usr/share/fonts/google-noto-cjk/NotoSansCJK-Regular.ttc", 2, "/usr/share/fonts/google-noto-cjk/NotoSansCJK-Bold.ttc"),
        new("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc", 0),
        new("/usr/share/fonts/wenquanyi/wqy-microhei/wqy-microhei.ttc", 0),
        new("/usr/share/fonts/truetype/droid/DroidSansFallbackFull.ttf", 0),
        new("C:/Windows/Fonts/msyh.ttc", 0, "C:/Windows/Fonts/msyhbd.ttc"),
        new("C:/Windows/Fonts/simhei.ttf", 0),
        new("/System/Library/Fonts/PingFang.ttc", 2),
        new("/System/Library/Fonts/Hiragino Sans GB.ttc", 0),
        new("/System/Library/Fonts/STHeiti Medium.ttc", 0),
        new("/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf", 0, "/usr/share/fonts/truetype/dejavu/DejaVuSans-Bold.ttf", Chinese: false),
        new("C:/Windows/Fonts/segoeui.ttf", 0, "C:/Windows/Fonts/segoeuib.ttf", Chinese: false),
        new("/System/Library/Fonts/Helvetica.ttc", 0, Chinese: false),
    ];

    /// What to tell the player when Chinese cannot be shown; null when all is well.
    public static string? Problem { get; private set; }

    /// The chain of faces to ask for a character, best first. One Chinese face is enough.
    public static List<FontFace> Find(bool bold)
    {
        var faces = new List<FontFace>();
        var chinese = false;
        foreach (var k in known)
        {
            if (k.Chinese && chinese) continue;
            if (((bold ? TryOpen(k.Bold, k.Face) : null) ?? TryOpen(k.Path, k.Face, bold)) is not { } face) continue;
            faces.Add(face);
            chinese |= k.Chinese;
        }
        if (!chinese && Elsewhere().Select(path => TryOpen(path, 0, bold)).FirstOrDefault(face => face is not null) is { } found)
        {
            faces.Insert(0, found);
            chinese = true;
        }
        if (!chinese && Problem is null) Log.Warn(Problem = "No Chinese font was found. Please install one, on Debian and Ubuntu: apt install fonts-noto-cjk");
        return faces;
    }

    /// Other systems, and players themselves, put theirs elsewhere. Variable ones can't be read.
    static IEnumerable<string> Elsewhere()
    {
        string home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        string[] folders = [Environment.GetFolderPath(Environment.SpecialFolder.Fonts), "/usr/share/fonts", "/usr/local/share/fonts", $"{home}/.local/share/fonts", $"{home}/.fonts", $"{home}/Library/Fonts"];
        string[] names = ["msyh", "simhei", "cjk", "sourcehansans", "wqy", "droidsansfallback"];
        return folders.Where(Directory.Exists)
            .SelectMany(folder => Directory.EnumerateFiles(folder, "*.?t?", new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true }))
            .Where(path => Path.GetFileName(path) is var name && names.Any(n => name.Contains(n, StringComparison.OrdinalIgnoreCase)) && !name.Contains("-VF", StringComparison.Ordinal));
    }

    static FontFace? TryOpen(string? path, int face, bool thickens = false)
    {
        if (!File.Exists(path)) return null;
        try { return FontFace.Open(path, face, thickens); }
        catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException) { return null; }
    }
}
