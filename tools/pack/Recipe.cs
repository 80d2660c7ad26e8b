namespace Pack;

/// Makes files that nobody could write by hand: meshes, pictures, sounds. Every class in recipes/ that derives from it
/// runs when its code has changed, see <see cref="Recipes"/>. The same code must give the same bytes.
public abstract class Recipe
{
    /// Paths as they would stand in content/: "lobby/art/rock.mesh".
    public abstract IEnumerable<(string Path, byte[] Bytes)> Make();
}
