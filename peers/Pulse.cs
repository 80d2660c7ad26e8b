namespace Peers;

/// What happens every so often: by the clock, until somebody lets time pass.
sealed class Pulse : IDisposable
{
    readonly double every;
    readonly Action beat;
    Timer? timer;
    double passed;

    public Pulse(double every, double speed, Action beat)
    {
        (this.every, this.beat) = (every, beat);
        if (speed > 0) timer = new Timer(_ => beat(), null, TimeSpan.Zero, TimeSpan.FromSeconds(every / speed));
    }

    public void Pass(double seconds)
    {
        Dispose();
        for (passed += seconds; passed > every - 1e-9; passed -= every) beat();
    }

    public void Dispose()
    {
        timer?.Dispose();
        timer = null;
    }
}
