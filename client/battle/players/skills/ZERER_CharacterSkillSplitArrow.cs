namespace Client;

/// Comes by chance with a normal shot and strikes several who stand before the hunter.
public sealed class ZERER_CharacterSkillSplitArrow : ZERER_BaseCharacterSkill
{
    const float Reach = 9, Opening = 120, SearchOpening = 180, LineLength = 5;

    public readonly List<ZERER_BaseMonster> m_lisAttackAims = [];

    public override void InitSkill(ZERER_BaseCharacter character, CharacterSkillID id)
    {
        base.InitSkill(character, id);
        m_lisAttackAims.Clear();
        m_bSkillActive = !character.m_bSelf || playerNode?.GetSkillEquiped(m_iSkillID) == true;
    }

    public override void LogicUpdate()
    {
        if (m_iSkillCDFrameCount < m_iSkillCDFrame) m_iSkillCDFrameCount++;
        if (m_iSkillCDTimer < m_iSkillCD) m_iSkillCDTimer += Time.StepDelta;
    }

    public override bool EnableWantUseSkill()
    {
        bool isChallenge = LevelStartor.Get()?.domain == LevelStartor.EDomain.ChallengeBoss;
        if (isChallenge) m_iSkillCD = 1;
        return IsReady(m_iSkillCDTimer >= m_iSkillCD) && (isChallenge || IsLucky());
    }

    public override void WantUseSkill()
    {
        if (!m_bSkillActive || m_character.attackTarget is not { } target || playerNode is not { } me || !me.GetHasSkill(m_iSkillID) || !EnableWantUseSkill()) return;
        (m_iSkillCDFrameCount, m_iSkillCDTimer) = (0, 0);
        AddTarget(target);
        Log.Info("Send want use skill:" + m_iSkillID);
        me.SendWantUseNewSkill(CharacterSkillID.SplitArrow, m_lisAttackAims);
    }

    public void AddTarget(ZERER_BaseMonster monster)
    {
        m_lisAttackAims.Clear();
        AddSplitMonsterTarget(monster);
    }

    public void AddSplitMonsterTarget(ZERER_BaseMonster monster)
    {
        m_lisAttackAims.AddRange(GameMonsterManager.Get()?.SearchMonsterAimInSector(Reach, SearchOpening, m_character.m_pBodyInfo) ?? []);
        KeepThoseBefore();
    }

    void KeepThoseBefore()
    {
        if (m_character.GetBodyTransform() is not { } body) m_lisAttackAims.Clear();
        else m_lisAttackAims.RemoveAll(monster => monster.IsBodyNull()
            || body.InverseTransformPoint(monster.GetBodyPos()) is var p && !InAreaCalculater.InAreaSector(default, new(p.X, p.Z), Reach, 0, Opening));
        if (m_lisAttackAims.Count > m_iSkillLimit) m_lisAttackAims.RemoveRange(m_iSkillLimit, m_lisAttackAims.Count - m_iSkillLimit);
    }

    /// Whom it strikes, now that it has arrived; none when all have gone.
    public List<ZERER_BaseMonster>? ShowHitEffect()
    {
        KeepThoseBefore();
        if (m_lisAttackAims.Count == 0) return null;
        LinkAttackMonster();
        return m_lisAttackAims;
    }

    public void LinkAttackMonster()
    {
        Actor from = m_character;
        foreach (var monster in m_lisAttackAims)
        {
            LoadSkillPrefab(from, monster);
            from = monster;
        }
    }

    public void LoadSkillPrefab(Actor start, Actor end)
    {
        if (ResLoader.TryLoadPrefabInstance("eff_role_skill_3_line_prefab", ResLoader.DefaultSlot(), true) is not { } line) return;
        Vector3 from = start.GetCenterPos(), way = end.GetCenterPos() - from;
        line.transform.Position = from;
        if (way.LengthSquared() > 1e-6f) line.transform.Rotation = Rotations.Look(way, Vector3.UnitY);
        line.transform.LocalScale = new(1, 1, way.Length() / LineLength);
    }
}
