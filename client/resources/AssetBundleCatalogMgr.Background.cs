using System.Collections;

namespace Client;

// While a scene runs, the packages that the player is likely to need next are fetched. A routine queues them, the queue
// bounds how many come at once.
public sealed partial class AssetBundleCatalogMgr
{
    /// Longer than any key's time: the whole list.
    const float AllOfIt = 1000;

    public int mMaxDwnloadingCount = 5;
    public readonly List<AssetBundleFileInfo> mDwnloadingList = [];
    readonly List<AssetBundleFileInfo> mTmpFileList = [];
    readonly List<Routine> mCoBackgroundLoaderList = [];
    bool mIsAllAssetLoaded, mCatalogChanged;

    public bool isCatalogChanged => mCatalogChanged;

    /// What this scene fetches ahead has arrived.
    internal bool HasFetchedAhead => mIsAllAssetLoaded && mDwnloadingList.Count == 0;

    [ResetStatics]
    static void Reset() => AssetBundleFileInfo.profilerAssetBundleLoadedCount = 0;

    // ---- the queue

    public bool AddDwnloadingFile(AssetBundleFileInfo info)
    {
        if (mDwnloadingList.Count >= mMaxDwnloadingCount) return false;
        info.FetchAhead();
        mDwnloadingList.Add(info);
        return true;
    }

    public void UpdateDwnloadingFileList()
    {
        if (mDwnloadingList.Count == 0) return;
        mTmpFileList.Clear();
        foreach (var info in mDwnloadingList)
        {
            info.DwnloadUpdate();
            if (info.dwnloadStatus != EDwnloadStatus.Loading) mTmpFileList.Add(info);
        }
        bool showLog = mTmpFileList.Count > 0 && AppSetting.clientSetting?.isRelease != true;
        foreach (var info in mTmpFileList)
        {
            mDwnloadingList.Remove(info);
            if (showLog && info.dwnloadStatus == EDwnloadStatus.LoadSuccess) Log.Info("[CoBackgroundLoad] local success:" + info.fileName);
        }
    }

    readonly HashSet<AssetBundleFileInfo> mAwaited = [], mForNextStart = [];

    /// Sees to it that the package arrives, with what it needs.
    internal void FollowUp(AssetBundleFileInfo info) => mAwaited.Add(info);
    internal bool IsFollowed(AssetBundleFileInfo info) => mAwaited.Contains(info);

    void TickDownloads()
    {
        if (mForNextStart.Count > 0) mForNextStart.RemoveWhere(info => !Arrives(info));
        if (mAwaited.Count > 0) mAwaited.RemoveWhere(info => !((IWait)info).KeepWaiting);
        UpdateDwnloadingFileList();
    }

    // ---- the routine and its stages

    public void StartBackgroundLoad()
    {
        Log.Info("StartBackgroundLoad");
        mIsAllAssetLoaded = false;
        StopBackgroundLoad();
        StartCoroutineForBackgroundLoader(CoBackgroundLoad());
    }

    /// What is on its way still arrives.
    public void StopBackgroundLoad()
    {
        Log.Info("StopBackgroundLoad");
        foreach (var routine in mCoBackgroundLoaderList) routine.Stop();
        mCoBackgroundLoaderList.Clear();
    }

    public Routine? StartCoroutineForBackgroundLoader(IEnumerator func)
    {
        var routine = LevelStartor.Get()?.StartRoutine(func);
        if (routine is not null) mCoBackgroundLoaderList.Add(routine);
        return routine;
    }

