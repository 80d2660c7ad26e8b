/*
 * Turns touches and the wheel into drags, zooms and taps. TakeInput handles one frame: a single
 * touch goes to TakeDrag, the first two of several to TakePinch, the wheel to TakeWheel, and the
 * positions are kept in lastTouches for comparison in the next frame. A drag leaves its speed in
 * m_dragEndSpeed, from which Glide carries on; pinch and wheel both end in ZoomAt.
 */
namespace Client;

// What the player does with the map.
public sealed partial class UIScreenDragScaleController
{
    const float FastestFling = 5000, DoubleTap = .5f, Rest = .1f, StillATap = 10;

    bool m_bDrag, m_bScale, alone;
    Vector2 m_lastDragPoint, m_dragEndSpeed, m_centerInParent, m_centerInSelf;
    (Vector2 First, Vector2 Second) lastTouches;
    float m_lastDistance;
    double m_lastDragTime;
    double? m_lastClickTime;

    public void StopDrag() => (m_bDrag, m_dragEndSpeed) = (false, Vector2.Zero);

    void TakeInput()
    {
        var input = World.Current.Input;
        var touches = input.Touches;
        // Only a touch that begins by itself sets this again, so the last finger lifted after a
        // pinch is no tap.
        if (touches.Count > 1) alone = false;
        else if (touches.Count == 1 && touches[0].began) alone = true;
        if (touches.Count == 1) TakeDrag(touches[0]);
        else if (touches.Count > 1) TakePinch(touches[0], touches[1]);
        if (input.Wheel != 0 && !m_bScale) TakeWheel(input.PointerPosition, input.Wheel);
        if (touches.Count == 0) return;
        lastTouches = (touches[0].position, touches[^1].position);
        if (alone && touches[0].ended && Vector2.Distance(touches[0].start, touches[0].position) < StillATap) TakeTap();
    }

    Vector2 InParent(Vector2 screen)
    {
        m_parentRt.ScreenToLocal(screen, Eye, out var local);
        return local;
    }

    // ---- one finger

    void TakeDrag(in Touch touch)
    {
        // Drag runs only when the finger has moved, so m_lastDragTime holds the last movement, not
        // the last frame. The check for rest below relies on that.
        if (touch.began) (m_bDrag, m_dragEndSpeed, m_lastDragTime, m_lastDragPoint) = (true, Vector2.Zero, Time.Frame, InParent(touch.position));
        else if (m_bDrag && touch.position != lastTouches.First) Drag(InParent(touch.position));
        if (!touch.ended) return;
        m_bDrag = false;
        // A finger that has come to rest throws nothing.
        m_dragEndSpeed = Time.Frame - m_lastDragTime > Rest ? Vector2.Zero : Vector2.Clamp(m_dragEndSpeed, new(-FastestFling), new(FastestFling));
    }

    void Drag(Vector2 to)
    {
        var way = to - m_lastDragPoint;
        Vector2 at = Position, min = SELF_MIN, max = SELF_MAX;
        AdaptLocalPosition(at + way * new Vector2(Ease(at.X, way.X, min.X, max.X, .5f), Ease(at.Y, way.Y, min.Y, max.Y, 1)), false);
        var seconds = (float)(Time.Frame - m_lastDragTime);
        // The newest speed weighs nine tenths: 1000 followed by 500 gives 550. Two calls in one
        // frame have no time between them and leave the speed alone.
        if (seconds > 0) m_dragEndSpeed = Vector2.Lerp(m_dragEndSpeed, way / seconds, .9f);
        (m_lastDragPoint, m_lastDragTime) = (to, Time.Frame);
    }

    /// The soft strips give way less and less, but only outwards.
    float Ease(float at, float way, float min, float max, float most)
    {
        // Room is measured in the direction of the way. With m_dragBounce 100 and 40 left to the
        // edge, a way outwards shrinks to .4, times most; back inwards the far edge counts, and
        // the way stays whole.
        var room = way > 0 ? max - at : at - min;
        return way == 0 || room >= m_dragBounce ? 1 : Math.Clamp(room / m_dragBounce, 0, 1) * most;
    }

    // ---- two fingers, or the wheel

    void TakePinch(in Touch first, in Touch second)
    {
        var distance = Vector2.Distance(first.position, second.position);
        if (first.began || second.began)
        {
            // Clears m_bDrag as well, so a finger left over from the pinch drags nothing until it
            // is put down anew.
            StopDrag();
            (m_bScale, m_lastDistance) = (true, distance);
            LogPinch("开始放大");
        }
        else if (first.ended || second.ended)
        {
            m_bScale = false;
            LogPinch("放大结束");
        }
        else if (m_bScale && (first.position, second.position) != lastTouches)
        {
            // Linear in the distance: fingers 60 further apart add m_scaleFactor once.
            ZoomAt((first.position + second.position) / 2, Scale + (distance - m_lastDistance) * m_scaleFactor / 60);
            m_lastDistance = distance;
            LogPinch("正在放大");
        }
    }

    void TakeWheel(Vector2 pointer, float notches)
    {
        m_dragEndSpeed = Vector2.Zero;
        // By powers, so that notches back undo notches forth: at m_scaleFactor .1, two give 1.21
        // times the scale, and two back divide by it, within the limits.
        ZoomAt(pointer, Scale * MathF.Pow(1 + m_scaleFactor, notches));
    }

    void ZoomAt(Vector2 screen, float scale)
    {
        // Both centres are the same screen point, taken at the old scale before ScaleAroundFingers
        // runs.
        m_centerInParent = InParent(screen);
        m_selfRt.ScreenToLocal(screen, Eye, out m_centerInSelf);
        ScaleAroundFingers(Math.Clamp(scale, m_scaleMin - m_scaleOutBounce, m_scaleMax + m_scaleInBounce));
    }

    static void LogPinch(string what)
    {
        Log.Info(what);
        var touches = World.Current.Input.Touches;
        Log.Info($"touchCount = {touches.Count}:{string.Concat(touches.Select(t => (t.began ? "Began" : t.ended ? "Ended" : "Moved") + "|"))}");
    }

    void TakeTap()
    {
        // AutoZoom switches touch off, so the callback has to switch it on again. Before the first
        // tap the time is null, and that tap cannot pass for a second one.
        if (m_touchEnable && m_lastClickTime is { } before && Time.Frame - before < DoubleTap) AutoZoom(m_defaultScale, () => TOUCH_ENABLE = true);
        m_lastClickTime = Time.Frame;
    }
}
