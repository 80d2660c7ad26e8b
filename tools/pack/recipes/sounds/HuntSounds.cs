namespace Pack;

/// Bow, arrows, monsters and the hunter. What is heard sixty times in ten seconds is short and quiet and comes in three
/// pitches. What is good for the player rises, what harms him sinks; from 900 to 1400 Hz nothing rings but the warning.
public sealed class HuntSounds : Recipe
{
    /// Everything starts this late: the file's first moments are faded in.
    const double Now = .005;

    public override IEnumerable<(string Path, byte[] Bytes)> Make() =>
    [
        File("sound_bow_draw", Draw()),
        .. InThreePitches("sound_bow_release", Release),
        .. InThreePitches("sound_bow_other", ReleaseOfOthers),
        File("sound_arrow_flight", Flight()),
        .. InThreePitches("sound_hit_shell", HitShell),
        .. InThreePitches("sound_hit_flesh", HitFlesh),
        .. InThreePitches("sound_hit_refused", HitRefused),
        File("sound_monster_attack_3025", Snap()),
        File("sound_warning", Warning()),
        File("sound_own_wound", Wound()),
        .. InThreePitches("sound_monster_dead_normal", SmallDeath),
        File("sound_ui_self_kill_elite", BigDeath()),
        .. InThreePitches("sound_monster_show_3025", Stretch),
        .. InThreePitches("sound_monster_show_3001", Shake),
        File("player_1_show_1", Whistle("A5", "C6", "E6")),
        File("player_1_show_2", Whistle("E6", "D6", "A5")),
        File("player_2_show_1", Hum("D4", "F4")),
        File("player_2_show_2", Hum("A3", "D4")),
        .. InThreePitches("step_grass", StepOnSand),
        .. InThreePitches("step_ice", StepOnIce),
        .. InThreePitches("step_water", StepInWater),
    ];

    static (string, byte[]) File(string name, byte[] wav) => ($"battle/sound/{name}.wav", wav);

    static IEnumerable<(string, byte[])> InThreePitches(string name, Func<int, double, byte[]> make) =>
        new[] { 1, 1.07, .94 }.Select((pitch, i) => File($"{name}_{i + 1}", make(i + 1, pitch)));

    static Func<double, double> Dying(double volume, double life) => t => volume * Math.Exp(-t / life);

    /// Wood and string under tension: ticks that come closer together.
    static byte[] Draw()
    {
        var synth = new Synth(.4);
        for (int i = 0; i < 11; i++) synth.Noise(Now + .34 * Math.Sqrt(i / 11.0), .02, 20 + i, 400, 850, Dying(.3 + .03 * i, .005));
        synth.Glide(Now, 290, 470, .36, .08);
        return synth.ToWav(-31);
    }

    /// The string's short note and the air behind the arrow.
    static byte[] Release(int seed, double pitch)
    {
        var synth = new Synth(.16);
        synth.Pluck(Now, 330 * pitch, .3, .03, .2);
        synth.Noise(Now, .13, seed, 3000 * pitch, 6500 * pitch, Dying(2.2, .03));
        return synth.ToWav(-30);
    }

    static byte[] ReleaseOfOthers(int seed, double pitch)
    {
        var synth = new Synth(.12);
        synth.Pluck(Now, 294 * pitch, .4, .022, .1);
        synth.Noise(Now, .1, seed + 3, 2600 * pitch, 4000 * pitch, Dying(1, .02));
        return synth.ToWav(-38);
    }

    /// Feathers that flutter. For the heavy arrow alone.
    static byte[] Flight()
    {
        var synth = new Synth(.45);
        for (int side = -1; side <= 1; side += 2)
            synth.Noise(Now, .43, 31 + side, 2400, 5200, t => .5 * Math.Sin(t / .43 * Math.PI) * (1 + .6 * Math.Sin(t * 34 * Math.Tau)), side * .5);
        return synth.ToWav(-30);
    }

    /// A dry knock.
    static byte[] HitShell(int seed, double pitch)
    {
        var synth = new Synth(.12);
        synth.Pluck(Now, 2150 * pitch, .5, .025, .3);
        synth.Pluck(Now, 620 * pitch, .22, .025, .1);
        synth.Noise(Now, .04, seed + 6, 2800, 7000, Dying(.8, .006));
        return synth.ToWav(-29);
    }

    /// A soft slap.
    static byte[] HitFlesh(int seed, double pitch)
    {
        var synth = new Synth(.13);
        synth.Pluck(Now, 440 * pitch, .5, .028, .05);
        synth.Noise(Now, .08, seed + 9, 350, 800, Dying(1.6, .014));
        synth.Noise(Now, .02, seed + 12, 2500, 5000, Dying(.3, .003));
        return synth.ToWav(-28);
    }

    /// Dead wood, and the arrow that sings away downwards: this was for nothing.
    static byte[] HitRefused(int seed, double pitch)
    {
        var synth = new Synth(.24);
        synth.Pluck(Now, 370 * pitch, .5, .02, .05);
        synth.Glide(Now + .015, 3900 * pitch, 2300 * pitch, .2, .28);
        synth.Noise(Now, .03, seed + 15, 350, 800, Dying(.5, .006));
        return synth.ToWav(-30);
    }

    /// Two halves of a claw: the tips first, then the whole.
    static byte[] Snap()
    {
        var synth = new Synth(.28);
        synth.Noise(Now, .04, 41, 2500, 6500, Dying(.6, .004));
        synth.Noise(Now + .045, .16, 42, 1700, 5000, Dying(1.2, .04));
        synth.Pluck(Now + .045, 700, .42, .05, .15);
        return synth.ToWav(-23);
    }

