/*
 * Records which asset keys a scene uses and when, and fetches the early ones before the scene is
 * shown. `AssetRecordList` writes one `key|seconds` line per key and reads such lines back.
 * `AssetListDwnloader` turns keys into a set of package records, sums their sizes in
 * `DwnloadStart`, and leaves the rest to three routines: one starts downloads, one measures speed,
 * one watches for stalls and ends the wait. Fill the set before `DwnloadStart`, because a routine
 * enumerates it across yields and an addition would break that. The waiting side polls
 * `KeepWaiting`, which also moves the downloads on.
 */
using System.Collections;
using System.Globalization;

namespace Client;

/// The asset keys that a scene uses, each with the second at which it first does. Scripts and tools record them.
public sealed class AssetRecordList(string sceneName)
{
    public sealed class Info
    {
        public string key = "";
        public float time;

        /// "key|seconds", or a key alone.
        public void Parse(string content)
        {
            (key, time) = ("", 0);
            // Empty pieces are dropped, so a blank line gives an empty key and `door||3.5` reads
            // like `door|3.5`. Three or more pieces are logged and also leave the key empty.
            switch (content.Split(['|', ';', '='], StringSplitOptions.RemoveEmptyEntries))
            {
                case []: break;
                case [var only]: key = only; break;
                case [var first, var seconds]:
                    key = first;
                    // A number that can't be read leaves 0, so the asset counts as needed at once.
                    _ = float.TryParse(seconds, CultureInfo.InvariantCulture, out time);
                    break;
                default: Log.Error("AssetRecordList info parse failed:" + content); break;
            }
        }
    }

    public static readonly Info commonParser = new();
    public static float preloadTime = 10;

    public readonly List<Info> mKeyList = [];
    public readonly string mSceneName = sceneName;
    /// <summary>
    /// Recorded times count from here, the moment the list is created.
    /// </summary>
    readonly float mBeginTime = (float)Time.Real;

    public void AddKey(string key)
    {
        // The first use of a key wins; a later one must not move its time back.
        if (FindKey(key) is null) mKeyList.Add(new Info { key = key, time = (float)Time.Real - mBeginTime });
    }

    public Info? FindKey(string key) => mKeyList.Find(info => info.key == key);

    public void SaveLoadedStreamName() => SaveLoadedStreamName(mSceneName);

    public void SaveLoadedStreamName(string fileName)
    {
        // The name must stay a single file name in the folder below; one with a separator, colon
        // or NUL is logged and nothing is written.
        if (fileName.AsSpan().IndexOfAny("/\\:\0") >= 0)
        {
            Log.Error($"\"{fileName}\" can't name an asset list");
            return;
        }
        string path = $"{Folders.Data}/Bundles/script/bundles/room_assets_list/{fileName}.txt";
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        // Written culture-free to match `Parse`: a decimal comma would turn 3.5 into `3,5`, which
        // the invariant parser takes for 35.
        File.WriteAllLines(path, mKeyList.Select(info => string.Create(CultureInfo.InvariantCulture, $"{info.key}|{info.time}")));
    }

    public static float GetPreloadTime() => AppSetting.assetBackgroundLoad ? preloadTime : 120;

    /// Every entry through the one shared parser: use it before the next comes.
    internal static IEnumerable<Info> Read(string list)
    {
        foreach (string line in list.Split('\n'))
        {
            commonParser.Parse(line.TrimEnd('\r'));
            yield return commonParser;
        }
    }
}

/// Kept for authored scenes; nothing reads it.
public sealed class SceneAssetList : Component
{
    public EngineObject[] assetList = [];
}

/// Fetches what a scene needs in its first seconds, while a loading screen waits for it and shows progress, speed and
/// a lost network. One serves one loading screen.
public sealed class AssetListDwnloader : IWait
{
    internal const string NeverAhead = "RPGAudioController_prefab";
    const float FirstSeconds = 20, Stall = 2, BetweenStarts = .1f;
    const int ProbesUntilTold = 30;

    /// Shows the shared message window while the network is away for long, and hides it.
    internal static Action<bool>? ShowNetworkMessage { get; set; }

    [ResetStatics]
    static void Reset() => ShowNetworkMessage = null;

    public readonly HashSet<AssetBundleFileInfo> mABCacheInfoList = [];
    /// <summary>
    /// `DwnloadStart` sets both: the bytes of all records in the set, and the part of them already
    /// there at that moment. Their difference is the amount to fetch.
    /// </summary>
    public uint mTotalSize, mInitSize;
    bool mStarted, mIsNetworkLost, mKeepWaiting = true;
    uint mDwnloadSpeed;
    float maxWaitingTime;

    // ---- what to fetch

    public void LoadAssetList(string sceneName) => LoadAssetList(sceneName, sceneName);

