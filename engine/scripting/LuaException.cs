namespace Engine;

/// An error that a script raised, or that C# raised below a script. The message holds the script's stack,
/// and the C# stack where there is one.
public sealed class LuaException : Exception
{
    internal LuaException(string text, Exception? cause)
        : base(cause is null ? text : $"{text}\n{(cause as LuaException)?.Message ?? $"{cause.GetType().Name}: {cause.Message}\n{cause.StackTrace}"}", cause)
    {
        int trace = text.IndexOf("\nstack traceback:", StringComparison.Ordinal);
        Text = trace < 0 ? text : text[..trace];
    }

    /// Script, line and what went wrong, without the stacks.
    public string Text { get; }
}

/// A script called something in a way that it doesn't take. The text is for the one who writes the script.
sealed class ScriptUseException(string message) : Exception(message);
