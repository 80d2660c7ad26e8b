using System.Net.NetworkInformation;

namespace Engine;

public enum RunningPlatform { WindowsPlayer, MacPlayer, Android, IPhone }

/// Facts about the machine. What only the window knows, the window sets.
public static class Device
{
    static string? id;
    static string ownClipboard = "";

    /// Every desktop is told as Windows: content and servers know no other one.
    public static RunningPlatform Platform { get; set; } = RunningPlatform.WindowsPlayer;

    public static string Model { get; set; } = Environment.MachineName;
    public static string OperatingSystem => System.Runtime.InteropServices.RuntimeInformation.OSDescription;
    public static string GraphicsName { get; set; } = "none";

    /// Whether a processor draws in place of a card: every pixel costs much more there.
    public static bool DrawsInSoftware => softwareDrawers.Any(name => GraphicsName.Contains(name, StringComparison.OrdinalIgnoreCase));
    static readonly string[] softwareDrawers = ["llvmpipe", "softpipe", "swrast", "software", "SwiftShader", "Microsoft Basic Render", "GDI Generic"];

    /// Size of the whole screen, not of the window.
    public static int ScreenWidth { get; set; } = 1920;
    public static int ScreenHeight { get; set; } = 1080;

    /// What notches and round corners leave of the screen; all of it where there are none.
    public static Rect SafeArea { get => safeArea ?? new(0, 0, ScreenWidth, ScreenHeight); set => safeArea = value; }
    static Rect? safeArea;

    public static Func<bool> NetworkProbe { get; set; } = NetworkInterface.GetIsNetworkAvailable;
    public static bool NetworkReachable => NetworkProbe();

    /// Text on the clipboard. Without a window it stays inside the process.
    public static string Clipboard { get => ReadClipboard(); set => WriteClipboard(value); }
    public static Func<string> ReadClipboard { get; set; } = () => ownClipboard;
    public static Action<string> WriteClipboard { get; set; } = text => ownClipboard = text;

    /// Shows a page in the system's browser. The system would start programs and open files by the same call, so only
    /// addresses on the web get there.
    public static void OpenPage(string address)
    {
        if (OwnFiles.IsWeb(address) && Uri.TryCreate(address, UriKind.Absolute, out var page)) ShowPage(page.AbsoluteUri);
        else Log.Error($"'{address}' is no page on the web");
    }

    [NotForScripts] public static Action<string> ShowPage { get; set; } = ShowInBrowser;

    static void ShowInBrowser(string address)
    {
        try { System.Diagnostics.Process.Start(new System.Diagnostics.ProcessStartInfo(address) { UseShellExecute = true })?.Dispose(); }
        catch (Exception e) { Log.Error($"there is no browser for {address}: {e.Message}"); }
    }

    /// The same at every start of one installation, different on every other; tells nothing of the machine.
    public static string UniqueId
    {
        get
        {
            if (id is not null) return id;
            var file = Path.Combine(Folders.Persistent, "device.id");
            try
            {
                if (File.Exists(file) && File.ReadAllText(file).Trim() is { Length: 32 } kept) return id = kept;
                id = Guid.NewGuid().ToString("N");
                File.WriteAllText(file, id);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                id ??= Guid.NewGuid().ToString("N");
                Log.Error($"{file} cannot be kept, this device will look new at the next start: {e.Message}");
            }
            return id;
        }
    }

    [ResetStatics]
    public static void Reset()
    {
        id = null;
        safeArea = null;
        ownClipboard = "";
        ShowPage = ShowInBrowser;
        ReadClipboard = () => ownClipboard;
        WriteClipboard = text => ownClipboard = text;
        NetworkProbe = NetworkInterface.GetIsNetworkAvailable;
        Platform = RunningPlatform.WindowsPlayer;
        (ScreenWidth, ScreenHeight) = (1920, 1080);
    }
}
