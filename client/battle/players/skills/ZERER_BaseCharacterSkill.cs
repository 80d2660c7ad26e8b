namespace Client;

public enum CharacterSkillID { NULL, AccurateArrow = 301, ArrowRain, SplitArrow }

/// One of a hunter's arrow skills.
public class ZERER_BaseCharacterSkill
{
    /// As the skill tables number it.
    public int GetRealSkillID() => 0;
    public ZERER_BaseMonster? GetSkillTarget() => null;
}
