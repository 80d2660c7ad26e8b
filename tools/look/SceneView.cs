using Pack;

namespace Look;

/// A scene straight from content/, without packing or the game's start.
sealed class SceneView : View
{
    public SceneView(string scene, int width, int height, string? with, string? state) : base(new SdlWindow("look", width, height, "offscreen"))
    {
        Gather(with);
        bool hunts = LetSleep(scene);
        (Folders.Resources, Folders.Persistent) = (Folder, Path.Combine(Folder, ".data"));
        Classes.Add(typeof(Util).Assembly);
        Classes.Add(typeof(AllShadows).Assembly);
        Log.Echo = false;
        Log.Received += Tell;
        // The ground to walk on is baked when content is packed.
        foreach (string path in Directory.EnumerateFiles("content", "*.scene", SearchOption.AllDirectories))
            if (File.ReadAllText(path).Contains("NavGround", StringComparison.Ordinal)) BuiltIn.Add(Path.ChangeExtension(path, "navmesh"), "0 0 0, 0 0 1, 1 0 0");

        Scenes.Load(scene);
        Frame(0);
        if (hunts) GameObject.Instantiate(BuiltIn.Find<GameObject>("ZERER_MainCamera")!);
        // Panels wait for the game to show them.
        foreach (var panel in World.FindComponents<UIBasePanel>(includeInactive: true)) panel.gameObject.SetActive(true);
        if (state is null) return;
        foreach (var animator in World.FindComponents<Animator>())
        {
            animator.SetBool(state, true);
            animator.Play(state);
        }
    }

    /// Where the game would begin, it finds neither packages nor scripts here.
    static void Tell(LogEntry entry)
    {
        if (entry.Kind == LogKind.Exception || entry.Kind != LogKind.Log && !LevelStartor.CheckInstance()) Console.Error.WriteLine(entry.Message);
    }

    /// One folder over all that is drawn from: the content itself, what the recipes made, and what the caller brings.
    void Gather(string? with)
    {
        Link("content", "content");
        if (with is not null) Link("with", with);
        foreach (string made in Recipes.Make()) Link(Path.GetFileName(made), made);

        void Link(string name, string to) => Directory.CreateSymbolicLink(Path.Combine(Folder, name), Path.GetFullPath(to));
    }

    /// A hunt would want packages and scripts, and bring its camera. It does not begin here: a copy of the scene, found before the
    /// scene itself, lets it sleep. False for all other scenes.
    bool LetSleep(string scene)
    {
        const string Begins = "\nobject LevelStartor\n";
        string? file = Directory.EnumerateFiles("content", scene + ".scene", SearchOption.AllDirectories).FirstOrDefault();
        if (file is null || File.ReadAllText(file) is var text && !text.Contains("NavGround", StringComparison.Ordinal)) return false;
        string before = Directory.CreateDirectory(Path.Combine(Folder, "before")).FullName;
        File.WriteAllText(Path.Combine(before, scene + ".scene"), text.Replace(Begins, Begins.TrimEnd() + " active=false\n", StringComparison.Ordinal));
        return true;
    }

    /// Deletes links, never what they lead to.
    public override void Dispose()
    {
        Log.Received -= Tell;
        foreach (string link in Directory.EnumerateDirectories(Folder))
            if (new DirectoryInfo(link).LinkTarget is not null) Directory.Delete(link);
        base.Dispose();
    }
}
