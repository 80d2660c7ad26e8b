namespace Engine;

/// Follows something as a well damped spring would: fast at first, without ever swinging past it.
public static class Damping
{
    /// `time` is about how long it takes to get there; `speed` is kept from call to call.
    public static Vector3 Towards(Vector3 now, Vector3 target, ref Vector3 speed, float time, float delta)
    {
        if (delta <= 0) return now;
        // The exact way of a critically damped spring, so that frames of any length lead along the same curve.
        float omega = 2 / MathF.Max(time, 1e-4f), decay = MathF.Exp(-omega * delta);
        var way = now - target;
        var push = (speed + omega * way) * delta;
        speed = (speed - omega * push) * decay;
        return target + (way + push) * decay;
    }
}
