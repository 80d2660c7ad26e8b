using System.Runtime.InteropServices;

namespace Engine;

/// A thing in a scene: a name, a place in the tree, and the components that make it what it is.
///
/// Switching an object on or off reaches its whole subtree inside the call. Callbacks may switch again and change the
/// tree while that goes on: every walk goes over a snapshot, asks again before each step, and the last word wins.
public sealed class GameObject : EngineObject
{
    readonly List<Component> components = [];
    bool dying;

    /// Null for templates, which stand outside every scene and run no callbacks.
    public Scene? Scene { get; private set; }
    public Transform transform { get; private set; }
    public GameObject gameObject => this;

    public bool ActiveSelf { get; private set; } = true;
    public bool ActiveInHierarchy { get; private set; }
    public int Layer { get; set; }
    public string Tag { get; set; } = "";

    /// One of its components wants to know whom its colliders meet.
    internal bool HearsContacts { get; private set; }

    public IReadOnlyList<Component> Components => components;
    /// The same for frequent walks: `foreach` leaves no garbage here.
    internal List<Component> ComponentList => components;

    /// A new object in the current scene, or under `parent`.
    public GameObject(string name, Transform? parent = null) : this(name, parent, new Transform()) { }

    public GameObject(string name, Transform? parent, Transform ownTransform)
        : this(name, Free(ownTransform, parent), parent is null ? World.Current.Scene : parent.gameObject.Scene)
    {
        if (parent is null) Scene!.Roots.Add(this);
        else transform!.Attach(parent);
        SyncActivity();
    }

    static Transform Free(Transform own, Transform? parent)
    {
        if (own.Owner is not null) throw new InvalidOperationException($"the transform is that of \"{own.Owner.Name}\"");
        if (parent is not null) own.CheckDepth(parent);
        return own;
    }

    GameObject(string name, Transform ownTransform, Scene? scene)
    {
        Name = name;
        Scene = scene;
        transform = ownTransform;
        Adopt(ownTransform);
        ownTransform.Created = true;
    }

    /// An object outside every scene. Its copies live; it never does.
    public static GameObject NewTemplate(string name, Transform? ownTransform = null) => new(name, Free(ownTransform ?? new Transform(), null), (Scene?)null);

    /// An object that stays asleep until `Wake`; for who builds a tree and wants it to wake as a whole.
    internal static GameObject NewAsleep(string name, Transform ownTransform, bool activeSelf) =>
        new(name, ownTransform, (Scene?)null) { ActiveSelf = activeSelf };

    /// A scene's roots: all are there before the first of them wakes.
    internal static void Wake(List<GameObject> roots, Scene scene)
    {
        foreach (var root in roots) root.JoinRoots(scene);
        foreach (var root in roots)
            if (!root.IsDestroyed) root.SyncActivity();
    }

    void JoinRoots(Scene scene)
    {
        MoveTo(scene);
        scene.Roots.Add(this);
    }

    static readonly Nesting nesting = new(16, "objects make each other without end");

    internal void Wake(Scene scene, Transform? parent)
    {
        nesting.Enter();
        try { WakeIn(scene, parent); }
        finally { nesting.Leave(); }
    }

    void WakeIn(Scene scene, Transform? parent)
    {
        if (parent is null) JoinRoots(scene);
        else
        {
            transform.CheckDepth(parent);
            transform.Attach(parent);
            MoveTo(parent.gameObject.Scene);
        }
        SyncActivity();
    }

    // ---- components

    public T AddComponent<T>(Action<T>? setUp = null) where T : Component, new()
    {
        var component = new T();
        Join(component, setUp is null ? null : c => setUp((T)c));
        return component;
    }

    public Component AddComponent(Type type, Action<Component>? setUp = null)
    {
        var component = (Component)Activator.CreateInstance(type)!;
        Join(component, setUp);
        return component;
    }

    void Join(Component component, Action<Component>? setUp)
    {
        if (IsDestroyed) throw new InvalidOperationException($"{component.GetType().Name} can't join a destroyed object");
        if (component is Transform replacement) ReplaceTransform(replacement);
        else Adopt(component);
        component.OnJoin();
        setUp?.Invoke(component);
        if (!ActiveInHierarchy) return;
        if (IsDying) SyncActivity();            // off already now: whoever takes the object out of the dying tree wakes all of it
        else Rouse(component);
    }

    internal void Adopt(Component component)
    {
        component.Owner = this;
        components.Add(component);
        HearsContacts |= component.HearsContacts;
    }

