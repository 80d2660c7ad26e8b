using System.Collections;
using System.Diagnostics;
using System.Text;

namespace Client;

/// Kept for scripts.
public sealed class FileSystemInfo
{
    public string fileName = "";
    public int size;
    public string md5 = "";
}

// The catalogue comes from the disk cache, from the copy shipped with the client, or from the content server.
public sealed partial class AssetBundleCatalogMgr
{
    const int Tries = 5, PauseBetweenTries = 100;

    /// Seconds that a player who has all he needs waits for something newer.
    const double Patience = 3;

    /// The catalogue that the last start went on with, by its MD5.
    const string LastCatalog = "QUMOLastCatalog";

    /// What was shipped then. A client that was updated since brings newer packages than the last start had.
    const string LastShipped = "QUMOLastShippedCatalog";

    public readonly HashSet<string> mLocalFileList = new(StringComparer.Ordinal);
    public HashSet<string> localFileList => mLocalFileList;
    public HashSet<string> GetLocalFileList() => mLocalFileList;

    bool mIsLoadingFinished;
    public bool isLoadingFinished => mIsLoadingFinished;

    static string Md5Url => AppSetting.GetAssetUrl() + AppSetting.GetFileSystemNameMd5Runtime();
    static string CatalogUrl => AppSetting.GetAssetUrl() + AppSetting.GetFileSystemNameRuntime();

    public void Load()
    {
        Log.Info("AssetBundleCatalogMgr LoadBegin");
        AssetBundleFileInfo.MakeSureCacheDir();
        DeleteUnfinished();
        LoadLocalFileList();
        Log.Info("AssetBundleCatalogMgr LoadEnd");
    }

    /// What a crash or a kill left of downloads in progress.
    static void DeleteUnfinished()
    {
        string folder = Path.GetDirectoryName(AssetBundleFileInfo.GetDiskTempFileUrl("x"))!;
        if (!Directory.Exists(folder)) return;
        foreach (string file in Directory.EnumerateFiles(folder, "tmp_*"))
            try
            {
                File.Delete(file);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Warn(e.Message);
            }
    }

    void LoadLocalFileList()
    {
        string text = SyncLoadFromStreamingAssetsText(AppSetting.GetPkgAssetUrl() + "filelist.dorv", "");
        if (text == "")
        {
            Log.Info("LoadPkgFileList failed");
            return;
        }
        foreach (string line in text.Split('\n')) mLocalFileList.Add(line.Trim());
    }

    // ---- the start

    /// Whether the login can begin: the catalogue is there, and the packages that it can't do without.
    public bool isReady => mInfoList.Count > 0 && First().All(info => info.IsAtHandAndWhole());

    /// First the server's catalogue, with its packages for the login. Where these don't come in time: what the last start had,
    /// or what is shipped. What was on its way still arrives, for the next start.
    public IEnumerator LoadFileSystem()
    {
        mIsLoadingFinished = false;
        double start = Time.Real;
        try
        {
            var own = OwnCatalog();
            var limit = new Limit(own is null ? double.PositiveInfinity : Time.Real + Patience);
            var answer = new Fetched();
            string md5Url = Md5Url;
            yield return CoFetch(md5Url, 64, bytes => AssetBundleFileInfo.IsMd5Text(TextAsset.Decode(bytes)), answer, limit);
            if (answer.Bytes is not null && TextAsset.Decode(answer.Bytes) is var md5 && md5 != own?.Md5)
            {
                Log.Info("fsmd5url=" + md5Url);
                var newer = CachedCatalog(md5);
                if (newer is null)
                {
                    string url = CatalogUrl;
                    Log.Info("fsurl=" + url);
                    yield return CoFetch(url, WebRequest.UsualMost, bytes => Util.CalcFileMd5(bytes) == md5, answer, limit);
                    newer = Keep(md5, answer.Bytes);
                    if (newer is null) Log.Error("LoadFileSystem failed");
                }
                if (newer is not null)
                {
                    Take(newer);
                    yield return CoFetchFirst(limit);
                    if (isReady)
                    {
                        Preferences.User.SetString(LastCatalog, md5);
                        Preferences.User.SetString(LastShipped, ShippedMd5());
                    }
                    else if (own is not null)
                    {
                        Log.Warn("what is new comes too slowly; this start goes on without it");
                        Take(own.Bytes);
                    }
                }
            }
            if (mInfoList.Count == 0) Log.Error("catalog file not found");
        }
        finally
        {
            Log.Info($"Load catalog use time:{(float)(Time.Real - start)}");
            mIsLoadingFinished = true;
        }
    }

