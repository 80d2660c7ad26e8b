using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// Base of everything the engine owns: scene objects, components, assets.
/// A destroyed one equals null and its text is "null", so references that outlive it read as "none".
public abstract class EngineObject
{
    static int lastId;

    bool destroyed;

    /// While a tree is being copied: what stands for this object in the copy.
    internal EngineObject? Twin;

    public virtual string Name { get; set; } = "";

    /// Unique for the run of the process; never used again.
    public int Id { get; } = Interlocked.Increment(ref lastId);

    public bool IsDestroyed => destroyed;

    /// True for anything that is neither null nor destroyed; for use through interfaces and `object`.
    public static bool Alive([NotNullWhen(true)] object? x) => x is EngineObject o ? !o.destroyed : x is not null;

    /// The object is gone from here on. Assets free what they hold.
    protected internal virtual void MarkDestroyed() => destroyed = true;

    /// At the end of the frame, after its last late callback, or so many seconds of game time later.
    public static void Destroy(EngineObject? o, double seconds = 0)
    {
        if (o is null || o.destroyed) return;
        if (seconds > 0) World.Current.Part<DelayedCalls>().Add(null, () => Destroy(o), null, seconds);
        else World.Current.Doomed.Add(o);
    }

    /// Object, children and components are gone when the call returns.
    public static void DestroyNow(EngineObject? o)
    {
        if (o is null || o.destroyed) return;
        if (o is GameObject gameObject) gameObject.Die();
        else if (o is Component component) component.Owner!.Remove(component);
        else o.MarkDestroyed();
    }

    /// A living copy of a template or of an object, in the current scene or under `parent`. It keeps its local pose.
    public static GameObject Instantiate(GameObject original, Transform? parent = null)
    {
        if (original.IsDestroyed) throw new InvalidOperationException("A destroyed object can't be copied");
        if (parent is not null && parent.IsDestroyed) throw new InvalidOperationException($"\"{original.Name}\" can't go under a destroyed parent");
        var copy = Copier.Copy(original);
        copy.Wake(World.Current.Scene, parent);
        return copy;
    }

    public static GameObject Instantiate(GameObject original, Vector3 position, Quaternion rotation, Transform? parent = null)
    {
        if (original.IsDestroyed) throw new InvalidOperationException("A destroyed object can't be copied");
        var copy = Copier.Copy(original);
        copy.transform.LocalPosition = parent is null ? position : parent.InverseTransformPoint(position);
        copy.transform.LocalRotation = parent is null ? rotation : Quaternion.Inverse(parent.Rotation) * rotation;
        copy.Wake(World.Current.Scene, parent);
        return copy;
    }

    /// The copy's counterpart of this component.
    public static T Instantiate<T>(T original, Transform? parent = null) where T : Component
    {
        if (parent is not null && parent.IsDestroyed) throw new InvalidOperationException($"\"{original.Name}\" can't go under a destroyed parent");
        int place = original.gameObject.ComponentList.IndexOf(original);
        var copy = Copier.Copy(original.gameObject);
        var counterpart = (T)copy.Components[place];            // before the first callbacks change the list
        copy.Wake(World.Current.Scene, parent);
        return counterpart;
    }

    public static bool operator ==(EngineObject? a, EngineObject? b)
    {
        if (ReferenceEquals(a, b)) return true;
        if (a is null) return b!.destroyed;
        if (b is null) return a.destroyed;
        return a.destroyed && b.destroyed;
    }

    public static bool operator !=(EngineObject? a, EngineObject? b) => !(a == b);

    /// Identity, not liveness: a dead object keeps its place in a dictionary.
    public sealed override bool Equals(object? other) => ReferenceEquals(this, other);
    public sealed override int GetHashCode() => Id;

    public override string ToString() => destroyed ? "null" : $"{Name} ({GetType().Name})";
}

public static class Liveness
{
    extension<T>(T? o) where T : EngineObject
    {
        /// The object while it lives, else a true null: `x.Live?.Y`.
        public T? Live => o is null || o.IsDestroyed ? null : o;
    }
}
