/*
 * Gives a panel its widgets, its pointer events and its motion on and off the screen. InitBase
 * comes first: Bind fills the public widget fields and hooks up those with a collider, and
 * AddTweens prepares the tweens that a subclass asks for. EnterScene and LeaveScene then play
 * these forwards or backwards, and m_status follows, changing to its resting value when the last
 * tween reports its end. The same status gates pointer events, which get through only while the
 * panel stands still on the screen.
 */
using System.Reflection;

namespace Client;

/// A panel of widgets. Its public fields find their widgets by name, its buttons tell it what pointers do to them while it
/// stands on the screen, and it can come and go in motion.
public abstract class BasePanelU5 : Component
{
    public enum PanelStatus { ENTERING_SCREEN = 0, ALREADY_ENTER_SCREEN = 1, LEAVEING_SCREEN = 2, ALREADY_LEAVE_SCREEN = 3 }

    Component[] m_arrComponents = [];
    Action<GameObject>? m_mouseClickCallBack;
    Action<GameObject, bool>? m_mouseHoverCallBack, m_mousePressCallBack;
    Action<GameObject, Vector2>? m_mouseDragCallBack;
    Action<GameObject, GameObject>? m_mouseDropCallBack;
    ScaleTween? m_tweenScale;
    MoveTween? m_tweenPosition;
    AlphaTween? m_tweenAlpha;
    /// <summary>
    /// True means that this kind of motion has finished or is absent, so nothing waits for it.
    /// </summary>
    bool m_moveFinal = true, m_alphaFinal = true, m_scaleFinal = true;

    [NotAuthored] public PanelStatus m_status = PanelStatus.ALREADY_LEAVE_SCREEN;

    // ---- what pointers do to the buttons

    public virtual void OnClick(GameObject go) { }
    public virtual void OnHover(GameObject go, bool bState) { }
    public virtual void OnPress(GameObject go, bool state) { }
    public virtual void OnDrag(GameObject go, Vector2 delta) { }
    public virtual void OnDrop(GameObject go, GameObject draggedObject) { }

    /// <summary>
    /// There is one slot per kind of event: registering again replaces the earlier callback, and
    /// null removes it.
    /// </summary>
    public void registerMouseClick(Action<GameObject>? cb) => m_mouseClickCallBack = cb;
    public void registerMouseHover(Action<GameObject, bool>? cb) => m_mouseHoverCallBack = cb;
    public void RegisterEventPressCallBack(Action<GameObject, bool>? cb) => m_mousePressCallBack = cb;
    public void RegisterEventDragCallBack(Action<GameObject, Vector2>? cb) => m_mouseDragCallBack = cb;
    public void RegisterEventDropCallBack(Action<GameObject, GameObject>? cb) => m_mouseDropCallBack = cb;

    public void AddClick(GameObject go)
    {
        // Assigns the handlers and so replaces those set on this listener before. Subclasses can
        // call it for objects that Bind does not hook up.
        var listener = WidgetListener.Get(go);
        (listener.onClick, listener.onHover, listener.onPress, listener.onDrag, listener.onDrop) = (EventClick, EventHover, EventPress, EventDrag, EventDrop);
    }

    bool IsThere => m_status == PanelStatus.ALREADY_ENTER_SCREEN;

    public void EventClick(GameObject go)
    {
        // Clicks during entering and leaving are dropped, not kept for later.
        if (!IsThere) return;
        OnClick(go);
        m_mouseClickCallBack?.Invoke(go);
    }

    public void EventHover(GameObject go, bool state) => Tell(OnHover, m_mouseHoverCallBack, go, state);
    public void EventPress(GameObject go, bool state) => Tell(OnPress, m_mousePressCallBack, go, state);
    public void EventDrag(GameObject go, Vector2 delta) => Tell(OnDrag, m_mouseDragCallBack, go, delta);
    public void EventDrop(GameObject go, GameObject draggedObject) => Tell(OnDrop, m_mouseDropCallBack, go, draggedObject);

    void Tell<T>(Action<GameObject, T> own, Action<GameObject, T>? registered, GameObject go, T what)
    {
        if (!IsThere) return;
        // The override in the subclass hears the event first. The registered callback follows even
        // if that override has just begun to take the panel off the screen.
        own(go, what);
        registered?.Invoke(go, what);
    }

    // ---- setting up

    public virtual void InitBase()
    {
        Bind();
        AddTweens();
    }

    /// The panel may be switched off as a whole; what is switched off inside it stays unbound.
    internal void Bind()
    {
        m_arrComponents = [.. gameObject.GetComponentsInChildren<Component>()];
        foreach (var field in GetType().GetFields(BindingFlags.Public | BindingFlags.Instance))
        {
            // A field that already holds a component is left alone, and as the loop moves on here,
            // its widget gets no AddClick either.
            if (!field.FieldType.Name.StartsWith("UI") || field.GetValue(this) is Component known && known != null) continue;
            // Name and exact type both have to match: a public UILabel field m_lbNum takes the
            // first UILabel whose Name is "m_lbNum", and a subclass of UILabel does not count.
            var widget = Array.Find(m_arrComponents, c => c.Name == field.Name && c.GetType() == field.FieldType);
            if (widget == null) continue;
            field.SetValue(this, widget);
            // Widgets without a BoxCollider are bound but get no pointer handlers.
            if (widget.GetComponent<BoxCollider>() is not null) AddClick(widget.gameObject);
        }
    }

