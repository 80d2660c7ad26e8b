using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Guard;

/// Content sets the public fields of components and other authored classes, so `public Transform target;` is not unset.
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class AuthoredFields : DiagnosticSuppressor
{
    static readonly ImmutableArray<SuppressionDescriptor> rules = ImmutableArray.Create(
        new SuppressionDescriptor("HUNT101", "CS8618", "content sets it"),
        new SuppressionDescriptor("HUNT102", "CS0649", "content sets it"));

    public override ImmutableArray<SuppressionDescriptor> SupportedSuppressions => rules;

    public override void ReportSuppressions(SuppressionAnalysisContext context)
    {
        foreach (var diagnostic in context.ReportedDiagnostics)
            if (diagnostic.AdditionalLocations.Prepend(diagnostic.Location).Any(l => IsAuthored(l, context)))
                context.ReportSuppression(Suppression.Create(rules.First(r => r.SuppressedDiagnosticId == diagnostic.Id), diagnostic));
    }

    static bool IsAuthored(Location location, SuppressionAnalysisContext context)
    {
        if (location.SourceTree is not { } tree) return false;
        var node = tree.GetRoot(context.CancellationToken).FindNode(location.SourceSpan);
        return context.GetSemanticModel(tree).GetDeclaredSymbol(node, context.CancellationToken)
            is IFieldSymbol { DeclaredAccessibility: Accessibility.Public, IsStatic: false, IsReadOnly: false } field
            && IsAuthored(field.ContainingType);
    }

    static bool IsAuthored(INamedTypeSymbol? type)
    {
        for (; type is not null; type = type.BaseType)
            if (type.Name == "EngineObject" || type.GetAttributes().Any(static a => a.AttributeClass?.Name == "AuthoredAttribute")) return true;
        return false;
    }
}
