/*
 * Moves the map without a finger, one frame at a time. Glide spends the speed a drag has left and
 * then draws the map out of the soft strips. AutoMoveByTime and AutoZoom with a scale set up a
 * travel, which the methods of no parameters carry out; starting one clears the flag of the other.
 * Both switch TOUCH_ENABLE off, and switching it on is left to the callback or caller.
 */
namespace Client;

// How the map moves by itself: gliding on, and where scripts send it.
public sealed partial class UIScreenDragScaleController
{
    const float Still = .01f, Slow = 50;

    bool m_bAutoMove, m_bAutoZoom;
    float m_autoMoveDuration, m_autoMoveTime, m_autoZoomScale, m_autoZoomFactor;
    Vector2 m_autoMoveBeginPosition, m_autoMoveEndPosition, m_autoZoomTmp;
    Action? m_autoMoveCallback, m_autoZoomCallback;

    // ---- gliding

    void Glide()
    {
        var at = Position;
        at.X = Glide(at.X, ref m_dragEndSpeed.X, SELF_MIN.X, SELF_MAX.X, false);
        at.Y = Glide(at.Y, ref m_dragEndSpeed.Y, SELF_MIN.Y, SELF_MAX.Y, true);
        if (at != Position) AdaptLocalPosition(at, false);
    }

    float Glide(float at, ref float speed, float min, float max, bool upwards)
    {
        // The pull back to the inner border of a strip waits until the speed is spent.
        if (Math.Abs(speed) <= Still)
            return at > max - m_dragBounce ? float.Lerp(at, max - m_dragBounce, Share(m_dragBounceFactor))
                : at < min + m_dragBounce ? float.Lerp(at, min + m_dragBounce, Share(m_dragBounceFactor)) : at;

        var kept = 1 - m_dragFactor;
        for (var frames = Time.Delta * 60; frames > 1e-4f && speed != 0; frames--)
        {
            // Steps of a sixtieth of a second keep the way independent of the frame rate. With
            // kept = .9, a half step covers .513 of a frame's way and the next, slowed to .949,
            // covers .487: together one whole step.
            var part = Math.Min(frames, 1);
            // As far as a whole frame goes at this speed, or the part of it that leaves the same way in all.
            at += speed / 60 * (part == 1 || kept is <= 0 or >= 1 ? part : (1 - MathF.Pow(kept, part)) / (1 - kept));
            var soft = at > max - m_dragBounce || at < min + m_dragBounce;
            if (at >= max || at <= min || soft && speed < Slow) speed = 0;
            else speed *= MathF.Pow(soft && !upwards ? .5f : kept, part);
        }
        return at;
    }

    // ---- sent by scripts

    public void AutoMoveByTime(float x, float y, float duration, Action? callback)
    {
        TOUCH_ENABLE = false;
        (m_bAutoMove, m_bAutoZoom, m_autoMoveTime, m_autoMoveDuration, m_autoMoveCallback) = (true, false, 0, duration, callback);
        (m_autoMoveBeginPosition, m_autoMoveEndPosition) = (Position, Inside(TransformPoint(x, y), m_dragBounce));
    }

    /// <summary>
    /// 300 units at speed 150 take 2 seconds. A speed of 0 or less gives no duration, and the first
    /// step arrives.
    /// </summary>
    public void AutoMoveBySpeed(float x, float y, float speed, Action? callback) =>
        AutoMoveByTime(x, y, speed > 0 ? Vector2.Distance(Position, Inside(TransformPoint(x, y), m_dragBounce)) / speed : 0, callback);

    void AutoMove()
    {
        m_autoMoveTime = Math.Min(m_autoMoveDuration, m_autoMoveTime + Time.Delta);
        // Starts and ends gently: a quarter of the time covers about .15 of the way, half of it
        // .5. No duration goes straight to the end instead of dividing by zero.
        var share = m_autoMoveDuration <= 0 ? 1 : (1 - MathF.Cos(MathF.PI * m_autoMoveTime / m_autoMoveDuration)) / 2;
        m_selfRt.LocalPosition = new(Vector2.Lerp(m_autoMoveBeginPosition, m_autoMoveEndPosition, share), 0);
        if (m_autoMoveTime < m_autoMoveDuration) return;
        // Cleared before the callback, which may start another move; afterwards it would stop that
        // one.
        m_bAutoMove = false;
        Finish(ref m_autoMoveCallback);
    }

    public void AutoZoom(float scale, Action? callback)
    {
        TOUCH_ENABLE = false;
        (m_bAutoMove, m_bAutoZoom, m_autoZoomCallback) = (false, true, callback);
        m_autoZoomScale = Math.Clamp(scale, m_scaleMin, m_scaleMax);
        m_autoZoomFactor = Scale > m_autoZoomScale ? -1 : 1;
        // Position with the scale divided out, so each step can set it in proportion: 100 at scale
        // 2 is kept as 50 and becomes 150 at scale 3.
        m_autoZoomTmp = Position / Scale;
    }

    void AutoZoom()
    {
        // A sixtieth more or less for each sixtieth of a second, so growing for one second
        // multiplies the scale by about 2.7 at any frame rate.
        var scale = Scale * MathF.Pow(1 + m_autoZoomFactor / 60, Time.Delta * 60);
        // Lands exactly on the wanted scale, which the comparison below needs in order to end the
        // zoom.
        scale = m_autoZoomFactor > 0 ? Math.Min(scale, m_autoZoomScale) : Math.Max(scale, m_autoZoomScale);
        SetScale(scale);
        AdaptLocalPosition(m_autoZoomTmp * scale, true);
        if (scale != m_autoZoomScale) return;
        m_bAutoZoom = false;
        Finish(ref m_autoZoomCallback);
    }

    /// The callback may send the map on.
    static void Finish(ref Action? callback)
    {
        // Emptied before the call, or a new callback set during it would be wiped out.
        var call = callback;
        callback = null;
        call?.Invoke();
    }
}