    /// A scene may well have no list; then nothing is fetched ahead.
    public void LoadAssetList(string sceneName, string assetListKey)
    {
        // `CoFetch` waits for this text beforehand. When there is none, even the `_zerin` package
        // is left out.
        if (ResLoader.TryLoadText(assetListKey + "_txt") is not { } list) return;
        // An entry at 25 seconds is skipped for an ordinary scene, where the limit is 20. This one
        // scene takes it with a limit of 120, but not when background loading lowers that to
        // `preloadTime`, 10 unless changed.
        float limit = sceneName == "ZERER_BattleGuide" ? AssetRecordList.GetPreloadTime() : FirstSeconds;
        foreach (var entry in AssetRecordList.Read(list.text))
            if (entry.time < limit) PreloadAsset(entry.key);
        PreloadAsset(sceneName + "_zerin");
    }

    public void PreloadAsset(string key)
    {
        if (key == NeverAhead || StreamMgr.Get()?.GetAssetBundleFileInfo(key) is not { } info) return;
        if (info.IsAssetNeedDwnload()) mABCacheInfoList.Add(info);
        // Dependencies are looked at even when the package itself is at hand, since they may be
        // missing on their own. The set holds a shared record once, so its size counts once.
        foreach (var dependency in info.depList)
            if (dependency.IsAssetNeedDwnload()) mABCacheInfoList.Add(dependency);
    }

    internal static string[] KeysOfMonster(int id) => [$"monster_{id}_prefab", $"actor_monster_{id}_prefab", $"actor_perform_{id}_prefab"];

    public void PreloadMonster(int monsterId)
    {
        foreach (string key in KeysOfMonster(monsterId)) PreloadAsset(key);
    }

    public void LoadRoomMonsters(int roomId)
    {
        if (ZERER_Config.Need().roomInfo.GetFishList(roomId) is not { } monsters) return;
        // The log gives the records that this room added, not those that were in the set already.
        int before = mABCacheInfoList.Count;
        foreach (int monster in monsters) PreloadMonster(monster);
        Log.Info($"LoadRoomMonsters {mABCacheInfoList.Count - before}");
    }

    public void LoadLobbyPushInfo()
    {
        foreach (var push in ZERER_Config.Need().pushInfo.values)
            if (push.windowName != "") PreloadAsset(push.windowName + "_prefab");
        PreloadAsset("UILobbySeasonSupplyOpenWindow_prefab");
    }

    // ---- how far it is

    public uint totalSize => mTotalSize - mInitSize;
    public uint dwnloadSpeed => mDwnloadSpeed;
    public bool isNetworkLost => mIsNetworkLost;
    public uint GetCurSize() => (uint)mABCacheInfoList.Sum(info => info.GetLoadedSize());

    /// Nothing had to be fetched.
    public bool IsAllFinished() => mInitSize == mTotalSize;

    /// <summary>
    /// With 100 bytes in total, 40 at the start and 70 now, this is 30 / 60 = .5. The clamp covers
    /// cancelled downloads, which can bring the sum below its start. An empty set gives 0, although
    /// `IsAllFinished` is true for it.
    /// </summary>
    public float percent => mABCacheInfoList.Count == 0 ? 0
        : mInitSize >= mTotalSize ? 1
        : Math.Clamp((GetCurSize() - (float)mInitSize) / (mTotalSize - mInitSize), 0, 1);

    public int GetEstimateTime() => mDwnloadSpeed == 0 || IsAllFinished() ? 0 : (int)(totalSize / mDwnloadSpeed);

    public static string GetTotalSizeInString(uint totalSize)
    {
        // 1572864 bytes give `1.5M` and 524288 give `512K`. The comparison is strict, so exactly
        // one megabyte reads `1024K`.
        float megabytes = Util.FloatPrecision(totalSize / 1048576f, 2);
        return megabytes > 1 ? megabytes.ToString(CultureInfo.InvariantCulture) + "M" : (megabytes * 1024).ToString(CultureInfo.InvariantCulture) + "K";
    }

    public void SetMaxWaitingTime(float maxWaitingTime) => this.maxWaitingTime = maxWaitingTime;

    // ---- fetching

    /// A scene with its list, which comes over the net, too, and says what else must.
    internal IEnumerator CoFetch(string scene)
    {
        yield return new AsyncTextLoader(scene + "_txt");
        LoadAssetList(scene);
        DwnloadStart();
        if (!IsAllFinished()) yield return this;
    }

