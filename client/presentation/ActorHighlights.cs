/*
 * Keeps registers of models and renderers that are to be drawn again for effects such as ice or a
 * hit. The two generic bases hold the collections, and each sealed class passes itself as T, which
 * gives it a singleton and a register of its own.
 */
namespace Client;

/// The models that show one look, which a render pass then draws again.
public abstract class ModelSetMgr<T> : SingletonObject<T> where T : ModelSetMgr<T>
{
    readonly HashSet<ActorModel> mModelList = [];

    public IReadOnlySet<ActorModel> modelList => mModelList;
    public void AddModel(ActorModel model) => mModelList.Add(model);
    public void RemoveModel(ActorModel model) => mModelList.Remove(model);
}

public sealed class SceneProjectionShadowMgr : ModelSetMgr<SceneProjectionShadowMgr>;
public sealed class SceneIceEffectActorMgr : ModelSetMgr<SceneIceEffectActorMgr>;
public sealed class SceneExitEffectActorMgr : ModelSetMgr<SceneExitEffectActorMgr>;

/// The renderers that are drawn once more with one material.
public abstract class SceneCommandBufferMgr<T> : SingletonObject<T> where T : SceneCommandBufferMgr<T>
{
    readonly List<Renderer> mRendererList = [];

    /// <summary>
    /// This is the live list, not a copy, so changing it while looping over it throws.
    /// </summary>
    public List<Renderer> rendererList => mRendererList;

    public void AddRenderer(Renderer renderer)
    {
        // Entries aren't counted: after two adds, one RemoveRenderer takes the renderer out.
        // Without the check it would be listed twice.
        if (!mRendererList.Contains(renderer)) mRendererList.Add(renderer);
    }

    public void RemoveRenderer(Renderer renderer) => mRendererList.Remove(renderer);
}

public sealed class ActorHittedCommandBufferMgr : SceneCommandBufferMgr<ActorHittedCommandBufferMgr>;
public sealed class ActorSelectCommandBufferMgr : SceneCommandBufferMgr<ActorSelectCommandBufferMgr>;
public sealed class ActorIceCommandBufferMgr : SceneCommandBufferMgr<ActorIceCommandBufferMgr>;
