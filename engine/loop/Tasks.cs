using System.Collections.Concurrent;

namespace Engine;

/// Brings continuations of tasks, and whatever else is posted, back to the main thread, between two callbacks of the frame.
[NotForScripts]
public sealed class MainThread : SynchronizationContext
{
    readonly ConcurrentQueue<(SendOrPostCallback Call, object? State)> queue = new();
    readonly Thread thread = Thread.CurrentThread;

    public bool IsHere => Thread.CurrentThread == thread;

    public override void Post(SendOrPostCallback call, object? state) => queue.Enqueue((call, state));
    public void Post(Action action) => queue.Enqueue((static a => ((Action)a!)(), action));

    public override void Send(SendOrPostCallback call, object? state)
    {
        if (IsHere)
        {
            call(state);
            return;
        }
        using var done = new ManualResetEventSlim();
        Post(s => { try { call(s); } finally { done.Set(); } }, state);
        done.Wait();
    }

    public override SynchronizationContext CreateCopy() => this;

    /// What is posted meanwhile waits for the next frame.
    internal void Drain()
    {
        for (int left = queue.Count; left > 0 && queue.TryDequeue(out var next); left--)
        {
            try { next.Call(next.State); }
            catch (Exception e) { Log.Exception(e); }
        }
    }
}

public static class Tasks
{
    /// For a task that nobody awaits: its failure reaches the log.
    public static void Watch(Task task)
    {
        if (task.IsCompletedSuccessfully) return;
        task.ContinueWith(static t => Log.Exception(t.Exception!.InnerExceptions.Count == 1 ? t.Exception.InnerException! : t.Exception),
            CancellationToken.None, TaskContinuationOptions.OnlyOnFaulted | TaskContinuationOptions.ExecuteSynchronously, TaskScheduler.Default);
    }
}
