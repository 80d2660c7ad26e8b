using System.Collections.Concurrent;

namespace Engine;

public enum LogKind { Error, Assert, Warning, Log, Exception }

public readonly record struct LogEntry(string Message, string Stack, LogKind Kind);

/// The one stream of everything that the client has to say. Subscribers hear it on the main thread, at once; what other
/// threads say waits for the next frame.
public static class Log
{
    static readonly ConcurrentQueue<LogEntry> fromOthers = new();
    static readonly Lock gate = new();
    static volatile Subscriber[] subscribers = [];              // replaced whole, so that one may come or go while others hear

    sealed class Subscriber(Action<LogEntry> hear)
    {
        public readonly Action<LogEntry> Hear = hear;
        public bool Busy, Gone;
    }

    /// Costly, so plain entries go without unless somebody asks for it.
    public static bool StackForAll { get; set; }

    /// Also to the terminal: warnings and worse, or everything.
    public static bool Echo { get; set; } = true;
    public static bool EchoAll { get; set; }
    /// What scripts print, too, for who is writing them.
    public static bool EchoPrints { get; set; }

    public static event Action<LogEntry> Received
    {
        add { lock (gate) subscribers = [.. subscribers, new Subscriber(value)]; }
        remove
        {
            lock (gate)
            {
                if (Array.FindLast(subscribers, s => s.Hear == value) is not { } leaving) return;
                leaving.Gone = true;
                subscribers = Array.FindAll(subscribers, s => s != leaving);
            }
        }
    }

    public static void Info(string message) => Say(new LogEntry(message, StackForAll ? Environment.StackTrace : "", LogKind.Log));
    public static void Warn(string message) => Say(new LogEntry(message, StackForAll ? Environment.StackTrace : "", LogKind.Warning));
    public static void Error(string message) => Say(new LogEntry(message, Environment.StackTrace, LogKind.Error));

    /// What a script prints.
    public static void Print(string message)
    {
        if (Echo && EchoPrints && !EchoAll) ToTerminal(message);
        Info(message);
    }

    public static void Assert(bool holds, string message)
    {
        if (!holds) Say(new LogEntry(message, Environment.StackTrace, LogKind.Assert));
    }

    public static void Exception(Exception e) => Say(new LogEntry($"{e.GetType().Name}: {e.Message}", StackOf(e), LogKind.Exception));

    static string StackOf(Exception e) => e.InnerException is { } inner
        ? $"{e.StackTrace}\ncaused by {inner.GetType().Name}: {inner.Message}\n{StackOf(inner)}" : e.StackTrace ?? "";

    static void Say(LogEntry entry)
    {
        if (World.IsMainThread) Deliver(entry);
        else fromOthers.Enqueue(entry);
    }

    internal static void DeliverOthers()
    {
        for (int left = fromOthers.Count; left > 0 && fromOthers.TryDequeue(out var entry); left--) Deliver(entry);
    }

    /// A subscriber that logs is not told of its own entries, so nothing goes in circles.
    static void Deliver(LogEntry entry)
    {
        if (Echo && (EchoAll || entry.Kind != LogKind.Log))
            ToTerminal(entry.Kind == LogKind.Exception ? $"{entry.Kind}: {entry.Message}\n{entry.Stack}" : $"{entry.Kind}: {entry.Message}");
        foreach (var subscriber in subscribers)
        {
            if (subscriber.Busy || subscriber.Gone) continue;
            subscriber.Busy = true;
            try { subscriber.Hear(entry); }
            catch (Exception e) { ToTerminal($"A subscriber of the log failed: {e}"); }
            finally { subscriber.Busy = false; }
        }
    }

    /// It may be gone: who closed it plays on in the window.
    public static void ToTerminal(string text)
    {
        try { Console.Error.WriteLine(text); }
        catch (IOException) { }
    }

    [ResetStatics]
    static void Reset()
    {
        subscribers = [];
        fromOthers.Clear();
        StackForAll = EchoAll = EchoPrints = false;
        Echo = true;
    }
}
