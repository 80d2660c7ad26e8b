/*
 * Reports a warning where a null test is used on a stored reference that may hold a destroyed
 * object. Initialize hooks in once per compilation; each operation of a registered kind then goes
 * to Check in a Test of its own. Check finds the tested value and hands it to Value, Interface or
 * Pattern, which ask EngineTypes about its type and IsStored about where it comes from. What
 * passes ends in Report. The tests share one EngineTypes and keep nothing from one operation to
 * the next.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Guard;

/// A destroyed engine object equals null, but only `==` and `!=` know it. On a stored reference every other
/// null test would take a dead object for a live one, so the build refuses it there. What a call answers is
/// alive or a true null: there all tests are right.
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class NullTests : DiagnosticAnalyzer
{
    static readonly DiagnosticDescriptor rule = new("HUNT001", "Null test that takes a destroyed object for a live one",
        "'{0}' does not see that {1} may be destroyed; write {2}", "Liveness", DiagnosticSeverity.Warning, isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics { get; } = ImmutableArray.Create(rule);

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(static start =>
        {
            // Without the engine's root type nothing is registered, and such a compilation gets no
            // warnings.
            if (start.Compilation.GetTypeByMetadataName("Engine.EngineObject") is not { } root) return;
            var types = new EngineTypes(start.Compilation, root);
            // Check receives the kinds named here and no others, so a new case there needs its
            // OperationKind in this list.
            start.RegisterOperationAction(c => new Test(c, types).Check(c.Operation),
                OperationKind.ConditionalAccess, OperationKind.Coalesce, OperationKind.CoalesceAssignment,
                OperationKind.IsPattern, OperationKind.IsType, OperationKind.Switch, OperationKind.SwitchExpression,
                OperationKind.Binary, OperationKind.Invocation);
        });
    }

    readonly struct Test(OperationAnalysisContext context, EngineTypes types)
    {
        const string UseEquals = "`== null` or `!= null`", UseLive = "`.Live` before it", UseAlive = "`EngineObject.Alive(...)`";

        public void Check(IOperation operation)
        {
            switch (operation)
            {
                case IConditionalAccessOperation access: Value(access.Operation, "?.", UseLive); break;
                case ICoalesceOperation coalesce: Value(coalesce.Value, "??", UseLive); break;
                case ICoalesceAssignmentOperation assignment: Value(assignment.Target, "??=", "`if (... == null)`"); break;
                case IIsPatternOperation match: Pattern(match.Pattern, match.Value); break;
                case IIsTypeOperation test when test.ValueOperand.Type is { } type && Passes(type, test.TypeOperand):
                    Value(test.ValueOperand, "is " + test.TypeOperand.Name, UseEquals);
                    break;
                // `case null` can arrive as a plain value instead of a pattern. Its warning goes
                // to the clause, as the switched value stands elsewhere.
                case ISwitchOperation choice:
                    foreach (var clause in choice.Cases.SelectMany(static c => c.Clauses))
                        if (clause is IPatternCaseClauseOperation { Pattern: var pattern }) Pattern(pattern, choice.Value);
                        else if (clause is ISingleValueCaseClauseOperation { Value.ConstantValue: { HasValue: true, Value: null } })
                            Value(choice.Value, "case null", UseEquals, clause.Syntax);
                    break;
                case ISwitchExpressionOperation choice:
                    foreach (var arm in choice.Arms) Pattern(arm.Pattern, choice.Value);
                    break;
                // OperatorMethod is null where no overloaded operator is called, so the references
                // themselves are compared. Null may stand on either side.
                case IBinaryOperation { OperatorMethod: null, OperatorKind: BinaryOperatorKind.Equals or BinaryOperatorKind.NotEquals } equal:
                    // Through an interface not even == sees it.
                    if (IsNull(equal.RightOperand)) Interface(equal.LeftOperand);
                    else if (IsNull(equal.LeftOperand)) Interface(equal.RightOperand);
                    break;
                // Matched by simple names, whatever the namespace. The argument may be converted
                // to the parameter's type, so Unwrap brings back the type it had before.
                case IInvocationOperation { TargetMethod: { Name: "ThrowIfNull" or "Null" or "NotNull", IsStatic: true } method } call
                    when method.ContainingType.Name is "ArgumentNullException" or "Assert" && call.Arguments.Length > 0:
                    Value(Unwrap(call.Arguments[0].Value), method.ContainingType.Name + "." + method.Name, UseEquals);
                    break;
            }
        }

        /// <summary>
        /// `at` moves the warning, but the message still quotes the value. For a field `target` in
        /// `target ?? other` it reads: '??' does not see that target may be destroyed; write
        /// `.Live` before it.
        /// </summary>
        void Value(IOperation value, string test, string advice, SyntaxNode? at = null)
        {
            if (types.Includes(value.Type) && IsStored(value)) Report(at ?? value.Syntax, test, value.Syntax.ToString(), value.Type, advice);
        }

        void Interface(IOperation value)
        {
            // Converted to object for the comparison, the operand would no longer show that it is
            // an interface.
            value = Unwrap(value);
            if (value.Type?.TypeKind == TypeKind.Interface) Value(value, "== null", UseAlive);
        }

        void Pattern(IPatternOperation pattern, IOperation value)
        {
            value = Unwrap(value);
            if (value is ITupleOperation tuple)
            {
                Each(pattern, tuple);
                return;
            }
            Pattern(pattern, value.Type, IsStored(value), value.Syntax.ToString());
        }

        /// `(a, b) is (null, { })` tests a and b.
        void Each(IPatternOperation pattern, ITupleOperation tuple)
        {
            // `not`, `and` and `or` only wrap the positional pattern, so the search goes on inside
            // them; the wrapper itself then leaves at the check for a recursive pattern.
            if (pattern is INegatedPatternOperation not) Each(not.Pattern, tuple);
            if (pattern is IBinaryPatternOperation both)
            {
                Each(both.LeftPattern, tuple);
                Each(both.RightPattern, tuple);
            }
            if (pattern is not IRecursivePatternOperation recursive) return;
            // Subpatterns and elements pair up by position, and the shorter list sets the end. An
            // element that is a tuple itself comes back to Each through Pattern.
            for (var i = 0; i < Math.Min(recursive.DeconstructionSubpatterns.Length, tuple.Elements.Length); i++)
                Pattern(recursive.DeconstructionSubpatterns[i], tuple.Elements[i]);
        }

        /// <summary>
        /// Carries type, origin and text of the value down to the patterns that test it. A property
        /// pattern brings those of its member instead, and afterwards the whole is tested too: `x
        /// is { Target: null }` is judged once for Target and once for x, because it also fails
        /// when x is null.
        /// </summary>
        void Pattern(IPatternOperation pattern, ITypeSymbol? type, bool stored, string name)
        {
            switch (pattern)
            {
                case INegatedPatternOperation not:
                    Pattern(not.Pattern, type, stored, name);
                    return;
                case IBinaryPatternOperation both:
                    Pattern(both.LeftPattern, type, stored, name);
                    Pattern(both.RightPattern, type, stored, name);
                    return;
                case IRecursivePatternOperation recursive:
                    foreach (var property in recursive.PropertySubpatterns)
                        Pattern(property.Pattern, property.Member.Type, IsStored(property.Member), property.Member.Syntax.ToString());
                    break;
            }
            if (stored && types.Includes(type) && IsNullTest(pattern, type!))
                Report(pattern.Syntax, "is " + pattern.Syntax, name, type, type!.TypeKind == TypeKind.Interface ? UseAlive : UseEquals);
        }

        /// A type test that every live object of that static type passes only tests for null.
        bool IsNullTest(IPatternOperation pattern, ITypeSymbol type) => pattern switch
        {
            IConstantPatternOperation constant => IsNull(constant.Value),
            IRecursivePatternOperation recursive => Passes(type, recursive.MatchedType),
            IDeclarationPatternOperation { MatchesNull: false } declaration => Passes(type, declaration.MatchedType),
            ITypePatternOperation of => Passes(type, of.MatchedType),
            _ => false,
        };

        /// <summary>
        /// True if the static type converts to the matched one implicitly, so that just null can
        /// fail. With Boss below Monster, `boss is Monster` passes and is reported, while `monster
        /// is Boss` asks a real question and is left alone. No matched type counts as passed.
        /// </summary>
        bool Passes(ITypeSymbol type, ITypeSymbol? matched) =>
            matched is null || context.Compilation.ClassifyCommonConversion(type, matched) is { IsImplicit: true };

        /// <summary>
        /// For an interface the caller's advice is replaced, since `==` on it compares bare
        /// references.
        /// </summary>
        void Report(SyntaxNode at, string test, string name, ITypeSymbol? type, string advice)
        {
            if (type?.TypeKind == TypeKind.Interface) advice = UseAlive;
            context.ReportDiagnostic(Diagnostic.Create(rule, at.GetLocation(), test, name, advice));
        }

        static bool IsNull(IOperation value) => Unwrap(value).ConstantValue is { HasValue: true, Value: null };

        /// <summary>
        /// Stops at an explicit cast, whose type is the one being tested, and at a user-defined
        /// conversion, which runs code and may return something else.
        /// </summary>
        static IOperation Unwrap(IOperation value)
        {
            while (value is IConversionOperation { IsImplicit: true, OperatorMethod: null } conversion) value = conversion.Operand;
            return value;
        }

        /// Variables, fields, plain properties and elements are; so is what a collection's own methods pick out of one.
        static bool IsStored(IOperation? value) => value switch
        {
            ILocalReferenceOperation or IParameterReferenceOperation or IFieldReferenceOperation or IArrayElementReferenceOperation => true,
            IPropertyReferenceOperation property => IsPlain(property.Property),
            IConversionOperation conversion => IsStored(conversion.Operand),
            IConditionalAccessOperation access => IsStored(access.WhenNotNull),
            IInvocationOperation call when IsSystem(call.TargetMethod) =>
                IsStored(call.Instance ?? call.Arguments.FirstOrDefault()?.Value),
            _ => false,
        };

        /// <summary>
        /// Plain means that the getter hands out a stored field, known by the attribute on the
        /// getter or by a field tied to the property. `Monster Target { get; set; }` counts,
        /// `Monster Target =&gt; Find()` doesn't, nor does an abstract one. An indexer counts by
        /// its assembly, as in `list[0]`.
        /// </summary>
        static bool IsPlain(IPropertySymbol property) => property.IsIndexer
            ? IsSystem(property)
            : property.GetMethod is { IsAbstract: false } get
                && (get.GetAttributes().Any(static a => a.AttributeClass?.Name == "CompilerGeneratedAttribute")
                    || property.ContainingType.GetMembers().OfType<IFieldSymbol>()
                        .Any(f => SymbolEqualityComparer.Default.Equals(f.AssociatedSymbol, property)));

        /// <summary>
        /// Goes by the start of the assembly's name. IsStored uses it to look through calls:
        /// `targets.First()` is an extension without an Instance, so its first argument, `targets`,
        /// is judged instead.
        /// </summary>
        static bool IsSystem(ISymbol symbol) => symbol.ContainingAssembly?.Name.StartsWith("System", StringComparison.Ordinal) == true;
    }
}
