namespace Engine;

/// Lets the pointers of a scene reach its canvases. Without one nobody is told.
public sealed class EventSystem : Component
{
    public GameObject? firstSelected;

    /// Pixels that a press may wander before it becomes a drag.
    public float dragThreshold = 10;

    /// The one that is switched on, the latest of several.
    public static EventSystem? Current => World.Exists && World.Current.Part<Pointers>().Systems is { Count: > 0 } all ? all[^1] : null;

    GameObject? selected;

    public GameObject? currentSelected => selected.Live;

    public override void OnEnable()
    {
        World.Current.Part<Pointers>().Systems.Add(this);
        if (firstSelected != null) SetSelected(firstSelected);
    }

    public override void OnDisable() => World.Current.Part<Pointers>().Systems.Remove(this);

    public void SetSelected(GameObject? next)
    {
        var former = selected.Live;
        if (ReferenceEquals(former, next.Live)) return;
        selected = next;
        if (former != null) Tell(former, false);
        if (next != null) Tell(next, true);

        static void Tell(GameObject o, bool on)
        {
            foreach (var taker in o.GetComponents<ISelectable>())
            {
                if (on) taker.OnSelect();
                else taker.OnDeselect();
            }
        }
    }

    /// Whether the interface lies under the mouse (0) or a finger.
    public bool IsPointerOverObject(int pointer = 0) => World.Current.Part<Pointers>().Find(pointer) is { } data && data.current.gameObject != null;

    public void RaycastAll(PointerData data, List<RaycastResult> results) => World.Current.Part<Pointers>().Raycast(data, results);
}

/// Follows the mouse and the fingers and tells objects what happens to them.
public sealed class Pointers : IFramePart
{
    internal readonly List<Raycaster> Raycasters = [];
    internal readonly List<EventSystem> Systems = [];

    readonly Dictionary<int, PointerData> pointers = [];
    readonly List<RaycastResult> hits = [];
    readonly List<GameObject> path = [];
    long drawn;

    internal PointerData? Find(int pointer) => pointers.GetValueOrDefault(pointer);

    public void Advance()
    {
        if (EventSystem.Current is not { } system)
        {
            pointers.Clear();
            return;
        }
        var input = World.Current.Input;
        foreach (var e in input.Events)
        {
            switch (e.Kind)
            {
                case InputKind.PointerMove: Move(Of(e.Pointer), e.Position); break;
                case InputKind.PointerDown: Press(system, Of(e.Pointer), e); break;
                case InputKind.PointerUp: Release(system, Of(e.Pointer), e); break;
                case InputKind.Wheel: Scroll(Of(0), e.Scroll); break;
                default: Type(system, e); break;
            }
        }

        // A still mouse is over something else when the picture has changed below it.
        var changed = drawn != World.Current.Part<Canvases>().Rebuilds;
        drawn = World.Current.Part<Canvases>().Rebuilds;
        foreach (var data in pointers.Values)
        {
            if (!data.Moved && !changed) continue;
            Look(data);
            Hover(data, data.current.gameObject);
            if (data.Moved) Drag(system, data);
            data.Moved = false;
        }
    }

    PointerData Of(int pointer)
    {
        if (!pointers.TryGetValue(pointer, out var data)) pointers[pointer] = data = new() { pointerId = pointer };
        return data;
    }

    void Type(EventSystem system, in InputEvent e)
    {
        if (system.currentSelected is not { ActiveInHierarchy: true } selected) return;
        foreach (var c in selected.ComponentList)
            if (c is ITyping taker && c.IsActiveAndEnabled)
            {
                taker.OnType(e);
                return;
            }
    }

    // ---- hits

    void Look(PointerData data)
    {
        hits.Clear();
        Raycast(data, hits);
        data.current = hits.Count > 0 ? hits[0] : default;
    }

    internal void Raycast(PointerData data, List<RaycastResult> results)
    {
        foreach (var raycaster in Raycasters) raycaster.Raycast(data, results);
        if (results.Count > 1) results.Sort(byOrder);
    }

    static readonly Comparison<RaycastResult> byOrder = Compare;

    static int Compare(RaycastResult a, RaycastResult b)
    {
        if (!ReferenceEquals(a.module, b.module))
        {
            var (one, other) = (a.module!.eventCamera, b.module!.eventCamera);
            if (one == null != (other == null)) return one == null ? -1 : 1;          // an overlay lies over every camera
            if (one != null && other != null && one.depth != other.depth) return other.depth.CompareTo(one.depth);
            if (a.module.sortOrderPriority != b.module.sortOrderPriority) return b.module.sortOrderPriority.CompareTo(a.module.sortOrderPriority);
            if (a.module.renderOrderPriority != b.module.renderOrderPriority) return b.module.renderOrderPriority.CompareTo(a.module.renderOrderPriority);
        }
        if (a.sortingLayer != b.sortingLayer) return b.sortingLayer.CompareTo(a.sortingLayer);
        if (a.sortingOrder != b.sortingOrder) return b.sortingOrder.CompareTo(a.sortingOrder);
        if (a.depth != b.depth) return b.depth.CompareTo(a.depth);
        return a.distance != b.distance ? a.distance.CompareTo(b.distance) : a.index.CompareTo(b.index);
    }

