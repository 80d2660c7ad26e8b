using System.Reflection;

namespace Engine;

/// What the application calls itself.
public static class App
{
    public static string Identifier { get; set; } = "hunt";
    public static string ProductName { get; set; } = "Hunt";
    public static string Version { get; set; } =
        (Assembly.GetEntryAssembly() ?? typeof(App).Assembly).GetName().Version?.ToString(3) ?? "1.0.0";

    /// The version and the commit that it was built from, for crash reports.
    public static string Build =>
        (Assembly.GetEntryAssembly() ?? typeof(App).Assembly).GetCustomAttribute<AssemblyInformationalVersionAttribute>()?.InformationalVersion ?? Version;

    /// Frames a second that the window shows at most.
    public static int FrameRate { get; set; } = 60;
    [ResetStatics] static void Reset() => FrameRate = 60;

    /// There is no editor; scripts ask.
    public static bool IsEditor => false;

    /// Only a development build lets preferences and files of the device lead it to other servers, scripts or settings.
    public static bool IsDevelopment { get; set; } =
#if DEBUG
        true;
#else
        false;
#endif
}
