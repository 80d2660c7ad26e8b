using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// The client's window with an OpenGL 3.3 context. With the driver `offscreen` it works where there is no display at all.
[NotForScripts]
public sealed unsafe class SdlWindow : Display
{
    readonly SDL_FingerID[] fingers = new SDL_FingerID[10];
    string title;
    bool hidden;
    SDL_Window* window;
    SDL_WindowID id;
    SDL_GLContextState* context;
    SDL_Cursor* cursor, textCursor;
    bool overText;
    int width, height, contexts;
    float leastAspect;
    (int Width, int Height) leastSize;
    Picture? icon;
    Vector4? textArea;
    bool textIsSecret;
    bool gone;

    /// Throws an `InvalidOperationException` with the system's words when there can be no window.
    /// `driver`: a display driver of SDL's, null for the machine's own.
    public SdlWindow(string title, int width, int height, string? driver = null, bool hidden = false)
    {
        (this.title, this.hidden) = (title, hidden);
        if (driver is not null) SDL_SetHint(SDL_HINT_VIDEO_DRIVER, driver);
        // By these the system tells programs apart and finds their windows a place and a name.
        SDL_SetAppMetadata(title, App.Version, App.Identifier);
        // A tap is a touch only, not also a click.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO)) throw Failure("no display");
        Open(width, height);
        SDL_AddEventWatch(&Watch, 0);
        TellDevice();
    }

