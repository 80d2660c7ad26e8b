using static Client.ZERER_BaseCharacter;

namespace Client;

/// Plays a skill that the server has granted, and goes back to what it did.
public sealed class ZERER_SkillCharacterStatus : ZERER_CharacterStatus
{
    const int LongestSplitArrow = 40, LongestOther = 200;

    public int m_iStatusTime;
    public CharacterSkillID m_iSkillType;

    public override CharacterStatusEnum statusEnum => CharacterStatusEnum.SKILL;

    public override void Init(ZERER_BaseCharacter body)
    {
        base.Init(body);
        body.ChangeAnimatorSpecialIdle(false);
        (m_iSkillType, m_iStatusTime) = (body.m_iSkillType, 0);
        if (body.GetCurSkill() is { } skill && skill.Prepare()) skill.PlaySkill();
        else body.ChangeStatus(body.m_lastStatus);
    }

    public override void Update()
    {
        var body = m_baseCharacter;
        bool isOver = !body.m_bIsTransfer && (body.IsAnimatorSkillEnd(3) || body.IsAnimatorSkillEnd(4) || body.IsAnimatorSkillEnd(5));
        if (isOver || ++m_iStatusTime >= (m_iSkillType == CharacterSkillID.SplitArrow ? LongestSplitArrow : LongestOther)) body.ChangeStatus(body.m_lastStatus);
    }

    /// In the boss challenge, where every third step would be lost.
    bool SplitsEachSecond => m_iSkillType == CharacterSkillID.SplitArrow && LevelStartor.Get()?.domain == LevelStartor.EDomain.ChallengeBoss;

    void Interrupt(CharacterStatusEnum status)
    {
        if (m_baseCharacter.m_bOnSkillUsed && !(status == CharacterStatusEnum.MOVE && SplitsEachSecond)) return;
        if (m_baseCharacter.IsTransferCanceable()) m_baseCharacter.CancelTransfer();
        else if (m_baseCharacter.m_bIsTransfer) return;
        m_baseCharacter.ChangeStatus(status);
    }

    public override void Attack() => Interrupt(CharacterStatusEnum.ATTACK);
    public override void Move() => Interrupt(CharacterStatusEnum.MOVE);
    public override void Idle() { }
    public override void Pursue() { }

    public override void OnSkill()
    {
        if (!m_baseCharacter.m_bOnSkillUsed) base.OnSkill();
    }
}
