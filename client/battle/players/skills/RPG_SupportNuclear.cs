namespace Client;

/// Stars that fall on a place. The server settles them by itself.
public sealed class RPG_SupportNuclear() : ZERER_BaseSupport(ESupportClassType.SUPPORT_NUCLEAR)
{
    const int Boom = 20, BoomEnds = 44, Life = 60;

    /// What is built in lies by its path; packages know the same by its name.
    const string PackedKey = "eff_starfall_prefab";

    public GameObject? m_boom;

    public string GetAssetKey() => "Main/RPG/support/eff_starfall";

    public override void SetSupportInfo(SupportGeneralInfo record, GameObject parent)
    {
        base.SetSupportInfo(record, parent);
        m_body = Load(GetAssetKey(), m_aimPos, shown: true) ?? Load(PackedKey, m_aimPos, shown: true);
        m_boom = m_body == null ? null : m_body.transform.Find("eff_boom")?.gameObject;
        Show(m_boom, false);
        m_status = SUPPORT_STATUS.ALREADY_SHOW;
    }

    public override void Update()
    {
        base.Update();
        if (m_status == SUPPORT_STATUS.EXPLODED)
        {
            if (m_iCurFrame >= Life) Destroy();
            return;
        }
        if (m_iCurFrame == Boom) Show(m_boom, true);
        else if (m_iCurFrame > BoomEnds) m_status = SUPPORT_STATUS.EXPLODED;
        else if (m_iCurFrame > Boom)
        {
            if (m_iCurFrame % 3 == 0) PlaySoundForAll("sound_skill_useweapon_1");
            if (m_iCurFrame % 5 == 0) PlaySoundForAll("sound_skill_useweapon_2");
        }
    }
}
