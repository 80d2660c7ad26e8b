using System.Globalization;
using System.Runtime.InteropServices;

namespace Engine;

/// Makes low-poly meshes out of simple shapes: every facet has one colour, and follows one bone or a chain of them.
/// The text that `Read` takes has the same steps, one a line:
///
///     bone Body 0 1 0              name, [parent,] place
///     bone Tail Body 0 1 -1
///     color #c8783c                of what follows
///     on Body                      the bone that carries what follows; `along Body Tail` bends it between bones
///     at 0 1 0 turn 0 90 0 scale 1 1 2      where what follows is put; each `at` starts afresh
///     textured on                  keeps places in a texture
///     mirror on                    what follows is made a second time across x, on "RightFin" where it was on "LeftFin"
///     box 1 2 3                    width, height, depth
///     cylinder .5 .3 2 8           radius below, radius above, height, sides
///     sphere .5 6 4                radius, sides, rings
///     lathe 8 0 0 .5 .2 0 1        sides, then radius and height from below
///     extrude .2 0 0 0 1 1 0       depth, then the corners of an outline
///     plane 10 10 4 4              width, depth and cells of a floor
///     limb 4  .1 0 0 0  .08 0 1 0  sides, then radius and place of each joint: legs, arms, stalks, claws
///     polygon 0 0  0 1  1 0        the corners in x and z of one flat side that faces up
///     repeat 3 by 0 0 -.4 turn 0 20 0       what follows is made three times, each moved and turned from the one before
public sealed class ShapeBuilder
{
    readonly record struct Corner(Vector3 Position, Vector2 Uv, int Bone0, int Bone1, float Weight0);
    readonly record struct Facet(Corner A, Corner B, Corner C, Color32 Color);

    readonly List<Facet> facets = [];
    readonly List<(string Name, Vector3 Place)> bones = [];
    int[] chain = [], mirrored = [];

    public Color32 Color = Color32.White;
    /// From the shapes' own space into the mesh's.
    public Matrix4x4 Placement = Matrix4x4.Identity;
    public bool Mirror;
    /// Keeps each facet's place in a texture, at the price of more corners.
    public bool Textured;
    /// Fewer sides for what is round, and no edges for what is thin: enough where all is small in the picture.
    public bool Plain;
    /// Each shape is made so many times, each moved by this from the one before.
    int copies = 1;
    Matrix4x4 copyStep = Matrix4x4.Identity;

    public int TriangleCount => facets.Count;

    /// One slip in a text must not fill the memory.
    const int Most = 1_000_000, LongestChain = 50;
    const float Thin = .15f;
    /// A corner names its bones by a byte each.
    const int MostBones = 256;
    int tried;

    public ShapeBuilder Paint(Color color) { Color = color; return this; }

    public ShapeBuilder At(Vector3 place, Vector3 turn = default, Vector3? scale = null)
    {
        Placement = Matrix4x4.CreateScale(scale ?? Vector3.One) * Matrix4x4.CreateFromQuaternion(Rotations.Euler(turn)) * Matrix4x4.CreateTranslation(place);
        return this;
    }

    public ShapeBuilder At(float x, float y, float z) => At(new Vector3(x, y, z));

    // ---- bones

    public ShapeBuilder Bone(string name, Vector3 place)
    {
        if (bones.Count == MostBones) throw new InvalidDataException($"more than {MostBones} bones");
        bones.Add((name, place));
        mirrored = [.. chain.Select(Opposite)];
        return this;
    }

    /// What follows hangs on one bone, or bends along several.
    public ShapeBuilder On(params string[] names)
    {
        if (names.Length > LongestChain) throw new InvalidDataException($"more than {LongestChain} bones in a row");
        chain = [.. names.Select(Number)];
        mirrored = [.. chain.Select(Opposite)];
        return this;
    }

    int Number(string name) => bones.FindIndex(b => b.Name == name) is >= 0 and var i ? i : throw new InvalidDataException($"there is no bone {name}");

