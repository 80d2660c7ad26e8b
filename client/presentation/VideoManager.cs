using WebRequest = Engine.WebRequest;

namespace Client;

/// Video clips come in packages of their own, listed in a small catalogue. Each is fetched when it is first wanted; in the
/// lobby all of them are let go.
public sealed class VideoManager : GlobalSingletonObject<VideoManager>
{
    const long MostBytes = 64 << 20;

    public readonly Dictionary<string, Info> mInfoList = [];
    bool mIsReleasing;

    public enum Status { None, Loading, LoadFinished }

    public sealed class Info
    {
        public string key = "", md5 = "";
        public VideoClip? clip;
        [NotForScripts] public Package? ab;
        public WebRequest? web;
        public Status status;

        /// Both names go into paths and addresses.
        internal bool IsTrusted => AssetBundleFileInfo.IsMd5Text(md5) && key != "" && key.AsSpan().IndexOfAny("/\\?#") < 0 && !key.Contains("..", StringComparison.Ordinal);

        public string GetDiskFileUrl() => AssetBundleFileInfo.GetDiskFileUrl(md5);
        public string GetDiskTempFileUrl() => AssetBundleFileInfo.GetDiskTempFileUrl(md5);

        /// A package without such a clip counts as loaded, too.
        public bool LoadFromDisk()
        {
            if (!File.Exists(GetDiskFileUrl())) return false;
            ab ??= Package.Open(GetDiskFileUrl());
            clip = ab.Load<VideoClip>(key);
            return true;
        }

        /// It is damaged: the next request fetches it anew.
        internal void Forget()
        {
            Release();
            try { File.Delete(GetDiskFileUrl()); }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Log.Error(e.Message); }
        }

        internal void Release()
        {
            ab?.Dispose();
            (ab, clip) = (null, null);
        }
    }

    sealed class Row : ConfigRowAutoParse
    {
        public string key = "", md5 = "";
    }

    sealed class Table : TConfigList<Row>;

    /// Once a run; after a failure the next call tries again.
    public async Task<bool> LoadCatalog()
    {
        mIsReleasing = false;
        if (mInfoList.Count > 0) return true;
        string url = AppSetting.GetAssetUrl() + AppSetting.GetFileSystemNameRuntimeForVideo() + Util.TimeStamp();
        Log.Info($"fsurlforvideo={url}");
        using var request = WebRequest.Get(url);
        await request.Finished;
        if (!request.Succeeded)
        {
            Log.Error("download video catalog failed");
            return false;
        }
        if (mInfoList.Count > 0) return true;           // who asked at the same time has it already, and may be loading
        var table = new Table();
        table.LoadContent("fsvideo", request.Text);
        foreach (var info in table.values.Select(row => new Info { key = row.key.ToLowerInvariant(), md5 = row.md5 }))
            if (info.IsTrusted) mInfoList[info.key] = info;
            else Log.Error($"the clip \"{info.key}\" is refused: {info.md5}");
        return true;
    }

    /// Null where there is no such clip or it can't be had now. Who asks while it is on its way waits for it, too.
    public async Task<VideoClip?> LoadVideoClipAsync(string key)
    {
        if (!mInfoList.TryGetValue(key.ToLowerInvariant(), out var info)) return null;
        if (info.status == Status.Loading)
        {
            while (info.status == Status.Loading) await Task.Yield();           // until the next frame
            return info.clip.Live;
        }
        if (info is { status: Status.LoadFinished, ab: not null }) return info.clip.Live;

        info.status = Status.Loading;
        bool isThere = false;
        try
        {
            isThere = info.LoadFromDisk() || await Fetch(info) && (mIsReleasing || info.LoadFromDisk());
        }
        catch (Exception e)
        {
            Log.Error($"the clip \"{info.key}\" can't be loaded: {e.Message}");
            info.Forget();
        }
        info.status = isThere ? Status.LoadFinished : Status.None;
        return info.clip.Live;
    }

    public void LoadVideoClipAsync(string key, Action<VideoClip?>? cb)
    {
        Tasks.Watch(Load());

        async Task Load()
        {
            var clip = await LoadVideoClipAsync(key);
            cb?.Invoke(clip);
        }
    }

    /// Only what is whole gets its name in the cache.
    static async Task<bool> Fetch(Info info)
    {
        AssetBundleFileInfo.MakeSureCacheDir();
        string temp = info.GetDiskTempFileUrl();
        using var request = info.web = WebRequest.GetToFile($"{AppSetting.GetAssetUrl()}{info.key}_{info.md5}.assetbundle{Util.TimeStamp()}", temp, MostBytes);
        await request.Finished;
        info.web = null;
        if (request.Succeeded && await Task.Run(() => Util.GetFileMd5FromStream(temp)) == info.md5)
        {
            File.Move(temp, info.GetDiskFileUrl(), overwrite: true);
            return true;
        }
        Log.Error($"the clip \"{info.key}\" did not arrive: {request.Error ?? "it is another file"}");
        File.Delete(temp);
        return false;
    }

    /// What is asked for again comes from the cached file.
    public void ReleaseAllAB()
    {
        mIsReleasing = true;
        foreach (var info in mInfoList.Values) info.Release();
    }
}

/// Plays a clip by its name, as soon as it is here.
public sealed class ABVideoPlayer : Component
{
    public string videoName = "";
    public VideoPlayer? player;

    public override void OnFirstFrame() => Tasks.Watch(Begin());

    async Task Begin()
    {
        if (VideoManager.Get() is not { } videos) return;
        await videos.LoadCatalog();
        var clip = await videos.LoadVideoClipAsync(videoName);
        if (clip == null || player == null) return;
        player.clip = clip;
        if (player.category == "") player.category = SoundManager.CATEGORY_EFFECT;
        player.Play();
    }
}

/// A mark that stands in a clip's place until it is here.
public sealed class UIVideoLoadingController : Component
{
    public VideoPlayer? video;
    public GameObject? loadingMark;

    public override void OnFirstFrame()
    {
        if (video == null) return;
        video.prepareCompleted += HideMark;
        if (video.IsPrepared) HideMark();
    }

    void HideMark() => loadingMark.Live?.SetActive(false);
}
