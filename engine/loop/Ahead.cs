using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics.X86;

namespace Engine;

/// A crowd is more than the processor's caches hold: a walk over many objects asks for each some steps before it gets there.
/// Only for lists that stay as they are meanwhile.
static class Ahead
{
    const int Steps = 6, Line = 64;

    public static Walk<T> Of<T>(ReadOnlySpan<T> items) where T : class => new(items);
    public static Walk<T> Of<T>(List<T> items) where T : class => new(CollectionsMarshal.AsSpan(items));

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static unsafe void Fetch<T>(ReadOnlySpan<T> items, int at) where T : class
    {
        if (!Sse.IsSupported || at + Steps >= items.Length) return;
        // Only a hint: should the object be moved at this moment, the wrong place is fetched, and nothing else happens.
        var place = (byte*)Unsafe.As<T, nint>(ref Unsafe.AsRef(in items[at + Steps]));
        Sse.Prefetch0(place);
        Sse.Prefetch0(place + Line);
    }

    public ref struct Walk<T>(ReadOnlySpan<T> items) where T : class
    {
        readonly ReadOnlySpan<T> items = items;
        int at = -1;

        public readonly T Current => items[at];
        public readonly Walk<T> GetEnumerator() => this;

        public bool MoveNext()
        {
            if (++at >= items.Length) return false;
            Fetch(items, at);
            return true;
        }
    }
}
