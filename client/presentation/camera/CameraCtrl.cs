namespace Client;

/// On the battle's camera. Its parent, the rig, stands over the room and follows the player's hunter, or whomever a show
/// names. Knows what is in sight, and lets other cameras take the picture.
[Place(Places.CameraShake + 1)]
public sealed class CameraCtrl : SingletonObject<CameraCtrl>
{
    /// Bodies are smaller than what is seen of them.
    const float Margin = 2;

    /// The rig as the scene's makers placed it. Until the next battle scripts may read it.
    public static Vector3 m_vec3CameraPos = new(0, 17, 19), m_vec3CameraRot = new(40, 180, 0);

    public CameraNodeShake nodeShake { get; private set; } = null!;

    Camera? mCamera;
    Frustum? mFrustum;
    ZERER_FollowTarget? m_followController;

    /// How far it has moved away from the hunter, so that a boss is seen, too.
    Vector3 lean;
    LateObject? mUICameraEffect;

    public Camera? Camera => mCamera.Live;
    Transform Rig => transform.Parent.Live ?? transform;

    public override void RegisterInstance()
    {
        base.RegisterInstance();
        mCamera = GetComponent<Camera>();
        (m_vec3CameraPos, m_vec3CameraRot) = (Rig.Position, Rig.EulerAngles);
        Rig.Position += ZERER_Config.Get()?.roomInfo.GetPlayerAppearPos(ZERER_GlobalData.m_serverRoomType) ?? default;
        nodeShake = gameObject.AddComponent<CameraNodeShake>();
    }

    // ---- whom it follows

    public override void OnFrame()
    {
        if (m_followController == null && GamePlayerManager.Get()?.GetSelfCharacter()?.GetBodyTransform() is { } me) FollowFromNowOn(me);
        Lean();
        ShowWhereHunterIs();
    }

    /// A show has the picture.
    public override void OnDisable() => ShowWhereHunterIs();

    /// What hides him gives way there. A camera that leans towards a boss no longer looks at him; and a show is about others, so nothing
    /// in it does.
    void ShowWhereHunterIs()
    {
        const float OutOfEverySight = 1000;
        bool isLookedFor = IsActiveAndEnabled && !ZERER_GlobalData.isBossPerform;
        if (Rig.Find("Hunter") is { } place && GamePlayerManager.Get()?.GetSelfCharacter() is { } me && !me.IsBodyNull())
            place.Position = me.GetBodyPos() + Vector3.UnitY * (isLookedFor ? 1 : OutOfEverySight);
    }

    /// Keeps a boss and the hunter in the picture, however far he steps aside, and when he walks around him.
    void Lean()
    {
        const float Haste = 2;
        if (m_followController == null || GamePlayerManager.Get()?.GetSelfCharacter() is not { } me) return;
        if (m_followController.m_followType != ZERER_FollowTarget.FOLLOW_TYPE.CAMERA_FOLLOW_WITH_OFFSET || m_followController.m_tTarget != me.GetBodyTransform()) return;
        var wanted = me.SeesBoss && GameMonsterManager.Get()?.m_bossMonster is { } boss && !boss.IsBodyNull() ? TowardsBoth(boss.GetBodyPos() - me.GetBodyPos()) : default;
        lean += (wanted - lean) * (1 - MathF.Exp(-Haste * (float)Time.Delta));
        m_followController.m_vOffset = m_vec3CameraPos + lean;
    }

    /// Halfway to the boss at his side. Nearer than `Near` the camera goes no more: who walks on towards him, or behind him, does so in the picture.
    Vector3 TowardsBoth(Vector3 way)
    {
        const float Share = .5f, Farthest = 14, Near = -14, Longest = 26;
        var aside = Rig.Right;
        var back = Vector3.Normalize(m_vec3CameraPos with { Y = 0 });
        return aside * Math.Clamp(Vector3.Dot(way, aside) * Share, -Farthest, Farthest) + back * Math.Clamp(Vector3.Dot(way, back) - Near, 0, Longest);
    }

    void FollowFromNowOn(Transform me)
    {
        m_followController = Rig.gameObject.AddComponent<ZERER_FollowTarget>();
        ChangeCameraFollowTarget(me, false);
        m_followController.LockRotation(m_vec3CameraRot, true);
    }

    public void ChangeCameraFollowTarget(Transform? target, bool slow)
    {
        if (m_followController == null) return;
        m_followController.FollowBegin(target, ZERER_FollowTarget.FOLLOW_TYPE.CAMERA_FOLLOW_WITH_OFFSET, m_vec3CameraPos, slow, false);
        m_followController.Init();
    }

    public void ChangeCameraFollowTargetFixPos(Vector3 target, bool slow) => m_followController.Live?.FollowBegin(target + m_vec3CameraPos, slow, true);

    /// For scripts that still ask for it: the camera stays as it is.
    public void TestChangeCamera(Vector3 position, Vector3 rotation) { }

    // ---- what it sees

    /// Once a frame, when the camera stands where it will be drawn from.
    public override void OnLateFrame()
    {
        if (mCamera != null) mFrustum = new Frustum(mCamera.ViewProjection);
    }

    public bool IsInFrustrum(Renderer renderer) => Sees(renderer.Bounds);
    public bool IsInFrustrum(Collider collider) => Sees(collider.Bounds);
    bool Sees(in Bounds box) => Frustum?.Touches(new Bounds(box.center, box.Size + new Vector3(Margin * 2))) ?? true;

    /// While a show has the picture, this camera sleeps, and the show's counts.
    Frustum? Frustum => IsActiveAndEnabled || Camera.Main is not { } other ? mFrustum : new Frustum(other.ViewProjection);

    // ---- another camera shows the battle for a while; the interface stays on top

    public void PushMainCamera(Camera? camera)
    {
        if (camera == null) return;
        mCamera.Live?.gameObject.SetActive(false);
        TimerManager.Get()?.AddNextFrameEvent(() => ShowInterfaceOn(camera));
    }

    /// `camera` is the one that is seen from now on.
    public void PopMainCamera(Camera? camera)
    {
        if (camera == null) return;
        mCamera.Live?.gameObject.SetActive(true);
        ShowInterfaceOn(camera);
    }

    static void ShowInterfaceOn(Camera camera)
    {
        if (camera != null && UIManager.UI_CAMERA is { } ui) camera.Stack.Add(ui);
    }

    // ---- an effect over the whole screen; the last one wanted stays

    public void ShowUICameraEffect(string assetName)
    {
        HideUICameraEffect();
        mUICameraEffect = new(assetName);
        mUICameraEffect.Want(true, UIManager.UI_CAMERA_EFFECT_CANVAS, static effect =>
        {
            effect.transform.LocalScale = Vector3.One;
            if (effect.transform is RectTransform frame) (frame.offsetMin, frame.offsetMax) = (new(0, -540), new(0, 540));
        });
    }

    public void HideUICameraEffect()
    {
        mUICameraEffect?.Release();
        mUICameraEffect = null;
    }

    [ResetStatics]
    static void Reset() => (m_vec3CameraPos, m_vec3CameraRot) = (new(0, 17, 19), new(40, 180, 0));
}
