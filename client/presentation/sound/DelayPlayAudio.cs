namespace Client;

/// Plays its sound a while after its object is shown, also when it is hidden again before that.
public sealed class DelayPlayAudio : Component
{
    public string clip = "";
    /// Waits as long as the object itself is kept hidden.
    public bool inheritDelayTime;
    public float delayTime;

    public override void OnEnable()
    {
        if (clip == "") return;
        if (inheritDelayTime && GetComponent<Delay>() is { } delay)
        {
            if (delay.IsShowing) Play();                    // else it is about to be hidden
        }
        else if (delayTime > 0) TimerManager.Get()?.AddEvent(Play, delayTime);
        else Play();
    }

    void Play() => SoundManager.Get()?.PlayAudioItem(clip);
}
