namespace Tests;

/// Ten full seconds of hunting through the game's own mixer: what warns the player must stand out.
public class BattleHeardTests
{
    static readonly (string Sound, double At)[] alarms = [("sound_warning", 2), ("sound_own_wound", 3.5), ("sound_warning", 6), ("sound_own_wound", 8)];

    static IEnumerable<(string Sound, double At)> Crowd()
    {
        for (int i = 0; i < 60; i++) yield return (i % 3 == 0 ? "sound_bow_release" : "sound_bow_other", i / 6.0);
        for (int i = 0; i < 30; i++) yield return (i % 2 == 0 ? "sound_hit_shell" : "sound_hit_flesh", .25 + i / 3.0);
        for (int i = 0; i < 6; i++)
        {
            yield return ("sound_monster_dead_normal", .8 + i * 1.5);
            yield return ("sound_eff_add_money_1", .85 + i * 1.5);
            for (int coin = 0; coin < 14; coin++) yield return ("sound_prop_gold", 1.9 + i * 1.5 + coin * .035);
        }
        yield return ("sound_eff_explosion_2", 5.95);
    }

    /// `alarm`, `crowd`: whether these are heard; both play in any case, so that all else steps back for the alarm.
    static float[] Listen(RealGame game, bool alarm, bool crowd)
    {
        var sounds = SoundManager.Get()!;
        sounds.StopAllEffect();
        (string Sound, double At)[] score = [.. Crowd(), .. alarms];
        foreach (string name in score.Select(s => s.Sound).Append("sound_bgm_84").Distinct())
        {
            sounds.PlayAudioItem(name);
            var item = Sounds.Current.FindItem(name)!;
            Task.WaitAll([.. item.subItems.Select(one => one.clip!.Unpacked)]);
            bool isAlarm = alarms.Any(a => a.Sound == name);
            item.volume = (isAlarm ? alarm : crowd) ? 1 : 0;
            Sounds.Current.StopItem(name);
        }
        Sounds.Current.StopMusic();
        game.World.Run(1);
        sounds.PlayAudioItem("sound_bgm_84", true);
        sounds.GetCurrentMusic()!.Volume = crowd ? 1 : 0;

        var tape = new List<float>();
        Sounds.Current.Tape = tape.AddRange;
        double began = Time.Frame;
        foreach (var (sound, at) in score.OrderBy(s => s.At))
        {
            while (Time.Frame - began < at) game.World.Frame();
            sounds.PlayAudioItem(sound);
        }
        game.World.Run(10 - (Time.Frame - began));
        Sounds.Current.Tape = null;
        return [.. tape];
    }

    /// The loudest fifth of a second within the next half, in decibels, of what lies between two frequencies.
    internal static double Loudness(float[] tape, double at, double low, double high)
    {
        const int rate = AudioClip.Rate;
        int start = (int)(at * rate), length = rate / 2, window = rate / 5;
        var band = new double[length];
        for (int i = 0; i < length; i++) band[i] = (tape[(start + i) * 2] + tape[(start + i) * 2 + 1]) / 2;
        for (int pass = 0; pass < 2; pass++)
        {
            double middle = Math.Sqrt(low * high), w = Math.Tau * middle / rate, alpha = Math.Sin(w) * (high - low) / middle / 2;
            double x1 = 0, x2 = 0, y1 = 0, y2 = 0;
            for (int i = 0; i < length; i++)
            {
                double x = band[i], y = (alpha * (x - x2) + 2 * Math.Cos(w) * y1 - (1 - alpha) * y2) / (1 + alpha);
                (x2, x1, y2, y1) = (x1, x, y1, y);
                band[i] = y;
            }
        }
        return Enumerable.Range(0, 10).Max(n => 10 * Math.Log10(band.Skip(n * (length - window) / 10).Take(window).Average(s => s * s) + 1e-12));
    }

    [Fact]
    public void Every_sound_that_the_controller_names_can_be_heard()
    {
        using var game = new RealGame();
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        var sounds = SoundManager.Get()!;
        var named = game.World.World.FindComponent<AudioController>()!.categories.SelectMany(c => c.items).ToList();
        Assert.True(named.Count > 60);
        foreach (var item in named)
        {
            sounds.PlayAudioItem(item.name);
            Assert.All(item.subItems, one => Assert.True(one.clip != null, item.name));
        }
    }

    /// When it shoots, when its shot strikes, when it leaps and when it lands.
    [Fact]
    public void Every_companion_can_be_heard()
    {
        using var game = new RealGame();
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        var own = ZERER_Config.Need().monsterSoundInfo;
        Assert.All(ZERER_Config.Need().petInfo.values, pet =>
        {
            string leaps = own.TryGetSoundAttack(pet.petId, 1, out string leap) ? leap : $"sound_pet_shot_{pet.petId}_1";
            string lands = own.TryGetSoundAttackNet(pet.petId, 1, out string strike) ? strike : $"sound_pet_hit_{pet.petId}_1";
            Assert.All([$"sound_pet_shot_{pet.petId}", $"sound_pet_hit_{pet.petId}", leaps, lands], sound => Assert.True(SoundManager.Get()!.PlayAudioItem(sound), sound));
        });
    }

    [Fact]
    public void What_a_sailfish_spits_is_heard_when_it_lands()
    {
        using var battle = new BattleWorld();
        var fish = battle.Monster(3002, 0, -9);
        fish.CreateBullet(battle.Self, ResLoader.GetAssetPrefab("shot_3002_prefab"), null, null, 0);
        battle.Game.World.Until(() => Sounds.Current.Playing.Any(sound => sound.audioID == "sound_monster_attack_3002_net"), "its splash", 5);
    }

    [Fact]
    public void Warnings_and_wounds_stand_out_of_a_full_battle_that_is_not_too_loud()
    {
        using var game = new RealGame();
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        SoundManager.Get()!.SetAudioMixer(ResLoader.LoadAudioMixer("RPGAudioMixer_mixer"));
        float[] all = Listen(game, true, true), signs = Listen(game, true, false), rest = Listen(game, false, true);
        Directory.CreateDirectory("out");
        File.WriteAllBytes("out/battle.wav", SoundFile.ToWav(all, 2, AudioClip.Rate));

        var report = new List<string>();
        foreach (var (sound, at) in alarms)
        {
            var (low, high) = sound == "sound_warning" ? (900, 1400) : (380, 600);
            report.Add($"{sound} {Loudness(signs, at, low, high) - Loudness(rest, at, low, high):0}");
        }
        double average = 10 * Math.Log10(all.Average(s => (double)s * s)), peak = all.Max(Math.Abs);
        string heard = $"{string.Join(", ", report)}; on average {average:0.0} dB, peak {peak:0.00}";
        File.WriteAllText("out/battle.txt", heard);
        Assert.True(report.TrueForAll(line => int.Parse(line.Split(' ')[1]) >= 6) && average is > -30 and < -16 && peak < .98, heard);
    }
}
