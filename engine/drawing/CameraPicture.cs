namespace Engine;

/// One camera's picture while it is drawn: what the camera sees, and the passes that show it.
public sealed class CameraPicture
{
    internal readonly List<Renderer> Seen = [];
    internal readonly List<RenderPass> Passes = [];
    readonly List<(Renderer Effect, int Order, int Queue, float Distance, int Age)> effects = [];
    internal Frustum Frustum;
    /// How far a shadow slides over the ground for each metre that its thrower is high; none where no plain ones are wanted.
    internal Vector2? Slide;
    internal float PlainBelow;
    /// Nothing in it hides anything else: it is drawn without depth.
    internal bool IsFlat;
    /// Its sky came with its scenery.
    internal bool HasSky;
    bool perspective;

    public Camera Camera { get; private set; } = null!;
    /// What it is drawn into; an overlay camera draws into its base's.
    public RenderTexture Target { get; internal set; } = null!;
    public bool IsBase => Camera.kind == CameraKind.Base;
    public Matrix4x4 ViewProjection { get; private set; }
    public Vector3 Position { get; private set; }
    public Vector3 Forward { get; private set; }
    public Vector3 Right { get; private set; }
    public Vector3 Up { get; private set; }

    /// Different for every picture of a run.
    internal long Number { get; private set; }
    internal Vector4 PositionValue => new(Position, perspective ? 1 : 0);

    /// Only while the camera is about to render.
    public void Add(RenderPass pass) => Passes.Add(pass);

    /// Direction from a point to the camera.
    public Vector3 TowardsCamera(Vector3 point) => perspective ? Position - point : -Forward;

    /// Effects go behind all others, in the order in which they are drawn: so neighbours write their quads side by side
    /// and can be drawn by one call.
    internal void OrderEffects()
    {
        effects.Clear();
        var kept = 0;
        for (var i = 0; i < Seen.Count; i++)
            if (Seen[i] is var r && (r.IsDestroyed || !r.IsEffect)) Seen[kept++] = r;
            else effects.Add((r, r.Order, r.MaterialOf(0).Live?.Queue ?? 3000, Math.Max(0, Vector3.Dot(r.Bounds.center - Position, Forward)), effects.Count));
        Seen.RemoveRange(kept, Seen.Count - kept);
        effects.Sort(static (a, b) =>
            a.Order != b.Order ? a.Order.CompareTo(b.Order)
            : a.Queue != b.Queue ? a.Queue.CompareTo(b.Queue)
            : a.Distance != b.Distance ? b.Distance.CompareTo(a.Distance)
            : a.Age.CompareTo(b.Age));
        foreach (var e in effects) Seen.Add(e.Effect);
        effects.Clear();
    }

    internal void Begin(Camera camera, RenderTexture target, long number)
    {
        (Camera, Target, Number, IsFlat, HasSky) = (camera, target, number, false, false);
        ViewProjection = camera.ViewProjection;
        Frustum = new(ViewProjection);
        perspective = camera.Projection.M34 != 0;
        // Read from the matrix, which somebody may have set.
        Matrix4x4.Invert(camera.WorldToCamera, out var back);
        Position = back.Translation;
        Right = new(back.M11, back.M12, back.M13);
        Up = new(back.M21, back.M22, back.M23);
        Forward = -new Vector3(back.M31, back.M32, back.M33);
        Seen.Clear();
        Passes.Clear();
    }
}
