namespace Client;

/// Names the steps of start-up where they happen. It records nothing.
public static class PerformanceRecorder
{
    public static void Begin(string label) { }
    public static int End() => 0;
}

/// Logs how long a bracketed step took; brackets may be nested.
public static class AppStartTimeRecorder
{
    static readonly Stack<float> mFrameStack = new();

    public static void Begin() => mFrameStack.Push((float)Time.Real);

    public static void End(string label)
    {
        Log.Info($"[app start]{label}");
        if (!mFrameStack.TryPop(out float startTime)) return;
        float endTime = (float)Time.Real;
        Log.Info(FormattableString.Invariant($"[app start]{label} startTime={startTime} endTime={endTime} length={endTime - startTime}"));
    }

    [ResetStatics] static void Reset() => mFrameStack.Clear();
}
