namespace Engine;

public enum ClearMode { Sky, Color, Depth, Nothing }
public enum CameraKind { Base, Overlay }

/// Looks along its object's +z. Base cameras draw by depth, each with the overlay cameras of its stack on top.
public sealed class Camera : Component
{
    public bool orthographic;
    /// Half the height of what an orthographic camera sees.
    public float orthographicSize = 5;
    /// Of the whole height, in degrees.
    public float fieldOfView = 60;
    public float nearPlane = .3f, farPlane = 1000;
    /// Lower ones draw first.
    public int depth;
    public ClearMode clear = ClearMode.Sky;
    public Color background = Color.Black;
    /// A bit for each layer that it sees.
    public int cullingMask = -1;
    /// Where it draws; none is the screen. With a destroyed one it draws nothing.
    public RenderTexture? target;
    public CameraKind kind;
    /// Lets shaders read the depth behind them as "_CameraDepthTexture".
    public bool depthTexture;
    /// None is the world's own.
    public RendererAsset? renderer;

    readonly CameraStack stack;
    readonly List<AttachedPass> attached = [];
    Matrix4x4? view, projection;

    public Camera() => stack = new(this);

    public CameraStack Stack => stack;

    /// The first active one tagged "MainCamera". Between two scenes there is none.
    public static Camera? Main => World.Current.Part<Drawing>().MainCamera;

    /// Just before each of its pictures; passes may be added to it then.
    public event Action<CameraPicture>? AboutToRender;
    /// When its picture is done, with all that was drawn below it.
    public event Action<CameraPicture>? Finished;

    internal void RaiseAboutToRender(CameraPicture picture) => Raise(AboutToRender, picture);
    internal void RaiseFinished(CameraPicture picture) => Raise(Finished, picture);

    // Who fails here must not cost the player the picture.
    static void Raise(Action<CameraPicture>? listeners, CameraPicture picture)
    {
        try { listeners?.Invoke(picture); }
        catch (Exception e) { Log.Exception(e); }
    }

    public override void OnEnable() => World.Current.Part<Drawing>().Add(this);
    public override void OnDisable() => World.Current.Part<Drawing>().Remove(this);

    /// Draws once, now, whether the camera is enabled or not. Without a target of its own nothing is drawn.
    public void Render() => World.Current.Part<Drawing>().RenderNow(this);

    // ---- commands that stay with the camera

    public void AddCommands(int atEvent, CommandList commands) => attached.Add(new() { Name = commands.Name, Event = atEvent, Commands = commands });
    public void RemoveAllCommands() => attached.Clear();
    internal List<AttachedPass> Attached => attached;

    // ---- where points are

    internal bool LostItsTarget => !ReferenceEquals(target, null) && target == null;
    public int PixelWidth => target != null ? target.Width : World.Current.Display.Width;
    public int PixelHeight => target != null ? target.Height : World.Current.Display.Height;
    public float Aspect => PixelHeight > 0 ? PixelWidth / (float)PixelHeight : 1;

