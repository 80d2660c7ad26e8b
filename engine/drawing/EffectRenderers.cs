namespace Engine;

/// Where something is seen that lies between the two orders of a sprite mask.
public enum SpriteMasking { Everywhere, Inside, Outside }

/// Renderers whose quads are built for each camera that sees them. Without a material they take the plain effect look.
public abstract class EffectRenderer : Renderer
{
    public SpriteMasking masking;

    int first, quads;
    long preparedFor = -1;

    protected EffectRenderer() => castShadows = false;

    internal override bool IsEffect => true;

    internal override void Prepare(VertexStream stream, CameraPicture picture)
    {
        if (preparedFor == picture.Number) return;
        preparedFor = picture.Number;
        quads = CountQuads();
        if (quads > 0) Write(stream.Take(quads * 4, out first), picture);
    }

    internal override Geometry Part(int part, VertexStream stream, Gpu gpu) => quads > 0 ? stream.Quads(gpu, first, quads) : default;

    /// Its quads for the present picture: the first corner, and how many.
    internal (int First, int Count) Written => (first, quads);

    /// Whether its quads follow those and look the same, so that one call can draw both.
    internal bool Continues(EffectRenderer other, int start, int number) =>
        first == start + number * 4 && Block is null && other.Block is null && masking == other.masking && ReferenceEquals(OwnTexture, other.OwnTexture);

    internal abstract int CountQuads();
    internal abstract void Write(Span<MeshVertex> corners, CameraPicture picture);

    internal static void Quad(Span<MeshVertex> to, Vector3 a, Vector3 b, Vector3 c, Vector3 d, Color32 color, Vector4 uv)
    {
        to[0] = new(a, Vector3.UnitZ, color, new(uv.X, uv.Y));
        to[1] = new(b, Vector3.UnitZ, color, new(uv.X, uv.W));
        to[2] = new(c, Vector3.UnitZ, color, new(uv.Z, uv.W));
        to[3] = new(d, Vector3.UnitZ, color, new(uv.Z, uv.Y));
    }
}

/// A sprite's place in the world; it faces its object's -z.
public abstract class FlatRenderer : EffectRenderer
{
    public Sprite? sprite;
    public bool flipX, flipY;

    Rect Place
    {
        get
        {
            if (sprite == null) return default;
            var size = sprite.rect.Size / sprite.pixelsPerUnit;
            var low = -sprite.pivot * size;
            return new(low.X, low.Y, size.X, size.Y);
        }
    }

    public override Bounds Bounds => Place is var p ? new Bounds(new(p.Center, 0), new(p.Size, 0)).Moved(transform.LocalToWorld) : default;

    internal override Texture? OwnTexture => sprite != null ? sprite.texture : null;
    internal override int CountQuads() => sprite != null ? 1 : 0;
    internal virtual Color Tint => Color.White;

    internal override void Write(Span<MeshVertex> corners, CameraPicture picture)
    {
        var (p, uv, t) = (Place, sprite!.Uv, transform);
        if (flipX) (uv.X, uv.Z) = (uv.Z, uv.X);
        if (flipY) (uv.Y, uv.W) = (uv.W, uv.Y);
        Quad(corners, t.TransformPoint(new(p.x, p.y, 0)), t.TransformPoint(new(p.x, p.yMax, 0)),
            t.TransformPoint(new(p.xMax, p.yMax, 0)), t.TransformPoint(new(p.xMax, p.y, 0)), Tint, uv);
    }
}

/// A flat picture in the world.
public sealed class SpriteRenderer : FlatRenderer
{
    public Color color = Color.White;

    internal override Color Tint => color;
}

/// Cuts effects by the shape of a sprite: those from the lower order to the higher one that say so by their `masking`.
public sealed class SpriteMask : FlatRenderer
{
    public int backSortingOrder, frontSortingOrder;
}

/// A ribbon that turns its flat side to the camera.
public abstract class RibbonRenderer : EffectRenderer
{
    public float startWidth = .1f, endWidth = .1f;
    public Color startColor = Color.White, endColor = Color.White;

    /// Points from the start to the end, in the world.
    internal abstract ReadOnlySpan<Vector3> Points { get; }