    Corner Hang(Vector3 p, Vector2 uv, int[] on)
    {
        if (on.Length == 0) return new(p, uv, 0, 0, 1);
        // The nearest stretch between two neighbours decides.
        var (best, result) = (float.MaxValue, new Corner(p, uv, on[0], on[0], 1));
        for (var i = 0; i + 1 < on.Length; i++)
        {
            Vector3 from = bones[on[i]].Place, way = bones[on[i + 1]].Place - from;
            var t = Math.Clamp(Vector3.Dot(p - from, way) / MathF.Max(1e-9f, way.LengthSquared()), 0, 1);
            var distance = Vector3.DistanceSquared(p, from + way * t);
            if (distance >= best) continue;
            best = distance;
            t = MathF.Round(t * 16) / 16;
            result = t >= .5f ? new(p, uv, on[i + 1], on[i], t) : new(p, uv, on[i], on[i + 1], 1 - t);
        }
        return result;
    }

    // ---- facets

    /// Clockwise as seen from the front.
    public ShapeBuilder Triangle(Vector3 a, Vector3 b, Vector3 c, Vector2 uvA = default, Vector2 uvB = default, Vector2 uvC = default)
    {
        var place = Placement;
        for (var i = 0; i < copies; i++, place *= copyStep)
        {
            Add(place, chain);
            if (Mirror) Add(place * Matrix4x4.CreateScale(-1, 1, 1), mirrored);
        }
        return this;

        void Add(in Matrix4x4 to, int[] on)
        {
            if (++tried > Most) throw new InvalidDataException($"more than {Most} triangles");
            Vector3 x = Vector3.Transform(a, to), y = Vector3.Transform(b, to), z = Vector3.Transform(c, to);
            if (Vector3.Cross(y - x, z - x).LengthSquared() < 1e-14f) return;
            Corner p = Hang(x, Textured ? uvA : default, on), q = Hang(y, Textured ? uvB : default, on), r = Hang(z, Textured ? uvC : default, on);
            facets.Add(to.GetDeterminant() < 0 ? new(p, r, q, Color) : new(p, q, r, Color));
        }
    }

    int Opposite(int bone)
    {
        var name = bones[bone].Name;
        var other = name.Contains("Left") ? name.Replace("Left", "Right") : name.Replace("Right", "Left");
        return bones.FindIndex(b => b.Name == other) is >= 0 and var i ? i : bone;
    }

