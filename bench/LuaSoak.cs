/*
 * Runs four rounds of a million passes of a Lua loop that calls into C# and a million calls from
 * C# into Lua, and prints after each what time it took and what memory and objects remain. All
 * rounds share one environment, so whatever is left behind shows as figures that climb from round
 * to round. The type has to be registered and the script run before the two functions can be
 * fetched and called.
 */
namespace Bench;

/// Whether a million calls each way, with new objects, texts, tables and functions, leave anything behind.
sealed class LuaSoak : IBench
{
    const int Calls = 1_000_000;

    public void Run()
    {
        ScriptClass.Show("Bench", typeof(Tank).Assembly);
        using var environment = new LuaEnvironment();
        environment.Globals.Set("tank", new Tank());
        environment.Run("""
            function calls(n)
              for i = 1, n do
                tank.next = Bench.Tank()
                tank.onFish = function() return i end
                tank:Take("text" .. i, { i })
              end
            end
            function take(object, text, t) return #text end
            """, "soak");
        var calls = environment.Globals.Get<LuaFunction>("calls")!;
        var take = environment.Globals.Get<LuaFunction>("take")!;

        Console.WriteLine($"\n{"Lua, 1,000,000 calls each way",-34}{"seconds",10}{"C# MB",10}{"Lua KB",10}{"objects",10}{"most MB",10}");
        for (int round = 1; round <= 4; round++)
        {
            var watch = System.Diagnostics.Stopwatch.StartNew();
            long most = 0;
            for (int part = 0; part < 10; part++)
            {
                calls.Call(Calls / 10);
                for (int i = 0; i < Calls / 10; i++) take.Call(new Tank(), "text" + i, environment.NewTable());
                // Without forcing a collection, so garbage counts too. It is read ten times a
                // round, and a peak between two readings goes unseen.
                most = Math.Max(most, GC.GetTotalMemory(false));
            }
            var seconds = watch.Elapsed.TotalSeconds;
            // An object with a finalizer outlives the collection that finds it, so its memory is
            // free only for the next one. The second pass also lets each collector see what the
            // other let go.
            for (int i = 0; i < 2; i++)
            {
                GC.Collect();
                GC.WaitForPendingFinalizers();
                environment.Collect();
            }
            Console.WriteLine($"{"round " + round,-34}{seconds,10:0.0}{GC.GetTotalMemory(true) / 1e6,10:0.0}{environment.MemoryInUse,10}{environment.ObjectCount,10}{most / 1e6,10:0}");
        }
    }
}
