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

    public RealGame(double frame = 1 / 60.0)
    {
        World = new TestWorld(frame);
        Folders.Data = packed.Value;
        BuiltIn.Reset();
        Game.Start();
    }

    public TestWorld World { get; }

    public static string Root([CallerFilePath] string file = "") => Path.GetFullPath(Path.Combine(Path.GetDirectoryName(file)!, "../.."));

    public string Errors => string.Join("\n\n", World.Complaints);

    public void Until(Func<bool> holds, string what) => World.Until(holds, what, 60);

    public void Dispose() => World.Dispose();
}
