/*
 * Loads each prefab of the mini-game and reports the fields of its components that stay empty
 * though their type says they may not. The real game is started as far as the login panel, so that
 * ResLoader can deliver the templates; panels then bind their widgets, and reflection reads the
 * fields. All gaps are gathered and compared as one text, so a failure lists them together.
 */
using System.Reflection;

namespace Tests;

/// Whoever changes a template of the mini-game hears here what its classes will miss.
public class CascadeContentTests
{
    [Fact]
    public void Every_template_has_what_the_fields_of_its_classes_ask_for()
    {
        using var game = new RealGame();
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        var shelf = new GameObject("shelf");
        shelf.SetActive(false);                                 // nothing on it begins to play
        var missing = new List<string>();
        int seen = 0;
        foreach (string file in Directory.GetFiles(Path.Combine(RealGame.Root(), "content/cascade"), "*.prefab", SearchOption.AllDirectories))
        {
            string name = Path.GetFileNameWithoutExtension(file);
            var go = ResLoader.LoadPrefabInstance(name + "_prefab", shelf.transform, false)!;
            foreach (var part in go.GetComponentsInChildren<Component>(true).Where(c => c.GetType().Assembly == typeof(Game).Assembly))
            {
                // Panels fill fields by widget name, so this has to come before the fields are
                // read.
                if (part is BasePanelU5 panel) panel.Bind();
                foreach (var field in part.GetType().GetFields(BindingFlags.Public | BindingFlags.Instance).Where(IsNeeded))
                {
                    seen++;
                    // A null fails the type pattern; the second test catches a reference that is
                    // there but compares equal to null.
                    if (field.GetValue(part) is not EngineObject known || known == null) missing.Add($"{name}: {part.GetType().Name} finds no {field.FieldType.Name} {field.Name}");
                }
            }
        }
        Assert.Equal("", string.Join("\n", missing));
        // Without this, an empty folder or a filter that lets nothing through would pass.
        Assert.True(seen > 50, $"only {seen} fields were looked at");
        Assert.Equal("", game.Errors);
    }

    static readonly NullabilityInfoContext nulls = new();

    /// <summary>
    /// A field declared nullable, or marked NotAuthored, may be empty; any other reference to an
    /// engine object must be filled.
    /// </summary>
    static bool IsNeeded(FieldInfo field) => typeof(EngineObject).IsAssignableFrom(field.FieldType)
        && field.GetCustomAttribute<NotAuthoredAttribute>() is null && nulls.Create(field).ReadState == NullabilityState.NotNull;
}
