namespace Engine;

/// Plays clips by name on its object: panels that show and hide, badges that spin.
public sealed class ClipPlayer : Component
{
    /// In the order of the content; some users go by number.
    public List<AnimationClip> clips = [];

    /// Starts the first clip whenever the object is switched on.
    public bool playAutomatically = true;

    /// It then starts at a moment by chance, so that palms in a row don't sway in step.
    public bool anywhere;

    readonly List<ClipState> states = [];
    Pose? pose;

    internal bool IsListed;

    /// Has begun and not been seen yet.
    internal bool IsFresh { get; private set; }

    public bool IsPlaying => states.Exists(s => s.enabled);

    /// The clip of that name with its time and speed; none for an unknown name.
    public ClipState? this[string name] => Known.Find(s => s.name == name);

    /// By number, in the order of the content.
    public IReadOnlyList<ClipState> States => Known;

    List<ClipState> Known
    {
        get
        {
            for (var i = states.Count; i < clips.Count; i++) states.Add(new ClipState(clips[i]));
            return states;
        }
    }

    public override void OnEnable()
    {
        if (!playAutomatically) return;
        Stop();
        if (anywhere && Known.Count > 0) states[0].normalizedTime = World.Current.Random.Range(0f, 1f);
        Play();
    }

    public bool Play() => Known.Count > 0 && Start(states[0], 0);

    /// From the clip's present time, which is its start unless it was set; other clips end. False for an unknown name.
    public bool Play(string name) => CrossFade(name, 0);

    /// The others fade out meanwhile.
    public bool CrossFade(string name, float seconds = 0.3f) => this[name] is { } state && Start(state, seconds);

    bool Start(ClipState state, float fade)
    {
        if (!states.Exists(s => s.enabled && s != state)) fade = 0;             // nothing to fade from
        foreach (var other in states)
            if (other != state) other.FadeTo(0, fade);
        if (!state.enabled) (state.enabled, state.weight) = (true, 0);
        state.Started = World.Current.Clock.FrameCount;
        state.FadeTo(1, fade);
        IsFresh = true;
        World.Current.Part<ClipPlayers>().Add(this);
        return true;
    }

    /// All clips back to their start; the object keeps the pose that it has.
    public void Stop()
    {
        foreach (var state in states) Reset(state);
    }

    public void Stop(string name)
    {
        if (this[name] is { } state) Reset(state);
    }

    static void Reset(ClipState state) => (state.enabled, state.time, state.weight, state.HasEnded) = (false, 0, 0, false);

    /// Shows the present times of all enabled clips at once.
    public void Sample()
    {
        IsFresh = false;
        pose ??= new Pose(transform);
        foreach (var state in Known)
            if (state.enabled) pose.Add(state.clip, state.ClipTime, state.weight);
        pose.Write();
    }

    /// False once nothing plays.
    internal bool Advance(Clock clock)
    {
        foreach (var state in states)
            if (state.enabled) state.Advance(state.Started == clock.FrameCount ? 0 : (float)clock.Delta);
        Sample();
        var playing = false;
        foreach (var state in states)
        {
            if (state.HasEnded) Reset(state);                                    // after its last pose
            playing |= state.enabled;
        }
        return playing;
    }
}

/// One clip of a player.
public sealed class ClipState(AnimationClip clip)
{
    public readonly AnimationClip clip = clip;
    public string name = clip.Name;
    public bool enabled;
    public float time, speed = 1, weight;
    internal bool HasEnded;
    internal long Started;
    float target, fadeSpeed;

    public float length => clip.Length;
    public float normalizedTime { get => length > 0 ? time / length : 0; set => time = value * length; }

    internal float ClipTime => clip.loop && length > 0 && time != length ? time - MathF.Floor(time / length) * length : Math.Clamp(time, 0, length);

    internal void FadeTo(float weight, float seconds)
    {
        target = weight;
        fadeSpeed = seconds > 0 ? 1 / seconds : float.PositiveInfinity;
        if (seconds > 0) return;
        this.weight = weight;
        if (weight == 0) (enabled, time) = (false, 0);
    }

    internal void Advance(float delta)
    {
        time += delta * speed;
        if (weight != target)
        {
            weight = weight < target ? MathF.Min(target, weight + delta * fadeSpeed) : MathF.Max(target, weight - delta * fadeSpeed);
            if (weight == 0 && target == 0) { enabled = false; time = 0; return; }
        }
        if (clip.loop || (speed >= 0 ? time < length : time > 0)) return;
        time = Math.Clamp(time, 0, length);
        HasEnded = speed != 0;
    }
}

/// All players with something to play.
sealed class ClipPlayers : IFramePart
{
    readonly List<ClipPlayer> playing = [];

    public void Add(ClipPlayer player)
    {
        if (player.IsListed) return;
        player.IsListed = true;
        playing.Add(player);
    }

    public void Advance()
    {
        var clock = World.Current.Clock;
        for (var i = 0; i < playing.Count; i++)
        {
            var player = playing[i];
            if (player != null && !player.IsActiveAndEnabled) continue;          // waits, as its object does
            if (player != null)
            {
                try { if (player.Advance(clock)) continue; }
                catch (Exception e) { Log.Exception(e); }
                player.IsListed = false;
            }
            playing.RemoveAt(i--);
        }
    }

    /// What has begun since is drawn as it begins, not as it stood before.
    public void Begin()
    {
        for (var i = 0; i < playing.Count; i++)                                 // a clip may wake others
        {
            var player = playing[i];
            if (player == null || !player.IsFresh || !player.IsActiveAndEnabled) continue;
            try { player.Sample(); }
            catch (Exception e) { Log.Exception(e); }
        }
    }
}
