namespace Engine;

public enum ShadowKind { None, Hard, Soft }

/// The sun: shines along its object's +z on everything. The first active one counts.
public sealed class Light : Component
{
    public Color color = new(1, .92f, .78f);
    public float intensity = .9f;
    public ShadowKind shadows = ShadowKind.Soft;
    /// 0 to 1.
    public float shadowStrength = .85f;

    public override void OnEnable() => World.Current.Part<Drawing>().Lights.Add(this);
    public override void OnDisable() => World.Current.Part<Drawing>().Lights.Remove(this);
}

/// The air of a scene: light from the sky and the ground, fog, the sky itself. The first active one counts.
public sealed class Atmosphere : Component
{
    public Color ambientSky = new(.33f, .42f, .55f), ambientGround = new(.15f, .17f, .26f);
    /// Along the edges of figures, so that they stand out from what is behind them.
    public Color rim = new(.45f, .55f, .58f);
    public bool fog = true;
    public Color fogColor = new(.62f, .78f, .84f);
    public float fogStart = 30, fogEnd = 120;
    /// None is the plain sky of the three colours below.
    public Material? sky;
    public Color skyTop = new(.2f, .48f, .68f), skyHorizon = new(.72f, .84f, .86f), skyGround = new(.62f, .78f, .84f);

    public override void OnEnable() => World.Current.Part<Drawing>().Airs.Add(this);
    public override void OnDisable() => World.Current.Part<Drawing>().Airs.Remove(this);
}
