using System.Globalization;

namespace Engine;

/// Movement as data: how properties below an object change over time.
///
///     length = 1
///     loop = true
///     tracks
///       - path=Body property=LocalPosition keys="0: 0 0 0; 0.5: 0 0.2 0; 1: 0 0 0"
///       - path=Body/Glow property=active keys="0: 0; 0.9: 1" shape=Step
///       - property=CanvasGroup.alpha keys="0: 0; 1: 1"
[Asset("anim")]
public sealed class AnimationClip : EngineObject
{
    /// 0: up to the last key.
    public float length;
    public bool loop;
    public List<ClipTrack> tracks = [];
    float? lastKey;

    public AnimationClip() { }
    public AnimationClip(string name, float length, bool loop = false, params List<ClipTrack> tracks) =>
        (Name, this.length, this.loop, this.tracks) = (name, length, loop, tracks);

    /// Reads the keys, too: who packs content hears of a wrong one, not who plays.
    public static AnimationClip Read(AssetData data)
    {
        var clip = new AnimationClip();
        data.Fill(clip);
        try { _ = clip.tracks.Sum(track => track.Length); }
        catch (FormatException e) { throw new ContentException([$"{data.File}: {e.Message}"]); }
        return clip;
    }

    public float Length => length > 0 ? length : lastKey ??= tracks.Count > 0 ? tracks.Max(t => t.Length) : 0;
}

public enum TrackShape { Smooth, Linear, Step }

/// One property's way: at each time as many numbers as the property has. Rotations are Euler angles in degrees.
[Authored]
public sealed class ClipTrack
{
    /// Slash path below the animated object; empty for itself.
    public string path = "";

    /// `active`, `LocalPosition`, `LocalRotation`, `LocalScale`, or `Component.member`, with `.x` or `.a` for one number of it.
    public string property = "";
    public string keys = "";
    public TrackShape shape;

    float[]? times;
    Vector4[] values = [];

    public ClipTrack() { }
    public ClipTrack(string path, string property, string keys, TrackShape shape = TrackShape.Smooth) =>
        (this.path, this.property, this.keys, this.shape) = (path, property, keys, shape);

    public float Length => Times[^1];

    float[] Times => times ?? Parse();

    float[] Parse()
    {
        var parts = keys.Split(';', StringSplitOptions.RemoveEmptyEntries);
        if (parts.Length == 0) throw new FormatException($"The track of \"{property}\" has no keys");
        values = new Vector4[parts.Length];
        var read = new float[parts.Length];
        for (var i = 0; i < parts.Length; i++)
        {
            var words = parts[i].Split([' ', ':', ','], StringSplitOptions.RemoveEmptyEntries);
            if (words.Length is < 2 or > 5 || !float.TryParse(words[0], CultureInfo.InvariantCulture, out read[i])) throw NoKey(parts[i]);
            for (var n = 1; n < words.Length; n++)
                values[i][n - 1] = float.TryParse(words[n], CultureInfo.InvariantCulture, out var number) ? number : throw NoKey(parts[i]);
            if (i > 0 && read[i] <= read[i - 1]) throw new FormatException($"The key \"{parts[i].Trim()}\" of \"{property}\" is not later than the one before");
        }
        return times = read;

        static FormatException NoKey(string text) => new($"\"{text.Trim()}\" is no key: write \"time: numbers\"");
    }

    public Vector4 At(float time)
    {
        var t = Times;
        var last = t.Length - 1;
        if (time <= t[0]) return values[0];
        if (time >= t[last]) return values[last];
        var i = Array.BinarySearch(t, time);
        if (i < 0) i = ~i - 1;
        if (shape == TrackShape.Step) return values[i];
        var span = t[i + 1] - t[i];
        var s = (time - t[i]) / span;
        if (shape == TrackShape.Linear) return Vector4.Lerp(values[i], values[i + 1], s);

        // Each key's slope is that between its neighbours; the ends are level.
        var a = Slope(i) * span;
        var b = Slope(i + 1) * span;
        float s2 = s * s, s3 = s2 * s;
        return (2 * s3 - 3 * s2 + 1) * values[i] + (s3 - 2 * s2 + s) * a + (3 * s2 - 2 * s3) * values[i + 1] + (s3 - s2) * b;
    }

    Vector4 Slope(int i) => i == 0 || i == times!.Length - 1 ? default : (values[i + 1] - values[i - 1]) / (times[i + 1] - times[i - 1]);
}
