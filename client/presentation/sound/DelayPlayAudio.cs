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
        float wait = inheritDelayTime && GetComponent<Delay>() is { } delay ? delay.delayTime : delayTime;
        if (wait > 0) TimerManager.Get()?.AddEvent(Play, wait);
        else Play();
    }

    void Play() => SoundManager.Get()?.PlayAudioItem(clip);
}
