namespace Client;

public sealed class ZERER_ConfigMonsterInfo : TConfigList<ZERER_ConfigMonsterInfoItem>;

public sealed class ZERER_ConfigMonsterInfoItem : ConfigRowAutoParse
{
    public int monsterType, baseMonsterType;
    public int classType; // 4: a world boss
    public int goldNum;
    public string monsterName = "";
    public int monsterGrade; // 1 normal, 2 award, 3 elite, 5 perform, 6 window, 7 bullet, 8 boss
    public float moveSpeed;
    public int hasAppearAnime, hasAttackAnime;
    public int hasHurtAnime; // without it the monster never flinches
    public int addMoneyEff;
    public float hpHeight;
    public StringList selectOffset = new(); // "x,y,z"
    public StringList goldNumShow = new(); // the usual value, then the least
    public float moveAnimSpeed = 1;
    public StringList describe = new();
    public int speakRate; // percent
    public int speakTime = 30; // in units of 20 logic steps
    public int isBossMonster, isUIMonster, isBombMonster;
    public int isBulletMonster; // 1: counts as one when targets are switched
    public int bombGoldUI, bombUIEffect, betLevel;
    public int deathDelayDestroy; // frames
    public int deathStopAutoAttack; // 1: with the same flag of the room
    public int hurtCount; // flinches at every n-th hit; 0: never
    public int weakCount; // the same for hits by skills
    public float appearTipDistance, appearIntervalTime, appearTipTime;
    public int appearTipPriority, deathSoundEff;
    public int exitTime; // frames
    public int exitEffLevel, appearTipUILevel, appearEffLevel, bossPerformType, hpNum, broadcastLevel, fragmentDrop;
    public int appearSound, specialIdleSound, specialIdleInterval, TurnTableSoundIndex;
    public float hurtMove, hurtHigh, weakMove, weakHigh;
    public List<float> deadPlay = []; // how the dead body flies off
    public int bossLevel; // 0: no boss
    public int canUseBossSkill;
}

public sealed class ZERER_ConfigMonsterBombInfo : TConfigList<ZERER_ConfigMonsterBombInfoItem>;

public sealed class ZERER_ConfigMonsterBombInfoItem : ConfigRowAutoParse
{
    public int monsterType, cardID;
    public StringList bombType = new(); // these lists have an entry for each explosion
    public StringList bombData1 = new(), bombData2 = new(), bombData3 = new(), attractSpeed = new(), uiBombEffLevel = new();
    public int destroyTime; // frames
    public int abnormalType; // what the hit monsters suffer; 0: nothing
    public List<int> bombNumRange = [];
    public int bombEffLevel, appearType, settleShowType;
    public float performCameraTime;
    public int uiBombEffect; // 1: every explosion shows on screen too
    public int switchBGM;
    public float uiBombInterval;
    public int midMultipleBet, finalMultipleBet;
}

public sealed class ZERER_ConfigMonsterAttackInfo : TConfigList<ZERER_ConfigMonsterAttackInfoItem>;

public sealed class ZERER_ConfigMonsterAttackInfoItem : ConfigRowAutoParse
{
    public int monsterType;
    public float attackDistance = 0.2f, attackDistanceMin, pursueDistance = 1, pursueRange = 1;
    public int attackType;
    public float attackTriggerTime = 0.6f, attackOffsetX, attackOffsetY;
    public List<int> attackAreaType = [];
    public StringList attackDatas = new(); // for each skill the sizes of its area: "a,b,c"
    public int netType;
}

public sealed class ZERER_ConfigMonsterAttackAreaInfo : TConfigList<ZERER_ConfigMonsterAttackAreaInfoItem>;

public sealed class ZERER_ConfigMonsterAttackAreaInfoItem : ConfigRowAutoParse
{
    public int areaNo;
    public float attackOffsetX, attackOffsetY, attackRot;
    public int attackAreaType = 1;
    public StringList attackDatas = new();
}

public sealed class ZERER_ConfigMonsterGroupInfo : TConfigList<ZERER_ConfigMonsterGroupInfoItem>;

public sealed class ZERER_ConfigMonsterGroupInfoItem : ConfigRowAutoParse
{
    public int groupId;
    public StringList offSet = new();
    public float groupMoveSpeed;
    public StringList groupMoveAnimSpeed = new();
    public string groupName = "";
}

/// The sounds of a monster; "0" is none.
public sealed class ZERER_ConfigMonsterSoundInfo : TConfigList<ZERER_ConfigMonsterSoundInfoItem>;

public sealed class ZERER_ConfigMonsterSoundInfoItem : ConfigRowAutoParse
{
    public int monsterBaseType;
    public string appear = "", hurt = "", dead = "", exit = "", attack0 = "", attackNet0 = "", attack1 = "", attackNet1 = "";
    public string attack2 = "", attackNet2 = "";
}

public sealed class ZERER_ConfigMonsterBetInfo : TConfigList<ZERER_ConfigMonsterBetInfoItem>;

public sealed class ZERER_ConfigMonsterBetInfoItem : ConfigRowAutoParse
{
    public int monsterType;
    public StringList goldNum = new(); // for the room at the same place
    public StringList roomId = new();
}
