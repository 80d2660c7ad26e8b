using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Guard;

/// Nobody can wait for an `async void`, nor hear that it failed. A test that ends while one still waits never ends.
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class AsyncVoid : DiagnosticAnalyzer
{
    static readonly DiagnosticDescriptor rule = new("HUNT002", "async void",
        "'{0}' is async and answers void; let it answer a task, and start it through `Tasks.Watch`", "Waiting", DiagnosticSeverity.Warning, isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics { get; } = ImmutableArray.Create(rule);

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterSymbolAction(static c => Check((IMethodSymbol)c.Symbol, c.Symbol.Locations[0], c.ReportDiagnostic), SymbolKind.Method);
        context.RegisterOperationAction(static c => Check(((ILocalFunctionOperation)c.Operation).Symbol, c.Operation.Syntax.GetLocation(), c.ReportDiagnostic), OperationKind.LocalFunction);
        context.RegisterOperationAction(static c => Check(((IAnonymousFunctionOperation)c.Operation).Symbol, c.Operation.Syntax.GetLocation(), c.ReportDiagnostic), OperationKind.AnonymousFunction);
    }

    static void Check(IMethodSymbol method, Location at, Action<Diagnostic> report)
    {
        if (method is { IsAsync: true, ReturnsVoid: true }) report(Diagnostic.Create(rule, at, method.Name is "" ? "=>" : method.Name));
    }
}
