namespace Pack;

/// The tune of the login screen and the lobby: sixteen unhurried bars in five notes, a harp, a flute that joins for the
/// middle part, strings far behind. It is heard for minutes on end, so nothing in it asks for attention.
public sealed class LobbyMusic : Recipe
{
    const double Beat = 60 / 76.0;
    const int BeatsInBar = 4;

    // One bar a line: bass, harp chord, tune ("note:beats", "-" for a rest).
    static readonly (string Bass, string Chord, string Tune)[] bars =
    [
        ("D2", "A3 D4 F#4 E4", "A4:1.5 B4:.5 D5:2"),
        ("B1", "F#3 B3 D4 A4", "B4:1 A4:1 F#4:2"),
        ("G1", "B3 D4 F#4 A4", "D5:1.5 E5:.5 B4:1 A4:1"),
        ("A1", "A3 D4 E4 A4", "E4:1 F#4:1 A4:2"),

        ("F#1", "A3 D4 F#4 E4", "A4:1.5 B4:.5 D5:1 E5:1"),
        ("G1", "B3 D4 G4 A4", "F#5:2 E5:1 D5:1"),
        ("E2", "B3 E4 G4 F#4", "B4:1.5 D5:.5 E5:1 D5:1"),
        ("A1", "A3 C#4 E4 B4", "A4:3 -:1"),

        ("B1", "F#3 B3 D4 A4", "F#5:1.5 E5:.5 D5:1 B4:1"),
        ("F#1", "A3 C#4 F#4 E4", "E5:1.5 D5:.5 A4:2"),
        ("G1", "B3 D4 F#4 A4", "B4:1 D5:1 F#5:1 E5:1"),
        ("D2", "A3 D4 F#4 E4", "D5:3 -:1"),

        ("E2", "B3 D4 G4 F#4", "B4:1.5 D5:.5 E5:2"),
        ("F#1", "A3 C#4 E4 A4", "A4:1 B4:1 D5:2"),
        ("G1", "B3 D4 F#4 A4", "E5:1 D5:1 B4:1 A4:1"),
        ("A1", "A3 D4 E4 B4", "A4:2 -:2"),
    ];

    public override IEnumerable<(string Path, byte[] Bytes)> Make()
    {
        var synth = new Synth(bars.Length * BeatsInBar * Beat, loops: true);
        var hand = new Random(9);                           // nobody plays like a clock
        for (int bar = 0; bar < bars.Length; bar++)
        {
            double at = bar * BeatsInBar * Beat;
            bool middle = bar is >= 8 and < 12;
            Accompany(synth, at, bars[bar].Bass, bars[bar].Chord.Split(' '), hand);
            Sing(synth, at, bars[bar].Tune, middle, hand);
        }
        synth.Reverb(.28, 1.3);
        yield return ("common/sound/sound_bgm_lobby.wav", synth.ToWav(-22));
    }

    static void Accompany(Synth synth, double at, string bass, string[] chord, Random hand)
    {
        synth.Pluck(at, Synth.Pitch(bass) * 2, .3, 1.6, .35);
        synth.Pad(at, Synth.Pitch(bass) * 2, BeatsInBar * Beat, .035);
        foreach (string note in chord[..3]) synth.Pad(at, Synth.Pitch(note), BeatsInBar * Beat, .022);
        // Up and back over the chord, in quavers; the first beat belongs to the bass.
        int[] order = [0, 1, 2, 3, 2, 1, 2];
        for (int i = 0; i < order.Length; i++)
            synth.Pluck(at + (i + 1) * Beat / 2 + hand.NextDouble() * .012, Synth.Pitch(chord[order[i]]), .07 + hand.NextDouble() * .025, .9, .35, -.35 + .1 * i);
    }

    static void Sing(Synth synth, double at, string tune, bool withFlute, Random hand)
    {
        foreach (string note in tune.Split(' '))
        {
            var (name, beats) = (note.Split(':')[0], double.Parse(note.Split(':')[1]));
            if (name != "-")
            {
                double pitch = Synth.Pitch(name), start = at + hand.NextDouble() * .015;
                synth.Pluck(start, pitch, withFlute ? .12 : .24, 1.3, .5, .15);
                if (withFlute) synth.Flute(start, pitch, beats * Beat * .92, .09, -.1);
            }
            at += beats * Beat;
        }
    }
}
