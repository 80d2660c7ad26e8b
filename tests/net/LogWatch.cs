namespace Tests;

/// Collects what is logged while it lives.
sealed class LogWatch : IDisposable
{
    readonly List<string> lines = [];

    public LogWatch() => Log.Received += Add;
    public string Text { get { lock (lines) return string.Join('\n', lines); } }
    public void Dispose() => Log.Received -= Add;
    void Add(string line) { lock (lines) lines.Add(line); }
}
