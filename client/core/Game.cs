namespace Client;

/// From the display to the first scene.
public static class Game
{
    const string FirstScene = "ZERER_NewLogin", InstallerScene = "Installer";

    /// The first scene is built into the application. It starts everything else; the next frame builds it.
    public static void Start() => Start(FirstScene);

    static void Start(string scene)
    {
        Log.Info($"{App.ProductName} {App.Build} on {System.Runtime.InteropServices.RuntimeInformation.RuntimeIdentifier}");
        Classes.Add(typeof(Game).Assembly);
        if (BuiltIn.Load<RendererAsset>("client") is { } renderer) World.Current.Part<Drawing>().Renderer = renderer;
        Scenes.Load(scene);
    }

    /// Brings the game in a folder up to date and starts it there. Without a name it is the system's place for a user's programs.
    [NotForScripts]
    internal static void Install(string? folder)
    {
        folder = Path.GetFullPath(folder ?? InstalledFiles.UsualFolder(InstalledFiles.Present,
            Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData)));
        InstallerPage.Folder = Path.TrimEndingDirectorySeparator(folder) + Path.DirectorySeparatorChar;
        if ((Folders.Data + Path.DirectorySeparatorChar).StartsWith(InstallerPage.Folder, StringComparison.Ordinal))
            throw new ArgumentException("安装程序不能更新自己所在的文件夹，请换一个文件夹");
        Start(InstallerScene);
    }
}
