/*
 * Plays a gourd at the player's place and a release effect at the aimed place, timed by frames.
 * SetSupportInfo loads both hidden and turns the gourd toward the aim. Update shows the gourd at
 * frame 12 and the effect at 20, hides the gourd at 31, and destroys the support after a
 * countdown. Meanwhile the gourd's Anchor child hangs under the shared container and has to return
 * before the gourd is given back.
 */
namespace Client;

/// A gourd beside the player that lets something out where he points.
public sealed class RPG_SupportGourd() : ZERER_BaseSupport(ESupportClassType.SUPPORT_GUARD)
{
    const int Appears = 12, Releases = 20, Closes = 30, Lingers = 50;

    public GameObject? m_anchor, m_appearEff;
    public int m_iLeftTime;
    public byte cUsetype;

    public string GetAssetKey() => "support_gourd_prefab";
    public string GetEffAssetKey() => $"eff_role_release_{cUsetype}_prefab";

    public override void SetSupportInfo(SupportGeneralInfo record, GameObject parent)
    {
        base.SetSupportInfo(record, parent);
        cUsetype = record.cUsetype;
        m_body = Load(GetAssetKey(), PlayerPos, shown: false);
        m_appearEff = Load(GetEffAssetKey(), m_aimPos, shown: false);
        if (m_body != null)
        {
            m_anchor = m_body.transform.Find("Anchor")?.gameObject;
            if (m_anchor != null)
            {
                // Taken off the gourd first, so that turning the gourd below does not swing the
                // anchor away from the aimed place.
                m_anchor.transform.SetParent(parent.transform, false);
                m_anchor.transform.Position = m_aimPos;
            }
            var way = m_aimPos - m_body.transform.Position;
            // X comes before Z because the angle is measured from the Z axis: an aim along +Z
            // gives no turn, one along +X a quarter turn.
            m_body.transform.EulerAngles = new(0, MathF.Atan2(way.X, way.Z) / Rotations.Degree, 0);
        }
        PlaySound("sound_skill_gourd");
    }

    public override void Update()
    {
        base.Update();
        if (m_status == SUPPORT_STATUS.NORMAL && m_iCurFrame >= Appears)
        {
            Show(m_body, true);
            m_status = SUPPORT_STATUS.ALREADY_SHOW;
        }
        else if (m_status == SUPPORT_STATUS.ALREADY_SHOW && m_iCurFrame == Releases)
        {
            Show(m_appearEff, true);
            PlaySound("sound_prop_gourdfishappear");
        }
        else if (m_status == SUPPORT_STATUS.ALREADY_SHOW && m_iCurFrame > Closes)
        {
            Show(m_body, false);
            BringAnchorBack();
            // The test comes before the decrement, so 50 updates pass and the 51st destroys, at
            // frame 82.
            m_iLeftTime = Lingers;
            m_status = SUPPORT_STATUS.EXPLODED;
        }
        else if (m_status == SUPPORT_STATUS.EXPLODED && m_iLeftTime-- <= 0) Destroy();
    }

    /// The gourd goes back into the cache whole.
    void BringAnchorBack()
    {
        if (m_anchor != null && m_body != null) m_anchor.transform.SetParent(m_body.transform, false);
        m_anchor = null;
    }

    public override void Destroy()
    {
        // This must precede the base call, which clears m_body and would leave the anchor nothing
        // to return to.
        BringAnchorBack();
        base.Destroy();
        GiveBack(ref m_appearEff);
    }
}
