using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Engine;

/// Bends a mesh by its bones. Nearly all facets hang on a single bone and turn with it as they were built; only those
/// between two bones are measured anew in each pose.
sealed class Skin
{
    readonly Mesh mesh;
    readonly Vector3[] normals;         // of the facet that each corner gives its normal to
    readonly int[] between;             // where the indices of the facets between bones begin
    readonly Stretch[] stretches;
    readonly int bent;                  // the corners behind them hang on no bone

    /// Corners that follow each other and hang on one bone; without a bone, each on several.
    readonly record struct Stretch(int First, int End, int? Bone);

    public Skin(Mesh mesh)
    {
        this.mesh = mesh;
        normals = new Vector3[mesh.Vertices.Length];
        var spanning = new List<int>();
        for (var i = 0; i + 2 < mesh.Indices.Length; i += 3)
        {
            var (a, b, c) = (mesh.Indices[i], mesh.Indices[i + 1], mesh.Indices[i + 2]);
            var at = mesh.Vertices[a].position;
            normals[c] = Rotations.Normal(Vector3.Cross(mesh.Vertices[b].position - at, mesh.Vertices[c].position - at));
            if (BoneOf(a) is not { } bone || bone != BoneOf(b) || bone != BoneOf(c)) spanning.Add(i);
        }
        between = [.. spanning];
        bent = Math.Min(mesh.Weights.Length, mesh.Vertices.Length);
        stretches = [.. Stretches()];
    }

    IEnumerable<Stretch> Stretches()
    {
        for (int first = 0, end; first < bent; first = end)
        {
            for (end = first + 1; end < bent && BoneOf(end) == BoneOf(first);) end++;
            yield return new(first, end, BoneOf(first));
        }
    }

    /// The only bone that carries a corner.
    int? BoneOf(int corner) => corner < mesh.Weights.Length && mesh.Weights[corner] is { weight0: >= Whole } weight ? weight.bone0 : null;

    const float Whole = .999f;

    /// A quarter of a full battle's work on the main thread, hence by whole vectors, and with a bone's matrices at hand for
    /// all corners that hang on it one after another.
    public void Bend(ReadOnlySpan<Matrix4x4> pose, Span<MeshVertex> to)
    {
        Span<Matrix4x4> turns = stackalloc Matrix4x4[pose.Length];
        for (var i = 0; i < turns.Length; i++) turns[i] = TurnOf(pose[i]);
        foreach (var (first, end, bone) in stretches)
        {
            if (bone is { } only) Carry(first, end, pose[only], turns[only], to);
            else Mix(first, end, pose, turns, to);
        }
        mesh.Vertices.AsSpan(bent).CopyTo(to[bent..]);
        foreach (var i in between)
        {
            ref var last = ref to[mesh.Indices[i + 2]];
            var a = to[mesh.Indices[i]].position;
            last.SetNormal(Rotations.Normal(Vector3.Cross(to[mesh.Indices[i + 1]].position - a, last.position - a)).AsVector128() * 127);
        }
    }

    void Carry(int first, int end, in Matrix4x4 pose, in Matrix4x4 turn, Span<MeshVertex> to)
    {
        var (move, rotate) = (pose, turn);
        ReadOnlySpan<MeshVertex> corners = mesh.Vertices.AsSpan(first, end - first);
        ReadOnlySpan<Vector3> facets = normals.AsSpan(first, end - first);
        to = to[first..end];
        for (var i = 0; i < corners.Length; i++) to[i].Set(Move(corners[i].position, move), Move(facets[i], rotate), corners[i]);
    }

    void Mix(int first, int end, ReadOnlySpan<Matrix4x4> pose, ReadOnlySpan<Matrix4x4> turns, Span<MeshVertex> to)
    {
        for (var i = first; i < end; i++)
        {
            ref readonly var corner = ref mesh.Vertices[i];
            ref readonly var w = ref mesh.Weights[i];
            var moved = Move(corner.position, pose[w.bone0]) * w.weight0 + Move(corner.position, pose[w.bone1]) * w.weight1;
            if (w.weight2 > 0) moved += Move(corner.position, pose[w.bone2]) * w.weight2 + Move(corner.position, pose[w.bone3]) * w.weight3;
            to[i].Set(moved, Move(normals[i], turns[w.bone0]), corner);
        }
    }

