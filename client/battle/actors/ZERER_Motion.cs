/*
 * Moves a unit's body through a navigation agent. Callers use the plain methods, which hand over
 * to the virtual Nav steps, so a subclass can move by other means and keep the same interface.
 * Init comes first: it sets the body, then fetches the agent, then sets its speed. StartMove
 * raises the running flag, and the late frame lowers it once the steps report that the move is
 * over, turning the body until then. Without an agent the steps do nothing or give neutral
 * answers, except that positions are set on the body directly.
 */
namespace Client;

/// Walks a body over the ground. Flying units have one that replaces the steps below.
public class ZERER_Motion : Component
{
    /// So near to its aim a unit has arrived.
    public const float Arrived = .2f;

    const float TurnSpeed = 100, HighestPlace = 100;

    [NotAuthored] public NavAgent? mNavAgent;
    [NotAuthored] public GameObject? m_gameObject;
    /// <summary>
    /// Raised by StartMove and lowered in OnLateFrame, so after StopMove it can stay true until the
    /// next late frame. IsRunning asks the mover itself.
    /// </summary>
    [NotAuthored] public bool mIsRunning;

    protected Transform Body => m_gameObject != null ? m_gameObject.transform : transform;

    /// Without a speed it gets no agent and never moves.
    public void Init(GameObject body, bool isSelf, float moveSpeed, float rotateSpeed)
    {
        m_gameObject = body;
        // Matters when Init runs again: an agent kept from before may be switched off. The first
        // time there is none yet.
        NavSetEnabled(true);
        if (moveSpeed <= 0) return;
        NavInit();
        // Must follow NavInit, which sets a speed of 99.
        NavSetSpeed(moveSpeed);
    }

    public void SetSpeed(float speed) => NavSetSpeed(speed);
    public float GetSpeed() => NavGetSpeed();
    /// <summary>
    /// A unit without an agent has speed 0 and so counts as frozen too.
    /// </summary>
    public bool IsFrozen() => GetSpeed() == 0;

    public bool StartMove(Vector3 destination)
    {
        if (IsFrozen()) return false;
        NavStartMove(destination);
        // True means that the order was accepted, not that a path was found; the next late frame
        // lowers the flag if nothing moves.
        return mIsRunning = true;
    }

    public void StopMove() => NavStopMove();
    public void SetPos(Vector3 position) => NavSetPos(position);
    /// <summary>
    /// The height of 0 is only a start for the search for ground in NavSetPos.
    /// </summary>
    public void SetPos(float x, float z) => SetPos(new Vector3(x, 0, z));

    public void AdjustPos(Vector3 position, float maxRange)
    {
        // Small differences are left alone so the unit doesn't jump. Height counts in this
        // distance.
        if (Vector3.Distance(GetPos(), position) <= maxRange) return;
        StopMove();
        SetPos(position);
    }

    public float GetRemainingDistance() => NavGetRemainingDistance();
    public bool IsPathPending() => mNavAgent.Live?.IsPathPending == true;
    public Vector3 GetSteeringTarget() => NavGetSteeringTarget();
    public bool IsRunning() => NavIsRunning();
    public bool HasPath() => NavHasPath();
    public Vector3[] GetNavPath() => NavGetPath();
    public void SetRotationEnable(bool enable) => NavSetRotationEnable(enable);
    public bool IsRotationEnabled() => NavIsRotationEnabled();
    public void SetNavEnabled(bool enabled) => NavSetEnabled(enabled);

    /// Turns to where it goes. Agents do so themselves, other movers don't.
    public override void OnLateFrame()
    {
        // Asks the mover only while the flag is up, and stores the answer in it.
        if (!mIsRunning || !(mIsRunning = IsRunning()) || !IsRotationEnabled()) return;
        var way = (GetSteeringTarget() - Body.Position) with { Y = 0 };
        // A zero way has no direction to look in. The share of the turn is capped at 1: at 50
        // frames a second 100 * .02 is 2, a full turn at once, while at 200 it is half the rest.
        if (way.LengthSquared() > 1e-6f) Body.Rotation = Quaternion.Slerp(Body.Rotation, Rotations.Look(way), MathF.Min(1, TurnSpeed * Time.Delta));
    }

    // ---- the steps

    /// Starts and turns at once.
    public virtual void NavInit()
    {
        if (m_gameObject == null) return;
        mNavAgent = m_gameObject.Require<NavAgent>();
        (mNavAgent.speed, mNavAgent.acceleration, mNavAgent.angularSpeed) = (99, 9999, 9999);
    }

    public virtual Vector3 GetPos() => Body.Position;
    /// <summary>
    /// 0 also stands for having no agent or being off the mesh, not only for having arrived.
    /// </summary>
    public virtual float NavGetRemainingDistance() => mNavAgent != null && mNavAgent.IsOnMesh ? mNavAgent.RemainingDistance : 0;
    /// <summary>
    /// Without an agent the target is the body's own place, so OnLateFrame finds no way to turn to.
    /// </summary>
    public virtual Vector3 NavGetSteeringTarget() => mNavAgent != null ? mNavAgent.SteeringTarget : Body.Position;
    public virtual bool NavHasPath() => mNavAgent != null && mNavAgent.HasPath;

    public virtual void NavSetSpeed(float speed)
    {
        if (mNavAgent != null) mNavAgent.speed = speed;
    }

    public virtual float NavGetSpeed() => mNavAgent != null ? mNavAgent.speed : 0;

    public virtual void NavSetEnabled(bool enabled)
    {
        if (mNavAgent != null) mNavAgent.Enabled = enabled;
    }

    /// <summary>
    /// Closer than .1 counts as standing, even while the agent still has a path. Height is left
    /// out, since the destination may lie above or below the body's origin.
    /// </summary>
    public virtual bool NavIsRunning() => mNavAgent != null && mNavAgent.HasPath && Flat(mNavAgent.Destination, Body.Position) >= .1f;

    public virtual void NavStartMove(Vector3 destination)
    {
        if (mNavAgent == null || !mNavAgent.IsActiveAndEnabled) return;
        // Undoes the stop left by NavStopMove, or the agent would hold still with its new path.
        mNavAgent.IsStopped = false;
        mNavAgent.SetDestination(destination);
    }

    public virtual void NavStopMove()
    {
        if (mNavAgent == null || !mNavAgent.IsOnMesh) return;
        mNavAgent.acceleration = 999;
        mNavAgent.IsStopped = true;
        // With the path gone, NavIsRunning turns false.
        mNavAgent.DropPath();
    }

    /// Servers know no heights: the ground tells them.
    public virtual void NavSetPos(Vector3 position)
    {
        if (Navigation.Sample(position, HighestPlace, out var ground)) position.Y = ground.Y;
        // An agent has to be warped, as it keeps a position of its own that would pull the body
        // back.
        if (mNavAgent != null) mNavAgent.Warp(position);
        else Body.Position = position;
    }

    public virtual void NavSetRotationEnable(bool enable)
    {
        // The turning speed doubles as the switch: 0 is off, and NavIsRotationEnabled reads it
        // back. Without an agent nothing is stored and rotation counts as enabled.
        if (mNavAgent != null) mNavAgent.angularSpeed = enable ? 720 : 0;
    }

    public virtual bool NavIsRotationEnabled() => mNavAgent == null || mNavAgent.angularSpeed > 0;
    public virtual Vector3[] NavGetPath() => mNavAgent != null ? mNavAgent.Corners : [];

    protected static float Flat(Vector3 a, Vector3 b) => Vector2.Distance(new(a.X, a.Z), new(b.X, b.Z));
}
