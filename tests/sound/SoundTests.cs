namespace Tests;

public class SoundTests
{
    [Theory]
    [InlineData("ogg"), InlineData("mp3"), InlineData("wav")]
    public void Every_kind_of_file_is_heard_as_recorded(string ending)
    {
        var clip = AudioClip.Read(new AssetData("tone", ending, ending switch
        {
            "ogg" => ToneFiles.Ogg,
            "mp3" => ToneFiles.Mp3,
            _ => SoundFile.ToWav(Tone(.5, 500, 8000), 1, 8000),
        }));
        Assert.True(clip.Unpacked.Wait(10_000));
        Assert.InRange(clip.Length, .48, .65);
        var middle = Samples(clip)[12_000..18_000];
        Assert.InRange(Frequency(middle), 490, 510);
        Assert.InRange(middle.Max(), .4, .6);
    }

    [Fact]
    public void Noise_with_the_name_of_a_sound_gives_one_line_and_nothing_to_play()
    {
        using var world = new TestWorld();
        var noise = new byte[5000];
        new Random(3).NextBytes(noise);
        "OggS"u8.CopyTo(noise);
        File("noise", AudioClip.Read(new AssetData("noise", "ogg", noise)));
        Assert.True(Sounds.Current.Play("noise") == null);
        Assert.Single(world.Complaints);
    }

    [Theory, InlineData("ogg"), InlineData("mp3"), InlineData("wav")]
    public void However_a_file_is_damaged_its_reading_ends_with_one_line_at_most(string ending)
    {
        using var world = new TestWorld();
        byte[] whole = ending switch { "ogg" => ToneFiles.Ogg, "mp3" => ToneFiles.Mp3, _ => SoundFile.ToWav(Tone(.5, 500, 8000), 1, 8000) };
        var random = new Random(5);
        for (int i = 0; i < 60; i++)
        {
            byte[] file = whole[..random.Next(1, whole.Length + 1)];
            for (int n = random.Next(20); n > 0; n--) file[random.Next(i % 2 == 0 ? Math.Min(100, file.Length) : file.Length)] = (byte)random.Next(256);
            world.ForgetLog();
            var clip = AudioClip.Read(new AssetData("damaged", ending, file));
            Assert.True(clip.Unpacked.Wait(10_000), $"damage {i}: no end");
            var item = File("damaged", clip);
            Sounds.Current.Play("damaged");
            item.loop = AudioLoop.LoopSubItem;
            Sounds.Current.Play("damaged")?.Stop(.01);
            Mix(.1);
            world.Frame();
            Assert.True(world.Complaints.Count() <= 1, $"damage {i}: {string.Join('\n', world.Complaints)}");
        }
    }

    [Fact]
    public void Damage_in_the_middle_keeps_what_was_before_it()
    {
        using var world = new TestWorld();
        var cut = SoundFile.ToWav(Tone(1, 440), 1, AudioClip.Rate)[..40_000];
        var clip = AudioClip.Read(new AssetData("cut", "wav", cut));
        Assert.True(clip.Unpacked.Wait(10_000));
        Assert.InRange(clip.Length, .4, .42);
    }

    /// Long sounds are unpacked as they are heard.
    [Theory, InlineData("wav"), InlineData("packed")]
    public void Music_is_heard_from_any_place_on_and_over_its_seam(string kind)
    {
        using var world = new TestWorld();
        // The tone tells the place: 200 Hz in the first half, 400 in the second, each in whole waves.
        float[] tune = [.. Tone(6, 200, 24_000), .. Tone(6, 400, 24_000)];
        byte[] file = SoundFile.ToWav([.. tune.SelectMany(s => new[] { s, s })], 2, 24_000);
        var clip = AudioClip.Read(new AssetData("tune", "wav", kind == "wav" ? file : Pack.Vorbis.Pack(file)));
        Assert.Equal((12, 0), (clip.Length, clip.Samples.Length));
        File("tune", clip).loop = AudioLoop.LoopSubItem;

        var sound = Sounds.Current.Play("tune", start: 5)!;
        Assert.InRange(Heard(.9), 195, 205);
        Heard(.2);
        Assert.InRange(Heard(5.5), 395, 405);
        Assert.Equal(11.6, sound.Time, 2);
        float[] seam = Mix(.8);
        Assert.InRange(Enumerable.Range(1, seam.Length / 2 - 1).Max(i => Math.Abs(seam[i * 2] - seam[i * 2 - 2])), 0, .04f);
        Assert.InRange(Heard(1), 195, 205);
        Assert.Equal(1.4, sound.Time, 2);

        sound.Repeats = false;
        Heard(10.5);
        Assert.False(sound.Voice.Over);
        Heard(.2);
        Assert.True(sound.Voice.Over);

        static double Heard(double seconds) => Frequency([.. Mix(seconds).Where((_, i) => i % 2 == 0)]);
    }

    [Fact]
    public void Without_an_item_or_a_clip_the_answer_is_nothing()
    {
        using var world = new TestWorld();
        var sounds = Sounds.Current;
        sounds.AddItem(sounds.NewCategory("effects"), new AudioItem { name = "empty", subItems = [new(), new()] });
        Assert.True(sounds.Play("empty") == null && sounds.Play("unknown") == null && sounds.PlayMusic("empty") == null);
    }

