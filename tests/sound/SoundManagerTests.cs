namespace Tests;

public class SoundManagerTests
{
    const string Queue = "id\tcategory\tcapacity\n2\tdefault_category_effect\t2\n";

    /// Packages with a controller, two clips, and one sound that the controller knows only by name.
    static PackedGame Game(string controller = "")
    {
        var game = new PackedGame(("common/sound/RPGAudioControllerRuntime.prefab", "object Controller\n  AudioController\n" + controller));
        game.Write("common/sound/click.wav", Wav(.5));
        game.Write("common/sound/theme.wav", Wav(2));
        game.Pack().Start();
        return game;
    }

    static byte[] Wav(double seconds) => SoundFile.ToWav([.. Enumerable.Repeat(.5f, (int)(seconds * 8000))], 1, 8000);

    const string Drum = """
            categories
              - name=drums
                items
                  - name=drum volume=0.5
                    subItems
                      - volume=1
        """;

    [Fact]
    public void What_is_kept_hidden_for_a_while_sounds_once_when_it_is_seen()
    {
        using var game = Game();
        var o = new GameObject("burst");
        o.AddComponent<Delay>(d => d.delayTime = .3f);
        o.AddComponent<DelayPlayAudio>(d => (d.clip, d.inheritDelayTime) = ("click", true));
        game.World.Run(.25);
        Assert.Empty(Sounds.Current.Playing);
        game.World.Run(.1);
        Assert.Single(Sounds.Current.Playing);
        game.World.Run(.35);
        Assert.Single(Sounds.Current.Playing);
    }

    [Fact]
    public void A_key_with_nothing_but_a_clip_plays_and_a_missing_one_lets_the_caller_fall_back()
    {
        using var game = Game();
        var sounds = SoundManager.Need();
        Assert.True(sounds.PlayAudioItem("click") && sounds.PlayAudioItem("click"));
        Assert.True(sounds.PlayAudioItem("theme", true));
        Assert.Equal("theme", sounds.GetCurrentMusic()!.audioID);
        Assert.False(sounds.PlayAudioItem("sound_bgm_95", true) || sounds.PlayAudioItem("") || sounds.PlayAudioItem("unknown", Vector3.Zero, false));
        Assert.Equal("theme", sounds.GetCurrentMusic()!.audioID);
        Assert.True(game.World.Wait(sounds.PlayAudioItemAsync("click", false)));
        Assert.DoesNotContain(game.World.Complaints, c => c.Contains("sound_bgm"));

        game.World.Run(5);                                       // music goes on, effects end
        Assert.Equal("theme", Assert.Single(Sounds.Current.Playing).audioID);
    }

    [Fact]
    public void Volumes_and_switches_hold_from_the_first_play_and_are_remembered()
    {
        using var game = Game();
        var sounds = SoundManager.Need();
        sounds.MUSIC_VOLUME = .5f;
        sounds.EFFECT_VOLUME = 0;
        Assert.False(sounds.PlayAudioItem("click"));
        sounds.PlayAudioItem("theme", true);
        Assert.Equal(.5f, sounds.GetCurrentMusic()!.Volume);
        sounds.MUSIC_VOLUME = .2f;
        Assert.Equal(.2f, sounds.GetCurrentMusic()!.Volume);
        sounds.MUSIC_VOLUME = 0;
        Assert.Equal(.01f, sounds.GetCurrentMusic()!.Volume);

        game.NewScene();
        Assert.True(SoundManager.Get() != sounds);
        Assert.Equal((0, 0), (SoundManager.Need().EFFECT_VOLUME, SoundManager.Need().MUSIC_VOLUME));
    }

