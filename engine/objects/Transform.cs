using System.Runtime.InteropServices;

namespace Engine;

/// Place, turn and size of an object, relative to its parent's, and the tree itself.
public class Transform : Component
{
    static readonly List<Transform> none = [];

    List<Transform> children = none;
    Vector3 localPosition, localScale = Vector3.One;
    Quaternion localRotation = Quaternion.Identity;
    Matrix4x4 localToWorld = Matrix4x4.Identity;
    Quaternion worldRotation = Quaternion.Identity;
    bool stale = true;

    // Who has to hear that this one has moved: the children that were asked for their place since. Most never are.
    Transform? listeners, nextListener;
    bool listens;

    // ---- the tree

    public Transform? Parent { get; private set; }
    public int ChildCount => children.Count;
    public ReadOnlySpan<Transform> Children => CollectionsMarshal.AsSpan(children);
    internal List<Transform> ChildList => children;
    public Transform GetChild(int index) => children[index];

    public Transform Root
    {
        get
        {
            var t = this;
            while (t.Parent is { } parent) t = parent;
            return t;
        }
    }

    /// Null makes it a root of its scene. Keeps the place in the world, or else the place relative to the parent.
    public void SetParent(Transform? parent, bool keepWorld = true)
    {
        if (parent is not null && parent.IsDestroyed) throw new InvalidOperationException($"\"{Name}\" can't go under a destroyed parent");
        if (ReferenceEquals(parent, Parent)) return;
        for (var t = parent; t is not null; t = t.Parent)
            if (ReferenceEquals(t, this)) throw new InvalidOperationException($"\"{Name}\" can't go under itself");
        if (parent is not null) CheckDepth(parent);

        var (position, rotation, scale) = keepWorld ? (Position, Rotation, WorldScale) : default;
        var scene = parent is null ? gameObject.Scene : parent.gameObject.Scene;
        Detach();
        if (parent is not null) Attach(parent);
        else scene?.Roots.Add(gameObject);
        gameObject.MoveTo(scene);
        if (keepWorld)
        {
            localScale = parent is null ? scale : Divide(scale, parent.WorldScale);
            Position = position;
            Rotation = rotation;
        }
        gameObject.SyncActivity();
    }

    /// Many things go down the tree call by call: a chain without end would end the process.
    const int Deepest = 500;

    internal void CheckDepth(Transform parent)
    {
        int depth = Height;
        for (var t = parent; t is not null; t = t.Parent) depth++;
        if (depth > Deepest) throw new InvalidOperationException($"\"{Name}\" would hang {depth} objects deep, which is more than {Deepest}");
    }

    int Height
    {
        get
        {
            int highest = 0;
            foreach (var child in Children) highest = Math.Max(highest, child.Height);
            return highest + 1;
        }
    }

    internal void Attach(Transform parent)
    {
        if (parent.IsDestroyed) throw new InvalidOperationException($"\"{Name}\" can't go under a destroyed parent");
        if (ReferenceEquals(parent.children, none)) parent.children = [];
        parent.children.Add(this);
        Parent = parent;
        Touch();
        OnParentChanged();
        parent.OnChildrenChanged();
    }

    internal void Detach()
    {
        var former = Parent;
        if (former is null) Owner!.Scene?.Roots.Remove(Owner);
        else
        {
            former.children.Remove(this);
            StopListening(former);
        }
        Parent = null;
        Touch();
        OnParentChanged();
        former?.OnChildrenChanged();
    }

    /// Place among the siblings, or among the scene's roots.
    public int SiblingIndex
    {
        get => Parent is { } parent ? parent.children.IndexOf(this) : gameObject.Scene?.Roots.IndexOf(gameObject) ?? 0;
        set
        {
            if (Parent is { } parent) Move(parent.children, this, value);
            else if (gameObject.Scene is { } scene) Move(scene.Roots, gameObject, value);
            OnSiblingsChanged();
            Parent?.OnChildrenChanged();

            static void Move<T>(List<T> list, T item, int index)
            {
                list.Remove(item);
                list.Insert(Math.Clamp(index, 0, list.Count), item);
            }
        }
    }

    public void SetAsFirstSibling() => SiblingIndex = 0;

    /// A child by name, or deeper by a slash path; inactive ones too.
    public Transform? Find(string path)
    {
        var at = this;
        foreach (var part in path.AsSpan().Split('/'))
        {
            Transform? next = null;
            foreach (var child in at.Children)
                if (path.AsSpan(part).SequenceEqual(child.Name)) { next = child; break; }
            if (next is null) return null;
            at = next;
        }
        return at;
    }

    public bool IsChildOf(Transform other)
    {
        for (var t = this; t is not null; t = t.Parent)
            if (ReferenceEquals(t, other)) return true;
        return false;
    }

    internal virtual void TakeOver(Transform former)
    {
        former.Touch();
        Parent = former.Parent;
        children = former.children;
        former.children = none;
        foreach (var child in children) child.Parent = this;
        if (Parent is { } parent)
        {
            parent.children[parent.children.IndexOf(former)] = this;
            former.StopListening(parent);
        }
        (localPosition, localRotation, localScale) = (former.localPosition, former.localRotation, former.localScale);
        Touch();
    }

