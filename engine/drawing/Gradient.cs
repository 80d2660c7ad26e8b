namespace Engine;

public struct ColorKey(float time, Color color)
{
    public float time = time;
    public Color color = color;
}

/// A colour over a way from 0 to 1, through keys in order of their time.
[Authored]
public sealed class Gradient
{
    public ColorKey[] keys = [];

    public Gradient() { }
    public Gradient(params ColorKey[] keys) => this.keys = keys;
    public Gradient(Color start, Color end) => keys = [new(0, start), new(1, end)];

    public Color Evaluate(float t)
    {
        if (keys.Length == 0) return Color.White;
        if (t <= keys[0].time) return keys[0].color;
        for (var i = 1; i < keys.Length; i++)
            if (t < keys[i].time)
                return Color.Lerp(keys[i - 1].color, keys[i].color, (t - keys[i - 1].time) / (keys[i].time - keys[i - 1].time));
        return keys[^1].color;
    }
}
