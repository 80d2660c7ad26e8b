/*
 * Checks cameras from three sides: the arithmetic between world and screen, which cameras draw and
 * in what order, and which pixels end up in a window or a texture. Place makes a camera on a new
 * object, and each test then runs frames in its own TestWorld. Order and selection are read from
 * the records of Drawing, which need no pixels. The last two tests ask for an offscreen window,
 * because they read colours back.
 */
namespace Tests;

public class CameraTests
{
    /// <summary>
    /// The tag is set before the camera is added, and setUp runs as part of AddComponent. Left out,
    /// setUp does nothing and the camera keeps its defaults.
    /// </summary>
    static Camera Place(string name = "Eye", string tag = "MainCamera", Action<Camera>? setUp = null) => new GameObject(name) { Tag = tag }.AddComponent<Camera>(setUp ?? (_ => { }));

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Points_go_to_the_screen_and_back(bool orthographic)
    {
        using var world = new TestWorld();
        // The size of 3 counts for the orthographic case and the angle of 60 for the perspective
        // one; both are set so that one body serves both.
        var camera = Place(setUp: c => (c.orthographic, c.orthographicSize, c.fieldOfView) = (orthographic, 3, 60));
        camera.transform.Position = new(1, 2, -5);
        camera.transform.EulerAngles = new(20, 30, 0);

        // Straight ahead is the middle; right and up are right and up.
        var ahead = camera.transform.Position + camera.transform.Forward * 4;
        var middle = camera.WorldToScreen(ahead);
        // Z is the distance along the view, here 4. One unit to the right moves the point by 360 /
        // 3 = 120 pixels in the orthographic case and by about 156 in perspective, so both pass
        // 700 from 640.
        Assert.True((middle - new Vector3(640, 360, 4)).Length() < .01f, $"{middle}");
        Assert.True(camera.WorldToScreen(ahead + camera.transform.Right).X > 700);
        Assert.True(camera.WorldToScreen(ahead + camera.transform.Up).Y > 420);
        Assert.True(camera.WorldToScreen(camera.transform.Position - camera.transform.Forward).Z < 0);

        foreach (var point in (Vector3[])[new(0, 0, 0), new(2, 1, 3), new(-1, 0, 6)])
        {
            var screen = camera.WorldToScreen(point);
            Assert.True((camera.ScreenToWorld(screen) - point).Length() < .01f);
            // The ray gets no depth, so it can only be tested as a line: the cross product
            // vanishes when the point lies on it.
            var ray = camera.ScreenToRay(new(screen.X, screen.Y));
            Assert.True(Vector3.Cross(ray.Direction, point - ray.Origin).Length() < .01f);
        }
        Assert.True(camera.Sees(new(ahead, Vector3.One)));
        // The box lies 4 - 20 = -16 along the view, behind the camera. The next one is level with
        // the middle but 30 to the right, where the view reaches less than 6.
        Assert.False(camera.Sees(new(ahead - camera.transform.Forward * 20, Vector3.One)));
        Assert.False(camera.Sees(new(ahead + camera.transform.Right * 30, Vector3.One)));
    }

    [Fact]
    public void The_main_camera_is_the_first_active_one_with_the_tag()
    {
        using var world = new TestWorld();
        Assert.True(Camera.Main == null);
        Place("other", tag: "");
        var (first, second) = (Place("first"), Place("second"));
        Assert.Same(first, Camera.Main);
        // A disabled component and an inactive object both take a camera out of the choice, so one
        // is tried on each.
        first.Enabled = false;
        Assert.Same(second, Camera.Main);
        second.gameObject.SetActive(false);
        Assert.True(Camera.Main == null);
    }

    [Fact]
    public void Bases_draw_by_depth_each_with_its_stack_and_nobody_twice()
    {
        using var world = new TestWorld();
        new GameObject("Thing").AddComponent<MeshRenderer>(r => r.mesh = new ShapeBuilder().Box(1, 1, 1).Build()).transform.Position = new(0, 0, 5);
        var near = Place("near", "", c => c.depth = 5);
        // The lowest int is a hard case for sorting: comparing by int subtraction would wrap
        // around and put this camera last.
        var far = Place("far", "", c => c.depth = int.MinValue);
        var first = Place("over 1", "", c => c.kind = CameraKind.Overlay);
        var second = Place("over 2", "", c => c.kind = CameraKind.Overlay);
        Place("in no stack", "", c => c.kind = CameraKind.Overlay);
        // The second Add of the same overlay and the camera's own entry must not lead to further
        // draws. InsertBefore puts "over 1" ahead of "over 2", and "over 2" may serve both bases.
        near.Stack.Add(second);
        near.Stack.Add(second);
        near.Stack.InsertBefore(second, first);
        near.Stack.Add(near);
        far.Stack.Add(second);
        // Enabling what is already enabled must not enter the camera twice.
        far.Enabled = true;

        world.Frame();
        Assert.Equal(["far", "over 2", "near", "over 1", "over 2"], Cameras());

        far.Enabled = false;
        // The destroyed overlay is not taken out of the stack by hand; drawing has to pass over
        // it.
        EngineObject.DestroyNow(first.gameObject);
        world.Frame();
        Assert.Equal(["near", "over 2"], Cameras());
        Assert.Empty(world.Complaints);

        // Each draw of Thing leaves a record with its camera, so the names in sequence are the
        // drawing order of the last frame.
        IEnumerable<string> Cameras() => World.Current.Part<Drawing>().Records.Where(r => r.Object == "Thing").Select(r => r.Camera);
    }

    [Fact]
    public void No_frame_shows_through_the_next()
    {
        using var world = new TestWorld(display: new SdlWindow("test", 32, 32, "offscreen"));
        var scene = Place(setUp: c => (c.clear, c.background) = (ClearMode.Color, Color.Red));
        // This camera clears depth only and draws after the scene. Once the scene camera is off,
        // nothing of its own covers the old red.
        var ui = Place("UI", "", c => (c.clear, c.depth) = (ClearMode.Depth, 1));
        world.Frame();
        Assert.Equal(new Color32(255, 0, 0), Middle());
        scene.Enabled = false;
        world.Frame();
        Assert.Equal(new Color32(0, 0, 0), Middle());
        // Red is drawn once more so that the frame without any camera has something that could
        // show through.
        scene.Enabled = true;
        world.Frame();
        scene.Enabled = ui.Enabled = false;
        world.Frame();
        Assert.Equal(new Color32(0, 0, 0), Middle());

        static Color32 Middle() => World.Current.Part<Drawing>().ReadScreen()![16, 16];
    }

    [Fact]
    public void A_camera_draws_once_on_demand_into_its_texture()
    {
        using var world = new TestWorld(display: new SdlWindow("test", 64, 64, "offscreen"));
        var lit = new Material(Shader.Find("Plain")) { Color = Color.Green };
        new GameObject("Wall").AddComponent<MeshRenderer>(r => (r.mesh, r.sharedMaterials) = (new ShapeBuilder().Box(3, 3, 1).Build(), [lit])).transform.Position = new(0, 0, 5);
        var texture = new RenderTexture(32, 32);
        var camera = Place(setUp: c => (c.target, c.clear, c.background) = (texture, ClearMode.Color, Color.Blue));
        // Disabled, the camera takes no part in frames, and no frame is run here: the picture can
        // only come from Render.
        camera.Enabled = false;
        camera.Render();
        var picture = texture.Read()!;
        Assert.Equal((new Color32(0, 255, 0), new Color32(0, 0, 255)), (picture[16, 16], picture[1, 30]));
        Assert.Empty(world.Complaints);
    }
}
