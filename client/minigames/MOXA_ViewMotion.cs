/*
 * Holds two animations around the game view. The first slides two groups of controls out sideways
 * and later plays the same tweens backwards, with a state that keeps the two calls in turn. The
 * second is a cover made by Show: OnFrame counts down the closing, calls back while the picture is
 * covered, counts down the opening, then destroys the object and calls back again. Its static
 * field holds the running cover, so that a new one can stop it.
 */
namespace Client;

/// Takes the controls out of the picture while the chest plays, and brings them back.
public sealed class MOXA_AnimUIHideShow : Component
{
    const float Outside = 1200, Seconds = .3f;

    public GameObject? wdt_top_left, btn_start, btn_cancel_guaji, btn_guaji, btn_guaji_z, moxa_BetMoneyList, wdt_win_record, wdt_money, btn_big_win;
    public GameObject? wdt_ore, wdt_stone, obj_expedition;
    /// <summary>
    /// Filled on hiding and used again on showing, so that the same parts come back.
    /// </summary>
    readonly List<GameObject> m_listMoveLeft = [], m_listMoveRight = [];
    /// 1 while they are out.
    int m_iState;

    public int GetState() => m_iState;

    public void OnBtnDebug()
    {
        if (m_iState == 0) StartHideAnim();
        else StartShowAnim();
    }

    public void StartHideAnim()
    {
        // A second call would take the places outside for the starting ones, and the parts could
        // not find their way back.
        if (m_iState != 0) return;
        m_iState = 1;
        Gather(m_listMoveRight, wdt_top_left, btn_start, btn_cancel_guaji, btn_guaji, btn_guaji_z, moxa_BetMoneyList);
        Gather(m_listMoveLeft, wdt_win_record, wdt_money, btn_big_win);
        foreach (var part in m_listMoveRight) MoveOut(part, Outside);
        foreach (var part in m_listMoveLeft) MoveOut(part, -Outside);
        ShowGrid(false);
    }

    public void StartShowAnim()
    {
        if (m_iState == 0) return;
        m_iState = 0;
        foreach (var part in m_listMoveRight) MoveTween.On(part).PlayReverse();
        foreach (var part in m_listMoveLeft) MoveTween.On(part).PlayReverse();
        ShowGrid(true);
    }

    static void Gather(List<GameObject> into, params ReadOnlySpan<GameObject?> parts)
    {
        into.Clear();
        foreach (var part in parts)
            if (part != null) into.Add(part);
    }

    static void MoveOut(GameObject part, float x)
    {
        var tween = MoveTween.On(part);
        // Only X changes: a part at (50, 80, 0) goes to (1200, 80, 0), and the reverse play
        // returns it to 50.
        var place = part.transform.LocalPosition;
        (tween.from, tween.to, tween.duration) = (place, place with { X = x }, Seconds);
        tween.PlayForward();
        tween.ResetToBeginning();
    }

    void ShowGrid(bool visible)
    {
        // Ores and stones turn transparent but stay active, so their components keep running; the
        // expedition is switched off.
        foreach (var part in (ReadOnlySpan<GameObject?>)[wdt_ore, wdt_stone])
            if (part.Live?.GetComponent<IWidget>() is { } widget) widget.alpha = visible ? 1 : 0;
        obj_expedition.Live?.SetActive(visible);
    }
}

/// Covers the picture, lets the view change the level behind it, and uncovers it. The music sinks and returns with it.
public sealed class MOXA_AnimChangeLV : Component
{
    const float CloseTime = 1, OpenTime = 2;

    /// The one that runs.
    static MOXA_AnimChangeLV? g_animChangeLv;

    Action? m_callBackClosed, m_callBackEnd;
    /// <summary>
    /// Closing counts from the start; the opening time stays 0 until the cover has closed.
    /// </summary>
    float m_fCloseTime = CloseTime, m_fOpenTime;

    public static MOXA_AnimChangeLV? Show(Transform parent, Action? callBackClosed, Action? callBackEnd)
    {
        Stop();
        // If the prefab can't be loaded, neither callback is ever called.
        if (ResLoader.LoadPrefabInstance<MOXA_AnimChangeLV>("MOXA_AnimChangeLV_prefab", parent, false) is not { } next) return null;
        (next.m_callBackClosed, next.m_callBackEnd) = (callBackClosed, callBackEnd);
        next.gameObject.SetActive(true);
        return g_animChangeLv = next;
    }

    /// Without a word to those who wait, even in this frame.
    internal static void Stop()
    {
        if (g_animChangeLv == null) return;
        g_animChangeLv.gameObject.SetActive(false);
        Destroy(g_animChangeLv.gameObject);
    }

    public override void OnFirstFrame() => SoundManager.Get()?.FadeMusic(false, CloseTime);

    /// <summary>
    /// With 1 second to close and 2 to open, the callbacks come after about 1 and 3 seconds. The
    /// frame that ends the closing runs on and already counts towards the opening.
    /// </summary>
    public override void OnFrame()
    {
        if (m_fCloseTime > 0)
        {
            m_fCloseTime -= Time.Delta;
            if (m_fCloseTime > 0) return;
            m_fOpenTime = OpenTime;
            SoundManager.Get()?.FadeMusic(true, OpenTime);
            OnClosed();
        }
        if (m_fOpenTime <= 0) return;
        m_fOpenTime -= Time.Delta;
        if (m_fOpenTime > 0) return;
        Destroy(gameObject);
        m_callBackEnd?.Invoke();
    }

    public void OnClosed() => m_callBackClosed?.Invoke();

    /// However it ends, the music comes back.
    public override void OnDestroy()
    {
        // When Show has already put a newer cover into the field, the old one leaves both the
        // field and the music alone.
        if (!ReferenceEquals(g_animChangeLv, this)) return;
        g_animChangeLv = null;
        SoundManager.Get()?.FadeMusic(true, 0);
    }

    [ResetStatics] static void Reset() => g_animChangeLv = null;
}