    sealed record Catalog(string Md5, byte[] Bytes);

    /// One whose packages for the login are all here. It has been taken already.
    Catalog? OwnCatalog()
    {
        string last = Checked(Preferences.User.GetString(LastCatalog)), shipped = ShippedMd5();
        Catalog? Kept() => last != "" && CachedCatalog(last) is { } bytes && IsComplete(bytes) ? new(last, bytes) : null;
        Catalog? Shipped() => shipped != "" && ShippedCatalog(shipped) is { } bytes && IsComplete(bytes) ? new(shipped, bytes) : null;
        return shipped == Preferences.User.GetString(LastShipped) ? Kept() ?? Shipped() : Shipped() ?? Kept();
    }

    bool IsComplete(byte[] catalog)
    {
        Take([.. catalog]);
        return isReady;
    }

    /// What the login can't do without: named by the built-in text "first", with all that it needs.
    IEnumerable<AssetBundleFileInfo> First() =>
        (BuiltIn.Text("first") ?? "bundles").Split((char[])['\n', '\r', ' '], StringSplitOptions.RemoveEmptyEntries)
        .Select(name => mInfoDic.GetValueOrDefault(name + AssetBundleStream.EXT)).OfType<AssetBundleFileInfo>()
        .SelectMany(info => info.depList.Prepend(info)).Distinct();

    IEnumerator CoFetchFirst(Limit limit)
    {
        var missing = First().Where(info => !info.IsAtHandAndWhole()).ToList();
        foreach (var info in missing) info.DwnloadStart();
        while (!limit.IsOver && missing.Exists(Arrives)) yield return null;
    }

    /// Still on its way: looks after it, and tries again what failed.
    static bool Arrives(AssetBundleFileInfo info)
    {
        info.DwnloadUpdate();
        if (!info.IsAssetNeedDwnload()) return false;
        if (info.dwnloadStatus != EDwnloadStatus.LoadFailed) return true;
        if (info.retryCount <= 0) return false;
        info.Retry();
        return true;
    }

    sealed class Fetched
    {
        public byte[]? Bytes;
    }

    sealed class Limit(double end)
    {
        public bool IsOver => Time.Real > end;
        /// Who can go on without an answer doesn't ask again.
        public int Tries => double.IsPositiveInfinity(end) ? AssetBundleCatalogMgr.Tries : 0;
    }

    /// One try and five more, a moment apart. What isn't what was asked for counts as no answer.
    static IEnumerator CoFetch(string url, long most, Func<byte[], bool> isSound, Fetched into, Limit limit)
    {
        into.Bytes = null;
        for (int left = limit.Tries; left >= 0 && !limit.IsOver; left--)
        {
            using var request = WebRequest.Get(url + Util.TimeStamp(), most: most);
            while (!request.IsDone && !limit.IsOver) yield return null;
            if (request.Succeeded && isSound(request.Bytes))
            {
                into.Bytes = request.Bytes;
                yield break;
            }
            Log.Info($"SyncHttp error:{url},{request.Error ?? "not what was asked for"}");
            if (left > 0) yield return new WaitRealSeconds(PauseBetweenTries / 1000.0);
        }
    }

    /// A copy that isn't what its name says counts as absent.
    static byte[]? CachedCatalog(string md5)
    {
        string path = AssetBundleFileInfo.GetDiskFileUrl(md5);
        return File.Exists(path) ? SyncLoadFromDisk(path, md5) : null;
    }

    static byte[]? Keep(string md5, byte[]? catalog)
    {
        if (catalog is not null) AssetBundleFileInfo.WriteSync(md5, 0, catalog.Length, catalog);
        return catalog;
    }

