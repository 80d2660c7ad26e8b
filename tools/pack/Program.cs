using System.Diagnostics;
using Pack;

// pack [content] [out]: turns what people write into what the client loads. Says what is wrong, by file and line.
string content = args.ElementAtOrDefault(0) ?? "content", output = args.ElementAtOrDefault(1) ?? "out";
if (!Directory.Exists(content))
{
    Console.Error.WriteLine($"There is no folder \"{content}\"");
    return 2;
}
var watch = Stopwatch.StartNew();
var result = Packer.Run(content, output);
foreach (string problem in result.Problems) Console.Error.WriteLine(problem);
Console.WriteLine(result.Problems.Count > 0 ? $"{result.Problems.Count} problems; nothing was written"
    : result.IsNew ? $"{result.Packages} packages in {watch.Elapsed.TotalSeconds:0.0} s" : "nothing has changed");
return result.Problems.Count > 0 ? 1 : 0;
