namespace Pack;

/// What hunters and their helpers call up. Each begins with its hard edge, rises where it helps the player, and is short
/// enough for a place among the five loudest.
public sealed class HuntSkills : Recipe
{
    const double Now = .005;

    public override IEnumerable<(string Path, byte[] Bytes)> Make() =>
    [
        File("sound_skill_accuratearrow", AccurateArrow()),
        File("sound_skill_arrowrain", ArrowRain()),
        File("sound_skill_lock", Chime("D5", "A5")),
        File("sound_skill_tripple", Chime("D5", "F#5", "A5")),
        File("sound_skill_violent", Violent()),
        File("sound_skill_tp_in", Breath(1)),
        File("sound_skill_tp_out", Breath(-1)),
        File("sound_skill_gourd", Gourd()),
        File("sound_prop_gourdfishappear", Splash()),
        File("sound_prop_conch", Conch()),
        File("sound_skill_useweapon_1", Thump(1, 81)),
        File("sound_skill_useweapon_2", Thump(1.3, 82)),
        File("sound_eff_sup_shoot", Launch()),
        File("sound_eff_sup_gun_605", ShipsBell("D5", .55)),
        File("sound_eff_sup_gun_606", ShipsBell("D4", .85)),
        File("sound_eff_sup_gun_607", ShipsBell("F#4", .55)),
        File("sound_eff_sup_gun_608", ShipsBell("A4", .6)),
        File("sound_eff_explosion_1", SmallBomb()),
        File("sound_eff_mystery", Whirl()),
        File("sound_eff_hbr_1", Growing(1)),
        File("sound_eff_hbr_2", Growing(.8)),
        File("sound_eff_ninja_1", Blades()),
        File("sound_pet_shot_1", Spit(1)),
        File("sound_pet_hit_1", Slap()),
        File("sound_pet_shot_2", Spit(1.7)),
        File("sound_pet_shot_3", Cannon()),
        File("sound_pet_leap", Leap()),
        File("sound_monster_attack_3002", Spit(.7)),
        File("sound_monster_attack_3403", Sweep()),
        File("sound_monster_change_3403", Anger()),
    ];

    static (string, byte[]) File(string name, byte[] wav) => ($"battle/sound/{name}.wav", wav);
    static Func<double, double> Dying(double volume, double life) => t => volume * Math.Exp(-t / life);

    /// One heavy string, and the air that it cuts.
    static byte[] AccurateArrow()
    {
        var synth = new Synth(.6);
        synth.Pluck(Now, 220, .6, .09, .4);
        synth.Noise(Now, .5, 1, 2200, 5200, t => 1.4 * Math.Exp(-t / .16) * (1 + .5 * Math.Sin(t * 40 * Math.Tau)));
        synth.Glide(Now, 300, 120, .2, .4);
        return synth.ToWav(-21);
    }

    static byte[] ArrowRain()
    {
        var synth = new Synth(1);
        synth.Noise(Now, .06, 19, 900, 5000, Dying(1.6, .01));
        var random = new Random(9);
        for (int i = 0; i < 12; i++)
        {
            double at = Now + i * .06 + random.NextDouble() * .03, pan = random.NextDouble() * 1.6 - .8;
            synth.Noise(at, .12, 20 + i, 2400, 6000, t => .9 * Math.Sin(t / .12 * Math.PI), pan);
            synth.Noise(at + .12, .05, 40 + i, 260, 800, Dying(1, .012), pan);
        }
        return synth.ToWav(-21);
    }

    static byte[] Chime(params string[] notes)
    {
        var synth = new Synth(.5 + .07 * notes.Length);
        for (int i = 0; i < notes.Length; i++)
        {
            synth.Pluck(Now + i * .07, Synth.Pitch(notes[i]), .45, .14, .35, -.3 + .3 * i);
            synth.Pluck(Now + i * .07, Synth.Pitch(notes[i]) * 4, .06, .08, .2);
        }
        return synth.ToWav(-23);
    }

    /// Strings that are drawn up by an octave over skins.
    static byte[] Violent()
    {
        var synth = new Synth(.9);
        foreach (string note in new[] { "D3", "A3", "D4", "A4", "D5" })
            synth.Pluck(Now + Synth.Pitch(note) / 1800, Synth.Pitch(note), .4, .3, .5);
        foreach (double at in new[] { 0, .13, .22 })
        {
            synth.Glide(Now + at, 150, 70, .16, .5);
            synth.Noise(Now + at, .04, 61, 250, 700, Dying(.6, .01));
        }
        return synth.ToWav(-21);
    }

