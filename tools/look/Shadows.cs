namespace Look;

/// In the game units tell who throws a shadow. Here nobody runs them, so all that could does.
public sealed class AllShadows : RendererFeature
{
    public Material? material;
    readonly Pass pass;
    public AllShadows() => pass = new(this);
    public override void AddPasses(CameraPicture picture) { if (picture.IsBase) picture.Add(pass); }

    sealed class Pass(AllShadows owner) : RenderPass
    {
        static readonly int layers = Layers.Mask("Role", "GameGun", "GameFish", "GameBoss");

        public override void Execute(CommandList commands, CameraPicture picture)
        {
            foreach (var renderer in World.Current.FindComponents<Renderer>())
                if (renderer.castShadows && renderer is MeshRenderer or SkinnedMeshRenderer && (layers & 1 << renderer.gameObject.Layer) != 0 && renderer.IsVisible) commands.Draw(renderer, owner.material);
        }
    }
}
