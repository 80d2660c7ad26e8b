using System.Runtime.CompilerServices;

namespace Engine;

/// Everything that runs together: the clock, the scenes, the display, and one instance of each subsystem's state.
public sealed partial class World : IDisposable
{
    static World? current;
    static int mainThread;

    readonly List<object> parts = [];
    readonly SynchronizationContext? formerContext = SynchronizationContext.Current;
    SceneChange? change;
    bool focused = true, paused;

    internal readonly Passes Passes = new();
    internal readonly List<EngineObject> Doomed = [];

    [NotForScripts]
    public World(Display display, Clock? clock = null)
    {
        current = this;
        mainThread = Environment.CurrentManagedThreadId;
        Display = display;
        Clock = clock ?? new Clock();
        Kept = new Scene(this, "Kept");
        Scene = new Scene(this, "");
        SynchronizationContext.SetSynchronizationContext(MainThread);
    }

    public static World Current => current ?? throw new InvalidOperationException("There is no world");
    public static bool Exists => current is not null;
    public static bool IsMainThread => mainThread == 0 || mainThread == Environment.CurrentManagedThreadId;

    public Clock Clock { get; }
    public Display Display { get; }
    public MainThread MainThread { get; } = new();
    public Input Input { get; } = new();
    public RandomSource Random { get; } = new();

    // ---- scenes

    public Scene Scene { get; private set; }

    /// Objects that survive scene changes.
    public Scene Kept { get; }

    public IEnumerable<Scene> Scenes => [Scene, Kept];

    /// Rises with each scene; compare it to learn whether it is still the scene you started in.
    public int SceneNumber { get; private set; }

    public bool SceneIsDying => Scene.IsDying;

    /// Only a root object can be kept; its children and routines stay with it.
    public void Keep(GameObject root)
    {
        if (root.transform.Parent != null) throw new InvalidOperationException($"\"{root.Name}\" is no root object and can't be kept");
        if (ReferenceEquals(root.Scene, Kept)) return;
        root.Scene?.Roots.Remove(root);
        root.MoveTo(Kept);
        Kept.Roots.Add(root);
    }

    /// The present scene ends, whole, early in the next frame; then the new one is built. A later call replaces an earlier one.
    public SceneChange ChangeScene(string name, Action build)
    {
        change?.Drop();
        return change = new SceneChange(name, build);
    }

    /// That of the present scene, unless another one takes its place with the next frame.
    public string ComingScene => change?.Name ?? Scene.Name;

    void ChangeSceneNow(SceneChange next)
    {
        change = null;
        Scene.Die();
        Scene = new Scene(this, next.Name);
        SceneNumber++;
        Clock.SceneStart = Clock.Frame;
        next.Build();
        Clock.SkipToNow();
    }

    /// The first active component of that class, in any scene.
    public T? FindComponent<T>() where T : class
    {
        foreach (var scene in Scenes)
            foreach (var root in scene.Roots)
                if (root.IsToBeSeen && root.GetComponentInChildren<T>() is { } found) return found;
        return null;
    }

    public List<T> FindComponents<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        foreach (var scene in Scenes)
            foreach (var root in scene.Roots)
                if (includeInactive || root.IsToBeSeen) found.AddRange(root.GetComponentsInChildren<T>(includeInactive));
        return found;
    }

    // ---- subsystems

    /// This world's instance of a subsystem's state, made on first use and gone with the world.
    [NotForScripts, MethodImpl(MethodImplOptions.AggressiveInlining)]
    public T Part<T>() where T : class, new() => ReferenceEquals(PartOf<T>.Owner, this) ? PartOf<T>.Value! : MakePart<T>();

    T MakePart<T>() where T : class, new()
    {
        var part = new T();
        parts.Add(part);
        (PartOf<T>.Owner, PartOf<T>.Value) = (this, part);
        return part;
    }

    static class PartOf<T>
    {
        public static World? Owner;
        public static T? Value;
    }

    // ---- from outside

    /// The game goes on while its window is minimised, but who saves what is to be kept does so then.
    void TellFocusAndPause()
    {
        if (Display.Focused != focused) Passes.Focus(focused = !focused);
        if (Display.Width == 0 != paused) Passes.Pause(paused = !paused);
    }

    public bool IsQuitting { get; private set; }

    /// After this frame.
    public void Quit() => IsQuitting = true;

    /// Quit callbacks first, then the scene, then what was kept; subsystems last, the oldest at the very end.
    [NotForScripts]
    public void Dispose()
    {
        if (!ReferenceEquals(current, this)) return;
        IsQuitting = true;
        Passes.Quit();
        Scene.Die();
        Kept.Die();
        Log.DeliverOthers();
        for (int i = parts.Count - 1; i >= 0; i--)
        {
            try { (parts[i] as IDisposable)?.Dispose(); }
            catch (Exception e) { Log.Exception(e); }
        }
        Preferences.Forget();                   // last: whoever ended may have stored something
        Display.Dispose();
        SynchronizationContext.SetSynchronizationContext(formerContext);
        current = null;
        mainThread = 0;
    }
}

/// A scene on its way. Routines can wait for it.
public sealed class SceneChange(string name, Action build) : IWait
{
    public string Name => name;
    public bool IsDone { get; private set; }

    /// Another change took its place; it will never be done.
    public bool IsDropped { get; private set; }
    public bool KeepWaiting => !IsDone && !IsDropped;

    internal void Drop() => IsDropped = true;

    internal void Build()
    {
        try { build(); }
        catch (Exception e) { Log.Exception(e); }
        IsDone = true;
    }
}
