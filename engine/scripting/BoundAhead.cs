using System.Reflection;
using System.Text;

namespace Engine;

/// Binds what scripts name before they call it. At its first call each member takes a quarter of a millisecond, and a hunter's
/// first catch calls twenty.
[NotForScripts]
public static class BoundAhead
{
    /// More classes than these share a name like `Count`, and nobody knows which of them a script means.
    const int FewClasses = 3;

    public static void Bind(IEnumerable<byte[]> scripts)
    {
        var names = new HashSet<string>();
        foreach (var script in scripts) names.UnionWith(Words(Encoding.UTF8.GetString(script)));
        foreach (var same in ScriptClass.All().SelectMany(type => Named(type, names)).GroupBy(member => member.Name))
            if (same.Count() <= FewClasses)
                foreach (var (name, type, ofClass) in same) ScriptMembers.Find(type, name, ofClass);
        ScriptMembers.Bind();
    }

    static IEnumerable<string> Words(string text)
    {
        for (int at = 0, end; at < text.Length; at = end + 1)
        {
            for (end = at; end < text.Length && (char.IsAsciiLetterOrDigit(text[end]) || text[end] == '_'); end++) { }
            if (end > at) yield return text[at..end];
        }
    }

    /// Methods of one name count once.
    static IEnumerable<(string Name, Type Type, bool OfClass)> Named(Type type, HashSet<string> names) =>
        type.GetMembers(BindingFlags.Public | BindingFlags.Instance | BindingFlags.Static | BindingFlags.DeclaredOnly)
            .Where(member => member is not Type && names.Contains(member.Name))
            .Select(member => (member.Name, type, IsOfClass(member))).Distinct();

    static bool IsOfClass(MemberInfo member) => member switch
    {
        FieldInfo field => field.IsStatic,
        PropertyInfo property => property.GetAccessors() is [{ IsStatic: true }, ..],
        MethodBase method => method.IsStatic,
        _ => false,
    };
}
