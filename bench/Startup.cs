/*
 * Starts the built client seven times, one after the other, and prints the middle, shortest and
 * longest time to its first panel. The client measures that time itself: Once waits for it to end
 * and takes the number from what it printed.
 */
using System.Diagnostics;
using System.Globalization;

namespace Bench;

/// From the start of the process to the first panel that takes a click, as ./play has built it.
sealed class Startup : IBench
{
    const int Starts = 7;

    public void Run()
    {
        Measure.Title("Start");
        string program = Path.GetFullPath("desktop/bin/play/desktop");
        if (!File.Exists(program))
        {
            Console.WriteLine("run ./play first, and this from the project's folder");
            return;
        }
        string file = Path.GetTempFileName();
        double[] seconds = [.. Enumerable.Range(0, Starts).Select(_ => Once(program, file)).Order()];
        File.Delete(file);
        Console.WriteLine($"to the first panel that takes a click: {seconds[Starts / 2]:0.00} s ({seconds[0]:0.00} to {seconds[^1]:0.00}); aim 1.4 s");
    }

    static double Once(string program, string file)
    {
        using var process = Process.Start(new ProcessStartInfo(program, ["--shot", file]) { RedirectStandardOutput = true, RedirectStandardError = true })!;
        // The errors are read only to be dropped. Were that pipe left to fill up, the client would
        // block and ReadToEnd would wait forever.
        process.ErrorDataReceived += static (_, _) => { };
        process.BeginErrorReadLine();
        string said = process.StandardOutput.ReadToEnd();
        process.WaitForExit();
        // Of "first panel after 1.25 s" this takes 1.25. Without that phrase the index is out of
        // range and the run ends.
        return double.Parse(said.Split("first panel after ")[1].Split(' ')[0], CultureInfo.InvariantCulture);
    }
}
