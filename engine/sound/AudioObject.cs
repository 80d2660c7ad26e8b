namespace Engine;

/// One sound that plays. When it has ended or was stopped it equals null for good, so whoever kept it can do no harm
/// to a later sound.
public sealed class AudioObject : EngineObject
{
    internal readonly Voice Voice;
    internal readonly Fade Fade = new();
    internal bool Stopping, Pausing;

    internal AudioObject(AudioItem item, AudioSubItem subItem, Voice voice)
    {
        (Item, SubItem, Voice) = (item, subItem, voice);
        Name = item.name;
    }

    public AudioItem Item { get; }
    /// The recording that was picked.
    public AudioSubItem SubItem { get; }
    /// The item's name.
    public string audioID => Item.name;
    public string CategoryName => Item.category?.name ?? "";

    /// Where it sounds; null is everywhere.
    public Vector3? Position { get; internal init; }

    /// Heard as this times the category's volume.
    public float Volume { get; set; } = 1;

    /// Seconds into the recording.
    public double Time => (double)Voice.At / AudioClip.Rate;

    public bool IsPaused => Pausing;
    public bool IsPlaying => !IsDestroyed && !Pausing && !Stopping;

    /// As its item says, unless told otherwise.
    public bool Repeats { get => Voice.Loop; set => Voice.Loop = value; }

    /// Called when it has played to its end; not when it is stopped.
    public Action<AudioObject>? CompletelyPlayed { get; set; }

    public void Stop(double fade = 0)
    {
        if (IsDestroyed) return;
        Stopping = true;
        Fade.Go(0, fade);
        if (fade <= 0) Sounds.Current.End(this);
    }

    public void Pause(double fade = 0)
    {
        if (IsDestroyed || Stopping) return;
        Pausing = true;
        Fade.Go(0, fade);
    }

    public void Resume(double fade = 0)
    {
        if (IsDestroyed || Stopping) return;
        Pausing = false;
        Fade.Go(1, fade);
    }
}

/// Remembers a sound; reads as empty once that sound is over.
public sealed class AudioObjectRef
{
    AudioObject? target;

    public AudioObject? Object { get => target.Live; set => target = value; }
}
