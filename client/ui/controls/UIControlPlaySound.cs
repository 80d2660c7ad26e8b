namespace Client;

/// A sound for a control: its click, toggle or the like calls `Play`.
public sealed class UIControlPlaySound : Component
{
    public string soundName = "";
    public float volume = 1;

    public void Play() => SoundManager.Get()?.PlayFor(soundName, volume);
}
