namespace Engine;

/// What the device draws for a renderer: a stretch of indices over a vertex array.
readonly record struct Geometry(int Array, int First, int Count, int BaseVertex);

/// Shows something of its object. What it looks like is its materials' part.
public abstract class Renderer : Component, IAnimated
{
    /// One for each part of the mesh; the last one serves all parts that are left.
    public Material?[] sharedMaterials = [];
    /// Sorts what is blended, and everything under the interface's camera. Higher ones lie on top.
    public int sortingOrder;
    public bool castShadows = true;

    HashSet<Material>? owned;
    ShaderValues? block;
    long seenIn = -2;

    public Material? sharedMaterial
    {
        get => sharedMaterials.Length > 0 ? sharedMaterials[0].Live : null;
        set
        {
            if (sharedMaterials.Length == 0) sharedMaterials = [value];
            else sharedMaterials[0] = value;
        }
    }

    /// The first material as this renderer's own: the first call copies it.
    public Material material
    {
        get => Own(0);
        set => sharedMaterial = value;
    }

    /// All materials as this renderer's own.
    public Material[] materials
    {
        get => [.. Enumerable.Range(0, Math.Max(1, sharedMaterials.Length)).Select(Own)];
        set
        {
            sharedMaterials = value;
            MaterialsReset?.Invoke(value);
        }
    }

    /// It has been given others by `materials`.
    public event Action<Material[]>? MaterialsReset;

    Material Own(int slot)
    {
        var shared = slot < sharedMaterials.Length ? sharedMaterials[slot] : null;
        if (shared != null && owned is not null && owned.Contains(shared!)) return shared!;
        var copy = shared != null ? new Material(shared!) : new Material();
        (owned ??= []).Add(copy);
        if (slot < sharedMaterials.Length) sharedMaterials[slot] = copy;
        else sharedMaterials = [copy];
        return copy;
    }

    // Clips change this renderer alone.
    Vector4 IAnimated.GetAnimated(string property) => material.GetVector(property);
    void IAnimated.SetAnimated(string property, Vector4 value) => material.SetVector(property, value);

    /// Keeps a copy that takes the place of the former one; null takes it away.
    public void SetPropertyBlock(PropertyBlock? values)
    {
        if (values is null) { block = null; return; }
        (block ??= new()).CopyFrom(values);
    }

    public void GetPropertyBlock(PropertyBlock into)
    {
        if (block is null) into.Clear(); else into.CopyFrom(block);
    }

    /// The box in the world that holds all it draws.
    public abstract Bounds Bounds { get; }

    /// Some camera has it in its picture, this frame or the last.
    public bool IsVisible => seenIn >= World.Current.Clock.FrameCount - 1;

    /// Before a camera draws it.
    public event Action<Camera>? AboutToRender;

    public override void OnEnable()
    {
        Group = GetComponentInParent<SortingGroup>();
        World.Current.Part<Drawing>().Add(this);
    }

    public override void OnDisable() => World.Current.Part<Drawing>().Remove(this);

    // ---- for the painter

    /// Puts all that is below it at one place of the order.
    internal SortingGroup? Group;
    internal int Order => Group != null && Group.IsActiveAndEnabled ? Group.sortingOrder : sortingOrder;
    internal int ListIndex = -1;
    /// The number of the last picture that began with it.
    internal long DrawnIn;
    internal ShaderValues? Block => block;
    internal virtual int PartCount => 1;
    /// What stands in shaders as the way from the object to the world.
    internal virtual Matrix4x4 ObjectToWorld => Matrix4x4.Identity;
    internal virtual bool IsEffect => false;
    /// Read as "_MainTex" in place of the material's.
    internal virtual Texture? OwnTexture => null;

    internal Material? MaterialOf(int part) => sharedMaterials.Length == 0 ? null : sharedMaterials[Math.Min(part, sharedMaterials.Length - 1)];

    internal void Seen(Camera camera)
    {
        seenIn = World.Current.Clock.FrameCount;
        try { AboutToRender?.Invoke(camera); }
        catch (Exception e) { Log.Exception(e); }
    }

    /// Writes what changes from frame to frame, or from camera to camera.
    internal virtual void Prepare(VertexStream stream, CameraPicture picture) { }
    internal abstract Geometry Part(int part, VertexStream stream, Gpu gpu);
    internal virtual Geometry Shadow(VertexStream stream, Gpu gpu) => Part(0, stream, gpu);
    /// What is enough where all lies flat on the ground, along the light.
    internal virtual Geometry Outline(VertexStream stream, Gpu gpu) => Part(0, stream, gpu);
}

/// A mesh that moves as a whole.
public sealed class MeshRenderer : Renderer
{
    public Mesh? mesh;
    /// A plainer one that throws the shadow.
    public Mesh? shadowMesh;
    /// Nearly always it looks the same for as long as the camera stands still. Where a processor draws, that saves time.
    public bool isScenery;

    public override Bounds Bounds => mesh != null ? mesh.Bounds.Moved(transform.LocalToWorld) : new(transform.Position, default);

    internal override int PartCount => mesh != null ? mesh.Parts.Length : 0;
    internal override Matrix4x4 ObjectToWorld => transform.LocalToWorld;

    internal override Geometry Part(int part, VertexStream stream, Gpu gpu)
    {
        if (mesh == null) return default;
        var (first, count) = mesh.Parts[part];
        return new(mesh.Array(gpu), first, count, 0);
    }

