using Bench;

// dotnet run -c Release --project bench [part of a name ...]
foreach (var bench in typeof(IBench).Assembly.GetTypes().Where(t => t.IsClass && typeof(IBench).IsAssignableFrom(t)).OrderBy(t => t.Name))
    if (args.Length == 0 || args.Any(a => bench.Name.Contains(a, StringComparison.OrdinalIgnoreCase)))
        ((IBench)Activator.CreateInstance(bench)!).Run();