    [Fact]
    public void A_sound_ends_after_its_length_and_an_old_handle_can_not_touch_the_next_one()
    {
        using var world = new TestWorld();
        File("click", Clip(.5));
        int completed = 0;
        var first = Sounds.Current.Play("click")!;
        first.CompletelyPlayed = _ => completed++;
        var memory = new AudioObjectRef { Object = first };
        world.Run(.4);
        Assert.True(first.IsPlaying);
        world.Run(.2);
        Assert.True(first == null && memory.Object is null);
        Assert.Equal(1, completed);

        var second = Sounds.Current.Play("click")!;
        first!.Stop();
        first.Volume = 0;
        world.Frame();
        Assert.True(second.IsPlaying);
        second.CompletelyPlayed = _ => completed++;
        second.Stop();
        world.Run(1);
        Assert.True(second == null);
        Assert.Equal(1, completed);
    }

    [Fact]
    public void Loudness_is_the_plays_times_the_recordings_times_the_categorys()
    {
        using var world = new TestWorld();
        var item = File("tone", Clip(5, .8f));
        item.subItems[0].volume = .5f;
        item.category!.volume = .5f;
        var sound = Sounds.Current.Play("tone", .5f)!;
        Assert.Equal(.1f, Loudness(), 3);
        sound.Volume = 1;
        Assert.Equal(.4f, Loudness(), 3);
        item.category.volume = 1;
        Assert.Equal(.8f, Loudness(), 3);

        Sounds.Current.FadeOutCategory("effects", .2);
        world.Run(.1);
        Assert.InRange(Loudness(), .3f, .5f);
        world.Run(.2);
        Assert.Equal(0, Loudness());
        Assert.True(sound.IsPlaying);

        float Loudness()
        {
            world.Frame();
            Mix(.05);                                       // loudness moves within a block
            return Mix(.05).Max();
        }
    }

    [Fact]
    public void The_listener_hears_where_a_sound_is()
    {
        using var world = new TestWorld();
        File("tone", Clip(5, .5f));
        var ears = new GameObject("AudioListener").AddComponent<AudioListener>();
        ears.transform.EulerAngles = new(0, 180, 0);
        Sounds.Current.Play("tone", 1, new(20, 0, 0));
        world.Frame();
        var (left, right) = Sides();
        Assert.True(left > 2 * right && right > 0, "facing away from +z, +x is on the left");

        ears.transform.Position = new(20, 0, 0);
        world.Frame();
        (left, right) = Sides();
        Assert.Equal((.5f, .5f), (MathF.Round(left, 3), MathF.Round(right, 3)));
        ears.transform.Position = new(500, 0, 0);
        world.Frame();
        Assert.Equal((0, 0), Sides());

        (float, float) Sides()
        {
            Mix(.05);
            var block = Mix(.05);
            return (block.Where((_, i) => i % 2 == 0).Max(), block.Where((_, i) => i % 2 == 1).Max());
        }
    }

    [Fact]
    public void One_music_plays_and_pauses_and_the_next_takes_its_place()
    {
        using var world = new TestWorld();
        File("lobby", Clip(3), "music").loop = AudioLoop.LoopSubItem;
        File("battle", Clip(3), "music");
        var sounds = Sounds.Current;
        var lobby = sounds.PlayMusic("lobby")!;
        world.Run(7);
        Assert.True(ReferenceEquals(lobby, sounds.Music));
        sounds.PauseMusic(.2);
        Assert.Empty(sounds.PlayingIn("music"));
        world.Run(.5);
        double at = lobby.Time;
        world.Run(1);
        Assert.Equal(at, lobby.Time);
        sounds.ResumeMusic(.2);
        Assert.Single(sounds.PlayingIn("music"));

        sounds.PlayMusic("battle");
        Assert.Equal("battle", sounds.Music!.audioID);
        world.Run(.3);
        Assert.True(lobby == null);
        world.Run(3);
        Assert.True(sounds.Music == null);
    }

    [Fact]
    public void A_controllers_sounds_leave_with_it()
    {
        using var world = new TestWorld();
        var category = new AudioCategory { name = "ui", items = [new AudioItem { name = "click", subItems = [new AudioSubItem { clip = Clip(9) }] }] };
        var controller = new GameObject("Controller").AddComponent<AudioController>(c => c.categories.Add(category));
        var click = Sounds.Current.Play("click")!;
        EngineObject.DestroyNow(controller.gameObject);
        Assert.True(Sounds.Current.Play("click") == null && Sounds.Current.FindCategory("ui") is null);
        world.Run(.5);
        Assert.True(click == null);
    }

