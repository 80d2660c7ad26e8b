namespace Client;

public static class Platform
{
    public static string GetPlatformKey() => "Android";
    public static int GetPlatformType() => 0;

    /// The place where a network with IPv6 alone would map an address.
    public static string GetIPv6(string ip, string port) => ip;

    public static string GetSDCardRootPath() => "";
    public static string GetArchivePath() => Folders.Persistent;
    public static void KeychainSave(string key, string value) { }
    public static void KeychainDelete(string key) { }
    public static string KeychainGet(string key, string defaultValue) => defaultValue;
}

public static class RPGPlatformAPI
{
    public static void CopyTextToClipboard(string content) => RPGPlatformAPI_Android._CopyTextToClipboard(content);
    public static string CopyTextFromClipboard() => RPGPlatformAPI_Android._CopyTextFromClipboard();
}

/// On a desktop the window's clipboard stands in for the host library's.
public static class RPGPlatformAPI_Android
{
    /// The host library's class; builds for a host set it.
    public static string g_strPackageName = "";

    public static void Init()
    {
        if (Device.Platform != RunningPlatform.Android) return;
        Log.Info($"RPGPlatformAPI_Android Init {g_strPackageName}");
        NativeClasses.Call(g_strPackageName, "init");
    }

    public static void _CopyTextToClipboard(string content)
    {
        if (Device.Platform == RunningPlatform.Android) NativeClasses.Call(g_strPackageName, "copyTextToClipboard", content);
        else Device.Clipboard = content;
    }

    /// Logs the length alone: what people copy may be a password.
    public static string _CopyTextFromClipboard()
    {
        string text = Device.Platform == RunningPlatform.Android
            ? NativeClasses.Call<string>(g_strPackageName, "copyTextFromClipboard") ?? "" : Device.Clipboard;
        Log.Info($"_CopyTextFromClipboard {text.Length}");
        return text;
    }
}

public static class RPGPlatformAPI_IOS;
