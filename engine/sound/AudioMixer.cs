namespace Engine;

[Authored]
public class BusVolume
{
    public string bus = "";
    public float volume = 1;
}

/// A setting of all buses. A bus that it doesn't name is at full volume.
[Authored]
public class AudioSnapshot
{
    public string name = "";
    public List<BusVolume> volumes = [];

    internal float VolumeOf(string bus)
    {
        foreach (var one in volumes)
            if (one.bus == bus) return one.volume;
        return 1;
    }
}

/// Named settings between which the whole sound of the game can move.
[Asset("mixer")]
public class AudioMixer : EngineObject
{
    public List<AudioSnapshot> snapshots = [];

    /// False when there is no such snapshot.
    public bool TransitionTo(string name, double seconds)
    {
        if (snapshots.Find(s => s.name == name) is not { } snapshot) return false;
        Sounds.Current.TransitionTo(snapshot, seconds);
        return true;
    }
}
