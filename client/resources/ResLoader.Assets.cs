namespace Client;

// The same by kind, as scripts ask.
public static partial class ResLoader
{
    public static SpriteAtlas? GetAssetSpriteAtlas(string key) => GetAsset<SpriteAtlas>(key);
    public static Task<SpriteAtlas?> GetAssetSpriteAtlasAsync(string key) => LoadAssetAsync<SpriteAtlas>(key);

    public static Texture2D? LoadTexture2D(string key) => GetAsset<Texture2D>(key);
    public static Texture? LoadTexture(string? key) => string.IsNullOrEmpty(key) ? null : LoadAssetSync<Texture>(key);
    public static Texture? TryLoadTexture(string? key) => string.IsNullOrEmpty(key) ? null : TryGetAsset<Texture>(key);

    /// No task at all without a key.
    public static Task<Texture?>? LoadTextureAsync(string? key) => string.IsNullOrEmpty(key) ? null : LoadAssetAsync<Texture>(key);

    public static void LoadTextureAsync(string? key, Action<Texture?> onLoadFinished)
    {
        if (LoadTextureAsync(key) is { } load) TellAll(load, onLoadFinished);
    }

    public static Material? LoadMaterial(string key) => LoadAssetSync<Material>(key);
    public static Task<Material?> LoadMaterialAsync(string key) => LoadAssetAsync<Material>(key);

    /// A copy of one's own.
    public static Material? LoadMaterialInstance(string key) => GetAsset<Material>(key) is { } material ? Instantiate(material) : null;
    public static Material Instantiate(Material material) => new(material);

    public static AudioClip? LoadAudioClip(string key) => LoadAssetSync<AudioClip>(key);
    public static Task<AudioClip?> LoadAudioClipAsync(string key) => LoadAssetAsync<AudioClip>(key);
    public static AudioMixer? LoadAudioMixer(string key) => GetAsset<AudioMixer>(key);
    public static VideoClip? LoadVideoClip(string key) => LoadAssetSync<VideoClip>(key);
    public static Task<VideoClip?> LoadVideoClipAsync(string key) => LoadAssetAsync<VideoClip>(key);

    /// From a template that is built in.
    public static VideoPlayer? LoadVideoPlayer(string path, Transform? parent)
    {
        if (BuiltIn.Load<GameObject>(path) is not { } template) return null;
        var instance = Instantiate(template, parent, null);
        ComponentExtension.Reset(instance.transform);
        return instance.GetComponent<VideoPlayer>();
    }

    public static Font? LoadFont(string key) => LoadAssetSync<Font>(key);
    public static Task<Font?> LoadFontAsync(string key) => LoadAssetAsync<Font>(key);
    public static AnimatorOverride? LoadAnimatorOverrideController(string key) => GetAsset<AnimatorOverride>(key);
    public static AnimationClip? LoadAnimation(string key) => GetAsset<AnimationClip>(key);

    /// The script that is bound to the new object under that name, else its component.
    public static object? LoadInstance(string typeName, GameObject? template, Transform? parent) =>
        LoadInstance(template, parent, false, null) is { } instance ? ComponentExtension.GetAnyComponentToLua(instance, typeName) : null;
}
