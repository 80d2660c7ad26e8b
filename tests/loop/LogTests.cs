/*
 * Checks how log lines reach subscribers, across nested calls and threads, and what printing from
 * Lua leaves on the console.
 */
namespace Tests;

public class LogTests
{
    [Fact]
    public void A_subscriber_that_leaves_or_logs_while_hearing_costs_nobody_a_line()
    {
        using var world = new TestWorld();
        var heard = new List<string>();
        void Once(LogEntry entry)
        {
            heard.Add("once " + entry.Message);
            Log.Received -= Once;
            Log.Info("bye");
        }
        Log.Received += Once;
        Log.Received += entry => heard.Add("all " + entry.Message);
        Log.Info("a");
        // "bye" is logged while "a" is still being handed round, so it reaches the second
        // subscriber first. Once has left by then, yet "a" still gets to the other.
        Assert.Equal(["once a", "all bye", "all a"], heard);
        heard.Clear();

        Parallel.For(0, 200, i => Log.Info("worker"));
        var other = new Thread(() => Log.Info("last"));      // a task that is waited for may run here
        other.Start();
        other.Join();
        // Lines logged on other threads have arrived once a frame has run.
        world.Frame();
        heard.RemoveAll(line => line is not ("all worker" or "all last"));       // a former test's threads may still have something to say
        Assert.Equal(201, heard.Count);
        // 200 workers and one last make 201, and the line logged after the others is also heard
        // after them.
        Assert.Equal("all last", heard[^1]);
    }

    [Theory, InlineData(false, ""), InlineData(true, "here\n")]
    public void What_scripts_print_is_read_by_who_writes_them(bool isDeveloper, string read)
    {
        using var world = new TestWorld();
        using var lua = new LuaEnvironment();
        var (terminal, mine) = (Console.Error, new StringWriter { NewLine = "\n" });
        try
        {
            Console.SetError(mine);
            (Log.Echo, Log.EchoPrints) = (true, isDeveloper);
            lua.Run("print('here')", "test");
        }
        finally
        {
            // Echo and the console's error stream are shared by the process, so they are put back
            // even when the script fails.
            Log.Echo = false;
            Console.SetError(terminal);
        }
        // The print reaches the log in both cases; only the echo depends on EchoPrints.
        Assert.Equal((read, "here"), (mine.ToString(), world.LogEntries[^1].Message));
    }
}
