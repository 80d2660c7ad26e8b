namespace Engine;

/// How a value travels from start to end. Scripts pass these numbers, so they are fixed.
public enum Ease
{
    Unset = 0, Linear = 1,
    InSine = 2, OutSine, InOutSine,
    InQuad = 5, OutQuad, InOutQuad,
    InCubic = 8, OutCubic, InOutCubic,
    InQuart = 11, OutQuart, InOutQuart,
    InQuint = 14, OutQuint, InOutQuint,
    InExpo = 17, OutExpo, InOutExpo,
    InCirc = 20, OutCirc, InOutCirc,
    InElastic = 23, OutElastic, InOutElastic,
    InBack = 26, OutBack, InOutBack,
    InBounce = 29, OutBounce, InOutBounce,
    Flash = 32, InFlash, OutFlash, InOutFlash,
}

public static class Easing
{
    /// What a tween uses that was given no easing.
    public const Ease Default = Ease.OutQuad;

    const float Overshoot = 1.70158f;
    const int Flashes = 4;

    /// The eased progress at time t, both 0 to 1. Back and elastic kinds leave that range on their way.
    public static float At(Ease ease, float t)
    {
        if (t <= 0) return 0;
        if (ease is >= Ease.Flash and <= Ease.InOutFlash) return Flash(ease, MathF.Min(t, 1));
        if (t >= 1) return 1;
        if (ease == Ease.Unset) ease = Default;
        if (ease is < Ease.InSine or > Ease.InOutBounce) return t;

        // The kinds from 2 on come in threes: in, out, in-out. Two of them follow from the first.
        var family = ((int)ease - 2) / 3;
        return (((int)ease - 2) % 3) switch
        {
            0 => In(family, t),
            1 => 1 - In(family, 1 - t),
            _ => t < 0.5f ? In(family, t * 2) / 2 : 1 - In(family, 2 - t * 2) / 2,
        };
    }

    static float In(int family, float t) => family switch
    {
        0 => 1 - MathF.Cos(t * MathF.PI / 2),
        1 => t * t,
        2 => t * t * t,
        3 => t * t * t * t,
        4 => t * t * t * t * t,
        5 => t <= 0 ? 0 : MathF.Pow(2, 10 * (t - 1)),
        6 => 1 - MathF.Sqrt(MathF.Max(0, 1 - t * t)),
        7 => t is <= 0 or >= 1 ? t : -MathF.Pow(2, 10 * (t - 1)) * MathF.Sin((t - 1.075f) * MathF.Tau / 0.3f),
        8 => t * t * ((Overshoot + 1) * t - Overshoot),
        _ => 1 - OutBounce(1 - t),
    };

    static float OutBounce(float t) => t switch
    {
        < 1 / 2.75f => 7.5625f * t * t,
        < 2 / 2.75f => 7.5625f * (t -= 1.5f / 2.75f) * t + 0.75f,
        < 2.5f / 2.75f => 7.5625f * (t -= 2.25f / 2.75f) * t + 0.9375f,
        _ => 7.5625f * (t -= 2.625f / 2.75f) * t + 0.984375f,
    };

    /// Goes to the end value and back several times and comes to rest at the start;
    /// the in and out kinds grow or fade on the way.
    static float Flash(Ease ease, float t)
    {
        var phase = t * Flashes % 2;
        var swing = t >= 1 ? 0 : phase <= 1 ? phase : 2 - phase;
        return ease switch
        {
            Ease.InFlash => swing * t,
            Ease.OutFlash => swing * (1 - t),
            Ease.InOutFlash => swing * (t < 0.5f ? t * 2 : 2 - t * 2),
            _ => swing,
        };
    }
}
