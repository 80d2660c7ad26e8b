namespace Engine;

/// Where the client is seen: a window, or nothing at all.
public abstract class Display : IDisposable
{
    /// Of the picture, in pixels; 0 × 0 while minimised.
    public abstract int Width { get; }
    public abstract int Height { get; }
    /// Pixels per point of the desktop.
    public virtual float PixelScale => 1;
    public virtual int RefreshRate => 60;
    public virtual bool Focused => true;
    /// What the window's frame says.
    public virtual string Title { get; set; } = "";
    /// Nothing else is on the screen.
    public virtual bool FullScreen { get; set; }
    /// No screen saver while the client runs.
    public virtual bool KeepAwake { get; set; }
    /// The player wants to leave; the loop decides what follows.
    public bool CloseAsked { get; set; }

    /// Hands what the player did since the last frame to `input`, in order.
    public abstract void Poll(Input input);
    public abstract void Present();

    /// In points of the desktop.
    public virtual void Resize(int w, int h, bool fullScreen = false) { }

    /// The picture that the mouse carries, and which of its pixels points, from its top left.
    public virtual void SetCursor(Texture2D picture, Vector2 hotSpot) { }

    /// The mouse is over something to write into.
    public virtual bool TextCursor { get; set; }

    public virtual bool HasGl => false;
    /// Rises when the window had to be opened anew and all that the device held is gone.
    public virtual int Contexts => 1;
    /// Finds an OpenGL function.
    [NotForScripts]
    public virtual nint GlProc(string name) => 0;

    [NotForScripts]
    public virtual void Dispose() => GC.SuppressFinalize(this);
}

/// A display of a given size that shows nothing, until somebody wants to see.
public sealed class HeadlessDisplay(int width = 1280, int height = 720) : Display
{
    SdlWindow? eyes;

    public override int Width => width;
    public override int Height => height;
    public override bool HasGl => eyes is not null;
    public override int Contexts => eyes is null ? 1 : 2;

    /// From the next frame on everything is drawn, and can be read. Throws as `SdlWindow` does where the machine can't draw.
    [NotForScripts]
    public void Draw() => eyes ??= new SdlWindow(Title, width, height, "offscreen");

    [NotForScripts]
    public override nint GlProc(string name) => eyes?.GlProc(name) ?? 0;

    public override void Resize(int w, int h, bool fullScreen = false)
    {
        (width, height) = (w, h);
        eyes?.Resize(w, h);
    }

    public override void Poll(Input input) { }
    public override void Present() => eyes?.Present();

    [NotForScripts]
    public override void Dispose()
    {
        eyes?.Dispose();
        base.Dispose();
    }
}
