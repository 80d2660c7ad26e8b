using System.Collections;
using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;

namespace Engine;

/// Sets authored members from indented text. Collects what is wrong and goes on, so that one run tells all of it.
[NotForScripts]
public sealed class FieldReader(IAssets? assets)
{
    readonly List<string> problems = [];

    /// Finds what "@name" means; set while a tree is read.
    internal Func<string, GameObject?>? InFile;

    public void ThrowProblems()
    {
        if (problems.Count > 0) throw new ContentException(problems);
    }

    public void Report(Outline line, string what) => problems.Add(line.Problem(what));

    public void Fill(object target, IEnumerable<Outline> lines)
    {
        foreach (var line in lines) Set(target, line);
    }

    /// `name`: the member meant, where the line calls it otherwise.
    internal void Set(object target, Outline line, string? name = null)
    {
        if (Member(target.GetType(), name ?? line.Head) is not { } member)
        {
            string known = string.Join(", ", AuthoredMember.Of(target.GetType()).Select(m => m.Name));
            Report(line, $"{target.GetType().Name} has no field \"{line.Head}\"; it has {known}");
            return;
        }
        try
        {
            if (Value(member.Type, line) is { } value) member.Set(target, value);
            else if (line.Text == "none") member.Set(target, null);
        }
        catch (Exception e) when (e is FormatException or ArgumentException or OverflowException or MissingMethodException)
        {
            Report(line, $"{line.Head}: {e.Message}");
        }
    }

    /// Exact first; content may also write the engine's names with a small first letter.
    static AuthoredMember? Member(Type type, string name)
    {
        var members = AuthoredMember.Of(type);
        return Array.Find(members, m => m.Name == name) ?? Array.Find(members, m => m.Name.Equals(name, StringComparison.OrdinalIgnoreCase));
    }

    // ---- one value, from its text or from the lines below it

    object? Value(Type type, Outline line)
    {
        if (AuthoredMember.ItemType(type) is { } item) return Items(type, item, line);
        if (AuthoredMember.IsAuthoredClass(type) || line.Lines.Count > 0) return Record(type, line);
        return Plain(type, line.Text, line);
    }

    object Items(Type type, Type item, Outline line)
    {
        var values = new List<object?>();
        if (line.Lines.Count > 0)
        {
            foreach (var below in line.Lines)
                if (below.IsItem) values.Add(Value(item, below));
                else Report(below, $"{line.Head} is a list: begin its items with \"- \"");
        }
        else if (line.Text != "none")
            foreach (string part in Outline.Split(line.Text)) values.Add(Plain(item, part, line));

        var list = type.IsArray ? Array.CreateInstance(item, values.Count) : (IList)Activator.CreateInstance(type)!;
        for (int i = 0; i < values.Count; i++)
        {
            object? value = values[i] ?? (item.IsValueType ? Activator.CreateInstance(item) : null);
            if (type.IsArray) list[i] = value;
            else list.Add(value);
        }
        return list;
    }

    /// `key=value` pairs on the line, fields on the lines below. "Name key=value" makes a derived class of that name.
    object? Record(Type type, Outline line)
    {
        if (line is { Text: "none", Lines.Count: 0 }) return null;
        if (type.IsValueType && line.Text != "" && !line.Text.Contains('=')) return Plain(type, line.Text, line);
        var (name, fields) = line.Words();
        if (name is not null)
        {
            type = Derived(type, name) ?? throw new FormatException($"\"{name}\" is no {type.Name}");
        }
        object record = Activator.CreateInstance(type)!;
        // What holds nothing but a list is written like one: the calls of a button's click.
        if (line.Lines.Count > 0 && line.Lines[0].IsItem && AuthoredMember.Of(type) is [var only] && AuthoredMember.ItemType(only.Type) is { } item)
        {
            only.Set(record, Items(only.Type, item, line));
            return record;
        }
        Fill(record, fields);
        Fill(record, line.Lines);
        return record;
    }

    /// Most stand beside their base class. To look through all classes takes a while.
    static Type? Derived(Type type, string name)
    {
        bool Fits(Type t) => t.Name == name && type.IsAssignableFrom(t) && !t.IsAbstract;
        // Behind any other sign the runtime would read more than a name.
        var beside = name.All(static c => char.IsAsciiLetterOrDigit(c) || c == '_') ? type.Assembly.GetType($"{type.Namespace}.{name}") : null;
        return beside is not null && Fits(beside) ? beside : Classes.All.Concat(type.Assembly.GetTypes()).FirstOrDefault(Fits);
    }