    public IEnumerator CoBackgroundLoad()
    {
        if (mIsAllAssetLoaded) yield break;
        string scene = World.Current.Scene.Name;
        var domain = LevelStartor.Need().domain;
        var tables = ZERER_Config.Need();
        Log.Info("Start background load");
        mMaxDwnloadingCount = domain is LevelStartor.EDomain.Login or LevelStartor.EDomain.Lobby ? 5 : 2;
        var seen = new HashSet<AssetBundleFileInfo>();
        yield return Load("loading");

        switch (domain)
        {
            case LevelStartor.EDomain.Login:
                yield return new WaitSeconds(5);
                yield return Load("ZERER_Lobby");
                break;

            case LevelStartor.EDomain.Lobby:
                yield return new WaitSeconds(10);
                yield return Load(scene);
                int best = tables.roomInfo.FindUnlockMaxBetRoomId(GDUtil.myPlayerNode?.m_iCurMaxBetValue ?? 0);
                if (tables.roomExtraInfo.values.Find(row => row.roomId == best) is { } room) yield return Load(room.roomSceneName);
                mMaxDwnloadingCount = 1;
                yield return LoadKeys(GlobalObject.Get()?.mBundleAssets?.lobbyWindowRelAssetList);
                yield return LoadKeys(GlobalObject.Get()?.mBundleAssets?.commonWindowRelAssetList);
                break;

            case LevelStartor.EDomain.Battle:
                yield return new WaitSeconds(15);
                while (GameMonsterManager.Get()?.GetMonsterGeneralInfoCount() > 0) yield return new WaitSeconds(1);
                yield return StartCoroutineForBackgroundLoader(CoWaitRoomAssets(scene, scene, seen));
                yield return new WaitSeconds(10);
                mMaxDwnloadingCount = 1;
                yield return LoadKeys(GlobalObject.Get()?.mBundleAssets?.gameWindowRelAssetList);
                yield return Load("ZERER_Lobby", 20);
                yield return new WaitSeconds(10);
                var extra = tables.roomExtraInfo.values.Find(row => row.roomId == ZERER_GlobalData.m_serverRoomType);
                if (extra?.nextSceneName is { Length: > 0 } next) yield return StartCoroutineForBackgroundLoader(CoWaitRoomAssets(next, next, seen));
                else Log.Info("CoBackgroundLoad next scene not found");
                break;

            case LevelStartor.EDomain.BattleGuide:
                yield return new WaitSeconds(10);
                yield return StartCoroutineForBackgroundLoader(CoWaitRoomAssets(scene, ResLoader.GetGuideLevelAssetListName(), seen));
                yield return new WaitSeconds(10);
                mMaxDwnloadingCount = 1;
                yield return Load("Island2");
                break;
        }
        Log.Info("All asset dwnload finished");
        mIsAllAssetLoaded = true;
        mCoBackgroundLoaderList.Clear();

        Routine? Load(string list, float maxTime = AllOfIt) => StartCoroutineForBackgroundLoader(CoWaitSceneAssetsBackgroundLoad(list, seen, maxTime));
        Routine? LoadKeys(List<string>? keys) => StartCoroutineForBackgroundLoader(CoPreloadAssetKeyList(keys ?? [], seen));
    }

    /// Ends when every record has entered the queue, not when it has arrived.
    public IEnumerator CoWaitAllAssetLoadFinished(List<AssetBundleFileInfo> localFileInfoList)
    {
        foreach (var info in localFileInfoList)
            while (info.IsAssetNeedDwnload() && !AddDwnloadingFile(info)) yield return null;
    }

    public IEnumerator CoWaitSceneAssetsBackgroundLoad(string assetListNameKey, HashSet<AssetBundleFileInfo> localFileInfoSet, float maxTime)
    {
        var found = new List<AssetBundleFileInfo>();
        if (assetListNameKey == "loading") LoadLoadingAssetList(found, localFileInfoSet);
        else LoadAssetList(assetListNameKey, found, localFileInfoSet, maxTime);
        Log.Info($"CoBackgroundLoad LoadAssetList sceneName={assetListNameKey} count={found.Count}");
        yield return StartCoroutineForBackgroundLoader(CoWaitAllAssetLoadFinished(found));
    }

