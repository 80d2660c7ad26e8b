/*
 * Compiles short C# snippets in memory and runs two analyzers, Guard.NullTests and
 * Guard.AsyncVoid, over them. A theory passes its snippet to AssertRefused, which strips the "#"
 * marks, sets the rest into Frame in place of "@" and hands the source to Refusals. Refusals
 * insists that it compiles without errors and returns the analyzers' diagnostics as text. The
 * number of marks must then equal the number of diagnostics; positions are not compared.
 */
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Tests;

/// Compiles small pieces with the guard switched on. "#" marks what it must refuse; nothing else may be refused.
public class GuardTests
{
    /// <summary>
    /// The snippets lean on these names, so renaming a member here breaks them at the compile
    /// check. Unit and T are engine objects and IUnit an interface that one may implement, while
    /// text, action, many and list are ordinary references, on which null tests stay allowed.
    /// </summary>
    const string Frame = """
        using System; using System.Collections.Generic; using System.Linq; using System.Threading.Tasks; using Engine;
        class Unit : EngineObject, IUnit { public Unit? target; public Unit? Plain { get; set; } public Unit? Found => target; public Unit? Live => this; public int hp; }
        interface IUnit { }
        class Boss : Unit { }
        class Case<T> where T : EngineObject
        {
            Unit? unit; IUnit? wearer; Unit?[] many = []; List<Unit?> list = []; T? thing; string? text; Action? action; Unit Find() => null!;
            void Go(Unit? given, object? any) { @ }
        }
        """;

    [Theory]
    [InlineData("unit?#.Plain?#.ToString();")]
    [InlineData("_ = unit ??# given ??# Find();")]
    [InlineData("unit ??=# new();")]
    [InlineData("thing?#.ToString();")]
    [InlineData("_ = unit is null# || unit is not null# || unit is { }# x || unit is { hp: 1 }# || unit is Unit# || unit is EngineObject y#;")]
    [InlineData("_ = Find() is { target: null# };")]
    [InlineData("switch (unit) { case null#: break; }")]
    [InlineData("_ = unit switch { null# => 1, _ => 2 };")]
    [InlineData("_ = (unit, text) is (null#, null);")]
    [InlineData("_ = wearer == null# || null != wearer# || wearer is null#;")]
    [InlineData("many[0]?#.ToString(); list[0]?#.ToString(); list.First(u => true)?#.ToString(); list.Find(u => true)?#.ToString();")]
    [InlineData("ArgumentNullException.ThrowIfNull(unit#);")]
    [InlineData("foreach (var one in list) _ = one is null#;")]
    [InlineData("_ = unit == null || unit != null || thing == null || EngineObject.Alive(wearer);")]
    [InlineData("_ = unit!.Live?.Live ?? unit.Live ?? Find();")]
    [InlineData("Find()?.ToString(); _ = Find() is { } found || Find().Found is null;")]
    [InlineData("_ = unit is Boss || any is Unit || ReferenceEquals(unit, null);")]
    [InlineData("_ = text?.Length ?? 0; action?.Invoke(); _ = any is null; _ = many?.Length; _ = list is null;")]
    public async Task Null_tests_on_stored_objects_are_refused(string code) => await AssertRefused(code);

    /// <summary>
    /// "unit?#.Plain?#.ToString();" has two marks and so needs exactly two diagnostics; a snippet
    /// without marks passes only when both analyzers stay silent.
    /// </summary>
    static async Task AssertRefused(string code)
    {
        var found = await Refusals(Frame.Replace("@", code.Replace("#", "")));
        Assert.True(code.Count(c => c == '#') == found.Count, string.Join("\n", found.Append("(all)")));
    }

    /// <summary>
    /// The first snippet closes Go with its leading brace and opens End, so Show becomes a member
    /// of Case while the frame's own braces still match.
    /// </summary>
    [Theory]
    [InlineData("} async void Show#() => await Task.Yield(); void End() {")]
    [InlineData("async void Show#() => await Task.Yield(); Show();")]
    [InlineData("Action show = async #() => await Task.Yield(); list.ForEach(async# u => await Task.Yield());")]
    [InlineData("async Task Show() => await Task.Yield(); Func<Task> show = async () => await Task.Yield(); _ = Show();")]
    public async Task What_nobody_can_wait_for_is_refused(string code) => await AssertRefused(code);

    /// <summary>
    /// These are the assemblies the running process was started with; Engine has to be among them,
    /// or the frame's using would not compile.
    /// </summary>
    static readonly MetadataReference[] references = [.. ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!)
        .Split(Path.PathSeparator).Select(path => MetadataReference.CreateFromFile(path))];

    static async Task<List<string>> Refusals(string source)
    {
        var compilation = CSharpCompilation.Create("case", [CSharpSyntaxTree.ParseText(source, new(LanguageVersion.Preview))], references,
            new(OutputKind.DynamicallyLinkedLibrary, nullableContextOptions: NullableContextOptions.Enable));
        // Without this check a snippet with a typing error could yield no diagnostics and, having
        // no marks, pass for the wrong reason.
        Assert.Empty(compilation.GetDiagnostics().Where(d => d.Severity == DiagnosticSeverity.Error));
        var diagnostics = await compilation.WithAnalyzers([new Guard.NullTests(), new Guard.AsyncVoid()]).GetAnalyzerDiagnosticsAsync();
        return [.. diagnostics.Select(d => d.ToString())];
    }
}
