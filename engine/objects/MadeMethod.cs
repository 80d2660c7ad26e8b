using System.Linq.Expressions;

namespace Engine;

/// A method that is written at runtime. Compiling takes half a millisecond, which shows when a panel opens: so the first
/// calls are interpreted, and what is called often is compiled in the background and handed to `use`.
sealed class MadeMethod<T>(Expression<T> tree, Action<T> use) where T : Delegate
{
    const int InterpretedCalls = 30;

    readonly T interpreted = tree.Compile(preferInterpretation: true);
    int calls;

    public T Next
    {
        get
        {
            if (++calls == InterpretedCalls) ThreadPool.QueueUserWorkItem(_ => Compile());
            return interpreted;
        }
    }

    void Compile()
    {
        try { use(tree.Compile()); }
        catch (Exception e) { Log.Exception(e); }         // it works as it is, only slower
    }
}
