namespace Client;

/// Plays its sound whenever its object is shown.
public sealed class AudioControllerPlaySound : Component
{
    /// The sound's key, as in all components that name one.
    public string clip = "";
    public float volume = 1;

    public override void OnEnable() => Play();
    public void Play() => SoundManager.Get()?.PlayFor(clip, volume);
}
