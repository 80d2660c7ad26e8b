namespace Client;

/// Helpers over scene objects.
public static class ComponentExtension
{
    /// A new child of `parent`, named after the class, that carries the component. It is registered on return.
    public static void RegisterSingleton<T>(GameObject parent) where T : Component, new() =>
        new GameObject(typeof(T).Name, parent.transform).AddComponent<T>();
}
