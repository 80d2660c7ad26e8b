using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using static Engine.LuaNative;

namespace Engine;

/// Ends a script that never returns or fills the memory: it would take the whole client with it. A standing hook would
/// make every script twice as slow, so a timer looks on, and sets one only then.
public sealed unsafe partial class LuaEnvironment
{
    const int WatchInterval = 250;                         // milliseconds
    /// C# may have a level to load: its time counts for a third.
    const int PatienceWithUs = 3;

    static readonly nint interrupt = (nint)(delegate* unmanaged[Cdecl]<nint, nint, void>)&Interrupt;

    readonly Timer watch;
    int turn, watchedTurn, intervals;                      // a turn is one call from outside, with all that it calls
    int overdueTurn;
    string? overdue;

    /// Seconds that one call may take.
    public double Patience { get; set; } = 10;

    /// On a thread of the pool. Counts intervals, not time, so that a machine that slept is no reason. Calls alternate
    /// between the two sides: at an odd depth Lua runs.
    void Watch()
    {
        if (depth == 0 || turn != watchedTurn)
        {
            (watchedTurn, intervals) = (turn, 0);
            return;
        }
        intervals += depth % 2 == 0 ? 1 : PatienceWithUs;
        if (intervals * WatchInterval < Patience * 1000 * PatienceWithUs) return;
        overdue = $"the script ran for more than {Patience} seconds";
        overdueTurn = watchedTurn;
        lua_sethook(running, interrupt, HookCount, 1);
    }

    bool IsOverdue => turn == overdueTurn && overdue != null;

    /// A coroutine has been stopped; so must be who resumed it, or it goes on with the next.
    void GoOnStopping(nint L)
    {
        if (IsOverdue) lua_sethook(L, interrupt, HookCount, 1);
    }

    /// Lua calls this before its next step. An error must not jump over C#: so a hook written in Lua takes over.
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Interrupt(nint L, nint activation)
    {
        lua_rawgeti(L, Registry, environments[*(nint*)(L - sizeof(nint))]!.giveUp);
        if (lua_pcallk(L, 0, 0, 0, 0, 0) != Ok) Pop(L, 1);
    }

    // ---- memory: one budget for what scripts hold in Lua and what a call has added on this side

    /// The client itself needs far less than `Ours`: what lies beyond is the scripts', too, whenever they took it.
    const long LookEvery = 64 << 20, Ours = 2L << 30;

    /// Bytes.
    public long MostMemory { get; set; } = 1 << 30;

    static readonly nint allocator = (nint)(delegate* unmanaged[Cdecl]<nint, nint, nuint, nuint, nint>)&Allocate;
    /// Lua's own.
    static delegate* unmanaged[Cdecl]<nint, nint, nuint, nuint, nint> allocate;

    long inLua, onOurSide, atFirst, nextLook;
    int lookedTurn;

    long Held => inLua + (lookedTurn == turn ? onOurSide : 0);

    void LimitMemory()
    {
        nint data;
        allocate = (delegate* unmanaged[Cdecl]<nint, nint, nuint, nuint, nint>)lua_getallocf(main, &data);
        inLua = lua_gc(main, GcCount, 0, 0, 0) * 1024L;
        lua_setallocf(main, allocator, number);
    }

    /// Where Lua runs, a refusal is an error like any other. While C# works on the state it would end the process.
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static nint Allocate(nint number, nint block, nuint before, nuint size)
    {
        var environment = environments[number]!;
        long more = (long)size - (block == 0 ? 0 : (long)before);
        if (more > 0 && environment.Held + more > environment.MostMemory && environment.depth % 2 == 1) return 0;
        nint given = allocate(0, block, before, size);
        if (given != 0 || size == 0) environment.inLua += more;
        return given;
    }

    /// Asked before each call into C#: what it took on this thread tells cheaply when to look closer.
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    void CheckMemory()
    {
        if (GC.GetAllocatedBytesForCurrentThread() > nextLook) LookAtMemory();
    }

    void LookAtMemory()
    {
        nextLook = GC.GetAllocatedBytesForCurrentThread() + LookEvery;
        if (lookedTurn != turn) (lookedTurn, atFirst) = (turn, GC.GetTotalMemory(false));
        if (!IsFull(GC.GetTotalMemory(false)) || !IsFull(GC.GetTotalMemory(true))) return;         // not all of it is held, perhaps
        nextLook = 0;
        throw new ScriptUseException("the scripts take too much memory");
    }

    bool IsFull(long total)
    {
        onOurSide = Math.Max(0, total - Math.Min(atFirst, Ours));
        return Held > MostMemory;
    }
}
