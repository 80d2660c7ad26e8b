namespace Engine;

/// Shows a clip on the raw image of its own object.
public sealed class VideoPlayer : Component
{
    public VideoClip? clip;
    public bool playOnAwake = true, loop;

    /// Of the clip's own sound. Clips are pictures so far; it is kept for those that will have one.
    public float volume = 1;

    /// The first picture is there.
    public event Action? prepareCompleted;

    double started;
    VideoClip? prepared;

    public bool IsPlaying { get; private set; }
    public bool IsPrepared => clip != null && prepared == clip;

    public override void OnEnable()
    {
        if (playOnAwake) Play();
    }

    public override void OnDisable() => Stop();

    public void Play()
    {
        (IsPlaying, started) = (clip != null, Time.Game);
        if (clip == null || IsPrepared) return;
        prepared = clip;
        prepareCompleted?.Invoke();
    }

    public void Stop() => IsPlaying = false;

    public override void OnFrame()
    {
        if (!IsPlaying || clip == null) return;
        double at = Time.Game - started;
        if (loop && clip.Length > 0) at %= clip.Length;
        else if (at >= clip.Length) IsPlaying = false;
        if (gameObject.GetComponent<RawImage>() is { } image) image.texture = clip.At(at);
    }
}
