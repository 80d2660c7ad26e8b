namespace Client;

public enum EStepSound { step_grass, step_ice, step_plate, step_stone, step_water }

/// Placed in each map: its settings, and its ground before and during a boss.
public sealed class SceneNode : SingletonObject<SceneNode>
{
    public EStepSound stepSound;

    /// From where shows are seen.
    public Transform performCameraPosition;

    /// What projected shadows are drawn on; itself it is never seen.
    public MeshRenderer groundMeshRenderer;
    public float shadowAlpha = .3f;
    public GameObject effectGlobalVolume;

    /// Panels that show a unit with a look of their own set it meanwhile.
    [NotAuthored]
    public bool hideEffectGlobalVolume;

    [NotAuthored] public GameObject? mNormalGround, mBossGround;

    public bool isBossGround { get; private set; }

    /// For whom the ground has changed.
    public Actor? boss { get; private set; }

    public override void RegisterInstance()
    {
        base.RegisterInstance();
        if (groundMeshRenderer != null) groundMeshRenderer.gameObject.SetActive(false);
    }

    public void ChangeBossGround(Actor? unit, bool isBoss)
    {
        (boss, isBossGround) = (unit, isBoss);
        Show(ref mNormalGround, "bg_bc_01/bg_bc_01/normalGround", !isBoss);
        Show(ref mBossGround, "bg_bc_01/bg_bc_01/boss_02/bossGround", isBoss);
    }

    void Show(ref GameObject? ground, string path, bool show)
    {
        if (ground == null) ground = transform.Find(path)?.gameObject;
        if (ground != null) ground.SetActive(show);
    }

    public override void OnFrame()
    {
        if (effectGlobalVolume != null && AppSetting.qualitySetting is { } quality) effectGlobalVolume.SetActive(quality.post && !hideEffectGlobalVolume);
    }
}
