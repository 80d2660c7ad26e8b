namespace Client;

/// The stages of the boss challenge.
public sealed class ZERER_ConfigBossChallenge : TConfigList<ZERER_ConfigBossChallengeItem>;

public sealed class ZERER_ConfigBossChallengeItem : ConfigRowAutoParse
{
    public string titleNote = "";
    public int mainMonster;
    public string unlockNote = "", unlockFunctionType = "";
    public int unlockFunctionParam, unlockGuideType, unlockGuideWave;
    public StringList requireNeedItem = new();
    public int requireNeedPlayerLevel, bet;
    public string note = "", roomSceneName = "";
    public StringVariable playerAppearPos = new(); // "x,y,z"
    public StringList battleId = new(), taskId = new(), taskParam = new();
    public int lockBit, monsterBGIndex;
}

public sealed class ZERER_ConfigBossChallengeMonsterWaveInfo : TConfigList<ZERER_ConfigBossChallengeMonsterWaveInfoItem>;

public sealed class ZERER_ConfigBossChallengeMonsterWaveInfoItem : ConfigRowAutoParse
{
    public StringList monsterId = new();
    public int monsterNum;
    public StringList monsterHP = new(), monsterPosition = new();
    public int isBoss;
    public StringList normalValue = new(); // for the monster at the same place
}

public sealed class ZERER_ConfigBossChallengeUIMonsterInfo : TConfigList<ZERER_ConfigBossChallengeUIMonsterInfoItem>;

public sealed class ZERER_ConfigBossChallengeUIMonsterInfoItem : ConfigRowAutoParse
{
    public int monsterId, baseMonsterId;
    public long totalBet;
    public StringVariable fishValue1 = new(); // eight numbers: "1,2,3..."
    public StringVariable fishValue2 = new(), fishValue3 = new();
}
