namespace Client;

/// On the camera that a boss brings: for a while it shows the boss over the scene's own picture, unless the player skips it.
public sealed class SkipBossPerformCamera : Component
{
    const int Skipped = 4;

    /// On which it lies, and which ends with it: a camera of the same show.
    public Camera hideBaseCamera;
    public float autoCloseCameraTime = 2;
    public Button skipBtn;
    public Toggle skipAllToggle;

    [NotAuthored]
    public bool m_bIsSkipAll;

    int closing;
    bool listens;

    static string SkipAllKey => $"SKIP_ALL_BOSS_COMING_{ZERER_GlobalData.m_iUserId}";

    public override void OnEnable()
    {
        LightManager.Get()?.gameObject.SetActive(false);
        m_bIsSkipAll = Preferences.User.GetInt(SkipAllKey) == 1;
        if (m_bIsSkipAll || GDUtil.myPlayerNode?.m_bAutoFightFromSpecialMonster == true || CurrentGameObjectManager.Get()?.SkipBossPerform() == true)
        {
            PlayerHideCamera();
            return;
        }
        if (skipBtn != null && !listens) skipBtn.onClick.AddListener(PlayerHideCamera);
        listens = true;
        if (skipAllToggle != null) skipAllToggle.isOn = false;
        ZERER_GlobalData.isBossPerform = true;
        if (GetComponent<Camera>() is { } camera && hideBaseCamera != null)
        {
            camera.kind = CameraKind.Overlay;
            hideBaseCamera.Stack.Add(camera);
            BattleAudioListenerController.Get()?.BindListenerToBoss();
        }
        closing = TimerManager.Need().AddEvent(HideBaseCamera, autoCloseCameraTime);
    }

    public override void OnDisable() => HideBaseCamera();

    public void PlayerHideCamera()
    {
        Log.Info("Skip boss appear");
        HideBaseCamera();
        BattleLink.Tell("bossAppearState", new object[] { Skipped });
    }

    public void HideBaseCamera()
    {
        if (closing != 0) TimerManager.Get()?.CancelEvent(closing);
        closing = 0;
        if (hideBaseCamera != null) hideBaseCamera.gameObject.SetActive(false);
        LightManager.Get()?.gameObject.SetActive(true);
        if (BattleAudioListenerController.Get() is { } listener) listener.followObject = null;
        if (!m_bIsSkipAll && skipAllToggle != null && skipAllToggle.isOn) Preferences.User.SetInt(SkipAllKey, 1);
        ZERER_GlobalData.isBossPerform = false;
    }
}

/// While it is shown, the battle's own camera rests.
public sealed class BossCamera : Component
{
    public override void OnEnable() => Set(false);
    public override void OnDisable() => Set(true);

    static void Set(bool on)
    {
        if (CameraCtrl.Get()?.Camera is { } camera) camera.Enabled = on;
    }
}

/// Shows a camera together with itself.
public sealed class CheckBossAppearCamera : Component
{
    public GameObject showCameraNode;

    public override void OnEnable()
    {
        if (showCameraNode != null) showCameraNode.SetActive(true);
    }
}

/// Lies on the main camera's picture from its first frame on, once.
public sealed class AutoSetOverlayCamera : Component
{
    [NotAuthored]
    public Camera? camera;

    public override void OnFirstFrame()
    {
        camera = GetComponent<Camera>();
        if (camera == null) return;
        camera.kind = CameraKind.Overlay;
        Camera.Main?.Stack.Add(camera);
    }

    public override void OnDisable() => Remove();
    public override void OnDestroy() => Remove();

    void Remove()
    {
        if (camera != null) Camera.Main?.Stack.Remove(camera);
    }
}