    // ---- the life of a press

    static void Move(PointerData data, Vector2 position)
    {
        data.delta = data.Moved ? data.delta + position - data.position : position - data.position;
        data.position = position;
        data.Moved = true;
    }

    void Press(EventSystem system, PointerData data, in InputEvent e)
    {
        if (data.pointerPress != null || data.pointerDrag != null) return;          // a second button while the first is down
        (data.position, data.pressPosition, data.delta, data.button) = (e.Position, e.Position, default, e.Button);
        Look(data);
        var hit = data.current.gameObject;
        Hover(data, hit);
        (data.dragging, data.eligibleForClick) = (false, true);

        var selectable = Nearest<ISelectable>(hit);
        if (!ReferenceEquals(selectable, system.currentSelected)) system.SetSelected(selectable);
        data.pointerPress = Nearest<IPointerDown>(hit) ?? Nearest<IPointerClick>(hit);
        data.pointerDrag = Nearest<IDrag>(hit) ?? Nearest<IBeginDrag>(hit) ?? Nearest<IEndDrag>(hit);
        Tell<IPointerDown>(data.pointerPress, data, static (t, d) => t.OnPointerDown(d));
    }

    void Drag(EventSystem system, PointerData data)
    {
        var target = data.pointerDrag;
        if (target == null) return;
        if (!data.dragging)
        {
            if (Vector2.Distance(data.position, data.pressPosition) < system.dragThreshold) return;
            data.dragging = true;
            Tell<IBeginDrag>(target, data, static (t, d) => t.OnBeginDrag(d));
            if (!ReferenceEquals(data.pointerPress, target))
            {
                Tell<IPointerUp>(data.pointerPress, data, static (t, d) => t.OnPointerUp(d));   // the list moves, so the button in it lets go
                data.pointerPress = null;
            }
            data.eligibleForClick = false;
        }
        Tell<IDrag>(target, data, static (t, d) => t.OnDrag(d));
    }

    void Release(EventSystem system, PointerData data, in InputEvent e)
    {
        if (e.Button != data.button) return;
        data.eligibleForClick &= !e.Cancelled;
        Move(data, e.Position);
        Look(data);
        Drag(system, data);
        var hit = data.current.gameObject;
        var pressed = data.pointerPress;
        Tell<IPointerUp>(pressed, data, static (t, d) => t.OnPointerUp(d));
        if (data.eligibleForClick && Nearest<IPointerClick>(hit) is { } clicked && (ReferenceEquals(clicked, pressed) || ReferenceEquals(clicked, Nearest<IPointerClick>(pressed))))
            Tell<IPointerClick>(clicked, data, static (t, d) => t.OnPointerClick(d));
        if (data.dragging)
        {
            if (!e.Cancelled) Tell<IDrop>(Nearest<IDrop>(hit), data, static (t, d) => t.OnDrop(d));
            Tell<IEndDrag>(data.pointerDrag, data, static (t, d) => t.OnEndDrag(d));
        }
        (data.pointerPress, data.pointerDrag, data.dragging, data.eligibleForClick) = (null, null, false, false);
        if (data.pointerId == 0) return;
        Hover(data, null);                                                          // a lifted finger is nowhere
        pointers.Remove(data.pointerId);
    }

    void Scroll(PointerData data, Vector2 notches)
    {
        Look(data);
        data.scrollDelta = notches;
        Tell<IScroll>(Nearest<IScroll>(data.current.gameObject), data, static (t, d) => t.OnScroll(d));
    }

    void Hover(PointerData data, GameObject? hit)
    {
        if (ReferenceEquals(data.pointerEnter, hit)) return;
        data.pointerEnter = hit;
        path.Clear();
        for (var t = hit.Live?.transform; t != null; t = t.Parent) path.Add(t.gameObject);

        for (var i = 0; i < data.entered.Count; i++)
        {
            if (path.Contains(data.entered[i])) continue;
            var left = data.entered[i];
            data.entered.RemoveAt(i--);
            Tell<IPointerExit>(left, data, static (t, d) => t.OnPointerExit(d));
        }
        for (var i = 0; i < path.Count; i++)
        {
            if (data.entered.Contains(path[i])) continue;
            data.entered.Add(path[i]);
            Tell<IPointerEnter>(path[i], data, static (t, d) => t.OnPointerEnter(d));
        }
    }

    // ---- telling

    static GameObject? Nearest<T>(GameObject? from) where T : class
    {
        if (from == null) return null;
        for (Transform? t = from.transform; t != null; t = t.Parent)
            foreach (var c in t.gameObject.ComponentList)
                if (c is T && c.IsActiveAndEnabled) return t.gameObject;
        return null;
    }

    static void Tell<T>(GameObject? target, PointerData data, Action<T, PointerData> call) where T : class
    {
        if (target == null || !target.ActiveInHierarchy) return;
        for (var i = 0; i < target.Components.Count; i++)
        {
            if (target.Components[i] is not T taker || !target.Components[i].IsActiveAndEnabled) continue;
            try { call(taker, data); }
            catch (Exception e) { Log.Exception(e); }
            if (target == null) return;
        }
    }
}
