/*
 * Scripts call ShowAppear, ShowIdle and the level effect methods, which switch effect objects on
 * and off and leave the delayed part to named calls. Each of those names is cancelled before it is
 * scheduled again, so the newest request sets the time. The projected shadow runs beside this: the
 * model signs on with the shadow manager while it is enabled and showShadow is set, and refreshes
 * its own material at each frame's end.
 */
namespace Client;

/// A character's model outside battle. Scripts make it appear, idle, and show the effects of its level.
public sealed class DisplayActorModel : Component
{
    public Animator animator;
    public GameObject appearEffObj, levelEffectParent;
    public GameObject[] levelEffects = [];
    public float levelEffectsDelayTime, autoHideTime;
    public bool showShadow;
    public GameObject[] bodyList = [];
    public float shadowAlpha = .4f, shadowHeight;
    public Vector3 lightDir = new(2.57f, 6.46f, -2.78f);
    public GameObject[] weaponSlots = [], wingSlots = [];
    public string appearSoundName = "";

    [NotAuthored] public AudioItemController? mAppearSoundObj;
    public readonly List<Renderer> m_lisRenderer = [];
    [NotAuthored] public Material? mProjShadowMaterial;
    [NotAuthored] public Quaternion initRotation;

    public Material? projShadowMaterial => mProjShadowMaterial.Live;

    public override void OnCreate()
    {
        initRotation = transform.LocalRotation;
        // An instance of its own, because land height, light and alpha are written per model.
        mProjShadowMaterial = ResLoader.LoadMaterialInstance("lobby_proj_shadow_mat");
        if (mProjShadowMaterial != null) mProjShadowMaterial.SetFloat("_Alpha", shadowAlpha);
    }

    public override void OnEnable()
    {
        if (showShadow) SetVisibleProjShadow(true);
    }

    public override void OnDisable()
    {
        if (showShadow) SetVisibleProjShadow(false);
        StopAppearSound();
    }

    public override void OnLateFrame()
    {
        if (!showShadow || mProjShadowMaterial == null) return;
        // Written every frame, so that the shadow's ground moves along with the model.
        mProjShadowMaterial.SetFloat("_LandHeight", transform.Position.Y + shadowHeight);
        mProjShadowMaterial.SetVector("_MainLightDir", new Vector4(lightDir, 0));
        mProjShadowMaterial.SetFloat("_Alpha", shadowAlpha);
    }

    // ---- for scripts

    public void ShowAppear()
    {
        transform.LocalRotation = initRotation;
        if (levelEffectParent != null) levelEffectParent.SetActive(false);
        // A hide still pending from the last call would cut the new effect short: with an
        // autoHideTime of 3, a second call after 2 would lose its effect 1 later.
        CancelDelayedCalls(nameof(AutoHideEff));
        StopAppearSound();
        if (appearSoundName != "") mAppearSoundObj = SoundManager.Get()?.PlayAndGetAudioItem(appearSoundName, 1, false);
        if (appearEffObj == null) return;
        // Off and on again, so that an effect that is still showing is enabled anew.
        appearEffObj.SetActive(false);
        appearEffObj.SetActive(true);
        DelayCall(nameof(AutoHideEff), autoHideTime);
    }

    public void ShowIdle()
    {
        if (levelEffectParent != null) levelEffectParent.SetActive(false);
        if (appearEffObj != null) appearEffObj.SetActive(false);
        if (animator != null) animator.CrossFade("Idle", .01f);
    }

    public void SetLevelEffect(int level) => ShowLevelEffects(level, levelEffectsDelayTime);
    public void SetNotInvokeLevelEffect(int level) => ShowLevelEffects(level, 0);

    void ShowLevelEffects(int level, float delay)
    {
        if (levelEffectParent == null) return;
        // Effects add up: level 2 switches on the first two and switches off the rest, level 0
        // switches off all. They are seen only once their parent is active.
        for (int i = 0; i < levelEffects.Length; i++)
            if (levelEffects[i] != null) levelEffects[i].SetActive(level >= i + 1);
        // Only the newest request may show the parent. A delay of 0 takes the same path.
        CancelDelayedCalls(nameof(DelayShowLevelEffects));
        DelayCall(nameof(DelayShowLevelEffects), delay);
    }

    public void AutoHideEff()
    {
        if (appearEffObj != null) appearEffObj.SetActive(false);
    }

    public void DelayShowLevelEffects()
    {
        if (levelEffectParent != null) levelEffectParent.SetActive(true);
    }

    public List<Renderer> GetRendererList()
    {
        // Collected at the first call and kept as soon as something is found, inactive parts
        // included. Callers get the kept list itself, so a change they make to it stays.
        if (m_lisRenderer.Count == 0)
            foreach (var body in bodyList) m_lisRenderer.AddRange(body.GetComponentsInChildren<SkinnedMeshRenderer>(true));
        return m_lisRenderer;
    }

    public void SetVisibleProjShadow(bool show)
    {
        if (LobbyProjectionShadowMgr.Get() is not { } shadows) return;
        if (show) shadows.AddModel(this);
        else shadows.RemoveModel(this);
    }

    void StopAppearSound()
    {
        mAppearSoundObj?.Stop();
        mAppearSoundObj = null;
    }
}
