using System.Collections;
using WebRequest = Engine.WebRequest;

namespace Client;

// What it looks after while the scene runs: downloads, newer packages, maintenance, and whether there is a network at all.
public sealed partial class LevelStartor
{
    const double MaintainTimeCheck = 600;

    /// A page that answers whenever the device is online: a setting of the build. Without it the content server answers;
    /// none, where the client has what it needs: one that has no server has not lost it.
    static string? ReachabilityPage =>
        BuiltIn.Text("reachability") is { } page ? page.Trim()
        : File.Exists(AppSetting.GetPkgAssetUrl() + Constant.FILE_SYSTEM_NAME_MD5) ? null
        : AppSetting.GetAssetUrl() + AppSetting.GetFileSystemNameMd5Runtime();

    static void StartCheckCatalogChanged()
    {
        if (!AppSetting.checkCatalogChanged || AssetBundleCatalogMgr.Get() is not { } catalog) return;
        catalog.StartCheckRemoateCatalogChanged();
        VersionUpdateManager.Get()?.GetUpdateInfo();
    }

    public void StartAssetBackgroundLoad()
    {
        if (AppSetting.assetBackgroundLoad) AssetBundleCatalogMgr.Get()?.StartBackgroundLoad();
    }

    void StartCheckMaintainTime()
    {
        if (AppSetting.maintainTimeCheckEnabled) StartRoutine(CoCheckMaintainTime());
    }

    IEnumerator CoCheckMaintainTime()
    {
        while (true)
        {
            yield return new WaitSeconds(MaintainTimeCheck);
            using var request = WebRequest.Get(AppSetting.GetMaintainTimeUrl() + Util.TimeStamp());
            yield return request.Finished;
            if (!request.Succeeded || request.Text == "") continue;
            var table = new ZERER_ConfigMaintainTimeInfo();
            table.LoadContent("", request.Text);
            if (table.IsInMaintainTime()) ResLoader.LoadLogin();
        }
    }

    /// The loading bar listens to nobody here; streams still tell how far they are.
    public void SetLoadingSliderValue(float percent) { }
    public void IncLoadingSliderValue(float increment) { }

    // ---- is the network there?

    IEnumerator CoCheckNet()
    {
        if (ReachabilityPage is not { } page) yield break;
        UICommonNetMsgWindow? window = null;
        for (int failures = 1; ;)
        {
            using (var request = WebRequest.Get(page, 3))
            {
                yield return request.Finished;
                if (request.Succeeded)
                {
                    Log.Info("Success");
                    if (window != null) window.gameObject.SetActive(false);
                    yield break;
                }
            }
            Log.Warn("Error");
            failures++;
            yield return new WaitSeconds(1);
            if (failures % 3 != 0) continue;
            if (window == null) window = UICommonNetMsgWindow.Make();
            if (window == null) continue;
            window.gameObject.SetActive(true);
            window.ShowMsgInfo("连接服务器失败，可能因为您的网络状况不佳，请检查网络设置后重启游戏尝试。");
        }
    }
}
