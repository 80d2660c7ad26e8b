using System.Collections;

namespace Client;

/// A file of the game: a row of the list that the content server has.
public sealed class StandalonePkgInfo : ConfigRowAutoParse
{
    public enum EStatus { None, Loading, Success, Failed }

    public string localFilePath = "", md5 = "";
    public int size;

    // No columns, so they are not public.
    internal WebRequest? mWebReq;
    internal EStatus mStatus;

    public WebRequest? webReq => mWebReq;
    public EStatus status => mStatus;

    /// What the last step found wrong with it.
    internal Exception? fault;
    internal bool isInPlace;

    /// Lies ready to take its place.
    internal string copy = "";

    internal string CacheFile => AssetBundleFileInfo.GetDiskFileUrl(md5);
    internal string Packed => CacheFile + ".lzma";

    /// It names files of the cache.
    internal bool HasCacheFile => AssetBundleFileInfo.IsMd5Text(md5) && size >= 0;

    public override string ToString() => $"{localFilePath} {md5} {size}";
}

public sealed class StandalonePkgInfoList : TConfigList<StandalonePkgInfo>;

/// Brings an installation of the game up to date and starts it: names the game, fetches its list of files, then those that
/// are missing or different, and puts them into the folder. Every step is a routine; after each, ask `HasError`.
/// What it fetches it starts, so scripts don't reach it.
[NotForScripts]
public sealed partial class StandalonePkg : SingletonObject<StandalonePkg>
{
    const int Tries = 5, AtOnce = 10;

    /// Seconds that a name or a list may take.
    internal static double Patience = 30;
    [ResetStatics] static void Reset() => Patience = 30;

    public readonly StandalonePkgInfoList mPkgInfoList = new();
    public readonly List<StandalonePkgInfo> mUpdateInfoList = [];

    /// Ends in a separator.
    [NotAuthored] public string mDestPath = "", mGameName = "";
    public Slider? mSlider;
    public int mMaxDwnloadingCount = 30;

    public string? errorMsg { get; private set; }

    /// What the player can do about it, where that is known.
    internal string advice { get; private set; } = "";

    public ulong networkSpeed { get; private set; }

    readonly List<StandalonePkgInfo> running = [], failed = [];
    string reply = "";
    StagingFolder? staging;

    public void SetProperty(string destPath, string gameName, Slider? slider) => (mDestPath, mGameName, mSlider) = (destPath, gameName, slider);

    public bool HasError() => !string.IsNullOrEmpty(errorMsg);

    void Fail(string message, Exception? cause = null)
    {
        errorMsg = message;
        if (cause is not null && InstalledFiles.AdviceFor(cause) is { Length: > 0 } known) advice = known;
    }

    /// To try again from the first step.
    internal void ForgetError() => (errorMsg, advice) = (null, "");

    Routine? Step(Func<IEnumerator> step) => HasError() ? null : StartRoutine(step());

    public Routine? LoadGameName() => StartRoutine(CoLoadGameName());
    public Routine? Load() => Step(CoLoad);
    public Routine? CheckUpdate() => Step(CoCheckUpdate);
    public Routine? Dwnload() => Step(CoDwnload);
    public Routine? DecompressFiles() => Step(CoDecompressFiles);
    public Routine? RestoreGame(bool deleteCache) => Step(CoRestoreGame);
    public Routine? UpdateNetworkSpeed() => StartRoutine(CoUpdateNetworkSpeed());

    // ---- the game and its files

    /// A build knows the game for its own system; else the channel has one for all.
    IEnumerator CoLoadGameName()
    {
        string file = AppSetting.GetChannelName() + ".gamename", builtIn = Path.Combine(Folders.Shipped, file);
        reply = File.Exists(builtIn) ? File.ReadAllText(builtIn) : "";
        if (reply == "")
        {
            string address = AppSetting.GetAssetUrl() + file + Util.TimeStamp();
            Log.Info("setting=" + address);
            yield return CoFetchText(address);
        }
        if (reply != "") mGameName = reply;
        else Fail("游戏配置更新失败，请检查网络，并重启游戏");
    }

    IEnumerator CoLoad()
    {
        CreateCacheDir();
        string address = AppSetting.GetAssetUrl() + mGameName + ".dorv" + Util.TimeStamp();
        Log.Info("fsurl=" + address);
        yield return CoFetchText(address);
        if (reply != "") mPkgInfoList.LoadContent("dorv", reply);
        // Networks that want a login first answer everything with a page of their own.
        if (reply == "" || !mPkgInfoList.values.Exists(row => row.HasCacheFile)
            || InstalledFiles.Collide(mDestPath, mPkgInfoList.values.Select(PlaceOf).OfType<string>())) Fail("文件列表更新失败，请检查网络，并重启游戏");
    }

    /// Into `reply`; "" when it never came.
    IEnumerator CoFetchText(string address)
    {
        reply = "";
        for (int i = 0; i < Tries; i++)
        {
            using var request = WebRequest.Get(address, Patience);
            yield return request.Finished;
            if (request.Succeeded)
            {
                reply = request.Text;
                yield break;
            }
            yield return new WaitSeconds(1);
        }
    }

