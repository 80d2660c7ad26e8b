namespace Client;

/// Helpers over scene objects, for code and scripts. Lookups answer none where there is nothing.
public static class ComponentExtension
{
    const string HeadAtlas = "Atlas_HeadWindow_spriteatlas";

    /// A new child of `parent`, named after the class, that carries the component. It is registered on return.
    public static void RegisterSingleton<T>(GameObject parent) where T : Component, new() =>
        new GameObject(typeof(T).Name, parent.transform).AddComponent<T>();

    public static void RemoveCompIfExists<T>(GameObject go) where T : Component
    {
        if (go.GetComponent<T>() is { } component) EngineObject.Destroy(component);
    }

    /// The object, or every later copy of the template, ends by itself after so many seconds. Bullets end on their own.
    public static void MakeSureDestroy(GameObject go, float life = 2)
    {
        if (go.GetComponent<TimeDestroy>() is { } present) present.Enabled = true;
        else if (go.GetComponent("Bullet") is null) go.AddComponent<TimeDestroy>(t => t.life = life);
    }

    public static void SetAllLayer(GameObject? go, int layer)
    {
        if (go != null) go.SetLayerOfTree(layer);
    }

    /// Off and on again: effects and animations start anew.
    public static GameObject ReActive(GameObject go)
    {
        go.SetActive(false);
        go.SetActive(true);
        return go;
    }

    public static void Reset(Transform transform)
    {
        transform.LocalScale = Vector3.One;
        transform.LocalPosition = Vector3.Zero;
        transform.LocalRotation = Quaternion.Identity;
    }

    /// The first whose name contains the text, this one included, depth first.
    public static Transform? FuzzyFindChild(Transform transform, string name)
    {
        if (transform.Name.Contains(name, StringComparison.Ordinal)) return transform;
        foreach (var child in transform.Children)
            if (FuzzyFindChild(child, name) is { } found) return found;
        return null;
    }

    /// A direct child goes before a deeper one.
    public static Transform? FindObject(Transform from, string name)
    {
        if (from.Find(name) is { } direct) return direct;
        foreach (var child in from.Children)
            if (FindObject(child, name) is { } found) return found;
        return null;
    }

    public static Transform? FindObjectByName(Transform transform, string name) => FindObject(transform, name);

    // ---- scripts as components

    public static LuaBehaviour? GetLuaBehaviour(GameObject go, string className) =>
        go.GetComponents<LuaBehaviour>().Find(b => b.className == className && b.luaTable is not null);

    public static Component? GetAnyComponent(GameObject go, string name) => GetLuaBehaviour(go, name) ?? go.GetComponent(name);
    public static object? GetAnyComponentToLua(GameObject go, string name) => GetLuaBehaviour(go, name)?.luaTable ?? (object?)go.GetComponent(name);

    // ---- sprites

    public static void SetSpriteFromAtlasAsync(SpriteRenderer spriteRenderer, string atlasAssetKey, string spriteName, Action<Sprite?>? callback = null)
    {
        Tasks.Watch(Set());

        async Task Set()
        {
            if (await ResLoader.GetAssetSpriteAtlasAsync(atlasAssetKey) is not { } atlas || spriteRenderer == null) return;
            var sprite = atlas.GetSprite(spriteName);
            spriteRenderer.sprite = sprite;
            callback?.Invoke(sprite);
        }
    }

    public static void SetSpriteFromAtlasAsync(Image image, string atlasAssetKey, string spriteName, Action<Sprite?>? callback = null) =>
        UIIconLoader.GetSpriteFromAtlasAsync(image, atlasAssetKey, spriteName, callback);

    public static void SetSpriteFromAtlasSync(Image image, string atlasAssetKey, string spriteName, Action<Sprite?>? callback = null) =>
        image.sprite = UIIconLoader.GetSpriteFromAtlas(atlasAssetKey, spriteName, callback);

    public static void SetHeadSpriteAsync(Image image, int id, int defaultId) => SetHeadSpriteSync(image, id, defaultId);

    public static void SetHeadSpriteSync(Image image, int id, int defaultId) =>
        image.sprite = HeadSprite(id) ?? (defaultId != 0 ? HeadSprite(defaultId) : null);

    static Sprite? HeadSprite(int id) =>
        ZERER_Config.Get()?.headInfo.Find(id) is { } row ? UIIconLoader.GetSpriteFromAtlas(HeadAtlas, row.resource, null) : null;
}
