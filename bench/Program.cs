using Bench;

// Measures in one run, side by side, and prints each figure against the plainest thing that does the same work.
// dotnet run --project bench -c Release [part of a row's name]
BenchRow[] rows =
[
    .. EngineRows.All,
    .. PackageRows.All,
    .. MotionRows.All,
    .. UnitRows.All,
];

string wanted = args.FirstOrDefault() ?? "";
#if DEBUG
Console.WriteLine("A debug build: the figures mean nothing. Use -c Release.");
#endif
Console.WriteLine($"{"",-58}{"ours",12}{"plain",12}{"ratio",8}{"aim",8}{"garbage",12}");
foreach (var row in rows)
    if (row.Name.Contains(wanted, StringComparison.OrdinalIgnoreCase)) row.Print();
foreach (var family in typeof(IBench).Assembly.GetTypes().Where(type => type.IsClass && type.IsAssignableTo(typeof(IBench))).OrderBy(type => type.Name))
    if (family.Name.Contains(wanted, StringComparison.OrdinalIgnoreCase)) ((IBench)Activator.CreateInstance(family)!).Run();
