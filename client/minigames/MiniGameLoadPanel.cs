using System.Collections;

namespace Client;

/// Covers the way into a mini-game: fetches what its scene needs, then loads that. The new scene takes it away.
public abstract class MiniGameLoadPanel<T> : UISingletonPanel<T> where T : MiniGameLoadPanel<T>, new()
{
    const string Loading = "加载中";

    /// What the bar shows once everything is there: this long it fills.
    [NotAuthored] public float maxTime = .2f, curTime;
    [NotAuthored] public AssetListDwnloader? mAssetListDwnloader;

    protected abstract string Scene { get; }
    protected virtual string AssetList => Scene;

    /// `rate` runs from 0 to 1. The percentage may be in the text already.
    public abstract void SetProgress(string msg, float fRate, bool appendPercent);

    protected static string Text(string msg, float rate, bool appendPercent) => appendPercent ? $"{msg} {(int)Math.Min(100, rate * 100)}%" : msg;

    public override void ForwardStart()
    {
        base.ForwardStart();
        curTime = 0;
        SetProgress(Loading, 0, true);
        StartRoutine(CoStart());
    }

    protected virtual IEnumerator CoStart()
    {
        mAssetListDwnloader = new AssetListDwnloader();
        yield return mAssetListDwnloader.CoFetch(AssetList);
        mAssetListDwnloader = null;
        yield return new WaitSeconds(.2);
        GlobalObject.Need().StartRoutine(CoLoadScene(Scene));           // which outlives this
    }

    IEnumerator CoLoadScene(string scene)
    {
        yield return ResLoader.LoadSceneAsync(scene);
        if (World.Current.Scene.Name == scene)
        {
            Log.Info("Scene load finished:" + scene);
            yield break;
        }
        Log.Error($"Scene \"{scene}\" could not be loaded");
        if (this != null) Destroy(gameObject);                          // the next try begins anew
        UICommonMsgWindow.ShowFailure("网络错误,请检查网络并重试", false);
    }

    public override void OnFrame()
    {
        if (mAssetListDwnloader is { totalSize: > 0 } fetch) SetProgress(UILoadingWindow.DownloadText(fetch), fetch.percent, false);
        else if (curTime < maxTime)
        {
            curTime += Time.Delta;
            SetProgress(Loading, curTime / maxTime, true);
        }
    }
}

/// The cascade's, for its own scene or that of the tutorial.
[UIPanelInfo("MOXA_UILoadRoot_prefab", 40004, 0)]
public sealed class MOXA_UILoadRoot : MiniGameLoadPanel<MOXA_UILoadRoot>
{
    const string Guide = "MOXAGuide";

    public Text? lb_progress;

    [NotAuthored] public string m_sceneName = "MOXA";

    protected override string Scene => m_sceneName;

    /// Before it is shown for the first time.
    public void SetSceneName(string name) => m_sceneName = name;

    public override void SetProgress(string msg, float fRate, bool appendPercent)
    {
        if (lb_progress != null) lb_progress.text = Text(msg, fRate, appendPercent);
    }

    public void logTo(string log)
    {
        if (m_sceneName == Guide) Log.Info(log);
    }

    protected override IEnumerator CoStart()
    {
        if (m_sceneName == Guide) UtilityReportEvent.ReportEvent("MOXA_startLoad");
        return base.CoStart();
    }
}
