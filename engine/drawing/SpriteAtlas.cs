namespace Engine;

/// Sprites by name. As text, a list below `sprites`: `- name=pike texture=heads rect=0,0,64,64 border=8,8,8,8`; without a rectangle one
/// shows the whole picture.
[Asset("spriteatlas")]
public sealed class SpriteAtlas : EngineObject, IAssetParts
{
    [Authored]
    public sealed class Entry
    {
        public string name = "";
        public Texture2D? texture;
        public Rect rect;
        public Vector4 border;
        public Vector2 pivot = new(.5f, .5f);
        public float pixelsPerUnit = 100;
        internal Sprite? Sprite;
    }

    public Entry[] sprites = [];

    public int Count => sprites.Length;

    HashSet<string>? missed;

    /// Null for a name that it doesn't hold, which the log tells once.
    public Sprite? GetSprite(string name)
    {
        var sprite = Find(name);
        if (sprite == null && (missed ??= []).Add(name)) Log.Warn($"the atlas {Name} has no sprite \"{name}\"");
        return sprite;
    }

    Sprite? Find(string name)
    {
        var entry = Array.Find(sprites, s => s.name == name);
        if (entry is null || entry.texture == null) return null;
        if (entry.Sprite != null) return entry.Sprite;
        return entry.Sprite = new(entry.texture!, entry.rect.width > 0 ? entry.rect : null, entry.border)
        { Name = name, pivot = entry.pivot, pixelsPerUnit = entry.pixelsPerUnit };
    }

    public EngineObject? Part(Type type, string name) => type == typeof(Sprite) ? Find(name) : null;
}
