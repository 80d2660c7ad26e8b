using System.Runtime.InteropServices;

namespace Engine;

/// A copy of a list to walk while callbacks change the list. All copies lie on one shared stack, so a walk makes no garbage.
readonly ref struct Snapshot<T> : IDisposable where T : class
{
    [ThreadStatic] static T[]? stack;
    [ThreadStatic] static int top;

    readonly T[] home;
    readonly int start, count;

    Snapshot(int start, int count) => (home, this.start, this.count) = (stack!, start, count);

    /// A deeper walk may exchange the stack for a larger one; our part stays where it is.
    public ReadOnlySpan<T> Items => home.AsSpan(start, count);

    public static Snapshot<T> Of(List<T> items)
    {
        stack ??= new T[256];
        int start = top;
        if (start + items.Count > stack.Length) Array.Resize(ref stack, Math.Max(stack.Length * 2, start + items.Count));
        CollectionsMarshal.AsSpan(items).CopyTo(stack.AsSpan(start));
        top = start + items.Count;
        return new Snapshot<T>(start, items.Count);
    }

    public void Dispose()
    {
        home.AsSpan(start, count).Clear();
        if (!ReferenceEquals(home, stack)) stack.AsSpan(start, count).Clear();
        top = start;
    }
}
