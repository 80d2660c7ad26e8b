using System.Linq.Expressions;

namespace Engine;

/// Reads its arguments from the Lua stack, pushes its results, answers how many these are.
delegate int Accessor(LuaEnvironment environment, nint L);

/// One thing of C# that Lua can call: a method, a property's getter, a constructor.
sealed class ScriptCall
{
    public readonly string Name;
    public Accessor Run;

    readonly Func<Expression<Accessor>>? build;
    MadeMethod<Accessor>? first;

    public ScriptCall(string name, Accessor run) => (Name, Run) = (name, run);

    public ScriptCall(string name, Func<Expression<Accessor>> build)
    {
        Name = name;
        this.build = build;
        Run = FirstCalls;
    }

    int FirstCalls(LuaEnvironment environment, nint L) => First().Next(environment, L);

    MadeMethod<Accessor> First() => first ??= new(build!(), compiled => Run = compiled);

    public bool IsBound => build is null || first != null;

    /// Spares the first call the binding. Any thread may do so.
    public void Bind()
    {
        if (!IsBound) First();
    }
}