    /// Three level knocks, each higher, beside the key of all music here. The blow follows .8 s after the first at the earliest.
    static byte[] Warning()
    {
        var synth = new Synth(.62);
        double[] at = [0, .16, .3], from = [932, 988, 1047];
        for (int i = 0; i < at.Length; i++)
        {
            synth.Glide(Now + at[i], from[i], from[i] * 1.03, i < 2 ? .15 : .3, .5 + .12 * i);
            synth.Pluck(Now + at[i], from[i] * 1.414, .22, .05, .1);
            synth.Noise(Now + at[i], .02, 50 + i, 1000, 2600, Dying(.5, .004));
        }
        return synth.ToWav(-16);
    }

    /// A thud into the stomach and a groan that sinks; nothing else in the hunt sinks so far.
    static byte[] Wound()
    {
        var synth = new Synth(.55);
        synth.Noise(Now, .12, 61, 160, 700, Dying(1.2, .025));
        synth.Glide(Now, 600, 190, .5, .8);
        synth.Glide(Now, 636, 196, .5, .5);                 // rubs against the first
        synth.Glide(Now, 150, 60, .2, .3);
        return synth.ToWav(-16);
    }

    /// A bubble bursts.
    static byte[] SmallDeath(int seed, double pitch)
    {
        var synth = new Synth(.3);
        synth.Glide(Now, 330 * pitch, 780 * pitch, .12, .6);
        synth.Glide(Now + .075, 560 * pitch, 830 * pitch, .09, .45);
        synth.Noise(Now, .2, seed + 18, 2300, 4500, Dying(1.2, .04));
        return synth.ToWav(-25);
    }

    /// A large one falls: weight, splinters of shell, and a fifth that says it was yours.
    static byte[] BigDeath()
    {
        var synth = new Synth(1.1);
        synth.Glide(Now, 190, 60, .35, .6);
        synth.Noise(Now, .3, 71, 200, 800, Dying(2, .06));
        var random = new Random(7);
        for (int i = 0; i < 12; i++) synth.Noise(Now + .04 + .5 * random.NextDouble() * random.NextDouble(), .03, 80 + i, 2300, 6000, Dying(2, .006), random.NextDouble() * 1.6 - .8);
        foreach (var (note, at) in new[] { ("D3", .05), ("A3", .05), ("D4", .12), ("A4", .19) }) synth.Pluck(at, Synth.Pitch(note), .35, .3, .35);
        synth.Reverb(.15);
        return synth.ToWav(-19);
    }

    /// A crab that has nothing to do tries its claws.
    static byte[] Stretch(int seed, double pitch)
    {
        var synth = new Synth(.4);
        foreach (double at in new[] { 0, .09, .24 })
        {
            synth.Noise(Now + at, .03, seed + 39, 2400 * pitch, 5200 * pitch, Dying(.6, .005));
            synth.Pluck(Now + at, 820 * pitch, .12, .02, .2);
        }
        return synth.ToWav(-36);
    }

    /// A fish shakes the water off.
    static byte[] Shake(int seed, double pitch)
    {
        var synth = new Synth(.45);
        synth.Noise(Now, .42, seed + 42, 1800 * pitch, 4600 * pitch, t => .6 * Math.Sin(t / .42 * Math.PI) * (1 + Math.Sin(t * 17 * Math.Tau)));
        return synth.ToWav(-36);
    }

    /// She waits, and whistles to herself.
    static byte[] Whistle(params string[] notes)
    {
        var synth = new Synth(1.5);
        for (int i = 0; i < notes.Length; i++) synth.Flute(Now + .26 * i, Synth.Pitch(notes[i]), i < notes.Length - 1 ? .24 : .5, .3);
        synth.Reverb(.12);
        return synth.ToWav(-30);
    }

    /// He hums into his helmet.
    static byte[] Hum(params string[] notes)
    {
        var synth = new Synth(1.7);
        for (int i = 0; i < notes.Length; i++) synth.Flute(Now + .45 * i, Synth.Pitch(notes[i]), i < notes.Length - 1 ? .42 : .8, .4);
        synth.Reverb(.3);
        return synth.ToWav(-30);
    }

    static byte[] StepOnSand(int seed, double pitch)
    {
        var synth = new Synth(.14);
        synth.Noise(Now, .05, seed + 21, 200 * pitch, 600 * pitch, Dying(.6, .012));
        synth.Noise(Now + .015, .1, seed + 24, 2400 * pitch, 5000 * pitch, t => .25 * Math.Sin(t / .1 * Math.PI));
        return synth.ToWav(-37);
    }

    /// A crust of snow breaks, with ice below it.
    static byte[] StepOnIce(int seed, double pitch)
    {
        var synth = new Synth(.14);
        synth.Noise(Now, .05, seed + 33, 250 * pitch, 700 * pitch, Dying(.5, .01));
        foreach (double at in new[] { 0, .022, .05 }) synth.Noise(Now + at, .03, seed + 36, 2800 * pitch, 6500 * pitch, Dying(.35 - 4 * at, .006));
        synth.Pluck(Now + .01, 2150 * pitch, .03, .02, .3);
        return synth.ToWav(-37);
    }

    static byte[] StepInWater(int seed, double pitch)
    {
        var synth = new Synth(.22);
        synth.Noise(Now, .06, seed + 27, 250 * pitch, 700 * pitch, Dying(.6, .015));
        synth.Glide(Now + .05, 420 * pitch, 760 * pitch, .06, .12);
        synth.Noise(Now + .02, .18, seed + 30, 2200, 5000, Dying(.25, .04));
        return synth.ToWav(-35);
    }
}
