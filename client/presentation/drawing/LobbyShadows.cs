namespace Client;

/// The display models that cast a projected shadow in the lobby.
public sealed class LobbyProjectionShadowMgr : SingletonObject<LobbyProjectionShadowMgr>
{
    readonly HashSet<DisplayActorModel> mModelList = [];

    public IReadOnlySet<DisplayActorModel> modelList => mModelList;
    public void AddModel(DisplayActorModel model) => mModelList.Add(model);
    public void RemoveModel(DisplayActorModel model) => mModelList.Remove(model);
}

/// Draws them once more, flat on the ground, by each model's own material; not where the light throws shadows, or they had two.
public sealed class LobbyProjShadowRenderFeature : RendererFeature
{
    readonly LobbyShadowRenderPass mPass = new();

    public override void AddPasses(CameraPicture picture)
    {
        if (picture.IsBase) picture.Add(mPass);
    }

    sealed class LobbyShadowRenderPass : RenderPass
    {
        public LobbyShadowRenderPass() => (Name, Event) = (nameof(LobbyShadowRenderPass), PassEvents.AfterTransparent);

        public override void Execute(CommandList commands, CameraPicture picture)
        {
            if (World.Current.Part<Drawing>().Settings.ShadowDistance > 0 || LobbyProjectionShadowMgr.Get() is not { } shadows) return;
            foreach (var model in shadows.modelList)
            {
                if (model == null || model.projShadowMaterial is not { } material) continue;
                foreach (var renderer in model.GetRendererList())
                    if (renderer != null) commands.Draw(renderer, material);
            }
        }
    }
}
