/*
 * Draws a crowd of walking figures and compares a whole frame with the bare replay of its device
 * calls. Run sets the scene, lets it draw for a while, records one frame through a replaying
 * device and then puts the plain device back, so that the measured frames aren't recorded. The
 * scene's time is driven by a clock of its own, one step a frame.
 */
using Tests;

namespace Bench;

/// Two hundred walking figures with shadows at 1280 × 720, against the bare device making the same calls again: the same
/// buffers, shaders and passes, with no scene above them.
sealed class FiguresDrawn : IBench
{
    const int Figures = 200;

    public void Run()
    {
        var clock = new SteadyClock();
        using var world = new World(new SdlWindow("bench", 1280, 720, "offscreen"), clock);
        var gpu = new GlGpu(world.Display.GlProc);
        var drawing = world.Part<Drawing>();
        drawing.Use(gpu);
        Build();
        Frames(20);

        // The calls of one frame, kept; after that the scene draws without the one who listens.
        var replaying = new ReplayingGpu(gpu);
        drawing.Use(replaying);
        Frames(1);
        replaying.Begin();
        Frames(1);
        drawing.Use(gpu);
        Frames(5);

        Measure.Title($"{Figures} figures of {Gallery.Figure.TriangleCount} triangles, their shadows of {Gallery.FigureShadow.TriangleCount}, at 1280 x 720");
        // Each side is a function that answers the work. Nothing is left to prepare here, so both
        // answer at once. A frame may take one and a half times the bare calls.
        new BenchRow("a frame : the device's calls alone", 1.5, () => () => Frames(1), () => () => { replaying.Replay(); world.Display.Present(); }).Print();

        void Frames(int count)
        {
            for (; count > 0; count--)
            {
                clock.Step();
                world.Frame();
            }
        }
    }

    static void Build()
    {
        var lit = new Material(Shader.Find("Lit"));
        var eye = new GameObject("Eye") { Tag = "MainCamera" };
        eye.transform.Position = new(0, 16, -17);
        eye.transform.EulerAngles = new(42, 0, 0);
        eye.AddComponent<Camera>(c => c.fieldOfView = 50);
        var sun = new GameObject("Sun");
        sun.transform.EulerAngles = new(48, 35, 0);
        sun.AddComponent<Light>();
        new GameObject("Air").AddComponent<Atmosphere>();
        // The ground takes no part in casting shadows; those come from the figures.
        new GameObject("Ground").AddComponent<MeshRenderer>(r =>
            (r.mesh, r.sharedMaterials, r.castShadows) = (new ShapeBuilder().Paint(Color.Parse("#4f9aa8")).Plane(90, 90, 20, 20).Build(), [lit], false));
        // Twenty in a row and ten rows: x runs from -11.875 to 11.875 and z from -10 to 8. Each
        // figure gets its own phase, so they don't all walk in step.
        for (var i = 0; i < Figures; i++)
            Gallery.AddFigure(new((i % 20 - 9.5f) * 1.25f, 0, (i / 20 - 5) * 2f), i * 37, lit).phase = i;
    }

    /// <summary>
    /// Stands still until it is stepped, so what a frame shows depends on how many came before it
    /// and not on how fast the machine is.
    /// </summary>
    sealed class SteadyClock : Clock
    {
        double now;
        public override double Real => now;
        public void Step() => now += 1 / 60.0;
    }
}
