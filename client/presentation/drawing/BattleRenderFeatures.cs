namespace Client;

/// Draws units of the battle once more: frozen, leaving, hit, aimed at, and flat on the ground as their shadow. Only where
/// the battle's camera controller is, and only for base cameras.
public abstract class BattleRenderFeature : RendererFeature
{
    protected abstract RenderPass Pass { get; }

    public override void AddPasses(CameraPicture picture)
    {
        if (picture.IsBase && CameraCtrl.Get() is not null) picture.Add(Pass);
    }

    /// What is outside the picture would be posed for nothing.
    protected static bool IsSeen(Renderer renderer) => renderer.IsVisible && renderer.gameObject.ActiveInHierarchy;

    protected static void Draw(ActorModel? model, Material? material, CommandList commands)
    {
        if (model == null) return;
        foreach (var renderer in model.GetRendererList())
            if (renderer != null && IsSeen(renderer)) commands.Draw(renderer, material);
    }
}

public sealed class SceneExitEffectRenderFeature : BattleRenderFeature
{
    public Material? exitMat;
    readonly ExitEffectRenderPass mPass;
    public SceneExitEffectRenderFeature() => mPass = new(this);
    protected override RenderPass Pass => mPass;

    sealed class ExitEffectRenderPass : RenderPass
    {
        readonly SceneExitEffectRenderFeature owner;
        public ExitEffectRenderPass(SceneExitEffectRenderFeature owner) => (this.owner, Name, Event) = (owner, nameof(ExitEffectRenderPass), PassEvents.AfterOpaque);

        public override void Execute(CommandList commands, CameraPicture picture)
        {
            if (SceneExitEffectActorMgr.Get() is not { } leaving) return;
            foreach (var model in leaving.modelList) Draw(model, owner.exitMat, commands);
        }
    }
}

public sealed class SceneIceEffectRenderFeature : BattleRenderFeature
{
    public Material? freezeMat;
    readonly IceEffectRenderPass mPass;
    public SceneIceEffectRenderFeature() => mPass = new(this);
    protected override RenderPass Pass => mPass;

    sealed class IceEffectRenderPass : RenderPass
    {
        readonly SceneIceEffectRenderFeature owner;
        public IceEffectRenderPass(SceneIceEffectRenderFeature owner) => (this.owner, Name, Event) = (owner, nameof(IceEffectRenderPass), PassEvents.AfterOpaque);

        public override void Execute(CommandList commands, CameraPicture picture)
        {
            if (SceneIceEffectActorMgr.Get() is not { } frozen) return;
            foreach (var model in frozen.modelList)
                if (model != null)
                    foreach (var renderer in model.GetRendererList())
                        if (renderer == null || owner.freezeMat == null) Log.Info("render or freezemat丢失");
                        else if (IsSeen(renderer)) commands.Draw(renderer, owner.freezeMat);
        }
    }
}

/// Each model by its own material, which knows the height it stands on.
public sealed class SceneProjShadowRenderFeature : BattleRenderFeature
{
    readonly ShadowRenderPass mPass = new();
    protected override RenderPass Pass => mPass;

    sealed class ShadowRenderPass : RenderPass
    {
        public ShadowRenderPass() => (Name, Event) = (nameof(ShadowRenderPass), PassEvents.AfterTransparent);

        public override void Execute(CommandList commands, CameraPicture picture)
        {
            if (!SceneProjectionShadowMgr.AreProjected || SceneProjectionShadowMgr.Get() is not { } shadows || SceneNode.Get()?.groundMeshRenderer.Live is not { } ground) return;
            commands.Draw(ground, ground.sharedMaterial);
            foreach (var model in shadows.modelList)
                if (model != null && model.projShadowMaterial is { } material)
                    foreach (var renderer in model.GetRendererList())
                        if (renderer != null && IsSeen(renderer)) commands.DrawOutline(renderer, material);
        }
    }
}

/// What a list of renderers shows: the light of a hit, or the line around the one that is aimed at.
public sealed class CommonRenderFeature : BattleRenderFeature
{
    public enum EFeatureType { HitEffect, Ice, Selected }

    public EFeatureType featureType;
    readonly CommandBufferList mPass;
    public CommonRenderFeature() => mPass = new(this);
    protected override RenderPass Pass => mPass;

    sealed class CommandBufferList : RenderPass
    {
        const float LightOfTheChosen = .14f;
        const int Wash = 0, All = -1;

        readonly CommonRenderFeature owner;
        public CommandBufferList(CommonRenderFeature owner) => (this.owner, Name, Event) = (owner, nameof(CommandBufferList), PassEvents.AfterOpaque);

        public override void Execute(CommandList commands, CameraPicture picture)
        {
            ISceneCommandBufferMgr? list = owner.featureType switch
            {
                EFeatureType.HitEffect => ActorHittedCommandBufferMgr.Get(),
                EFeatureType.Ice => ActorIceCommandBufferMgr.Get(),
                EFeatureType.Selected => ActorSelectCommandBufferMgr.Get(),
                _ => null,
            };
            if (!EngineObject.Alive(list) || !list.isReady || list.material is not { } material) return;
            foreach (var renderer in list.rendererList)
            {
                if (renderer == null || !IsSeen(renderer)) continue;
                float light = list is ActorHittedCommandBufferMgr hits ? hits.LightOf(renderer) : LightOfTheChosen;
                if (light <= 0) continue;
                commands.SetGlobal("_GlowFill", light);
                commands.Draw(renderer, material, pass: list is ActorHittedCommandBufferMgr ? Wash : All);
            }
        }
    }
}

/// Does nothing; templates may name it.
public sealed class ActorHittedRenderFeature : Component;
