namespace Client;

/// Keeps its object with another one: a camera's rig with a hunter, a mark of the interface with a thing of the scene.
[Place(Places.CameraFollow)]
public sealed class ZERER_FollowTarget : Component
{
    public enum FOLLOW_TYPE { CAMERA_FOLLOW, REAL_TIME_FOLLOW_UI_KEEP_HEIGHT, CAMERA_FOLLOW_WITH_OFFSET, CAMERA_FOLLOW_FIX_POSITION }

    const float m_fNormalSmoothTime = .3f, m_fSlowSmoothTime = .6f, OffsetSmoothTime = .15f;

    /// Slower than this, a slow start is over.
    const float m_fFollowTargetSpeed = .1f;
    const int FramesBetweenLocks = 10;

    public Transform? m_tTarget;
    public Vector3 m_vFixPos, m_vOffset, m_vOrginPos, m_vSpeed;
    public bool m_bStart;
    public FOLLOW_TYPE m_followType = FOLLOW_TYPE.REAL_TIME_FOLLOW_UI_KEEP_HEIGHT;

    Camera? m_uiCamera;
    Vector3 m_lockedRotation;
    bool m_bLockRotation, m_bOnceFollowSlow, m_bSmooth = true;
    int m_iLockFrame;
    float m_fCurSmoothTime = m_fNormalSmoothTime;

    public void FollowBegin(Transform? target, FOLLOW_TYPE type, bool smooth) => FollowBegin(target, type, default, false, smooth);

    public void FollowBegin(Transform? target, FOLLOW_TYPE type, Vector3 offset, bool slowStart, bool smooth)
    {
        (m_tTarget, m_vOffset) = (target, offset);
        if (type == FOLLOW_TYPE.CAMERA_FOLLOW) m_vOrginPos = transform.Position;
        Begin(type, slowStart, smooth);
    }

    /// To a fixed point. Whom it followed before is still needed: without him it stands still.
    public void FollowBegin(Vector3 target, bool slowStart, bool smooth)
    {
        m_vFixPos = target;
        Begin(FOLLOW_TYPE.CAMERA_FOLLOW_FIX_POSITION, slowStart, smooth);
    }

    void Begin(FOLLOW_TYPE type, bool slowStart, bool smooth)
    {
        (m_followType, m_bOnceFollowSlow, m_bSmooth, m_bStart) = (type, slowStart, smooth, true);
        m_fCurSmoothTime = slowStart ? m_fSlowSmoothTime : m_fNormalSmoothTime;
    }

    /// Jumps there.
    public void Init()
    {
        if (m_tTarget != null) transform.Position = m_tTarget.Position + m_vOffset;
    }

    public void InitPos() => TickFollow();
    public void StopFollow() => (m_tTarget, m_bStart) = (null, false);
    public void LockRotation(Vector3 rotation, bool isLocked) => (m_lockedRotation, m_bLockRotation) = (rotation, isLocked);

    public override void OnLateFrame() => TickFollow();

    void TickFollow()
    {
        if (!m_bStart || m_tTarget == null) return;
        switch (m_followType)
        {
            case FOLLOW_TYPE.CAMERA_FOLLOW: MoveTo(m_tTarget.Position + m_vOrginPos); break;
            case FOLLOW_TYPE.CAMERA_FOLLOW_FIX_POSITION: MoveTo(m_vFixPos); break;
            case FOLLOW_TYPE.CAMERA_FOLLOW_WITH_OFFSET: Glide(m_tTarget.Position + m_vOffset, OffsetSmoothTime); break;
            case FOLLOW_TYPE.REAL_TIME_FOLLOW_UI_KEEP_HEIGHT:
                if (!StandOver(m_tTarget)) return;
                break;
        }
        if (m_bOnceFollowSlow && m_vSpeed.Length() < m_fFollowTargetSpeed) (m_bOnceFollowSlow, m_fCurSmoothTime) = (false, m_fNormalSmoothTime);
        if (!m_bLockRotation || ++m_iLockFrame < FramesBetweenLocks) return;
        m_iLockFrame = 0;
        transform.EulerAngles = m_lockedRotation;
    }

    void MoveTo(Vector3 point)
    {
        if (m_bSmooth || m_bOnceFollowSlow) Glide(point, m_fCurSmoothTime);
        else transform.Position = point;
    }

    void Glide(Vector3 point, float smoothTime) => transform.Position = Damping.Towards(transform.Position, point, ref m_vSpeed, smoothTime, Time.Delta);

    /// In the interface's picture, over where the target is seen.
    bool StandOver(Transform target)
    {
        if (m_uiCamera == null) m_uiCamera = gameObject.GetComponentInParent<Camera>() ?? UIManager.UI_CAMERA;
        if (m_uiCamera == null)
        {
            StopFollow();
            return false;
        }
        if (Camera.Main is not { } eye) return true;
        var place = m_uiCamera.ScreenToWorld(eye.WorldToScreen(target.Position));
        if (transform.Parent != null) place = transform.Parent.InverseTransformPoint(place);
        transform.LocalPosition = place with { Z = 0 };
        return true;
    }
}
