using System.Globalization;
using Look;

// look --scene NAME | --panel NAME, [--at SECONDS,...] --shot FILE.png [--size 1280x720] [--eyes grey|redgreen]
//
// A picture of any scene straight from content/, or of any panel as a player finds it. Several moments stand side by side.
// --eyes shows it as people see it who can't tell red from green, or in grey at a quarter of its size.
// Panels only: --room NUMBER sits down at another table, --meets NUMBER lets that monster come.
// Scenes only: --play NAME puts every animator into that state; --with FOLDER brings scenes that are no part of the content.
try
{
    var options = new Dictionary<string, string>();
    for (int i = 0; i + 1 < args.Length; i += 2) options[args[i]] = args[i + 1];
    string? scene = options.GetValueOrDefault("--scene"), panel = options.GetValueOrDefault("--panel");
    if (args.Length % 2 != 0 || scene is null == panel is null || !options.TryGetValue("--shot", out string? file))
        throw new ArgumentException("usage: play --scene NAME | --panel NAME, [--at SECONDS,...] --shot FILE.png [--size 1280x720] [--eyes grey|redgreen]\nwith a panel: [--room NUMBER] [--meets MONSTER], with a scene: [--play STATE] [--with FOLDER]");
    int[] size = [.. options.GetValueOrDefault("--size", "1280x720").Split('x').Select(int.Parse)];
    double[] moments = [.. options.GetValueOrDefault("--at", "1").Split(',').Select(s => double.Parse(s, CultureInfo.InvariantCulture))];

    using View view = panel is not null ? PanelView.Of(panel, size[0], size[1], int.Parse(options.GetValueOrDefault("--room", "84")), int.Parse(options.GetValueOrDefault("--meets", "0")))
        : new SceneView(scene!, size[0], size[1], options.GetValueOrDefault("--with"), options.GetValueOrDefault("--play"));
    var pictures = moments.Select(moment => Eyes.See(view.At(moment), options.GetValueOrDefault("--eyes"))).ToList();
    File.WriteAllBytes(file, Eyes.InRows(pictures).ToPng());
    return 0;
}
catch (Exception e) when (e is ArgumentException or FormatException or InvalidOperationException or IOException or ContentException or LuaException)
{
    Console.Error.WriteLine(e.Message);
    return 1;
}
