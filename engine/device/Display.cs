namespace Engine;

/// Where the client is seen. The headless one takes every call and draws nothing.
public class Display : IDisposable
{
    /// In pixels.
    public virtual int Width { get; protected set; } = 1280;
    public virtual int Height { get; protected set; } = 720;

    /// Pixels for one point of the system's interface.
    public virtual float PixelScale => 1;

    /// False when nothing can be drawn: `GlProc` then answers 0.
    public virtual bool CanDraw => false;

    /// Hands over what the system has told since the last frame.
    public virtual void Poll(World world) { }
    public virtual void Present() { }
    public virtual nint GlProc(string name) => 0;

    public virtual void Resize(int width, int height) => (Width, Height) = (Math.Max(0, width), Math.Max(0, height));
    public virtual void Dispose() => GC.SuppressFinalize(this);
}