    void Open(int w, int h)
    {
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        // It shows finished pictures only. Their depth lies in targets of our own.
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, 0);
        var flags = SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        if (hidden) flags |= SDL_WindowFlags.SDL_WINDOW_HIDDEN;
        window = SDL_CreateWindow(title, w, h, flags);
        if (window == null) throw Failure("no window");
        SDL_SetWindowAspectRatio(window, leastAspect, 0);
        SDL_SetWindowMinimumSize(window, leastSize.Width, leastSize.Height);
        if (icon is not null) SetIcon(icon);
        id = SDL_GetWindowID(window);
        context = SDL_GL_CreateContext(window);
        if (context == null) throw Failure("显卡驱动不支持 OpenGL 3.3，请更新显卡驱动。\n远程桌面里可能无法运行。\nPlease update the graphics driver. Remote desktops may lack what it needs.\nno OpenGL 3.3");
        contexts++;
        // The loop keeps its own time.
        SDL_GL_SetSwapInterval(0);
        Measure();
    }

    /// For a window that was opened hidden.
    public void Show()
    {
        hidden = false;
        SDL_ShowWindow(window);
        Present();      // the buffers take the size that it has by now
    }

    public void Hide() => SDL_HideWindow(window);

    /// Width by height of the narrowest window that the player can make; 0 for any.
    public float LeastAspect
    {
        get => leastAspect;
        set => SDL_SetWindowAspectRatio(window, leastAspect = value, 0);
    }

    /// In points of the desktop: what can still be read.
    public (int Width, int Height) LeastSize
    {
        get => leastSize;
        set => SDL_SetWindowMinimumSize(window, (leastSize = value).Width, value.Height);
    }

    /// For who has no console to read: a box with the reason why there is no window.
    public static void Tell(string title, string text)
    {
        if (OperatingSystem.IsLinux() && !HasZenity)
        {
            // SDL draws the box by itself then, and crashes where it lacks this library.
            if (!NativeLibrary.TryLoad("libXrandr.so.2", out _)) return;
            text = PlainText(text);
        }
        SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, text, null);
    }

    static bool HasZenity => (Environment.GetEnvironmentVariable("PATH") ?? "").Split(':').Any(folder => File.Exists(Path.Combine(folder, "zenity")));

    /// The letters of X11 know no Chinese, and its boxes break no lines.
    internal static string PlainText(string text)
    {
        const int width = 70;
        var lines = new List<string>();
        foreach (string line in text.Split('\n').Where(line => Ascii.IsValid(line)))
        {
            lines.Add("");
            foreach (string word in line.Split(' '))
                if (lines[^1].Length + word.Length < width) lines[^1] += lines[^1] == "" ? word : " " + word;
                else lines.Add(word);
        }
        return lines.Count > 0 ? string.Join('\n', lines) : "The game can't run. Please start it in a terminal to read why.";
    }

    public override string Title
    {
        get => title;
        set => SDL_SetWindowTitle(window, title = value);
    }

    public override bool FullScreen
    {
        get => (SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) != 0;
        set => SDL_SetWindowFullscreen(window, value);
    }

    public override bool KeepAwake
    {
        get => !SDL_ScreenSaverEnabled();
        set => _ = value ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
    }

    /// The system keeps its own copy of the picture.
    public override void SetCursor(Texture2D picture, Vector2 hotSpot)
    {
        if (picture.Pixels.Length < picture.Width * picture.Height * 4) return;
        var before = cursor;
        var surface = Copy(picture.Width, picture.Height, picture.Pixels);
        cursor = SDL_CreateColorCursor(surface, (int)hotSpot.X, (int)hotSpot.Y);
        SDL_DestroySurface(surface);
        if (!overText) SDL_SetCursor(cursor);               // none, where the system refuses, leaves the one that there is
        if (before != null) SDL_DestroyCursor(before);
    }

    public override bool TextCursor
    {
        get => overText;
        set
        {
            if (overText == value) return;
            overText = value;
            if (textCursor == null) textCursor = SDL_CreateSystemCursor(SDL_SystemCursor.SDL_SYSTEM_CURSOR_TEXT);
            SDL_SetCursor(value ? textCursor : cursor != null ? cursor : SDL_GetDefaultCursor());
        }
    }

    /// What stands for the client where the system lists its windows.
    public void SetIcon(Picture picture)
    {
        icon = picture;
        var surface = Copy(picture.Width, picture.Height, picture.Pixels);
        SDL_SetWindowIcon(window, surface);
        SDL_DestroySurface(surface);
    }

    /// The system's rows begin at the top.
    static SDL_Surface* Copy(int width, int height, ReadOnlySpan<byte> pixels)
    {
        var surface = SDL_CreateSurface(width, height, SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888);
        if (surface == null) return null;
        for (var y = 0; y < height; y++)
            pixels.Slice((height - 1 - y) * width * 4, width * 4).CopyTo(new Span<byte>((byte*)surface->pixels + y * surface->pitch, width * 4));
        return surface;
    }

    void Close()
    {
        if (context != null) SDL_GL_DestroyContext(context);
        if (window != null) SDL_DestroyWindow(window);
        context = null;
        window = null;
    }

    /// For a window that the system has taken away. The renderer makes its things again.
    public void Reopen()
    {
        var (w, h) = (Math.Max(width, 1), Math.Max(height, 1));
        Close();
        textArea = null;
        Open(w, h);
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
    public override int Contexts => contexts;
    public override float PixelScale => SDL_GetWindowPixelDensity(window) is > 0 and var density ? density : 1;
    public override bool Focused => (SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_INPUT_FOCUS) != 0;

    public override int RefreshRate
    {
        get
        {
            var mode = SDL_GetCurrentDisplayMode(SDL_GetDisplayForWindow(window));
            return mode != null && mode->refresh_rate > 0 ? (int)MathF.Round(mode->refresh_rate) : 60;
        }
    }

    void TellDevice()
    {
        SDL_Rect screen;
        if (SDL_GetDisplayBounds(SDL_GetDisplayForWindow(window), &screen)) (Device.ScreenWidth, Device.ScreenHeight) = (screen.w, screen.h);
        Device.ReadClipboard = () => SDL_GetClipboardText() ?? "";
        Device.WriteClipboard = text => SDL_SetClipboardText(text);
    }

    public override void Resize(int w, int h, bool fullScreen = false)
    {
        SDL_SetWindowFullscreen(window, fullScreen);        // the whole screen has one size: a wish for another one would end it
        if (!fullScreen)
        {
            SDL_SyncWindow(window);
            SDL_SetWindowSize(window, w, h);
            SDL_SetWindowPosition(window, (int)SDL_WINDOWPOS_CENTERED, (int)SDL_WINDOWPOS_CENTERED);
        }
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

    /// Ends what the player did since the last frame. For as long as he drags or resizes the window, Windows stays inside
    /// this call, and `frame` is called from there.
    public void Pump(Action frame)
    {
        // Only what is drawn in this thread: the watch also hears what other threads send.
        (meanwhile, pumping, pumped) = (frame, Environment.CurrentManagedThreadId, true);
        SDL_PumpEvents();
        pumping = 0;
    }

    static Action? meanwhile;
    static int pumping;
    bool pumped;

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static SDLBool Watch(nint _, SDL_Event* e)
    {
        if (e->Type == SDL_EventType.SDL_EVENT_WINDOW_EXPOSED && e->window.data1 != 0 && pumping == Environment.CurrentManagedThreadId)
            try { meanwhile?.Invoke(); }
            catch (Exception error) { Log.Exception(error); }       // past this point it would end the process
        return true;
    }

    public override void Poll(Input input)
    {
        Follow(input.TextArea, input.TextIsSecret);
        if (!pumped) SDL_PumpEvents();
        SDL_Event e;
        while (SDL_PeepEvents(&e, 1, SDL_EventAction.SDL_GETEVENT, (uint)SDL_EventType.SDL_EVENT_FIRST, (uint)SDL_EventType.SDL_EVENT_LAST) == 1) Take(e, input);
    }

    /// Text arrives only while an area for it is open; the input method's list stands beside it.
    void Follow(Vector4? area, bool isSecret)
    {
        if (area == textArea && isSecret == textIsSecret) return;
        if (area is null || isSecret != textIsSecret) SDL_StopTextInput(window);
        (textArea, textIsSecret) = (area, isSecret);
        if (area is not { } a) return;
        var scale = PixelScale;
        var place = new SDL_Rect { x = (int)(a.X / scale), y = (int)((height - a.Y - a.W) / scale), w = (int)(a.Z / scale), h = (int)(a.W / scale) };
        SDL_SetTextInputArea(window, &place, 0);
        var kind = SDL_CreateProperties();
        SDL_SetNumberProperty(kind, SDL_PROP_TEXTINPUT_TYPE_NUMBER, (long)(isSecret ? SDL_TextInputType.SDL_TEXTINPUT_TYPE_TEXT_PASSWORD_HIDDEN : SDL_TextInputType.SDL_TEXTINPUT_TYPE_TEXT));
        SDL_StartTextInputWithProperties(window, kind);
        SDL_DestroyProperties(kind);
    }

    void Take(in SDL_Event e, Input input)
    {
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION: input.PushPointer(InputKind.PointerMove, Pixels(e.motion.x, e.motion.y)); break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN: input.PushPointer(InputKind.PointerDown, Pixels(e.button.x, e.button.y), Button(e.button.button)); break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP: input.PushPointer(InputKind.PointerUp, Pixels(e.button.x, e.button.y), Button(e.button.button)); break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                input.Push(new(InputKind.Wheel) { Position = Pixels(e.wheel.mouse_x, e.wheel.mouse_y), Scroll = new(e.wheel.x, e.wheel.y) });
                break;

            case SDL_EventType.SDL_EVENT_FINGER_DOWN: Finger(InputKind.PointerDown, e.tfinger, input); break;
            case SDL_EventType.SDL_EVENT_FINGER_MOTION: Finger(InputKind.PointerMove, e.tfinger, input); break;
            case SDL_EventType.SDL_EVENT_FINGER_UP:
            case SDL_EventType.SDL_EVENT_FINGER_CANCELED: Finger(InputKind.PointerUp, e.tfinger, input, e.Type == SDL_EventType.SDL_EVENT_FINGER_CANCELED); break;

            case SDL_EventType.SDL_EVENT_KEY_DOWN: input.Push(new(InputKind.KeyDown) { Key = KeyOf(e.key), Repeat = e.key.repeat }); break;
            case SDL_EventType.SDL_EVENT_KEY_UP: input.Push(new(InputKind.KeyUp) { Key = KeyOf(e.key) }); break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT: input.Push(new(InputKind.Text) { Text = e.text.GetText() ?? "" }); break;
            case SDL_EventType.SDL_EVENT_TEXT_EDITING: input.Push(new(InputKind.Composition) { Text = e.edit.GetText() ?? "" }); break;

            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST: input.ReleaseAll(); break;
            case SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
            case SDL_EventType.SDL_EVENT_QUIT: CloseAsked = true; break;
            // Also told of the one that `Reopen` has closed itself.
            case SDL_EventType.SDL_EVENT_WINDOW_DESTROYED: if (!gone && e.window.windowID == id) Reopen(); break;
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED:
            case SDL_EventType.SDL_EVENT_WINDOW_RESTORED: Measure(); break;
        }
    }

    Vector2 Pixels(float x, float y)
    {
        var scale = PixelScale;
        return new(x * scale, height - y * scale);
    }

    /// Fingers count from 1 in the order in which they touched; a lifted one frees its number.
    void Finger(InputKind kind, in SDL_TouchFingerEvent e, Input input, bool cancelled = false)
    {
        var finger = Array.IndexOf(fingers, e.fingerID);
        if (finger < 0 && (kind != InputKind.PointerDown || (finger = Array.IndexOf(fingers, default)) < 0)) return;
        fingers[finger] = kind == InputKind.PointerUp ? default : e.fingerID;
        input.Push(new(kind) { Position = new(e.x * width, (1 - e.y) * height), Pointer = finger + 1, Cancelled = cancelled });
    }

    static int Button(byte sdl) => sdl switch { 1 => 0, 3 => 1, 2 => 2, _ => sdl - 1 };

    // Letters, digits and signs have the same numbers on both sides.
    static Key KeyOf(in SDL_KeyboardEvent e) => e.scancode switch
    {
        SDL_Scancode.SDL_SCANCODE_UP => Key.Up,
        SDL_Scancode.SDL_SCANCODE_DOWN => Key.Down,
        SDL_Scancode.SDL_SCANCODE_RIGHT => Key.Right,
        SDL_Scancode.SDL_SCANCODE_LEFT => Key.Left,
        SDL_Scancode.SDL_SCANCODE_INSERT => Key.Insert,
        SDL_Scancode.SDL_SCANCODE_HOME => Key.Home,
        SDL_Scancode.SDL_SCANCODE_END => Key.End,
        SDL_Scancode.SDL_SCANCODE_PAGEUP => Key.PageUp,
        SDL_Scancode.SDL_SCANCODE_PAGEDOWN => Key.PageDown,
        >= SDL_Scancode.SDL_SCANCODE_F1 and <= SDL_Scancode.SDL_SCANCODE_F12 => Key.F1 + (e.scancode - SDL_Scancode.SDL_SCANCODE_F1),
        SDL_Scancode.SDL_SCANCODE_CAPSLOCK => Key.CapsLock,
        SDL_Scancode.SDL_SCANCODE_RSHIFT => Key.RightShift,
        SDL_Scancode.SDL_SCANCODE_LSHIFT => Key.LeftShift,
        SDL_Scancode.SDL_SCANCODE_RCTRL => Key.RightControl,
        SDL_Scancode.SDL_SCANCODE_LCTRL => Key.LeftControl,
        SDL_Scancode.SDL_SCANCODE_RALT => Key.RightAlt,
        SDL_Scancode.SDL_SCANCODE_LALT => Key.LeftAlt,
        SDL_Scancode.SDL_SCANCODE_RGUI => Key.RightCommand,
        SDL_Scancode.SDL_SCANCODE_LGUI => Key.LeftCommand,
        SDL_Scancode.SDL_SCANCODE_APPLICATION => Key.Menu,
        SDL_Scancode.SDL_SCANCODE_KP_ENTER => Key.Return,
        _ => (uint)e.key < 128 ? (Key)e.key : Key.None,
    };

    public override void Dispose()
    {
        if (gone) return;
        gone = true;
        SDL_RemoveEventWatch(&Watch, 0);
        if (cursor != null) SDL_DestroyCursor(cursor);
        if (textCursor != null) SDL_DestroyCursor(textCursor);
        cursor = textCursor = null;
        Close();
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }
}
