using System.Collections;

namespace Client;

/// A show that a timeline runs, before a camera of its own.
public abstract class TimelineShow : KillShow
{
    const double Intro = 1.3;

    bool isOver, leavesTop;

    protected abstract IReadOnlyList<string> TopPanels { get; }
    internal override IReadOnlyList<string> Panels => leavesTop ? [] : TopPanels;

    internal override bool TakesMusic => mBombInfo?.switchBGM == 1;

    /// Without a timeline that ends it, it is over at once: nobody else would give the view back.
    protected bool Begin(params ReadOnlySpan<(TimeLineEventType Type, Action Listener)> events)
    {
        if (GetComponentInChildren<TimeLineTriggers>(true) is not { } triggers || triggers.GetComponent<Director>() is not { } director || !CanEnd(director.timeline))
        {
            Log.Error($"{gameObject.Name}: a show without a timeline that ends it");
            OnFinish();
            return false;
        }
        triggers.SetExecuteOrder(m_iExplosionOrder);
        triggers.ResetAll();
        foreach (var (type, listener) in events) triggers.AddEvent(type, listener);
        mMonster.SetBodyActive(false);                  // the show has a figure of its own
        gameObject.SetActive(true);
        director.Stop();
        director.Stopped += _ => OnFinish();
        SetUICamera();
        director.Play();
        StartRoutine(StartBGM());
        return true;
    }

    static bool CanEnd(Timeline? timeline) => timeline != null && timeline.tracks.Exists(track => track.clips.Exists(clip => clip is EventClipAssets { EventType: TimeLineEventType.Finish }));

    /// Its own camera shows the battle, with the interface on top.
    public void SetUICamera()
    {
        var cameras = GetComponentsInChildren<Camera>(true);
        View = cameras.Find(camera => camera.kind == CameraKind.Base);
        if (View != null)
        {
            var front = cameras.Find(camera => camera.kind == CameraKind.Overlay && camera.gameObject.Name == "BOSS_camera_ui");
            if (front != null) View.Stack.Add(front);
            if (UIManager.UI_CAMERA is { } ui) View.Stack.Add(ui);
        }
        ShowStage.Get()?.Arrange();
    }

    /// The battle's camera has the picture again.
    public void ResetCamera()
    {
        if (View == null) return;
        View.Stack.Clear();
        View.Enabled = false;
        View = null;
        ShowStage.Get()?.Arrange();
    }

    /// The panels at the top of the picture are hidden from the start.
    public void HideTopUI(bool hide)
    {
        leavesTop = !hide;
        ShowStage.Get()?.Arrange();
    }

    public IEnumerator StartBGM()
    {
        if (!TakesMusic) yield break;
        SoundManager.Get()?.PlayAudioItem("表演阶段_Intro", true);
        yield return new WaitSeconds(Intro);
        SoundManager.Get()?.PlayAudioItem("表演阶段_一阶段", true);
    }

    /// For scripts, which may want to know.
    public virtual void OnPerformEnd() { }

    public override void OnFinish()
    {
        if (isOver) return;
        isOver = true;
        base.OnFinish();
    }
}
