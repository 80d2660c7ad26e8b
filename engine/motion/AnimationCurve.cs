namespace Engine;

/// One point of a curve. The tangents are slopes: value per time, before and after the key.
public struct Keyframe(float time, float value, float inTangent = 0, float outTangent = 0)
{
    public float time = time, value = value, inTangent = inTangent, outTangent = outTangent;
}

/// A value over time through keys with tangents. Before the first and after the last key it stands still.
[Authored]
public sealed class AnimationCurve
{
    public Keyframe[] keys;

    public AnimationCurve() : this([]) { }
    public AnimationCurve(params Keyframe[] keys)
    {
        this.keys = keys;
        Array.Sort(this.keys, (a, b) => a.time.CompareTo(b.time));
    }

    public static AnimationCurve Constant(float value) => new(new Keyframe(0, value));

    public static AnimationCurve Linear(float time0, float value0, float time1, float value1)
    {
        var slope = time1 > time0 ? (value1 - value0) / (time1 - time0) : 0;
        return new(new Keyframe(time0, value0, slope, slope), new Keyframe(time1, value1, slope, slope));
    }

    /// Level at both ends.
    public static AnimationCurve EaseInOut(float time0, float value0, float time1, float value1) =>
        new(new Keyframe(time0, value0), new Keyframe(time1, value1));

    public float Length => keys.Length == 0 ? 0 : keys[^1].time;

    public float Evaluate(float time)
    {
        if (keys.Length == 0) return 0;
        if (time <= keys[0].time) return keys[0].value;
        if (time >= keys[^1].time) return keys[^1].value;

        int low = 0, high = keys.Length - 1;
        while (high - low > 1)
        {
            var middle = (low + high) / 2;
            if (keys[middle].time <= time) low = middle; else high = middle;
        }
        return Between(keys[low], keys[high], time);
    }

    static float Between(in Keyframe a, in Keyframe b, float time)
    {
        // An endless slope marks a step: the value holds until the next key.
        if (float.IsInfinity(a.outTangent) || float.IsInfinity(b.inTangent)) return a.value;
        var span = b.time - a.time;
        var t = (time - a.time) / span;
        float t2 = t * t, t3 = t2 * t;
        return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * span * a.outTangent
             + (3 * t2 - 2 * t3) * b.value + (t3 - t2) * span * b.inTangent;
    }
}
