namespace Client;

/// Objects that come and go with a toggle.
public sealed class UIControlToggleObject : Component
{
    /// Active while the toggle is on, and while it is off.
    public GameObject?[] activeObjects = [], deactiveObjects = [];

    public override void OnCreate() => GetComponent<Toggle>()?.onValueChanged.AddListener(Switch);

    void Switch(bool on)
    {
        foreach (var o in activeObjects)
            if (o != null) o.SetActive(on);
        foreach (var o in deactiveObjects)
            if (o != null) o.SetActive(!on);
    }
}
