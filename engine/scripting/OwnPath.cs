namespace Engine;

/// On a path or address: a script may only name what lies in the application's own folders, or on the web.
[AttributeUsage(AttributeTargets.Parameter)]
public class OwnPathAttribute : Attribute;

/// On a path that is written or deleted: a script may only name what lies in the user's own folder.
public sealed class UserPathAttribute : OwnPathAttribute;

static class OwnPaths
{
    /// The path itself; an error for any other.
    public static string? Check(string? path)
    {
        if (string.IsNullOrEmpty(path)) return path;
        // With ".." an address means one place to who requests it, and another to who opens it as a file.
        bool isPlain = !path.Contains("://", StringComparison.Ordinal) || !path.Split('/', '\\').Contains("..");
        if (isPlain && (OwnFiles.IsWeb(path) || OwnFiles.Find(path) is not null)) return path;
        throw new ScriptUseException($"'{path}' lies outside of the game's own folders");
    }

    public static string? CheckUser(string? path)
    {
        if (string.IsNullOrEmpty(path)) return path;
        try { _ = OwnFiles.UserPath(path); }
        catch (UnauthorizedAccessException e) { throw new ScriptUseException(e.Message); }
        return path;
    }

    public static IEnumerable<string>? CheckAll(IEnumerable<string>? paths)
    {
        foreach (var path in paths ?? []) Check(path);
        return paths;
    }

    /// For methods that content and scripts call by their name: they get no further than a script that calls them itself.
    public static void CheckArguments(System.Reflection.MethodBase method, object?[] arguments)
    {
        foreach (var p in method.GetParameters())
            if (arguments[p.Position] is string path && p.IsDefined(typeof(OwnPathAttribute), false))
                _ = p.IsDefined(typeof(UserPathAttribute), false) ? CheckUser(path) : Check(path);
    }
}
