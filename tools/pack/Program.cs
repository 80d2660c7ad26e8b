using System.Diagnostics;
using Pack;

// pack [content] [out] [served]: turns what people write into what the client loads, and into what a content server has for
// it. Says what is wrong, by file and line.
// pack --release PUBLISHED [served]: lays a published client on a content server, from where `desktop --install` gets it.
if (args is ["--release", var published, ..]) return Release.Run(published, args.ElementAtOrDefault(2) ?? "desktop/bin/server");
string content = args.ElementAtOrDefault(0) ?? "content", output = args.ElementAtOrDefault(1) ?? "out";
if (!Directory.Exists(content))
{
    Console.Error.WriteLine($"There is no folder \"{content}\"");
    return 2;
}
var watch = Stopwatch.StartNew();
var result = Packer.Run(content, output, args.ElementAtOrDefault(2));
foreach (string problem in result.Problems) Console.Error.WriteLine(File.Exists(Path.Combine(content, problem.Split(':')[0])) ? $"content/{problem}" : problem);
Console.WriteLine(result.Problems.Count > 0 ? $"nothing was written: {result.Problems.Count} {(result.Problems.Count == 1 ? "problem" : "problems")}"
    : result.IsNew ? $"{result.Packages} packages in {watch.Elapsed.TotalSeconds:0.0} s" : "nothing has changed");
return result.Problems.Count > 0 ? 1 : 0;
