using System.Text;

namespace Client;

/// Where an asset lies: the key "Login_prefab" means the prefab "Login" of a package.
public sealed class BundleAssetInfo
{
    public string key = "", name = "", ext = "", bundleName = "";

    public void ReadBinary(BinaryReader reader)
    {
        key = reader.ReadString();
        name = reader.ReadString();
        ext = reader.ReadString();
        bundleName = reader.ReadString();
    }

    public void WriteBinary(BinaryWriter writer)
    {
        writer.Write(key);
        writer.Write(name);
        writer.Write(ext);
        writer.Write(bundleName);
    }

    public void RemoveRootDir() => bundleName = bundleName[(bundleName.IndexOf('/') + 1)..];
    public void RemoveAtFlag() => bundleName = bundleName.Replace("@", "");
}

/// The key map, and the lists that are loaded ahead, sorted out by the packages' paths.
public sealed class BundleAssets
{
    public readonly Dictionary<string, BundleAssetInfo> mAssetsDic = new(StringComparer.Ordinal);
    public readonly List<string> loadingRelAssetList = [], gameWindowRelAssetList = [], lobbyWindowRelAssetList = [],
        commonWindowRelAssetList = [], additionalAudioController = [];

    /// One "key|name|ext|bundleName" a line; lines of another form are skipped.
    public void Load(TextAsset? asset)
    {
        if (asset == null) return;
        foreach (string line in asset.text.Split('\n'))
            if (line.Trim().Split('|') is [var key, var name, var ext, var bundleName]) AddKey(key, name, ext, bundleName);
    }

    /// A count, then four texts a record. What was read before a fault stays.
    public void LoadBinary(TextAsset? asset)
    {
        if (asset == null) return;
        try
        {
            using var reader = new BinaryReader(new MemoryStream(asset.bytes), Encoding.UTF8);
            for (int left = reader.ReadInt32(); left > 0; left--)
            {
                var info = new BundleAssetInfo();
                info.ReadBinary(reader);
                AddKey(info);
            }
        }
        catch (Exception e) when (e is IOException or FormatException or ArgumentException)
        {
            Log.Error(e.Message);
        }
    }

    public void AddKey(string key, string name, string ext, string bundleName) =>
        AddKey(new BundleAssetInfo { key = key, name = name, ext = ext, bundleName = bundleName });

    public void AddKey(BundleAssetInfo info)
    {
        mAssetsDic[info.key] = info;
        if (info.bundleName.Contains("loading/bundles", StringComparison.Ordinal)) loadingRelAssetList.Add(info.key);
        else if (info.ext == "prefab" && WindowListOf(info.bundleName) is { } windows) windows.Add(info.key);
        if (info.key.Contains("audiocontroller_additional", StringComparison.Ordinal)) additionalAudioController.Add(info.key);
    }

    List<string>? WindowListOf(string bundleName) =>
        bundleName.Contains("main/bundles/window", StringComparison.Ordinal) ? gameWindowRelAssetList
        : bundleName.Contains("lobby/bundles/window", StringComparison.Ordinal) ? lobbyWindowRelAssetList
        : bundleName.Contains("common/bundles/window", StringComparison.Ordinal) ? commonWindowRelAssetList : null;

    public BundleAssetInfo? GetStreamName(string? key) => string.IsNullOrEmpty(key) ? null : mAssetsDic.GetValueOrDefault(key);
    public List<string> GetLoadingRelAssetList() => loadingRelAssetList;

    public void RemoveRootDir()
    {
        foreach (var info in mAssetsDic.Values) info.RemoveRootDir();
    }

    public void RemoveAtFlag()
    {
        foreach (var info in mAssetsDic.Values) info.RemoveAtFlag();
    }
}
