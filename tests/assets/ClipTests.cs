using Peers;

namespace Tests;

/// Clips from a content server: each a package of its own, fetched when it is first wanted.
public class ClipTests
{
    static PackedGame Game()
    {
        var game = new PackedGame(("clips/tide/tide.video", "rate = 10\npictures = one, two\nsound = surf"), ("clips/other/other.video", "rate = 1"));
        foreach (string name in new[] { "one", "two" }) game.Write($"clips/tide/{name}.png", new Picture(2, 2).ToPng());
        game.Write("clips/tide/surf.ogg", ToneFiles.Ogg);
        return game.Pack();
    }

    static string Clip(PackedGame game) => "asset/" + Path.GetFileName(Directory.GetFiles(Path.Combine(game.Server, "asset"), "tide_*").Single());

    static VideoManager Ready(PackedGame game, string server)
    {
        game.Start(server);
        Assert.True(game.World.Wait(VideoManager.Need().LoadCatalog()));
        return VideoManager.Need();
    }

    [Fact]
    public void It_is_fetched_once_asked_for_by_two_let_go_and_asked_for_again()
    {
        using var game = Game();
        using var server = new ContentServer(game.Server);
        var videos = Ready(game, server.Url);
        Assert.DoesNotContain(game.Cached, name => name == videos.mInfoList["tide"].md5);
        server.Requests.Clear();

        var first = videos.LoadVideoClipAsync("Tide");
        var second = videos.LoadVideoClipAsync("tide");
        var clip = game.World.Wait(first)!;
        Assert.Same(clip, game.World.Wait(second));
        Assert.Equal(["one", "two"], clip.pictures.Select(p => p.Name));
        Assert.Equal([Clip(game)], server.Requests);
        Assert.Null(game.World.Wait(videos.LoadVideoClipAsync("none")));

        videos.ReleaseAllAB();
        Assert.True(clip == null);
        Assert.Equal(2, game.World.Wait(videos.LoadVideoClipAsync("tide"))!.pictures.Count);
        game.World.Wait(Ready(game, server.Url).LoadVideoClipAsync("tide"));
        Assert.Single(server.Requests, Clip(game));
    }

    [Fact]
    public void Two_who_come_at_once_share_the_list_and_the_clip()
    {
        using var game = Game();
        using var server = new ContentServer(game.Server);
        game.Start(server.Url);
        var videos = VideoManager.Need();
        async Task<VideoClip?> Ask()
        {
            await videos.LoadCatalog();
            return await videos.LoadVideoClipAsync("tide");
        }
        var both = new[] { Ask(), Ask() };
        Assert.Same(game.World.Wait(both[0]), game.World.Wait(both[1]));
        Assert.Single(server.Requests, Clip(game));
    }

    [Fact]
    public void A_cache_that_cannot_be_written_leaves_nobody_waiting()
    {
        using var game = Game();
        using var server = new ContentServer(game.Server);
        var videos = Ready(game, server.Url);
        string persistent = Folders.Persistent, file = Path.Combine(persistent, "file");
        File.WriteAllText(file, "");
        Folders.Persistent = file;                                     // no folder can be made there
        var both = new[] { videos.LoadVideoClipAsync("tide"), videos.LoadVideoClipAsync("tide") };
        Assert.All(both, task => Assert.Null(game.World.Wait(task)));
        Folders.Persistent = persistent;
        Assert.NotNull(game.World.Wait(videos.LoadVideoClipAsync("tide")));
    }

    [Theory]
    [InlineData(Fault.NotFound)]
    [InlineData(Fault.AlterByte)]
    [InlineData(Fault.HtmlPage)]
    [InlineData(Fault.Truncate)]
    public void What_arrives_damaged_is_nothing_for_all_who_wait_and_the_next_one_gets_it(Fault fault)
    {
        using var game = Game();
        using var server = new ContentServer(game.Server);
        var videos = Ready(game, server.Url);
        server.Fail(Clip(game), fault);
        var both = new[] { videos.LoadVideoClipAsync("tide"), videos.LoadVideoClipAsync("tide") };
        Assert.All(both, task => Assert.Null(game.World.Wait(task)));
        Assert.DoesNotContain(game.Cached, name => name!.Contains(videos.mInfoList["tide"].md5));
        server.Heal();
        Assert.NotNull(game.World.Wait(videos.LoadVideoClipAsync("tide")));
    }

    [Fact]
    public void A_clip_that_comes_while_all_are_let_go_waits_in_the_cache()
    {
        using var game = Game();
        using var server = new ContentServer(game.Server);
        var videos = Ready(game, server.Url);
        var load = videos.LoadVideoClipAsync("tide");
        videos.ReleaseAllAB();
        Assert.Null(game.World.Wait(load));
        Assert.Contains(videos.mInfoList["tide"].md5, game.Cached);
        Assert.True(game.World.Wait(videos.LoadCatalog()));
        Assert.NotNull(game.World.Wait(videos.LoadVideoClipAsync("tide")));
    }

    [Theory]
    [InlineData("tide\t../../outside")]
    [InlineData("../tide\t0123456789ABCDEF0123456789ABCDEF")]
    public void The_list_names_files_of_the_cache_and_nothing_else(string row)
    {
        using var game = Game();
        using var server = new ContentServer(game.Server);
        File.AppendAllText(Directory.GetFiles(Path.Combine(game.Server, "asset"), "*ForVideo.dorv").Single(), $"{row}\n");
        Assert.Equal(["other", "tide"], Ready(game, server.Url).mInfoList.Keys.Order());
    }

    [Fact]
    public void A_panel_plays_it_by_name_with_its_sound_and_takes_the_mark_away()
    {
        using var game = Game();
        using var server = new ContentServer(game.Server);
        game.Start(server.Url);
        game.World.FrameLength = .05;
        var screen = new GameObject("screen", null, new RectTransform()).AddComponent<RawImage>();
        var player = screen.gameObject.AddComponent<VideoPlayer>(p => (p.loop, p.volume) = (true, .5f));
        var mark = new GameObject("mark");
        screen.gameObject.AddComponent<UIVideoLoadingController>(c => (c.video, c.loadingMark) = (player, mark));
        game.World.Frame();
        Assert.True(mark.ActiveSelf);
        Sounds.Current.NewCategory(SoundManager.CATEGORY_EFFECT);
        screen.gameObject.AddComponent<ABVideoPlayer>(p => (p.videoName, p.player) = ("TIDE", player));
        game.World.Until(() => player.IsPlaying, "the clip");
        Assert.False(mark.ActiveSelf);
        var seen = new HashSet<string>();
        for (int i = 0; i < 10; i++)
        {
            game.World.Frame();
            seen.Add(screen.texture!.Name);
        }
        Assert.Equal(["one", "two"], seen.Order());
        Assert.Equal(("surf", .5f), (Assert.Single(Sounds.Current.Playing).SubItem.clip!.Name, Sounds.Current.Playing[0].Volume));
        Assert.Single(Sounds.Current.PlayingIn(SoundManager.CATEGORY_EFFECT));              // who switches the sounds off doesn't hear it
        screen.gameObject.SetActive(false);
        game.World.Frame();
        Assert.Empty(Sounds.Current.Playing);
    }
}