    /// What a pose does to normals: they stay upright on a facet that is stretched, too. The longest becomes 127 long.
    static Matrix4x4 TurnOf(in Matrix4x4 pose)
    {
        Vector3 x = pose.X.AsVector3(), y = pose.Y.AsVector3(), z = pose.Z.AsVector3();
        Vector3 overX = Vector3.Cross(y, z), overY = Vector3.Cross(z, x), overZ = Vector3.Cross(x, y);
        var longest = MathF.Max(overX.LengthSquared(), MathF.Max(overY.LengthSquared(), overZ.LengthSquared()));
        var scale = 127 / MathF.Sqrt(longest + 1e-20f);
        return new() { X = new(overX * scale, 0), Y = new(overY * scale, 0), Z = new(overZ * scale, 0) };
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector128<float> Move(in Vector3 p, in Matrix4x4 m) =>
        Vector128.MultiplyAddEstimate(Vector128.Create(p.X), m.X.AsVector128(),
        Vector128.MultiplyAddEstimate(Vector128.Create(p.Y), m.Y.AsVector128(),
        Vector128.MultiplyAddEstimate(Vector128.Create(p.Z), m.Z.AsVector128(), m.W.AsVector128())));

    // ---- the shadow

    const int Ways = 8;
    static readonly Vector256<float> east = Vector256.Create([.. Enumerable.Range(0, Ways).Select(i => MathF.Cos(MathF.PI * i / Ways))]);
    static readonly Vector256<float> north = Vector256.Create([.. Enumerable.Range(0, Ways).Select(i => MathF.Sin(MathF.PI * i / Ways))]);

    /// All corners of the facets on each bone.
    int[][] Limbs => limbs ??= [.. Enumerable.Range(0, mesh.Indices.Length / 3)
        .GroupBy(facet => mesh.Indices[facet * 3 + 2] is var last && last < mesh.Weights.Length ? mesh.Weights[last].bone0 : 0)
        .Select(limb => limb.SelectMany(facet => mesh.Indices[(facet * 3)..(facet * 3 + 3)]).Distinct().ToArray())];
    int[][]? limbs;

    /// The most quads that `Outline` writes.
    public int OutlineQuads => Limbs.Length * (Ways - 1);

    /// Enough of a posed mesh for its flat shadow: of each limb the corners that reach farthest, as quads that face up once
    /// they have slid along the light. Answers how many quads there are.
    public int Outline(ReadOnlySpan<MeshVertex> posed, Vector2 slide, Span<MeshVertex> to)
    {
        var quads = 0;
        Span<int> round = stackalloc int[2 * Ways];
        foreach (var limb in Limbs)
        {
            Vector256<float> most = Vector256.Create(float.MinValue), least = Vector256.Create(float.MaxValue);
            Vector256<int> mostAt = default, leastAt = default;
            foreach (var corner in limb)
            {
                var p = posed[corner].position;
                var reach = east * (p.X - slide.X * p.Y) + north * (p.Z - slide.Y * p.Y);
                Vector256<float> more = Vector256.GreaterThan(reach, most), less = Vector256.LessThan(reach, least);
                var here = Vector256.Create(corner);
                (most, mostAt) = (Vector256.ConditionalSelect(more, reach, most), Vector256.ConditionalSelect(more.AsInt32(), here, mostAt));
                (least, leastAt) = (Vector256.ConditionalSelect(less, reach, least), Vector256.ConditionalSelect(less.AsInt32(), here, leastAt));
            }
            var count = 0;
            for (var i = 2 * Ways - 1; i >= 0; i--)         // clockwise
                if ((i < Ways ? mostAt[i] : leastAt[i - Ways]) is var corner && (count == 0 || (round[count - 1] != corner && round[0] != corner))) round[count++] = corner;
            for (var i = 1; i + 1 < count; i += 2, quads++)
            {
                var quad = to.Slice(quads * 4, 4);
                (quad[0], quad[1], quad[2], quad[3]) = (posed[round[0]], posed[round[i]], posed[round[i + 1]], posed[round[Math.Min(i + 2, count - 1)]]);
            }
        }
        return quads;
    }
}
