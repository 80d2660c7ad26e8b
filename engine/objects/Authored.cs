using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// On a class: its public fields are copied with the component that holds it. On a property: it is part of what content
/// sets and copies carry, like a public field. On a field that takes any object: so is this one.
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct | AttributeTargets.Property | AttributeTargets.Field)]
public sealed class AuthoredAttribute : Attribute;

/// On a public field of a component that is state and not content.
[AttributeUsage(AttributeTargets.Field)]
public sealed class NotAuthoredAttribute : Attribute;

/// One thing that content sets on a component or an authored class.
[NotForScripts]
public sealed class AuthoredMember
{
    static readonly ConcurrentDictionary<Type, AuthoredMember[]> known = [];

    readonly MemberInfo member;

    AuthoredMember(MemberInfo member, Type type) => (this.member, Type) = (member, type);

    public string Name => member.Name;
    public Type Type { get; }
    internal MemberInfo Member => member;

    /// Each is set some times when a template is read: that isn't worth a compiled method. A struct is changed inside its box.
    public void Set(object owner, object? value)
    {
        if (member is FieldInfo field) field.SetValue(owner, value);
        else ((PropertyInfo)member).SetValue(owner, value, BindingFlags.DoNotWrapExceptions, null, null, null);
    }

    /// In the order they are declared, base class first.
    public static AuthoredMember[] Of(Type type) => known.GetOrAdd(type, Find);

    static AuthoredMember[] Find(Type type)
    {
        var found = new List<AuthoredMember>();
        var line = new Stack<Type>();
        for (var t = type; t is not null && t != typeof(object); t = t.BaseType) line.Push(t);
        foreach (var t in line)
        {
            const BindingFlags own = BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly;
            foreach (var field in t.GetFields(own))
                if (!field.IsInitOnly && field.GetCustomAttribute<NotAuthoredAttribute>() is null
                    && (CanAuthor(field.FieldType) || field.FieldType == typeof(object) && field.GetCustomAttribute<AuthoredAttribute>() is not null))
                    found.Add(new AuthoredMember(field, field.FieldType));
            foreach (var property in t.GetProperties(own))
                if (property is { CanRead: true, CanWrite: true } && property.GetCustomAttribute<AuthoredAttribute>() is not null)
                {
                    if (!CanAuthor(property.PropertyType))
                        throw new InvalidOperationException($"{t.Name}.{property.Name} can't be authored: {property.PropertyType.Name} is no kind of content");
                    found.RemoveAll(m => m.Name == property.Name);
                    found.Add(new AuthoredMember(property, property.PropertyType));
                }
        }
        return [.. found];
    }

    /// Numbers, texts, enums, structs, engine objects, authored classes, and arrays and lists of these.
    public static bool CanAuthor(Type type)
    {
        if (ItemType(type) is { } item) return CanAuthor(item);
        return type.IsValueType || type == typeof(string) || typeof(EngineObject).IsAssignableFrom(type) || IsAuthoredClass(type);
    }

    static readonly ConcurrentDictionary<Type, bool> authored = [];

    public static bool IsAuthoredClass(Type type) => authored.GetOrAdd(type, static t => t.IsDefined(typeof(AuthoredAttribute), inherit: true));

    public static Type? ItemType(Type type) => type.IsSZArray ? type.GetElementType()
        : type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GetGenericArguments()[0] : null;
}
