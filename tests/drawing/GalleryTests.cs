/*
 * Runs the scene of Gallery as a whole and judges the finished picture. The first test looks up
 * colours at places in the world by projecting them with the main camera, then compares two
 * moments to see what moves. The others take the window away in different ways: resized, reopened,
 * without a size, or never read before. Comparisons leave room for small differences where the
 * scene may have moved on.
 */
namespace Tests;

public class GalleryTests
{
    /// <summary>
    /// The weights add up to 1, so the result runs from 0 for black to 1 for white.
    /// </summary>
    static float Bright(Color32 c) => (c.r * .3f + c.g * .59f + c.b * .11f) / 255;

    /// Places are asked of the cameras, so that the test knows what belongs where and not which pixel it was once.
    [Fact]
    public void Everything_in_the_gallery_is_where_and_as_it_should_be()
    {
        using var world = new TestWorld(display: new SdlWindow("gallery", 1280, 720, "offscreen"));
        Gallery.Build();
        // Time for sparks to spread and for the trail to form behind the comet.
        world.Frames(40);
        var drawing = world.World.Part<Drawing>();
        var picture = drawing.ReadScreen()!;
        Directory.CreateDirectory("out");
        // Written before the checks, so that the picture is there to look at when one of them
        // fails.
        File.WriteAllBytes("out/gallery.png", picture.ToPng());
        var camera = Camera.Main!;

        var walker = GameObject.Find("Walker")!;
        // The offsets turn with the figure: .2 up from the chest bone and .3 towards where it
        // faces, which lands on the front of the body.
        var skin = At(Bone(walker, "Chest") + Vector3.Transform(new(0, .2f, 0), walker.transform.Rotation) + walker.transform.Forward * .3f);
        Assert.True(skin.r > skin.b + 60, $"the figure is orange, not {skin}");
        // Rows count from the bottom, as WorldToScreen does, so this is row 610, within the star
        // whose centre the overlay puts near (160, 600).
        var star = picture[160, 720 - 110];
        Assert.True(star.r > 180 && star.g > 140 && star.b < 120, $"the badge lies over everything, not {star}");

        // The shadow falls away from the light: dark there, bright on the other side.
        var sun = world.World.FindComponent<Light>()!.transform.Forward;
        // The light's direction is flattened onto the ground and made 1.1 long; adding it gives a
        // spot in the shadow, taking it away one in the sun.
        var fall = Vector3.Normalize(new(sun.X, 0, sun.Z)) * 1.1f;
        Assert.True(Bright(At(walker.transform.Position + fall)) < Bright(At(walker.transform.Position - fall)) * .8f, "no shadow");

        var air = world.World.FindComponent<Atmosphere>()!;
        // The camera stands at z = -8, so this point is about 74 away, past the fog's end at 60.
        // The next one is about 10 away, before its start at 12.
        Assert.True(Distance(At(new(3, 1.2f, 66)), air.fogColor) < .12f, "no fog far away");
        Assert.True(Distance(At(new(3, 0, 1)), air.fogColor) > .2f, "fog nearby");

        // The pool shows the ground behind it, tinted: neither the ground itself nor its own colour alone.
        Color32 pool = At(new(2.4f, .14f, -1.6f)), ground = At(new(4.4f, 0, -1.6f));
        Assert.True(pool.g > 100 && pool.r < ground.r - 15, $"{pool} beside {ground}");

        // Another moment: the figure, the sparks and the trail have moved on, the rocks have not.
        var spot = camera.WorldToScreen(GameObject.Find("Comet")!.transform.Position);
        Assert.True(Bright(picture[(int)spot.X, (int)spot.Y]) > .75f, "no trail at the comet");
        world.Frames(10);
        var later = drawing.ReadScreen()!;
        Assert.True(Changed(new(-3.4f, .6f, 1)) > 50, "the sparks stand still");
        Assert.True(Changed(walker.transform.Position + Vector3.UnitY * .6f) > 50, "the figure stands still");
        // Exactly 0 is asked for: camera and surroundings stand still, so any difference means
        // that drawing itself is not repeatable.
        Assert.Equal(0, Changed(new(13.8f, .4f, 14)));
        Assert.Empty(world.Complaints);

        Color32 At(Vector3 point)
        {
            var p = camera.WorldToScreen(point);
            return picture[(int)p.X, (int)p.Y];
        }

        // Counts differing pixels in a square of 40 by 40, 1600 in all, around the point. It
        // compares picture with later, so it can be called only once later has been read.
        int Changed(Vector3 point)
        {
            var p = camera.WorldToScreen(point);
            var changed = 0;
            for (var y = -20; y < 20; y++)
                for (var x = -20; x < 20; x++)
                    if (picture[(int)p.X + x, (int)p.Y + y] != later[(int)p.X + x, (int)p.Y + y]) changed++;
            return changed;
        }

        static Vector3 Bone(GameObject of, string name) => of.GetComponentsInChildren<Transform>().First(t => t.Name == name).Position;
        static float Distance(Color a, Color b) => new Vector3(a.r - b.r, a.g - b.g, a.b - b.b).Length();
    }

