/*
 * Decides whether a static type can refer to an object below the root class. Includes goes by the
 * kind of type: up the base types, through the constraints of a type parameter, or into the set
 * `worn` for interfaces. That set takes a walk over the whole assembly, so it is built at the
 * first question about an interface and then kept.
 */
using Microsoft.CodeAnalysis;

namespace Guard;

/// Which types can hold a destroyed object: everything below EngineObject, type parameters bound to it,
/// and the interfaces that some class below it wears in this assembly.
sealed class EngineTypes(Compilation compilation, INamedTypeSymbol root)
{
    /// <summary>
    /// Lazy builds the set once even if several threads ask together.
    /// </summary>
    readonly Lazy<HashSet<INamedTypeSymbol>> worn = new(() => Worn(compilation, root));

    public bool Includes(ITypeSymbol? type) => type switch
    {
        null => false,
        ITypeParameterSymbol parameter => parameter.ConstraintTypes.Any(Includes),
        { TypeKind: TypeKind.Interface } => worn.Value.Contains((INamedTypeSymbol)type.OriginalDefinition),
        _ => DerivesFrom(type, root),
    };

    static bool DerivesFrom(ITypeSymbol? type, INamedTypeSymbol root)
    {
        // Begins with the type itself, so root counts too.
        for (; type is not null; type = type.BaseType)
            if (SymbolEqualityComparer.Default.Equals(type, root)) return true;
        return false;
    }

    static HashSet<INamedTypeSymbol> Worn(Compilation compilation, INamedTypeSymbol root)
    {
        // Holds original definitions, as Includes looks them up: a class that wears `ITarget<int>`
        // makes `ITarget<string>` count too.
        var interfaces = new HashSet<INamedTypeSymbol>(SymbolEqualityComparer.Default);
        Walk(compilation.Assembly.GlobalNamespace);
        return interfaces;

        void Walk(INamespaceOrTypeSymbol space)
        {
            foreach (var member in space.GetMembers())
            {
                if (member is INamedTypeSymbol { TypeKind: TypeKind.Class } type && DerivesFrom(type, root))
                    foreach (var one in type.AllInterfaces)
                        if (IsOurs(one)) interfaces.Add(one.OriginalDefinition);
                // Types have members as well, so this also finds nested classes.
                if (member is INamespaceOrTypeSymbol inner) Walk(inner);
            }
        }

        // IDisposable and its like are worn by everything.
        bool IsOurs(INamedTypeSymbol one) =>
            SymbolEqualityComparer.Default.Equals(one.ContainingAssembly, compilation.Assembly)
            || SymbolEqualityComparer.Default.Equals(one.ContainingAssembly, root.ContainingAssembly);
    }
}
