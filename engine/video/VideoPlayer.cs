namespace Engine;

/// Shows a clip on the raw image of its own object.
public sealed class VideoPlayer : Component
{
    public VideoClip? clip;
    public bool playOnAwake = true, loop;

    /// Of the clip's own sound.
    public float volume = 1;

    /// Of the sounds: the clip's own one is turned up and down with them.
    public string category = "";

    /// The first picture is there.
    public event Action? prepareCompleted;

    double started;
    VideoClip? prepared;
    AudioObject? sound;

    public bool IsPlaying { get; private set; }
    public bool IsPrepared => clip != null && prepared == clip;

    public override void OnEnable()
    {
        if (playOnAwake) Play();
    }

    public override void OnDisable() => Stop();

    public void Play()
    {
        Begin(Time.Game);
        if (clip == null || IsPrepared) return;
        prepared = clip;
        prepareCompleted?.Invoke();
    }

    void Begin(double at)
    {
        Stop();
        (IsPlaying, started) = (clip != null, at);
        if (clip != null && clip.sound != null) sound = Sounds.Current.Play(new AudioItem { name = clip.Name, category = Sounds.Current.FindCategory(category), subItems = [new() { clip = clip.sound }] }, volume);
    }

    public void Stop()
    {
        IsPlaying = false;
        if (sound != null) sound.Stop();
    }

    public override void OnFrame()
    {
        if (!IsPlaying || clip == null) return;
        double at = Time.Game - started;
        if (loop && clip.Length > 0 && at >= clip.Length)
        {
            at %= clip.Length;
            Begin(Time.Game - at);
        }
        else if (at >= clip.Length) IsPlaying = false;
        if (sound != null) sound.Volume = volume;
        if (gameObject.GetComponent<RawImage>() is { } image) image.texture = clip.At(at);
    }
}
