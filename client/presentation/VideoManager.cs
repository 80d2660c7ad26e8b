using WebRequest = Engine.WebRequest;

namespace Client;

/// Video clips come in packages of their own, listed in a small catalogue. In the lobby all of them are let go.
public sealed class VideoManager : GlobalSingletonObject<VideoManager>
{
    public readonly Dictionary<string, Info> mInfoList = [];
    bool mIsReleasing;

    public enum Status { None, Loading, LoadFinished }

    public sealed class Info
    {
        public string key = "", md5 = "";
        public Package? ab;
        public Status status;

        public string GetDiskFileUrl() => AssetBundleFileInfo.GetDiskFileUrl(md5);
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
        var table = new Table();
        table.LoadContent("fsvideo", request.Text);
        foreach (var row in table.values) mInfoList[row.key.ToLowerInvariant()] = new Info { key = row.key.ToLowerInvariant(), md5 = row.md5 };
        return true;
    }

    /// What is asked for again comes from the cached file.
    public void ReleaseAllAB()
    {
        mIsReleasing = true;
        foreach (var info in mInfoList.Values)
        {
            info.ab?.Dispose();
            info.ab = null;
            if (info.status == Status.LoadFinished) info.status = Status.None;
        }
    }

    public bool IsReleasing => mIsReleasing;
}
