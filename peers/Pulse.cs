namespace Peers;

/// What happens every so often: by the clock, or at speed 0 as far as somebody lets time pass.
sealed class Pulse : IDisposable
{
    readonly double every;
    readonly Action beat;
    readonly Timer? timer;
    double passed;

    public Pulse(double every, double speed, Action beat)
    {
        (this.every, this.beat) = (every, beat);
        if (speed > 0) timer = new Timer(_ => beat(), null, TimeSpan.Zero, TimeSpan.FromSeconds(every / speed));
    }

    public void Pass(double seconds)
    {
        for (passed += seconds; passed > every - 1e-9; passed -= every) beat();
    }

    public void Dispose() => timer?.Dispose();
}
