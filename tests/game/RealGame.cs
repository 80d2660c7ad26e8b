using System.Runtime.CompilerServices;
using Pack;

namespace Tests;

/// The client with the content that it ships, from its first frame, headless.
sealed class RealGame : IDisposable
{
    static readonly Lazy<string> packed = new(() =>
    {
        string folder = Path.Combine(AppContext.BaseDirectory, "packed");
        var result = Packer.Run(Path.Combine(Root(), "content"), folder);
        Assert.Empty(result.Problems);
        return folder;
    });

    /// `server`: nothing is shipped, all packages come from there into the cache (`Folders.Persistent`).
    /// `web`: the web service's address; only a developer's build lets it be chosen.
    public RealGame(double frame = 1 / 60.0, string? server = null, string? user = null, string? web = null)
    {
        World = new TestWorld(frame);
        Folders.Data = packed.Value;
        if (user is not null) Folders.Persistent = user;
        BuiltIn.Reset();
        if (server is not null)
        {
            Folders.Shipped = Path.Combine(packed.Value, "nothing");
            BuiltIn.Put("cdn", server);
        }
        if (web is not null)
        {
            BuiltIn.Put("channel", "debug");
            Preferences.User.SetString(UtilitySeverSelect.KEY_OVERRIDE_SERVER_URL, web);
        }
        Game.Start();
    }

    public TestWorld World { get; }

    /// What a content server serves.
    public static string Served => Path.Combine(packed.Value, "server");

    public static string Root([CallerFilePath] string file = "") => Path.GetFullPath(Path.Combine(Path.GetDirectoryName(file)!, "../.."));

    public string Errors => string.Join("\n\n", World.Complaints);

    public void Until(Func<bool> holds, string what) => World.Until(holds, what, 60);

    public void Dispose() => World.Dispose();
}
