namespace Tests;

/// Collects what is logged while it lives.
sealed class LogWatch : IDisposable
{
    readonly List<string> lines = [];

    public LogWatch() => Log.Received += Add;
    public string Text => string.Join('\n', lines);
    public void Dispose() => Log.Received -= Add;
    void Add(LogEntry entry) => lines.Add(entry.Message);
}
