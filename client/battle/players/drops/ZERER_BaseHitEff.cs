/*
 * Runs a timed effect whose object loads in the background. Start resets the counters and begins
 * Load; Update, called each battle frame, switches the body on at the delay and destroys it once
 * the duration is over. The two meet in m_body, and the frame count goes on whether or not the
 * object has come.
 */
namespace Client;

/// One short effect. It ends in its time, also when its object comes late or never.
public sealed class ZERER_BaseHitEff
{
    public enum HITEFF_STATUS { NORMAL, ALREADY_SHOW, DESTROY }

    HITEFF_STATUS m_hitEffState;
    public int m_iCurFrame;
    int m_iDelay, m_iDuration, life;
    public GameObject? m_body;

    public HITEFF_STATUS GetStatus() => m_hitEffState;

    public void Start(HitEffGeneralInfo wanted, GameObject contain)
    {
        (m_hitEffState, m_iCurFrame, m_iDelay, m_iDuration) = (HITEFF_STATUS.NORMAL, 0, wanted.delay, wanted.duration);
        Tasks.Watch(Load(wanted, (wanted.goParent.Live ?? contain).transform, ++life));
    }

    async Task Load(HitEffGeneralInfo wanted, Transform parent, int born)
    {
        if (wanted.strName == "") return;
        var body = await ResLoader.LoadPrefabInstanceAsync(wanted.strName, parent, true);
        if (body == null && wanted.goPrefab != null && parent != null) body = ResLoader.LoadInstance(wanted.goPrefab, parent, true, null);
        if (body == null) return;
        // Both a new Start and the end in Update raise life, so an object that loads too late is
        // destroyed instead of being left in the scene.
        if (born != life)
        {
            ResLoader.DestroyObject(body);
            return;
        }
        m_body = body;
        body.transform.Position = wanted.position;
        body.SetActive(m_iCurFrame > m_iDelay);                         // late, it is seen for what is left of its time
        if (!string.IsNullOrEmpty(wanted.playSound)) SoundManager.Get()?.PlayAndGetAudioItem(wanted.playSound, wanted.soundVolume, false);
    }

    /// One battle frame.
    public void Update()
    {
        // With delay 2 and duration 3 the third call shows the body and the sixth destroys it.
        if (m_iCurFrame == m_iDelay + m_iDuration)
        {
            m_hitEffState = HITEFF_STATUS.DESTROY;
            life++;
            if (m_body != null) ResLoader.DestroyObject(m_body);
            m_body = null;
            return;
        }
        if (m_iCurFrame == m_iDelay)
        {
            m_hitEffState = HITEFF_STATUS.ALREADY_SHOW;
            if (m_body != null) m_body.SetActive(true);
        }
        m_iCurFrame++;
    }
}
