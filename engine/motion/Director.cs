namespace Engine;

public enum DirectorMode
{
    Game, Unscaled,
    /// Only `Evaluate` shows anything; the caller sets the time.
    Manual,
}

public enum DirectorEnd { Stop, Hold, Loop }

/// What one track of a timeline acts on.
[Authored]
public sealed class TrackBinding
{
    public string track = "";
    public Component target;
}

/// Shows a timeline. It stops at the start and at the end of every clip on its way, so short clips aren't missed at
/// low frame rates. Anything that runs inside an evaluation may set the time, which counts from the next evaluation on,
/// and may stop or destroy the director.
public sealed class Director : Component
{
    const int MostEvaluations = 200;            // in a frame; a show that jumps in circles goes on in the next

    /// All that lives for one showing.
    sealed class Graph
    {
        public required (TimelineNode Node, Component? Target)[] Tracks;
        public required double[] Beats;
        public readonly HashSet<TimelineMarker> Told = [];
        public bool IsOver;
    }

    public Timeline timeline;
    public DirectorMode mode;
    public DirectorEnd end;
    public bool playOnEnable = true;
    public List<TrackBinding> bindings = [];

    Graph? graph;
    double time, shown;
    bool isFresh, hasJumped;
    long started;

    /// In seconds. Setting it skips what lies between.
    public double Time
    {
        get => time;
        set => (time, hasJumped) = (value, true);
    }

    public double Length => timeline != null ? timeline.Length : 0;
    public bool IsPlaying { get; private set; }

    /// The show has ended, by itself or by `Stop`.
    public event Action<Director>? Stopped;

    public void Bind(string track, Component target)
    {
        bindings.RemoveAll(b => b.track == track);
        bindings.Add(new() { track = track, target = target });
    }

    /// Goes on where it was paused; starts over after the end.
    public void Play()
    {
        if (IsPlaying || timeline == null || !IsActiveAndEnabled) return;
        if (graph is not null && !hasJumped && time >= Length) Close();
        if (graph is null && !hasJumped) time = 0;
        started = World.Current.Clock.FrameCount;
        IsPlaying = true;                       // a behaviour may stop it at once
        Build();
    }

    public void Pause() => IsPlaying = false;

    public void Stop()
    {
        if (graph is null && !IsPlaying) return;
        IsPlaying = false;
        Close();
        (time, hasJumped) = (0, false);
        Stopped?.Invoke(this);
    }

    /// Shows the present time at once. In manual mode a later time than the last one shown is a step on the way
    /// and passes all that lies between.
    public void Evaluate()
    {
        if (timeline == null) return;
        Build();
        if (mode == DirectorMode.Manual && !isFresh && time > shown)
        {
            var step = time - shown;
            (time, hasJumped) = (shown, false);
            Walk(step);
        }
        else if (graph is not null)
        {
            Show();
            Walk(0);
        }
    }

    public override void OnEnable()
    {
        World.Current.Part<Directors>().Add(this);
        if (playOnEnable) Play();
    }

    public override void OnDisable()
    {
        World.Current.Part<Directors>().Remove(this);
        Stop();
    }

    // ---- running

    internal void Advance(Clock clock)
    {
        if (!IsPlaying) return;
        if (isFresh) Show();
        var isNew = started == clock.FrameCount;
        Walk(mode == DirectorMode.Manual || isNew ? 0 : mode == DirectorMode.Game ? clock.Delta : clock.FrameDelta);
    }

    /// From the present time on, from beat to beat. After a jump, what begins right there is seen, too.
    void Walk(double left)
    {
        var mine = graph;
        for (var turn = 0; (left > 0 || hasJumped) && turn < MostEvaluations && mine is { IsOver: false }; turn++)
        {
            if (hasJumped) { Show(); continue; }
            var to = Math.Min(NextBeat(), time + left);
            left = to - time < left - 1e-9 ? left - (to - time) : 0;
            time = to;
            Show();
            if (!mine.IsOver && !hasJumped && time >= Length && !End()) return;
        }
    }

    /// False where the show stands still from now on.
    bool End()
    {
        if (end == DirectorEnd.Loop && Length > 0)
        {
            (time, shown) = (0, double.NegativeInfinity);
            Show();
            return true;
        }
        if (mode == DirectorMode.Manual) return end != DirectorEnd.Hold;
        if (end == DirectorEnd.Hold) IsPlaying = false; else Stop();
        return false;
    }

    double NextBeat()
    {
        foreach (var beat in graph!.Beats)
            if (beat > time) return beat;
        return double.PositiveInfinity;
    }

