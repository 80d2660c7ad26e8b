/*
 * Packs a two-picture clip, loads it through AsyncVideoLoader and lets a VideoPlayer show it on a
 * RawImage, frame by frame with a fixed frame length.
 */
namespace Tests;

public class VideoTests
{
    [Fact]
    public void A_clip_from_a_package_shows_its_pictures_in_time()
    {
        using var game = new PackedGame(("art/show.video", "rate = 10\npictures = one, two"));
        // PackedGame takes texts, so the pictures are written into its content folder by hand,
        // which has to happen before Pack.
        foreach (string name in new[] { "one", "two" })
            File.WriteAllBytes(Path.Combine(game.Content, "art", name + ".png"), new Picture(2, 2).ToPng());
        game.Pack().Start();
        var loader = new AsyncVideoLoader("show_video");
        game.World.Until(() => !loader.KeepWaiting, "the clip");
        var clip = loader.obj!;
        Assert.Equal(["one", "two"], clip.pictures.Select(p => p.Name));

        // At a rate of 10 each picture lasts .1 s and the clip .2 s. Frames of .06 s reach .06
        // (first picture), .12 (second) and, two frames on, .24, past the end, where the last
        // picture stays.
        game.World.FrameLength = .06;
        var screen = new GameObject("screen", null, new RectTransform()).AddComponent<RawImage>();
        var player = screen.gameObject.AddComponent<VideoPlayer>(p => p.clip = clip);
        game.World.Frame();
        Assert.Same(clip.pictures[0], screen.texture);
        game.World.Frame();
        Assert.Same(clip.pictures[1], screen.texture);
        Assert.True(player.IsPlaying);
        game.World.Frames(2);
        Assert.False(player.IsPlaying);
        Assert.Same(clip.pictures[1], screen.texture);
    }
}
