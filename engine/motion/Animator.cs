namespace Engine;

/// Walks through the states of a graph and plays their clips. What the game does in a state hangs on its behaviours,
/// so states go on whether anybody sees them or not, and at every frame rate a behaviour is updated in each loop,
/// also just before the loop's end.
///
/// While one state fades into the next, the old one stays the current one: the new one is entered as the fade begins,
/// the old one is left as it ends.
public sealed class Animator : Component
{
    /// No behaviour sees a longer step, in seconds of the animator's own time.
    const double LongestStep = 1 / 30.0;

    /// A frame that lasts longer than this is none: the window was dragged, or the machine slept.
    const double Stall = .5;

    sealed class Playing(GraphState state, double time)
    {
        public readonly GraphState State = state;
        public double Time = time, Before = time;
        public StateBehaviour[]? Behaviours;
    }

    readonly record struct Request(int State, float Fade, double Time);

    readonly Dictionary<GraphState, StateBehaviour[]> behaviours = [];
    AnimatorController? controller;
    AnimatorGraph? graph;
    Playing? current, next, shown;
    double faded, fadeLength;
    Request? request;
    Parameters parameters;
    long started;
    Pose? pose;

    /// No transition's conditions hold, and that stays so until a parameter or the state changes.
    bool settled;

    /// The limbs are as they were in the frame before.
    internal bool Rests { get; private set; }

    /// Of playback; states have their own on top.
    public float speed = 1;

    /// A new graph starts from its beginning; the same graph with other clips goes on where it was. Parameters stay.
    [Authored]
    public AnimatorController? Controller
    {
        get => controller;
        set
        {
            controller = value;
            var now = value == null ? null : value.Graph;
            if (ReferenceEquals(now, graph)) return;
            graph = now;
            behaviours.Clear();
            Restart();
        }
    }

    // ---- parameters: the next update looks at them

    /// The number by which parameters and states can be named, too.
    public static int Hash(string name)
    {
        var hash = 2166136261;
        foreach (var c in name) hash = (hash ^ c) * 16777619;
        return (int)hash;
    }

    public void SetFloat(int id, float value)
    {
        if (parameters.Set(id, value)) settled = false;
    }

    public void SetFloat(string name, float value) => SetFloat(Hash(name), value);
    public float GetFloat(int id) => parameters.Get(id);
    public float GetFloat(string name) => GetFloat(Hash(name));
    public void SetBool(int id, bool value) => SetFloat(id, value ? 1 : 0);
    public void SetBool(string name, bool value) => SetBool(Hash(name), value);
    public bool GetBool(int id) => GetFloat(id) != 0;
    public bool GetBool(string name) => GetBool(Hash(name));

    /// Stays set until a transition has used it.
    public void SetTrigger(string name) => SetBool(name, true);

    public bool HasParameter(int id) => graph != null && graph.HasParameter(id);
    public bool HasParameter(string name) => HasParameter(Hash(name));

    // ---- states

    public bool HasState(int layer, int id) => layer == 0 && graph != null && graph.Find(id) is not null;
    public bool HasState(string name) => HasState(0, Hash(name));

    public StateInfo CurrentState => current is not null ? InfoOf(current)
        : graph != null && graph.states.Count > 0 ? InfoOf(new(graph.states[0], 0)) : default;

    /// There is one layer, 0.
    public StateInfo GetCurrentState(int layer) => layer == 0 ? CurrentState : default;

    public bool IsInTransition => next is not null;

    /// From a normalised time on, with the next update. Unknown states are ignored.
    public void Play(int state, int layer = 0, float normalizedTime = 0) => CrossFade(state, 0, layer, normalizedTime);
    public void Play(string state, int layer = 0, float normalizedTime = 0) => Play(Hash(state), layer, normalizedTime);

    /// `duration` is a share of the state that it leads to.
    public void CrossFade(int state, float duration, int layer = 0, float normalizedTime = 0)
    {
        if (HasState(layer, state)) request = new(state, duration, normalizedTime);
    }

    public void CrossFade(string state, float duration, int layer = 0, float normalizedTime = 0) => CrossFade(Hash(state), duration, layer, normalizedTime);

    /// What was asked for and has not begun is not wanted any more.
    public void Withdraw(int state)
    {
        if (request?.State == state) request = null;
    }

    public void Withdraw(string state) => Withdraw(Hash(state));

    /// This animator's copies of all behaviours, in the order of the states.
    public List<StateBehaviour> Behaviours => graph == null ? [] : [.. graph.states.SelectMany(BehavioursOf)];

