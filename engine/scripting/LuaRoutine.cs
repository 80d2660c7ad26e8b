using System.Collections;
using static Engine.LuaNative;

namespace Engine;

/// A Lua function that runs as a routine: what it yields is handed to whoever steps it.
/// `component:StartRoutine(function() coroutine.yield(Engine.…) end)`
[NotForScripts]
public sealed unsafe class LuaRoutine(LuaFunction function) : IEnumerator, IDisposable
{
    LuaFunction? function = function;
    LuaCoroutine? coroutine;
    bool stepping;

    public object? Current { get; private set; }

    public bool MoveNext()
    {
        if (function is not { Usable: true }) return false;
        if (stepping) throw new InvalidOperationException("a routine can't step itself");
        var environment = function.Environment;
        environment.CheckUse();
        coroutine ??= new LuaCoroutine(environment, function);
        bool goesOn = false;
        stepping = true;
        try
        {
            goesOn = environment.Resume(coroutine.State, out var yielded) && function != null;
            Current = yielded;
        }
        finally
        {
            stepping = false;
            if (!goesOn) Dispose();
        }
        return goesOn;
    }

    /// Ends it where it stands. A routine that ends itself runs on to its next yield.
    public void Dispose()
    {
        function = null;
        if (stepping) return;
        if (coroutine is { Usable: true }) coroutine.Close();
        coroutine = null;
        Current = null;
    }

    public void Reset() => throw new NotSupportedException();
}

sealed class LuaCoroutine : LuaReference
{
    public readonly nint State;

    public LuaCoroutine(LuaEnvironment environment, LuaFunction function) : this(environment, Create(environment, function)) { }

    LuaCoroutine(LuaEnvironment environment, (nint State, int Place) made) : base(environment, made.Place, made.State) => State = made.State;

    static (nint, int) Create(LuaEnvironment environment, LuaFunction function)
    {
        var L = environment.Running;
        var state = lua_newthread(L);
        int place = environment.TakeReference(L);
        lua_rawgeti(state, Registry, function.Reference);
        return (state, place);
    }

    /// Lets go of all that the coroutine holds; the reference itself goes with this object.
    /// One that a script has resumed by itself, and that runs now, must not be closed: it ends by itself, or is collected.
    public void Close()
    {
        if (lua_status(State) != Ok) Environment.Close(State);
    }
}