    void Show()
    {
        var (mine, now, before, isStart) = (graph!, time, shown, isFresh);
        var jumped = hasJumped || isStart;
        (shown, hasJumped, isFresh) = (now, false, false);

        foreach (var (track, target) in mine.Tracks)
            foreach (var clip in track.Inputs)
            {
                (clip.Weight, clip.Time) = (clip.Clip!.WeightAt(now), now - clip.Clip.start);
                var plays = now >= clip.Clip.start && now < clip.Clip.End;
                if (plays == clip.IsPlaying) continue;
                clip.IsPlaying = plays;
                Tell(clip, plays ? Moment.Play : Moment.Pause, target);
                if (mine.IsOver) return;
            }

        foreach (var (track, target) in mine.Tracks)
        {
            (track.Weight, track.Time) = (1, now);
            Tell(track, Moment.Prepare, target);
            foreach (var clip in track.Inputs)
            {
                if (mine.IsOver) return;
                if (!clip.IsPlaying) continue;
                Tell(clip, Moment.Prepare, target);
                Tell(clip, Moment.Evaluate, target);
            }
            if (mine.IsOver) return;
            Tell(track, Moment.Evaluate, target);
            if (mine.IsOver) return;
            if (track.Track.markers.Count > 0) Notify(mine, track, target, before, now, isStart, jumped);
            if (mine.IsOver) return;
        }
    }

    void Notify(Graph mine, TimelineNode track, Component? target, double before, double now, bool isStart, bool jumped)
    {
        foreach (var marker in track.Track.markers)
        {
            var passed = marker.time == now && (jumped || marker.time > before) || !jumped && marker.time > before && marker.time < now
                || isStart && marker.time < now && marker.Flags.HasFlag(MarkerFlags.Retroactive);
            if (!passed || !mine.Told.Add(marker) && marker.Flags.HasFlag(MarkerFlags.Once)) continue;
            var receiver = target != null ? target.gameObject : gameObject;
            foreach (var component in receiver.GetComponents<IMarkerReceiver>())
            {
                try { component.OnNotify(this, marker, track); }
                catch (Exception e) { Log.Exception(e); }
                if (mine.IsOver) return;
            }
        }
    }

    // ---- the showing

    void Build()
    {
        if (graph is not null) return;
        var mine = graph = new()
        {
            Tracks = [.. timeline.tracks.Select(track => (Make(track), TargetOf(track)))],
            Beats = FindBeats(),
        };
        (isFresh, shown) = (true, double.NegativeInfinity);
        TellAll(mine, Moment.Create);
        TellAll(mine, Moment.GraphStart);
        foreach (var (track, target) in mine.Tracks)
        {
            if (mine.IsOver) return;
            track.IsPlaying = true;
            Tell(track, Moment.Play, target);
        }
    }

    /// When something begins or ends. Queries over numbers would be compiled here, in the middle of a show.
    double[] FindBeats()
    {
        var beats = new List<double> { Length };
        foreach (var track in timeline.tracks)
        {
            foreach (var clip in track.clips) beats.AddRange([clip.start, clip.End]);
            foreach (var marker in track.markers) beats.Add(marker.time);
        }
        beats.Sort();
        return [.. beats];
    }

    TimelineNode Make(TimelineTrack track) => new(this, track, null, track.CreateMixer(this),
        [.. track.clips.Select(clip => new TimelineNode(this, track, clip, clip.CreateBehaviour(this), []))]);

    Component? TargetOf(TimelineTrack track)
    {
        foreach (var binding in bindings)
            if (binding.track == track.name && binding.target != null) return binding.target;
        return track.FindTarget(this);
    }

    void Close()
    {
        if (graph is not { } old) return;
        graph = null;
        old.IsOver = true;
        TellAll(old, Moment.Pause);
        TellAll(old, Moment.GraphStop);
        TellAll(old, Moment.Destroy);
    }

    // ---- telling behaviours

    enum Moment { Create, GraphStart, Play, Prepare, Evaluate, Pause, GraphStop, Destroy }

    static void TellAll(Graph graph, Moment moment)
    {
        foreach (var (track, target) in graph.Tracks)
        {
            foreach (var clip in track.Inputs)
                if (moment != Moment.Pause || clip.IsPlaying) Tell(clip, moment, target);
            if (moment != Moment.Pause || track.IsPlaying) Tell(track, moment, target);
        }
    }

    static void Tell(TimelineNode node, Moment moment, Component? target)
    {
        if (node.Behaviour is not { } behaviour) return;
        try
        {
            switch (moment)
            {
                case Moment.Create: behaviour.OnCreate(node); break;
                case Moment.GraphStart: behaviour.OnGraphStart(node); break;
                case Moment.Play: behaviour.OnPlay(node); break;
                case Moment.Prepare: behaviour.OnPrepare(node); break;
                case Moment.Evaluate: behaviour.OnEvaluate(node, target); break;
                case Moment.Pause: behaviour.OnPause(node); break;
                case Moment.GraphStop: behaviour.OnGraphStop(node); break;
                default: behaviour.OnDestroy(node); break;
            }
        }
        catch (Exception e) { Log.Exception(e); }
    }
}

/// All directors that are switched on.
sealed class Directors : IFramePart
{
    readonly List<Director> directors = [];

    public void Add(Director director) => directors.Add(director);
    public void Remove(Director director) => directors.Remove(director);

    public void Advance()
    {
        var clock = World.Current.Clock;
        using var present = Snapshot<Director>.Of(directors);
        foreach (var director in present.Items)
        {
            if (!director.IsActiveAndEnabled) continue;
            try { director.Advance(clock); }
            catch (Exception e) { Log.Exception(e); }
        }
    }
}