    /// A rectangle takes the place of the plain transform, with its parent, children and pose.
    void ReplaceTransform(Transform replacement)
    {
        var former = transform;
        replacement.Owner = this;
        replacement.Created = true;
        components[components.IndexOf(former)] = replacement;
        transform = replacement;
        replacement.TakeOver(former);
        former.MarkDestroyed();
    }

    public T? GetComponent<T>() where T : class
    {
        foreach (var c in CollectionsMarshal.AsSpan(components))
            if (c is T t && !c.IsDestroyed) return t;
        return null;
    }

    public Component? GetComponent(Type type)
    {
        foreach (var c in CollectionsMarshal.AsSpan(components))
            if (type.IsInstanceOfType(c) && !c.IsDestroyed) return c;
        return null;
    }

    /// By the class's simple name, its own or an inherited one.
    public Component? GetComponent(string typeName)
    {
        foreach (var c in CollectionsMarshal.AsSpan(components))
            for (var type = c.GetType(); type != typeof(EngineObject); type = type.BaseType!)
                if (IsCalled(type, typeName) && !c.IsDestroyed) return c;
        return null;
    }

    /// Classes inside others may be called "Outer.Inner".
    static bool IsCalled(Type type, ReadOnlySpan<char> name) =>
        name.SequenceEqual(type.Name) || type.DeclaringType is { } outer && name.Length > type.Name.Length && name[^(type.Name.Length + 1)] == '.'
            && name.EndsWith(type.Name) && name[..^(type.Name.Length + 1)].SequenceEqual(outer.Name);

    /// The component, added on first use.
    public T Require<T>() where T : Component, new() => GetComponent<T>() ?? AddComponent<T>();

    public List<T> GetComponents<T>() where T : class
    {
        var found = new List<T>();
        Collect(found);
        return found;
    }

    void Collect<T>(List<T> found) where T : class
    {
        foreach (var c in CollectionsMarshal.AsSpan(components))
            if (c is T t && !c.IsDestroyed) found.Add(t);
    }

    /// Own components first, then the children's, depth first. What counts as inactive is judged below this object.
    public T? GetComponentInChildren<T>(bool includeInactive = false) where T : class
    {
        if (GetComponent<T>() is { } own) return own;
        foreach (var child in transform.Children)
            if ((includeInactive || child.gameObject.ActiveSelf) && child.gameObject.GetComponentInChildren<T>(includeInactive) is { } found) return found;
        return null;
    }

    public List<T> GetComponentsInChildren<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        Walk(this);
        return found;

