namespace Tests;

public class WindowTests
{
    const string Vertex = "#version 330 core\nlayout(location=0) in vec2 p; void main() { gl_Position = vec4(p, 0, 1); }";
    const string Fragment = "#version 330 core\nuniform vec4 _Color; out vec4 c; void main() { c = _Color; }";

    [Theory]
    [InlineData(TextureFormat.Rgba8, 4)]
    [InlineData(TextureFormat.Window, 1)]
    public void A_window_without_a_display_draws_and_is_read_back(TextureFormat format, int samples)
    {
        using var window = new SdlWindow("test", 320, 200, "offscreen");
        using Gpu gpu = new GlGpu(window.GlProc);
        var target = gpu.CreateTarget(new(64, 32, format, Samples: samples));
        gpu.Use(target, 0, 0, 64, 32);
        gpu.Clear(new Color(0, 0, 1), depth: true);

        // Clockwise on screen, the lower left half.
        var buffer = gpu.CreateBuffer(System.Runtime.InteropServices.MemoryMarshal.AsBytes<float>([-1, -1, -1, 1, 1, -1]));
        var array = gpu.CreateVertexArray(buffer, 0, 8, [new(0, 2, 0)]);
        var program = gpu.CreateProgram("plain", Vertex, Fragment);
        gpu.Use(program);
        gpu.Use(RenderState.Opaque);
        gpu.Set(program, program.Uniforms.Single(), new Matrix4x4 { M11 = 1, M14 = 1 });
        gpu.DrawArrays(array, 0, 3);

        var picture = new Picture(64, 32, gpu.Read(target, 0, 0, 64, 32));
        Assert.Equal(new Color32(255, 0, 0), picture[5, 5]);
        Assert.Equal(new Color32(0, 0, 255), picture[60, 28]);
        Assert.Equal(new Color32(255, 0, 0), Picture.Read(picture.ToPng())[5, 5]);

        foreach (var (width, height) in new[] { (64, 32), (100, 80) })
        {
            window.Resize(width, height);
            Assert.Equal((width, height), (window.Width, window.Height));
            gpu.Show(target, width, height);
            var shown = new Picture(width, height, gpu.Read(new() { Info = new(width, height) }, 0, 0, width, height));
            Assert.Equal((new Color32(255, 0, 0), new Color32(0, 0, 255)), (shown[5, 5], shown[width - 4, height - 4]));
            window.Present();
        }
    }

    [Fact]
    public void A_wrong_driver_is_told_and_the_next_window_opens()
    {
        var failure = Assert.Throws<InvalidOperationException>(() => new SdlWindow("test", 100, 100, "nonsense"));
        Assert.StartsWith("no display: ", failure.Message);
        for (var i = 0; i < 3; i++)
        {
            using var window = new SdlWindow("test", 100, 100, "offscreen");
            using Gpu gpu = new GlGpu(window.GlProc);
            var error = Assert.Throws<InvalidDataException>(() => gpu.CreateProgram("broken", Vertex, "#version 330 core\nvoid main() { nothing(); }"));
            Assert.Contains("broken", error.Message);
        }
    }

    [Theory]
    [InlineData("游戏文件不完整。\nFiles are missing: builtin", "Files are missing: builtin")]
    [InlineData("one two", "one two")]
    [InlineData("The quick brown fox jumps over the lazy dog, and over the sleeping cat beside it.", "The quick brown fox jumps over the lazy dog, and over the sleeping cat\nbeside it.")]
    [InlineData("游戏文件不完整", "The game can't run. Please start it in a terminal to read why.")]
    public void A_box_of_plain_letters_leaves_out_what_it_can_not_write(string text, string shown) => Assert.Equal(shown, SdlWindow.PlainText(text));

    [Fact]
    public void A_window_has_a_least_size_and_the_whole_screen_is_the_whole_screen()
    {
        using var window = new SdlWindow("test", 800, 600, "offscreen") { LeastSize = (640, 480) };
        window.SetIcon(new Picture(16, 16));
        window.Resize(1, 1);
        Assert.Equal((640, 480), (window.Width, window.Height));
        window.Resize(700, 500, fullScreen: true);
        Assert.Equal((Device.ScreenWidth, Device.ScreenHeight), (window.Width, window.Height));
        window.Resize(700, 500);
        Assert.Equal((700, 500), (window.Width, window.Height));
    }

    [Fact]
    public void A_window_opened_anew_stays()
    {
        using var window = new SdlWindow("test", 100, 100, "offscreen");
        window.Reopen();
        var input = new Input();
        for (var i = 0; i < 3; i++) window.Poll(input);
        Assert.Equal(2, window.Contexts);
    }

    [Fact]
    public void The_mouse_may_carry_a_picture_and_another_one_later()
    {
        using var world = new TestWorld(display: new SdlWindow("cursor", 64, 64, "offscreen"));
        var cursor = new GameObject("cursor").AddComponent<CursorManager>(c => c.platform_PC_Cursor = new Texture2D(24, 17));
        world.Frame();
        cursor.platform_PC_Cursor = new Texture2D(1, 3);
        cursor.SetCursor();
        world.World.Display.SetCursor(new Texture2D(8, 8, null, TextureFormat.R8), default);      // has no colours: left out
        Assert.Empty(world.Complaints);
    }
}
