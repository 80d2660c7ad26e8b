using System.Collections;
using System.Diagnostics;
using System.Globalization;
using System.Net.NetworkInformation;
using System.Text;
using System.Text.RegularExpressions;
using WebRequest = Engine.WebRequest;

namespace Client;

// Files, facts about machine and build, and conversions. Most of it serves scripts, so paths stay in the client's folders.
public static partial class Util
{
    // ---- files

    public static string path() => "file://" + Folders.Shipped + "/";

    /// Scripts are downloaded: what they write stays in the user's own folder, what they read there or with the application.
    static string Inside(string path, bool write)
    {
        string full = Path.GetFullPath(path);
        if (Below(Folders.Persistent) || !write && Below(Folders.Data)) return full;
        throw new UnauthorizedAccessException($"{path} lies outside the client's folders");

        bool Below(string folder) => full.StartsWith(Path.GetFullPath(folder) + Path.DirectorySeparatorChar, StringComparison.Ordinal);
    }

    public static void WriteFile(string path, string name, string msg) => File.WriteAllText(Inside($"{path}//{name}", true), msg + Environment.NewLine);

    public static void ReadFile(string path, string name, out string msg)
    {
        try
        {
            msg = File.ReadLines(Inside($"{path}//{name}", false)).FirstOrDefault() ?? "";
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            msg = "";
        }
    }

    public static string ReadTextFile(string path) => Tried("", () => File.Exists(path) ? File.ReadAllText(Inside(path, false)) : "");
    public static void WriteFile(string path, byte[] bytes) => Tried(0, () => { File.WriteAllBytes(Inside(path, true), bytes); return 0; });
    public static void WriteFile(string path, string content) => Tried(0, () => { File.WriteAllText(Inside(path, true), content); return 0; });
    public static void ZipFiles(string dirPath, string zipFilePath) => ZipUtil.ZipDir(Inside(dirPath, false), Inside(zipFilePath, true), "", false);

    /// Settings of a developer's machine.
    public static string LoadQumoEditorSetting(string name) => Tried("", () =>
        $"c:/qumosetting/{Path.GetFileName(name)}.txt" is var path && File.Exists(path) ? File.ReadAllText(path) : "");

    static T Tried<T>(T otherwise, Func<T> work)
    {
        try
        {
            return work();
        }
        catch (Exception e)
        {
            Log.Error(e.Message);
            return otherwise;
        }
    }

    /// A built-in text line by line, in lower case.
    public static string[]? LoadAssetSequence(string name) => BuiltIn.Text(name)?.Split('\n').Select(line => line.Trim().ToLowerInvariant()).ToArray();

    // ---- texts through the byte cipher, carried as Base64

    public static string EnscryptString(string text)
    {
        var bytes = Encoding.UTF8.GetBytes(text);
        RC4Util.Encrypt(ref bytes);
        return Convert.ToBase64String(bytes);
    }

    public static string? DescryptString(string? enscryptText)
    {
        if (string.IsNullOrEmpty(enscryptText)) return null;
        var bytes = Convert.FromBase64String(enscryptText);
        RC4Util.Decrypt(ref bytes);
        return Encoding.UTF8.GetString(bytes);
    }

    // ---- machine and build

    public static bool IsPC() => Device.Platform is RunningPlatform.WindowsPlayer or RunningPlatform.MacPlayer;
    public static bool IsMobile() => !IsPC();
    public static bool IsIOS() => Device.Platform == RunningPlatform.IPhone || AppSetting.clientSetting?.device == EPlatform.ios;

    public static int GetAgentId() => AppSetting.clientSetting?.agentID ?? 0;
    public static int GetNewAgentId() => AppSetting.mNewAgentId;
    public static int ConvertAgentIdToDebugMode(int agentId) => agentId + 100000;

    public static string GetVersion() => AppSetting.GetLocalVersion();
    public static bool IsCurrentVersionOf(string other) => GetVersion().StartsWith(other, StringComparison.Ordinal);
    public static string GetBigVersion(string version) => version[..version.LastIndexOf('.')];
    public static string GetSmallVersion(string version) => version[(version.LastIndexOf('.') + 1)..];

    public static void SetResolution(bool isHigh)
    {
        int width = AppSetting.DeviceScreenWidth, height = AppSetting.DeviceScreenHeight;
        if (height < 1080 || IsPC()) return;
        if (isHigh) SetResolution(width, height);
        else SetResolution(width * 3 / 4, height * 3 / 4);
    }

    public static void SetResolution(int w, int h) => SetResolution(w, h, true);
    public static void SetResolution(int w, int h, bool fullScreen) => SetResolution(w, h, fullScreen, 0);
    public static void SetResolution(int w, int h, bool fullScreen, int refreshRate) => World.Current.Display.Resize(w, h, fullScreen);

    public static int GetSystemMetrics(int nIndex) => nIndex switch { 0 => Device.ScreenWidth, 1 => Device.ScreenHeight, _ => 0 };

    sealed class FirstSize { public bool isSet; }

    /// A window that fits the screen, always 1.8 times as wide as high. Only once: from then on its size is the player's.
    public static void SetResolutionForPC()
    {
        var first = World.Current.Part<FirstSize>();
        if (Device.Platform != RunningPlatform.WindowsPlayer || first.isSet) return;
        first.isSet = true;
        int width = (GetSystemMetrics(0), GetSystemMetrics(1)) switch
        {
            ( > 2000, > 1200) => 2000,
            ( > 1800, > 1080) => 1800,
            ( > 1440, > 900) => 1440,
            (1440, 900) => 1280,
            ( >= 1367, > 768) => 1200,
            (1366, 768) => 1159,
            var (screen, _) => Math.Min(1024, screen),
        };
        SetResolution(width, width * 10 / 18, false);
    }

