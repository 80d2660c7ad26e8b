/*
 * Looks up boss challenge stages, the monster waves that make them up, what a monster scores, and
 * the monster rows that belong to a bet. LoadContentEnd builds the id dictionaries from the loaded
 * rows, so lookups through them find nothing before it has run, while searches over values do
 * without them. A stage lists its waves as ids in battleId, and GetWaveConfig resolves those
 * through the wave table held by ZERER_Config.
 */
namespace Client;

/// The stages of the boss challenge.
public sealed class ZERER_ConfigBossChallenge : TConfigList<ZERER_ConfigBossChallengeItem>
{
    readonly Dictionary<int, ZERER_ConfigBossChallengeItem> m_dicBossChallengeItem = [];
    /// <summary>
    /// GetWaveConfig refills and hands out this one list, so a caller that needs the waves beyond
    /// the next call must copy them.
    /// </summary>
    readonly List<ZERER_ConfigBossChallengeMonsterWaveInfoItem> waves = [];

    protected override void LoadContentEnd() => Unique(m_dicBossChallengeItem, row => row.id);

    /// The first stage that unlocks a function; 0 when none does.
    public int GetFunctionUnlockId(int functionId) => values.Find(row => row.unlockFunctionParam == functionId)?.id ?? 0;
    /// <summary>
    /// Counts the ids in battleId, whether or not they lead to a wave. If one of three ids finds no
    /// row, this gives 3 while GetWaveConfig lists 2.
    /// </summary>
    public int GetWaveCount(int id) => m_dicBossChallengeItem.GetValueOrDefault(id)?.battleId.variables.Count ?? 0;

    /// The waves of a stage, always in the same list.
    public List<ZERER_ConfigBossChallengeMonsterWaveInfoItem> GetWaveConfig(int id)
    {
        // Emptied before the lookups, so an unknown stage or an absent wave table gives an empty
        // list, not the waves of the previous call.
        waves.Clear();
        if (m_dicBossChallengeItem.TryGetValue(id, out var stage) && ZERER_Config.Get()?.bossChallengeMonsterWave is { } table)
            waves.AddRange(stage.battleId.variables.Select(wave => table.Find(wave.intValue)).OfType<ZERER_ConfigBossChallengeMonsterWaveInfoItem>());
        return waves;
    }
}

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

public sealed class ZERER_ConfigBossChallengeMonsterWaveInfo : TConfigList<ZERER_ConfigBossChallengeMonsterWaveInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigBossChallengeMonsterWaveInfoItem> m_dicBossChallengeWave = [];

    protected override void LoadContentEnd() => Unique(m_dicBossChallengeWave, row => row.id);

    /// What a monster of the wave scores.
    public int GetPoint(int waveId, int monsterId)
    {
        // Monsters and values pair up by place, so lists of unequal length score 0. With monsters
        // 11 and 12 and values 5 and 8, monster 12 is at place 1 and scores 8.
        if (!m_dicBossChallengeWave.TryGetValue(waveId, out var wave) || wave.monsterId.variables.Count != wave.normalValue.variables.Count) return 0;
        int place = wave.monsterId.variables.FindIndex(monster => monster.intValue == monsterId);
        return place < 0 ? 0 : wave.normalValue.variables[place].intValue;
    }
}

public sealed class ZERER_ConfigBossChallengeMonsterWaveInfoItem : ConfigRowAutoParse
{
    public StringList monsterId = new();
    public int monsterNum;
    public StringList monsterHP = new(), monsterPosition = new();
    public int isBoss;
    public StringList normalValue = new(); // for the monster at the same place
}

public sealed class ZERER_ConfigBossChallengeUIMonsterInfo : TConfigList<ZERER_ConfigBossChallengeUIMonsterInfoItem>
{
    /// <summary>
    /// The bet must match totalBet exactly; there is no step down to a lower bet, and null means no
    /// such row.
    /// </summary>
    public ZERER_ConfigBossChallengeUIMonsterInfoItem? FindData(int baseMonsterId, long bet) => values.Find(row => row.baseMonsterId == baseMonsterId && row.totalBet == bet);
    public ZERER_ConfigBossChallengeUIMonsterInfoItem? FindData(int monsterId) => values.Find(row => row.monsterId == monsterId);
}

public sealed class ZERER_ConfigBossChallengeUIMonsterInfoItem : ConfigRowAutoParse
{
    public int monsterId, baseMonsterId;
    public long totalBet;
    public StringVariable fishValue1 = new(); // eight numbers: "1,2,3..."
    public StringVariable fishValue2 = new(), fishValue3 = new();
}
