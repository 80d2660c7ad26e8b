/*
 * Moves a body by interpolating between a start and a destination over a duration fixed at
 * departure. NavStartMove records both ends and the duration, OnFrame advances the clock and
 * places the body, and NavStopMove sets the duration to 0, which the other methods read as having
 * no path.
 */
namespace Client;

/// Flies straight to its destination, whatever lies below.
public sealed class ZERER_MotionFly : ZERER_Motion
{
    [NotAuthored] public Vector3 mFrom, mDest;
    [NotAuthored] public float mMoveSpeed, mTotalTime, mCurTime;
    [NotAuthored] public bool mCanRotate = true, mIsEnabled = true;

    /// It has no agent, which would pull it to the ground.
    public override void NavInit() { }

    public override float NavGetRemainingDistance() => Flat(Body.Position, mDest);
    public override Vector3 NavGetSteeringTarget() => mDest;
    public override bool NavHasPath() => mTotalTime > 0 && mCurTime < mTotalTime;
    public override void NavSetSpeed(float speed) => mMoveSpeed = speed;
    public override float NavGetSpeed() => mMoveSpeed;
    public override void NavSetEnabled(bool enabled) => mIsEnabled = enabled;
    public override bool NavIsRunning() => NavHasPath() && mIsEnabled;
    /// <summary>
    /// The duration is worked out once: a distance of 12 at speed 4 gives 3 seconds. A later change
    /// to another nonzero speed therefore shows only from the next start.
    /// </summary>
    public override void NavStartMove(Vector3 destination) => (mFrom, mDest, mCurTime, mTotalTime) = (Body.Position, destination, 0, Flat(Body.Position, destination) / mMoveSpeed);
    public override void NavStopMove() => (mFrom, mDest, mCurTime, mTotalTime) = (Body.Position, Body.Position, 0, 0);
    public override void NavSetPos(Vector3 position) => Body.Position = position;
    public override void NavSetRotationEnable(bool enable) => mCanRotate = enable;
    public override bool NavIsRotationEnabled() => mCanRotate;
    public override Vector3[] NavGetPath() => NavHasPath() ? [Body.Position, mDest] : [];

    /// Frozen in flight it hangs in the air.
    public override void OnFrame()
    {
        // Leaving before the clock advances keeps the progress: disabled after 1 of 3 seconds, it
        // goes on from a third of the way once enabled.
        if (!mIsEnabled || mTotalTime <= 0 || mMoveSpeed == 0) return;
        mCurTime += Time.Delta;
        if (mCurTime >= mTotalTime) NavStopMove();
        else Body.Position = Vector3.Lerp(mFrom, mDest, mCurTime / mTotalTime);
    }
}
