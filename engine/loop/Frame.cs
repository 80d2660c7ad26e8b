namespace Engine;

/// A subsystem with work to do in each frame.
public interface IFramePart
{
    void Advance();
}

// What happens in a frame, in this order. Every subsystem's work stands here and nowhere else.
public sealed partial class World
{
    /// The number of the phase that runs; 0 between frames.
    public int Phase { get; private set; }

    public void Frame()
    {
        // 0: the clocks move, and stand still until the next frame
        Clock.BeginFrame();

        Phase = 1;                      // what arrived since
        Log.DeliverOthers();
        Display.Poll(Input);
        TellFocusAndPause();
        if (change is { } next) ChangeSceneNow(next);

        Phase = 2;                      // physics
        Passes.FirstFrames();
        for (int steps = Clock.TakeSteps(); steps > 0; steps--)
        {
            Passes.Steps();
            Advance<Contacts>();
        }

        Phase = 3;                      // input and pointer events
        Input.Advance();
        Advance<Pointers>();

        Phase = 4;
        Passes.FirstFrames();
        Passes.Frames();

        Phase = 5;                      // waits that are over
        Part<Routines>().Resume(atEndOfFrame: false);
        Part<DelayedCalls>().Advance();
        MainThread.Drain();

        Phase = 6;                      // motion: tweens, clips, animators, timelines
        Advance<NavAgents>();           // first, so that a tween or a clip can carry a walker away
        Advance<Tweens>();
        Advance<ClipPlayers>();
        Advance<Animators>();
        Advance<Directors>();

        Phase = 7;
        Passes.FirstFrames();
        Passes.LateFrames();

        Advance<Sounds>();              // from where things are now

        Phase = 8;
        DestroyDoomed();
        Part<ClipPlayers>().Begin();

        Phase = 9;                      // canvas: layout, then meshes
        Advance<Canvases>();

        Phase = 10;                     // drawing
        Passes.FirstFrames();
        Advance<Drawing>();
        Passes.Guis();
        Part<GuiPainter>().Draw();
        Part<Drawing>().Show();

        Phase = 11;
        Part<Routines>().Resume(atEndOfFrame: true);
        Phase = 0;
    }

    /// A subsystem's failure is logged and ends its own work for this frame, not the frame.
    void Advance<T>() where T : class, IFramePart, new()
    {
        try { Part<T>().Advance(); }
        catch (Exception e) { Log.Exception(e); }
    }

    void DestroyDoomed()
    {
        for (int i = 0; i < Doomed.Count; i++)
        {
            try { EngineObject.DestroyNow(Doomed[i]); }
            catch (Exception e) { Log.Exception(e); }
        }
        Doomed.Clear();
        Passes.Clear();
    }
}
