namespace Client;

/// How a shake feels: its strength over its time, and how fast it swings.
public readonly record struct ShakeShape(AnimationCurve Curve, float Duration, float Speed, float Magnitude, float DistanceForce, float RotationDamper);

/// One shake under way: a push to and fro along a line, and a wobble of noise. It lies over whatever else moves the shaken
/// thing, and leaves nothing behind.
public sealed class CurveShake
{
    readonly ShakeShape shape;
    readonly Transform shaken;
    readonly Vector3 direction;
    readonly float distanceDamper, randomStart = World.Current.Random.Range(-1000f, 1000f);
    float elapsed, time;
    Vector3 push, restPosition, leftPosition;
    Quaternion restRotation, leftRotation;

    /// `source`: the farther away it is, the less is felt.
    public CurveShake(ShakeShape shape, Transform shaken, Vector3 towards, Vector3 source)
    {
        (this.shape, this.shaken) = (shape, shaken);
        direction = towards.LengthSquared() > 0 ? Vector3.Normalize(towards) : default;
        distanceDamper = shape.DistanceForce > 0 ? 1 - Math.Clamp(Vector3.Distance(shaken.Position, source) / shape.DistanceForce, 0, 1) : 0;
        (restPosition, restRotation) = (leftPosition, leftRotation) = (shaken.LocalPosition, shaken.LocalRotation);
    }

    /// One frame. False when it is over.
    public bool Step(float seconds)
    {
        if (elapsed >= shape.Duration || shaken == null) return false;
        elapsed += seconds;
        float share = elapsed / shape.Duration, strength = shape.Curve.Evaluate(share) * distanceDamper;
        time += strength * seconds;
        float swing = MathF.Sin(time * shape.Speed) * strength * shape.Magnitude;
        push -= direction * (seconds * swing / 2);

        Rest();
        shaken.Position += push;
        shaken.EulerAngles += Wobble(randomStart + share * shape.Speed / 10) * (swing * shape.RotationDamper);
        (leftPosition, leftRotation) = (shaken.LocalPosition, shaken.LocalRotation);
        return elapsed < shape.Duration;
    }

    static Vector3 Wobble(float at) => new(
        Noise.Perlin(at + 1000, at + 1000) * 2 - 1 + .5f,
        Noise.Perlin(at, 0) * 2 - 1 + .3f,
        Noise.Perlin(0, at) * 2 - 1 + .3f);

    /// Back to where it would be without the shake.
    public void Rest()
    {
        if (shaken == null) return;
        if (shaken.LocalPosition != leftPosition) restPosition = shaken.LocalPosition;          // somebody else has moved it
        if (shaken.LocalRotation != leftRotation) restRotation = shaken.LocalRotation;
        (shaken.LocalPosition, shaken.LocalRotation) = (leftPosition, leftRotation) = (restPosition, restRotation);
    }
}