    [Fact]
    public void Effects_are_as_loud_in_the_next_scene()
    {
        using var game = Game(Drum);
        List<AudioSubItemInfo> infos = [new("drum", 0, 0, 0, "click")];
        float Loudness()
        {
            var drum = SoundManager.Need().PlayAndGetAudioItem("drum", infos, false)!;
            return drum.Volume * drum.Item.category!.volume;
        }
        Loudness();
        SoundManager.Need().EFFECT_VOLUME = .5f;
        float before = Loudness();
        game.NewScene();
        Assert.Equal(before, Loudness());
    }

    [Fact]
    public void What_repeats_is_there_as_soon_as_the_player_turns_effects_up_and_as_loud_as_if_it_had_just_begun()
    {
        using var game = Game(Drum.Replace("volume=0.5", "volume=0.5 loop=LoopSubItem"));
        var sounds = SoundManager.Need();
        sounds.EFFECT_VOLUME = 0;
        var surf = Play();
        foreach (float volume in new[] { .5f, .1f, 1 })
        {
            sounds.EFFECT_VOLUME = volume;
            Assert.Equal(Play()!.Volume, surf!.Volume);
        }

        AudioObject? Play() => sounds.PlayAndGetAudioItem("drum", [new("drum", 0, 0, 0, "click")], false);
    }

    [Fact]
    public void What_repeats_at_its_place_follows_the_slider_without_a_jump()
    {
        using var game = Game();
        var sounds = SoundManager.Need();
        sounds.CreateAudioItem("click", true);                                           // as music it repeats
        sounds.EFFECT_VOLUME = .5f;
        sounds.PlayAudioItem("click", Vector3.Zero, false);
        var fall = Assert.Single(Sounds.Current.Playing);
        Assert.True(fall.Repeats);
        foreach (float volume in new[] { .4f, 0, 1 })
        {
            sounds.EFFECT_VOLUME = volume;
            Assert.Equal(volume, fall.Volume * fall.Item.category!.volume);
        }
    }

    [Fact]
    public void A_sound_that_the_controller_knows_by_name_gets_its_clips_from_the_table()
    {
        using var game = Game(Drum);
        var sounds = SoundManager.Need();
        List<AudioSubItemInfo> infos = [new("drum", 0, 0, 0, "click"), new("drum", 0, 0, 7, "theme")];
        var drum = sounds.PlayAndGetAudioItem("drum", infos, false)!;
        Assert.Equal(("drums", .5f), (drum.CategoryName, drum.Volume));
        sounds.StopAllEffect();
        Assert.True(drum == null);

        sounds.ResetAudioController(SoundManager.PFB_PATH_RUNTIME);                     // the next one comes a frame later
        Assert.True(game.World.Wait(sounds.PlayAudioItemAsync("drum", infos, false)));
    }

    [Fact]
    public void A_handle_stops_its_sound_also_before_it_has_begun_and_never_anothers()
    {
        using var game = Game(Drum);
        var sounds = SoundManager.Need();
        var quiet = sounds.PlayAndGetAudioItem("click", .5f, false)!;
        game.World.Frames(2);
        Assert.Equal(.5f, Assert.Single(Sounds.Current.Playing).Volume);
        Assert.Equal(1, Sounds.Current.FindItem("click")!.volume);
        quiet.Stop();
        game.World.Frames(2);
        Assert.Empty(Sounds.Current.Playing);

        var missing = sounds.PlayAndGetAudioItem("nothing", 1, false)!;
        var click = sounds.PlayAndGetAudioItem("click", 1, false)!;
        missing.Stop();
        quiet.Stop();                                            // long over
        game.World.Frames(2);
        Assert.Single(Sounds.Current.Playing);
        click.Stop();
        Assert.DoesNotContain(Sounds.Current.Playing, s => s.IsPlaying);
    }

