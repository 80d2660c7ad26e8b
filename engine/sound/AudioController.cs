namespace Engine;

/// One recording that an item may play.
[Authored]
public class AudioSubItem
{
    public AudioClip? clip;
    public float volume = 1;
}

public enum AudioLoop { None, LoopSubItem }

/// A sound by its name. With several recordings each play picks another one.
[Authored]
public class AudioItem
{
    public string name = "";
    public float volume = 1;
    public AudioLoop loop;
    public AudioSubItem[] subItems = [];
    /// Each play takes the next recording, up to the last; after half a second of rest the first again.
    public bool climbs;
    /// The mixer's setting that makes room for it, for as long as it matters.
    public string snapshot = "";

    /// Null until the item is filed in one.
    public AudioCategory? category { get; internal set; }

    internal int Last = -1;
    internal double LastAt = double.MinValue;

    public override string ToString() => name;
}

/// Sounds that are turned up, paused and stopped together.
[Authored]
public class AudioCategory
{
    public string name = "";
    public float volume = 1;
    /// What a mixer's snapshots turn up and down.
    public string bus = "";
    public List<AudioItem> items = [];

    internal AudioController? Owner;
    internal readonly Fade Fade = new();

    public override string ToString() => name;
}

/// Brings categories with their sounds into the scene, and takes them away with it.
public class AudioController : Component
{
    public List<AudioCategory> categories = [];

    public override void OnCreate() => Sounds.Current.Take(this);
    public override void OnDestroy() => Sounds.Current.Drop(this);
}

/// Where the ears are. The last one enabled hears; without any, positions don't matter.
public class AudioListener : Component
{
    public override void OnEnable() => Sounds.Current.Listeners.Add(this);
    public override void OnDisable() => Sounds.Current.Listeners.Remove(this);
}

/// A loudness on its way from where it is to 0 or 1.
sealed class Fade
{
    public float Now { get; private set; } = 1;
    float to = 1, speed;

    public bool IsDone => Now == to;

    public void Go(float target, double seconds)
    {
        to = target;
        speed = seconds > 0 ? (float)(1 / seconds) : float.MaxValue;
        if (seconds <= 0) Now = to;
    }

    public void Advance(float seconds)
    {
        if (Now != to) Now = Now < to ? Math.Min(to, Now + speed * seconds) : Math.Max(to, Now - speed * seconds);
    }
}
