namespace Engine;

public enum InputKind { MouseMove, MouseDown, MouseUp, Wheel, TouchDown, TouchMove, TouchUp, KeyDown, KeyUp, Text, Composition, FocusGained, FocusLost, Resized, CloseAsked }

/// Something that happened at the window since the last frame, in the order it happened.
public readonly record struct InputEvent(InputKind Kind)
{
    /// In pixels from the bottom left; of a wheel the steps turned.
    public Vector2 Position { get; init; }
    /// The mouse button (0 left, 1 right, 2 middle) or the finger.
    public long Button { get; init; }
    public Key Key { get; init; }
    public bool Repeated { get; init; }
    /// What was typed, or the input method's unfinished text.
    public string? Text { get; init; }
    /// Cursor in the unfinished text.
    public int Cursor { get; init; }
}

/// Where the client is seen: a window, or nothing at all.
public abstract class Display : IDisposable
{
    /// Of the picture, in pixels; 0 × 0 while minimised.
    public abstract int Width { get; }
    public abstract int Height { get; }
    /// Pixels per point of the desktop.
    public virtual float PixelScale => 1;
    public virtual int RefreshRate => 60;

    public abstract void Poll(List<InputEvent> events);
    public abstract void Present();

    /// Finds an OpenGL function; without a function for any name there is no OpenGL.
    public virtual nint GlProc(string name) => 0;
    public virtual bool HasGl => false;

    public virtual void StartTextInput(Rect area) { }
    public virtual void StopTextInput() { }

    public virtual void Dispose() => GC.SuppressFinalize(this);
}

/// A display of a given size that shows nothing. Tests put events into it.
public sealed class HeadlessDisplay(int width = 1280, int height = 720) : Display
{
    readonly List<InputEvent> pending = [];

    public override int Width => width;
    public override int Height => height;

    public void Resize(int w, int h)
    {
        (width, height) = (w, h);
        Send(new(InputKind.Resized));
    }

    public void Send(InputEvent e) => pending.Add(e);

    public override void Poll(List<InputEvent> events)
    {
        events.AddRange(pending);
        pending.Clear();
    }

    public override void Present() { }
}

/// Places on the keyboard, by their USB numbers.
public enum Key
{
    None = 0,
    A = 4, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Digit1 = 30, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9, Digit0,
    Enter = 40, Escape, Backspace, Tab, Space, Minus, Equals, LeftBracket, RightBracket, Backslash,
    Semicolon = 51, Apostrophe, Grave, Comma, Period, Slash, CapsLock,
    F1 = 58, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    Insert = 73, Home, PageUp, Delete, End, PageDown, Right, Left, Down, Up,
    KeypadEnter = 88,
    LeftControl = 224, LeftShift, LeftAlt, LeftMeta, RightControl, RightShift, RightAlt, RightMeta,
}