    public override Bounds Bounds
    {
        get
        {
            var points = Points;
            if (points.IsEmpty) return new(transform.Position, default);
            Vector3 min = points[0], max = min;
            foreach (var p in points) { min = Vector3.Min(min, p); max = Vector3.Max(max, p); }
            var half = new Vector3(MathF.Max(startWidth, endWidth) / 2);
            return Bounds.Between(min - half, max + half);
        }
    }

    internal override int CountQuads() => Math.Max(0, Points.Length - 1);

    internal override void Write(Span<MeshVertex> corners, CameraPicture picture)
    {
        var points = Points;
        float length = 0, at = 0;
        for (var i = 1; i < points.Length; i++) length += Vector3.Distance(points[i - 1], points[i]);
        var (left, right, t) = Edge(points, 0, 0, picture);
        for (var i = 1; i < points.Length; i++)
        {
            at += Vector3.Distance(points[i - 1], points[i]);
            var (nextLeft, nextRight, next) = Edge(points, i, length > 0 ? at / length : 0, picture);
            var quad = corners.Slice((i - 1) * 4, 4);
            Color32 from = Color.Lerp(startColor, endColor, t), to = Color.Lerp(startColor, endColor, next);
            quad[0] = new(left, Vector3.UnitZ, from, new(t, 0));
            quad[1] = new(right, Vector3.UnitZ, from, new(t, 1));
            quad[2] = new(nextRight, Vector3.UnitZ, to, new(next, 1));
            quad[3] = new(nextLeft, Vector3.UnitZ, to, new(next, 0));
            (left, right, t) = (nextLeft, nextRight, next);
        }
    }

    (Vector3, Vector3, float) Edge(ReadOnlySpan<Vector3> points, int i, float t, CameraPicture picture)
    {
        var along = points[Math.Min(i + 1, points.Length - 1)] - points[Math.Max(i - 1, 0)];
        var side = Rotations.Normal(Vector3.Cross(along, picture.TowardsCamera(points[i]))) * (float.Lerp(startWidth, endWidth, t) / 2);
        return (points[i] - side, points[i] + side, t);
    }
}

/// A line through given points.
public sealed class LineRenderer : RibbonRenderer
{
    public Vector3[] positions = [];
    public bool useWorldSpace = true;
    /// Joins the end to the start.
    public bool loop;

    Vector3[] placed = [];

    internal override ReadOnlySpan<Vector3> Points
    {
        get
        {
            if (useWorldSpace && !loop) return positions;
            if (positions.Length == 0) return default;
            if (placed.Length < positions.Length + 1) placed = new Vector3[positions.Length + 1];
            for (var i = 0; i < positions.Length; i++) placed[i] = useWorldSpace ? positions[i] : transform.TransformPoint(positions[i]);
            placed[positions.Length] = placed[0];
            return placed.AsSpan(0, positions.Length + (loop ? 1 : 0));
        }
    }
}

/// The way that its object has taken in the last moments.
public sealed class TrailRenderer : RibbonRenderer
{
    /// Seconds until a point of the way is forgotten.
    public float time = 1;
    public float minDistance = .1f;
    public bool emitting = true;

    readonly List<double> born = [];
    readonly List<Vector3> way = [];
    Vector3[] points = [];
    int count;

    internal override ReadOnlySpan<Vector3> Points => points.AsSpan(0, count);

    /// Forgets the way, for an object that has been put elsewhere.
    public void Clear()
    {
        born.Clear();
        way.Clear();
        count = 0;
    }

    public override void OnDisable()
    {
        base.OnDisable();
        Clear();
    }

    public override void OnLateFrame()
    {
        var here = transform.Position;
        var old = 0;
        while (old < born.Count && Time.Game - born[old] > time) old++;
        born.RemoveRange(0, old);
        way.RemoveRange(0, old);
        if (emitting && (way.Count == 0 || Vector3.DistanceSquared(way[^1], here) >= minDistance * minDistance))
        {
            way.Add(here);
            born.Add(Time.Game);
        }
        // The start lies at the object itself, so the ribbon never lags behind.
        count = way.Count + (emitting && way.Count > 0 ? 1 : 0);
        if (points.Length < count) points = new Vector3[count * 2];
        if (count > way.Count) points[0] = here;
        for (var i = 0; i < way.Count; i++) points[count - 1 - i] = way[i];
    }
}