    /// For transforms whose pose depends on more than their own numbers.
    protected virtual void OnParentChanged() { }
    protected virtual void OnSiblingsChanged() { }
    /// A child has come or gone, changed its place, or been switched on or off.
    protected internal virtual void OnChildrenChanged() { }
    /// The pose of this object or of an ancestor has changed since it was last read.
    protected virtual void OnMoved() { }
    /// Its own turn or size has been set; said every time.
    protected virtual void OnPosed() { }

    // ---- relative to the parent

    [Authored] public virtual Vector3 LocalPosition { get => localPosition; set { localPosition = value; Touch(); } }
    [Authored] public Quaternion LocalRotation { get => localRotation; set { localRotation = value; Touch(); OnPosed(); } }
    [Authored] public Vector3 LocalScale { get => localScale; set { localScale = value; Touch(); OnPosed(); } }
    public Vector3 LocalEulerAngles { get => Rotations.ToEuler(localRotation); set => LocalRotation = Rotations.Euler(value); }

    // ---- in the world

    public ref readonly Matrix4x4 LocalToWorld
    {
        get
        {
            if (stale) Refresh();
            return ref localToWorld;
        }
    }

    public Vector3 Position
    {
        get => LocalToWorld.Translation;
        set => LocalPosition = Parent is { } parent ? parent.InverseTransformPoint(value) : value;
    }

    public Quaternion Rotation
    {
        get
        {
            if (stale) Refresh();
            return worldRotation;
        }
        set => LocalRotation = Parent is { } parent ? Quaternion.Inverse(parent.Rotation) * value : value;
    }

    public Vector3 EulerAngles { get => Rotations.ToEuler(Rotation); set => Rotation = Rotations.Euler(value); }
    public Vector3 WorldScale => Parent is { } parent ? localScale * parent.WorldScale : localScale;

    /// Turning to a direction; its length doesn't matter.
    public Vector3 Forward { get => Vector3.Transform(Vector3.UnitZ, Rotation); set => Rotation = Rotations.Look(value); }
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);
    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    public void LookAt(Vector3 point)
    {
        var direction = point - Position;
        if (direction != Vector3.Zero) Rotation = Rotations.Look(direction);
    }

    public void SetPose(Vector3 position, Quaternion rotation)
    {
        Position = position;
        Rotation = rotation;
    }

    public Vector3 TransformPoint(Vector3 local) => Vector3.Transform(local, LocalToWorld);
    public Vector3 TransformVector(Vector3 local) => Vector3.TransformNormal(local, LocalToWorld);
    public Vector3 TransformDirection(Vector3 local) => Vector3.Transform(local, Rotation);

    /// Step by step and not by the inverse matrix: an axis scaled to 0 answers 0 there and leaves the others right.
    public Vector3 InverseTransformPoint(Vector3 world)
    {
        if (LocalToWorld.IsIdentity) return world;          // what only holds others together stands in the middle of the world
        if (Parent is { } parent) world = parent.InverseTransformPoint(world);
        return Divide(Vector3.Transform(world - LocalPosition, Quaternion.Inverse(localRotation)), localScale);
    }

    static Vector3 Divide(Vector3 a, Vector3 b) => new(b.X == 0 ? 0 : a.X / b.X, b.Y == 0 ? 0 : a.Y / b.Y, b.Z == 0 ? 0 : a.Z / b.Z);

    void Refresh()
    {
        var position = LocalPosition;
        var local = Matrix4x4.CreateFromQuaternion(localRotation);
        local.M11 *= localScale.X; local.M12 *= localScale.X; local.M13 *= localScale.X;
        local.M21 *= localScale.Y; local.M22 *= localScale.Y; local.M23 *= localScale.Y;
        local.M31 *= localScale.Z; local.M32 *= localScale.Z; local.M33 *= localScale.Z;
        local.Translation = position;
        if (Parent is { } parent)
        {
            localToWorld = local * parent.LocalToWorld;
            worldRotation = parent.worldRotation * localRotation;
            Listen(parent);
        }
        else
        {
            localToWorld = local;
            worldRotation = localRotation;
        }
        stale = false;
    }

    protected void Touch()
    {
        if (!stale) Spoil();
    }

    void Spoil()
    {
        stale = true;
        OnMoved();
        var listener = listeners;
        listeners = null;
        while (listener is { } child)
        {
            (listener, child.nextListener, child.listens) = (child.nextListener, null, false);
            child.Touch();
        }
    }

    void Listen(Transform parent)
    {
        if (listens) return;
        (nextListener, parent.listeners, listens) = (parent.listeners, this, true);
    }

    void StopListening(Transform parent)
    {
        if (!listens) return;
        ref var at = ref parent.listeners;
        while (!ReferenceEquals(at, this)) at = ref at!.nextListener;
        (at, nextListener, listens) = (nextListener, null, false);
    }
}
