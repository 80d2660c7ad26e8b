namespace Client;

/// A place for an instance of a template.
public sealed class UITableSlot : Component
{
    public GameObject? prefab;

    public object? LoadPrefab(string componentType) => prefab != null ? ResLoader.LoadInstance(componentType, prefab, transform) : null;
    public T? LoadPrefab<T>() where T : Component => prefab != null ? ResLoader.LoadInstance<T>(prefab, transform, false, null) : null;
}
