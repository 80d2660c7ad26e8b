namespace Pack;

/// While a monster dies in a show: the field's music stops for a breath, skins roll up, and then they hurry until it is over.
public sealed class ShowSounds : Recipe
{
    const double Beat = 60 / 144.0, Now = .005;

    /// One bar each: B minor, and never home.
    static readonly (string Bass, string Chord, string Call)[] bars =
    [
        ("B1", "F#3 B3 D4", ""),
        ("B1", "F#3 B3 D4", "F#4 B4"),
        ("G1", "G3 B3 D4", ""),
        ("G1", "G3 B3 E4", "G4 B4"),
        ("E2", "G3 B3 E4", ""),
        ("E2", "G3 B3 E4", "B4 E5"),
        ("F#1", "F#3 A#3 C#4", ""),
        ("F#1", "F#3 A#3 E4", "C#5 F#5"),
    ];

    public override IEnumerable<(string Path, byte[] Bytes)> Make() =>
    [
        File("表演阶段_Intro", Roll()),
        File("表演阶段_一阶段", Hurry()),
        File("sound_monster_attack_3100_0", Thrown()),
        File("sound_monster_attack_3100_1", Gathering()),
    ];

    static (string, byte[]) File(string name, byte[] wav) => ($"battle/sound/{name}.wav", wav);

    internal static void Skin(Synth synth, double at, double volume, int seed)
    {
        synth.Glide(at, 150, 58, .26, volume);
        synth.Noise(at, .06, seed, 250, 900, t => volume * .7 * Math.Exp(-t / .012));
    }

    static byte[] Roll()
    {
        var synth = new Synth(1.5);
        Skin(synth, Now, .8, 3);
        for (double t = .3; t < 1.28; t += .09 - t * .035) Skin(synth, t, .12 + t * .3, (int)(t * 100));
        synth.Noise(.2, 1.1, 7, 500, 2600, t => .9 * t * t);
        foreach (string note in new[] { "B3", "F#4", "B4" }) synth.Pad(.1, Synth.Pitch(note), 1.2, .16);
        return synth.ToWav(-22);
    }

    static byte[] Hurry()
    {
        var synth = new Synth(bars.Length * 4 * Beat, loops: true);
        for (int bar = 0; bar < bars.Length; bar++)
        {
            double at = bar * 4 * Beat, bass = Synth.Pitch(bars[bar].Bass) * 2;
            string[] chord = bars[bar].Chord.Split(' ');
            for (int i = 0; i < 16; i++) synth.Pluck(at + i * Beat / 4, i % 4 == 3 ? bass * 1.5 : bass, i % 4 == 0 ? .15 : .08, .12, .75);
            for (int i = 0; i < 8; i++) synth.Pluck(at + i * Beat / 2, 2 * Synth.Pitch(chord[i % 3]), .2, .1, .4, -.5 + .5 * (i % 3));
            foreach (var (on, volume) in new[] { (0.0, .3), (.75, .16), (1.5, .2), (2.0, .29), (2.75, .16), (3.25, .18), (3.5, .22) }) Skin(synth, at + on * Beat, volume, bar * 10 + (int)(on * 4));
            foreach (string note in chord) synth.Pad(at, Synth.Pitch(note), 4 * Beat, .06);
            double call = at + 2 * Beat;
            foreach (string note in bars[bar].Call.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            {
                synth.Flute(call, Synth.Pitch(note) / 2, Beat * .9, .16, -.1);
                call += Beat;
            }
        }
        synth.Reverb(.22, 1.1);
        return synth.ToWav(-24);
    }

    /// The fuse, and a whistle that comes down with the keg.
    static byte[] Thrown()
    {
        var synth = new Synth(1.1);
        synth.Noise(Now, .9, 31, 3000, 7000, t => .35 * (.4 + t));
        synth.Glide(.14, 500, 1150, .3, .16);
        synth.Glide(.44, 1150, 420, .52, .2);
        return synth.ToWav(-24);
    }

    /// Everything trembles, and breaks.
    static byte[] Gathering()
    {
        var synth = new Synth(1.8);
        for (int i = 0; i < 12; i++) synth.Pluck(Now + i * .048, Synth.Pitch("D4") * (1 + i * .09), .1 + i * .02, .2, .6, i % 2 - .5);
        synth.Glide(.6, 130, 44, .5, .5);
        string[] notes = ["D5", "F#5", "A5", "D6", "F#6", "A6"];
        for (int i = 0; i < notes.Length; i++) synth.Pluck(.62 + i * .06, Synth.Pitch(notes[i]), .3, .7, .5, (i % 3 - 1) * .5);
        return synth.ToWav(-21);
    }
}
