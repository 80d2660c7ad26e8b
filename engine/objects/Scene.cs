namespace Engine;

/// A set of root objects that live and die together.
public sealed class Scene
{
    internal readonly List<GameObject> Roots = [];

    internal Scene(World world, string name) => (World, Name) = (world, name);

    public World World { get; }
    public string Name { get; }

    /// True from the first callback of its end; nothing should be made on demand then.
    public bool IsDying { get; private set; }
    public bool IsGone { get; private set; }

    public IReadOnlyList<GameObject> RootObjects => Roots;

    /// Youngest root first, with whatever the last callbacks create.
    internal void Die()
    {
        IsDying = true;
        for (int left = 100_000; Roots.Count > 0; left--)
        {
            if (left == 0)
            {
                Log.Error($"Scene \"{Name}\" creates objects faster than it ends; {Roots.Count} are left behind");
                break;
            }
            Roots[^1].Die();
        }
        IsGone = true;
    }
}
