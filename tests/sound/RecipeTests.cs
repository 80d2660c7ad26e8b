using Pack;

namespace Tests;

/// The sounds of the game as they come out of the mix.
public class RecipeTests
{
    static readonly Lazy<Dictionary<string, AudioClip>> clips = new(() =>
    {
        Recipe[] recipes = [new InterfaceSounds(), new LobbyMusic(), new Surf(), new HuntSounds(), new HuntRewards(), new HuntBoss(), new HuntMusic(), new HuntSkills()];
        var made = recipes.AsParallel().SelectMany(r => r.Make()).ToDictionary(file => Path.GetFileNameWithoutExtension(file.Path),
            file => AudioClip.Read(new AssetData(file.Path, "wav", file.Bytes)));
        Task.WaitAll([.. made.Values.Select(clip => clip.Unpacked)]);
        return made;
    });

    [Theory]
    [InlineData("sound_ui_click", -20), InlineData("sound_ui_open", -20), InlineData("sound_ui_close", -20), InlineData("sound_ui_reward", -20)]
    [InlineData("sound_bgm_lobby", -22), InlineData("sound_env_surf", -29)]
    public void Each_is_as_loud_as_it_should_be_and_begins_and_ends_softly(string name, double decibels)
    {
        using var world = new TestWorld();
        var clip = clips.Value[name];
        bool loops = clip.Length > 10;
        Sounds.Current.AddItem(Sounds.Current.NewCategory("all"), new AudioItem { name = name, loop = loops ? AudioLoop.LoopSubItem : 0, subItems = [new() { clip = clip }] });
        Sounds.Current.Play(name);
        // A little longer than the sound: a loop runs over its seam.
        var mix = new float[(clip.Frames + AudioClip.Rate) * 2];
        Sounds.Current.Mixer.Mix(mix);

        Assert.InRange(mix.Max(Math.Abs), .05f, .95f);
        double loudest = Enumerable.Range(0, mix.Length / 19200).Max(i => Power(mix.AsSpan(i * 19200, 19200)));
        Assert.InRange(10 * Math.Log10(loudest), decibels - 3, decibels + 3);

        float Step(int frame) => Math.Abs(mix[frame * 2] - mix[frame * 2 - 2]);
        float usual = Enumerable.Range(1, clip.Frames - 1).Max(Step);
        Assert.True(Step(clip.Frames) <= usual, "a click at the end or at the seam");
        if (!loops) Assert.True(Math.Abs(mix[0]) < .001 && mix[^1] == 0);
    }

    /// Packing works in blocks, each of which needs the one before it.
    [Theory, InlineData(24_000), InlineData(5_000), InlineData(700)]
    public void A_packed_loop_keeps_its_first_moment_and_joins_without_a_click(int frames)
    {
        float[] Wave(int waves, float loud) => [.. Enumerable.Range(0, frames).Select(i => loud * MathF.Sin(MathF.Tau * waves * i / frames))];
        var (left, right) = (Wave(frames / 100, .5f), Wave(frames / 70, .3f));
        using var file = SoundFile.Open(Vorbis.Pack(SoundFile.ToWav([.. left.Zip(right).SelectMany(pair => new[] { pair.First, pair.Second })], 2, 24_000)));
        var heard = new float[frames * 4];
        int count = 0;
        for (var block = new float[512]; file.Read(block) is > 0 and var read; count += read) block.AsSpan(0, read).CopyTo(heard.AsSpan(count));

        Assert.Equal(frames * 2, count);
        double Error(int frame) => Math.Abs(heard[frame * 2] - left[frame]) + Math.Abs(heard[frame * 2 + 1] - right[frame]);
        double usual = Enumerable.Range(0, frames).Average(Error);
        Assert.InRange(usual, 0, .05);
        Assert.InRange(Enumerable.Range(0, 20).Average(Error), 0, .08);
        Assert.InRange(Enumerable.Range(frames - 20, 20).Average(Error), 0, .08);
        Assert.InRange(heard[0] - heard[count - 2], -.1, .1);
    }

    static double Power(ReadOnlySpan<float> samples)
    {
        double sum = 0;
        foreach (float sample in samples) sum += sample * sample;
        return sum / samples.Length;
    }
}
