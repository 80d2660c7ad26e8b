using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using static Engine.LuaNative;

namespace Engine;

/// Ends a script that never returns or fills the memory: it would take the whole client with it. A standing hook would
/// make every script twice as slow, so a timer looks on, and sets one only then.
public sealed unsafe partial class LuaEnvironment
{
    const int WatchInterval = 250;                         // milliseconds
    const int MostMemory = 2_000_000;                      // kilobytes

    static readonly nint interrupt = (nint)(delegate* unmanaged[Cdecl]<nint, nint, void>)&Interrupt;

    readonly Timer watch;
    int turn, watchedTurn, intervals;                      // a turn is one call from outside, with all that it calls
    int overdueTurn;
    string? overdue;

    /// Seconds that one call may take.
    public double Patience { get; set; } = 10;

    /// On a thread of the pool. Counts intervals, not time, so that a machine that slept is no reason; and none that falls
    /// into C#, which may have a level to load. Calls alternate between the two sides: at an odd depth Lua runs.
    void Watch()
    {
        if (depth == 0 || turn != watchedTurn)
        {
            (watchedTurn, intervals) = (turn, 0);
            return;
        }
        if (depth % 2 == 0) return;
        overdue = ++intervals * WatchInterval >= Patience * 1000 ? $"the script ran for more than {Patience} seconds"
            : lua_gc(main, GcCount, 0, 0, 0) > MostMemory ? "the scripts take too much memory" : null;
        if (overdue is null) return;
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
}
