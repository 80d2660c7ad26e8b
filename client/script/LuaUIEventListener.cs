using System.Collections;

namespace Client;

/// Hands on to a script what pointers and keys do to a widget: each function gets the script's table, the object and what
/// there is to tell. Without a collider that is on, only drags are heard.
public sealed class LuaUIEventListener : WidgetEvents
{
    const float TooltipDelay = 1;

    public LuaTable? luatable;
    public LuaFunction? onSubmit, onClick, onDoubleClick, onHover, onPress, onSelect, onScroll,
        onDragStart, onDrag, onDragOver, onDragOut, onDragEnd, onDrop, onKey, onTooltip;

    Routine? hint;

    public static LuaUIEventListener Get(LuaTable luatable, GameObject go)
    {
        var listener = go.Require<LuaUIEventListener>();
        listener.luatable = luatable;
        return listener;
    }

    public void Clear()
    {
        luatable = null;
        onSubmit = onClick = onDoubleClick = onHover = onPress = onSelect = onScroll =
            onDragStart = onDrag = onDragOver = onDragOut = onDragEnd = onDrop = onKey = onTooltip = null;
    }

    public override void OnDestroy() => Clear();

    bool IsHit => GetComponent<Collider>() is { Enabled: true };

    void Tell(LuaFunction? function, bool always = false)
    {
        if (always || IsHit) function?.Call(luatable, gameObject);
    }

    /// A name of its own: a yes or no would go as `always` to the other one.
    void TellWhat<T>(LuaFunction? function, T what, bool always = false)
    {
        if (always || IsHit) function?.Call(luatable, gameObject, what);
    }

    protected override void Submit() => Tell(onSubmit);
    protected override void Click() => Tell(onClick);
    protected override void DoubleClick() => Tell(onDoubleClick);
    protected override void Select(bool isSelected) => TellWhat(onSelect, isSelected);
    protected override void Wheel(float notches) => TellWhat(onScroll, notches);
    protected override void DragStart() => Tell(onDragStart, always: true);
    protected override void Drag(Vector2 delta) => TellWhat(onDrag, delta, always: true);
    protected override void DragEnd() => Tell(onDragEnd, always: true);
    protected override void DragOver(bool isOver) => Tell(isOver ? onDragOver : onDragOut);
    protected override void Drop(GameObject dropped) => TellWhat(onDrop, dropped);
    protected override void Type(Key key) => TellWhat(onKey, (int)key);

    protected override void Press(bool isDown)
    {
        HideHint();
        TellWhat(onPress, isDown);
    }

    protected override void Hover(bool isOver)
    {
        if (isOver) hint = StartRoutine(ShowHint());
        else HideHint();
        TellWhat(onHover, isOver);
    }

    // ---- the tooltip, for a pointer that rests

    IEnumerator ShowHint()
    {
        yield return new WaitSeconds(TooltipDelay);
        TellWhat(onTooltip, true);
    }

    void HideHint()
    {
        if (hint is null) return;
        if (hint.IsOver) TellWhat(onTooltip, false);
        else StopRoutine(hint);
        hint = null;
    }
}
