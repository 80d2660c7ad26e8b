namespace Bench;

/// What each quality level costs where processors draw, on all of them together.
sealed class TableDrawn : IBench
{
    const int Rounds = 20, Crowded = 20;
    const double Span = .25;

    public void Run()
    {
        Measure.Title("A table drawn in software, all processors together");
        using var table = new Table(new SdlWindow("bench", 1280, 720, Environment.GetEnvironmentVariable("DISPLAY") is null ? "offscreen" : null), 1);
        table.Play(Crowded);
        (EQualitySetting Level, double Aim, List<double> Times)[] levels =
            [(EQualitySetting.low, .019, []), (EQualitySetting.middle, .028, []), (EQualitySetting.high, .033, [])];
        // In turns, so that a busy moment of the machine hits all of them.
        for (int round = 0; round < Rounds; round++)
            foreach (var (level, _, times) in levels)
            {
                AppSetting.SetQualitySetting(level, false);
                table.Play(.1);
                double before = Spent.Everywhere;
                int frames = table.Play(Span).Count;
                times.Add((Spent.Everywhere - before) / frames);
            }
        foreach (var (level, aim, times) in levels) Measure.Span($"quality {level}", Measure.Middle(times), aim);
    }
}
