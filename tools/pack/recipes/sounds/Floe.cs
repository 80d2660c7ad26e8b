namespace Pack;

/// What is heard on the floe only: its music, the song of somebody large who passes below, and the ice that answers.
public sealed class Floe : Recipe
{
    // One bar a line: bass, chord, tune ("note:beats", "-" for a rest).
    static readonly (string Bass, string Chord, string Tune)[] night =
    [
        ("E2", "G3 B3 F#4", "-:4"),
        ("E2", "G3 B3 E4", "B4:1.5 A4:.5 F#4:2"),
        ("A1", "A3 C#4 E4", "-:4"),
        ("A1", "E3 C#4 F#4", "-:4"),
        ("G1", "G3 B3 F#4", "D5:1.5 B4:.5 A4:1 F#4:1"),
        ("D2", "F#3 A3 E4", "-:4"),
        ("B1", "F#3 B3 D4", "F#4:1 A4:1 B4:2"),
        ("B1", "F#3 A3 D4", "-:4"),
        ("G1", "G3 B3 D4", "B4:1 D5:1 E5:2"),
        ("A1", "A3 C#4 E4", "C#5:1.5 B4:.5 A4:2"),
        ("F#1", "F#3 A3 C#4", "A4:1 F#4:1 E4:2"),
        ("E2", "G3 B3 E4", "-:4"),
    ];

    public override IEnumerable<(string Path, byte[] Bytes)> Make() =>
    [
        ("battle/sound/sound_bgm_86.wav", Night()),
        ("battle/sound/sound_ice_song.wav", Song()),
    ];

    /// The beach's notes from the other side: its D major begins on E here. Glass in place of wood, and much air between.
    static byte[] Night()
    {
        const double beat = 60 / 92.0;
        var synth = new Synth(night.Length * 4 * beat, loops: true);
        for (int bar = 0; bar < night.Length; bar++)
        {
            double at = bar * 4 * beat, bass = Synth.Pitch(night[bar].Bass) * 2;
            string[] chord = night[bar].Chord.Split(' ');
            foreach (var (on, volume) in new[] { (0.0, .26), (1.5, .13), (2.5, .18) }) synth.Pluck(at + on * beat, bass, volume, .8, .35);
            // A heart under the ice
            foreach (var (on, volume) in new[] { (0.0, .3), (.5, .17), (2.5, .22) }) synth.Glide(at + on * beat, 120, 60, .26, volume);
            foreach (string note in chord) synth.Pad(at, Synth.Pitch(note), 4 * beat, .026);
            // Each stroke on glass comes back from the other side of the floe.
            foreach (var (on, voice) in new[] { (.5, 0), (1, 1), (1.75, 2), (2.5, 1), (3.25, 2) })
            {
                double pitch = Synth.Pitch(chord[voice]) * (voice < 2 ? 2 : 1), pan = voice * .5 - .5;
                synth.Pluck(at + on * beat, pitch, .11, .55, .12, pan);
                synth.Pluck(at + (on + .75) * beat, pitch, .045, .45, .1, -pan);
            }
            HuntMusic.Sing(synth, at, night[bar].Tune, beat, .1, .12);
        }
        synth.Reverb(.32, 1.5);
        return synth.ToWav(-29);
    }

    static byte[] Song()
    {
        var synth = new Synth(3.2);
        foreach (var (at, from, to, length, volume) in new[] { (.02, 150.0, 290.0, .9, .3), (.7, 300.0, 205.0, 1.3, .35) })
            foreach (var (overtone, share) in new[] { (1, 1.0), (2, .4), (3, .12) })
                Moan(synth, at, from * overtone, to * overtone, length, volume * share);
        // A crack runs through the ice: its high notes arrive first.
        foreach (var (at, pitch, pan) in new[] { (1.7, 840.0, -.6), (1.86, 610, -.2), (2.2, 700, .5) }) synth.Glide(at, pitch, 140, .6, .12, pan);
        synth.Reverb(.3, 1.5);
        return synth.ToWav(-30);
    }

    /// Swells and fades as it glides.
    static void Moan(Synth synth, double at, double from, double to, double length, double volume)
    {
        const int Steps = 6;
        double step = length / Steps;
        for (int i = 0; i < Steps; i++)
            synth.Flute(at + i * step, from + (to - from) * (i + .5) / Steps, step * 1.1, volume * Math.Sin((i + .5) / Steps * Math.PI) * .5);
    }
}