    object? Plain(Type type, string text, Outline line)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(string))
            return text.StartsWith('"') && (text.Length == 1 || text[^1] != '"') ? throw new FormatException($"the quote in {text} has no end") : Outline.Unquote(text);
        if (type == typeof(object)) return Any(text, line);
        if (typeof(EngineObject).IsAssignableFrom(type)) return Reference(type, text, line);
        if (type == typeof(bool)) return text switch { "true" => true, "false" => false, _ => throw new FormatException($"\"{text}\" is neither true nor false") };
        if (type.IsEnum) return EnumValue(type, text);
        if (type == typeof(Color) && !char.IsAsciiDigit(text.FirstOrDefault()) || text.StartsWith('#')) return ColorValue(text);
        if (type.IsPrimitive) return Number(type, text, line);
        return Numbers(type, text);
    }

    static object EnumValue(Type type, string text) =>
        Enum.TryParse(type, text.Replace('|', ','), ignoreCase: true, out object? value) ? value!
            : throw new FormatException($"\"{text}\" is none of {string.Join(", ", Enum.GetNames(type))}");

    static object ColorValue(string text) => text switch
    {
        "white" => Color.White,
        "black" => Color.Black,
        "clear" => Color.Clear,
        _ => text.StartsWith('#') && Color.TryParse(text, out var color) ? color : throw new FormatException($"\"{text}\" is no colour; write #rrggbb or #rrggbbaa"),
    };

    static object Number(Type type, string text, Outline line)
    {
        if (type == typeof(int) && text.Length > 0 && !char.IsAsciiDigit(text[^1]))
        {
            // Layers are known by name: one where a number is wanted, several where a mask is.
            string[] names = [.. Outline.Split(text)];
            if (text == "everything") return -1;
            if (text == "nothing") return 0;
            if (Array.TrueForAll(names, n => Layers.Number(n) >= 0))
                return line.Head.Contains("mask", StringComparison.OrdinalIgnoreCase) || names.Length > 1 ? Layers.Mask(names) : Layers.Number(names[0]);
        }
        try
        {
            return Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
        }
        catch (FormatException)
        {
            throw new FormatException($"\"{text}\" is no number");
        }
    }

    // ---- structs made of numbers

    static object Numbers(Type type, string text)
    {
        string[] words = text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
        var numbers = new float[words.Length];
        for (int i = 0; i < words.Length; i++)
            if (!float.TryParse(words[i], CultureInfo.InvariantCulture, out numbers[i])) throw new FormatException($"\"{words[i]}\" is no number");
        if (type == typeof(Quaternion) && numbers.Length == 3) return Rotations.Euler(numbers[0], numbers[1], numbers[2]);
        if (numbers.Length == 1 && (type == typeof(Vector2) || type == typeof(Vector3))) numbers = [numbers[0], numbers[0], numbers[0]];
        int used = 0;
        object value = Take(type, numbers, ref used) ?? throw new FormatException($"\"{text}\" is no {type.Name}");
        bool repeated = words.Length == 1;
        return used == numbers.Length || repeated ? value : throw new FormatException($"\"{text}\" has {numbers.Length - used} numbers too many for a {type.Name}");
    }

    static readonly ConcurrentDictionary<Type, ConstructorInfo[]> constructors = [];

    /// Through the constructor that takes the most numbers of those that are there.
    static object? Take(Type type, float[] numbers, ref int used)
    {
        if (type.IsPrimitive) return used < numbers.Length ? Convert.ChangeType(numbers[used++], type, CultureInfo.InvariantCulture) : null;
        if (!type.IsValueType) return null;
        foreach (var constructor in constructors.GetOrAdd(type, static t => [.. t.GetConstructors().OrderByDescending(c => c.GetParameters().Length)]))
        {
            int start = used;
            var parameters = constructor.GetParameters();
            var arguments = new object?[parameters.Length];
            int i = 0;
            for (; i < parameters.Length; i++)
            {
                var wanted = parameters[i].ParameterType;
                if (!wanted.IsValueType || wanted == type) break;
                arguments[i] = Take(wanted, numbers, ref used) ?? (parameters[i].HasDefaultValue ? parameters[i].DefaultValue : null);
                if (arguments[i] is null) break;
            }
            if (i == parameters.Length && i > 0) return constructor.Invoke(arguments);
            used = start;
        }
        return null;
    }

    // ---- references

    /// "@" names something in this file ("@" alone is the object itself, "@Bar:Image" one component of it); all else is another asset.
    object? Reference(Type type, string text, Outline line)
    {
        if (text is "none" or "") return null;
        if (!text.StartsWith('@'))
        {
            if (assets is null) return null;
            if (assets.Find(type, Outline.Unquote(text)) is { } asset) return asset;
            Report(line, $"{line.Head}: there is no {type.Name} \"{text}\"");
            return null;
        }
        int colon = text.IndexOf(':');
        string path = colon < 0 ? text[1..] : text[1..colon];
        if (InFile is null) throw new FormatException("\"@\" works in templates and scenes only");
        var target = InFile(path);
        if (target == null) throw new FormatException(path == "" ? "no object here" : $"no object \"{path}\" in this file, or more than one: write more of its path");
        object? found = colon >= 0 ? target.GetComponent(text[(colon + 1)..])
            : type.IsAssignableFrom(typeof(GameObject)) ? target
            : target.GetComponent(type);
        return found is not null && type.IsInstanceOfType(found) ? found : throw new FormatException($"\"{path}\" has no {(colon < 0 ? type.Name : text[(colon + 1)..])}");
    }

    /// A field of any type takes what the text looks like.
    object? Any(string text, Outline line)
    {
        if (text is "none" or "") return null;
        if (text.StartsWith('@')) return Reference(typeof(EngineObject), text, line);
        if (text.StartsWith('#')) return ColorValue(text);
        if (text is "true" or "false") return text == "true";
        if (int.TryParse(text, CultureInfo.InvariantCulture, out int whole)) return whole;
        if (float.TryParse(text, CultureInfo.InvariantCulture, out float number)) return number;
        return Outline.Unquote(text);
    }
}