    [Fact]
    public void A_lost_a_resized_and_a_minimised_window_harm_nothing()
    {
        var window = new SdlWindow("gallery", 320, 180, "offscreen");
        using var world = new TestWorld(display: window);
        Gallery.Build();
        world.Frames(3);
        var drawing = world.World.Part<Drawing>();
        var before = drawing.ReadScreen()!;

        window.Resize(200, 300);
        world.Frame();
        var tall = drawing.ReadScreen()!;
        Assert.Equal((200, 300), (tall.Width, tall.Height));

        // Everything the device held is gone with the window, and is made again.
        window.Resize(320, 180);
        window.Reopen();
        // No time passes, so the reopened window shows the scene as it stood after the tall frame.
        world.Clock.Advance(0);
        world.Frame(0);
        var after = drawing.ReadScreen()!;
        Assert.Equal((320, 180), (after.Width, after.Height));
        var different = 0;
        for (var i = 0; i < before.Pixels.Length; i++)
            if (Math.Abs(before.Pixels[i] - after.Pixels[i]) > 40) different++;
        // Pixels holds four bytes for each pixel: of 320 * 180 * 4 = 230400, at most 11520 may
        // differ by more than 40. The tall frame lies between the two pictures, so moving things
        // need not match.
        Assert.InRange(different, 0, before.Pixels.Length / 20);
        Assert.Empty(world.Complaints);
    }

    [Fact]
    public void Without_a_size_nothing_is_drawn_until_it_comes_back()
    {
        var display = new HeadlessDisplay(320, 180);
        using var world = new TestWorld(display: display);
        Gallery.Build();
        world.Frame();
        Assert.NotEmpty(world.World.Part<Drawing>().Records);
        display.Resize(0, 0);
        world.Frames(3);
        // The records must be empty, not left over from the last frame that had a size.
        Assert.Empty(world.World.Part<Drawing>().Records);
        // A size of 0 by 0 gives no usable aspect ratio; scripts may still ask the camera and must
        // not get NaN.
        Assert.True(float.IsFinite(Camera.Main!.WorldToScreen(Vector3.One).X));
        display.Resize(1, 1);
        world.Frame();
        Assert.NotEmpty(world.World.Part<Drawing>().Records);
        Assert.Empty(world.Complaints);
    }

    [Fact]
    public void A_test_that_gives_up_leaves_a_picture_though_nothing_was_drawn_before()
    {
        using var world = new TestWorld(display: new HeadlessDisplay(320, 180));
        Gallery.Build();
        world.Frames(3);
        // A limit of 0 and a condition that never holds make it give up at once. The message
        // carries the path of the picture between the two phrases split on below.
        var end = Assert.Throws<TimeoutException>(() => world.Until(() => false, "rain", 0));
        string file = end.Message.Split("The player sees ")[1].Split(". The log")[0];
        var picture = Picture.Read(File.ReadAllBytes(file));
        // Deleted before the check, so a failure leaves no file behind.
        File.Delete(file);
        // Four bytes are read as one int, a whole pixel, so distinct values are distinct colours.
        // More than 1000 of them rule out an empty or plain picture.
        int colours = System.Runtime.InteropServices.MemoryMarshal.Cast<byte, int>(picture.Pixels).ToArray().Distinct().Count();
        Assert.True((picture.Width, picture.Height) == (320, 180) && colours > 1000, $"{picture.Width}×{picture.Height}, {colours} colours");
        Assert.Empty(world.Complaints);
    }
}
