using System.Runtime.InteropServices;
using Desktop;

// Picks a display and starts the loop. `--shot FILE` writes a picture of the first panel and ends; `--units` opens the
// model viewer; `--install FOLDER` brings the game there from the content server and starts it. `--channel`, in development
// builds, plays the host of a channel's SDK.

const string FullScreen = "full_screen";

Shot? shot = args is ["--shot", var file] ? new Shot(file) : null;
try
{
    bool viewer = args is ["--units"], installer = args is ["--install"] or ["--install", _], channel = args is ["--channel"];
#if DEBUG
    if (channel) ChannelStandIn.Register();
#else
    if (channel) throw new ArgumentException("--channel works in development builds: ./play --channel makes one");
#endif
    if (args.Length > 0 && shot is null && !viewer && !installer && !channel) throw new ArgumentException("usage: play [--shot FILE | --units | --install [FOLDER] | --channel]");
    if (Lacking(installer) is { } folder)
        throw new IOException($"游戏文件不完整，请重新下载整个游戏文件夹。\nFiles of the game are missing: {Path.GetFileName(folder)}\nPlease download its whole folder again.\nIn the project, ./play packs them.");
    Game.ReadAhead(installer);
    var window = OpenWindow();
    using var world = new World(window);
    if (shot is null) Sounds.Current.Open();
    Util.SetResolutionForPC();
    window.Show();
    window.FullScreen = shot is null && Preferences.User.GetInt(FullScreen) == 1;

    // Ctrl+C, a closed terminal and a machine that shuts down end the client like its window: what is to be kept is written.
    // A second one ends it at once, but for the terminal: its shell says the same once more.
    using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, Leave);
    using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Leave);
    using var hungUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, Leave);
    void Leave(PosixSignalContext signal)
    {
        signal.Cancel = !world.IsQuitting || signal.Signal == PosixSignal.SIGHUP;
        world.Quit();
    }

    if (installer) Game.Install(args.ElementAtOrDefault(1));
    else Game.Start();

    var pacer = new FramePacer();
    var pace = new Pace(world);
    bool told = shot is not null;
    while (!world.Display.CloseAsked && !world.IsQuitting)
    {
        window.Pump(world.Frame);
        world.Frame();
        if (shot?.Take(world) == true) return 0;
        if (!told && SystemFonts.Problem is { } problem)
        {
            told = true;
            Tell(problem);
        }
        if (viewer && ActorEditor.Open()) viewer = false;
        if (world.Input.Pressed(Key.F11)) window.FullScreen = !window.FullScreen;
        pacer.Wait(pace.PicturesASecond());
    }
    if (shot is null) Preferences.User.SetInt(FullScreen, window.FullScreen ? 1 : 0);
    window.Hide();              // nobody waits for what is still put away
    return shot is null ? 0 : throw new InvalidOperationException("the client ended by itself");
}
catch (Exception e)
{
    // Known ones say what is wrong by themselves; of all others the developers want to know where.
    bool known = e is InvalidOperationException or IOException or UnauthorizedAccessException or TimeoutException or ArgumentException;
    Log.ToTerminal(known ? e.Message : e.ToString());
    // Who gives arguments reads the console; on Windows there is none.
    if (shot is null && (e is not ArgumentException || OperatingSystem.IsWindows())) Tell(e.Message);
    return 1;
}

// What is packed lies beside the program; the installer travels without the packages.
static string? Lacking(bool installer) =>
    !Directory.Exists(Folders.Resources) ? Folders.Resources : !installer && !Directory.Exists(Folders.Shipped) ? Folders.Shipped : null;

// Players start the game without a console to read.
static void Tell(string text)
{
    try { SdlWindow.Tell("深海猎场", text); }
    catch (DllNotFoundException) { }        // it was this that lacked
}

SdlWindow OpenWindow()
{
    // The panels need the room of 4:3.
    try
    {
        var window = new SdlWindow("深海猎场", 1280, 720, hidden: true) { LeastAspect = 4 / 3f, LeastSize = (640, 480) };
        window.SetIcon(Icon());
        return window;
    }
    catch (InvalidOperationException) when (shot is not null) { return new SdlWindow("深海猎场", 1280, 720, "offscreen"); }
}

// The file holds one picture, a PNG; where it begins stands at its 18th byte.
static Picture Icon()
{
    using var file = typeof(Shot).Assembly.GetManifestResourceStream("icon.ico")!;
    byte[] bytes = new byte[file.Length];
    file.ReadExactly(bytes);
    return Picture.Read(bytes[BitConverter.ToInt32(bytes, 18)..]);
}
