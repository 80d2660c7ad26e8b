using System.Collections.Concurrent;
using System.Diagnostics;
using System.Text.Json.Nodes;

namespace Client;

public enum FileType : byte { Unknown, UI, Icon, Sound }

/// How a package file is stored. Des has no reader: such a package never opens.
public enum EscryptType { Null, Offset, Des, Xor }

/// LoadSuccess says that the file is at hand, not that it is open.
public enum EDwnloadStatus { Null, Loading, LoadSuccess, LoadFailed }

/// One package of the catalogue, and the handle through which it is downloaded, opened and closed.
/// A routine that yields the record waits until it and its dependencies are open.
public sealed class AssetBundleFileInfo : IWait
{
    const string CacheFolder = "___Cache";

    public static int profilerAssetBundleLoadedCount;

    public int index;
    public string fileName = "";
    public int size;
    public string md5 = "";
    public FileType fileType;
    public List<int> depAssetIndexList = [];
    public EscryptType enscryptType;
    public int enscryptParameter;

    /// The name under which it is served and shipped.
    public string fileNameWithMd5 = "";
    public List<AssetBundleFileInfo> depList = [];

    public FileStream? stream;
    public Package? assetBundle;
    public WebRequest? webRequest;
    public int retryCount = 5;
    public EDwnloadStatus dwnloadStatus;
    public string? errorMsg;
    public bool marked;

    /// For scripts.
    public int dwnloadedSize, netFileSystemIndex, netFileSystemOffset;

    // ---- the catalogue's record

    public void Import(BinaryReader reader)
    {
        index = reader.ReadInt32();
        fileName = reader.ReadString();
        size = reader.ReadInt32();
        md5 = reader.ReadString();
        fileType = (FileType)reader.ReadByte();
        enscryptType = (EscryptType)reader.ReadInt32();
        enscryptParameter = reader.ReadInt32();
        for (int left = reader.ReadInt32(); left > 0; left--) depAssetIndexList.Add(reader.ReadInt32());
    }

    public void Export(BinaryWriter writer)
    {
        writer.Write(index);
        writer.Write(fileName);
        writer.Write(size);
        writer.Write(md5);
        writer.Write((byte)fileType);
        writer.Write((int)enscryptType);
        writer.Write(enscryptParameter);
        writer.Write(depAssetIndexList.Count);
        foreach (int position in depAssetIndexList) writer.Write(position);
    }

    public string GetFileNameWithMd5()
    {
        int dot = fileName.LastIndexOf('.');
        if (dot >= 0) return $"{fileName[..dot]}_md5_{md5}{fileName[dot..]}";
        Log.Error("GetFileNameWithMd5 is wrong:" + fileName);
        return "";
    }

    public string GetDepIndexListString() => string.Concat(depAssetIndexList.Select(position => position + ";"));

    public string ToJson(List<AssetBundleFileInfo> list)
    {
        static float Megabytes(long bytes) => bytes / 1048576f;
        var json = new JsonObject
        {
            ["index"] = index, ["fileName"] = fileName, ["size"] = Megabytes(size), ["md5"] = md5,
            ["fileType"] = (int)fileType, ["enscryptType"] = (int)enscryptType, ["enscryptParameter"] = enscryptParameter,
        };
        if (depAssetIndexList.Count > 0)
        {
            var known = depAssetIndexList.Where(position => position >= 0 && position < list.Count).ToList();
            json["depSize"] = known.Sum(position => Megabytes(list[position].size));
            json["depList"] = new JsonArray([.. known.Select(position =>
                new JsonObject { ["index"] = position, ["name"] = list[position].fileName, ["size"] = Megabytes(list[position].size) })]);
        }
        return json.ToJsonString();
    }

    public bool IsUI() => fileType == FileType.UI;
    public bool IsIcon() => fileType == FileType.Icon;
    public bool IsSound() => fileType == FileType.Sound;
    public bool IsScript() => fileName.Contains("script/bundles", StringComparison.Ordinal);
    public bool IsLua() => fileName.Contains("lua", StringComparison.Ordinal);
    public bool IsEnscrypted() => (uint)enscryptType > 1;

