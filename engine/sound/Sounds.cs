namespace Engine;

/// Plays sounds by name. Categories come from the scene's controllers; one sound at a time is the music.
///
/// How loud a sound is heard: its own volume × its category's × fades × the mixer's setting × distance.
public sealed class Sounds : IFramePart, IDisposable
{
    /// Full loudness up to here; then it falls with the distance and is gone at the far end.
    const float Near = 8, Far = 80;
    /// How much the far side still hears.
    const float Widest = .75f;

    readonly List<AudioCategory> categories = [];
    readonly Dictionary<string, AudioItem> items = [];
    readonly List<AudioObject> playing = [];
    readonly Random random = new();
    readonly Fade snapshotFade = new();
    AudioSnapshot? snapshot;
    Dictionary<string, float> formerVolumes = [];
    AudioObject? music;
    SdlSound? output;

    public static Sounds Current => World.Current.Part<Sounds>();

    public SoundMixer Mixer { get; } = new();
    internal List<AudioListener> Listeners { get; } = [];

    /// The music that plays or is paused.
    public AudioObject? Music => music.Live;
    public IReadOnlyList<AudioObject> Playing => playing;

    /// Gets all that would be heard, while no device plays it.
    internal Action<float[]>? Tape;

    /// Lets the machine play the mix. Without this, and where it can't, the sounds run along with the frames, unheard.
    public void Open() => output ??= new SdlSound(Mixer);

    // ---- what there is

    public AudioItem? FindItem(string? name) => name is null ? null : items.GetValueOrDefault(name);
    public AudioCategory? FindCategory(string name) => categories.Find(c => c.name == name);

    /// The category of that name, made when there is none.
    public AudioCategory NewCategory(string name)
    {
        if (FindCategory(name) is { } there) return there;
        var category = new AudioCategory { name = name, Owner = categories.FirstOrDefault()?.Owner };
        categories.Add(category);
        return category;
    }

    /// Files an item in a category; it leaves its former one.
    public void AddItem(AudioCategory category, AudioItem item)
    {
        item.category?.items.Remove(item);
        item.category = category;
        category.items.Add(item);
        items[item.name] = item;
    }

    internal void Take(AudioController controller)
    {
        foreach (var category in controller.categories)
        {
            category.Owner = controller;
            categories.Add(category);
            foreach (var item in category.items)
            {
                item.category = category;
                items.TryAdd(item.name, item);
            }
        }
    }

    internal void Drop(AudioController controller)
    {
        // The music goes on, over the loading of the next scene, until that has its own.
        foreach (var sound in playing)
            if (!ReferenceEquals(sound, music) && ReferenceEquals(sound.Item.category?.Owner, controller)) FadeAway(sound, .3);
        categories.RemoveAll(c => ReferenceEquals(c.Owner, controller));
        items.Clear();
        foreach (var category in categories)
            foreach (var item in category.items) items.TryAdd(item.name, item);
    }

    // ---- playing

    /// Null when there is no such item or it has nothing to play.
    public AudioObject? Play(string name, float volume = 1, Vector3? at = null, double delay = 0, double start = 0) =>
        FindItem(name) is { } item ? Play(item, volume, at, delay, start) : null;

    /// Also one that no category holds.
    internal AudioObject? Play(AudioItem item, float volume, Vector3? at = null, double delay = 0, double start = 0)
    {
        if (Pick(item) is not { } subItem) return null;
        var clip = subItem.clip!;
        var voice = new Voice(clip)
        {
            Loop = item.loop == AudioLoop.LoopSubItem,
            Delay = (long)(delay * AudioClip.Rate),
            At = Math.Clamp((long)(start * AudioClip.Rate), 0, Math.Max(0, clip.Frames - 1)),
        };
        var sound = new AudioObject(item, subItem, voice) { Volume = volume * subItem.volume, Position = at };
        playing.Add(sound);
        Tune(sound);
        Mixer.Add(voice);
        return sound;
    }

    /// In place of the music before it. A loop that is playing already goes on as it is.
    public AudioObject? PlayMusic(string name, float volume = 1, Vector3? at = null, double delay = 0, double start = 0)
    {
        if (Music is { IsPlaying: true, Item.loop: AudioLoop.LoopSubItem } same && same.audioID == name && delay == 0 && start == 0)
        {
            same.Volume = volume * same.SubItem.volume;
            return same;
        }
        if (Play(name, volume, at, delay, start) is not { } next) return null;
        Music?.Stop(.2);
        return music = next;
    }

    /// One with a clip, and not the last one again.
    AudioSubItem? Pick(AudioItem item)
    {
        int playable = 0;
        foreach (var one in item.subItems)
            if (IsPlayable(one)) playable++;
        if (playable == 0) return null;
        if (item.climbs && playable == item.subItems.Length)
        {
            item.Last = Time.Frame - item.LastAt < .5 ? Math.Min(item.Last + 1, playable - 1) : 0;
            item.LastAt = Time.Frame;
            return item.subItems[item.Last];
        }

        int skip = random.Next(playable > 1 && item.Last >= 0 ? playable - 1 : playable);
        for (int i = 0; ; i++)
        {
            if (!IsPlayable(item.subItems[i]) || playable > 1 && i == item.Last) continue;
            if (skip-- > 0) continue;
            item.Last = i;
            return item.subItems[i];
        }
    }

