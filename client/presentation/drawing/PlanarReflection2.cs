namespace Client;

/// On a plane that mirrors: a second camera draws the scene from below it, and the plane's material shows that picture as
/// "_ReflectionTex". The picture comes as a mirror shows it, left to right; the plane's shader reads it at 1 - x.
public sealed class PlanarReflection2 : MainCameraListener
{
    const string _reflectionTex = "_ReflectionTex", BlurShader = "Hidden/KawaseBlur";
    const int MostIterations = 10;

    // A mirror in a mirror stays dark.
    static bool _insideRendering;

    public int _reflectionMask = -1;
    public bool _reflectSkybox;
    public float _clipPlaneOffset = .07f;
    public bool _blurOn = true;
    public float _blurSize = 1, _downsample = 1;
    public int _blurIterations = 2;

    readonly CommandList blur = new("Blur Reflection Texture");
    Camera? _reflectionCamera;
    RenderTexture? _reflection, _bluredReflectionTexture;
    Material? _sharedMaterial, _blurMaterial;
    long drawnIn = -2;

    public override void OnFirstFrame()
    {
        _sharedMaterial = GetComponent<MeshRenderer>()?.sharedMaterial;
        if (Shader.Find(BlurShader) is { } shader) _blurMaterial = new(shader);
        else Log.Error("缺少Hidden/KawaseBlur Shader");
    }

    protected override void OnMainCamera(CameraPicture picture)
    {
        if (_insideRendering || GetComponent<MeshRenderer>() is not { IsVisible: true }) return;
        // A seventh of the frame where a processor draws; there the picture before is good enough for every second one.
        long frame = World.Current.Clock.FrameCount;
        if (Device.DrawsInSoftware && drawnIn == frame - 1) return;
        drawnIn = frame;
        _insideRendering = true;
        try
        {
            if (_reflectionCamera == null) _reflectionCamera = CreateReflectionCamera(picture.Camera);
            if (!RenderReflection(picture.Camera, _reflectionCamera)) return;
            if (_blurOn && _blurMaterial != null) PostProcessTexture(_reflection!);
            _sharedMaterial!.SetTexture(_reflectionTex, _blurOn && _bluredReflectionTexture != null ? _bluredReflectionTexture : _reflection);
        }
        finally
        {
            _insideRendering = false;
        }
    }

    Camera CreateReflectionCamera(Camera cam)
    {
        var camera = new GameObject($"{Name}Reflection{cam.Name}").AddComponent<Camera>();
        HoldCameraSettings(camera);
        camera.target = _reflection = CreateTexture();
        return camera;
    }

    /// It draws when asked to, and never by itself.
    void HoldCameraSettings(Camera cam) =>
        (cam.background, cam.clear, cam.cullingMask, cam.depthTexture, cam.Enabled) = (Color.Black, _reflectSkybox ? ClearMode.Sky : ClearMode.Color, _reflectionMask, false, false);

    int Less(int size) => Math.Max(1, (int)MathF.Round(size / Math.Max(1, _downsample)));

    RenderTexture CreateTexture()
    {
        return new(Less(World.Current.Display.Width), Less(World.Current.Display.Height)) { Name = "Reflection" };
    }

    bool RenderReflection(Camera currentCam, Camera? reflectCamera)
    {
        if (reflectCamera == null)
        {
            Log.Error("反射Camera无效");
            return false;
        }
        if (_sharedMaterial == null || !_sharedMaterial.HasProperty(_reflectionTex))
        {
            Log.Error("Shader中缺少_ReflectionTex属性");
            return false;
        }
        HoldCameraSettings(reflectCamera);
        Vector3 up = transform.Up, here = transform.Position;
        var mirror = CalculateReflectionMatrix(new(up, -Vector3.Dot(up, here) - _clipPlaneOffset));
        reflectCamera.transform.Position = Vector3.Transform(currentCam.transform.Position, mirror);
        var turned = currentCam.transform.EulerAngles;
        reflectCamera.transform.EulerAngles = turned with { X = -turned.X };
        reflectCamera.WorldToCamera = mirror * currentCam.WorldToCamera;
        // Turned left to right as well, all fronts stay fronts.
        reflectCamera.Projection = CalculateObliqueMatrix(currentCam.Projection, CameraSpacePlane(reflectCamera, here, up, 1)) * Matrix4x4.CreateScale(-1, 1, 1);
        reflectCamera.Render();
        return true;
    }

    public static Matrix4x4 CalculateReflectionMatrix(Vector4 plane) => Matrix4x4.CreateReflection(new Plane(plane.AsVector3(), plane.W));

    Vector4 CameraSpacePlane(Camera cam, Vector3 pos, Vector3 normal, float sideSign)
    {
        var point = Vector3.Transform(pos + normal * _clipPlaneOffset, cam.WorldToCamera);
        var way = Vector3.Normalize(Vector3.TransformNormal(normal, cam.WorldToCamera)) * sideSign;
        return new(way, -Vector3.Dot(point, way));
    }

    /// The near plane becomes the mirror's, so that nothing below it is seen.
    public static Matrix4x4 CalculateObliqueMatrix(Matrix4x4 projection, Vector4 clipPlane)
    {
        Matrix4x4.Invert(projection, out var back);
        var corner = Vector4.Transform(new Vector4(MathF.Sign(clipPlane.X), MathF.Sign(clipPlane.Y), 1, 1), back);
        var c = clipPlane * (2 / Vector4.Dot(clipPlane, corner));
        (projection.M13, projection.M23, projection.M33, projection.M43) = (c.X - projection.M14, c.Y - projection.M24, c.Z - projection.M34, c.W - projection.M44);
        return projection;
    }

    void PostProcessTexture(RenderTexture source)
    {
        if (_bluredReflectionTexture == null) _bluredReflectionTexture = CreateTexture();
        int width = Less(source.Width), height = Less(source.Height);
        blur.Clear();
        blur.Take("_Temp1", width, height);
        blur.Take("_Temp2", width, height);
        blur.Copy(source, "_Temp1");
        for (int i = 0; i < Math.Min(_blurIterations, MostIterations); i++)
        {
            blur.SetGlobal("_Offset", i / Math.Max(1, _downsample) + _blurSize);
            blur.Copy("_Temp1", "_Temp2", _blurMaterial);
            blur.Copy("_Temp2", "_Temp1", _blurMaterial);
        }
        blur.Copy("_Temp1", _bluredReflectionTexture);
        blur.Release("_Temp1");
        blur.Release("_Temp2");
        World.Current.Part<Drawing>().Run(blur);
    }

    public override void OnDestroy()
    {
        if (_reflectionCamera != null) Destroy(_reflectionCamera.gameObject);
        if (_reflection != null) DestroyNow(_reflection);
        if (_bluredReflectionTexture != null) DestroyNow(_bluredReflectionTexture);
    }

    [ResetStatics]
    static void Reset() => _insideRendering = false;
}
