/*
 * Holds the actions an ActManager can run: moving, scaling, turning, waiting and calling back,
 * along with the Bezier curves. The manager sets m_gameObject, calls StartAction once and then
 * OnUpdate each frame until the state is ST_END. OnUpdate turns elapsed time into a share of the
 * duration and passes it to Show, which subclasses override to place the object; Arrive handles
 * the last step. Starting values are read in StartAction and not in the constructor, so an action
 * in a sequence begins where the one before it has left the object.
 */
namespace Client;

/// Something that an `ActManager` does to its object over time.
public abstract class ActBase(float duration = 0)
{
    public enum STATE { ST_NO = 0, ST_RUN = 1, ST_END = 2 }

    public uint m_iKey;
    public GameObject? m_gameObject;
    public STATE m_iState;
    public float m_duration = duration, m_fTime;

    /// <summary>
    /// Valid once the action has been added to a manager, which sets m_gameObject.
    /// </summary>
    protected Transform Body => m_gameObject!.transform;

    public virtual void StartAction()
    {
        m_fTime = 0;
        m_iState = STATE.ST_RUN;
    }

    public virtual void OnUpdate(float dt)
    {
        if (m_iState != STATE.ST_RUN) return;
        // With a duration of 1 and frames of .4, Show gets .4 and .8, and the third frame calls
        // Arrive. A duration of 0 goes straight to Arrive, so the division by it is not reached.
        m_fTime = MathF.Min(m_fTime + dt, m_duration);
        if (m_fTime < m_duration) Show(m_fTime / m_duration);
        else
        {
            Arrive();
            m_iState = STATE.ST_END;
        }
    }

    /// `rate`: the share of the duration that has passed.
    protected virtual void Show(float rate) { }
    /// <summary>
    /// Showing exactly 1 puts the object on its end value, however uneven the frames were.
    /// </summary>
    protected virtual void Arrive() => Show(1);
}

/// What moves its object, in the space of the parent or of the world.
public abstract class ActMove(float duration, bool isLocal) : ActBase(duration)
{
    public bool m_isLocal = isLocal;

    protected Vector3 Position
    {
        get => m_isLocal ? Body.LocalPosition : Body.Position;
        set
        {
            if (m_isLocal) Body.LocalPosition = value;
            else Body.Position = value;
        }
    }
}

public class ActMoveTo(float duration, Vector3 ptEndPos, bool isLocal) : ActMove(duration, isLocal)
{
    public Vector3 m_ptInitPos, m_ptEndPos = ptEndPos;

    public override void StartAction()
    {
        base.StartAction();
        // Read after m_gameObject is set, and in the space that m_isLocal names, which has to be
        // that of m_ptEndPos.
        m_ptInitPos = Position;
    }

    protected override void Show(float rate) => Position = Vector3.Lerp(m_ptInitPos, m_ptEndPos, rate);
}

public class ActScaleTo(float duration, Vector3 scaleEnd) : ActBase(duration)
{
    public Vector3 m_scaleInit, m_scaleEnd = scaleEnd;

    public override void StartAction()
    {
        base.StartAction();
        m_scaleInit = Body.LocalScale;
    }

    protected override void Show(float rate) => Body.LocalScale = Vector3.Lerp(m_scaleInit, m_scaleEnd, rate);
}

/// Turns each angle on its own way, so that 350 to 10 degrees is nearly a full turn back.
public class ActRotateTo(float duration, Vector3 rotEnd, bool isLocal) : ActBase(duration)
{
    public Vector3 m_rotInit, m_rotEnd = rotEnd;
    public bool m_isLocal = isLocal;

    public override void StartAction()
    {
        base.StartAction();
        var angles = Rotations.ToEuler(m_isLocal ? Body.LocalRotation : Body.Rotation);
        // The start is brought to positive angles, but the end is taken as given. From 350, a
        // target of 370 turns 20 degrees forward, while 10 turns 340 back; a start of -10 counts
        // as 350 as well.
        m_rotInit = new(Positive(angles.X), Positive(angles.Y), Positive(angles.Z));
    }

    static float Positive(float degrees) => degrees < 0 ? degrees + 360 : degrees;

    protected override void Show(float rate)
    {
        // Blends the three angles and not the rotations, so targets beyond 360 degrees keep their
        // extra turns on the way.
        var rotation = Rotations.Euler(Vector3.Lerp(m_rotInit, m_rotEnd, rate));
        if (m_isLocal) Body.LocalRotation = rotation;
        else Body.Rotation = rotation;
    }
}

/// <summary>
/// Shows nothing and lets its time run out, which holds up the actions behind it in a sequence.
/// Among the spawned actions it delays none of the others.
/// </summary>
public class ActDelayTime(float fduration) : ActBase(fduration);