    StateBehaviour[] BehavioursOf(GraphState state)
    {
        if (!behaviours.TryGetValue(state, out var own)) behaviours[state] = own = [.. state.behaviours.Select(b => Copier.CopyAuthored(b)!)];
        return own;
    }

    // ---- running

    public override void OnEnable()
    {
        started = World.Current.Clock.FrameCount;
        World.Current.Part<Animators>().Add(this);
    }

    /// What is asked of it from now on counts when it is seen again.
    public override void OnDisable()
    {
        World.Current.Part<Animators>().Remove(this);
        Rests = false;
        Restart();
    }

    /// From the first state on. Nothing is left: the game asks what is current, and the old state ended with its object's activity.
    void Restart() => (current, next, request, settled) = (null, null, null, false);

    /// Who may rest keeps the pose of the frame before, as long as he does the same.
    internal void Advance(Clock clock, bool mayRest)
    {
        if (graph == null || graph.states.Count == 0) return;
        if (current is null)
        {
            current = new(graph.states[0], StartOf(graph.states[0], 0));
            Tell(current, Moment.Enter);
        }

        var left = started == clock.FrameCount ? 0 : clock.Delta * speed;
        if (clock.Delta > Stall) left -= SkipLoops(left);
        for (var steps = 0; steps < 10_000 && current is not null && IsActiveAndEnabled; steps++)
        {
            var step = Math.Min(left, Math.Min(LongestStep, Math.Min(UntilLoopEnd(current), UntilLoopEnd(next))));
            left -= step;
            var isLast = left <= 1e-9;
            Step(step, isLast);
            if (isLast) break;
        }
        if (current is null || !IsActiveAndEnabled) return;
        Rests = mayRest && next is null && shown == current;
        if (Rests) return;
        Show();
        shown = next is null ? current : null;
    }

    /// After a stall a loop is played once, and not as often as it was missed. Answers the time that is passed over.
    double SkipLoops(double seconds)
    {
        if (next is not null || request is not null || current is not { State.speed: > 0 } now || !Loops(now.State)) return 0;
        double loops = Math.Floor(seconds / LengthOf(now.State));
        (now.Time, now.Before) = (now.Time + loops, now.Before + loops);
        return loops * LengthOf(now.State);
    }

    void Step(double seconds, bool isLast)
    {
        Move(current!, seconds);
        if (next is not null)
        {
            Move(next, seconds);
            if ((faded += seconds) >= fadeLength) EndFade();
        }
        if (isLast && request is { } wanted && IsActiveAndEnabled)
        {
            request = null;
            Begin(graph!.Find(wanted.State)!, wanted.Fade, wanted.Time);
        }
        else if (request is null && next is null && current is not null) FollowTransition();       // what was asked for comes first

        if (current is { } now) Tell(now, Moment.Update);
        if (next is { } coming) Tell(coming, Moment.Update);
    }

    /// A state stops for a moment right before each loop's end, so that nothing late in a loop is passed over.
    double UntilLoopEnd(Playing? playing)
    {
        if (playing is null || playing.State.speed <= 0) return double.PositiveInfinity;
        var end = JustBefore(playing.Time + 1e-6);
        if (end <= playing.Time) end = JustBefore(playing.Time + 1);
        return Math.Max(1e-9, (end - playing.Time) * LengthOf(playing.State));
    }

    static double JustBefore(double time) => MathF.BitDecrement((float)(Math.Floor(time) + 1));

    void Move(Playing playing, double seconds)
    {
        playing.Before = playing.Time;
        playing.Time += seconds / LengthOf(playing.State) * MathF.Sign(playing.State.speed);
    }

    void FollowTransition()
    {
        if (settled) return;
        settled = true;
        var from = current!;
        foreach (var transition in graph!.any)
            if (transition.to != from.State.name && Follow(transition, from)) return;
        foreach (var transition in from.State.transitions)
            if (Follow(transition, from)) return;
    }

    bool Follow(GraphTransition transition, Playing from)
    {
        if (!transition.Holds(parameters)) return false;
        settled = false;                                    // its exit may still come
        if (!transition.Passes(from.Before, from.Time, Loops(from.State))) return false;
        Take(transition);
        return true;
    }

    void Take(GraphTransition transition)
    {
        if (graph!.Find(Hash(transition.to)) is not { } state) return;
        foreach (var trigger in graph.triggers)
            if (transition.Names(Hash(trigger))) parameters.Set(Hash(trigger), 0);
        Begin(state, transition.fade, 0);
    }

