/*
 * Checks two users of the renderer that turn a view into a texture: a blurred picture of the
 * screen shown by a RawImage, and a map of the ground baked from above. Both run by themselves
 * once frames pass, so the tests set up the objects, run frames and then look at the flags,
 * textures and global values left behind. Pixels are read back from an offscreen window, in plain
 * colours that make any mixing visible.
 */
namespace Tests;

public class CaptureTests
{
    /// <summary>
    /// A wall is 40 wide around x, so the two at -20 and 20 meet at 0, the middle of the view: red
    /// fills the left half and blue the right.
    /// </summary>
    static void Wall(string name, Color color, float x)
    {
        var paint = new Material(Shader.Find("Plain")) { Color = color };
        new GameObject(name).AddComponent<MeshRenderer>(r => (r.mesh, r.sharedMaterials) = (new ShapeBuilder().Box(40, 40, 1).Build(), [paint])).transform.Position = new(x, 0, 5);
    }

    [Fact]
    public void A_blur_is_captured_once_each_time_and_earlier_ones_live_on()
    {
        using var world = new TestWorld(display: new SdlWindow("test", 320, 160, "offscreen"));
        Wall("Red", Color.Red, -20);
        Wall("Blue", Color.Blue, 20);
        var main = new GameObject("Eye").AddComponent<Camera>();
        var ui = new GameObject("UICamera");
        main.Stack.Add(ui.AddComponent<Camera>(c => (c.kind, c.cullingMask) = (CameraKind.Overlay, 1 << Layers.Ui)));
        // The object is inactive while the effect is added and given its image, so nothing in it
        // runs half wired.
        ui.SetActive(false);
        var blur = ui.AddComponent<ImageEffect_BlurBox>(b => b.Enabled = false);
        var image = new GameObject("imgBlur").AddComponent<RawImage>(i => i.Enabled = false);
        blur.m_rawImage = image;
        ui.SetActive(true);

        world.Frame();
        Assert.False(image.Enabled);
        blur.Enabled = true;
        world.Frame();
        var first = (RenderTexture)image.texture!;
        // Taking the picture shows the image and switches the effect off again. The texture has an
        // eighth of the window's size each way: 320 / 8 = 40 and 160 / 8 = 20.
        Assert.Equal((true, false, 40, 20), (image.Enabled, blur.Enabled, first.Width, first.Height));
        var picture = first.Read()!;
        Assert.Equal((new Color32(255, 0, 0), new Color32(0, 0, 255)), (picture[2, 10], picture[37, 10]));
        // At the seam red must be neither full nor gone, which tells a blur from a plain copy.
        Assert.InRange(picture[20, 10].r, 20, 235);

        blur.Enabled = true;
        world.Frame();
        // Each capture gets a texture of its own, so whoever still shows the first one keeps its
        // picture.
        Assert.NotSame(first, image.texture);
        Assert.False(first.IsDestroyed);

        (blur.BlurSize, image.Enabled, blur.Enabled) = (0, false, true);
        // With a blur size of 0 the effect still switches itself off, but the image stays hidden.
        world.Frame();
        Assert.Equal((false, false), (image.Enabled, blur.Enabled));
        Assert.Empty(world.Complaints);
    }

    [Fact]
    public void The_ground_is_baked_from_above_for_two_seconds()
    {
        using var world = new TestWorld(display: new SdlWindow("test", 100, 100, "offscreen"));
        // It glows, so neither light nor, in a map, fog may change it.
        var ground = new Material(Shader.Find("Lit")) { Color = Color.Black };
        ground.SetColor("_EmissionColor", Color.Green);
        new GameObject("Air").AddComponent<Atmosphere>();
        new GameObject("Ground") { Layer = 14 }.AddComponent<MeshRenderer>(r => (r.mesh, r.sharedMaterials) = (new ShapeBuilder().Plane(500, 500).Build(), [ground]));
        // This camera draws nothing, having an empty mask; it only lends its place and angle of
        // view. The window is square, so 90 degrees hold across as well: 100 to each side at a
        // distance of 100.
        var eye = new GameObject("Eye").AddComponent<Camera>(c => (c.fieldOfView, c.cullingMask) = (90, 0));
        eye.transform.Position = new(0, 50, 0);

        var rig = new GameObject("Bake");
        var above = new GameObject("Above", rig.transform);
        above.transform.EulerAngles = new(90, 0, 0);
        above.AddComponent<Camera>(c => (c.orthographic, c.clear) = (true, ClearMode.Color)).Enabled = false;
        var bake = rig.AddComponent<TerrainMapRenderer>(b => (b.followCam, b.layer, b.drawDistance, b.resolution) = (eye, 1 << 14, 100, 64));
        world.Frame();

        // Level view, 100 ahead and 100 to each side: 200 wide, however high the camera stands.
        Assert.Equal(100, bake.size, .1f);
        // The eye's height of 50 plus 100.
        Assert.Equal(150, bake.centerPos.Y, .1f);
        var globals = World.Current.Part<Drawing>().Globals;
        Assert.Same(bake.tempTex, globals.GetTexture("_TerrainDiffuse"));
        Assert.Equal(bake.size, globals.GetFloat("_OrthographicCamSize"));
        Assert.Equal(new Color32(0, 255, 0), bake.tempTex!.Read()![32, 32]);

        // Just past the two seconds, after which the rig switches itself off. The global texture
        // is only gone once the rig is destroyed.
        world.Run(2.1);
        Assert.False(rig.ActiveSelf);
        EngineObject.DestroyNow(rig);
        world.Frame();
        Assert.True(globals.GetTexture("_TerrainDiffuse") == null);
        Assert.Empty(world.Complaints);
    }
}
