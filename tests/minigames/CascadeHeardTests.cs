using System.Globalization;

namespace Tests;

/// The mini-game through the game's own mixer: what pays must be heard.
public class CascadeHeardTests
{
    /// Where each sign lies, and how long it may take to come out.
    static (double Low, double High, double Within) Band(string sound) => sound switch
    {
        "moxa_money_fly" => (1400, 4000, 1.5),
        _ when sound.StartsWith("moxa_result_") => (150, 880, 1),
        "moxa_bomb_100" => (150, 880, .5),
        _ => (220, 740, .25),
    };

    /// A long round against the server as it was heard, and the end of a richer one.
    const string Round = """
        bg_1 0
        drop 0.93 1.07 1.17 1.27 1.37 1.6 2.47 2.57 2.67 2.83 3.27 3.53 4.4 4.53 4.67 4.77 4.93 5.03 5.27 5.37 6.2 6.37 6.5 6.63 6.87 7.03 7.3 8.67 8.8 8.93 9.03 9.3 9.43 9.77 11.03 11.23 11.5 12.33 12.43 12.53 12.63 12.97 13.17 13.47 14.33 14.6 15 15.17 15.5 16.3 16.5 16.67 16.9 17 17.17 17.47 18.33 18.43 18.57 18.83 19.07
        bomb_0 1.53
        bomb_1 2.03
        bomb_2 3.97
        bomb_3 5.77
        bomb_4 7.7
        bomb_5 8.23 11.9 13.9 15.9 17.9
        kill_fly 9.67
        kill_bomb 10.47
        result_great 19.63
        money_fly 20.67
        drop 26.1 26.3 26.5 26.6 28.1 28.2 28.4 28.6
        bomb_100 27.8
        result_perfect 29.4
        money_fly 30.4
        """;

    static readonly (string Sound, double At)[] score = [.. from line in Round.Split('\n')
                                                            let words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries)
                                                            from at in words[1..]
                                                            orderby double.Parse(at, CultureInfo.InvariantCulture)
                                                            select ("moxa_" + words[0], double.Parse(at, CultureInfo.InvariantCulture))];

    static float[] Listen(RealGame game, Func<string, bool> isHeard)
    {
        var sounds = SoundManager.Need();
        sounds.StopAllEffect();
        Sounds.Current.StopMusic();
        foreach (string name in score.Select(s => s.Sound).Distinct())
        {
            sounds.PlayAudioItem(name);
            var item = Sounds.Current.FindItem(name)!;
            Task.WaitAll([.. item.subItems.Select(one => one.clip!.Unpacked)]);
            item.volume = isHeard(name) ? 1 : 0;
            Sounds.Current.StopItem(name);
        }
        game.World.Run(1);
        game.World.World.Random.Seed(7);                                // the same pitches each time
        var tape = new List<float>();
        Sounds.Current.Tape = tape.AddRange;
        double began = Time.Frame;
        foreach (var (sound, at) in score)
        {
            while (Time.Frame - began < at) game.World.Frame();
            sounds.PlayAudioItem(sound, sound.StartsWith("moxa_bg_"));
        }
        game.World.Run(4);
        Sounds.Current.Tape = null;
        return [.. tape];
    }

    [Fact]
    public void Bursts_the_word_and_the_coins_stand_out_and_nothing_clips()
    {
        using var game = new RealGame();
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        SoundManager.Need().SetAudioMixer(ResLoader.LoadAudioMixer("RPGAudioMixer_mixer"));
        float[] all = Listen(game, _ => true);
        Directory.CreateDirectory("out");
        File.WriteAllBytes("out/cascade.wav", SoundFile.ToWav(all, 2, AudioClip.Rate));

        var report = new List<string>();
        foreach (string kind in new[] { "moxa_bomb_", "moxa_result_", "moxa_money_fly" })
        {
            float[] alone = Listen(game, s => s.StartsWith(kind)), rest = Listen(game, s => !s.StartsWith(kind));
            foreach (var (sound, at) in score.Where(s => s.Sound.StartsWith(kind) && s.Sound != "moxa_bomb_0"))
            {
                var (low, high, within) = Band(sound);
                double Above(double later) => BattleHeardTests.Loudness(alone, at + later, low, high) - BattleHeardTests.Loudness(rest, at + later, low, high);
                report.Add($"{Enumerable.Range(0, (int)(within * 4)).Max(i => Above(i * .25)):0} {sound} at {at:0.0}");
            }
        }
        double average = 10 * Math.Log10(all.Average(s => (double)s * s)), peak = all.Max(Math.Abs);
        string heard = $"{string.Join("\n", report)}\non average {average:0.0} dB, peak {peak:0.00}";
        File.WriteAllText("out/cascade.txt", heard);
        Assert.True(report.Count == 14 && report.TrueForAll(line => int.Parse(line.Split(' ')[0]) >= 6) && average is > -34 and < -16 && peak < .98, heard);
    }
}
