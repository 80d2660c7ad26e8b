using System.Reflection;

namespace Engine;

[Flags]
enum Callbacks
{
    None = 0,
    Create = 1, Enable = 2, Disable = 4, Destroy = 8,
    FirstFrame = 16, Step = 32, Frame = 64, LateFrame = 128, Gui = 256,
    Focus = 512, Pause = 1024, Quit = 2048,
    ContactBegin = 4096, ContactEnd = 8192,

    Framewise = Step | Frame | LateFrame | Gui,
    Told = Focus | Pause | Quit,
}

/// What makes an object do something. Override the steps you need; the others cost nothing.
public abstract class Component : EngineObject
{
    readonly ComponentKind kind;
    bool enabled = true;

    internal GameObject? Owner;
    internal bool Created, Creating, On, Started, Ending, Waiting;
    internal Callbacks Wanted, Listed;
    internal readonly long Rank;
    internal List<Routine>? Routines;

    protected Component()
    {
        kind = ComponentKind.Of(GetType());
        Rank = (long)kind.Place << 40 | (uint)Id;
    }

    public GameObject gameObject => Owner is { IsDestroyed: false } && !IsDestroyed ? Owner
        : throw new InvalidOperationException($"{GetType().Name} has no object any more");

    public Transform transform => gameObject.transform;

    /// A component goes by its object's name.
    public override string Name
    {
        get => Owner is null ? "" : Owner.Name;
        set => gameObject.Name = value;
    }

    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value) return;
            enabled = value;
            if (Owner is not null) GameObject.Settle(this);
        }
    }

    /// Enabled, on an active object.
    public bool IsActiveAndEnabled => On && !IsDestroyed;

    /// The component has got its object; whether that is active or ever will be is another matter.
    internal virtual void OnJoin() { }

    public virtual void OnCreate() { }
    public virtual void OnEnable() { }
    /// Once, before the first of the frame's calls reaches the component.
    public virtual void OnFirstFrame() { }
    /// Every 0.05 s of game time.
    public virtual void OnStep() { }
    public virtual void OnFrame() { }
    public virtual void OnLateFrame() { }
    public virtual void OnDisable() { }
    public virtual void OnDestroy() { }
    public virtual void OnFocus(bool focused) { }
    public virtual void OnPause(bool paused) { }
    public virtual void OnQuit() { }
    public virtual void OnGui() { }
    /// After the steps: a collider of this object and another's have met. Both sides are told.
    public virtual void OnContactBegin(Collider other) { }
    /// They have parted, or the other one is gone; then it reads as none.
    public virtual void OnContactEnd(Collider other) { }

    public T? GetComponent<T>() where T : class => gameObject.GetComponent<T>();
    public Component? GetComponent(string typeName) => gameObject.GetComponent(typeName);
    public T? GetComponentInChildren<T>(bool includeInactive = false) where T : class => gameObject.GetComponentInChildren<T>(includeInactive);
    public List<T> GetComponentsInChildren<T>(bool includeInactive = false) where T : class => gameObject.GetComponentsInChildren<T>(includeInactive);
    public T? GetComponentInParent<T>() where T : class => gameObject.GetComponentInParent<T>();

    // ---- routines and delayed calls

    /// Runs up to the first wait inside this call. Ends with its object's activity. Null, with a log line, on an inactive object.
    public Routine? StartRoutine(System.Collections.IEnumerator steps) => World.Current.Part<Routines>().Start(this, steps);

    public void StopRoutine(Routine? routine) => routine?.Stop();

    public void StopAllRoutines()
    {
        if (Routines is null) return;
        for (int i = Routines.Count - 1; i >= 0; i--)
            if (i < Routines.Count) Routines[i].Stop();
    }

    /// After so many seconds of game time, also while the object is inactive; gone with the component.
    public void DelayCall(Action action, double seconds) => World.Current.Part<DelayedCalls>().Add(this, action, null, seconds);

    /// The same for a public method without parameters, by its name.
    public void DelayCall(string method, double seconds) => World.Current.Part<DelayedCalls>().Add(this, null, method, seconds);

    /// All of this component's, or those of one method.
    public void CancelDelayedCalls(string? method = null) => World.Current.Part<DelayedCalls>().Cancel(this, method);

    // ---- inner workings

    internal bool HearsContacts => (kind.Overridden & (Callbacks.ContactBegin | Callbacks.ContactEnd)) != 0;

    internal void Call(Callbacks what)
    {
        if ((kind.Overridden & what) == 0) return;
        try
        {
            switch (what)
            {
                case Callbacks.Create: OnCreate(); break;
                case Callbacks.Enable: OnEnable(); break;
                case Callbacks.Disable: OnDisable(); break;
                case Callbacks.Destroy: OnDestroy(); break;
                case Callbacks.FirstFrame: OnFirstFrame(); break;
            }
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }

    internal void JoinPasses()
    {
        var passes = Owner!.Scene!.World.Passes;
        if (Started) passes.Join(this, kind.Overridden & (Callbacks.Framewise | Callbacks.Told));
        else
        {
            passes.Join(this, kind.Overridden & Callbacks.Told);
            if ((kind.Overridden & (Callbacks.Framewise | Callbacks.FirstFrame)) != 0) passes.Await(this);
        }
    }

    internal void LeavePasses()
    {
        if (Wanted == Callbacks.None) return;
        Wanted = Callbacks.None;
        World.Current.Passes.SomeoneLeft = true;
    }

    /// After the first frame call; from now on the frame's passes call it.
    internal void BeginPasses()
    {
        Started = true;
        Call(Callbacks.FirstFrame);
        if (On) JoinPasses();
    }
}

/// Orders a component within each phase of the frame; lower places come first. See `Places`.
[AttributeUsage(AttributeTargets.Class)]
public sealed class PlaceAttribute(int place) : Attribute
{
    public int Place => place;
}

/// What a component class overrides, looked up once.
sealed class ComponentKind
{
    static readonly System.Collections.Concurrent.ConcurrentDictionary<Type, ComponentKind> kinds = [];

    public readonly Callbacks Overridden;
    public readonly int Place;

    ComponentKind(Type type)
    {
        foreach (var method in type.GetMethods(BindingFlags.Public | BindingFlags.Instance))
            if (method.IsVirtual && method.DeclaringType != typeof(Component) && method.GetBaseDefinition().DeclaringType == typeof(Component)
                && method.Name.StartsWith("On", StringComparison.Ordinal) && Enum.TryParse<Callbacks>(method.Name.AsSpan(2), out var callback))
                Overridden |= callback;
        Place = type.GetCustomAttribute<PlaceAttribute>(inherit: true)?.Place ?? 0;
    }

    public static ComponentKind Of(Type type) => kinds.GetOrAdd(type, t => new ComponentKind(t));
}
