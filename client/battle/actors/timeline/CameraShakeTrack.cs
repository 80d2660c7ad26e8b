namespace Client;

/// Shakes the camera that the `CameraShakeParam` beside the director names.
public sealed class CameraShakeTrack : TimelineTrack;

public sealed class CameraShakeParam : Component
{
    public Camera targetCamera;

    /// Towards this point the camera is pushed; the farther away it is, the less.
    public Transform slot;
}

/// Its shake lasts for `Duration`, however long the clip is.
public sealed class CameraShakeClip : TimelineClip
{
    public string debugName = "";
    public AnimationCurve ShakeCurve = AnimationCurve.EaseInOut(0, 1, 1, 0);
    public float Duration = 2, Speed = 22, Magnitude = 1, DistanceForce = 100, RotationDamper = 2;

    public override TimelineBehaviour CreateBehaviour(Director director) => new CameraShakeBehaviour
    {
        param = director.GetComponent<CameraShakeParam>(), shape = new(ShakeCurve, Duration, Speed, Magnitude, DistanceForce, RotationDamper),
    };
}

public sealed class CameraShakeBehaviour : TimelineBehaviour
{
    public required CameraShakeParam? param;
    public required ShakeShape shape;

    public override void OnPlay(TimelineNode node) => ShakeBegin();

    public void ShakeBegin()
    {
        if (param == null || param.targetCamera == null || param.slot == null) return;
        var (camera, slot) = (param.targetCamera.transform, param.slot.Position);
        camera.gameObject.Require<CameraShakeInstance>().BeginShake(new(shape, camera, slot - camera.Position, slot));
    }
}

/// On a camera that a timeline shakes. The newest shake takes over; afterwards the camera is at its rig's origin.
[Place(Places.CameraShake)]
public sealed class CameraShakeInstance : Component
{
    CurveShake? mShake;

    public void BeginShake(CurveShake shake)
    {
        mShake = shake;
        Enabled = true;
    }

    public override void OnLateFrame()
    {
        if (mShake?.Step(Time.Delta) != false) return;
        Enabled = false;
    }

    public override void OnDisable()
    {
        if (mShake is null) return;
        mShake = null;
        (transform.LocalPosition, transform.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
    }
}