    IEnumerator CoCheckUpdate()
    {
        mUpdateInfoList.Clear();
        try { staging ??= new StagingFolder(mDestPath); }
        catch (InstalledFiles.OccupiedException e)
        {
            Fail(NotInstalled, e);
            yield break;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { }          // what is there can be started all the same
        yield return CoInTurn(mPkgInfoList.values, row => row.isInPlace = PlaceOf(row) is { } place && !InstalledFiles.IsLink(place) && Util.GetFileMd5FromStream(place) == row.md5);
        mUpdateInfoList.AddRange(mPkgInfoList.values.Where(row => !row.isInPlace));
    }

    /// The first row alone, then ten at a time: they are worked on beside the game, whose frames show how far it is.
    IEnumerator CoInTurn(IReadOnlyList<StandalonePkgInfo> rows, Action<StandalonePkgInfo> work)
    {
        for (int next = 0; next < rows.Count;)
        {
            int end = Math.Min(next == 0 ? 1 : next + AtOnce, rows.Count), from = next;
            yield return Task.Run(() => Parallel.For(from, end, i => Try(rows[i], work)));
            SetSlider(end, rows.Count);
            yield return WaitEndOfFrame.Instance;
            next = end;
        }
    }

    static void Try(StandalonePkgInfo row, Action<StandalonePkgInfo> work)
    {
        row.fault = null;
        try { work(row); }
        catch (Exception e) { row.fault = e; }
    }

    /// Where it belongs; none for a path that leaves the folder.
    string? PlaceOf(StandalonePkgInfo row) => InstalledFiles.PlaceIn(mDestPath, row.localFilePath);

    /// One row that leads elsewhere must not stop the others: the installation refuses it in the end.
    bool CanBeInstalled(StandalonePkgInfo row) => row.HasCacheFile && PlaceOf(row) is not null;

    /// What lies at several places is fetched once.
    List<StandalonePkgInfo> ToFetch() => [.. mUpdateInfoList.Where(CanBeInstalled).DistinctBy(row => row.md5)];

    // ---- downloads

    IEnumerator CoDwnload()
    {
        var pending = new Queue<StandalonePkgInfo>(ToFetch());
        running.Clear();
        failed.Clear();
        while (pending.Count > 0 || running.Count > 0)
        {
            if (pending.Count > 0 && running.Count < mMaxDwnloadingCount)
            {
                var row = pending.Dequeue();
                running.Add(row);
                StartRoutine(CoDwnloadFile(row));
            }
            yield return WaitEndOfFrame.Instance;
            SetSlider(percent, 1);
        }
        if (failed.Count == 0) yield break;
        Log.Error("有些文件更新失败");
        foreach (var row in failed) Log.Error("file dwnload failed:" + row);
        Fail("游戏文件更新失败，请检查网络，并重启游戏", failed.Find(row => row.fault is not null)?.fault);
    }

    IEnumerator CoDwnloadFile(StandalonePkgInfo row)
    {
        Log.Info("DwnloadStart:" + row.localFilePath);
        row.mStatus = StandalonePkgInfo.EStatus.Loading;
        bool success = false;
        yield return Task.Run(() => Try(row, known => success = IsCached(known)));
        for (int i = 0; i < Tries && !success; i++)
        {
            using var request = row.mWebReq = WebRequest.GetToFile($"{AppSetting.GetAssetUrl()}{row.md5}.lzma", row.Packed, MostPacked(row.size));
            yield return request.Finished;
            success = request.Succeeded;
            row.fault = request.Fault;
            if (success) Log.Info("DwnloadSuccess:" + row.localFilePath);
            else yield return new WaitSeconds(1);
        }
        running.Remove(row);
        if (!success) failed.Add(row);
        foreach (var same in mUpdateInfoList.Where(other => other.md5 == row.md5))
            same.mStatus = success ? StandalonePkgInfo.EStatus.Success : StandalonePkgInfo.EStatus.Failed;
        row.mWebReq = null;
    }

    /// What an earlier run has fetched. A damaged file is no file.
    static bool IsCached(StandalonePkgInfo row)
    {
        if (Util.GetFileMd5FromStream(row.CacheFile) == row.md5 || File.Exists(row.Packed)) return true;
        File.Delete(row.CacheFile);
        return false;
    }

    /// What can't be packed grows a little.
    static long MostPacked(int size) => size + size / 16 + 1024;

    IEnumerator CoDecompressFiles()
    {
        var rows = ToFetch();
        yield return CoInTurn(rows, Unpack);
        var wrong = rows.FindAll(row => row.fault is not null);
        foreach (var row in wrong) Log.Error($"{row}: {row.fault!.Message}");
        if (wrong.Count > 0) Fail("文件解压失败，请检查网络，并重启游戏", wrong[0].fault);
    }

    /// Only what is whole and right gets its name in the cache.
    static void Unpack(StandalonePkgInfo row)
    {
        if (!File.Exists(row.Packed)) return;
        string unpacked = AssetBundleFileInfo.GetDiskTempFileUrl(row.md5);
        try
        {
            Unpack(File.OpenRead(row.Packed), unpacked, row.size);
            if (Util.GetFileMd5FromStream(unpacked) != row.md5) throw new InvalidDataException("not the file that was listed");
            File.Move(unpacked, row.CacheFile, overwrite: true);
        }
        finally
        {
            File.Delete(unpacked);
            File.Delete(row.Packed);
        }
    }

    // ---- installation

    const string NotInstalled = "游戏安装失败，请重启游戏";

    /// All files are copied into the folder before the first one takes its place: whatever goes wrong until then, the game there
    /// stays whole.
    IEnumerator CoRestoreGame()
    {
        var rows = mUpdateInfoList.FindAll(CanBeInstalled);
        foreach (var row in mUpdateInfoList.Except(rows)) Refuse(row, new InvalidDataException("it belongs nowhere in this folder"));
        if (rows.Count == 0) yield break;

        Try(rows[0], _ => staging ??= new StagingFolder(mDestPath));
        if (AllWell()) yield return CoInTurn(rows, row => row.copy = staging!.Lay(row.CacheFile));
        if (AllWell()) yield return CoInTurn(rows, row =>
        {
            InstalledFiles.CheckWay(mDestPath, PlaceOf(row)!);
            InstalledFiles.CheckFree(PlaceOf(row)!);
        });
        // A game that runs needs all of its files as they are, also where it is the same itself.
        string? program = Program;
        if (AllWell() && program is not null) Try(rows[0], _ => InstalledFiles.CheckFree(program));
        if (AllWell()) TakePlaces();
        foreach (var row in rows)
            if (row.fault is not null) Refuse(row, row.fault);
        if (staging is not null) Logged(staging.Sweep);             // who tries again lays his own

        bool AllWell() => !rows.Exists(row => row.fault is not null);

        // The program goes first and comes back last: whoever is cut off in between leaves nothing that starts, and the next run
        // completes it. Where a file can't take its place, all that went before come back.
        void TakePlaces()
        {
            var former = new Stack<(string Place, string? Aside)>();
            string? last = null;
            if (File.Exists(program)) Try(rows[0], _ => former.Push((program, last = staging!.TakeAside(program))));
            if (!AllWell()) return;
            foreach (var row in rows)
            {
                if (PlaceOf(row) == program) last = row.copy;
                else Try(row, row => Exchange(row.copy, PlaceOf(row)!));
                if (row.fault is not null) break;
            }
            if (AllWell() && last is not null) Try(rows[0], _ => InstalledFiles.TakePlace(last, program!));
            if (!AllWell()) Logged(Return);

            void Exchange(string copy, string place)
            {
                bool isNew = !File.Exists(place);
                if (!isNew) former.Push((place, staging!.TakeAside(place)));
                InstalledFiles.TakePlace(copy, place);
                if (isNew) former.Push((place, null));
            }

            void Return()
            {
                foreach (var (place, aside) in former)
                    if (aside is null) File.Delete(place);
                    else InstalledFiles.TakePlace(aside, place);
            }
        }
    }

    public override void UnregisterInstance()
    {
        staging?.Dispose();
        base.UnregisterInstance();
    }

    void Refuse(StandalonePkgInfo row, Exception why)
    {
        Log.Error($"{row} is not installed: {why.Message}");
        Fail(NotInstalled, why);
    }

    /// The listed file that is named like the game.
    internal string? Program => InstalledFiles.ProgramOf(mPkgInfoList.values.Select(row => row.localFilePath), mGameName, InstalledFiles.Present) is { } path
        ? InstalledFiles.PlaceIn(mDestPath, path) : null;

    // ---- how far it is

    public void GetTotalSize(ref long curSize, ref long maxSize)
    {
        foreach (var row in mUpdateInfoList)
        {
            maxSize += row.size;
            if (row.status is StandalonePkgInfo.EStatus.Success or StandalonePkgInfo.EStatus.Failed) curSize += row.size;
            else if (row is { status: StandalonePkgInfo.EStatus.Loading, webReq: { } request }) curSize += (long)((double)request.Progress * row.size);
        }
    }

    (long Current, long Most) Sizes
    {
        get
        {
            long current = 0, most = 0;
            GetTotalSize(ref current, ref most);
            return (current, most);
        }
    }

    public long GetCurSize() => Sizes.Current;
    public long GetMaxSize() => Sizes.Most;
    public float percent => Sizes is { Most: > 0 } sizes ? (float)((double)sizes.Current / sizes.Most) : 1;
    public int GetCurLoadingCount() => mUpdateInfoList.Count(row => row is { status: StandalonePkgInfo.EStatus.Loading, webReq: not null });
    public ulong GetNetworkSpeed() => networkSpeed;

    public void SetSlider(float i, float size)
    {
        if (mSlider != null) mSlider.value = i / size;
    }

    IEnumerator CoUpdateNetworkSpeed()
    {
        for (long before = GetCurSize(); ;)
        {
            yield return new WaitSeconds(1);
            long now = GetCurSize();
            networkSpeed = (ulong)Math.Max(0, now - before);            // a download that begins again takes its bytes with it
            before = now;
        }
    }
}
