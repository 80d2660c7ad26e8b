namespace Engine;

/// The 32 layers by name. Their numbers are in content and scripts.
public static class Layers
{
    public const int Default = 0, Ui = 5, Role = 8, TopUi = 30;

    static readonly string?[] names = new string?[32];

    static Layers()
    {
        names[Default] = "Default";
        names[Ui] = "UI";
        names[Role] = "Role";
        names[10] = "GameGun";
        names[11] = "GameFish";
        names[12] = "GameBoss";
        names[13] = "GameExtra";
        names[14] = "GameScene";
        names[15] = "Party3dScene";
        names[16] = "SceneTransfer";
        names[17] = "Widgets";
        names[TopUi] = "TopUI";
    }

    /// -1 for an unknown name.
    public static int Number(string name) => Array.IndexOf(names, name);
    public static string Name(int layer) => layer is >= 0 and < 32 ? names[layer] ?? "" : "";

    public static int Mask(params ReadOnlySpan<string> layers)
    {
        int mask = 0;
        foreach (string name in layers)
            if (Number(name) is >= 0 and var layer) mask |= 1 << layer;
        return mask;
    }
}
