namespace Client;

/// Lets shaders read the depth behind them in its camera's picture.
public sealed class CameraDepthCreate : Component
{
    public override void OnEnable() => Set(true);
    public override void OnDisable() => Set(false);

    void Set(bool on)
    {
        if (GetComponent<Camera>() is { } camera) camera.depthTexture = on;
    }
}

/// Tells shaders where its object is: grass bends, water parts.
public sealed class CharacterPos : Component
{
    public override void OnFrame() => Shader.SetGlobal("_CharacterPos", new Vector4(transform.Position, 0));
}

/// The wind in grass and leaves.
public sealed class WindController : Component
{
    public float grassWiggle, WindTurbulence, WindStrenght, WindSpeed;
    public Vector4 WindDirection;

    public override void OnFrame()
    {
        Shader.SetGlobal("GrassWiggleFloat", grassWiggle);
        Shader.SetGlobal("WindSpeedFloat", WindSpeed);
        Shader.SetGlobal("WindTurbulenceFloat", WindTurbulence);
        Shader.SetGlobal("WindStrenghtFloat", WindStrenght);
        Shader.SetGlobal("WindDirection", WindDirection);
    }
}
