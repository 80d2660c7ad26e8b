namespace Tests;

/// Collects what the client complains about while it lives, without a world.
sealed class LogLines : IDisposable
{
    public List<string> Lines { get; } = [];

    public LogLines()
    {
        Log.Echo = false;
        Log.Received += Hear;
    }

    public void Dispose()
    {
        Log.Received -= Hear;
        Log.Echo = true;
    }

    void Hear(LogEntry entry) => Lines.Add(entry.Message);
}