    // ---- coming and going in motion. Each step answers whether the panel wants it, and may change what the next one gets.

    protected virtual bool SetMoveTween(ref float offsetX, ref float offsetY, ref float duration, ref Ease method) => false;
    protected virtual bool SetAlphaTween(ref float startAlpha, ref float endAlpha, ref float duration, ref Ease method) => false;
    protected virtual bool SetScaleTween(ref float scaleX, ref float scaleY, ref float duration, ref Ease method) => false;

    /// Swings a little over its end.
    protected virtual AnimationCurve? getScaleCurve() => new(new(0, 0), new(.433f, 1.06f), new(.587f, .973f), new(.732f, 1.014f), new(.88f, 1.001f), new(1, 1));
    protected virtual AnimationCurve? getAlphaCurve() => null;

    void AddTweens()
    {
        // One duration and one method pass through all three questions. If SetMoveTween sets the
        // duration to .3, the scale and alpha tweens get .3 too unless they set their own, even
        // when it answers false.
        float offsetX = 0, offsetY = 0, duration = 1, scaleX = 1, scaleY = 1, startAlpha = 1, endAlpha = 1;
        var method = Ease.Linear;
        if (SetMoveTween(ref offsetX, ref offsetY, ref duration, ref method))
        {
            m_tweenPosition = MoveTween.On(gameObject);
            // The position at this moment becomes the resting place, so the panel has to stand
            // there when InitBase runs. An offsetY of -500 makes it enter from y - 500 and leave
            // the same way.
            m_tweenPosition.to = transform.LocalPosition;
            m_tweenPosition.from = m_tweenPosition.to + new Vector3(offsetX, offsetY, 0);
            Start(m_tweenPosition, () => CallMoveTween(m_tweenPosition), duration, method, null);
        }
        if (SetScaleTween(ref scaleX, ref scaleY, ref duration, ref method))
        {
            m_tweenScale = ScaleTween.On(gameObject);
            (m_tweenScale.from, m_tweenScale.to) = (new(scaleX, scaleY, 0), transform.LocalScale);
            Start(m_tweenScale, () => CallScaleTween(m_tweenScale), duration, method, getScaleCurve());
        }
        if (SetAlphaTween(ref startAlpha, ref endAlpha, ref duration, ref method))
        {
            m_tweenAlpha = AlphaTween.On(gameObject);
            (m_tweenAlpha.from, m_tweenAlpha.to) = (startAlpha, endAlpha);
            Start(m_tweenAlpha, () => CallAlphaTween(m_tweenAlpha), duration, method, getAlphaCurve());
        }
        // With no motion to wait for, the panel counts as being on the screen at once and takes
        // pointer events.
        if (m_tweenPosition == null && m_tweenScale == null && m_tweenAlpha == null) m_status = PanelStatus.ALREADY_ENTER_SCREEN;
    }

    static void Start(WidgetTween tween, Action finished, float duration, Ease method, AnimationCurve? curve)
    {
        (tween.onFinished, tween.duration, tween.method, tween.curve, tween.Enabled) = (finished, duration, method, curve, false);
        // Comes after the settings and leaves the tween disabled, so that the motion waits for
        // Play.
        tween.ResetToBeginning();
    }

    public void EnterScene()
    {
        // A call while the panel is moving or already there is ignored, so one motion cannot cut
        // into another.
        if (m_status == PanelStatus.ALREADY_LEAVE_SCREEN) Play(PanelStatus.ENTERING_SCREEN);
    }

    public void LeaveScene()
    {
        if (m_status == PanelStatus.ALREADY_ENTER_SCREEN) Play(PanelStatus.LEAVEING_SCREEN);
    }

    void Play(PanelStatus status)
    {
        gameObject.SetActive(true);
        m_status = status;
        (m_moveFinal, m_scaleFinal, m_alphaFinal) = (m_tweenPosition == null, m_tweenScale == null, m_tweenAlpha == null);
        // Status and flags are set before the first tween starts, because CheckFinal reads them
        // when a tween reports its end.
        foreach (var tween in new WidgetTween?[] { m_tweenPosition, m_tweenScale, m_tweenAlpha })
            if (tween == null) continue;
            else if (status == PanelStatus.ENTERING_SCREEN) tween.PlayForward();
            else tween.PlayReverse();
    }

    /// <summary>
    /// An override of these three has to call the base method; otherwise its flag stays false and
    /// the panel remains in its entering or leaving state.
    /// </summary>
    public virtual void CallMoveTween(MoveTween tweenPosition) { m_moveFinal = true; CheckFinal(); }
    public virtual void CallScaleTween(ScaleTween tweenScale) { m_scaleFinal = true; CheckFinal(); }
    public virtual void CallAlphaTween(AlphaTween tweenAlpha) { m_alphaFinal = true; CheckFinal(); }

    void CheckFinal()
    {
        // The slowest tween decides: with a move of .3 and a fade of .5 seconds, the first call
        // returns here and the second completes the change.
        if (!m_moveFinal || !m_scaleFinal || !m_alphaFinal) return;
        if (m_status == PanelStatus.LEAVEING_SCREEN)
        {
            m_status = PanelStatus.ALREADY_LEAVE_SCREEN;
            // Switched off only after the motion, since the tweens sit on this same object.
            gameObject.SetActive(false);
        }
        else if (m_status == PanelStatus.ENTERING_SCREEN) m_status = PanelStatus.ALREADY_ENTER_SCREEN;
    }
}
