using System.Collections;

namespace Client;

/// The models that show one look, which a render pass then draws again.
public abstract class ModelSetMgr<T> : SingletonObject<T> where T : ModelSetMgr<T>
{
    readonly HashSet<ActorModel> mModelList = [];

    /// Walked in every frame, and only a set of its own class leaves no garbage then.
    public HashSet<ActorModel> modelList => mModelList;
    public void AddModel(ActorModel model) => mModelList.Add(model);
    public void RemoveModel(ActorModel model) => mModelList.Remove(model);
}

/// Each throws its own outline. Where the picture has no shadows, a plain spot under it says where it stands.
public sealed class SceneProjectionShadowMgr : ModelSetMgr<SceneProjectionShadowMgr>
{
    /// Of a unit's reach, which leaves room for every pose.
    const float SpotSize = .4f;

    MeshRenderer? spot;

    static Drawing Drawing => World.Current.Part<Drawing>();
    internal static bool AreProjected => Drawing.Settings.ShadowDistance > 0;

    public override void OnLateFrame()
    {
        if (AreProjected) return;
        if (spot == null) spot = ResLoader.TryGetAsset<GameObject>("BlobShadow_prefab")?.GetComponent<MeshRenderer>();
        if (spot == null || spot.sharedMaterial is not { } material) return;
        foreach (var model in modelList)
            foreach (var body in model.GetRendererList())
                if (body.IsVisible && body.gameObject.ActiveInHierarchy)
                    Drawing.DrawMesh(spot.mesh!, Matrix4x4.CreateScale(body.Bounds.extents.X * SpotSize) * Matrix4x4.CreateTranslation(model.transform.Position), material);
    }
}

public sealed class SceneIceEffectActorMgr : ModelSetMgr<SceneIceEffectActorMgr>;
public sealed class SceneExitEffectActorMgr : ModelSetMgr<SceneExitEffectActorMgr>;

public interface ISceneCommandBufferMgr
{
    Material? material { get; }
    List<Renderer> rendererList { get; }
    bool isReady { get; }
}

/// The renderers that are drawn once more with one material. Ready as soon as there is a main camera.
public abstract class SceneCommandBufferMgr<T> : SingletonObject<T>, ISceneCommandBufferMgr where T : SceneCommandBufferMgr<T>
{
    readonly List<Renderer> mRendererList = [];
    CommandList? mCommandBuffer;
    protected Material? mMaterial;
    bool mUpdateCommand;

    public virtual Material? material => mMaterial.Live;
    public virtual List<Renderer> rendererList => mRendererList;
    public virtual bool isReady => mCommandBuffer is not null;

    public virtual void LoadMaterial() { }

    public override void OnFirstFrame() => StartRoutine(WaitForCamera());

    IEnumerator WaitForCamera()
    {
        while (Camera.Main == null) yield return WaitEndOfFrame.Instance;
        CreateCommandBuffer(Camera.Main);
    }

    /// The list that hangs on the camera stays empty: the drawing is done by the render pass.
    public void CreateCommandBuffer(Camera camera)
    {
        mCommandBuffer ??= new CommandList(typeof(T).Name);
        camera.AddCommands(PassEvents.AfterOpaque, mCommandBuffer);
        LoadMaterial();
    }

    public virtual void AddRenderer(Renderer renderer)
    {
        if (mRendererList.Contains(renderer)) return;
        mRendererList.Add(renderer);
        mUpdateCommand = true;
    }

    public virtual void RemoveRenderer(Renderer renderer)
    {
        mRendererList.Remove(renderer);
        mUpdateCommand = true;
    }

    public void AddRendererList(Renderer[] renderers)
    {
        foreach (var renderer in renderers)
            if (renderer is MeshRenderer or SkinnedMeshRenderer) AddRenderer(renderer);
    }

    public void RemoveRendererList(Renderer[] renderers)
    {
        foreach (var renderer in renderers) RemoveRenderer(renderer);
    }

    public override void OnLateFrame()
    {
        if (!mUpdateCommand) return;
        mUpdateCommand = false;
        UpdateCommandBuffer();
    }

    public void UpdateCommandBuffer() { }
}

/// A hit lights a unit up for a moment, however long the game calls it hurt.
public sealed class ActorHittedCommandBufferMgr : SceneCommandBufferMgr<ActorHittedCommandBufferMgr>
{
    const float Length = .08f, OfABoss = .16f, Brightest = .85f;

    readonly int bosses = Layers.Number("GameBoss");
    readonly Dictionary<Renderer, double> since = [];

    public override void LoadMaterial() => mMaterial = ResLoader.LoadMaterial("select_glow_mat");

    public override void AddRenderer(Renderer renderer)
    {
        base.AddRenderer(renderer);
        since.TryAdd(renderer, Time.Game);
    }

    public override void RemoveRenderer(Renderer renderer)
    {
        base.RemoveRenderer(renderer);
        since.Remove(renderer);
    }

    /// Fades to 0. What fills a quarter of the picture must not blind the player at each arrow.
    internal float LightOf(Renderer renderer) =>
        (1 - (float)(Time.Game - since.GetValueOrDefault(renderer)) / Length) * (renderer.gameObject.Layer == bosses ? OfABoss : Brightest);
}

public sealed class ActorSelectCommandBufferMgr : SceneCommandBufferMgr<ActorSelectCommandBufferMgr>
{
    public override void LoadMaterial() => mMaterial = ResLoader.LoadMaterial("select_glow_mat");
}

public sealed class ActorIceCommandBufferMgr : SceneCommandBufferMgr<ActorIceCommandBufferMgr>;
