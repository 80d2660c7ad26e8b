using SDL;
using static SDL.SDL3;

namespace Engine;

/// The client's window with an OpenGL 3.3 context. With the driver `offscreen` it works where there is no display at all.
public sealed unsafe class SdlWindow : Display
{
    readonly SDL_Window* window;
    readonly SDL_GLContextState* context;

    int width, height;

    /// Throws an `InvalidOperationException` with the system's words when there can be no window.
    /// `driver`: a display driver of SDL's, null for the machine's own.
    public SdlWindow(string title, int width, int height, string? driver = null, bool hidden = false)
    {
        if (driver is not null) SDL_SetHint(SDL_HINT_VIDEO_DRIVER, driver);
        // A tap is a touch only, not also a click.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO)) throw Failure("no display");

        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 24);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, 8);
        var flags = SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        if (hidden) flags |= SDL_WindowFlags.SDL_WINDOW_HIDDEN;
        window = SDL_CreateWindow(title, width, height, flags);
        if (window == null) throw Failure("no window");
        context = SDL_GL_CreateContext(window);
        if (context == null) throw Failure("no OpenGL 3.3");
        // The loop keeps its own time.
        SDL_GL_SetSwapInterval(0);
        Measure();
    }

    InvalidOperationException Failure(string what)
    {
        var failure = new InvalidOperationException($"{what}: {SDL_GetError()}");
        Dispose();
        return failure;
    }

    public override int Width => width;
    public override int Height => height;
    public override bool HasGl => true;
    public override float PixelScale => SDL_GetWindowPixelDensity(window) is > 0 and var density ? density : 1;
    public string Driver => SDL_GetCurrentVideoDriver() ?? "";
    public bool HasFocus => (SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_INPUT_FOCUS) != 0;

    public override int RefreshRate
    {
        get
        {
            var mode = SDL_GetCurrentDisplayMode(SDL_GetDisplayForWindow(window));
            return mode != null && mode->refresh_rate > 0 ? (int)MathF.Round(mode->refresh_rate) : 60;
        }
    }

    /// In points of the desktop.
    public void Resize(int w, int h)
    {
        SDL_SetWindowSize(window, w, h);
        SDL_SyncWindow(window);
        Measure();
    }

    void Measure()
    {
        int w, h;
        var seen = SDL_GetWindowSizeInPixels(window, &w, &h) && (SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_MINIMIZED) == 0;
        (width, height) = seen ? (w, h) : (0, 0);
    }

    public override nint GlProc(string name) => SDL_GL_GetProcAddress(name);

    public override void Present()
    {
        if (width > 0 && height > 0) SDL_GL_SwapWindow(window);
    }

    public override void Poll(List<InputEvent> events)
    {
        SDL_Event e;
        while (SDL_PollEvent(&e))
            if (Translate(e) is { } seen) events.Add(seen);
    }

    InputEvent? Translate(in SDL_Event e)
    {
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION: return new(InputKind.MouseMove) { Position = Pixels(e.motion.x, e.motion.y) };
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN: return new(InputKind.MouseDown) { Position = Pixels(e.button.x, e.button.y), Button = Button(e.button.button) };
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP: return new(InputKind.MouseUp) { Position = Pixels(e.button.x, e.button.y), Button = Button(e.button.button) };
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL: return new(InputKind.Wheel) { Position = new(e.wheel.x, e.wheel.y) };

            case SDL_EventType.SDL_EVENT_FINGER_DOWN: return Finger(InputKind.TouchDown, e.tfinger);
            case SDL_EventType.SDL_EVENT_FINGER_MOTION: return Finger(InputKind.TouchMove, e.tfinger);
            case SDL_EventType.SDL_EVENT_FINGER_UP:
            case SDL_EventType.SDL_EVENT_FINGER_CANCELED: return Finger(InputKind.TouchUp, e.tfinger);

            case SDL_EventType.SDL_EVENT_KEY_DOWN: return new(InputKind.KeyDown) { Key = (Key)e.key.scancode, Repeated = e.key.repeat };
            case SDL_EventType.SDL_EVENT_KEY_UP: return new(InputKind.KeyUp) { Key = (Key)e.key.scancode };
            case SDL_EventType.SDL_EVENT_TEXT_INPUT: return new(InputKind.Text) { Text = e.text.GetText() };
            case SDL_EventType.SDL_EVENT_TEXT_EDITING: return new(InputKind.Composition) { Text = e.edit.GetText(), Cursor = e.edit.start };

            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED: return new(InputKind.FocusGained);
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST: return new(InputKind.FocusLost);
            case SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
            case SDL_EventType.SDL_EVENT_QUIT: return new(InputKind.CloseAsked);
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED:
            case SDL_EventType.SDL_EVENT_WINDOW_RESTORED:
                Measure();
                return new(InputKind.Resized);
            default: return null;
        }
    }

    Vector2 Pixels(float x, float y)
    {
        var scale = PixelScale;
        return new(x * scale, height - y * scale);
    }

    InputEvent Finger(InputKind kind, in SDL_TouchFingerEvent e) =>
        new(kind) { Position = new(e.x * width, (1 - e.y) * height), Button = (long)e.fingerID };

    static int Button(byte sdl) => sdl switch { 1 => 0, 3 => 1, 2 => 2, _ => sdl - 1 };

    /// Text arrives only between these two calls. The input method's list opens beside `area`.
    public override void StartTextInput(Rect area)
    {
        var scale = PixelScale;
        var place = new SDL_Rect { x = (int)(area.x / scale), y = (int)((height - area.yMax) / scale), w = (int)(area.width / scale), h = (int)(area.height / scale) };
        SDL_SetTextInputArea(window, &place, 0);
        SDL_StartTextInput(window);
    }

    public override void StopTextInput() => SDL_StopTextInput(window);

    bool gone;

    public override void Dispose()
    {
        if (gone) return;
        gone = true;
        if (context != null) SDL_GL_DestroyContext(context);
        if (window != null) SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }
}
