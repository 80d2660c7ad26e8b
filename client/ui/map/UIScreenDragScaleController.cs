namespace Client;

/// Lets the player move a map that is larger than the screen with one finger or the mouse, and zoom it with two or the wheel.
/// It has soft edges, glides on when let go, and can be moved by scripts. All distances are in the space of its parent; what
/// a number says of a "frame" is meant for sixtieths of a second, whatever the screen does.
public sealed partial class UIScreenDragScaleController : CanvasElement
{
    public enum State { Static, MovingOrZooming }

    /// Width of the soft strip at each edge, and the share of the way back that is made in a frame.
    public float m_dragBounce = 50, m_dragBounceFactor = .1f;
    /// Share of the speed that a frame of gliding costs.
    public float m_dragFactor = .1f;
    /// Where the scale comes to rest: as written last, and never so small that the screen is wider than the map.
    [Authored] public float m_scaleMin { get => Math.Max(field, least); set; } = .5f;
    [Authored] public float m_scaleMax { get => Math.Max(field, m_scaleMin); set; } = 2;
    public float m_scaleFactor = .1f;
    /// How far two fingers get beyond that.
    public float m_scaleInBounce = .2f, m_scaleOutBounce = .05f;
    /// Of a double tap.
    public float m_defaultScale = 1;

    public event Action<State>? StateChangedEvent;

    RectTransform m_selfRt = null!, m_parentRt = null!;
    Vector2 m_minScreen, m_maxScreen;
    float least;
    bool m_touchEnable = true;
    State m_state;
    (Vector2 Position, float Scale)? last;

    Camera? Eye => GetComponentInParent<Canvas>()?.EventCamera;
    Vector2 Centre => (m_minScreen + m_maxScreen) / 2;
    float Scale => m_selfRt.LocalScale.X;
    Vector2 Position => new(m_selfRt.LocalPosition.X, m_selfRt.LocalPosition.Y);

    // Where the map's place may be: its edges never come inside the screen's.
    Vector2 SELF_MIN => m_maxScreen - m_selfRt.rect.Max * Scale;
    Vector2 SELF_MAX => m_minScreen - m_selfRt.rect.Min * Scale;

    // ---- for scripts

    public bool TOUCH_ENABLE
    {
        get => m_touchEnable;
        set
        {
            m_touchEnable = value;
            if (!value) m_bDrag = m_bScale = false;
        }
    }

    public State STATE
    {
        get => m_state;
        set
        {
            if (m_state == value) return;
            m_state = value;
            StateChangedEvent?.Invoke(value);
        }
    }

    /// Takes the map from the player, and tells when it has come to rest.
    public void Stop(Action? callback)
    {
        TOUCH_ENABLE = false;
        if (m_state == State.Static)
        {
            callback?.Invoke();
            return;
        }
        StateChangedEvent += AtRest;

        void AtRest(State state)
        {
            if (state != State.Static) return;
            StateChangedEvent -= AtRest;
            callback?.Invoke();
        }
    }

    /// Where the map must be for a point of it to lie in the middle.
    public Vector2 TransformPoint(float x, float y) => Centre - new Vector2(x, y) * Scale;

    // ---- the frame

    public override void OnCreate() => (m_selfRt, m_parentRt) = (rectTransform, (RectTransform)transform.Parent!);

    /// Two fingers get as far as was written, and it comes to rest before that.
    public override void OnFirstFrame() => m_scaleMin += m_scaleOutBounce;

    /// Fingers may be gone when it is seen again.
    public override void OnDisable() => m_bDrag = m_bScale = false;

    public override void OnFrame()
    {
        FindScreen();
        if (m_touchEnable) TakeInput();
        else if (m_bAutoMove) AutoMove();
        else if (m_bAutoZoom) AutoZoom();
        if (!m_bScale) SpringScale();
        if (!m_bDrag && !m_bScale && !m_bAutoMove && !m_bAutoZoom) Glide();

        (Vector2 Position, float Scale) now = (Position, Scale);
        STATE = m_bDrag || m_bScale || last is { } before && before.Position != now.Position && before.Scale != now.Scale ? State.MovingOrZooming : State.Static;
        last = now;
    }

    /// Also after the player has resized the window.
    void FindScreen()
    {
        var display = World.Current.Display;
        m_parentRt.ScreenToLocal(Vector2.Zero, Eye, out var min);
        m_parentRt.ScreenToLocal(new(display.Width, display.Height), Eye, out var max);
        if ((min, max) == (m_minScreen, m_maxScreen)) return;
        (m_minScreen, m_maxScreen) = (min, max);
        least = (max.X - min.X) / Math.Max(m_selfRt.rect.width, 1) + m_scaleOutBounce;
    }

    // ---- place and scale

    /// Sets the map down as near as the edges allow, or the soft strips where it may not rest.
    void AdaptLocalPosition(Vector2 to, bool bBounce) => m_selfRt.LocalPosition = new(Inside(to, bBounce ? m_dragBounce : 0), 0);

    Vector2 Inside(Vector2 p, float margin)
    {
        Vector2 min = SELF_MIN + new Vector2(margin), max = SELF_MAX - new Vector2(margin);
        return new(Inside(p.X, min.X, max.X), Inside(p.Y, min.Y, max.Y));
    }

    /// What is smaller than the screen stays in its middle.
    static float Inside(float x, float min, float max) => min > max ? (min + max) / 2 : Math.Clamp(x, min, max);

    void SetScale(float scale) => m_selfRt.LocalScale = new(scale, scale, 0);

    /// Keeps the point of the map that was under the fingers there.
    void ScaleAroundFingers(float scale)
    {
        SetScale(scale);
        AdaptLocalPosition(m_centerInParent - m_centerInSelf * scale, false);
    }

    void SpringScale()
    {
        var rest = Math.Clamp(Scale, m_scaleMin, m_scaleMax);
        if (Scale != rest) ScaleAroundFingers(Math.Abs(Scale - rest) < 1e-4f ? rest : float.Lerp(Scale, rest, Share(.5f)));
    }

    /// The share of a way that this frame makes, where a sixtieth of a second makes the given one.
    static float Share(float ofFrame) => 1 - MathF.Pow(1 - ofFrame, Time.Delta * 60);
}
