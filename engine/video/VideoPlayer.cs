namespace Engine;

/// Shows a clip on the raw image of its own object.
public sealed class VideoPlayer : Component
{
    public VideoClip? clip;
    public bool playOnAwake = true, loop;

    /// Of the clip's own sound. Clips are pictures so far; it is kept for those that will have one.
    public float volume = 1;

    double started;

    public bool IsPlaying { get; private set; }

    public override void OnEnable()
    {
        if (playOnAwake) Play();
    }

    public override void OnDisable() => Stop();

    public void Play() => (IsPlaying, started) = (clip != null, Time.Game);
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
