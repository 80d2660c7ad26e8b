using Bench;

var families = typeof(IBench).Assembly.GetTypes().Where(type => type.IsClass && type.IsAssignableTo(typeof(IBench)));
if (args is [Measure.Alone, var only, ..])
{
    ((IBench)Activator.CreateInstance(families.Single(type => type.Name == only))!).Run();
    return;
}

// Measures in one run, side by side, and prints each figure against the plainest thing that does the same work.
// dotnet run --project bench -c Release [parts of rows' or families' names]
// What the client may take of the machine, all of it, after ./play has built it:
// dotnet run --project bench -c Release Startup Evening TableDrawn BattleFrame TableMinutes
BenchRow[] rows =
[
    .. EngineRows.All,
    .. PackageRows.All,
    .. MotionRows.All,
    .. UnitRows.All,
];

bool Wanted(string name) => args.Length == 0 || args.Any(part => name.Contains(part, StringComparison.OrdinalIgnoreCase));
#if DEBUG
Console.WriteLine("A debug build: the figures mean nothing. Use -c Release.");
#endif
BenchRow[] chosen = [.. rows.Where(row => Wanted(row.Name))];
if (chosen.Length > 0) Console.WriteLine($"{"",-58}{"ours",12}{"plain",12}{"ratio",8}{"aim",8}{"garbage",12}");
foreach (var row in chosen) row.Print();

foreach (var family in families.Where(type => Wanted(type.Name)).OrderBy(type => type.Name)) Measure.Apart(family.Name);