    /// Corners in the order lower left, upper left, upper right, lower right, seen from the front.
    public ShapeBuilder Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d)
    {
        Triangle(a, b, c, new(0, 0), new(0, 1), new(1, 1));
        return Triangle(a, c, d, new(0, 0), new(1, 1), new(1, 0));
    }

    // ---- shapes

    public ShapeBuilder Box(float width, float height, float depth)
    {
        Vector3 x = new(width / 2, 0, 0), y = new(0, height / 2, 0), z = new(0, 0, depth / 2);
        Side(x, y, z); Side(-x, y, -z);
        Side(y, z, x); Side(-y, z, -x);
        Side(z, y, -x); Side(-z, y, x);
        return this;

        void Side(Vector3 middle, Vector3 up, Vector3 right) => Quad(middle - right - up, middle - right + up, middle + right + up, middle + right - up);
    }

    /// Stands on its place.
    public ShapeBuilder Cylinder(float below, float above, float height, int sides = 8) =>
        Lathe(sides, new(0, 0), new(below, 0), new(above, height), new(0, height));

    public ShapeBuilder Sphere(float radius, int sides = 8, int rings = 5)
    {
        var outline = new Vector2[rings + 1];
        for (var i = 0; i <= rings; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.PI * i / rings);
            outline[i] = new Vector2(i == 0 || i == rings ? 0 : sin, -cos) * radius;
        }
        return Lathe(sides, outline);
    }

    /// Turns an outline of radius and height, from below, around the y axis.
    public ShapeBuilder Lathe(int sides, params ReadOnlySpan<Vector2> outline)
    {
        var wider = 1f;
        if (Plain)
        {
            var before = sides;
            sides = Math.Max(3, sides * 2 / 3);
            wider = MathF.Sqrt(before * MathF.Sin(MathF.Tau / before) / (sides * MathF.Sin(MathF.Tau / sides)));      // it covers as much
        }
        for (var i = 0; i + 1 < outline.Length; i++)
            for (var s = 0; s < sides; s++)
            {
                // The last side ends exactly where the first began.
                Vector3 a = Turn(outline[i], s), b = Turn(outline[i + 1], s), c = Turn(outline[i + 1], (s + 1) % sides), d = Turn(outline[i], (s + 1) % sides);
                Triangle(a, b, c);
                Triangle(a, c, d);
            }
        return this;

        Vector3 Turn(Vector2 p, int side)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * side / sides);
            return new(p.X * wider * cos, p.Y, p.X * wider * sin);
        }
    }

    /// Gives an outline in x and y a thickness; the corners may go round either way.
    public ShapeBuilder Extrude(float depth, params ReadOnlySpan<Vector2> outline)
    {
        Vector2[] p = [.. outline];
        if (Area(p) > 0) Array.Reverse(p);
        var h = depth / 2;
        foreach (var (a, b, c) in Cut(p))
        {
            Triangle(new(p[a], -h), new(p[b], -h), new(p[c], -h));
            Triangle(new(p[a], h), new(p[c], h), new(p[b], h));
        }
        for (var i = 0; i < p.Length && !(Plain && depth < Thin); i++)
        {
            var next = p[(i + 1) % p.Length];
            Quad(new(p[i], -h), new(p[i], h), new(next, h), new(next, -h));
        }
        return this;
    }

    /// One flat side that faces up; the corners may go round either way.
    public ShapeBuilder Polygon(params ReadOnlySpan<Vector2> outline)
    {
        Vector2[] p = [.. outline];
        if (Area(p) > 0) Array.Reverse(p);
        foreach (var (a, b, c) in Cut(p)) Triangle(new(p[a].X, 0, p[a].Y), new(p[b].X, 0, p[b].Y), new(p[c].X, 0, p[c].Y));
        return this;
    }

    /// A tube through joints, each with its radius. A radius of 0 ends in a point; other ends are open or closed by a cap.
    public ShapeBuilder Limb(int sides, params ReadOnlySpan<(float Radius, Vector3 Place)> joints)
    {
        // Each ring stands across the way at its joint and is turned as little as possible from the one before.
        var ring = new Vector3[joints.Length][];
        var across = Vector3.Zero;
        for (var j = 0; j < joints.Length; j++)
        {
            var way = Vector3.Normalize(joints[Math.Min(j + 1, joints.Length - 1)].Place - joints[Math.Max(j - 1, 0)].Place);
            if (j == 0) across = MathF.Abs(way.Y) < .9f ? Vector3.UnitY : Vector3.UnitZ;
            across = Vector3.Normalize(across - way * Vector3.Dot(across, way));
            var third = Vector3.Cross(way, across);
            ring[j] = new Vector3[sides];
            for (var s = 0; s < sides; s++)
            {
                var (sin, cos) = MathF.SinCos(MathF.Tau * s / sides);
                ring[j][s] = joints[j].Place + (across * cos + third * sin) * joints[j].Radius;
            }
        }
        for (var s = 0; s < sides; s++)
        {
            var next = (s + 1) % sides;
            for (var j = 0; j + 1 < joints.Length; j++)
            {
                Triangle(ring[j][s], ring[j][next], ring[j + 1][next]);
                Triangle(ring[j][s], ring[j + 1][next], ring[j + 1][s]);
            }
            if (joints[^1].Radius > 0) Triangle(joints[^1].Place, ring[^1][s], ring[^1][next]);
        }
        return this;
    }

    static float Area(Vector2[] p)
    {
        var area = 0f;
        for (var i = 0; i < p.Length; i++) area += p[i].X * p[(i + 1) % p.Length].Y - p[(i + 1) % p.Length].X * p[i].Y;
        return area;
    }

    /// Triangles of a clockwise outline, ear by ear.
    static List<(int, int, int)> Cut(Vector2[] p)
    {
        var left = Enumerable.Range(0, p.Length).ToList();
        var cut = new List<(int, int, int)>();
        while (left.Count >= 3)
        {
            var ear = left.Count - 1;
            for (var i = 0; i < left.Count; i++)
                if (IsEar(i)) { ear = i; break; }
            cut.Add((At(ear - 1), At(ear), At(ear + 1)));
            left.RemoveAt(ear);
        }
        return cut;

        int At(int i) => left[(i + left.Count) % left.Count];
        static float Side(Vector2 a, Vector2 b, Vector2 c) => (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);

        bool IsEar(int i)
        {
            int x = At(i - 1), y = At(i), z = At(i + 1);
            if (Side(p[x], p[y], p[z]) >= 0) return false;
            foreach (var o in left)
                if (o != x && o != y && o != z && Side(p[x], p[y], p[o]) <= 0 && Side(p[y], p[z], p[o]) <= 0 && Side(p[z], p[x], p[o]) <= 0) return false;
            return true;
        }
    }

    /// A floor facing up, with a height for each corner if wanted.
    public ShapeBuilder Plane(float width, float depth, int cellsX = 1, int cellsZ = 1, Func<float, float, float>? height = null)
    {
        for (var z = 0; z < cellsZ; z++)
            for (var x = 0; x < cellsX; x++)
            {
                Vector3 a = Corner(x, z), b = Corner(x, z + 1), c = Corner(x + 1, z + 1), d = Corner(x + 1, z);
                Triangle(a, b, c, Uv(x, z), Uv(x, z + 1), Uv(x + 1, z + 1));
                Triangle(a, c, d, Uv(x, z), Uv(x + 1, z + 1), Uv(x + 1, z));
            }
        return this;

        Vector2 Uv(int x, int z) => new(x / (float)cellsX, z / (float)cellsZ);
        Vector3 Corner(int x, int z)
        {
            float px = (x / (float)cellsX - .5f) * width, pz = (z / (float)cellsZ - .5f) * depth;
            return new(px, height?.Invoke(px, pz) ?? 0, pz);
        }
    }

    // ---- the mesh

    /// Software draws as fast as it moves corners. So each facet owns one corner, its last, which tells its normal and
    /// colour, and takes the other two from its neighbours: about one corner a triangle, not three.
    public Mesh Build(string name = "")
    {
        var vertices = new List<(MeshVertex Vertex, Corner Corner, bool Owned)>();
        var places = new Dictionary<Corner, List<int>>();
        var indices = new int[facets.Count * 3];
        Span<Corner> c = stackalloc Corner[3];
        for (var f = 0; f < facets.Count; f++)
        {
            var facet = facets[f];
            (c[0], c[1], c[2]) = (facet.A, facet.B, facet.C);
            var normal = Vector3.Normalize(Vector3.Cross(facet.B.Position - facet.A.Position, facet.C.Position - facet.A.Position));
            var told = new MeshVertex(default, normal, facet.Color, default);

            int last = -1, own = -1;
            for (var i = 0; i < 3 && last < 0; i++)
                foreach (var v in At(places, c[i]))
                    if (!vertices[v].Owned || (vertices[v].Vertex.Normal == told.Normal && vertices[v].Vertex.color == told.color)) { (last, own) = (i, v); break; }
            if (last < 0) (last, own) = (2, Add(vertices, places, c[2]));
            vertices[own] = (new(c[last].Position, normal, facet.Color, c[last].Uv), c[last], true);
            indices[f * 3] = Any(c[(last + 1) % 3]);
            indices[f * 3 + 1] = Any(c[(last + 2) % 3]);
            indices[f * 3 + 2] = own;
        }
        if (bones.Count > 0) SortByBone(vertices, indices);
        return new([.. vertices.Select(v => v.Vertex)], indices)
        {
            Name = name,
            Weights = bones.Count == 0 ? [] : [.. vertices.Select(v => new BoneWeight { bone0 = (byte)v.Corner.Bone0, bone1 = (byte)v.Corner.Bone1, weight0 = v.Corner.Weight0, weight1 = 1 - v.Corner.Weight0 })],
            BindPoses = [.. bones.Select(b => Matrix4x4.CreateTranslation(-b.Place))],
            BoneNames = [.. bones.Select(b => b.Name)],
        };

        int Any(Corner corner) => At(places, corner) is { Count: > 0 } there ? there[0] : Add(vertices, places, corner);

        // Those that hang on one bone alone are moved together, see `Skin`.
        void SortByBone(List<(MeshVertex, Corner Corner, bool)> vertices, int[] indices)
        {
            (MeshVertex, Corner Corner, bool)[] former = [.. vertices];
            var order = new int[former.Length];
            for (var v = 0; v < order.Length; v++) order[v] = (former[v].Corner is { Weight0: 1 } alone ? alone.Bone0 : bones.Count) * order.Length + v;
            Array.Sort(order);
            var places = new int[order.Length];
            for (var i = 0; i < order.Length; i++)
            {
                var v = order[i] % order.Length;
                (vertices[i], places[v]) = (former[v], i);
            }
            foreach (ref var index in indices.AsSpan()) index = places[index];
        }

        static List<int> At(Dictionary<Corner, List<int>> places, Corner corner)
        {
            ref var there = ref CollectionsMarshal.GetValueRefOrAddDefault(places, corner, out _);
            return there ??= [];
        }

        static int Add(List<(MeshVertex, Corner, bool)> vertices, Dictionary<Corner, List<int>> places, Corner corner)
        {
            vertices.Add((new(corner.Position, Vector3.UnitY, Color32.White, corner.Uv), corner, false));
            At(places, corner).Add(vertices.Count - 1);
            return vertices.Count - 1;
        }
    }

    // ---- as text

    public static ShapeBuilder Read(string text, bool plain = false)
    {
        var builder = new ShapeBuilder { Plain = plain };
        var number = 0;
        foreach (var line in text.Split('\n'))
        {
            number++;
            var words = line.Split((char[])[' ', '\t', '\r'], StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0 || words[0][0] == '#') continue;
            try { builder.Step(words[0], words.AsSpan(1)); }
            catch (Exception e) when (e is FormatException or IndexOutOfRangeException or InvalidDataException or ArgumentException)
            {
                throw new InvalidDataException($"line {number}, \"{line.Trim()}\": {e.Message}");
            }
        }
        return builder;
    }

    void Step(string step, ReadOnlySpan<string> w)
    {
        switch (step)
        {
            case "bone": Bone(w[0], Vector(w[^3..])); break;
            case "color": Color = Engine.Color.Parse(w[0]); break;
            case "on" or "along": On([.. w]); break;
            case "at": Place(w); break;
            case "textured": Textured = w[0] == "on"; break;
            case "mirror": Mirror = w[0] == "on"; break;
            case "box": Box(Number(w, 0), Number(w, 1), Number(w, 2)); break;
            case "cylinder": Cylinder(Number(w, 0), Number(w, 1), Number(w, 2), Count(w, 3, 8)); break;
            case "sphere": Sphere(Number(w, 0), Count(w, 1, 8), Count(w, 2, 5)); break;
            case "lathe": Lathe(Count(w, 0), Points(w[1..])); break;
            case "extrude": Extrude(Number(w, 0), Points(w[1..])); break;
            case "limb": Limb(Count(w, 0), Joints(w[1..])); break;
            case "polygon": Polygon(Points(w)); break;
            case "repeat": Repeat(w); break;
            case "plane": Plane(Number(w, 0), Number(w, 1), Count(w, 2, 1), Count(w, 3, 1)); break;
            default: throw new InvalidDataException("no such step");
        }
    }

    void Place(ReadOnlySpan<string> w)
    {
        Vector3 place = Vector(w), turn = default, scale = Vector3.One;
        for (var i = 3; i < w.Length; i += 4)
            if (w[i] == "turn") turn = Vector(w[(i + 1)..]);
            else if (w[i] == "scale") scale = Vector(w[(i + 1)..]);
            else throw new InvalidDataException($"neither turn nor scale: {w[i]}");
        At(place, turn, scale);
    }

    /// `repeat 1` ends it.
    void Repeat(ReadOnlySpan<string> w)
    {
        var here = Placement;
        copies = (int)Number(w, 0);
        if (copies is < 1 or > 1000) throw new InvalidDataException("repeats 1 to 1000 times");
        if (w.Length > 1)
        {
            if (w[1] != "by") throw new InvalidDataException($"\"by\" is missing before {w[1]}");
            Place(w[2..]);
            copyStep = Placement;
        }
        Placement = here;
    }

    static (float, Vector3)[] Joints(ReadOnlySpan<string> w)
    {
        var joints = new (float, Vector3)[w.Length / 4];
        if (joints.Length < 2) throw new InvalidDataException("a limb needs two joints");
        for (var i = 0; i < joints.Length; i++) joints[i] = (Number(w, i * 4), Vector(w[(i * 4 + 1)..]));
        return joints;
    }

    static int Count(ReadOnlySpan<string> w, int i, int otherwise = 0) =>
        i >= w.Length && otherwise > 0 ? otherwise : Number(w, i) is >= 1 and <= 10_000 and var n ? (int)n : throw new InvalidDataException($"{w[i]} is not between 1 and 10000");

    static float Number(ReadOnlySpan<string> w, int i) => float.Parse(w[i], CultureInfo.InvariantCulture);
    static Vector3 Vector(ReadOnlySpan<string> w) => new(Number(w, 0), Number(w, 1), Number(w, 2));

    static Vector2[] Points(ReadOnlySpan<string> w)
    {
        var points = new Vector2[w.Length / 2];
        for (var i = 0; i < points.Length; i++) points[i] = new(Number(w, i * 2), Number(w, i * 2 + 1));
        return points;
    }
}
