namespace Client;

/// From the display to the first scene.
public static class Game
{
    public const string FirstScene = "ZERER_NewLogin";

    /// The first scene is built into the application. It starts everything else; the next frame builds it.
    public static void Start()
    {
        Log.Info($"{App.ProductName} {App.Build} on {System.Runtime.InteropServices.RuntimeInformation.RuntimeIdentifier}");
        Classes.Add(typeof(Game).Assembly);
        if (BuiltIn.Load<RendererAsset>("client") is { } renderer) World.Current.Part<Drawing>().Renderer = renderer;
        Scenes.Load(FirstScene);
    }
}
