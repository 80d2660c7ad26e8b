namespace Client;

public enum EStepSound { step_grass, step_ice, step_plate, step_stone, step_water }

/// Placed in each map: its settings, and its ground before and during a boss.
public sealed class SceneNode : SingletonObject<SceneNode>
{
    public EStepSound stepSound;
    public Transform performCameraPosition;
    public MeshRenderer groundMeshRenderer;
    public float shadowAlpha = .3f;
    public GameObject effectGlobalVolume;

    public void ChangeBossGround(Actor? unit, bool isBoss) { }
}
