namespace Client;

/// A button that fires again and again while it is held down. A short press is a click, a long one is none.
public sealed class UILongPressButton : Button
{
    /// Until it fires first, and from then on.
    public float DelayTime = 1, Interval = .1f;

    public Signal onLongPress = new();

    double _startTime, _lastTriggerTime;
    bool _pressed, _handled;

    public override void OnPointerDown(PointerData data)
    {
        base.OnPointerDown(data);
        (_startTime, _pressed, _handled) = (Time.Frame, data.button == 0, false);
    }

    public override void OnFrame()
    {
        if (!_pressed || !IsInteractable() || Time.Frame - _startTime < DelayTime || Time.Frame - _lastTriggerTime < Interval) return;
        (_lastTriggerTime, _handled) = (Time.Frame, true);
        onLongPress.Invoke();
    }

    public override void OnPointerUp(PointerData data)
    {
        base.OnPointerUp(data);                 // it must not look held for ever
        _pressed = false;
    }

    public override void OnPointerExit(PointerData data)
    {
        base.OnPointerExit(data);
        _pressed = false;
    }

    public override void OnDisable() => _pressed = false;

    public override void OnPointerClick(PointerData data)
    {
        if (_handled) return;
        base.OnPointerClick(data);
        _handled = true;
    }
}
