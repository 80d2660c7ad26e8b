namespace Engine;

/// Values for shaders by name: numbers, vectors, colours, matrices and textures.
public class ShaderValues
{
    int[] ids = [];
    Matrix4x4[] values = [];
    Texture?[] textures = [];
    int count;

    /// Rises with every change.
    internal int Version { get; private set; }

    public void SetFloat(string name, float value) => Set(ShaderProperty.Id(name), new Vector4(value, 0, 0, 0));
    public void SetInt(string name, int value) => SetFloat(name, value);
    public void SetColor(string name, Color value) => Set(ShaderProperty.Id(name), value);
    public void SetVector(string name, Vector4 value) => Set(ShaderProperty.Id(name), value);
    public void SetMatrix(string name, in Matrix4x4 value) => Set(ShaderProperty.Id(name), value);
    public void SetTexture(string name, Texture? value) => Set(ShaderProperty.Id(name), value);

    public float GetFloat(string name) => GetVector(name).X;
    public int GetInt(string name) => (int)GetVector(name).X;
    public Color GetColor(string name) => GetVector(name);
    public Vector4 GetVector(string name) => Vector(ShaderProperty.Id(name));
    public Texture? GetTexture(string name) => Texture(ShaderProperty.Id(name)).Live;

    public void Set(int id, Vector4 v) => Slot(id) = new Matrix4x4 { M11 = v.X, M12 = v.Y, M13 = v.Z, M14 = v.W };
    public void Set(int id, in Matrix4x4 value) => Slot(id) = value;

    public void Set(int id, Texture? texture)
    {
        Slot(id);
        textures[Find(id)] = texture;
    }

    public bool Has(int id) => Find(id) >= 0;

    public void Clear()
    {
        Array.Clear(textures);
        count = 0;
        Version++;
    }

    public void CopyFrom(ShaderValues other)
    {
        Clear();
        count = other.count;
        if (ids.Length < count) Grow(count);
        other.ids.AsSpan(0, count).CopyTo(ids);
        other.values.AsSpan(0, count).CopyTo(values);
        other.textures.AsSpan(0, count).CopyTo(textures);
    }

    internal int Find(int id) => ids.AsSpan(0, count).IndexOf(id);
    internal ref readonly Matrix4x4 ValueAt(int index) => ref values[index];
    internal Texture? TextureAt(int index) => textures[index];

    internal virtual Vector4 Vector(int id) => Find(id) is >= 0 and var i ? First(values[i]) : default;
    internal virtual Texture? Texture(int id) => Find(id) is >= 0 and var i ? textures[i] : null;

    internal static Vector4 First(in Matrix4x4 m) => new(m.M11, m.M12, m.M13, m.M14);

    ref Matrix4x4 Slot(int id)
    {
        Version++;
        var i = Find(id);
        if (i >= 0) return ref values[i];
        if (count == ids.Length) Grow(Math.Max(4, count * 2));
        ids[count] = id;
        textures[count] = null;
        return ref values[count++];
    }

    void Grow(int size)
    {
        Array.Resize(ref ids, size);
        Array.Resize(ref values, size);
        Array.Resize(ref textures, size);
    }
}

/// Values that one renderer puts over those of its materials. A renderer keeps a copy of what it is given.
public sealed class PropertyBlock : ShaderValues;