    static byte[] Breath(int direction)
    {
        var synth = new Synth(.6);
        synth.Noise(Now, .05, 69, 1500, 4000, Dying(.6, .01));
        for (int i = 0; i < 7; i++)
        {
            int step = direction > 0 ? i : 6 - i;
            synth.Noise(Now + i * .06, .16, 70 + i, 1500 + 450 * step, 2400 + 600 * step, t => .5 * Math.Sin(t / .16 * Math.PI), -.5 + i / 6.0);
        }
        synth.Pluck(direction > 0 ? .42 : Now, Synth.Pitch("A5"), .25, .12, .3);
        return synth.ToWav(-25);
    }

    /// Hollow wood, then what pours out of it.
    static byte[] Gourd()
    {
        var synth = new Synth(.7);
        synth.Pluck(Now, 294, .6, .07, .05);
        synth.Pluck(Now + .09, 392, .5, .06, .05);
        for (int i = 0; i < 6; i++) synth.Glide(.2 + i * .06, 380 + 50 * i, 620 + 60 * i, .07, .25, i % 2 * .8 - .4);
        return synth.ToWav(-23);
    }

    /// A breath, and the shell answers with its only two notes.
    static byte[] Conch()
    {
        var synth = new Synth(1.5);
        synth.Noise(Now, .2, 95, 350, 850, Dying(2, .05));
        foreach (var (at, note, length) in new[] { (.02, "D4", .25), (.27, "A4", .7) })
            for (int part = 1; part <= 3; part++) synth.Flute(at, Synth.Pitch(note) * part * .5, length, .5 / part);
        synth.Reverb(.25, 1.3);
        return synth.ToWav(-21);
    }

    static byte[] Splash()
    {
        var synth = new Synth(.7);
        synth.Noise(Now, .6, 91, 1800, 6000, Dying(1, .13));
        synth.Noise(Now, .2, 92, 220, 800, Dying(1.6, .04));
        for (int i = 0; i < 5; i++) synth.Glide(.1 + i * .07, 420 + 60 * i, 760, .06, .2, i % 2 * .8 - .4);
        return synth.ToWav(-22);
    }

    static byte[] Thump(double pitch, int seed)
    {
        var synth = new Synth(.3);
        synth.Glide(Now, 190 * pitch, 70 * pitch, .2, .3);
        synth.Pluck(Now, 410 * pitch, .3, .05, .3);
        synth.Noise(Now, .25, seed, 400 * pitch, 2600, Dying(1.4, .05));
        return synth.ToWav(-25);
    }

    static byte[] Launch()
    {
        var synth = new Synth(.5);
        synth.Noise(Now, .4, 101, 500, 850, Dying(2, .05));
        synth.Noise(Now + .02, .4, 102, 1900, 4600, t => .9 * Math.Sin(Math.Sqrt(t / .4) * Math.PI));
        return synth.ToWav(-23);
    }

    /// A ship's bell over his head; out at sea a gun answers, and what it fired strikes when `strikes` seconds have passed.
    static byte[] ShipsBell(string note, double strikes)
    {
        var synth = new Synth(strikes + 1.1);
        double pitch = Synth.Pitch(note);
        foreach (var (part, volume, ring) in new[] { (1.0, .5, 1.1), (2.0, .34, .8), (2.4, .3, .6), (3.0, .2, .4), (4.5, .12, .25) })
            synth.Pluck(Now, pitch * part, volume, ring, .2, (part - 2) * .1);
        synth.Noise(strikes - .3, .25, 111, 140, 480, Dying(.8, .07), .5);
        synth.Noise(strikes, .12, 121, 350, 3800, Dying(2, .025));
        synth.Noise(strikes, .8, 122, 130, 750, Dying(3, .12));
        synth.Glide(strikes, 170, 55, .4, .5);
        return synth.ToWav(-21);
    }

    static byte[] SmallBomb()
    {
        var synth = new Synth(.8);
        synth.Noise(Now, .12, 121, 350, 3800, Dying(2, .025));
        synth.Noise(Now, .7, 122, 130, 750, Dying(3, .1));
        synth.Glide(Now, 170, 55, .35, .5);
        return synth.ToWav(-21);
    }

