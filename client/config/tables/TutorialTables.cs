namespace Client;

/// The rooms of the beginners' tutorial.
public sealed class ZERER_NewPlayerRoomInfo : TConfigList<ZERER_NewPlayerRoomInfoItem>
{
    readonly Dictionary<int, ZERER_NewPlayerRoomInfoItem> m_dicRoomAttri = [];
    readonly Dictionary<int, Dictionary<int, int>> m_dicStageMonster = [];

    protected override void LoadContentEnd()
    {
        m_dicRoomAttri.Clear();
        m_dicStageMonster.Clear();
        foreach (var row in values)
        {
            AddUnique(m_dicRoomAttri, row.id, row);
            m_dicStageMonster[row.id] = StageMonsters.Priorities(row.stageMonsterId, row.stageMonsterPri);
        }
    }

    /// The level that was drawn for this run.
    public ZERER_NewPlayerRoomInfoItem? GetLevelCount() => values.Count == 0 ? null : values[ZERER_GlobalData.guideLevelIndex % values.Count];

    public Vector3 GetBossAppearPos(int iRoomId) => m_dicRoomAttri.TryGetValue(iRoomId, out var row) ? Positions.Point(row.bossAppearPos.variables[0]) : Vector3.Zero;

    /// A negative room is the one that the player is in.
    public int GetStageMonsterPri(int monsterId, int roomType) =>
        m_dicStageMonster.GetValueOrDefault(roomType < 0 ? ZERER_GlobalData.m_serverRoomType : roomType)?.GetValueOrDefault(monsterId) ?? 0;
}

public sealed class ZERER_NewPlayerRoomInfoItem : ConfigRowAutoParse
{
    public int isactive, roomId;
    public string roomSceneName = "";
    public StringVariable playerAppearPos = new(); // "x,y,z"
    public int normalMonsterId, normalMonsterScore, normalMonsterNum, normalMonsterHP;
    public StringList normalMonsterPosition = new();
    public int UIMonsterId, UIMonsterScore, UIMonsterHP;
    public StringVariable UIMonsterPosition = new();
    public List<int> stageMonsterId = [];
    public List<int> stageMonsterPri = []; // for the monster at the same place
    public int bossMonsterId;
    public StringList bossAppearPos = new(); // "x,y,z"; the first counts
    public int bossSkillWaitTime, bossMonsterHP, bossName;
    public StringVariable bossMonsterPosition = new();
    public string bossHeadIcon = "";
    public StringList UIMonsterScoreList = new();
}

/// The robots that fill the seats of the team tutorial.
public sealed class ZERER_ConfigGuideTeamRoomRobotInfo : TConfigList<ZERER_ConfigGuideTeamRoomRobotInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigGuideTeamRoomRobotInfoItem> m_dicTeamUpRobot = [];

    protected override void LoadContentEnd() => Unique(m_dicTeamUpRobot, row => row.id);

    public ZERER_ConfigGuideTeamRoomRobotInfoItem? FindBotCharacterInfo(int id) => m_dicTeamUpRobot.GetValueOrDefault(id);
}

public sealed class ZERER_ConfigGuideTeamRoomRobotInfoItem : ConfigRowAutoParse
{
    public int level, VIP;
    public string name = "";
    public int weaponLevel, heroId, heroStar, weaponId, weaponStar, finalScore;
}

/// The levels of the cascade game's guide.
public sealed class ZERER_newPlayerRoomKVTRInfo : TConfigList<ZERER_newPlayerRoomKVTRInfoItem>
{
    /// Any level, whatever the client's own random numbers are at.
    public ZERER_newPlayerRoomKVTRInfoItem? GetLevelCount() => values.Count == 0 ? null : values[Random.Shared.Next(values.Count)];
}

public sealed class ZERER_newPlayerRoomKVTRInfoItem : ConfigRowAutoParse
{
    public int goldStart;
    public StringVariable goldScoreList = new(); // "1,2,3"
}

/// The boards of the cascade game's guide.
public sealed class ZERER_ConfigOpalisGuideInfo : TConfigList<ZERER_ConfigOpalisItem>
{
    /// The board of a play that pays this many hundredths of the bet.
    public List<byte>? GetShowData(int multi)
    {
        if (values.Find(row => row.multi == multi) is { } row) return [.. row.data.variables.Select(cell => cell.byteValue)];
        Log.Error("没找找到倍率配置：" + multi);
        return null;
    }
}

public sealed class ZERER_ConfigOpalisItem : ConfigRowAutoParse
{
    public int multi; // in hundredths
    public StringList data = new(); // a number from 0 to 255 for each cell
}