        void Walk(GameObject o)
        {
            o.Collect(found);
            foreach (var child in o.transform.Children)
                if (includeInactive || child.gameObject.ActiveSelf) Walk(child.gameObject);
        }
    }

    /// On this object, else on the nearest ancestor that has one.
    public T? GetComponentInParent<T>() where T : class
    {
        for (Transform? t = transform; t is not null; t = t.Parent)
            if (t.gameObject.GetComponent<T>() is { } found) return found;
        return null;
    }

    // ---- the tree

    /// The first active object of that name, or at that slash path, in any loaded scene.
    public static GameObject? Find(string path)
    {
        int slash = path.IndexOf('/');
        string first = slash < 0 ? path : path[..slash];
        foreach (var scene in World.Current.Scenes)
            foreach (var root in scene.Roots)
            {
                if (!root.IsToBeSeen) continue;
                if (slash < 0)
                {
                    if (Named(root, path) is { } found) return found;
                }
                else if (root.Name == first && root.transform.Find(path[(slash + 1)..]) is { } child && child.gameObject.IsToBeSeen)
                    return child.gameObject;
            }
        return null;

        static GameObject? Named(GameObject o, string name)
        {
            if (o.Name == name) return o;
            foreach (var child in o.transform.Children)
                if (child.gameObject is { ActiveSelf: true, dying: false } && Named(child.gameObject, name) is { } found) return found;
            return null;
        }
    }

    /// Active, or about to be: a tree wakes part by part, and what wakes first may ask for the rest.
    internal bool IsToBeSeen
    {
        get
        {
            for (Transform? t = transform; t is not null; t = t.Parent)
                if (!t.Owner!.ActiveSelf || t.Owner.dying) return false;
            return Scene is not null;
        }
    }

    public void SetLayerOfTree(int layer)
    {
        Layer = layer;
        foreach (var child in transform.Children) child.gameObject.SetLayerOfTree(layer);
    }

    internal void MoveTo(Scene? scene)
    {
        if (ReferenceEquals(Scene, scene)) return;
        Scene = scene;
        foreach (var child in transform.Children) child.gameObject.MoveTo(scene);
    }

    // ---- activity

    public void SetActive(bool active)
    {
        if (ActiveSelf == active || IsDestroyed) return;
        ActiveSelf = active;
        SyncActivity();
        if (!IsDestroyed) transform.Parent?.OnChildrenChanged();
    }

    internal void SyncActivity()
    {
        bool active = ActiveSelf && Scene is not null && (transform.Parent is not { } parent || parent.gameObject.ActiveInHierarchy) && !IsDying;
        if (active == ActiveInHierarchy) return;
        if (active) SwitchOn();
        else SwitchOff();
    }

    void SwitchOn()
    {
        ActiveInHierarchy = true;
        using (var own = Snapshot<Component>.Of(components))
            foreach (var component in own.Items)
            {
                if (!ActiveInHierarchy) return;
                Rouse(component);
            }
        if (transform.ChildCount == 0) return;
        using var children = Snapshot<Transform>.Of(transform.ChildList);
        foreach (var child in children.Items)
        {
            if (!ActiveInHierarchy) return;
            if (IsParentOf(child.Owner!)) child.Owner!.SyncActivity();
        }
    }

    /// Of a dying tree all is gone through, also where an outer call is at it just now.
    void SwitchOff(bool forGood = false)
    {
        ActiveInHierarchy = false;
        using (var own = Snapshot<Component>.Of(components))
            foreach (var component in own.Items)
            {
                if (ActiveInHierarchy) return;
                component.StopAllRoutines();
                Settle(component);
            }
        if (transform.ChildCount == 0) return;
        using var children = Snapshot<Transform>.Of(transform.ChildList);
        foreach (var child in children.Items)
        {
            if (ActiveInHierarchy) return;
            if (!IsParentOf(child.Owner!)) continue;
            if (forGood) child.Owner!.SwitchOff(forGood);
            else child.Owner!.SyncActivity();
        }
    }

    /// Still; a child in a snapshot may have got another transform meanwhile.
    bool IsParentOf(GameObject child) => !child.IsDestroyed && ReferenceEquals(child.transform.Parent, transform);

    /// First activation creates; each activation enables.
    static void Rouse(Component component)
    {
        if (component.IsDestroyed || component.Ending) return;
        if (!component.Created)
        {
            component.Created = component.Creating = true;
            component.Call(Callbacks.Create);
            component.Creating = false;
        }
        Settle(component);
    }

    /// Brings a created component's enabled state in line with its own flag and its object's.
    internal static void Settle(Component component)
    {
        if (component.IsDestroyed || !component.Created || component.Creating) return;
        bool live = component.Enabled && component.Owner!.ActiveInHierarchy && !component.Ending;
        if (live == component.On) return;
        component.On = live;
        if (live)
        {
            component.JoinPasses();
            component.Call(Callbacks.Enable);
        }
        else
        {
            component.LeavePasses();
            component.Call(Callbacks.Disable);
        }
    }

    // ---- the end

    bool IsDying
    {
        get
        {
            for (Transform? t = transform; t is not null; t = t.Parent)
                if (t.Owner!.dying) return true;
            return false;
        }
    }

    /// Switches the whole tree off, then destroys it: own components in order, then the children, youngest first.
    internal void Die()
    {
        if (IsDestroyed || dying) return;
        dying = true;
        SwitchOff(forGood: true);
        Dissolve();
        transform.Detach();
    }

    void Dissolve()
    {
        EndComponents();
        while (transform.ChildCount > 0)
        {
            var child = transform.GetChild(transform.ChildCount - 1);
            child.gameObject.dying = true;
            child.gameObject.Dissolve();
            child.Detach();
        }
        EndComponents();                        // those that joined meanwhile
        End(transform);
        MarkDestroyed();
    }

    void EndComponents()
    {
        for (int i = 0; i < components.Count; i++)
            if (!ReferenceEquals(components[i], transform)) End(components[i]);
    }

    internal void Remove(Component component)
    {
        if (component.IsDestroyed || component.Ending || ReferenceEquals(component, transform)) return;
        End(component);
        components.Remove(component);
        HearsContacts = components.Exists(static c => c.HearsContacts);
    }

    /// Nothing that its last callbacks do can wake it again.
    static void End(Component component)
    {
        if (component.IsDestroyed) return;
        component.Ending = true;
        component.StopAllRoutines();
        Settle(component);
        if (component.Created)
        {
            component.Created = false;
            component.Call(Callbacks.Destroy);
        }
        if (!component.IsDestroyed) component.MarkDestroyed();
    }
}
