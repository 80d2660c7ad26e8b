namespace Client;

/// One short effect. It ends in its time, also when its object comes late or never.
public sealed class ZERER_BaseHitEff
{
    public int m_iCurFrame;
    int m_iDelay, m_iDuration, life;
    public GameObject? m_body;

    public void Start(HitEffGeneralInfo wanted, GameObject contain)
    {
        (m_iCurFrame, m_iDelay, m_iDuration) = (0, wanted.delay, wanted.duration);
        Tasks.Watch(Load(wanted, (wanted.goParent.Live ?? contain).transform, ++life));
    }

    async Task Load(HitEffGeneralInfo wanted, Transform parent, int born)
    {
        if (wanted.strName == "") return;
        var body = await ResLoader.LoadPrefabInstanceAsync(wanted.strName, parent, true);
        if (body == null && wanted.goPrefab != null && parent != null) body = ResLoader.LoadInstance(wanted.goPrefab, parent, true, null);
        if (body == null) return;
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

    /// One battle frame; false when it is over.
    public bool Update()
    {
        if (m_iCurFrame == m_iDelay + m_iDuration)
        {
            life++;
            if (m_body != null) ResLoader.DestroyObject(m_body);
            m_body = null;
            return false;
        }
        if (m_iCurFrame == m_iDelay && m_body != null) m_body.SetActive(true);
        m_iCurFrame++;
        return true;
    }
}
