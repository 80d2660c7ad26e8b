namespace Client;

/// Shows on a unit that it was hit or slowed down: parts of its body's effects, found by their names.
public sealed class MonsterEffHelper : Component
{
    [NotAuthored] public Actor? m_monster;
    [NotAuthored] public GameObject? m_slowDownEff, m_showEff, m_deadEff;
    [NotAuthored] public List<ParticleSystem> m_lisSlowDownPS = [];

    public void Init(Actor? unit)
    {
        if (unit is null) return;
        m_monster = unit;
        m_slowDownEff = Part("effPart/eff_slowDown");
        m_lisSlowDownPS = m_slowDownEff.Live?.GetComponentsInChildren<ParticleSystem>(true) ?? [];
        m_showEff = Part("effPart/eff_show");
        m_deadEff = Part("effPart/eff_dead");

        GameObject? Part(string path)
        {
            if (unit.FindSlot(path) is not { } part) return null;
            part.gameObject.SetActive(false);
            return part.gameObject;
        }
    }

    /// Each hit anew.
    public void ShowHitEff()
    {
        m_monster?.SetVisibleEffHurt(false);
        m_monster?.SetVisibleEffHurt(true);
    }

    /// Hidden, it lets its last particles finish.
    public void ShowSlowDownEff(bool show)
    {
        if (m_slowDownEff == null) return;
        if (show) m_slowDownEff.SetActive(true);
        foreach (var particles in m_lisSlowDownPS)
        {
            particles.loop = show;
            if (show) particles.Play();
        }
    }

    /// For scripts: there is nothing to switch back.
    public void SwitchBack() { }

    public void OnStatusChange()
    {
        SetShowEffShow(false);
        SetDeadEffShow(false);
    }

    public void SetShowEffShow(bool show) => m_showEff.Live?.SetActive(show);
    public void SetDeadEffShow(bool show) => m_deadEff.Live?.SetActive(show);
}
