using System.Text;

namespace Pack;

/// Bakes the walkable ground of scenes. A scene that has a `NavGround` names the mesh after itself; unless somebody
/// wrote that mesh by hand, it is made here from the scene's colliders on the layer GameScene.
static class Grounds
{
    static readonly byte[] placeholder = "0 0 0, 0 0 1, 1 0 0"u8.ToArray();

    public static void Bake(IDictionary<string, byte[]> files, List<string> problems)
    {
        var scenes = files.Where(f => f.Key.EndsWith(".scene", StringComparison.Ordinal) && Encoding.UTF8.GetString(f.Value).Contains("NavGround", StringComparison.Ordinal))
            .Select(f => (Scene: f.Key, Mesh: Path.ChangeExtension(f.Key, ".navmesh"))).Where(s => !files.ContainsKey(s.Mesh)).ToList();
        if (scenes.Count == 0) return;

        foreach (var (_, mesh) in scenes) files[mesh] = placeholder;            // for the scene to name while it is read
        var assets = new LooseAssets();
        foreach (var (path, bytes) in files) assets.Add(path, () => bytes);
        foreach (var (scene, mesh) in scenes)
        {
            try { files[mesh] = Encoding.UTF8.GetBytes(NavBaker.Bake((SceneAsset)assets.Read(scene).Asset)); }
            catch (ContentException) { }                                        // told when everything is checked
            catch (InvalidOperationException e) { problems.Add($"{scene}: {e.Message}"); }
        }
        assets.Unload();
    }
}
