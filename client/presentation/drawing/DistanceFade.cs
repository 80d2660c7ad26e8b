namespace Client;

/// Materials of the standard lit shader: solid or see-through.
public static class StandardShaderUtils
{
    public enum SurfaceType { Opaque, Transparent }
    public enum BlendMode { Alpha, Premultiply, Additive, Multiply }

    const int Zero = 0, One = 1, DestinationColor = 2, SourceAlpha = 5, OneMinusSourceAlpha = 10;
    const int TransparentQueue = 3000, OwnQueue = -1;

    public static void ChangeTransparency(Material? material, bool transparent)
    {
        if (material == null) throw new ArgumentNullException(nameof(material));
        material.SetFloat("_Surface", (int)(transparent ? SurfaceType.Transparent : SurfaceType.Opaque));
        if (transparent) material.SetFloat("_Blend", (int)BlendMode.Alpha);
        SetupMaterialBlendMode(material);
    }

    public static void SetupMaterialBlendMode(Material? material)
    {
        if (material == null) throw new ArgumentNullException(nameof(material));
        Switch(material, "_ALPHATEST_ON", material.GetFloat("_AlphaClip") == 1);
        if (material.GetInt("_Surface") == (int)SurfaceType.Opaque)
        {
            Set(material, "", One, Zero, writesDepth: true, premultiplied: false, OwnQueue);
            return;
        }
        switch ((BlendMode)material.GetInt("_Blend"))
        {
            case BlendMode.Alpha: SeeThrough(SourceAlpha, OneMinusSourceAlpha, false); break;
            case BlendMode.Premultiply: SeeThrough(One, OneMinusSourceAlpha, true); break;
            case BlendMode.Additive: SeeThrough(One, One, false); break;
            case BlendMode.Multiply: SeeThrough(DestinationColor, Zero, false); break;
        }

        void SeeThrough(int source, int destination, bool premultiplied) => Set(material, "Transparent", source, destination, writesDepth: false, premultiplied, TransparentQueue);
    }

    static void Set(Material material, string tag, int source, int destination, bool writesDepth, bool premultiplied, int queue)
    {
        material.SetOverrideTag("RenderType", tag);
        material.SetInt("_SrcBlend", source);
        material.SetInt("_DstBlend", destination);
        material.SetInt("_ZWrite", writesDepth ? 1 : 0);
        Switch(material, "_ALPHAPREMULTIPLY_ON", premultiplied);
        material.RenderQueue = queue;
        material.SetPassEnabled("ShadowCaster", writesDepth);
    }

    static void Switch(Material material, string keyword, bool on)
    {
        if (on) material.EnableKeyword(keyword);
        else material.DisableKeyword(keyword);
    }
}

/// Holds nothing; some know its name.
public sealed class DistanceFadePostProcessing : EngineObject;

/// Scenery close to the camera turns transparent, so that it does not hide the hunt. Draws nothing itself.
public sealed class DistanceFadeRenderFeature : RendererFeature
{
    readonly DistanceFadeRenderPass mPass = new();

    public override void AddPasses(CameraPicture picture)
    {
        if (picture.IsBase) picture.Add(mPass);
    }

    sealed class DistanceFadeRenderPass : RenderPass
    {
        const float Near = 10;

        readonly int layers = Layers.Mask("Party3dScene", "SceneTransfer");
        readonly List<Renderer> scenery = [];
        readonly Dictionary<Renderer, bool> faded = [];

        public DistanceFadeRenderPass() => (Name, Event) = (nameof(DistanceFadeRenderPass), PassEvents.AfterOpaque);

        public override void Execute(CommandList commands, CameraPicture picture)
        {
            scenery.Clear();
            World.Current.Part<Drawing>().Find(scenery, layers);
            if (scenery.Count == 0) faded.Clear();
            foreach (var renderer in scenery)
            {
                bool near = Vector3.Distance(renderer.transform.Position, picture.Position) < Near;
                // Each renderer has a material of its own for this; it is written only when it changes.
                if (renderer.sharedMaterial is null || (faded.TryGetValue(renderer, out bool before) && before == near)) continue;
                faded[renderer] = near;
                StandardShaderUtils.ChangeTransparency(renderer.material, near);
            }
        }
    }
}
