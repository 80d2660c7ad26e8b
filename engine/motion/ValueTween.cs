namespace Engine;

/// One value on its way. `mix` answers the value at a progress that may lie outside 0 to 1:
/// some easings swing over, and incremental loops go on from where they were.
public sealed class ValueTween<T>(Func<T> read, Action<T> write, Func<T, float, T> mix, float duration) : Tween
{
    T start = default!;

    public override float Duration { get; } = MathF.Max(0, duration);

    protected override void Begin() => start = read();

    protected override void Show(int loop, float time)
    {
        var share = Duration > 0 ? Math.Clamp(time / Duration, 0, 1) : 1;
        var progress = Eased(RunsBack(loop) ? 1 - share : share);
        write(mix(start, progress + Shift + (LoopKind == LoopKind.Incremental ? loop : 0)));
    }

    protected override void ShowStart() => write(mix(start, Eased(0) + Shift));
}
