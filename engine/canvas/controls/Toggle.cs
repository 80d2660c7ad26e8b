namespace Engine;

/// On or off; in a group one of several.
public class Toggle : Selectable, IPointerClick
{
    bool on;
    ToggleGroup? partOf;

    /// Shown while the toggle is on.
    public Graphic? graphic;
    public Signal<bool> onValueChanged = new();

    [Authored] public ToggleGroup? group { get => partOf.Live; set { Leave(); partOf = value; Join(); } }
    [Authored] public bool isOn { get => on; set => Set(value, true); }

    public void SetWithoutNotify(bool value) => Set(value, false);

    void Set(bool value, bool notify)
    {
        if (on == value) return;
        if (!value && IsActiveAndEnabled && partOf != null && !partOf.MayTurnOff(this)) return;
        on = value;
        ShowMark();
        if (value && IsActiveAndEnabled && partOf != null) partOf.TurnOffOthers(this, notify);
        if (notify && IsActiveAndEnabled) onValueChanged.Invoke(value);
    }

    internal void TurnOff(bool notify)
    {
        on = false;
        ShowMark();
        if (notify) onValueChanged.Invoke(false);
    }

    void ShowMark()
    {
        if (graphic != null) graphic.Enabled = on;
    }

    void Join()
    {
        if (!IsActiveAndEnabled || partOf == null) return;
        partOf.Members.Add(this);
        if (on) partOf.TurnOffOthers(this, true);
    }

    void Leave()
    {
        if (partOf != null) partOf.Members.Remove(this);
    }

    public override void OnEnable()
    {
        base.OnEnable();
        Join();
        ShowMark();
    }

    public override void OnDisable() => Leave();

    public virtual void OnPointerClick(PointerData data)
    {
        if (data.button == 0 && IsInteractable()) isOn = !isOn;
    }
}

/// Keeps at most one of its toggles on, and one always unless it allows none.
public sealed class ToggleGroup : CanvasElement
{
    internal readonly List<Toggle> Members = [];

    public bool allowSwitchOff;

    public Toggle? Active => Members.Find(static t => t.isOn);

    internal bool MayTurnOff(Toggle toggle) => allowSwitchOff || Members.Exists(t => t.isOn && !ReferenceEquals(t, toggle));

    internal void TurnOffOthers(Toggle toggle, bool notify)
    {
        foreach (var other in Members.ToArray())
            if (other.isOn && !ReferenceEquals(other, toggle)) other.TurnOff(notify);
    }
}
