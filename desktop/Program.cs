using System.Diagnostics;

// Picks a display and starts the loop. `--shot FILE` writes a picture of the first panel and ends.
string? shot = args is ["--shot", var file] ? file : null;
if (args.Length > 0 && shot is null) return Fail("usage: play [--shot FILE]");

Display display;
try { display = OpenWindow(); }
catch (InvalidOperationException e) { return Fail(e.Message); }

using var world = new World(display);
if (shot is null) Sounds.Current.Open();
Game.Start();
var pacer = new FramePacer();
var started = Stopwatch.StartNew();
while (!display.CloseAsked && !world.IsQuitting)
{
    world.Frame();
    if (shot is not null && IsReady())
    {
        if (world.Part<Drawing>().ReadScreen() is not { } picture) return Fail("nothing was drawn");
        try { File.WriteAllBytes(shot, picture.ToPng()); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { return Fail(e.Message); }
        return 0;
    }
    if (shot is not null && started.Elapsed.TotalSeconds > 60) return Fail("no panel within 60 seconds");
    pacer.Wait(App.FrameRate);
}
return 0;

bool IsReady() => world.Clock.FrameCount > 1;

Display OpenWindow()
{
    try { return new SdlWindow(App.ProductName, 1280, 720); }
    catch (InvalidOperationException) when (shot is not null) { return new SdlWindow(App.ProductName, 1280, 720, "offscreen"); }
}

int Fail(string reason)
{
    Console.Error.WriteLine(reason);
    return 1;
}
