using System.Globalization;
using Pack;

// look --scene NAME [--at SECONDS,...] --shot FILE.png [--size 1280x720] [--eyes grey|redgreen] [--with FOLDER]
//
// A picture of any scene straight from content/, without packing or the game's start. Several moments stand side by side.
// --play NAME puts every animator into that state. --eyes shows it as people see it who can't tell red from green, or in grey at a quarter of its size.
// --with brings scenes that are no part of the content.
try
{
    var options = new Dictionary<string, string>();
    for (int i = 0; i + 1 < args.Length; i += 2) options[args[i]] = args[i + 1];
    if (args.Length % 2 != 0 || !options.TryGetValue("--scene", out string? scene) || !options.TryGetValue("--shot", out string? file))
        throw new ArgumentException("usage: play --scene NAME [--at SECONDS,...] --shot FILE.png [--size 1280x720] [--eyes grey|redgreen]");
    int[] size = [.. options.GetValueOrDefault("--size", "1280x720").Split('x').Select(int.Parse)];
    double[] moments = [.. options.GetValueOrDefault("--at", "1").Split(',').Select(s => double.Parse(s, CultureInfo.InvariantCulture))];

    string folder = Gather(options.GetValueOrDefault("--with"));
    using var gone = new Gone(folder);
    (Folders.Resources, Folders.Persistent) = (folder, Path.Combine(folder, ".data"));
    var clock = new Hand();
    using var world = new World(new SdlWindow("look", size[0], size[1], "offscreen"), clock);
    Classes.Add(typeof(Util).Assembly);
    Classes.Add(typeof(Look.AllShadows).Assembly);
    Log.Received += entry => { if (entry.Kind != LogKind.Log) Console.Error.WriteLine(entry.Message); };
    // The ground to walk on is baked when content is packed.
    foreach (string path in Directory.EnumerateFiles("content", "*.scene", SearchOption.AllDirectories))
        if (File.ReadAllText(path).Contains("NavGround", StringComparison.Ordinal)) BuiltIn.Add(Path.ChangeExtension(path, "navmesh"), "0 0 0, 0 0 1, 1 0 0");

    Scenes.Load(scene);
    world.Frame();
    // Panels wait for the game to show them.
    foreach (var panel in world.FindComponents<UIBasePanel>(includeInactive: true)) panel.gameObject.SetActive(true);
    if (options.TryGetValue("--play", out string? state))
        foreach (var animator in world.FindComponents<Animator>()) 
        {
            animator.SetBool(state, true);
            animator.Play(state);
        }
    var pictures = new List<Picture>();
    foreach (double moment in moments)
    {
        do
        {
            clock.Now += 1 / 60.0;
            world.Frame();
        }
        while (Time.Game < moment);
        pictures.Add(Eyes.See(world.Part<Drawing>().ReadScreen() ?? throw new InvalidOperationException("nothing was drawn"), options.GetValueOrDefault("--eyes")));
    }
    File.WriteAllBytes(file, Eyes.InRows(pictures).ToPng());
    return 0;
}
catch (Exception e) when (e is ArgumentException or FormatException or InvalidOperationException or IOException or ContentException)
{
    Console.Error.WriteLine(e.Message);
    return 1;
}

/// One folder over all that is drawn from: the content itself, what the recipes made, and what the caller brings.
static string Gather(string? with)
{
    string folder = Path.Combine(Path.GetTempPath(), $"look-{Environment.ProcessId}");
    Directory.CreateDirectory(folder);
    Link("content", "content");
    if (with is not null) Link("with", with);
    foreach (string made in Recipes.Make()) Link(Path.GetFileName(made), made);
    return folder;

    void Link(string name, string to) => Directory.CreateSymbolicLink(Path.Combine(folder, name), Path.GetFullPath(to));
}

/// Deletes links, never what they lead to.
sealed record Gone(string Folder) : IDisposable
{
    public void Dispose()
    {
        foreach (string link in Directory.EnumerateDirectories(Folder))
            if (new DirectoryInfo(link).LinkTarget is not null) Directory.Delete(link);
        Directory.Delete(Folder, recursive: true);
    }
}

sealed class Hand : Clock
{
    public double Now;
    public override double Real => Now;
}
