namespace Client;

/// The catalogue of all packages, and the packages that are open. Its parts: the format (here), how the catalogue is
/// fetched at start (.Fetch), which packages are open and why (.Packages), what is loaded ahead (.Background).
public sealed partial class AssetBundleCatalogMgr : GlobalSingletonObject<AssetBundleCatalogMgr>
{
    public const int CATALOG_VERSION = 202210;

    /// In the catalogue's order, which dependencies refer to.
    public readonly List<AssetBundleFileInfo> mInfoList = [];
    public readonly Dictionary<string, AssetBundleFileInfo> mInfoDic = new(StringComparer.Ordinal);

    public Dictionary<string, AssetBundleFileInfo> infoList => mInfoDic;

    public override void RegisterInstance()
    {
        base.RegisterInstance();
        Load();
    }

    public override void UnregisterInstance()
    {
        base.UnregisterInstance();
        UnloadAllAssetBundle();
    }

    public override void OnFrame() => TickDownloads();

    /// Deciphers in place, then adds the records. A catalogue that is cut off or of another kind adds none.
    public static void LoadCatalog(byte[]? bytes, List<AssetBundleFileInfo>? list, Dictionary<string, AssetBundleFileInfo>? dic)
    {
        if (bytes is null) return;
        DecryptFile(ref bytes);
        try
        {
            using var reader = new BinaryReader(new MemoryStream(bytes));
            int version = reader.ReadInt32();
            if (version != CATALOG_VERSION)
            {
                Log.Error($"[error] catalog version failed:version={version}, expect version={CATALOG_VERSION}");
                return;
            }
            var records = new List<AssetBundleFileInfo>();
            for (int left = reader.ReadInt32(); left > 0; left--)
            {
                var info = new AssetBundleFileInfo();
                info.Import(reader);
                records.Add(info);
            }
            foreach (var info in records)
            {
                info.fileNameWithMd5 = info.GetFileNameWithMd5();
                list?.Add(info);
                if (dic is not null) dic[info.fileName] = info;
            }
        }
        catch (Exception e) when (e is IOException or FormatException or ArgumentException)
        {
            Log.Error($"[error] the catalogue is damaged: {e.Message}");
        }
    }

    public static void LoadCatalogFromFile([OwnPath] string path, List<AssetBundleFileInfo> list)
    {
        PerformanceRecorder.Begin("catalog LoadCatalogFromFile");
        if (File.Exists(path)) LoadCatalog(SyncLoadFromDisk(path, ""), list, null);
        PerformanceRecorder.End();
    }

    public static void DecryptFile(ref byte[] bytes)
    {
        if (bytes is not { Length: > 0 }) Log.Error("[error]encrypt file failed, file size is null");
        else RC4Util.Decrypt(ref bytes);
    }

    /// For tools: enciphers a file where it lies.
    public static void EncryptFile([UserPath] string path)
    {
        try
        {
            var bytes = File.ReadAllBytes(path);
            if (bytes.Length == 0)
            {
                Log.Error("[error]encrypt file failed, file size is null");
                return;
            }
            RC4Util.Encrypt(ref bytes);
            File.WriteAllBytes(path, bytes);
        }
        catch (Exception e)
        {
            Log.Error(e.Message);
        }
    }

    public void LinkDepAsset()
    {
        foreach (var info in mInfoDic.Values)
            foreach (int position in info.depAssetIndexList)
                if (position >= 0 && position < mInfoList.Count) info.depList.Add(mInfoList[position]);
                else Log.Error($"{info.fileName} depends on the package {position}, which the catalogue doesn't have");
    }

    /// Names are in lower case; callers see to that.
    public AssetBundleFileInfo? FindInfo(string fileName)
    {
        if (mInfoDic.TryGetValue(fileName, out var info)) return info;
        Log.Warn($"AssetBundleInfoListMgr find failed:{fileName}, {(StreamMgr.CheckInstance() ? StreamMgr.Get()?.lastSpecialName : "")}");
        return null;
    }
}
