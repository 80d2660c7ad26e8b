using System.Globalization;

namespace Engine;

/// What an animator plays: a graph of states, or one with some of its clips exchanged.
public abstract class AnimatorController : EngineObject
{
    internal abstract AnimatorGraph Graph { get; }
    internal abstract AnimationClip? ClipOf(GraphState state);
}

/// States with clips, and what leads from one to another.
///
///     bools = IsRunning, Death, Skill0
///     floats = RunSpeed
///     states
///       - name=Idle clip=pike_idle loop=true
///         transitions
///           - to=Skill0 when=Skill0 fade=0.1
///       - name=Skill0 tag=Skill clip=pike_bite loop=true
///         behaviours
///           - AnimatorStateSkill state=Skill0
///         transitions
///           - to=Idle when=!Skill0 exit=0.9
///     any
///       - to=Dead when="Death & RunSpeed < 5"
[Asset("controller")]
public sealed class AnimatorGraph : AnimatorController
{
    public List<string> bools = [], floats = [], triggers = [];

    /// The first one is where it begins.
    public List<GraphState> states = [];

    /// From every state but the target itself.
    public List<GraphTransition> any = [];

    Dictionary<int, GraphState>? byName;
    HashSet<int>? parameters;

    /// Refuses names that lead nowhere: a misspelt one would only look like a unit that never attacks.
    public static AnimatorGraph Read(AssetData data)
    {
        var graph = new AnimatorGraph();
        data.Fill(graph);
        string[] parameters = [.. graph.bools, .. graph.floats, .. graph.triggers];
        var problems = new List<string>();
        foreach (var transition in graph.states.SelectMany(s => s.transitions).Concat(graph.any))
        {
            if (!graph.states.Exists(s => s.name == transition.to)) problems.Add($"{data.File}: a transition leads to \"{transition.to}\", which is no state");
            foreach (var name in transition.Parameters.Except(parameters)) problems.Add($"{data.File}: \"{name}\" in \"{transition.when}\" is no parameter");
            try { transition.Holds(default); }
            catch (FormatException) { problems.Add($"{data.File}: \"{transition.when}\" compares with no number"); }
        }
        return problems.Count == 0 ? graph : throw new ContentException(problems);
    }

    internal override AnimatorGraph Graph => this;
    internal override AnimationClip? ClipOf(GraphState state) => state.clip;

    internal bool HasParameter(int id) => (parameters ??= [.. bools.Concat(floats).Concat(triggers).Select(Animator.Hash)]).Contains(id);

    internal GraphState? Find(int name)
    {
        if (byName is null)
        {
            byName = [];
            foreach (var state in states) byName.TryAdd(Animator.Hash(state.name), state);
        }
        return byName.GetValueOrDefault(name);
    }
}

/// A graph with other clips in place of some of its own, by their names.
[Asset("overridecontroller", "overrideController")]
public sealed class AnimatorOverride : AnimatorController
{
    public AnimatorController controller;
    public List<ClipExchange> clips = [];

    public AnimatorOverride() { }
    public AnimatorOverride(AnimatorController controller) => (this.controller, Name) = (controller, controller.Name);

    /// The clip that plays in place of the one with that name; none for its own.
    public AnimationClip? this[string name]
    {
        get => clips.Find(c => c.name == name)?.clip;
        set
        {
            clips.RemoveAll(c => c.name == name);
            if (value != null) clips.Add(new() { name = name, clip = value });
        }
    }

    internal override AnimatorGraph Graph => controller.Graph;

    internal override AnimationClip? ClipOf(GraphState state)
    {
        var own = controller.ClipOf(state);
        if (own != null)
            foreach (var exchange in clips)
                if (exchange.name == own.Name && exchange.clip != null) return exchange.clip;
        return own;
    }
}

[Authored]
public sealed class ClipExchange
{
    public string name = "";
    public AnimationClip clip;
}

[Authored]
public sealed class GraphState
{
    public string name = "", tag = "";

    /// Without a clip the state still lasts: `length` seconds.
    public AnimationClip clip;
    public float length = 1;
    public float speed = 1;
    public bool loop;

    /// Begins at a moment by chance, so that a school doesn't swim in step. Not for states in which something happens.
    public bool anywhere;
    public List<GraphTransition> transitions = [];
    public List<StateBehaviour> behaviours = [];
}

[Authored]
public sealed class GraphTransition
{
    public string to = "";

    /// Names of bools and triggers, `!` for "not", comparisons of floats; all parts joined by `&` must hold.
    public string when = "";

    /// The share of the state that must have been played; a looping state is left at that share of any loop.
    public float exit = -1;

    /// How long both states mix, as a share of the target.
    public float fade;

    List<(int name, char sign, float value)>? conditions;

    internal bool Holds(in Parameters parameters)
    {
        foreach (var (name, sign, value) in conditions ??= Parse())
        {
            var now = parameters.Get(name);
            if (!(sign switch { '>' => now > value, '<' => now < value, '!' => now == 0, _ => now != 0 })) return false;
        }
        return true;
    }

    internal bool Names(int parameter) => conditions!.Exists(c => c.name == parameter);

    string[] Parts => when.Split('&', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
    internal IEnumerable<string> Parameters => Parts.Select(part => part.TrimStart('!').Split('<', '>')[0].Trim());

    List<(int, char, float)> Parse()
    {
        var parsed = new List<(int, char, float)>();
        foreach (var part in Parts)
        {
            var at = part.IndexOfAny(['<', '>']);
            if (at > 0) parsed.Add((Animator.Hash(part[..at].Trim()), part[at], float.Parse(part[(at + 1)..], CultureInfo.InvariantCulture)));
            else if (part[0] == '!') parsed.Add((Animator.Hash(part[1..].Trim()), '!', 0));
            else parsed.Add((Animator.Hash(part), ' ', 0));
        }
        return parsed;
    }

    /// Whether the way from one normalised time to the next passes the exit.
    internal bool Passes(double before, double now, bool loops) =>
        exit < 0 || (loops && exit <= 1 ? Math.Floor(now - exit) > Math.Floor(before - exit) : now >= exit);
}

/// What a state of the animator means to the game. Each animator has its own copies.
[Authored]
public abstract class StateBehaviour
{
    public virtual void OnStateEnter(Animator animator, in StateInfo state, int layer) { }
    public virtual void OnStateUpdate(Animator animator, in StateInfo state, int layer) { }
    public virtual void OnStateExit(Animator animator, in StateInfo state, int layer) { }
}

/// A state as it stands now.
public readonly struct StateInfo
{
    readonly GraphState? state;

    internal StateInfo(GraphState? state, double time, float length, bool isLeaving = false, bool hasBegunAnew = false) =>
        (this.state, NormalizedTime, Length, IsLeaving, HasBegunAnew) = (state, (float)time, length, isLeaving, hasBegunAnew);

    public string Name => state?.name ?? "";
    public string Tag => state?.tag ?? "";

    /// Whole loops and the share of the present one. Goes on past 1 in states that don't loop.
    public float NormalizedTime { get; }

    /// The state's own setting; the animator's speed is apart.
    public float Speed => state?.speed ?? 1;

    /// Seconds of one loop at the animator's speed 1.
    public float Length { get; }

    /// It is only fading out: another state has begun.
    public bool IsLeaving { get; }

    /// The same state runs again already, with the same behaviours: this is the end of its run before.
    public bool HasBegunAnew { get; }

    public bool IsName(string name) => Name == name;
    public bool IsTag(string tag) => Tag == tag;
}
