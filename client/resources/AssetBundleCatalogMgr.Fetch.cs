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

    /// A server that takes a request and then says nothing for so long (seconds) counts as unreachable.
    const double Patience = 10;

    public readonly HashSet<string> mLocalFileList = new(StringComparer.Ordinal);
    public HashSet<string> localFileList => mLocalFileList;
    public HashSet<string> GetLocalFileList() => mLocalFileList;

    bool mIsLoadingFinished;
    public bool isLoadingFinished => mIsLoadingFinished;

    /// Something that always answers, server or not.
    public static string ShippedFile => AppSetting.GetPkgAssetUrl() + "filelist.dorv";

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

    public IEnumerator LoadFileSystem()
    {
        mIsLoadingFinished = false;
        double start = Time.Real;
        try
        {
            byte[]? catalog = null;
            var answer = new Fetched();
            string md5Url = Md5Url;
            yield return CoFetch(md5Url, bytes => AssetBundleFileInfo.IsMd5Text(TextAsset.Decode(bytes)), answer);

            if (answer.Bytes is null)
            {
                if (ShippedMd5() is { Length: > 0 } shipped) catalog = ShippedCatalog(shipped);
            }
            else
            {
                string md5 = TextAsset.Decode(answer.Bytes);
                Log.Info("fsmd5url=" + md5Url);
                catalog = CachedCatalog(md5);
                if (catalog is null && ShippedMd5() == md5) catalog = Keep(md5, ShippedCatalog(md5));
                if (catalog is null)
                {
                    string url = CatalogUrl;
                    Log.Info("fsurl=" + url);
                    yield return CoFetch(url, bytes => Util.CalcFileMd5(bytes) == md5, answer);
                    catalog = Keep(md5, answer.Bytes);
                    if (catalog is null) Log.Error("LoadFileSystem failed");
                }
            }
            Take(catalog);
        }
        finally
        {
            Log.Info($"Load catalog use time:{(float)(Time.Real - start)}");
            mIsLoadingFinished = true;
        }
    }

    sealed class Fetched
    {
        public byte[]? Bytes;
    }

    /// One try and five more, a moment apart. What isn't what was asked for counts as no answer.
    static IEnumerator CoFetch(string url, Func<byte[], bool> isSound, Fetched into)
    {
        into.Bytes = null;
        for (int left = Tries; left >= 0; left--)
        {
            using var request = WebRequest.Get(url + Util.TimeStamp());
            yield return new Answer(request);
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

    void Take(byte[]? catalog)
    {
        PerformanceRecorder.Begin("catalog load");
        try
        {
            if (catalog is null)
            {
                Log.Error("catalog file not found");
                return;
            }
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
            if (info.IsEnscrypted() && info.IsABNotInDisk() && info.IsTrusted && !info.CopyToDisk())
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
            using var request = WebRequest.Get(url);
            request.Finished.Wait();
            return request.Succeeded ? request.Bytes : throw new IOException(request.Error);
        }
    }

    public static string SyncHttpText([OwnPath] string url, string? md5) => SyncHttp(url, md5) is { } bytes ? TextAsset.Decode(bytes) : "";

    public static string? SyncHttpText([OwnPath] string url, string? md5, int tryMaxCount)
    {
        for (int i = 0; i < tryMaxCount; i++)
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

    public static bool IsNetConnected()
    {
        try
        {
            return SyncHttpText(Md5Url + Util.TimeStamp(), "") != "";
        }
        catch (Exception e)
        {
            Log.Exception(e);
            return false;
        }
    }

    /// Waits for a request while it makes progress, and gives it up when nothing has come for a while.
    sealed class Answer(WebRequest request) : IWait
    {
        readonly Stopwatch silence = Stopwatch.StartNew();
        long received;

        public bool KeepWaiting
        {
            get
            {
                if (request.IsDone) return false;
                if (request.ReceivedBytes != received)
                {
                    received = request.ReceivedBytes;
                    silence.Restart();
                }
                else if (silence.Elapsed.TotalSeconds > Patience) request.Abort();
                return true;
            }
        }
    }
}
