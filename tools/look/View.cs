namespace Look;

/// Something to be seen, in a world of its own whose clock is in our hand.
abstract class View : IDisposable
{
    protected const double Smooth = 1 / 60.0;

    readonly Hand clock = new();

    protected View(Display display) => World = new(display, clock);

    protected World World { get; }
    protected double Start;
    /// Gone when the picture is taken.
    protected string Folder { get; } = Directory.CreateTempSubdirectory("look").FullName;

    /// The picture, so many seconds after its start.
    public virtual Picture At(double seconds)
    {
        do Frame(Smooth);
        while (Time.Game < Start + seconds);
        return World.Part<Drawing>().ReadScreen() ?? throw new InvalidOperationException("nothing was drawn");
    }

    protected void Frame(double seconds)
    {
        clock.Now += seconds;
        World.Frame();
    }

    public virtual void Dispose()
    {
        World.Dispose();
        Directory.Delete(Folder, recursive: true);
    }

    sealed class Hand : Clock
    {
        public double Now;
        public override double Real => Now;
    }
}
