using System.Globalization;

namespace Client;

// What this build is, and the addresses and names that follow from it.
public static partial class AppSetting
{
    /// A closed port of this machine: without a server of its own, a client learns at once that there is none.
    const string DefaultServer = "https://127.0.0.1:9/";

    public static List<string> mCDNList = [];
    public static bool cdnOverrided;
    public static string? mCDN, hotfixTbName, mLocalVersion;
    public static string sdk = "";
    public static int sdkDebugMode = -1;

    public static string GetLocalVersion()
    {
        if (string.IsNullOrEmpty(mLocalVersion)) mLocalVersion = BuiltIn.Text("localversion")?.Trim() ?? App.Version;
        return mLocalVersion;
    }

    public static string GetSDK()
    {
        if (sdk == "") sdk = BuiltIn.Text("sdk") ?? "Default";
        return sdk;
    }

    public static int GetSDKDebugMode()
    {
        if (sdkDebugMode == -1)
            sdkDebugMode = int.TryParse(BuiltIn.Text("sdkDebugMode"), NumberStyles.Integer, CultureInfo.InvariantCulture, out int mode) ? mode : 0;
        return sdkDebugMode;
    }

    public static string GetAssetVersion() => ResLoader.LoadText("AssetVersion_txt")?.text ?? "";

    // ---- the content server

    public static string GetCDN()
    {
        if (mCDNList.Count == 0) LoadCDNList();
        return mCDN ?? "";
    }

    public static void SetCDN(string cdn) => mCDN = cdn;

    /// The first address is the current one, unless a preference replaces it.
    public static List<string> LoadCDNList()
    {
        mCDNList.Clear();
        if (BuiltIn.Text("cdn") is { } text) mCDNList.AddRange(text.Split('|').Select(address => address.Trim()));
        if (mCDNList.Count == 0) mCDNList.Add(DefaultServer);
        mCDN = mCDNList[0];
        Log.Info("[cdn]init cdn:" + mCDN);
        if (!App.IsDevelopment) return mCDNList;
        if (FilePrefs.FileHasKey(FilePrefs.OVERRIDE_CDN))
        {
            mCDN = FilePrefs.FildGetKeyString(FilePrefs.OVERRIDE_CDN);
            cdnOverrided = true;
            Log.Info("[cdn]override cdn:" + mCDN);
        }
        if (FilePrefs.FileHasKey(FilePrefs.HOTFIX_NAME))
        {
            hotfixTbName = HotfixName(FilePrefs.FildGetKeyString(FilePrefs.HOTFIX_NAME));
            Log.Info("[cdn]hotfix tb name:" + hotfixTbName);
        }
        return mCDNList;
    }

    public static string GetAssetUrl() => GetCDN() + "asset/";
    public static string GetMaintainTimeUrl() => GetCDN() + "maintaintime/global_maintain_time.txt";
    public static string GetDefaultApkPatchUrl() => $"{GetCDN()}{GetChannelName()}/dorv.apk";
    public static string GetPkgAssetUrl() => Folders.Shipped + "/LocalAssets/";

    // ---- file names there

    static string Build => $"{GetChannelName()}_{GetLocalVersion()}";
    static string Hotfix(string? name) => name is not null && IsHotfixName(name) ? "." + name : "";

    /// It comes from a downloaded list and goes into file names and addresses.
    internal static bool IsHotfixName(string name) => name != "" && name.All(c => char.IsAsciiLetterOrDigit(c) || c is '_' or '-' or '.') && !name.Contains("..", StringComparison.Ordinal);
    static string HotfixName(string name) => IsHotfixName(name) ? name : "";

    /// The version up to its last point.
    static string BigVersion(string version) => version[..Math.Max(0, version.LastIndexOf('.'))];

    public static string GetFileSystemNameRuntime() => $"{Build}_FileSystem.dorv{Hotfix(hotfixTbName)}";
    public static string GetFileSystemNameRuntime(ConfigClientSetting proxy) => $"{proxy.name}_{proxy.version}_FileSystem.dorv";
    public static string GetFileSystemNameMd5Runtime() => GetFileSystemNameMd5WithHotfixName(hotfixTbName);
    public static string GetFileSystemNameMd5WithHotfixName(string? hotfixName) => $"{Build}_FileSystemMd5.dorv{Hotfix(hotfixName)}";
    public static string GetFileSystemNameRuntimeForVideo() => $"{GetChannelName()}_{BigVersion(GetLocalVersion())}_FileSystemForVideo.dorv";
    public static string GetFileSystemNameRuntimeForVideo(ConfigClientSetting proxy) => $"{proxy.name}_{BigVersion(proxy.version)}_FileSystemForVideo.dorv";
    public static string GetCatalogFileName() => $"catalog_{GetChannelName()}_{GetLocalVersion()}.json";
    public static string GetApkPatchFileName() => $"{Build}.apk";
}