    public static void SetFrameRate(int rate) { }
    public static (bool, int) IsNotchScreen() => (false, 0);
    public static bool IsFullScreen() => (float)World.Current.Display.Width / World.Current.Display.Height >= 2;

    public static string GetPCMacAddress()
    {
        try
        {
            string address = NetworkInterface.GetAllNetworkInterfaces().Select(i => i.GetPhysicalAddress().ToString()).FirstOrDefault(a => a.Trim('0') != "") ?? "";
            return string.Join('-', address.Chunk(2).Select(pair => new string(pair)));
        }
        catch (Exception)
        {
            return "win32";
        }
    }

    public static string IntConvertIp(long num) => $"{num & 255}.{num >> 8 & 255}.{num >> 16 & 255}.{num >> 24 & 255}";

    [NotForScripts]
    public static void StartProcess(string path, string cmd)
    {
        try
        {
            Process.Start(path, cmd)?.Dispose();
        }
        catch (Exception e)
        {
            Log.Info(e.Message);
        }
    }

    public static string GetHttpWebRequestJson([OwnPath] string url)
    {
        using var request = WebRequest.Get(url, 10);
        request.Finished.Wait();
        if (request.Succeeded) return request.Text;
        Log.Error("GetHttpWebRequestJson:" + url.Split('?')[0]);
        Log.Error(request.Error ?? "unknown");
        return "";
    }

    // ---- conversions

    static readonly Dictionary<string, Color> s_HexToColorCache = [];

    /// Pairs that are missing are 0, a missing opacity is full.
    public static Color HexToColor(string? hex)
    {
        if (hex is null) return Color.White;
        if (s_HexToColorCache.TryGetValue(hex, out var known)) return known;
        string digits = hex.StartsWith('#') ? hex[1..] : hex;
        return s_HexToColorCache[hex] = new Color(Channel(0, 0), Channel(2, 0), Channel(4, 0), Channel(6, 1));

        float Channel(int at, float otherwise) => digits.Length < at + 2 ? otherwise
            : int.TryParse(digits.AsSpan(at, 2), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out int value) ? value / 255f : 0;
    }

    public static string ColorToHex(Color c) => c.ToHex()[..6];
    public static string Base64ToString(string str) => Encoding.UTF8.GetString(Convert.FromBase64String(str));
    public static string[] Split(string s, char splitor) => s.Split(splitor);
    /// Widths and precisions are short, and so is the text: a slip in a format would fill the memory.
    public static string Format(string content, params object[] paramList) => TooWide().IsMatch(content)
        ? throw new FormatException($"\"{content}\" wants too much room")
        : new StringBuilder(64, LongestFormatted).AppendFormat(CultureInfo.InvariantCulture, content, paramList).ToString();

    const int LongestFormatted = 1 << 20;

    [GeneratedRegex(@"\{[^{}]*[0-9]{5}")]
    private static partial Regex TooWide();
    public static bool IsNullOrEmpty(string? str) => string.IsNullOrEmpty(str);
    public static bool StringContains(string str, string token) => str.Contains(token, StringComparison.Ordinal);
    public static bool LuaObjIsNull(object? obj) => obj is null || obj.ToString() == "null";

    static readonly Dictionary<string, int> keyCodes = KeyCodes();

    static Dictionary<string, int> KeyCodes()
    {
        var codes = new Dictionary<string, int> { [" "] = 32, ["Tab"] = 9, ["Up"] = 273, ["Down"] = 274, ["Right"] = 275, ["Left"] = 276 };
        for (char c = 'A'; c <= 'Z'; c++) codes[c.ToString()] = char.ToLowerInvariant(c);
        for (char c = '0'; c <= '9'; c++) codes[c.ToString()] = c;
        for (int f = 1; f <= 15; f++) codes["F" + f] = 281 + f;
        return codes;
    }

    public static int StringToKeyCode(string keyCode)
    {
        if (keyCodes.TryGetValue(keyCode.Length == 1 ? keyCode.ToUpperInvariant() : keyCode, out int code)) return code;
        Log.Error("Unknown StringToKeyCode: " + keyCode);
        return 0;
    }

    public static string? KeyCodeToString(int keyCode) => keyCodes.FirstOrDefault(pair => pair.Value == keyCode).Key;
    public static string? KeyCodeToStringName(int keyCode) => keyCode == 32 ? "空格" : KeyCodeToString(keyCode);

    /// Enumerations reach scripts as whole numbers.
    public static int EnumToInt32(object? e) => e switch { int number => number, Enum value => (int)Convert.ToInt64(value), _ => -1 };

    [return: Exact]
    public static object Int32ToEnum(Type t, int e) => Enum.ToObject(t, e);
    public static string EnumToStr(object? e) => e is Enum ? e.ToString()! : "";
    public static Array GetEnumList(Type type) => Enum.GetValues(type);
    public static KeyValuePair<TKey, TValue>[]? GetDicValue<TKey, TValue>(Dictionary<TKey, TValue> dic) where TKey : notnull => dic.Count == 0 ? null : [.. dic];
    /// For scripts, which don't say what a map holds.
    public static object[]? GetDicValue(IDictionary dic) => dic.Count == 0 ? null : [.. ((IEnumerable)dic).Cast<object>()];
    public static bool IsOneInBinary(int number, int nbit) => number % MathF.Pow(2, nbit) / MathF.Pow(2, nbit - 1) >= 1;

    public static int SortByNameAsIntAscend(Transform a, Transform b) => Number(a) - Number(b);
    public static int SortByNameAsIntDescend(Transform a, Transform b) => Number(b) - Number(a);
    static int Number(Transform t) => int.Parse(t.Name, CultureInfo.InvariantCulture);
}