    void Begin(GraphState state, float fade, double time)
    {
        if (next is { } given)                              // a fade that another one cuts off
        {
            next = null;
            Tell(given, Moment.Exit);
            if (current is null) return;                    // it has taken the graph away
        }
        settled = false;
        (faded, fadeLength) = (0, fade * LengthOf(state));
        var playing = new Playing(state, StartOf(state, time));
        if (fadeLength > 0)
        {
            next = playing;
            Tell(playing, Moment.Enter);
            return;
        }
        var old = current;
        current = playing;
        if (old is not null) Tell(old, Moment.Exit);
        if (current == playing) Tell(playing, Moment.Enter);
    }

    static double StartOf(GraphState state, double time) => time == 0 && state.anywhere ? World.Current.Random.Range(0f, 1f) : time;

    void EndFade()
    {
        var old = current!;
        (current, next, settled) = (next, null, false);
        Tell(old, Moment.Exit);
    }

    enum Moment { Enter, Update, Exit }

    void Tell(Playing playing, Moment moment)
    {
        var info = InfoOf(playing);
        foreach (var behaviour in playing.Behaviours ??= BehavioursOf(playing.State))
        {
            try
            {
                switch (moment)
                {
                    case Moment.Enter: behaviour.OnStateEnter(this, info, 0); break;
                    case Moment.Update: behaviour.OnStateUpdate(this, info, 0); break;
                    default: behaviour.OnStateExit(this, info, 0); break;
                }
            }
            catch (Exception e) { Log.Exception(e); }
            if (IsDestroyed) return;
        }
    }

    // ---- clips

    StateInfo InfoOf(Playing playing)
    {
        var newest = next ?? current;
        return new(playing.State, playing.Time, LengthOf(playing.State), playing == current && next is not null, playing != newest && playing.State == newest?.State);
    }

    float LengthOf(GraphState state)
    {
        var clip = controller!.ClipOf(state);
        var length = clip != null ? clip.Length : state.length;
        return MathF.Max(length, 0.001f) / (state.speed == 0 ? 1 : MathF.Abs(state.speed));
    }

    bool Loops(GraphState state) => state.loop || controller!.ClipOf(state) is { loop: true };

    void Show()
    {
        pose ??= new Pose(transform);
        var share = next is null ? 0 : (float)(faded / fadeLength);
        Add(current!, 1 - share);
        if (next is not null) Add(next, share);
        pose.Write();
    }

    void Add(Playing playing, float weight)
    {
        var clip = controller!.ClipOf(playing.State);
        if (clip == null) return;
        var share = Loops(playing.State) ? playing.Time - Math.Floor(playing.Time) : Math.Clamp(playing.Time, 0, 1);
        pose!.Add(clip, (float)share * clip.Length, weight);
    }
}

/// Numbers by the hashes of their names; the others are 0. Few are anything else, and units write theirs in every frame:
/// one short row is found sooner than a dictionary's parts.
struct Parameters
{
    (int Id, float Value)[]? row;
    int count;

    public readonly float Get(int id)
    {
        foreach (var (known, value) in row.AsSpan(0, count))
            if (known == id) return value;
        return 0;
    }

    /// Whether that changes anything.
    public bool Set(int id, float value)
    {
        foreach (ref var known in row.AsSpan(0, count))
        {
            if (known.Id != id) continue;
            if (known.Value == value) return false;
            known.Value = value;
            return true;
        }
        if (value == 0) return false;
        if (row is null || count == row.Length) Array.Resize(ref row, Math.Max(8, count * 2));
        row[count++] = (id, value);
        return true;
    }
}

/// All animators that run.
sealed class Animators : IFramePart
{
    /// Of more than so many, each moves its limbs in every second frame only: nobody can follow them all.
    const int Crowd = 80;

    readonly List<Animator> running = [];

    public void Add(Animator animator) => running.Add(animator);
    public void Remove(Animator animator) => running.Remove(animator);

    /// Over a snapshot: states switch units on and off.
    public void Advance()
    {
        var clock = World.Current.Clock;
        using var animators = Snapshot<Animator>.Of(running);
        var turn = clock.FrameCount;
        foreach (var animator in Ahead.Of(animators.Items))
        {
            turn++;
            if (!animator.IsActiveAndEnabled) continue;
            try { animator.Advance(clock, mayRest: running.Count > Crowd && turn % 2 == 0); }
            catch (Exception e) { Log.Exception(e); }
        }
    }
}
