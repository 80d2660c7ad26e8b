using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// Base of everything the engine owns: scene objects, components, assets.
/// A destroyed one equals null and its text is "null", so references that outlive it read as "none".
public abstract class EngineObject
{
    static int lastId;

    bool destroyed;

    public virtual string Name { get; set; } = "";

    /// Unique for the run of the process; never used again.
    public int Id { get; } = Interlocked.Increment(ref lastId);

    public bool IsDestroyed => destroyed;

    /// True for anything that is neither null nor destroyed; for use through interfaces and `object`.
    public static bool Alive([NotNullWhen(true)] object? x) => x is EngineObject o ? !o.destroyed : x is not null;

    /// Marks the object as gone. Owners call it once, after the last callback.
    protected internal virtual void MarkDestroyed() => destroyed = true;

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
