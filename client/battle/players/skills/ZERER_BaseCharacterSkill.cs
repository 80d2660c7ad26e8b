namespace Client;

public enum CharacterSkillID { NULL, AccurateArrow = 301, ArrowRain, SplitArrow }

/// One of a hunter's arrow skills.
public class ZERER_BaseCharacterSkill;
