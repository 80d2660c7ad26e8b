namespace Client;

/// Shakes something once whenever it is switched on: effects and shows carry it.
[Place(Places.CameraShake)]
public abstract class ShakeOnEnable : Component
{
    public AnimationCurve ShakeCurve = AnimationCurve.EaseInOut(0, 1, 1, 0);
    public float Duration = 2, Speed = 22, Magnitude = 1;

    /// At this distance nothing is felt any more.
    public float DistanceForce = 100;
    public float RotationDamper = 2;
    public bool IsEnabled = true;

    bool isPlaying;
    CurveShake? shake;

    public override void OnEnable() => isPlaying = true;

    public override void OnLateFrame()
    {
        if (isPlaying && IsEnabled)
        {
            isPlaying = false;
            PlayShake();
        }
        if (shake?.Step(Time.Delta) == false) Stop();
    }

    public override void OnDisable() => Stop();

    public void PlayShake()
    {
        if (!Begin(out var shaken, out var from) || shaken == null) return;
        Stop();
        var towards = from == null ? transform.Position - shaken.Position : shaken.Position - from.Position;
        shake = new(new(ShakeCurve, Duration, Speed, Magnitude, DistanceForce, RotationDamper), shaken, towards, transform.Position);
    }

    /// What is shaken; `from` is what it is pushed away from, else it is pushed towards this. False: nothing happens.
    protected abstract bool Begin(out Transform? shaken, out Transform? from);
    protected virtual void Ended() { }

    protected void Stop()
    {
        if (shake is null) return;
        shake.Rest();
        shake = null;
        Ended();
    }
}

/// Shakes a camera, by itself the main one, when the effect is in the picture. The newest shake ends the last.
public sealed class ZERER_CameraShake : ShakeOnEnable
{
    static ZERER_CameraShake? newest;

    public Camera targetCamera;

    public override void OnEnable()
    {
        if (newest != null && !ReferenceEquals(newest, this)) newest.Stop();
        newest = this;
        base.OnEnable();
    }

    protected override bool Begin(out Transform? shaken, out Transform? from)
    {
        var camera = targetCamera != null ? targetCamera : Camera.Main;
        (shaken, from) = (camera.Live?.transform, null);
        return camera != null && camera.WorldToViewport(transform.Position) is { X: >= 0 and <= 1, Y: >= 0 and <= 1 };
    }

    [ResetStatics]
    static void Reset() => newest = null;
}

/// Shakes the main camera, or the one that scenes of their own kind bring along. Scripts say where it is to stand afterwards.
public sealed class EffectCameraShake : ShakeOnEnable
{
    const float Moved = 1;
    const string SceneCamera = "FishThreeCamera";

    public static Vector3 MainCameraPosition, MainCameraRotation;
    public static bool Is3DScene;
    static EffectCameraShake? newest;

    public bool IsUseMainCamera, ShakeIn3d;

    Vector3 m_cameraPosition, m_cameraRotation;
    Transform? shakenCamera;

    bool UsesMain => IsUseMainCamera && !(Is3DScene && ShakeIn3d);

    public static void SetMainCamerPR(Vector3 position, Vector3 rotation) => (MainCameraPosition, MainCameraRotation) = (position, rotation);
    public static void SetIs3DScene(bool is3D) => Is3DScene = is3D;

    public override void OnEnable()
    {
        if (newest != null && !ReferenceEquals(newest, this)) newest.Stop();
        newest = this;
        base.OnEnable();
    }

    protected override bool Begin(out Transform? shaken, out Transform? from)
    {
        GetCameraPosition();
        (shaken, from) = (shakenCamera = (UsesMain ? null : Other) ?? Camera.Main?.transform, null);
        return true;
    }

    static Transform? Other => GameObject.Find(SceneCamera)?.transform;

    /// Somebody has sent the camera elsewhere meanwhile.
    protected override void Ended()
    {
        var before = m_cameraPosition;
        GetCameraPosition();
        if (shakenCamera != null && Vector3.Distance(before, m_cameraPosition) > Moved) (shakenCamera.LocalPosition, shakenCamera.LocalEulerAngles) = (m_cameraPosition, m_cameraRotation);
    }

    public void GetCameraPosition()
    {
        if (UsesMain)
        {
            if (Camera.Main?.transform is not { } main) return;
            m_cameraPosition = Known(ref MainCameraPosition, main.LocalPosition);
            m_cameraRotation = Known(ref MainCameraRotation, main.LocalEulerAngles);
        }
        else if (Other is { } other) (m_cameraPosition, m_cameraRotation) = (other.LocalPosition, other.LocalEulerAngles);
    }

    static Vector3 Known(ref Vector3 known, Vector3 present)
    {
        if (known == default && present != default)
        {
            known = present;
            Log.Error("未赋值相机位置");
        }
        return known;
    }

    [ResetStatics]
    static void Reset() => (MainCameraPosition, MainCameraRotation, Is3DScene, newest) = (default, default, false, null);
}

/// Shakes a part of the interface.
public sealed class Garu_CameraShakeUI : ShakeOnEnable
{
    public Camera testCamera;
    public Transform targetSlot;

    protected override bool Begin(out Transform? shaken, out Transform? from)
    {
        shaken = targetSlot;
        from = (testCamera != null ? testCamera : UIManager.UI_CAMERA)?.transform;
        return true;
    }
}
