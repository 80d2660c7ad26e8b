namespace Client;

/// Plays music beside the scene's own, for as long as its object is shown if need be.
public sealed class PlayMusic : Component
{
    public string musicName = "";
    public bool stopWhenDisable;

    AudioItemController? mMusic;

    public override void OnEnable() => mMusic = SoundManager.Get()?.PlayAndGetAudioItem(musicName, 1, false);

    public override void OnDisable()
    {
        if (!stopWhenDisable) return;
        mMusic?.Stop();
        mMusic = null;
    }
}