/// Over as soon as it has begun.
public class ActCallBack(object? objData, ActCallBack.ActCallBackFunc? callBackFunc) : ActBase
{
    public delegate void ActCallBackFunc(GameObject? gameObj, object? objData);

    public ActCallBackFunc? m_actCallBackFunc = callBackFunc;
    public object? m_objData = objData;

    public override void StartAction()
    {
        m_fTime = 0;
        // Set before the call, so that a callback may add this same action again: Add then sets
        // ST_NO, and nothing here overwrites it.
        m_iState = STATE.ST_END;
        m_actCallBackFunc?.Invoke(m_gameObject, m_objData);
    }
}

/// Stays where its last step before the end has brought it.
public class ActBezierMove : ActMove
{
    public enum Ease { Linear = 0, InQuad = 1, OutQuad = 2, InOutQuad = 3, InSine = 4, OutSine = 5, InOutSine = 6 }

    public delegate float EasingFunction(float start, float end, float value);

    public Bezier2Order m_myBezier;
    public EasingFunction easeFunc;

    /// <summary>
    /// The curve is fixed here, and the object's own position is not read: the first step puts it
    /// on the curve wherever it was.
    /// </summary>
    public ActBezierMove(Vector3 startPoint, Vector3 controlPoint, Vector3 endPoint, bool isLocal, float duration, Ease ease) : base(duration, isLocal)
    {
        m_myBezier = new(startPoint, controlPoint, endPoint);
        var kind = ease switch
        {
            Ease.InQuad => Engine.Ease.InQuad,
            Ease.OutQuad => Engine.Ease.OutQuad,
            Ease.InOutQuad => Engine.Ease.InOutQuad,
            Ease.InSine => Engine.Ease.InSine,
            Ease.OutSine => Engine.Ease.OutSine,
            Ease.InOutSine => Engine.Ease.InOutSine,
            _ => Engine.Ease.Linear,
        };
        // The kind is captured once. Replacing easeFunc later changes the motion, as Show asks it
        // anew at each step with start 0 and end 1.
        easeFunc = (start, end, value) => float.Lerp(start, end, Easing.At(kind, value));
    }

    protected override void Show(float rate) => Position = m_myBezier.GetPointAtRate(easeFunc(0, 1, rate));
    /// <summary>
    /// Without the final Show(1), a duration of 1 in frames of .4 ends at the point for .8, short
    /// of the end point.
    /// </summary>
    protected override void Arrive() { }
}

/// As if thrown; it stays where its last step before the end has brought it.
public class ActParabolaMove(float duration, Vector3 ptA, Vector3 speed, bool isLocal) : ActMove(duration, isLocal)
{
    public Vector3 m_ptA = ptA, m_speed = speed, m_ptInitPos;

    public override void StartAction()
    {
        base.StartAction();
        m_ptInitPos = Position;
    }

    /// <summary>
    /// Works with seconds and not with `rate`; the duration just says when to stop. There is no
    /// factor of one half, so m_ptA is half the acceleration: speed (3, 10, 0) and m_ptA (0, -5, 0)
    /// give an offset of (6, 0, 0) after 2 seconds.
    /// </summary>
    protected override void Show(float rate) => Position = m_ptInitPos + m_speed * m_fTime + m_ptA * (m_fTime * m_fTime);
    protected override void Arrive() { }
}

public class Bezier2Order(Vector3 p0, Vector3 p1, Vector3 p2)
{
    public Vector3 m_p0 = p0, m_p1 = p1, m_p2 = p2;

    /// <summary>
    /// The weights add up to 1: r = 0 gives m_p0, r = 1 gives m_p2, and r = .5 mixes them as .25,
    /// .5 and .25. r is not clamped, so values outside 0 to 1 run past the ends.
    /// </summary>
    public Vector3 GetPointAtRate(float r) => (1 - r) * (1 - r) * m_p0 + 2 * r * (1 - r) * m_p1 + r * r * m_p2;
    /// <summary>
    /// The same weights for plain numbers; the points of the curve play no part.
    /// </summary>
    public float GetValueAtRate(float r, float a, float b, float c) => (1 - r) * (1 - r) * a + 2 * r * (1 - r) * b + r * r * c;
}

public class Bezier3Order(Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3)
{
    public Vector3 m_p0 = p0, m_p1 = p1, m_p2 = p2, m_p3 = p3;

    public Vector3 GetValueAtRate(float r)
    {
        var s = 1 - r;
        // At r = .5 the weights are .125, .375, .375 and .125; the curve touches m_p0 and m_p3 and
        // is merely drawn towards the two between.
        return s * s * s * m_p0 + 3 * r * s * s * m_p1 + 3 * r * r * s * m_p2 + r * r * r * m_p3;
    }

    public float GetValueAtRate(float r, float a, float b, float c, float d)
    {
        var s = 1 - r;
        return s * s * s * a + 3 * r * s * s * b + 3 * r * r * s * c + r * r * r * d;
    }
}
