namespace Engine;

/// A show as data: clips and markers on tracks. `Director` plays it.
///
///     tracks
///       - EventTrack target=@Triggers
///         clips
///           - EventClip start=2 length=0.5 event=Explosion
///       - ActivationTrack name=glow
///         clips
///           - ActivationClip start=0 length=2
[Asset("playable")]
public sealed class Timeline : EngineObject
{
    /// Seconds; 0 goes to the end of the last clip or marker.
    public float length;
    public List<TimelineTrack> tracks = [];

    double? last;

    public static Timeline Read(AssetData data)
    {
        var timeline = new Timeline();
        data.Fill(timeline);
        string[] problems = [.. timeline.tracks.SelectMany(t => t.clips).Where(c => c.length <= 0).Select(c => $"{data.File}: the {c.GetType().Name} at {c.start} has no length and would never play")];
        return problems.Length == 0 ? timeline : throw new ContentException(problems);
    }

    public double Length => length > 0 ? length : last ??= tracks.Count == 0 ? 0 : tracks.Max(t =>
        Math.Max(t.clips.Count > 0 ? t.clips.Max(c => c.End) : 0, t.markers.Count > 0 ? t.markers.Max(m => m.time) : 0));
}

[Authored]
public abstract class TimelineTrack
{
    /// By which a director binds it to something in the scene.
    public string name = "";
    public List<TimelineClip> clips = [];
    public List<TimelineMarker> markers = [];

    /// What runs the track as a whole, made for each showing. It sees all clips with their weights.
    public virtual TimelineBehaviour? CreateMixer(Director director) => null;

    /// What the track acts on where the director names nothing.
    public virtual Component? FindTarget(Director director) => null;
}

/// A stretch of a track, at full weight but for its ramps.
[Authored]
public abstract class TimelineClip
{
    public double start, length = 1;

    /// Seconds in which the weight rises from 0 and falls back to it.
    public float blendIn, blendOut;

    public double End => start + length;

    /// Made for each showing.
    public virtual TimelineBehaviour? CreateBehaviour(Director director) => null;

    public float WeightAt(double time)
    {
        if (time < start || time >= End) return 0;
        var weight = 1.0;
        if (blendIn > 0) weight = Math.Min(weight, (time - start) / blendIn);
        if (blendOut > 0) weight = Math.Min(weight, (End - time) / blendOut);
        return (float)weight;
    }
}

/// What a clip or a whole track does. Each step is told with the node that the behaviour sits on.
public abstract class TimelineBehaviour
{
    public virtual void OnCreate(TimelineNode node) { }
    public virtual void OnGraphStart(TimelineNode node) { }
    public virtual void OnGraphStop(TimelineNode node) { }

    /// The clip begins, or the show for a track.
    public virtual void OnPlay(TimelineNode node) { }
    public virtual void OnPause(TimelineNode node) { }

    /// Before an evaluation, while it plays.
    public virtual void OnPrepare(TimelineNode node) { }

    /// `target` is what the track is bound to.
    public virtual void OnEvaluate(TimelineNode node, Component? target) { }
    public virtual void OnDestroy(TimelineNode node) { }
}

/// One clip, or one track with its clips as inputs, in a running show.
public sealed class TimelineNode
{
    internal TimelineNode(Director director, TimelineTrack track, TimelineClip? clip, TimelineBehaviour? behaviour, TimelineNode[] inputs) =>
        (Director, Track, Clip, Behaviour, Inputs) = (director, track, clip, behaviour, inputs);

    public Director Director { get; }
    public TimelineTrack Track { get; }
    public TimelineClip? Clip { get; }
    public TimelineBehaviour? Behaviour { get; }

    /// In the order of the track's clips.
    public TimelineNode[] Inputs { get; }

    // As of the present evaluation.
    public float Weight { get; internal set; }

    /// Seconds since the clip's start, or the show's.
    public double Time { get; internal set; }
    public bool IsPlaying { get; internal set; }
}

[Flags]
public enum MarkerFlags
{
    None = 0, InEditMode = 1,
    /// Also told when the show starts behind it.
    Retroactive = 2,
    /// Not told again after a jump back or in a later loop.
    Once = 4,
}

/// A moment of a track, told to every receiver on the object that the track is bound to.
[Authored]
public abstract class TimelineMarker
{
    public double time;
    public virtual int Id => 0;
    public virtual MarkerFlags Flags => MarkerFlags.None;
}

public interface IMarkerReceiver
{
    /// `context` is the track's node in the show.
    void OnNotify(Director origin, TimelineMarker notification, TimelineNode context);
}
