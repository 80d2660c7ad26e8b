namespace Tests;

public class GalleryTests
{
    [Fact]
    public void The_gallery_draws()
    {
        using var world = new TestWorld(display: new SdlWindow("gallery", 1280, 720, "offscreen"));
        Gallery.Build();
        world.Frames(90);
        Assert.Empty(world.Complaints);
        var picture = world.World.Part<Drawing>().ReadScreen()!;
        Directory.CreateDirectory("out");
        File.WriteAllBytes(Path.GetFullPath("out/gallery.png"), picture.ToPng());
    }
}
