namespace Engine;

/// Gives everything that is drawn below it one place in the order of its camera: an effect that lies between two panels.
public sealed class SortingGroup : Component
{
    public int sortingOrder;

    public override void OnEnable() => Take(this);
    public override void OnDisable() => Take(null);

    void Take(SortingGroup? group)
    {
        foreach (var renderer in GetComponentsInChildren<Renderer>(includeInactive: true)) renderer.Group = group;
    }
}