    [Fact]
    public void Snapshots_turn_buses_up_and_down()
    {
        using var world = new TestWorld();
        File("wind", Clip(9, .5f)).category!.bus = "world";
        var assets = new LooseAssets();
        assets.Add("Game.mixer", "snapshots\n  - name=Default\n  - name=Game_UI\n    volumes\n      - bus=world volume=0.2\n");
        var mixer = assets.Load<AudioMixer>("Game")!;
        Sounds.Current.Play("wind");
        Assert.False(mixer.TransitionTo("Nowhere", 0));
        Assert.True(mixer.TransitionTo("Game_UI", .02));
        world.Frames(3);
        Mix(.05);
        Assert.Equal(.1f, Mix(.05).Max(), 3);
        mixer.TransitionTo("Default", .02);
        world.Frames(3);
        Mix(.05);
        Assert.Equal(.5f, Mix(.05).Max(), 3);

        // Turned back half-way, it goes on from there.
        mixer.TransitionTo("Game_UI", 0);
        mixer.TransitionTo("Default", 10);
        world.Run(1);
        mixer.TransitionTo("Game_UI", 10);
        world.Frame();
        Mix(.05);
        Assert.InRange(Mix(.05).Max(), .13f, .15f);
    }

    [Fact]
    public void What_climbs_takes_its_recordings_in_order_until_it_rests()
    {
        using var world = new TestWorld();
        var item = File("coin", Clip(.1));
        item.climbs = true;
        item.subItems = [.. Enumerable.Range(0, 3).Select(_ => new AudioSubItem { clip = Clip(.1) })];
        var played = new List<int>();
        foreach (double rest in new[] { .1, .1, .1, 1, .1 })
        {
            played.Add(Array.IndexOf(item.subItems, Sounds.Current.Play("coin")!.SubItem));
            world.Run(rest);
        }
        Assert.Equal([0, 1, 2, 2, 0], played);
    }

    [Fact]
    public void Many_loud_sounds_together_do_not_clip_or_click()
    {
        using var world = new TestWorld();
        File("tone", new AudioClip("tone", 1, [.. Tone(2, 220).Select(s => (short)(s * 60_000))]));
        for (int i = 0; i < 20; i++) Sounds.Current.Play("tone");
        float before = 0, jump = 0, peak = 0;
        for (int i = 0; i < 50; i++)
            foreach (float sample in Mix(.02).Where((_, n) => n % 2 == 0))
            {
                if (i > 0) jump = Math.Max(jump, Math.Abs(sample - before));
                peak = Math.Max(peak, Math.Abs(before = sample));
            }
        Assert.InRange(peak, .5, .98);
        Assert.InRange(jump, 0, .06);                       // a 220 Hz tone at full loudness moves by 0.03 a sample
    }

    [Fact]
    public void A_sound_comes_to_its_end_whether_the_machine_has_a_device_or_not()
    {
        using var world = new TestWorld();
        File("click", Clip(.3));
        Sounds.Current.Open();
        var click = Sounds.Current.Play("click")!;
        world.Until(() => click == null, "the end of the sound", 5);
        Assert.Empty(world.Complaints);
    }

    [Fact]
    public void Nobody_waits_for_a_sound_server_that_says_nothing()
    {
        using var answer = new ManualResetEventSlim();
        using var output = new SdlSound(new SoundMixer(), () =>
        {
            answer.Wait();
            return null;
        });
        Assert.False(output.Plays());
        answer.Set();
    }

    [Fact]
    public void What_goes_wrong_while_devices_are_looked_for_costs_the_sound_only()
    {
        using var world = new TestWorld();
        using var output = new SdlSound(new SoundMixer(), () => throw new UnauthorizedAccessException("no entry"));
        world.Until(() => output.Plays() || world.LogEntries.Any(entry => entry.Message == "no sound yet: no entry"), "the reason");
        Assert.False(output.Plays());
    }

    // ---- what the tests play

    static AudioItem File(string name, AudioClip clip, string category = "effects")
    {
        var item = new AudioItem { name = name, subItems = [new AudioSubItem { clip = clip }] };
        Sounds.Current.AddItem(Sounds.Current.NewCategory(category), item);
        return item;
    }

    /// A constant: its loudness can be read off any sample.
    static AudioClip Clip(double seconds, float level = .5f)
    {
        var samples = new short[(int)(seconds * AudioClip.Rate)];
        Array.Fill(samples, (short)(level * short.MaxValue));
        return new AudioClip("constant", 1, samples);
    }

    static float[] Tone(double seconds, double frequency, int rate = AudioClip.Rate) =>
        [.. Enumerable.Range(0, (int)(seconds * rate)).Select(i => .5f * (float)Math.Sin(Math.Tau * frequency * i / rate))];

    static float[] Mix(double seconds)
    {
        var block = new float[(int)(seconds * AudioClip.Rate) * 2];
        Sounds.Current.Mixer.Mix(block);
        return block;
    }

    static float[] Samples(AudioClip clip)
    {
        var mixer = new SoundMixer();
        mixer.Add(new Voice(clip) { Left = 1, Right = 1 });
        var block = new float[clip.Frames * 2];
        mixer.Mix(block);
        return [.. block.Where((_, i) => i % 2 == 0)];
    }

    static double Frequency(float[] samples)
    {
        int rises = 0;
        for (int i = 1; i < samples.Length; i++)
            if (samples[i - 1] < 0 && samples[i] >= 0) rises++;
        return rises / ((double)samples.Length / AudioClip.Rate);
    }
}
