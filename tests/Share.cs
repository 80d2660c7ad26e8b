using Xunit.Abstractions;
using Xunit.Sdk;

[assembly: TestCaseOrderer("Tests.Share", "Tests")]
[assembly: TestCollectionOrderer("Tests.LongestFirst", "Tests")]

namespace Tests;

/// A process has one world, so `./test` starts several, and gives them a folder in which they share the classes out: whoever
/// comes first to one leaves its name there and runs it.
public sealed class Share : ITestCaseOrderer
{
    static readonly string? taken = Environment.GetEnvironmentVariable("TESTS_TAKEN");

    public IEnumerable<T> OrderTestCases<T>(IEnumerable<T> cases) where T : ITestCase =>
        taken is null || Take(cases.First().TestMethod.TestClass.Class.Name) ? cases : [];

    static bool Take(string name)
    {
        string file = Path.Combine(taken!, name);
        try
        {
            new FileStream(file, FileMode.CreateNew).Dispose();
            return true;
        }
        catch (IOException) when (File.Exists(file)) { return false; }
    }
}

/// So that no process is left alone with a long class at the end.
public sealed class LongestFirst : ITestCollectionOrderer
{
    static readonly string[] longest = ["TableTests", "EveningTests", "EnduranceTests", "TutorialTests"];

    public IEnumerable<ITestCollection> OrderTestCollections(IEnumerable<ITestCollection> collections) =>
        collections.OrderBy(c => Array.FindIndex(longest, name => c.DisplayName.EndsWith('.' + name)) is var place and >= 0 ? place : int.MaxValue)
            .ThenBy(c => c.DisplayName, StringComparer.Ordinal);
}
