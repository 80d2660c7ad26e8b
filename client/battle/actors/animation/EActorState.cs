namespace Client;

public enum EActorSkill { Null = -1, Skill0, Skill1, Skill2, Skill3, Skill4, Skill5, Skill6, Skill7, Skill8, Skill9, Skill10 }

/// What a state of a unit's animator stands for.
public enum EActorState
{
    Null = -1, Skill0, Skill1, Skill2, Skill3, Skill4, Skill5, Skill6,
    Appear = 100, Idle, SpecialIdle, Death, Hurt, Recover, Exit, Revive, Weak,
    PerformCamera = 200, Perform1, Perform2, Perform3, Perform4, Perform5, Perform6, PerformFinish = 210,
}
