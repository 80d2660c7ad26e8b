using System.Linq.Expressions;

namespace Engine;

/// Reads its arguments from the Lua stack, pushes its results, answers how many these are.
delegate int Accessor(LuaEnvironment environment, nint L);

/// One thing of C# that Lua can call: a method, a property's getter, a constructor.
/// Compiling takes half a millisecond, which shows when a panel opens: so the first calls are interpreted, and who is
/// called often is compiled in the background.
sealed class ScriptCall
{
    const int InterpretedCalls = 30;

    public readonly string Name;
    public Accessor Run;

    readonly Func<Expression<Accessor>>? build;
    Expression<Accessor>? tree;
    Accessor? interpreted;
    int calls;

    public ScriptCall(string name, Accessor run) => (Name, Run) = (name, run);

    public ScriptCall(string name, Func<Expression<Accessor>> build)
    {
        Name = name;
        this.build = build;
        Run = FirstCalls;
    }

    int FirstCalls(LuaEnvironment environment, nint L)
    {
        tree ??= build!();
        interpreted ??= tree.Compile(preferInterpretation: true);
        if (++calls == InterpretedCalls) ThreadPool.QueueUserWorkItem(_ => Compile());
        return interpreted(environment, L);
    }

    void Compile()
    {
        try { Run = tree!.Compile(); }
        catch (Exception e) { Log.Exception(e); }         // it works as it is, only slower
    }
}
