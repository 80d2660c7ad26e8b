namespace Client;

/// A bomb monster that leaves a card, and whose show is an effect of its own at its killer's side.
public abstract class ZERER_CardBombMonster : ZERER_BaseBombMonster
{
    public GameObject? m_bombEff;

    public override void HandleDrop()
    {
        base.HandleDrop();
        AddProp(m_iCardID, 1, 0, 6, true, 0);
    }

    /// The view stays with the killer: there it happens.
    public override void CameraFollowMonster() { }

    public override void OnSpecialStatusInit()
    {
        m_motion.Live?.SetNavEnabled(false);
        SetAnimatorOnDied();
        if (m_bombEff == null) m_bombEff = ResLoader.LoadPrefabInstance($"eff_bomb_{m_iType}_prefab", GetBodyTransform(), false);
        if (m_bombEff != null) m_bombEff.SetActive(false);
    }

    protected void ShowAt(Vector2 place)
    {
        if (m_bombEff == null) return;
        m_bombEff.transform.SetParent(null);
        m_bombEff.transform.Position = new(place.X, 0, place.Y);
        m_bombEff.SetActive(true);
    }

    protected void End()
    {
        GiveEffectBack();
        ChangeStatus(MonsterStatusEnum.DESTROY);
    }

    /// Also when it is taken from the field in the middle of its show.
    public override void Disable()
    {
        GiveEffectBack();
        base.Disable();
    }

    void GiveEffectBack()
    {
        if (m_bombEff != null) ResLoader.DestroyObject(m_bombEff);
        m_bombEff = null;
    }
}
