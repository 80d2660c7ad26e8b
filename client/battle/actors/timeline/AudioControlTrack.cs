/*
 * A clip hands its sound and its BGM flag to a behaviour, which starts the sound through the sound
 * manager when the timeline begins to play it.
 */
namespace Client;

/// Starts the sounds of its clips. Nothing ends them with the clip.
public sealed class AudioControlTrack : TimelineTrack;

public sealed class AudioControlClip : TimelineClip
{
    /// Its name is the sound's.
    public AudioClip m_Clip;
    public bool m_IsBGM;

    public override TimelineBehaviour CreateBehaviour(Director director) => new AudioControlBehaviour { m_Clip = m_Clip, m_IsBGM = m_IsBGM };
}

public sealed class AudioControlBehaviour : TimelineBehaviour
{
    public AudioClip? m_Clip;
    public bool m_IsBGM;

    public override void OnPlay(TimelineNode node) => PlayAudio();

    public void PlayAudio()
    {
        // The manager is asked by the clip's name, not with the clip itself.
        if (m_Clip != null) SoundManager.Get()?.PlayAudioItem(m_Clip.Name, m_IsBGM);
    }

    public void PauseAudio()
    {
        if (m_IsBGM) SoundManager.Get()?.PauseMusic();
        else SoundManager.Get()?.PauseSound();
    }

    public void StopAudio()
    {
        // Music is stopped as a whole, an effect by its name, so without a clip no effect is
        // stopped.
        if (m_IsBGM) SoundManager.Get()?.StopMusic();
        else if (m_Clip != null) SoundManager.Get()?.StopEffect(m_Clip.Name);
    }
}