    public IEnumerator CoWaitRoomAssets(string sceneName, string assetListKey, HashSet<AssetBundleFileInfo> localFileInfoSet)
    {
        yield return StartCoroutineForBackgroundLoader(CoWaitSceneAssetsBackgroundLoad(assetListKey, localFileInfoSet, AllOfIt));
        yield return new WaitSeconds(5);
        int room = ZERER_Config.Need().roomExtraInfo.FindRoomIdFromSceneName(sceneName);
        if (room == 0) Log.Info("CoBackgroundLoad next scene id not found:" + sceneName);
        else yield return StartCoroutineForBackgroundLoader(CoPreloadRoomMonsters(room, localFileInfoSet));
    }

    public IEnumerator CoPreloadRoomMonsters(int roomId, HashSet<AssetBundleFileInfo> localFileInfoSet)
    {
        Log.Info("[CoBackgroundLoad] begin load room monsters:" + roomId);
        if (ZERER_Config.Need().roomInfo.GetFishList(roomId) is not { } monsters) yield break;
        var found = new List<AssetBundleFileInfo>();
        foreach (int monster in monsters)
        {
            PreloadMonster(monster, found, localFileInfoSet);
            yield return null;
        }
        Log.Info("[CoBackgroundLoad]CoPreloadRoomMonsters:" + found.Count);
        yield return StartCoroutineForBackgroundLoader(CoWaitAllAssetLoadFinished(found));
    }

    public IEnumerator CoPreloadAssetKeyList(List<string> keyList, HashSet<AssetBundleFileInfo> localFileInfoSet)
    {
        var found = new List<AssetBundleFileInfo>();
        foreach (string key in keyList) PreloadAsset(key, found, localFileInfoSet);
        Log.Info("[CoBackgroundLoad]CoPreloadAssetKeyList:" + found.Count);
        yield return StartCoroutineForBackgroundLoader(CoWaitAllAssetLoadFinished(found));
    }

    // ---- what a stage collects, each record once a run

    public void LoadAssetList(string name, List<AssetBundleFileInfo> infoList, HashSet<AssetBundleFileInfo> infoSet, float maxTime)
    {
        if (ResLoader.TryLoadText(name + "_txt") is not { } list) return;
        foreach (var entry in AssetRecordList.Read(list.text))
            if (entry.time < maxTime) PreloadAsset(entry.key, infoList, infoSet);
    }

    public void LoadLoadingAssetList(List<AssetBundleFileInfo> infoList, HashSet<AssetBundleFileInfo> infoSet)
    {
        foreach (string key in GlobalObject.Get()?.mBundleAssets?.loadingRelAssetList ?? []) PreloadAsset(key, infoList, infoSet);
    }

    public void PreloadAsset(string key, List<AssetBundleFileInfo> infoList, HashSet<AssetBundleFileInfo> infoSet)
    {
        if (key == AssetListDwnloader.NeverAhead || StreamMgr.Get()?.GetAssetBundleFileInfo(key) is not { } info) return;
        if (infoSet.Add(info)) infoList.Add(info);
        foreach (var dependency in info.depList)
            if (infoSet.Add(dependency)) infoList.Add(dependency);
    }

    public void PreloadMonster(int monsterId, List<AssetBundleFileInfo> infoList, HashSet<AssetBundleFileInfo> infoSet)
    {
        foreach (string key in AssetListDwnloader.KeysOfMonster(monsterId)) PreloadAsset(key, infoList, infoSet);
    }

    // ---- has the server's catalogue changed since the start?

    static bool IsNews(string md5) => md5 != "" && !File.Exists(AssetBundleFileInfo.GetDiskFileUrl(md5)) && ShippedMd5() != md5;

    public bool IsCatalogChanged()
    {
        try
        {
            return IsNews(Checked(SyncHttpText(Md5Url + Util.TimeStamp(), "")));
        }
        catch (Exception e)
        {
            Log.Exception(e);
            return false;
        }
    }

    public void StartCheckRemoateCatalogChanged()
    {
        if (!mCatalogChanged) StartRoutine(Check());

        IEnumerator Check()
        {
            using var request = WebRequest.Get(Md5Url + Util.TimeStamp(), most: 64);
            yield return request.Finished;
            if (IsNews(Md5TextOf(request))) mCatalogChanged = true;
        }
    }
}
