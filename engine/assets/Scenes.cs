namespace Engine;

/// Scenes by name, from the packages that are open and from what is built in.
public static class Scenes
{
    /// The present scene ends with the next frame and this one takes its place. Nothing changes when there is none of
    /// that name or it can't be read.
    public static SceneLoad Load(string name)
    {
        var load = new SceneLoad(name);
        try
        {
            if ((World.Current.Part<OpenPackages>().Scene(name) ?? BuiltIn.Find<SceneAsset>(name)) is not { } scene) throw new FileNotFoundException("no open package has it");
            var roots = scene.Build();
            load.Change = World.Current.ChangeScene(name, () => GameObject.Wake(roots, World.Current.Scene));
        }
        catch (Exception e)
        {
            Log.Error($"The scene \"{name}\" can't be loaded: {e.Message}");
        }
        return load;
    }
}

/// A scene on its way; routines wait for it.
public sealed class SceneLoad(string name) : IWait
{
    internal SceneChange? Change;

    public string Name => name;
    public bool IsDone => Change is { IsDone: true };

    /// There was nothing to load, or another scene came first.
    public bool Failed => Change is null or { IsDropped: true };
    public float Progress => IsDone ? 1 : 0;
    public bool KeepWaiting => !IsDone && !Failed;
}
