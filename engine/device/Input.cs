using System.Collections.Concurrent;

namespace Engine;

/// Keys by the numbers that scripts and stored settings use.
public enum Key
{
    None = 0,
    Backspace = 8, Tab = 9, Return = 13, Escape = 27, Space = 32,
    Comma = 44, Minus = 45, Period = 46, Slash = 47,
    D0 = 48, D1, D2, D3, D4, D5, D6, D7, D8, D9,
    Semicolon = 59, Equals = 61, LeftBracket = 91, Backslash = 92, RightBracket = 93, Backquote = 96,
    A = 97, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Delete = 127,
    Up = 273, Down, Right, Left, Insert, Home, End, PageUp, PageDown,
    F1 = 282, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12, F13, F14, F15,
    CapsLock = 301, RightShift = 303, LeftShift, RightControl, LeftControl, RightAlt, LeftAlt, RightCommand, LeftCommand,
    Menu = 319,
}

public enum InputKind
{
    KeyDown, KeyUp,
    /// Typed text, ready to insert.
    Text,
    /// Text that an input method is still working on; empty when it has finished.
    Composition,
    PointerMove, PointerDown, PointerUp, Wheel,
    /// The window lost the focus.
    Leave,
}

/// One thing that the player did. Pointer 0 is the mouse, fingers count from 1.
/// Positions are pixels from the bottom left of the window.
public readonly record struct InputEvent(InputKind Kind)
{
    public Key Key { get; init; }
    public bool Repeat { get; init; }
    /// For keys: what was held with them. On a Mac the command key does what the control key does elsewhere.
    public bool Control { get; init; }
    public bool Shift { get; init; }
    /// A release that the player did not mean.
    public bool Cancelled { get; init; }
    public string Text { get; init; } = "";
    public int Pointer { get; init; }
    /// 0 left, 1 right, 2 middle.
    public int Button { get; init; }
    public Vector2 Position { get; init; }
    /// Notches of the wheel, up and right positive.
    public Vector2 Scroll { get; init; }
}

/// A finger on the screen, or the mouse while its left button is down.
public struct Touch
{
    public int id;
    public Vector2 position, start;
    public bool began, ended;
}

/// Keys and pointers as they stand in this frame. The window, tests and scripts push events into one queue;
/// the frame takes them out in order. A key that went down and up between two frames counts as both, so no tap is lost.
public sealed class Input
{
    readonly ConcurrentQueue<InputEvent> queue = new();
    readonly List<InputEvent> events = [];
    readonly HashSet<Key> held = [], pressed = [], released = [];
    readonly List<Touch> touches = [];
    int buttonsHeld, buttonsPressed, buttonsReleased;

    /// This frame's events in the order in which they happened.
    public IReadOnlyList<InputEvent> Events => events;

    public Vector2 PointerPosition { get; private set; }
    /// Since the last frame.
    public Vector2 PointerMoved { get; private set; }
    /// Notches since the last frame, up positive.
    public float Wheel { get; private set; }
    public IReadOnlyList<Touch> Touches => touches;

    /// The rectangle being typed into (x, y, width, height), or null. The window shows its input method there.
    public Vector4? TextArea { get; set; }
    /// A password: the input method shall neither suggest nor learn anything.
    public bool TextIsSecret { get; set; }

    public bool Held(Key key) => held.Contains(key);
    public bool Pressed(Key key) => pressed.Contains(key);
    public bool Released(Key key) => released.Contains(key);

    public bool PointerHeld(int button = 0) => (buttonsHeld & 1 << button) != 0;
    public bool PointerPressed(int button = 0) => (buttonsPressed & 1 << button) != 0;
    public bool PointerReleased(int button = 0) => (buttonsReleased & 1 << button) != 0;

    /// From any thread.
    public void Push(InputEvent e) => queue.Enqueue(e);

    public void PushKey(Key key, bool down) => Push(new(down ? InputKind.KeyDown : InputKind.KeyUp) { Key = key });
    public void PushPointer(InputKind kind, Vector2 position, int button = 0, int pointer = 0) =>
        Push(new(kind) { Position = position, Button = button, Pointer = pointer });

    bool HeldForCommands => Held(Key.LeftControl) || Held(Key.RightControl) || OperatingSystem.IsMacOS() && (Held(Key.LeftCommand) || Held(Key.RightCommand));

    /// Once a frame: forgets the last frame's edges and takes in what has arrived.
    public void Advance()
    {
        events.Clear();
        pressed.Clear();
        released.Clear();
        buttonsPressed = buttonsReleased = 0;
        Wheel = 0;
        var before = PointerPosition;
        touches.RemoveAll(static t => t.ended);
        for (var i = 0; i < touches.Count; i++) touches[i] = touches[i] with { began = false };

        while (queue.TryDequeue(out var e))
        {
            if (e.Kind == InputKind.KeyDown)
                e = e with { Control = HeldForCommands, Shift = Held(Key.LeftShift) || Held(Key.RightShift) };
            if (e.Kind == InputKind.Leave)
            {
                foreach (var release in Releases().ToArray()) { events.Add(release); Take(release); }
                continue;
            }
            events.Add(e);
            Take(e);
        }
        PointerMoved = PointerPosition - before;
    }

    /// The key has done its work in a text: nobody else shall hear that it went down or up.
    public void Consume(Key key)
    {
        held.Remove(key);
        pressed.Remove(key);
        released.Remove(key);
    }

    /// The window lost the focus: nothing stays pressed, since the releases go elsewhere.
    public void ReleaseAll() => Push(new(InputKind.Leave));

    IEnumerable<InputEvent> Releases()
    {
        foreach (var key in held) yield return new(InputKind.KeyUp) { Key = key };
        for (var button = 0; button < 3; button++)
            if (PointerHeld(button)) yield return new(InputKind.PointerUp) { Position = PointerPosition, Button = button, Cancelled = true };
        foreach (var touch in touches)
            if (touch.id > 0 && !touch.ended) yield return new(InputKind.PointerUp) { Position = touch.position, Pointer = touch.id, Cancelled = true };
    }

    void Take(in InputEvent e)
    {
        switch (e.Kind)
        {
            case InputKind.KeyDown:
                if (held.Add(e.Key)) pressed.Add(e.Key);
                break;
            case InputKind.KeyUp:
                if (held.Remove(e.Key)) released.Add(e.Key);
                break;
            case InputKind.Wheel:
                Wheel += e.Scroll.Y;
                break;
            case InputKind.PointerMove or InputKind.PointerDown or InputKind.PointerUp:
                if (e.Pointer == 0) TakeMouse(e);
                if (e.Button == 0 || e.Kind == InputKind.PointerMove) TakeTouch(e);
                break;
        }
    }

    void TakeMouse(in InputEvent e)
    {
        PointerPosition = e.Position;
        var bit = 1 << e.Button;
        if (e.Kind == InputKind.PointerDown && (buttonsHeld & bit) == 0)
        {
            buttonsHeld |= bit;
            buttonsPressed |= bit;
        }
        else if (e.Kind == InputKind.PointerUp && (buttonsHeld & bit) != 0)
        {
            buttonsHeld &= ~bit;
            buttonsReleased |= bit;
        }
    }

    void TakeTouch(in InputEvent e)
    {
        var pointer = e.Pointer;
        var at = touches.FindIndex(t => t.id == pointer && !t.ended);
        if (e.Kind == InputKind.PointerDown && at < 0)
            touches.Add(new Touch { id = pointer, position = e.Position, start = e.Position, began = true });
        else if (at >= 0)
            touches[at] = touches[at] with { position = e.Position, ended = e.Kind == InputKind.PointerUp };
    }
}
