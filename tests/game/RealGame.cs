using System.Runtime.CompilerServices;
using Pack;
using SDL;

namespace Tests;

/// The client with the content that it ships, from its first frame, headless.
sealed class RealGame : IDisposable
{
    static readonly Lazy<string> packed = new(() =>
    {
        string folder = Path.Combine(AppContext.BaseDirectory, "packed");
        var result = Packer.Run(Path.Combine(Root(), "content"), folder);
        Assert.True(result.Problems.Count == 0, "the content has mistakes:\n" + string.Join('\n', result.Problems));
        return folder;
    });

    readonly bool window;

    /// `server`: nothing is shipped, all packages come from there into the cache (`Folders.Persistent`).
    /// `web`: the web service's address; only a developer's build lets it be chosen.
    /// `window`: drawn, and clicked through the system's events.
    public RealGame(double frame = 1 / 60.0, string? server = null, string? user = null, string? web = null, bool window = false)
    {
        this.window = window;
        World = new TestWorld(frame, window ? new SdlWindow("test", 1280, 720, "offscreen") : null);
        Folders.Data = packed.Value;
        if (user is not null) Folders.Persistent = user;
        BuiltIn.Reset();
        if (server is not null) Folders.Shipped = Path.Combine(packed.Value, "nothing");
        BuiltIn.Put("cdn", server ?? "http://127.0.0.1:9/");            // not that of somebody who plays on this machine
        if (web is not null)
        {
            BuiltIn.Put("channel", "debug");
            Preferences.User.SetString(UtilitySeverSelect.KEY_OVERRIDE_SERVER_URL, web);
        }
        else TableSource.Instead = WithoutService;
        Game.Start();
    }

    /// Or the one of somebody who plays on this machine would get guests.
    static TextAsset? WithoutService(string key)
    {
        var table = ResLoader.TryLoadText(key);
        return key == "clientsetting_txt" && table != null ? new(table.text.Replace(":9001/\t", ":9/\t")) : table;
    }

    public TestWorld World { get; }

    /// What a content server serves.
    public static string Served => Path.Combine(Packed, "server");

    /// The client as it ships, without the program.
    public static string Packed => packed.Value;

    public static string Root([CallerFilePath] string file = "") => Path.GetFullPath(Path.Combine(Path.GetDirectoryName(file)!, "../.."));

    public string Errors => string.Join("\n\n", World.Complaints);

    public void Until(Func<bool> holds, string what) => World.Until(holds, what, 60);

    readonly List<(int Objects, long Bytes)> weights = [];

    /// For tests that do the same thing again and again: call it each time at the same point.
    public void Weigh()
    {
        Assert.True(Errors == "", Errors);
        Settle();
        weights.Add((World.World.FindComponents<Transform>(true).Count, GC.GetTotalMemory(true)));
    }

    /// A short sound grows on another thread while it is heard.
    public void UnpackSounds() => Task.WaitAll([.. World.World.Part<Sounds>().Playing.Select(sound => sound.SubItem.clip!.Unpacked)]);

    /// So that what weighs something now is held by somebody.
    public void Settle()
    {
        World.ForgetLog();
        UnpackSounds();
        // What scripts and the client hold of each other goes in turns.
        for (int turn = 0; turn < 2; turn++)
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
            World.Frame();
            LuaManager.Need().LuaEnv.Run("collectgarbage()", "test");
        }
    }

    /// The first rounds fill what stays. Pools and what was loaded make single ones heavier or lighter by megabytes, or every
    /// second one, and what is first met in the middle weighs from then on. What stays behind stays in every later round: the lightest
    /// one of the second half has grown, the middle one too, and no stretch of rounds is level.
    public void AssertNothingWasLeftBehind()
    {
        var rounds = weights.Skip(2).ToArray();
        Assert.Single(rounds.Select(w => w.Objects).Distinct());
        int half = rounds.Length / 2;
        long grown = new[] { Grown(0), Grown(half / 2), Least() }.Min();
        Assert.True(grown < 1_000_000, "bytes by rounds: " + string.Join(' ', weights.Select(w => w.Bytes)));

        long Grown(int place) => Sorted(rounds[half..])[place] - Sorted(rounds[..half])[place];
        long Least()
        {
            int stretch = rounds.Length / 3;
            long[] level = [.. rounds.Select((_, i) => Sorted(rounds[Math.Max(0, i - 1)..Math.Min(rounds.Length, i + 2)])[1])];
            return Enumerable.Range(0, level.Length - stretch).Min(i => level[i + stretch] - level[i]) * half / stretch;
        }
        static long[] Sorted((int, long Bytes)[] rounds) => [.. rounds.Select(w => w.Bytes).Order()];
    }

    internal static object? Ask(string lua) => LuaManager.Need().LuaEnv.Load("return " + lua, "test").CallWith();

    public bool Shows(string panel) => LevelStartor.CheckInstance() && LuaManager.CheckInstance() && Ask($"Windows ~= nil and Windows.IsShown({panel})") is true;

    /// A click on the middle of a panel's widget.
    public void Tap(string panel, string widget)
    {
        var place = (RectTransform)((Component)Ask($"Windows.Get({panel}).m_comps.{widget}")!).transform;
        var at = place.TransformPoint(new(place.rect.Center, 0));
        if (place.FindCanvas()!.EventCamera is { } eye) at = eye.WorldToScreen(at);
        TapAt(new(at.X, at.Y));
    }

    /// A click on a point of the screen.
    public void TapAt(Vector2 at)
    {
        Press(at, InputKind.PointerDown);
        World.Frame();
        Press(at, InputKind.PointerUp);
        World.Frame();
    }

    public void Escape()
    {
        foreach (bool down in new[] { true, false })
        {
            World.World.Input.PushKey(Key.Escape, down);
            World.Frame();
        }
        World.Run(.5);
    }

    unsafe void Press(Vector2 at, InputKind kind)
    {
        if (!window)
        {
            World.World.Input.PushPointer(kind, at);
            return;
        }
        var type = kind == InputKind.PointerDown ? SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN : SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP;
        var e = new SDL_Event { button = new SDL_MouseButtonEvent { type = type, button = (byte)SDLButton.SDL_BUTTON_LEFT, x = at.X, y = World.World.Display.Height - at.Y } };
        Assert.True(SDL3.SDL_PushEvent(&e));
    }

    public void Dispose() => World.Dispose();
}
