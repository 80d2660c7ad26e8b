namespace Client;

[Authored]
public sealed class MaterialPassData
{
    public Material? Material;
    public int Pass;
}

/// Copies what a camera has drawn so far into a smaller texture, by whose name shaders read it.
public sealed class GrabTexToTargetPass : RenderPass
{
    public enum GrabTexDownSampleScale { X1 = 1, X2 = 2, X4 = 4, X8 = 8 }

    const string Between = "_TempRT", CameraColor = "_CameraColorTexture";
    const TextureFilter FILTER_MODE = TextureFilter.Bilinear;

    readonly TargetName _source, _destination;
    readonly bool _isSourceAndDestinationSameTarget;
    readonly Material? _blitMat;
    readonly int _passIndex, _downSampleScale;

    public GrabTexToTargetPass(string passName, int passEvent, string sourceTextureName, string destinationTextureName, Material? blitMat, int passIndex, GrabTexDownSampleScale downSampleScale)
    {
        (Name, Event) = (passName, passEvent);
        _isSourceAndDestinationSameTarget = sourceTextureName == destinationTextureName;
        _source = sourceTextureName == CameraColor ? TargetName.Camera : sourceTextureName;
        _destination = _isSourceAndDestinationSameTarget ? Between : destinationTextureName;
        (_blitMat, _passIndex, _downSampleScale) = (blitMat, passIndex, Math.Max(1, (int)downSampleScale));
    }

    public override void Execute(CommandList commands, CameraPicture picture)
    {
        commands.Take(_destination, picture.Target.Width / _downSampleScale, picture.Target.Height / _downSampleScale, filter: FILTER_MODE);
        commands.Copy(_source, _destination, _blitMat, _passIndex);
        if (_isSourceAndDestinationSameTarget) commands.Copy(_destination, _source);
    }

    public override void CleanUp(CommandList commands) => commands.Release(_destination);
}

public enum FindCameraAction { Layer, Name, Tag, Camera }

[Authored]
public sealed class CameraActionData
{
    public FindCameraAction CameraAction;
    public string CameraName = "", CameraTag = "";
    public Camera? Camera;
    public int CameraLayer;

    internal bool Means(Camera camera) => CameraAction switch
    {
        FindCameraAction.Layer => (CameraLayer & 1 << camera.gameObject.Layer) != 0,
        FindCameraAction.Name => CameraName != "" && CameraName == camera.Name,
        FindCameraAction.Tag => CameraTag != "" && CameraTag == camera.gameObject.Tag,
        FindCameraAction.Camera => Camera != null && Camera == camera,
        _ => throw new ArgumentOutOfRangeException(nameof(camera), CameraAction, null),
    };
}

/// The grab for every camera that its settings mean.
public sealed class GrabTexToTargetFeature : RendererFeature
{
    [Authored]
    public sealed class Settings
    {
        public int RenderPassEvent = PassEvents.AfterOpaque;
        public CameraActionData CameraAction = new();
        public MaterialPassData MaterialPass = new();
        public GrabTexToTargetPass.GrabTexDownSampleScale DownSampleScale = GrabTexToTargetPass.GrabTexDownSampleScale.X2;
        public string SourceTextureId = "_CameraColorTexture", DestinationTextureId = "_GrabScreenTexture";
    }

    public Settings FeatureSettings = new();
    GrabTexToTargetPass? _blitPass;

    public override void AddPasses(CameraPicture picture)
    {
        var s = FeatureSettings;
        if (!s.CameraAction.Means(picture.Camera)) return;
        if (s.MaterialPass.Material == null)
        {
            Log.Error("Render feature => Blit mat is null !!!!!");
            return;
        }
        picture.Add(_blitPass ??= new(nameof(GrabTexToTargetFeature), s.RenderPassEvent, s.SourceTextureId, s.DestinationTextureId, s.MaterialPass.Material, s.MaterialPass.Pass, s.DownSampleScale));
    }
}

/// On a camera: adds passes to its pictures for as long as it is enabled. Changed fields count from the next enabling on.
public abstract class CameraPasses : Component
{
    public string PassName = "";

    protected Camera? GrabCamera { get; private set; }
    protected string Called => PassName != "" ? PassName : Name + " Runtime Add Pass";

    public override void OnCreate() => GrabCamera = GetComponent<Camera>();

    public override void OnEnable()
    {
        ResetPass();
        if (GrabCamera != null) GrabCamera.AboutToRender += OnBeginCameraRendering;
    }

    public override void OnDisable()
    {
        if (GrabCamera != null) GrabCamera.AboutToRender -= OnBeginCameraRendering;
    }

    public abstract void ResetPass();
    protected abstract void OnBeginCameraRendering(CameraPicture picture);
}

/// The grab for its own camera.
public class AddGrabTexToTargetFeature : CameraPasses
{
    public int RenderPassEvent = PassEvents.AfterTransparent;
    public MaterialPassData MaterialPass = new();
    public GrabTexToTargetPass.GrabTexDownSampleScale DownSampleScale = GrabTexToTargetPass.GrabTexDownSampleScale.X2;
    public string SourceTextureName = "_CameraColorTexture", DestinationTextureName = "_GrabScreenTexture";

    protected GrabTexToTargetPass? BlitPass { get; private set; }

    public override void ResetPass() =>
        BlitPass = new(Called, RenderPassEvent, SourceTextureName, DestinationTextureName, MaterialPass.Material, MaterialPass.Pass, DownSampleScale);

    protected override void OnBeginCameraRendering(CameraPicture picture)
    {
        if (BlitPass is { } pass) picture.Add(pass);
    }
}

/// The grab, then all that bends what is behind it. Small machines go without both.
public sealed class AddNiuQuFeature : AddGrabTexToTargetFeature
{
    const long LeastMemory = 2000L << 20;

    public bool AddQualityListener = true;
    DrawObjectsPass? _niuquPass;

    public override void ResetPass()
    {
        base.ResetPass();
        _niuquPass = new($"Draw{Name} NiuQu Pass", PassEvents.AfterTransparent, transparent: true, GrabCamera != null ? GrabCamera.cullingMask : 0, "GrabScreen");
    }

    protected override void OnBeginCameraRendering(CameraPicture picture)
    {
        if (GC.GetGCMemoryInfo().TotalAvailableMemoryBytes <= LeastMemory) return;
        base.OnBeginCameraRendering(picture);
        if (_niuquPass is { } pass) picture.Add(pass);
    }
}

/// Draws some objects once more for its own camera.
public sealed class AddRenderObject : CameraPasses
{
    [Authored]
    public sealed class Settings
    {
        public int Event = PassEvents.AfterOpaque;
        public bool transparent;
        public int layerMask;
        public string[] passNames = [];
    }

    public Settings settings = new();
    DrawObjectsPass? m_blitPass;

    public override void ResetPass() => m_blitPass = new(Called, settings.Event, settings.transparent, settings.layerMask, settings.passNames);

    protected override void OnBeginCameraRendering(CameraPicture picture)
    {
        if (m_blitPass is { } pass) picture.Add(pass);
    }
}
