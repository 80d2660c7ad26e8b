/*
 * Collects log entries while its object is enabled and draws them in an immediate-mode window.
 * HandleLog appends to logs, and each OnGui draws the list anew through ShownLogs, which applies
 * the filters. The toolbar changes those filters and takes effect on what is drawn next, since
 * hidden entries stay in the list.
 */
namespace Client;

/// The log on screen, in a window that can be dragged, with filters. It listens only while it is shown.
public sealed class DebugManager : DevelopmentOverlay<DebugManager>
{
    /// One entry of the list.
    public readonly record struct Log(string message, string stackTrace, LogKind type);

    const int Margin = 20, ToolbarHeight = 44;

    public bool restrictLogCount;
    /// <summary>
    /// Counts only while restrictLogCount is set, which it isn't at first; until then the list
    /// grows without bound.
    /// </summary>
    public int maxLogs = 1000;
    public readonly List<Log> logs = [];
    public bool collapse, errorStackEnable;
    public bool logEnable = true, warningEnable = true, errorEnable = true;
    Vector2 scrollPosition;
    Rect windowRect = new(Margin, Margin, World.Current.Display.Width - Margin * 2, World.Current.Display.Height - Margin * 2);

    /// <summary>
    /// Engine.Log is written out because Log alone means the record nested here. OnDisable must
    /// remove the same handler, or each new showing would add entries once more.
    /// </summary>
    public override void OnEnable() => Engine.Log.Received += HandleLog;
    public override void OnDisable() => Engine.Log.Received -= HandleLog;

    void HandleLog(LogEntry entry)
    {
        logs.Add(new Log(entry.Message, entry.Stack, entry.Kind));
        TrimExcessLogs();
    }

    void TrimExcessLogs()
    {
        // The oldest go first: with 1003 entries and a limit of 1000, the first three are removed.
        if (restrictLogCount && logs.Count > maxLogs) logs.RemoveRange(0, logs.Count - maxLogs);
    }

    public override void OnGui()
    {
        // The window hands back its rectangle, which must be stored for a drag to last beyond this
        // frame.
        if (m_bVisible) windowRect = Gui.Window(123456, windowRect, DrawConsoleWindow, "Console");
    }

    void DrawConsoleWindow()
    {
        scrollPosition = Gui.Scroll(scrollPosition, windowRect.height - ToolbarHeight * 2, DrawLogsList);
        Gui.Horizontal(DrawToolbar);
    }

    void DrawLogsList()
    {
        foreach (var log in ShownLogs())
        {
            Gui.Row(log.message, ColorOf(log.type));
            if (errorStackEnable && IsError(log.type)) Gui.Row(log.stackTrace, Color.Blue);
        }
    }

    /// Repeats are told by the entry just before, shown or not.
    internal IEnumerable<Log> ShownLogs()
    {
        for (int i = 0; i < logs.Count; i++)
        {
            // With collapse on, A, A, B, A is listed as A, B, A. Only the message is compared, not
            // the kind or the stack.
            if (collapse && i > 0 && logs[i].message == logs[i - 1].message) continue;
            // Errors, asserts and exceptions all fall to the last arm and share errorEnable.
            bool shown = logs[i].type switch { LogKind.Log => logEnable, LogKind.Warning => warningEnable, _ => errorEnable };
            if (shown) yield return logs[i];
        }
    }

    void DrawToolbar()
    {
        if (Gui.Button("Clear")) logs.Clear();
        collapse = Gui.Toggle(collapse, "Collapse");
        logEnable = Gui.Toggle(logEnable, "LogNormal");
        warningEnable = Gui.Toggle(warningEnable, "LogWarning");
        errorEnable = Gui.Toggle(errorEnable, "LogError");
        errorStackEnable = Gui.Toggle(errorStackEnable, "ErrorStack");
    }

    static bool IsError(LogKind type) => type is LogKind.Error or LogKind.Assert or LogKind.Exception;
    static Color ColorOf(LogKind type) => IsError(type) ? Color.Red : type == LogKind.Warning ? Color.Yellow : Color.White;
}