    [Fact]
    public void What_is_switched_off_stays_silent_under_the_next_controller()
    {
        using var game = Game(Drum);
        var sounds = SoundManager.Need();
        SettingManager.Need().bEnableSound = false;
        sounds.ResetAudioController(SoundManager.PFB_PATH_RUNTIME);
        game.World.Run(.5);
        Assert.True(sounds.PlayAudioItem("click", Vector3.Zero, false));
        Assert.Equal(0, Loudness());
        SettingManager.Need().bEnableSound = true;
        sounds.ResumeSound();
        sounds.UpdateEffectVolumes();
        game.World.Run(.3);
        Assert.True(sounds.PlayAudioItem("click", Vector3.Zero, false));
        Assert.InRange(Loudness(), .3f, 1);

        static float Loudness()
        {
            Task.WaitAll([.. Sounds.Current.Playing.Select(sound => sound.SubItem.clip!.Unpacked)]);
            var block = new float[2000];
            Sounds.Current.Mixer.Mix(block);
            return block.Max();
        }
    }

    [Fact]
    public void An_alarm_makes_room_for_itself_and_gives_it_back()
    {
        using var game = Game(Drum.Replace("- name=drums", "- name=drums bus=battle"));
        var assets = new LooseAssets();
        assets.Add("Game.mixer", "snapshots\n  - name=Default\n  - name=Danger\n    volumes\n      - bus=battle volume=0.2\n");
        var sounds = SoundManager.Need();
        sounds.SetAudioMixer(assets.Load<AudioMixer>("Game"));
        Assert.True(sounds.GetAudioClip("theme")!.Unpacked.Wait(10_000));
        sounds.PlayAndGetAudioItem("drum", [new("drum", 0, 0, 0, "theme")], false);
        sounds.GetAudioItem("click")!.snapshot = "Danger";
        Assert.Equal(.25f, Loudness(.1), 2);
        sounds.PlayAudioItem("click");
        Sounds.Current.StopItem("click");
        Assert.Equal(.05f, Loudness(.1), 2);
        Assert.Equal(.05f, Loudness(.55), 2);
        Assert.Equal(.25f, Loudness(.6), 2);

        float Loudness(double after)
        {
            game.World.Run(after);
            var block = new float[4000];
            Sounds.Current.Mixer.Mix(block);
            return block[^1];
        }
    }

    /// As on the first evening over a slow line.
    [Fact]
    public void What_was_asked_for_before_its_package_came_is_heard_afterwards_once()
    {
        using var game = Game();
        using var server = new Peers.ContentServer(game.Server);
        Directory.Delete(Path.Combine(game.Out, "StreamingAssets"), recursive: true);
        string package = Directory.GetFiles(game.Server, "sound_md5_*", SearchOption.AllDirectories).Single();
        server.Fail(Path.GetRelativePath(game.Server, package).Replace('\\', '/'), Peers.Fault.NotFound);
        game.Start(server.Url);
        var sounds = SoundManager.Need();
        AppSetting.abDownloadWaitTimeForSync = 0;
        server.Heal();
        server.Delay = .3;           // it comes after all that is asked for
        Assert.False(sounds.PlayAudioItem("theme", true));
        for (int hits = 0; hits < 3; hits++) _ = sounds.PlayAudioItemAsync("click", false);
        string[] Heard() => [.. Sounds.Current.Playing.Select(s => s.audioID).Order()];
        game.World.Until(() => Heard().Length > 1, "both");
        Assert.Equal(["click", "theme"], Heard());
    }

    [Fact]
    public void A_full_slot_stops_its_oldest_sound()
    {
        using var game = Game();
        TableSource.Instead = key => key == "audioQueue_txt" ? new TextAsset(Queue) : null;
        var sounds = SoundManager.Need();
        sounds.PlayAudioItem("click");
        var first = Sounds.Current.Playing[0];
        game.World.Frame();
        sounds.PlayAudioItem("click");
        Assert.True(first.IsPlaying);
        sounds.PlayAudioItem("click");
        sounds.PlayAudioItem("theme", true);                     // music is not counted
        Assert.False(first.IsPlaying);
        game.World.Frame();
        Assert.Equal(["click", "click", "theme"], Sounds.Current.Playing.Select(s => s.audioID));
    }
}