    internal override Geometry Shadow(VertexStream stream, Gpu gpu)
    {
        var cast = shadowMesh != null ? shadowMesh : mesh;
        return cast != null ? new(cast.Array(gpu), 0, cast.Indices.Length, 0) : default;
    }
}

/// A mesh that bones bend. Its corners are moved once a frame, here and not on the device: every pass uses them again,
/// and each facet gets its exact normal.
public sealed class SkinnedMeshRenderer : Renderer
{
    public Mesh? mesh;
    /// A plainer one with the same bones that throws the shadow. It lies inside the other, or its shadow falls on it.
    public Mesh? shadowMesh;
    /// Above the bones, which are found by the names that the mesh gives them. None is the own object.
    public Transform? skeleton;

    Transform[] bones = [];
    Mesh? boundTo, posed;
    Transform? boundIn;
    Animator? animator;
    long preparedIn = -1;
    int corners, shadowCorners, outline, outlineQuads;
    bool hasShadowPose;

    // Who has the bent corners, where the body stood then, and how far it has gone since.
    VertexStream? bentIn;
    Matrix4x4 stood, gone = Matrix4x4.Identity;

    /// A pose may reach beyond the mesh as it was built.
    public override Bounds Bounds
    {
        get
        {
            if (mesh == null) return new(transform.Position, default);
            var box = mesh.Bounds;
            var reach = MathF.Max(box.extents.X, MathF.Max(box.extents.Y, box.extents.Z)) * 1.3f;
            return new Bounds(box.center, new Vector3(reach * 2)).Moved(Root.LocalToWorld);
        }
    }

    Transform Root => skeleton != null ? skeleton : transform;
    internal override int PartCount => mesh != null ? mesh.Parts.Length : 0;
    internal override Matrix4x4 ObjectToWorld => gone;

    void Bind()
    {
        if (mesh == null || (ReferenceEquals(boundTo, mesh) && ReferenceEquals(boundIn, Root))) return;
        (boundTo, boundIn) = (mesh, Root);
        animator = Root.GetComponentInParent<Animator>();
        bones = new Transform[mesh.BoneNames.Length];
        for (var i = 0; i < bones.Length; i++) bones[i] = Search(Root, mesh.BoneNames[i]) ?? Root;
    }

    static Transform? Search(Transform at, string name)
    {
        if (at.Name == name) return at;
        foreach (var child in at.Children)
            if (Search(child, name) is { } found) return found;
        return null;
    }

    /// Names that the mesh gives its bones, and nobody has.
    internal IEnumerable<string> LostBones => mesh == null ? [] : mesh.BoneNames.Where(name => Search(Root, name) is null);

    internal override void Prepare(VertexStream stream, CameraPicture picture)
    {
        if (mesh == null || preparedIn == stream.Frame) return;
        var stays = Stays(stream.Frame);
        preparedIn = stream.Frame;
        ref readonly var now = ref Root.LocalToWorld;
        if (stays && Matrix4x4.Invert(stood, out var back))
        {
            gone = back * now;
            return;
        }
        (bentIn, stood, gone) = (stream, now, Matrix4x4.Identity);
        Bind();
        Bend(stream, picture);
    }

    /// While its animator rests, the corners of the frame before are shown again, moved as a whole.
    bool Stays(long frame) =>
        animator != null && animator.Rests && ReferenceEquals(boundTo, mesh) && preparedIn == frame - 1 && bentIn!.Frame == preparedIn;

    void Bend(VertexStream stream, CameraPicture picture)
    {
        Span<Matrix4x4> pose = stackalloc Matrix4x4[bones.Length];
        for (var i = 0; i < pose.Length; i++) pose[i] = mesh!.BindPoses[i] * bones[i].LocalToWorld;
        posed = picture.PlainBelow > 0 && Bounds is var box && box.extents.X < Vector3.Distance(box.center, picture.Position) * picture.PlainBelow ? mesh!.Plain : mesh!;
        posed.Skin.Bend(pose, stream.Take(posed.Vertices.Length, out corners));
        outlineQuads = 0;
        if (picture.Slide is { } slide)
        {
            var room = stream.Take(posed.Skin.OutlineQuads * 4, out outline);
            outlineQuads = posed.Skin.Outline(stream.Taken(corners, posed.Vertices.Length), slide, room);
            stream.GiveBack((posed.Skin.OutlineQuads - outlineQuads) * 4);
        }
        hasShadowPose = castShadows && shadowMesh != null && shadowMesh.BindPoses.Length == bones.Length;
        if (hasShadowPose) shadowMesh!.Skin.Bend(pose, stream.Take(shadowMesh.Vertices.Length, out shadowCorners));
    }

    bool IsPosed(VertexStream stream) => posed != null && preparedIn == stream.Frame;

    internal override Geometry Part(int part, VertexStream stream, Gpu gpu)
    {
        if (!IsPosed(stream)) return default;
        var (first, count) = posed!.Parts[part];
        return new(posed.ArrayOver(gpu, bentIn!), first, count, corners);
    }

    internal override Geometry Shadow(VertexStream stream, Gpu gpu)
    {
        if (!IsPosed(stream)) return default;
        return hasShadowPose ? new(shadowMesh!.ArrayOver(gpu, bentIn!), 0, shadowMesh.Indices.Length, shadowCorners)
            : new(posed!.ArrayOver(gpu, bentIn!), 0, posed.Indices.Length, corners);
    }

    internal override Geometry Outline(VertexStream stream, Gpu gpu) =>
        outlineQuads > 0 && IsPosed(stream) ? bentIn!.Quads(gpu, outline, outlineQuads) : Part(0, stream, gpu);
}
