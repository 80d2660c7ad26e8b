namespace Client;

/// Icons as pictures or as sprites of an atlas, for an image that may be gone when they arrive.
public sealed class UIIconLoader : Component
{
    public static Texture2D? GetTexture(string key) => ResLoader.LoadTexture2D(key);
    public static SpriteAtlas? GetSpriteAtlas(string atlasAssetKey) => ResLoader.GetAssetSpriteAtlas(atlasAssetKey);

    public static Sprite? GetSpriteFromAtlas(string atlasAssetKey, string spriteName, Action<Sprite?>? cb = null) =>
        __GetSpriteFromAtlasSync(null, atlasAssetKey, spriteName, cb);

    public static Sprite? __GetSpriteFromAtlasSync(Image? img, string atlasAssetKey, string spriteName, Action<Sprite?>? cb = null) =>
        Show(img, ResLoader.GetAssetSpriteAtlas(atlasAssetKey), spriteName, cb);

    public static void GetSpriteFromAtlasAsync(Image? img, string atlasAssetKey, string spriteName, Action<Sprite?>? cb = null)
    {
        if (AppSetting.asyncIconLoaderEnabled) __GetSpriteFromAtlasAsync(img, atlasAssetKey, spriteName, cb);
        else __GetSpriteFromAtlasSync(img, atlasAssetKey, spriteName, cb);
    }

    public static void __GetSpriteFromAtlasAsync(Image? img, string atlasAssetKey, string spriteName, Action<Sprite?>? cb = null)
    {
        Tasks.Watch(Run());

        async Task Run() => Show(img, await ResLoader.GetAssetSpriteAtlasAsync(atlasAssetKey), spriteName, cb);
    }

    /// Without an atlas the image keeps what it shows; without the sprite it shows none.
    static Sprite? Show(Image? img, SpriteAtlas? atlas, string spriteName, Action<Sprite?>? cb)
    {
        Sprite? sprite = null;
        if (atlas != null)
        {
            sprite = atlas.GetSprite(spriteName);
            if (img != null) img.sprite = sprite;
        }
        cb?.Invoke(sprite);
        return sprite;
    }
}

/// Makes its effect below itself when it is enabled: the given template, or the one named like the object.
public sealed class ActorEffectLoader : Component
{
    public GameObject? prefab;
    [NotAuthored] public GameObject? mObj;

    public override void OnEnable() => LoadPrefab();

    public void LoadPrefab()
    {
        if (mObj == null) mObj = prefab != null ? ResLoader.LoadInstance(prefab, transform, false, null) : ResLoader.LoadPrefabInstance(gameObject.Name, transform, false);
        if (mObj != null) ComponentExtension.Reset(mObj.transform);
    }
}