    /// Once, after the lists are loaded.
    public void DwnloadStart()
    {
        // Call it once: the sizes are added to `mTotalSize`, and a second call would count them
        // twice.
        mStarted = true;
        foreach (var info in mABCacheInfoList)
        {
            mTotalSize += (uint)info.size;
            info.InitDwnloadStatus();
        }
        // Taken before the routines start, because their loops compare it with the total and end
        // at once when both are equal.
        mInitSize = GetCurSize();
        if (LevelStartor.Get() is not { } startor) return;
        startor.StartRoutine(CoDwnloadStart());
        startor.StartRoutine(CoUpdateDwnloadSpeed());
        startor.StartRoutine(CoCheckNetConnectState());
    }

    bool IWait.KeepWaiting
    {
        get
        {
            if (!mStarted)
            {
                Log.Error("AssetListDwnloader should call [DwnloadStart] first");
                return false;
            }
            // Polling has a side effect: it is what updates the records while the loading screen
            // waits.
            foreach (var info in mABCacheInfoList) info.DwnloadUpdate();
            // The watching routine may be done while a record is still being checked, and the wait
            // lasts until that is over, too.
            return mKeepWaiting || mABCacheInfoList.Any(info => info.IsBeingChecked);
        }
    }

    /// One more starts every tenth of a second.
    IEnumerator CoDwnloadStart()
    {
        foreach (var info in mABCacheInfoList)
        {
            if (info.dwnloadStatus == EDwnloadStatus.LoadSuccess) continue;
            if (mIsNetworkLost)
            {
                // With the network away nothing is started and the loop runs through the rest
                // without pausing. `CoWaitForNetwork` starts the whole set again later.
                info.CancelLoading();
                continue;
            }
            info.DwnloadStart();
            yield return new WaitSeconds(BetweenStarts);
        }
    }

    IEnumerator CoUpdateDwnloadSpeed()
    {
        // `long`, so that a shrinking sum gives a negative difference, which becomes 0, instead of
        // wrapping round to a huge speed.
        for (long before = GetCurSize(); !IsAllFinished();)
        {
            yield return new WaitSeconds(1);
            long now = GetCurSize();
            mDwnloadSpeed = (uint)Math.Max(0, now - before);            // a cancelled download takes its bytes with it
            before = now;
        }
    }

    IEnumerator CoCheckNetConnectState()
    {
        uint previous = GetCurSize();
        // Both sizes are fixed by now, so this condition only skips the loop when there was
        // nothing to fetch. Otherwise one of the breaks ends it.
        while (!IsAllFinished())
        {
            // Watches frame by frame for up to 2 seconds, and stops early once all bytes are
            // there.
            for (float watched = 0; GetCurSize() != mTotalSize && watched < Stall; watched += Time.FrameDelta) yield return null;
            uint current = GetCurSize();
            // Any change counts as life, a drop after a cancel as well. When the last bytes
            // arrive, this round goes on and the next one, seeing no change, leaves at the test
            // below.
            if (current != previous)
            {
                previous = current;
                continue;
            }
            if (current == mTotalSize) break;
            var probe = AssetBundleCatalogMgr.IsNetConnectedAsync();
            yield return probe;
            if (!probe.Result) yield return CoWaitForNetwork();
            else if (!RestartStalled()) break;                          // the scene's own loads fetch the rest
        }
        mKeepWaiting = false;
    }

    bool RestartStalled()
    {
        bool any = false;
        foreach (var info in mABCacheInfoList)
        {
            // A load that hangs is cancelled first and then retried whatever its `retryCount`. A
            // failed one is retried only while it has retries left; records in other states are
            // untouched.
            if (info.dwnloadStatus == EDwnloadStatus.Loading) info.CancelLoading();
            else if (info.dwnloadStatus != EDwnloadStatus.LoadFailed || info.retryCount <= 0) continue;
            any = true;
            info.Retry();
        }
        return any;
    }

    IEnumerator CoWaitForNetwork()
    {
        // Set before the cancelling, so that `CoDwnloadStart` doesn't start further records during
        // the outage.
        mIsNetworkLost = true;
        foreach (var info in mABCacheInfoList) info.CancelLoading();
        int probes = 0;
        bool told = false;
        while (true)
        {
            var probe = AssetBundleCatalogMgr.IsNetConnectedAsync();
            yield return probe;
            if (probe.Result) break;
            Log.Error("CoCheckNetConnectState net disconnected");
            // Equality makes the message appear once, at the 30th failed probe: after 29 pauses of
            // a second plus the time the probes take.
            if (++probes == ProbesUntilTold && ShowNetworkMessage is { } show)
            {
                show(true);
                told = true;
            }
            yield return new WaitSeconds(1);
        }
        mIsNetworkLost = false;
        foreach (var info in mABCacheInfoList)
        {
            // The outage may have used up the retries, so each record gets a new allowance before
            // it starts again.
            info.retryCount = 5;
            info.DwnloadStart();
        }
        if (told) ShowNetworkMessage?.Invoke(false);
    }
}