    /// The catalogue comes from outside, and both names become paths: neither may lead out of its folder.
    internal bool IsTrusted => IsMd5Text(md5) && !Path.IsPathRooted(fileName) && fileName.AsSpan().IndexOfAny("\\:\0") < 0
        && !fileName.Split('/').Contains("..") && fileName.Contains('.');

    /// Exactly 32 upper-case hexadecimal digits.
    internal static bool IsMd5Text(string text) => text.Length == 32 && text.All(char.IsAsciiHexDigitUpper);

    // ---- where the file is

    public static string GetDiskFileUrl(string md5) => $"{Folders.Persistent}/{CacheFolder}/{Name(md5)}";
    public static string GetDiskTempFileUrl(string md5) => $"{Folders.Persistent}/{CacheFolder}/tmp_{Name(md5)}";
    string ShippedUrl => OwnFiles.Path($"{Folders.Shipped}/LocalAssets/{fileNameWithMd5}");

    /// Scripts may write to a record at any time, so what names a file is looked at each time that it does.
    static string Name(string md5) => md5.AsSpan().IndexOfAny("/\\:") < 0 ? md5 : throw new UnauthorizedAccessException($"'{md5}' names no file of the cache");

    /// Where it can't be made, whoever writes there says so.
    public static void MakeSureCacheDir()
    {
        try
        {
            Directory.CreateDirectory($"{Folders.Persistent}/{CacheFolder}");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { }
    }

    /// Under its name only when it is whole: a crash in mid-write leaves nothing that would be used later.
    [NotForScripts]
    public static bool WriteSync(string md5, int offset, int size, byte[] bytes)
    {
        string path = GetDiskFileUrl(md5);
        try
        {
            MakeSureCacheDir();
            using (var file = File.Create(GetDiskTempFileUrl(md5)))
            {
                file.Write(bytes, offset, size);
                file.Flush(flushToDisk: true);          // else a power cut may leave the name without the bytes
            }
            File.Move(GetDiskTempFileUrl(md5), path, overwrite: true);
            return true;
        }
        catch (Exception)
        {
            Log.Error("[AssetBundleFileInfo]File write to disk failed:" + path);
            return false;
        }
    }

    public bool IsABExistInDisk() => IsTrusted && File.Exists(GetDiskFileUrl(md5));
    public bool IsABNotInDisk() => !IsABExistInDisk();
    public bool IsABExistInPkg() => IsTrusted && AssetBundleCatalogMgr.Get()?.localFileList.Contains(fileNameWithMd5) == true;

    /// Enciphered packages open from the cache, unless the disk had no room for them there.
    bool IsUsableInPkg => (!IsEnscrypted() || hasNoRoomInCache) && IsABExistInPkg();
    bool hasNoRoomInCache;

    /// Copies the shipped file into the cache. False when it is missing or damaged.
    internal bool CopyToDisk()
    {
        AssetBundleCatalogMgr.CopyFromStreamingAssetToDisk(ShippedUrl, md5);
        hasNoRoomInCache = IsABNotInDisk() && Util.GetFileMd5FromStream(ShippedUrl) == md5;
        return hasNoRoomInCache || IsABExistInDisk();
    }

    public bool IsAssetNeedDwnload() => !IsABExistInDisk() && !IsUsableInPkg;

    public void InitDwnloadStatus()
    {
        if (!IsAssetNeedDwnload()) dwnloadStatus = EDwnloadStatus.LoadSuccess;
    }

    // ---- opening

    /// The open package; none while a download runs.
    public Package? LoadAssetBundle()
    {
        isForCache = false;                     // now somebody wants it
        DwnloadUpdate();                        // nobody may have looked since a download ended
        if (assetBundle is not null) return assetBundle;
        if (IsAtHandAndWhole())
        {
            if (IsABExistInDisk() && (LoadAssetBundleFromFile(GetDiskFileUrl(md5)) || IsABExistInDisk())) return assetBundle;
            if (IsUsableInPkg && (LoadAssetBundleFromFile(ShippedUrl) || IsUsableInPkg)) return assetBundle;
        }
        DwnloadStart();
        // A shipped copy has taken the place of a damaged one.
        if (dwnloadStatus == EDwnloadStatus.LoadSuccess && assetBundle is null) LoadAssetBundleFromFile(IsABExistInDisk() ? GetDiskFileUrl(md5) : ShippedUrl);
        return assetBundle;
    }

    /// Copies in the cache that have been read through, by their MD5: once a run is enough.
    static readonly ConcurrentDictionary<string, bool> whole = [];

    [ResetStatics]
    static void Forget() => whole.Clear();

    /// A copy in the cache that isn't what the catalogue promises goes: scripts can write there, too. If that package was shipped, the
    /// shipped one takes its place.
    internal bool IsAtHandAndWhole()
    {
        if (assetBundle is null && IsABExistInDisk() && !whole.ContainsKey(md5))
        {
            ForgetIfDamaged(GetDiskFileUrl(md5));
            if (IsABNotInDisk() && IsEnscrypted() && IsABExistInPkg()) CopyToDisk();
            if (IsABExistInDisk()) whole[md5] = true;
        }
        return !IsAssetNeedDwnload();
    }

    bool LoadAssetBundleFromFile(string localUrl)
    {
        if (assetBundle is not null) return true;
        profilerAssetBundleLoadedCount++;
        try
        {
            if (enscryptType is EscryptType.Null or EscryptType.Offset or EscryptType.Xor) assetBundle = Package.Open(stream ??= Read(localUrl), Start);
        }
        catch (Exception e)
        {
            Log.Error($"{e.Message}, {fileName}");
            CloseStream();
        }
        if (assetBundle is not null) return true;
        dwnloadStatus = EDwnloadStatus.LoadFailed;
        errorMsg = "[AssetBundleFileInfo]LoadFromFile failed:" + fileName;
        ForgetIfDamaged(localUrl);
        return false;
    }

    /// Where in its file the package begins.
    long Start => enscryptType == EscryptType.Offset ? enscryptParameter : 0;

    FileStream Read(string localUrl) => enscryptType == EscryptType.Xor
        ? new AssetBundleEncryptStream((byte)enscryptParameter, localUrl, FileMode.Open, FileAccess.Read, FileShare.Read | FileShare.Delete, 4096, false)
        : new FileStream(localUrl, FileMode.Open, FileAccess.Read, FileShare.Read | FileShare.Delete, bufferSize: 0);

    /// A large package is read through on another thread before it is opened.
    Task CheckAhead()
    {
        if (assetBundle is not null || size < 1 << 20) return Task.CompletedTask;
        string? url = IsABExistInDisk() ? GetDiskFileUrl(md5) : IsUsableInPkg ? ShippedUrl : null;
        return url is null ? Task.CompletedTask : Task.Run(() =>
        {
            try
            {
                Package.CheckAhead(Read(url), Start);
                if (Util.GetFileMd5FromStream(url) == md5) whole[md5] = true;
            }
            catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException or ArgumentException) { }    // opening it tells
        });
    }

