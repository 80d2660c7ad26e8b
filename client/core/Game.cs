namespace Client;

/// From the display to the first scene.
public static class Game
{
    const string FirstScene = "ZERER_NewLogin", InstallerScene = "Installer", Renderer = "client";

    internal static Task Ahead { get; private set; } = Task.CompletedTask;

    /// Another thread gets to know the classes and reads the first scene while this one opens the window.
    [NotForScripts]
    public static void ReadAhead(bool installer = false) => Ahead = Task.Run(() =>
    {
        Classes.Add(typeof(Game).Assembly);
        BuiltIn.ReadAhead();
        BuiltIn.Load<RendererAsset>(Renderer);
        BuiltIn.Find<SceneAsset>(installer ? InstallerScene : FirstScene)?.BuildAhead();
    });

    [ResetStatics]
    internal static void Reset() => Ahead = Task.CompletedTask;

    /// The first scene is built into the application. It starts everything else; the next frame builds it.
    public static void Start() => Start(FirstScene);

    static void Start(string scene)
    {
        Ahead.GetAwaiter().GetResult();
        Log.Info($"{App.ProductName} {App.Build} on {System.Runtime.InteropServices.RuntimeInformation.RuntimeIdentifier}");
        Classes.Add(typeof(Game).Assembly);
        if (BuiltIn.Load<RendererAsset>(Renderer) is { } renderer) World.Current.Part<Drawing>().Renderer = renderer;
        Scenes.Load(scene);
    }

    /// Brings the game in a folder up to date and starts it there. Without a name it is the system's place for a user's programs.
    [NotForScripts]
    internal static void Install(string? folder)
    {
        folder = Path.GetFullPath(folder ?? InstalledFiles.UsualFolder(InstalledFiles.Present,
            Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData)));
        InstallerPage.Folder = Path.TrimEndingDirectorySeparator(folder) + Path.DirectorySeparatorChar;
        if ((Folders.Data + Path.DirectorySeparatorChar).StartsWith(InstallerPage.Folder, InstalledFiles.Names))
            throw new ArgumentException("安装程序不能更新自己所在的文件夹，请换一个文件夹");
        Start(InstallerScene);
    }
}