    static bool IsPlayable(AudioSubItem subItem) => subItem.clip != null && !subItem.clip.IsEmpty;

    public void StopItem(string name, double fade = 0) => Stop(s => s.audioID == name, fade);
    public void StopCategory(string name, double fade = 0) => Stop(s => s.CategoryName == name, fade);
    public void StopAll(double fade = 0) => Stop(static _ => true, fade);

    void Stop(Predicate<AudioObject> which, double fade)
    {
        foreach (var sound in playing.FindAll(which)) sound.Stop(fade);
    }

    public void StopMusic(double fade = 0) => Music?.Stop(fade);
    public void PauseMusic(double fade = 0) => Music?.Pause(fade);
    public void ResumeMusic(double fade = 0) => Music?.Resume(fade);

    /// Its sounds play on, unheard, and so do those that begin meanwhile.
    public void FadeOutCategory(string name, double seconds) => FadeCategory(name, 0, seconds);
    public void FadeInCategory(string name, double seconds) => FadeCategory(name, 1, seconds);

    /// Each controller may have one of that name.
    void FadeCategory(string name, float to, double seconds)
    {
        foreach (var category in categories)
            if (category.name == name) category.Fade.Go(to, seconds);
    }

    /// Without those that are paused.
    public List<AudioObject> PlayingIn(string category) => playing.FindAll(s => s.IsPlaying && s.CategoryName == category);

    internal void TransitionTo(AudioSnapshot next, double seconds)
    {
        // Each bus sets out from where it is, which may be half-way to another snapshot.
        Dictionary<string, float> now = [];
        foreach (var category in categories) now.TryAdd(category.bus, BusVolume(category.bus));
        formerVolumes = now;
        snapshot = next;
        snapshotFade.Go(0, 0);
        snapshotFade.Go(1, seconds);
    }

    // ---- each frame

    public void Advance()
    {
        float passed = Time.FrameDelta;
        if (output is null || !output.Plays()) PassUnheard(passed);
        snapshotFade.Advance(passed);
        foreach (var category in categories) category.Fade.Advance(passed);

        for (int i = 0; i < playing.Count; i++)
        {
            var sound = playing[i];
            if (sound.IsDestroyed) continue;
            if (sound.Voice.Over)
            {
                Finish(sound);
                continue;
            }
            sound.Fade.Advance(passed);
            if (sound.Stopping && sound.Fade.IsDone) End(sound);
            else Tune(sound);
        }
        playing.RemoveAll(static s => s.IsDestroyed);
    }

    void PassUnheard(float seconds)
    {
        if (Tape is null)
        {
            Mixer.Skip(seconds);
            return;
        }
        var block = new float[(int)(seconds * AudioClip.Rate) * 2];
        Mixer.Mix(block);
        Tape(block);
    }

    void Finish(AudioObject sound)
    {
        try { if (!sound.Stopping) sound.CompletelyPlayed?.Invoke(sound); }
        catch (Exception e) { Log.Exception(e); }
        sound.MarkDestroyed();
    }

    internal void End(AudioObject sound)
    {
        lock (Mixer.Gate) sound.Voice.Ending = true;
        sound.MarkDestroyed();
    }

    static void FadeAway(AudioObject sound, double seconds)
    {
        sound.Stopping = true;
        sound.Fade.Go(0, seconds);
    }

    /// Hands the mixer what the sound should be now.
    void Tune(AudioObject sound)
    {
        float volume = sound.Volume * sound.Fade.Now;
        if (sound.Item.category is { } category) volume *= category.volume * category.Fade.Now * BusVolume(category.bus);
        var (left, right) = sound.Position is { } position ? Hear(position) : (1, 1);
        lock (Mixer.Gate)
        {
            sound.Voice.Left = Math.Max(0, volume * left);
            sound.Voice.Right = Math.Max(0, volume * right);
            sound.Voice.Paused = sound.Pausing && sound.Fade.IsDone;
        }
    }

    internal float BusVolume(string bus)
    {
        if (snapshot is null) return 1;
        float to = snapshot.VolumeOf(bus), from = formerVolumes.GetValueOrDefault(bus, 1);
        return from + (to - from) * snapshotFade.Now;
    }

    (float Left, float Right) Hear(Vector3 position)
    {
        if (Listeners.Count == 0 || Listeners[^1] is var ears && ears == null) return (1, 1);
        var way = position - ears.transform.Position;
        float distance = way.Length();
        float loud = distance <= Near ? 1 : distance >= Far ? 0 : Near / distance * (1 - (distance - Near) / (Far - Near));
        var right = Vector3.Transform(Vector3.UnitX, ears.transform.Rotation);
        // Close by, a step to the side should not throw the sound into one ear.
        float side = Vector3.Dot(way, right) / Math.Max(distance, Near) * Widest;
        return (loud * (1 - Math.Max(0, side)), loud * (1 + Math.Min(0, side)));
    }

    [NotForScripts]
    public void Dispose()
    {
        output?.Dispose();
        output = null;
    }
}
