namespace Tests;

/// The first run as the player hears it, written down and measured.
public class HeardTests
{
    [Fact]
    public void Login_clicks_loading_and_lobby_can_be_heard_and_nothing_is_too_loud()
    {
        using var game = new RealGame();
        var tape = new List<float>();
        Sounds.Current.Tape = tape.AddRange;

        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        game.UnpackSounds();
        double login = Loudness(() => game.World.Run(6));
        Sounds.Current.StopMusic();
        game.World.Run(1);
        double silence = Loudness(() => game.World.Run(.5)), click = Loudness(() => game.Tap("LoginPanel", "Settings"), .3);
        game.World.Run(1);

        game.Tap("UICommonSettingWindow", "Close");
        game.World.Run(1);
        Sound("sound_bgm_lobby");
        game.World.Run(1);
        game.Tap("LoginPanel", "Enter");
        double loading = Loudness(() => game.Until(() => game.Shows("LobbyPanel"), "the lobby"));
        double lobby = Loudness(() => game.World.Run(8));

        Directory.CreateDirectory("out");
        File.WriteAllBytes("out/first-run.wav", SoundFile.ToWav([.. tape], 2, AudioClip.Rate));
        Assert.InRange(login, -34, -16);
        Assert.InRange(silence, -200, -80);
        Assert.InRange(click, -32, -14);
        Assert.InRange(loading, -34, -16);
        Assert.InRange(lobby, -34, -16);
        Assert.InRange(tape.Max(Math.Abs), .1f, .98f);

        void Sound(string music) => SoundManager.Need().PlayAudioItem(music, true);

        double Loudness(Action during, double after = 0)
        {
            int start = tape.Count;
            during();
            game.World.Run(after);
            return 10 * Math.Log10(tape.Skip(start).Average(s => (double)s * s) + 1e-20);
        }
    }

    /// Whoever presses hears it; what a script chooses makes no noise.
    [Fact]
    public void Every_press_in_the_lobbys_windows_clicks_once()
    {
        using var game = new RealGame();
        FirstRunTests.LogIn(game);
        foreach (string press in new[] { "LobbyPanel.Bag", "UIBagWindow.Bows", "UIBagWindow.Pet", "UIBagWindow.Back", "LobbyPanel.Tasks", "UITrialWindow.Close",
            "LobbyPanel.Shop", "UIShopWindow.Close", "LobbyPanel.Settings", "UICommonSettingWindow.Low", "UICommonSettingWindow.Whole", "UICommonSettingWindow.Close" })
        {
            game.World.Run(1.5);
            Assert.Empty(Clicks());
            game.Tap(press.Split('.')[0], press.Split('.')[1]);
            Assert.True(Clicks().Count() == 1, $"{press}: {Clicks().Count()} clicks");
        }
        Assert.Equal("", game.Errors);

        static IEnumerable<AudioObject> Clicks() => Sounds.Current.Playing.Where(sound => sound.audioID == "sound_ui_click");
    }
}
