namespace Engine;

/// Who gets which of the frame's calls, in order of place, then age.
///
/// A component that leaves stays in its list, unwanted, until the list is cleared some frames later; one that comes back
/// before that has kept its place. So switching things off and on costs next to nothing, and a pass is a plain walk.
sealed class Passes
{
    readonly Pass[] all;
    readonly Pass step = new(Callbacks.Step), frame = new(Callbacks.Frame), late = new(Callbacks.LateFrame), gui = new(Callbacks.Gui),
        focus = new(Callbacks.Focus), pause = new(Callbacks.Pause), quit = new(Callbacks.Quit);
    List<Component> newcomers = [], starting = [];
    const int FramesBetweenClearings = 8;

    public bool SomeoneLeft;

    public Passes() => all = [step, frame, late, gui, focus, pause, quit];

    public void Join(Component c, Callbacks wanted)
    {
        c.Wanted |= wanted;
        var joining = wanted & ~c.Listed;
        if (joining == 0) return;
        c.Listed |= joining;
        foreach (var pass in all)
            if ((joining & pass.Bit) != 0) pass.Joining.Add(c);
    }

    /// For its `OnFirstFrame`, at the start of the next phase that calls components.
    public void Await(Component c)
    {
        if (c.Waiting) return;
        c.Waiting = true;
        newcomers.Add(c);
    }

    public void Steps() => step.Run(default(StepCall), this);
    public void Frames() => frame.Run(default(FrameCall), this);
    public void LateFrames() => late.Run(default(LateFrameCall), this);
    public void Guis() => gui.Run(default(GuiCall), this);
    public void Focus(bool on) => focus.Run(new FocusCall(on), this);
    public void Pause(bool on) => pause.Run(new PauseCall(on), this);
    public void Quit() => quit.Run(default(QuitCall), this);

    public void FirstFrames()
    {
        if (newcomers.Count == 0) return;
        (starting, newcomers) = (newcomers, starting);
        starting.Sort(static (a, b) => a.Rank.CompareTo(b.Rank));
        foreach (var c in starting)
        {
            c.Waiting = false;
            if (c.On && !c.Started && !c.IsDestroyed) c.BeginPasses();
        }
        starting.Clear();
    }

    /// Lets go of who has left. In a battle somebody does in nearly every frame, and each list has to be gone through for it.
    public void Clear()
    {
        if (!SomeoneLeft || World.Current.Clock.FrameCount % FramesBetweenClearings != 0) return;
        SomeoneLeft = false;
        foreach (var pass in all) pass.Clear();
    }

    interface ICall { void To(Component c); }
    readonly struct StepCall : ICall { public void To(Component c) => c.OnStep(); }
    readonly struct FrameCall : ICall { public void To(Component c) => c.OnFrame(); }
    readonly struct LateFrameCall : ICall { public void To(Component c) => c.OnLateFrame(); }
    readonly struct GuiCall : ICall { public void To(Component c) => c.OnGui(); }
    readonly struct FocusCall(bool on) : ICall { public void To(Component c) => c.OnFocus(on); }
    readonly struct PauseCall(bool on) : ICall { public void To(Component c) => c.OnPause(on); }
    readonly struct QuitCall : ICall { public void To(Component c) => c.OnQuit(); }

    sealed class Pass(Callbacks bit)
    {
        public readonly Callbacks Bit = bit;
        public readonly List<Component> Joining = [];
        Component[] items = new Component[64];
        int count;

        int at;

        public void Run<TCall>(TCall call, Passes home) where TCall : struct, ICall
        {
            if (Joining.Count > 0) Merge();
            for (at = 0; at < count; at++)
            {
                // One `try` around the walk is cheaper than one around each call; after an exception it goes on behind it.
                try { Walk(call, home); }
                catch (Exception e) { Log.Exception(e); }
            }
        }

        /// A method of its own, so that nothing but the place is written down for the case of an exception.
        /// As long as nobody has left since the last clearing, all are wanted, and nobody needs to be asked.
        void Walk<TCall>(TCall call, Passes home) where TCall : struct, ICall
        {
            var items = this.items.AsSpan(0, count);
            for (int i = at; i < items.Length; i++)
            {
                at = i;
                Ahead.Fetch<Component>(items, i);
                var c = items[i];
                if (!home.SomeoneLeft || (c.Wanted & Bit) != 0) call.To(c);
            }
        }

        void Merge()
        {
            Joining.Sort(static (a, b) => a.Rank.CompareTo(b.Rank));
            int total = count + Joining.Count;
            if (total > items.Length) Array.Resize(ref items, Math.Max(total, items.Length * 2));
            for (int from = count - 1, join = Joining.Count - 1, to = total - 1; join >= 0; to--)
                items[to] = from >= 0 && items[from].Rank > Joining[join].Rank ? items[from--] : Joining[join--];
            count = total;
            Joining.Clear();
        }

        public void Clear()
        {
            int kept = 0;
            for (int i = 0; i < count; i++)
                if (Keeps(items[i])) items[kept++] = items[i];
            Array.Clear(items, kept, count - kept);
            count = kept;
            for (int i = Joining.Count - 1; i >= 0; i--)
                if (!Keeps(Joining[i])) Joining.RemoveAt(i);
        }

        bool Keeps(Component c)
        {
            if ((c.Wanted & Bit) != 0) return true;
            c.Listed &= ~Bit;
            return false;
        }
    }
}
