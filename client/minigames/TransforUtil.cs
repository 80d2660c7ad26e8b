/*
 * Finds a transform by name, depth first, and can remember the result under the root's id and the
 * name until ClearMap.
 */
namespace Client;

public static class TransforUtil
{
    static readonly Dictionary<string, Transform> maps = [];

    [ResetStatics]
    public static void ClearMap() => maps.Clear();

    public static void AddMap(string name, Transform tr, Transform target) => maps[$"{tr.Id}_{name}"] = target;

    /// The first object of that name below the root, each child before its brothers.
    public static Transform? GetBone(string name, Transform? tr, bool needSave)
    {
        if (tr == null) return null;
        // A remembered object may have been destroyed since, hence the null check; the search then
        // runs again and overwrites the entry. Misses are not remembered.
        if (needSave && maps.TryGetValue($"{tr.Id}_{name}", out var known) && known != null) return known;
        foreach (var child in tr.Children)
        {
            if ((child.Name == name ? child : GetBone(name, child, false)) is not { } found) continue;
            if (needSave) AddMap(name, tr, found);
            return found;
        }
        return null;
    }
}
