namespace Client;

/// A sound for a control: its click, toggle or the like calls `Play`.
public sealed class UIControlPlaySound : Component
{
    public string soundName = "";
    public float volume = 1;

    public void Play()
    {
        if (SoundManager.Get() is not { } sounds) return;
        if (volume == 1) sounds.PlayAudioItemChangeVolume(soundName, volume, false);
        else sounds.PlayAndGetAudioItem(soundName, volume, false);
    }
}