    /// A file that isn't what the catalogue promises is no use: without it the package is fetched anew.
    void ForgetIfDamaged(string localUrl)
    {
        if (Util.GetFileMd5FromStream(localUrl) == md5) return;
        if (localUrl == ShippedUrl) AssetBundleCatalogMgr.Get()?.localFileList.Remove(fileNameWithMd5);
        else TryDelete(localUrl);
    }

    static void TryDelete(string path)
    {
        try
        {
            File.Delete(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error(e.Message);
        }
    }

    void CloseStream()
    {
        stream?.Dispose();
        stream = null;
    }

    public void LoadAllDependencies()
    {
        LoadAssetBundle();
        foreach (var dependency in depList) dependency.LoadAssetBundle();
    }

    /// Closes the package with every object loaded from it.
    public void Unload()
    {
        assetBundle?.Dispose();
        assetBundle = null;
        DropRequest();
        CloseStream();
    }

    bool isForCache;

    /// Closes the package; a download goes on, but only into the cache. False when there is none.
    internal bool LeaveToCache()
    {
        isForCache = webRequest is not null;
        assetBundle?.Dispose();
        assetBundle = null;
        CloseStream();
        return isForCache;
    }

    // ---- downloading

    /// For later: it stays closed until somebody wants it.
    internal void FetchAhead()
    {
        bool isWanted = webRequest is not null;
        DwnloadStart();
        isForCache |= !isWanted;
    }

    public WebRequest? DwnloadStart()
    {
        if (!IsTrusted)
        {
            Fail($"[AssetBundleFileInfo]the catalogue's record {index} has no sound name: {fileName}, {md5}");
            retryCount = 0;
            return null;
        }
        if (!IsAssetNeedDwnload())
        {
            dwnloadStatus = EDwnloadStatus.LoadSuccess;
            return null;
        }
        if (assetBundle is not null) return null;
        if (webRequest is not null) return webRequest;
        if (IsABExistInPkg())
        {
            if (CopyToDisk())
            {
                dwnloadStatus = EDwnloadStatus.LoadSuccess;
                return null;
            }
            AssetBundleCatalogMgr.Get()?.localFileList.Remove(fileNameWithMd5);
        }
        MakeSureCacheDir();
        webRequest = WebRequest.GetToFile(AppSetting.GetAssetUrl() + GetFileNameWithMd5(), GetDiskTempFileUrl(md5), most: size);
        dwnloadStatus = EDwnloadStatus.Loading;
        errorMsg = null;
        return webRequest;
    }

    Task<string>? checking;
    internal bool IsBeingChecked => checking is not null;

    /// Takes a finished download into the cache, once its MD5 is right; that is reckoned on another thread.
    public void DwnloadUpdate()
    {
        if (dwnloadStatus == EDwnloadStatus.LoadSuccess || assetBundle is not null || webRequest is not { IsDone: true } request) return;
        string temp = GetDiskTempFileUrl(md5);
        if (!request.Succeeded) Fail($"[AssetBundleFileInfo]dwnload failed:{request.Address}, size={size}, {request.Error}");
        else if (!File.Exists(temp)) Fail("[AssetBundleFileInfo]dwnload failed file not exist:" + request.Address);
        else
            try
            {
                checking ??= Task.Run(() => Util.GetFileMd5FromStream(temp));
                if (!checking.IsCompleted) return;
                string received = checking.Result;
                if (received == md5)
                {
                    File.Move(temp, GetDiskFileUrl(md5), overwrite: true);
                    dwnloadStatus = EDwnloadStatus.LoadSuccess;
                    if (!isForCache) LoadAssetBundleFromFile(GetDiskFileUrl(md5));
                }
                else
                {
                    Fail($"[AssetBundleFileInfo]dwnload file failed MD5 not equal:net{received}, espect={md5}");
                    File.Delete(temp);
                }
            }
            catch (Exception e)
            {
                Fail($"[AssetBundleFileInfo]dwnload move temp file failed :{request.Address}, size={size}, error={e}");
            }
        (webRequest, checking) = (null, null);
    }

    void Fail(string why)
    {
        dwnloadStatus = EDwnloadStatus.LoadFailed;
        errorMsg = why;
        Log.Error(why);
    }

    void DropRequest()
    {
        webRequest?.Abort();
        (webRequest, checking) = (null, null);
    }

    public void CancelLoading()
    {
        if (dwnloadStatus != EDwnloadStatus.Loading) return;
        DropRequest();
        dwnloadStatus = EDwnloadStatus.LoadFailed;
        errorMsg = null;
    }

    public void Retry()
    {
        if (dwnloadStatus != EDwnloadStatus.LoadFailed || retryCount <= 0) return;
        retryCount--;
        Log.Error($"retry start: leftCount={retryCount}, {fileName}");
        DwnloadStart();
    }

    public long GetLoadedSize() => webRequest?.ReceivedBytes ?? (dwnloadStatus == EDwnloadStatus.LoadSuccess || assetBundle is not null ? size : 0);

    // ---- with its dependencies

    IEnumerable<AssetBundleFileInfo> All => depList.Prepend(this);

    /// How many of them have failed.
    public int UpdateAllDependencies()
    {
        int failed = 0;
        DwnloadUpdate();
        if (dwnloadStatus == EDwnloadStatus.LoadFailed) failed++;
        foreach (var dependency in depList)
        {
            dependency.DwnloadUpdate();
            if (dependency.dwnloadStatus == EDwnloadStatus.LoadFailed) failed++;
        }
        return failed;
    }

    /// A download runs, of the package or of what it needs.
    internal bool IsFetching => All.Any(info => info.webRequest is not null);

    public bool IsAllDependenciesLoaded() => All.All(info => info.assetBundle is not null);
    public bool IsAnyABLoadFailed() => All.Any(info => info is { dwnloadStatus: EDwnloadStatus.LoadFailed, retryCount: <= 0 });

    public void RetryFailedDependencies()
    {
        foreach (var info in All) info.Retry();
    }

    public float percent
    {
        get
        {
            double all = All.Sum(info => (long)info.size);
            return all > 0 ? (float)(All.Sum(info => info.webRequest?.ReceivedBytes ?? info.size) / all) : 0;
        }
    }

    /// Opens the package and its dependencies before it returns if they are at hand, or come within a moment. Else they
    /// arrive in the background, for whoever asks again: no frame waits for a network.
    public Package? LoadSync()
    {
        if (IsAllDependenciesLoaded()) return assetBundle;
        LoadAllDependencies();
        while (!IsAllDependenciesLoaded())
        {
            bool failed = UpdateAllDependencies() > 0;
            if (IsAllDependenciesLoaded() || IsAnyABLoadFailed()) break;
            if (failed) RetryFailedDependencies();
            if (AssetBundleCatalogMgr.Get()?.IsFollowed(this) == true) break;         // it has been waited for once
            if (!World.Current.Part<SyncWait>().GoesOn())
            {
                Log.Warn($"{fileName} is not at hand and comes in the background");
                AssetBundleCatalogMgr.Get()?.FollowUp(this);
                break;
            }
            Thread.Sleep(1);
        }
        return assetBundle;
    }

    /// What all synchronous loads of one frame may wait together.
    sealed class SyncWait
    {
        double frame = -1;
        long start;

        public bool GoesOn()
        {
            if (frame != Time.Frame) (frame, start) = (Time.Frame, Environment.TickCount64);
            return Environment.TickCount64 - start < AppSetting.abDownloadWaitTimeForSync * 1000;
        }
    }

    /// The same over frames, with retries.
    public async Task<Package?> LoadAsync()
    {
        if (IsAllDependenciesLoaded()) return assetBundle;
        await Task.WhenAll(All.Select(info => info.CheckAhead()));
        LoadAllDependencies();
        double start = Time.Real;
        while (!IsAllDependenciesLoaded() && Time.Real - start <= AppSetting.abDownloadWaitTimeForAsync)
        {
            bool failed = UpdateAllDependencies() > 0;
            if (failed) RetryFailedDependencies();
            else if (IsAllDependenciesLoaded()) break;
            await Task.Yield();
            if (failed && IsAnyABLoadFailed()) break;
        }
        return assetBundle;
    }

    /// Retries what fails, and ends when something can't be had.
    bool IWait.KeepWaiting
    {
        get
        {
            bool failed = UpdateAllDependencies() > 0;
            if (IsAllDependenciesLoaded() || IsAnyABLoadFailed()) return false;
            if (failed) RetryFailedDependencies();
            foreach (var info in All)
                if (info is { dwnloadStatus: EDwnloadStatus.LoadSuccess, assetBundle: null }) info.LoadAssetBundle();
            return !IsAllDependenciesLoaded();
        }
    }
}

/// A file whose bytes are each XORed with one key byte, deciphered while it is read.
[NotForScripts]
public sealed class AssetBundleEncryptStream : FileStream
{
    public readonly byte key;

    public AssetBundleEncryptStream(byte key, string path, FileMode mode) : base(path, mode) => this.key = key;

    public AssetBundleEncryptStream(byte key, string path, FileMode mode, FileAccess access, FileShare share, int bufferSize, bool useAsync)
        : base(path, mode, access, share, bufferSize, useAsync) => this.key = key;

    public override int Read(byte[] array, int offset, int count)
    {
        int read = base.Read(array, offset, count);
        Apply(array.AsSpan(offset, read));
        return read;
    }

    public override void Write(byte[] array, int offset, int count)
    {
        var copy = array.AsSpan(offset, count).ToArray();
        Apply(copy);
        base.Write(copy, 0, copy.Length);
    }

    void Apply(Span<byte> bytes)
    {
        var keys = new System.Numerics.Vector<byte>(key);
        int width = System.Numerics.Vector<byte>.Count, i = 0;
        for (; i + width <= bytes.Length; i += width)
            (new System.Numerics.Vector<byte>(bytes[i..]) ^ keys).CopyTo(bytes[i..]);
        for (; i < bytes.Length; i++) bytes[i] ^= key;
    }
}
