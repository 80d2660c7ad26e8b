namespace Engine;

/// The client's one random generator. The same seed gives the same draws on every machine.
public sealed class RandomSource
{
    ulong state;

    public RandomSource() : this(Environment.TickCount) { }
    public RandomSource(int seed) => Seed(seed);

    public void Seed(int seed) => state = (uint)seed;

    /// From 0 to 1, both included.
    public float Value => (Next() >> 40) / (float)0xFFFFFF;

    /// From min up to, not including, max.
    public int Range(int min, int max)
    {
        if (max == min) return min;
        if (max < min) (min, max) = (max + 1, min + 1);       // counts down from min, which stays included
        var span = (ulong)((long)max - min);
        return (int)(min + (long)Math.BigMul(Next(), span, out _));
    }

    /// From min to max, both included.
    public float Range(float min, float max) => min + (max - min) * Value;

    /// Evenly spread over the ball of radius 1.
    public Vector3 InsideUnitSphere
    {
        get
        {
            while (true)
            {
                var point = new Vector3(Range(-1f, 1f), Range(-1f, 1f), Range(-1f, 1f));
                if (point.LengthSquared() <= 1) return point;
            }
        }
    }

    /// A counter, well stirred (SplitMix64).
    ulong Next()
    {
        var z = state += 0x9E3779B97F4A7C15;
        z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
        z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
        return z ^ (z >> 31);
    }
}
