/*
 * Moves an object along a quadratic Bezier curve in world or local space, reports completion and
 * then removes the component. BezierUtil.Add attaches the component and calls Init, which stores
 * the curve and arms it; until then OnFrame does nothing. OnFrame adds up the time and eases it
 * into a place on the curve.
 */
namespace Client;

/// Moves its object once along a curve with one control point, then removes itself.
public sealed class BezierMove : Component
{
    public enum Ease { Linear, InQuad, OutQuad, InOutQuad, InSine, OutSine, InOutSine }
    public enum Event { Complete }
    public delegate void EventCallback(Event e);

    /// <summary>
    /// Indexed by the number of the nested Ease, so both must keep the same order.
    /// </summary>
    static readonly Engine.Ease[] eases =
        [Engine.Ease.Linear, Engine.Ease.InQuad, Engine.Ease.OutQuad, Engine.Ease.InOutQuad, Engine.Ease.InSine, Engine.Ease.OutSine, Engine.Ease.InOutSine];

    Vector3 m_p0, m_p1, m_p2;
    EventCallback? m_callback;
    bool m_startEnable, m_isLocal;
    float m_tmpTime, m_duration;
    Engine.Ease m_ease;

    public void Init(Vector3 startPoint, Vector3 controlPoint, Vector3 endPoint, bool isLocal, float duration, Ease ease, EventCallback? callback)
    {
        (m_p0, m_p1, m_p2) = (startPoint, controlPoint, endPoint);
        (m_isLocal, m_duration, m_callback) = (isLocal, duration, callback);
        // A number outside the table, as a script might pass, moves linearly.
        m_ease = (int)ease >= 0 && (int)ease < eases.Length ? eases[(int)ease] : Engine.Ease.Linear;
        (m_tmpTime, m_startEnable) = (0, true);
    }

    public override void OnFrame()
    {
        if (!m_startEnable) return;
        m_tmpTime = Math.Min(m_tmpTime + Time.Delta, m_duration);
        bool isThere = m_tmpTime >= m_duration;                 // at once, where there is no time for it
        // The last frame takes exactly 1, which lands on the end point and avoids dividing by a
        // duration of zero.
        float e = isThere ? 1 : Easing.At(m_ease, m_tmpTime / m_duration), rest = 1 - e;
        // Halfway, with e at .5, the three points weigh .25, .5 and .25.
        var place = rest * rest * m_p0 + 2 * e * rest * m_p1 + e * e * m_p2;
        if (m_isLocal) transform.LocalPosition = place;
        else transform.Position = place;
        if (!isThere) return;
        // Disarmed before the callback, so that no later frame can report completion again.
        m_startEnable = false;
        m_callback?.Invoke(Event.Complete);
        ResLoader.Destroy(this);
    }
}

public static class BezierUtil
{
    public static void Add(GameObject go, Vector3 startPoint, Vector3 controlPoint, Vector3 endPoint, bool isLocal, float duration, BezierMove.Ease ease, BezierMove.EventCallback? callback) =>
        go.AddComponent<BezierMove>().Init(startPoint, controlPoint, endPoint, isLocal, duration, ease, callback);
}
