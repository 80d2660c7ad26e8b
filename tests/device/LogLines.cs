namespace Tests;

/// Collects what the client complains about while it lives.
sealed class LogLines : IDisposable
{
    readonly Action<string> before = Trouble.Report;
    public List<string> Lines { get; } = [];

    public LogLines() => Trouble.Report = Lines.Add;
    public void Dispose() => Trouble.Report = before;
}
