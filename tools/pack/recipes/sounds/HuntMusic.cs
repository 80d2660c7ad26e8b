namespace Pack;

/// Two loops in the lobby's notes, for its harp, flute and strings, with wood and skins that it lacks: the hunt by day in
/// D major, the boss at dusk in B minor. Both stay below 900 Hz, where the signals of the hunt begin.
public sealed class HuntMusic : Recipe
{
    // One bar a line: bass, chord, tune ("note:beats", "-" for a rest).
    static readonly (string Bass, string Chord, string Tune)[] day =
    [
        ("D2", "A3 D4 F#4", "-:4"),
        ("D2", "A3 D4 E4", "-:4"),
        ("B1", "F#3 B3 D4", "A4:.5 B4:.5 D5:1 -:2"),
        ("G1", "B3 D4 G4", "-:4"),
        ("D2", "A3 D4 F#4", "-:4"),
        ("A1", "A3 C#4 E4", "E4:.5 F#4:.5 A4:1 -:2"),
        ("G1", "B3 D4 F#4", "-:4"),
        ("A1", "A3 D4 E4", "-:4"),
        ("B1", "F#3 B3 D4", "D5:1.5 B4:.5 A4:2"),
        ("G1", "B3 D4 G4", "B4:1 A4:1 F#4:2"),
        ("D2", "A3 D4 F#4", "A4:1.5 B4:.5 D5:2"),
        ("A1", "A3 C#4 E4", "E5:1 D5:1 B4:2"),
        ("G1", "B3 D4 G4", "-:4"),
        ("F#1", "A3 C#4 F#4", "A4:.5 F#4:.5 E4:1 -:2"),
        ("E2", "B3 E4 G4", "-:4"),
        ("A1", "A3 D4 E4", "-:4"),
    ];

    static readonly (string Bass, string Chord, string Tune)[] dusk =
    [
        ("B1", "F#3 B3 D4", "-:4"),
        ("B1", "F#3 B3 D4", "-:4"),
        ("G1", "G3 B3 D4", "B3:1.5 D4:.5 F#4:2"),
        ("A1", "E3 A3 C#4", "E4:1 C#4:1 A3:2"),
        ("B1", "F#3 B3 D4", "-:4"),
        ("D2", "F#3 A3 D4", "-:4"),
        ("E2", "G3 B3 E4", "E4:1.5 F#4:.5 G4:2"),
        ("F#1", "F#3 A#3 C#4", "F#4:3 -:1"),
        ("G1", "G3 B3 D4", "B4:2 A4:1 G4:1"),
        ("A1", "E3 A3 C#4", "A4:2 G4:1 E4:1"),
        ("B1", "F#3 B3 D4", "F#4:1 D4:1 B3:2"),
        ("B1", "F#3 B3 D4", "-:4"),
        ("E2", "G3 B3 E4", "G4:1.5 F#4:.5 E4:2"),
        ("C#2", "G3 B3 E4", "-:4"),
        ("F#1", "F#3 B3 C#4", "F#4:2 E4:1 C#4:1"),
        ("F#1", "F#3 A#3 C#4", "-:4"),
    ];

    public override IEnumerable<(string Path, byte[] Bytes)> Make()
    {
        yield return ("battle/sound/sound_bgm_84.wav", Day());
        yield return ("battle/sound/sound_bgm_boss_84.wav", Dusk());
    }

    static byte[] Day()
    {
        const double beat = 60 / 104.0;
        var synth = new Synth(day.Length * 4 * beat, loops: true);
        var hand = new Random(3);
        for (int bar = 0; bar < day.Length; bar++)
        {
            double at = bar * 4 * beat, bass = Synth.Pitch(day[bar].Bass) * 2;
            string[] chord = day[bar].Chord.Split(' ');
            foreach (double on in new[] { 0, 1.5, 3 }) synth.Pluck(at + on * beat, bass, on == 0 ? .26 : .16, .5, .4);
            // Wood in quavers, three against four.
            for (int i = 0; i < 8; i++)
                synth.Pluck(at + i * beat / 2 + hand.NextDouble() * .008, Synth.Pitch(chord[i % 3]), i % 3 == 0 ? .16 : .1, .09, .35, -.5 + .5 * (i % 3));
            foreach (int on in new[] { 1, 3 }) synth.Noise(at + on * beat, .04, 5, 250, 800, t => .16 * Math.Exp(-t / .008), .3);
            foreach (string note in chord) synth.Pad(at, Synth.Pitch(note), 4 * beat, .012);
            Sing(synth, at, day[bar].Tune, beat, .24, bar is >= 8 and < 12 ? .09 : 0);
        }
        synth.Reverb(.2);
        return synth.ToWav(-27);
    }

    static byte[] Dusk()
    {
        const double beat = 60 / 126.0;
        var synth = new Synth(dusk.Length * 4 * beat, loops: true);
        for (int bar = 0; bar < dusk.Length; bar++)
        {
            double at = bar * 4 * beat, bass = Synth.Pitch(dusk[bar].Bass) * 2;
            string[] chord = dusk[bar].Chord.Split(' ');
            for (int i = 0; i < 8; i++) synth.Pluck(at + i * beat / 2, i is 3 or 6 ? bass * 1.5 : bass, i % 2 == 0 ? .24 : .14, .2, .5);
            // Skins: two heavy strokes and a light one.
            foreach (var (on, volume) in new[] { (0.0, .5), (1.5, .3), (2.0, .45), (3.5, .22) })
            {
                synth.Glide(at + on * beat, 140, 62, .28, volume);
                synth.Noise(at + on * beat, .05, 9, 250, 700, t => volume * .6 * Math.Exp(-t / .01));
            }
            foreach (string note in chord) synth.Pad(at, Synth.Pitch(note), 4 * beat, .04);
            Sing(synth, at, dusk[bar].Tune, beat, .14, .17);
        }
        synth.Reverb(.25, 1.3);
        return synth.ToWav(-25);
    }

    internal static void Sing(Synth synth, double at, string tune, double beat, double harp, double flute)
    {
        foreach (string note in tune.Split(' '))
        {
            var (name, beats) = (note.Split(':')[0], double.Parse(note.Split(':')[1]));
            if (name != "-")
            {
                synth.Pluck(at, Synth.Pitch(name), harp, .8, .45, .15);
                if (flute > 0) synth.Flute(at, Synth.Pitch(name), beats * beat * .9, flute, -.1);
            }
            at += beats * beat;
        }
    }
}