    /// In place of the one before. What that one was fetching still goes into the cache.
    void Take(byte[] catalog)
    {
        foreach (var info in mInfoList)
            if (info.LeaveToCache()) mForNextStart.Add(info);
        mInfoList.Clear();
        mInfoDic.Clear();
        PerformanceRecorder.Begin("catalog load");
        try
        {
            PerformanceRecorder.Begin("catalog LoadCatalog");
            LoadCatalog(catalog, mInfoList, mInfoDic);
            PerformanceRecorder.End();
            PerformanceRecorder.Begin("catalog LinkDepAsset");
            LinkDepAsset();
            PerformanceRecorder.End();
            CopyEnscryptFileToDisk();
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
        finally
        {
            PerformanceRecorder.End();
        }
    }

    // ---- MD5 texts: they name files, so whatever else a server answers is no answer

    static string ShippedMd5() => Checked(SyncLoadFromStreamingAssetsText(AppSetting.GetPkgAssetUrl() + "FileSystemMd5.dorv", ""));
    static byte[]? ShippedCatalog(string md5) => SyncLoadFromStreamingAssets(AppSetting.GetPkgAssetUrl() + "FileSystem.dorv", md5);

    static string Checked(string text) => AssetBundleFileInfo.IsMd5Text(text) ? text : "";
    static string Md5TextOf(WebRequest request) => request.Succeeded ? Checked(request.Text) : "";

    // ---- enciphered packages open from the cache

    public void CopyEnscryptFileToDisk()
    {
        Log.Info($"CopyEnscryptFileToDisk begin:{(float)Time.Real}");
        foreach (var info in mInfoList)
            if (info.IsEnscrypted() && mLocalFileList.Contains(info.fileNameWithMd5) && info.IsABNotInDisk() && info.IsTrusted && !info.CopyToDisk())
                mLocalFileList.Remove(info.fileNameWithMd5);                // the server has it
        Log.Info($"CopyEnscryptFileToDisk end:{(float)Time.Real}");
    }

    public static void CopyFromStreamingAssetToDisk([OwnPath] string url, string md5)
    {
        try
        {
            if (File.Exists(AssetBundleFileInfo.GetDiskFileUrl(md5))) return;
            if (SyncLoadFromStreamingAssets(url, md5) is { } bytes && AssetBundleFileInfo.WriteSync(md5, 0, bytes.Length, bytes))
                Log.Info($"CopyFromStreamingAssetToDisk success:{url}, md5={md5}");
        }
        catch (Exception)
        {
            Log.Error("CopyFromStreamingAssetToDisk failed:" + url);
        }
    }

    // ---- blocking reads

    /// The body, or none; with an MD5 only the body that has it.
    public static byte[]? SyncHttp([OwnPath] string url, string? md5)
    {
        try
        {
            var bytes = OwnFiles.IsWeb(url) ? FromWeb(url) : OwnFiles.Read(url);
            if (string.IsNullOrEmpty(md5) || Util.CalcFileMd5(bytes) == md5) return bytes;
            Log.Error("SyncHttp md5 error:" + url);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"SyncHttp error:{url},{e.Message}");
        }
        return null;

        static byte[] FromWeb(string url)
        {
            using var request = WebRequest.Get(url, timeout: 1);        // the frame waits for it
            request.Finished.Wait();
            return request.Succeeded ? request.Bytes : throw new IOException(request.Error);
        }
    }

    public static string SyncHttpText([OwnPath] string url, string? md5) => SyncHttp(url, md5) is { } bytes ? TextAsset.Decode(bytes) : "";

    /// A few tries at most, whatever is asked for: the frame waits for them.
    public static string? SyncHttpText([OwnPath] string url, string? md5, int tryMaxCount)
    {
        for (int i = 0; i < Math.Min(tryMaxCount, Tries); i++)
        {
            if (SyncHttpText(url, md5) is { Length: > 0 } text) return text;
            Thread.Sleep(PauseBetweenTries);
        }
        return null;
    }

    public static byte[]? SyncLoadFromDisk([OwnPath] string url, string? md5)
    {
        try
        {
            var bytes = File.ReadAllBytes(url);
            if (string.IsNullOrEmpty(md5) || Util.CalcFileMd5(bytes) == md5)
            {
                Log.Info("SyncLoadFromDisk success:" + url);
                return bytes;
            }
            Log.Error("SyncHttp md5 error:" + url);
        }
        catch (Exception e)
        {
            Log.Error(e.Message);
        }
        return null;
    }

    public static string SyncLoadFromDiskText([OwnPath] string url, string? md5) => SyncLoadFromDisk(url, md5) is { } bytes ? Encoding.UTF8.GetString(bytes) : "";

    public static byte[]? SyncLoadFromStreamingAssets([OwnPath] string url, string? md5) => SyncHttp(url, md5);
    public static string SyncLoadFromStreamingAssetsText([OwnPath] string url, string? md5) => SyncHttpText(url, md5);

    public static bool IsNetConnected() => SyncHttpText(Md5Url + Util.TimeStamp(), "") != "";

    /// The same without holding up the frame.
    internal static async Task<bool> IsNetConnectedAsync()
    {
        using var request = WebRequest.Get(Md5Url + Util.TimeStamp(), most: 64);
        await request.Finished;
        return request.Succeeded;
    }
}
