using System.Collections.Concurrent;

namespace Engine;

/// Numbers for the names of shader values, the same for the whole run of the process.
public static class ShaderProperty
{
    static readonly ConcurrentDictionary<string, int> ids = new();
    static readonly List<string> names = [""];

    public static int Id(string name) => ids.TryGetValue(name, out var id) ? id : Add(name);

    public static string Name(int id)
    {
        lock (names) return names[id];
    }

    static int Add(string name)
    {
        lock (names)
        {
            if (ids.TryGetValue(name, out var id)) return id;
            names.Add(name);
            return ids[name] = names.Count - 1;
        }
    }
}
