namespace Engine;

/// Bounds how deep calls of one kind lie in each other. Content and scripts can wire up what sets itself off without end,
/// and no catch would save the client from that. Beyond the bound every further call is refused until the outermost has
/// returned: else two that set off two each would still take for ever.
sealed class Nesting(int most, string problem)
{
    int depth;
    bool isEndless;

    /// Throws, and then wants no Leave.
    public void Enter()
    {
        if (isEndless |= depth == most) throw new InvalidOperationException(problem);
        depth++;
    }

    public void Leave()
    {
        if (--depth == 0) isEndless = false;
    }
}