    /// From the world into the camera's own space, which looks along -z.
    public Matrix4x4 WorldToCamera
    {
        get
        {
            if (view is { } given) return given;
            var rotation = Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(transform.Rotation));
            return Matrix4x4.CreateTranslation(-transform.Position) * rotation * Matrix4x4.CreateScale(1, 1, -1);
        }
        set => view = value;
    }

    /// To the screen, where all three axes run from -1 to 1.
    public Matrix4x4 Projection
    {
        get
        {
            if (projection is { } given) return given;
            var length = farPlane - nearPlane;
            if (orthographic)
                return new()
                {
                    M11 = 1 / (orthographicSize * Aspect), M22 = 1 / orthographicSize, M33 = -2 / length,
                    M43 = -(farPlane + nearPlane) / length, M44 = 1,
                };
            var scale = 1 / MathF.Tan(fieldOfView * Rotations.Degree / 2);
            return new() { M11 = scale / Aspect, M22 = scale, M33 = -(farPlane + nearPlane) / length, M34 = -1, M43 = -2 * farPlane * nearPlane / length };
        }
        set => projection = value;
    }

    public Matrix4x4 ViewProjection => WorldToCamera * Projection;

    /// x and y from 0 to 1, from the bottom left; z the distance along the view, negative behind the camera.
    public Vector3 WorldToViewport(Vector3 point)
    {
        var p = Vector4.Transform(new Vector4(point, 1), ViewProjection);
        var w = p.W == 0 ? 1e-6f : p.W;
        return new(p.X / w / 2 + .5f, p.Y / w / 2 + .5f, -Vector3.Transform(point, WorldToCamera).Z);
    }

    public Vector3 ViewportToWorld(Vector3 point)
    {
        var (x, y) = (point.X * 2 - 1, point.Y * 2 - 1);
        var p = Projection;
        // The inverse of the projection, for a depth that is given as a distance.
        var local = p.M34 != 0
            ? new Vector3((x + p.M31) / p.M11 * point.Z, (y + p.M32) / p.M22 * point.Z, -point.Z)
            : new Vector3((x - p.M41) / p.M11, (y - p.M42) / p.M22, -point.Z);
        Matrix4x4.Invert(WorldToCamera, out var back);
        return Vector3.Transform(local, back);
    }

    /// Pixels from the bottom left.
    public Vector3 WorldToScreen(Vector3 point) => WorldToViewport(point) * new Vector3(PixelWidth, PixelHeight, 1);
    public Vector3 ScreenToWorld(Vector3 point) => ViewportToWorld(point / new Vector3(Math.Max(1, PixelWidth), Math.Max(1, PixelHeight), 1));

    public Ray ScreenToRay(Vector2 point)
    {
        var from = ScreenToWorld(new(point, nearPlane));
        return new(from, Vector3.Normalize(ScreenToWorld(new(point, nearPlane + 1)) - from));
    }

    /// Whether any of a box may be in the picture.
    public bool Sees(Bounds box) => new Frustum(ViewProjection).Touches(box);
}

/// The overlay cameras of a base camera, from bottom to top. None is in it twice.
public sealed class CameraStack(Camera owner)
{
    readonly List<Camera> cameras = [];

    public int Count => cameras.Count;
    public Camera this[int index] => cameras[index];

    public void Add(Camera camera) => Insert(cameras.Count, camera);

    public void Insert(int index, Camera camera)
    {
        if (camera != null && !ReferenceEquals(camera, owner) && !cameras.Contains(camera)) cameras.Insert(Math.Clamp(index, 0, cameras.Count), camera);
    }

    public void InsertBefore(Camera next, Camera camera) => Insert(cameras.IndexOf(next) is >= 0 and var i ? i : cameras.Count, camera);
    public void Remove(Camera camera) => cameras.Remove(camera);
    public void Clear() => cameras.Clear();
    public bool Contains(Camera camera) => cameras.Contains(camera);
    public int IndexOf(Camera camera) => cameras.IndexOf(camera);

    internal void DropDead() => cameras.RemoveAll(static c => c.IsDestroyed);
}

/// The six planes around what a camera sees.
public readonly struct Frustum
{
    readonly Vector4 left, right, bottom, top, near, far;

    public Frustum(in Matrix4x4 m)
    {
        Vector4 x = new(m.M11, m.M21, m.M31, m.M41), y = new(m.M12, m.M22, m.M32, m.M42), z = new(m.M13, m.M23, m.M33, m.M43), w = new(m.M14, m.M24, m.M34, m.M44);
        (left, right, bottom, top, near, far) = (w + x, w - x, w + y, w - y, w + z, w - z);
    }

    public bool Touches(in Bounds box) =>
        Inside(left, box) && Inside(right, box) && Inside(bottom, box) && Inside(top, box) && Inside(near, box) && Inside(far, box);

    static bool Inside(Vector4 plane, in Bounds box)
    {
        var n = new Vector3(plane.X, plane.Y, plane.Z);
        return Vector3.Dot(n, box.center) + plane.W + Vector3.Dot(Vector3.Abs(n), box.extents) >= 0;
    }
}