    /// Water that turns ever faster.
    static byte[] Whirl()
    {
        var synth = new Synth(1.6);
        for (int side = -1; side <= 1; side += 2)
            synth.Noise(Now, 1.5, 131 + side, 240, 800, t => 1.1 * Math.Sin(t / 1.5 * Math.PI) * (1 + .7 * Math.Sin(side * t * (2 + 5 * t) * Math.Tau)), side * .7);
        return synth.ToWav(-23);
    }

    /// He draws a long breath, and is a giant.
    static byte[] Growing(double size)
    {
        var synth = new Synth(2.2);
        synth.Glide(Now, 70 * size, 210 * size, 1, .5);
        synth.Noise(Now, 1, 151, 200, 1600, t => .9 * t * t);
        foreach (var (note, late) in new[] { ("D4", 0.0), ("A4", .04), ("D5", .08), ("F#5", .12) }) synth.Pluck(1 + late, Synth.Pitch(note) * size, .4, 1.1, .25, late * 6 - .4);
        synth.Noise(1, .5, 152, 90, 500, Dying(2, .12));
        return synth.ToWav(-21);
    }

    static byte[] Blades()
    {
        var synth = new Synth(.4);
        for (int i = 0; i < 3; i++)
        {
            synth.Noise(Now + i * .07, .12, 141 + i, 3400, 7500, t => 1.2 * Math.Sin(t / .12 * Math.PI), i - 1);
            synth.Pluck(Now + i * .07, 3300 + 400 * i, .2, .05, .2, i - 1);
        }
        return synth.ToWav(-24);
    }

    static byte[] Spit(double pitch)
    {
        var synth = new Synth(.25);
        synth.Glide(Now, 480 * pitch, 760 * pitch, .09, .5);
        synth.Noise(Now + .03, .16, 151, 1900 * pitch, 4500 * pitch, Dying(1.3, .035));
        return synth.ToWav(-28);
    }

    static byte[] Slap()
    {
        var synth = new Synth(.2);
        synth.Pluck(Now, 500, .4, .03, .05);
        synth.Noise(Now, .12, 161, 1800, 4200, Dying(1.2, .02));
        return synth.ToWav(-29);
    }

    /// A small one.
    static byte[] Cannon()
    {
        var synth = new Synth(.4);
        synth.Noise(Now, .1, 167, 700, 3800, Dying(1.6, .02));
        synth.Noise(Now, .3, 165, 180, 1100, Dying(2, .06));
        synth.Glide(Now, 210, 75, .22, .5);
        return synth.ToWav(-26);
    }

    /// Off the ground, and through the air.
    static byte[] Leap()
    {
        var synth = new Synth(.4);
        synth.Glide(Now, 260, 620, .14, .4);
        synth.Noise(Now + .05, .3, 166, 1200, 3600, t => 1.2 * Math.Sin(t / .3 * Math.PI));
        return synth.ToWav(-26);
    }

    /// A giant draws back: wind, then iron and weight where he strikes.
    static byte[] Sweep()
    {
        var synth = new Synth(1.1);
        synth.Noise(Now, .9, 171, 260, 820, t => 2 * Math.Pow(Math.Sin(t / .9 * Math.PI), 2));
        foreach (double pitch in new[] { 147.0, 220, 311 }) synth.Pluck(.55, pitch, .4, .3, .6);
        synth.Noise(.55, .3, 172, 1800, 5000, Dying(1, .05));
        synth.Noise(.55, .4, 173, 130, 380, Dying(2.4, .09));
        synth.Glide(.55, 190, 60, .35, .6);
        return synth.ToWav(-20);
    }

    /// A short blast of the horn over two strokes: now it is in earnest.
    static byte[] Anger()
    {
        var synth = new Synth(1.8);
        foreach (var (note, volume) in new[] { ("D2", .2), ("D3", .35), ("A3", .35), ("D#4", .33), ("F4", .25) })
            for (int side = -1; side <= 1; side += 2) synth.Flute(Now, Synth.Pitch(note) * (1 + .005 * side), .7, volume, side * .4);
        foreach (double at in new[] { 0, .35 }) synth.Glide(Now + at, 160, 55, .3, .7);
        synth.Reverb(.2, 1.2);
        return synth.ToWav(-18);
    }
}
