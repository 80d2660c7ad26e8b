/*
 * Answers questions about rooms from table rows: limits, monsters, positions, lobby lists and
 * unlocking, plus the scene, guide and loading tips that go with a room. LoadContentEnd runs
 * through the rows in values and fills dictionaries keyed by id; lookups by id read those, so they
 * find nothing until it has run. Other searches scan values or mRoomList in table order, so row
 * order decides where several rows match. Positions and StageMonsters turn raw cells into vectors
 * and priorities. For an unknown room many lookups give a neutral result such as null, 0, an empty
 * string or the zero vector instead of raising.
 */
using System.Globalization;

namespace Client;

public sealed class ZERER_ConfigRoomInfo : TConfigList<ZERER_ConfigRoomInfoItem>
{
    const int Normal = 0, Power = 1, Match = 2, DreadLord = 3;
    /// <summary>
    /// FirstRoom is what FindUnlockMaxBetRoomId answers when no room qualifies. TestRoom is passed
    /// over by HighestUnlocked even when it is open and normal.
    /// </summary>
    const int FirstRoom = 84, TestRoom = 94;

    readonly Dictionary<int, ZERER_ConfigRoomInfoItem> m_dicRoomAttri = [];
    /// <summary>
    /// Keeps the rows in table order, which the lobby lists and GetRoomIndex depend on; a
    /// dictionary would not promise that order.
    /// </summary>
    readonly List<ZERER_ConfigRoomInfoItem> mRoomList = [];
    /// <summary>
    /// All three are keyed by room id. A room whose cell is empty has an empty list here, so
    /// readers must cope with both a missing and an empty list.
    /// </summary>
    readonly Dictionary<int, List<Vector3>> m_dicPlayerAppearPos = [], m_dicPlayerTransferPos = [], m_dicMonsterExitPos = [];
    /// <summary>
    /// Holds an entry just for rooms whose summon cell has values; GetSummmonPos turns a missing
    /// one into the zero vector.
    /// </summary>
    readonly Dictionary<int, Vector3> m_dicSummonPos = [];
    readonly Dictionary<int, Dictionary<int, int>> m_dicStageMonster = [];

    /// <summary>
    /// Transfer, appear and exit cells are parsed here, so a malformed one raises during loading.
    /// Boss positions and map corners are parsed when they are asked for, so theirs raises at that
    /// call.
    /// </summary>
    protected override void LoadContentEnd()
    {
        m_dicRoomAttri.Clear();
        mRoomList.Clear();
        foreach (var row in values)
        {
            AddUnique(m_dicRoomAttri, row.roomId, row);
            mRoomList.Add(row);
            m_dicPlayerTransferPos[row.roomId] = Positions.FloorPoints(row.playerTransferPos);
            m_dicPlayerAppearPos[row.roomId] = Positions.Points(row.playerAppearPos);
            m_dicMonsterExitPos[row.roomId] = Positions.FloorPoints(row.monsterExitPos);
            // The cell's order is x, z, scatter, while the vector wants x, y, z, so the last two
            // trade places: 10, 20, 3 becomes (10, 3, 20). An empty cell is skipped; one with
            // content needs all three values.
            if (row.stageMonsterSummonPos.variables is { Count: > 0 } summon)
                m_dicSummonPos[row.roomId] = new(summon[0].floatValue, summon[2].floatValue, summon[1].floatValue);
            m_dicStageMonster[row.roomId] = StageMonsters.Priorities(row.stageMonsterId, row.stageMonsterPri);
        }
    }

    public ZERER_ConfigRoomInfoItem? GetRoomInfo(int iRoomId) => m_dicRoomAttri.GetValueOrDefault(iRoomId);
    public bool IfExistRoomInfo(int iRoomId) => m_dicRoomAttri.ContainsKey(iRoomId);
    public string GetRoomName(int iRoomId) => GetRoomInfo(iRoomId)?.roomName ?? "";
    public bool IsPowerRoom(int iRoomId) => IsRoomTypeById(iRoomId, Power);
    public bool IsMatchRoom(int iRoomId) => IsRoomTypeById(iRoomId, Match);
    public bool IsDreadLordRoom(int iRoomId) => IsRoomTypeById(iRoomId, DreadLord);
    /// <summary>
    /// For an unknown room the left side is null, which equals no number, so the result is false
    /// even when iRoomType is 0.
    /// </summary>
    public bool IsRoomTypeById(int iRoomId, int iRoomType) => GetRoomInfo(iRoomId)?.isPowerRoom == iRoomType;
    /// <summary>
    /// 0 stands both for a closed and for an unknown room. The number getters below share this
    /// fallback, so use IfExistRoomInfo where the difference matters.
    /// </summary>
    public int IsOpen(int iRoomId) => GetRoomInfo(iRoomId)?.isOpen ?? 0;
    public int GetMinBet(int iRoomId) => GetRoomInfo(iRoomId)?.minBet ?? 0;
    public int GetMaxBet(int iRoomId) => GetRoomInfo(iRoomId)?.maxBet ?? 0;
    public int GetMinGold(int iRoomId) => GetRoomInfo(iRoomId)?.minGold ?? 0;
    public int GetMaxGold(int iRoomId) => GetRoomInfo(iRoomId)?.maxGold ?? 0;
    public int GetBossChallenge(int iRoomId) => GetRoomInfo(iRoomId)?.bossChallenge ?? 0;
    public bool IsStopAutoAttack(int roomId) => GetRoomInfo(roomId)?.deathStopAutoAttack == 1;
    /// <summary>
    /// The argument is looked up as a room id, despite its name.
    /// </summary>
    public bool ShowKillBetRank(int roomType) => GetRoomInfo(roomType)?.showKillBetRank == 1;

    // Monsters

    public List<int>? GetFishList(int iRoomId) => GetRoomInfo(iRoomId)?.fishList;
    /// <summary>
    /// Joins both lists into a new one, so the caller may change it freely. GetFishList hands out
    /// the row's own list, and a change to that would alter the table. A monster found in both
    /// lists appears twice.
    /// </summary>
    public List<int>? GetMonsterList(int iRoomId) => GetRoomInfo(iRoomId) is { } row ? [.. row.fishList, .. row.bulletFishList] : null;
    public bool RoomContainsMonster(int iRoomId, int iMonsterType) => GetRoomInfo(iRoomId) is { } row && (row.fishList.Contains(iMonsterType) || row.bulletFishList.Contains(iMonsterType));
    public bool IsStageMonster(int monsterId, int roomType) => StageMonstersOf(roomType)?.ContainsKey(monsterId) ?? false;
    /// <summary>
    /// 0 can mean a monster that is not staged or one whose priority is 0; IsStageMonster tells
    /// them apart.
    /// </summary>
    public int GetStageMonsterPri(int monsterId, int roomType) => StageMonstersOf(roomType)?.GetValueOrDefault(monsterId) ?? 0;

    /// A negative room is the one that the player is in.
    Dictionary<int, int>? StageMonstersOf(int roomType) => m_dicStageMonster.GetValueOrDefault(roomType < 0 ? ZERER_GlobalData.m_serverRoomType : roomType);

    // Places; the zero vector for a room without them

    public Vector3 GetPlayerAppearPos(int iRoomId) => AnyOf(m_dicPlayerAppearPos.GetValueOrDefault(iRoomId));
    /// <summary>
    /// Picks one of the room's points at random, so two calls may give different places. Keep the
    /// result if several steps must agree on it.
    /// </summary>
    public Vector3 GetTransferPos(int iRoomId) => AnyOf(m_dicPlayerTransferPos.GetValueOrDefault(iRoomId));
    /// <summary>
    /// The pattern needs at least one entry and ignores the others. The cell is parsed anew on each
    /// call.
    /// </summary>
    public Vector3 GetBossAppearPos(int iRoomId) => GetRoomInfo(iRoomId)?.bossAppearPos.variables is [var first, ..] ? Positions.Point(first) : Vector3.Zero;
    /// <summary>
    /// Gives the exit nearest to ve3NowPos. DefaultIfEmpty supplies the zero vector when there are
    /// no exits. With exits at x 0 and x 10 and a position at x 7, the distances are 7 and 3, so
    /// the second is chosen; at equal distances the earlier one wins.
    /// </summary>
    public Vector3 GetExitPos(int iRoomId, Vector3 ve3NowPos) => m_dicMonsterExitPos.GetValueOrDefault(iRoomId, []).DefaultIfEmpty().MinBy(exit => Vector3.Distance(exit, ve3NowPos));
    public List<Vector3>? GetMapCorner(int iRoomId) => GetRoomInfo(iRoomId) is { } row ? Positions.FloorPoints(row.mapCorner) : null;

    /// Where summoned monsters drop: x and z, and as y how far around it.
    public Vector3 GetSummmonPos(int roomId) => m_dicSummonPos.GetValueOrDefault(roomId);

    /// <summary>
    /// The count is checked first because a room with an empty cell has a list without points, and
    /// there would be nothing to index.
    /// </summary>
    static Vector3 AnyOf(List<Vector3>? points) => points is { Count: > 0 } ? points[World.Current.Random.Range(0, points.Count)] : Vector3.Zero;

    // What the lobby lists and unlocks

    public List<ZERER_ConfigRoomInfoItem> GetRoomInfoList() => mRoomList;
    /// <summary>
    /// Excludes two types instead of asking for Normal, so power rooms (1) and high rate rooms (4)
    /// are listed here too. Together with the match list it covers every open room of showType 1
    /// exactly once.
    /// </summary>
    public List<ZERER_ConfigRoomInfoItem> GetNormalRoomInfoList() => mRoomList.FindAll(row => row is { isOpen: 1, showType: 1, isPowerRoom: not (Match or DreadLord) });
    public List<ZERER_ConfigRoomInfoItem> GetMatchModeRoomInfoList() => mRoomList.FindAll(row => row is { isOpen: 1, showType: 1, isPowerRoom: Match or DreadLord });
    /// <summary>
    /// Does not look at isOpen, so closed test rooms are listed as well.
    /// </summary>
    public List<ZERER_ConfigRoomInfoItem> GetTestRoomInfoList() => mRoomList.FindAll(row => row.showType == 2);
    public List<ZERER_ConfigRoomInfoItem> GetKillBetRankRoomInfoList() => mRoomList.FindAll(row => row.showKillBetRank == 1);

    /// An unknown room counts as the first.
    public int GetRoomIndex(int roomType) => Math.Max(0, mRoomList.FindIndex(row => row.roomId == roomType));

    /// <summary>
    /// Rooms that are closed or not normal count as passed, and a table without rows gives true.
    /// Unlike HighestUnlocked, this does not exempt TestRoom.
    /// </summary>
    public bool isAllNormalRoomUnlock(long currentBet) => values.TrueForAll(row => row is not { isPowerRoom: Normal, isOpen: 1 } || IsUnlocked(row, currentBet));
    public int FindUnlockMaxBetRoomId(long currentBet) => HighestUnlocked(currentBet)?.roomId ?? FirstRoom;
    /// <summary>
    /// Answers -1 if no unlocked room has the monster, where the search without a monster falls
    /// back to a real room id.
    /// </summary>
    public int FindUnlockMaxBetRoomIdByMonsterId(int monsterId, long currentBet) => HighestUnlocked(currentBet, monsterId)?.roomId ?? -1;

    /// <summary>
    /// Both conditions must hold. Challenges are compared by the size of their ids, so finishing a
    /// later one also satisfies rooms that ask for an earlier one.
    /// </summary>
    static bool IsUnlocked(ZERER_ConfigRoomInfoItem row, long currentBet) => row.minBet <= currentBet && row.bossChallenge <= ZERER_GlobalData.bossChallengeLastFinishId;

    /// <summary>
    /// Finds the open normal room with the highest minBet that the player has unlocked, or null.
    /// Without a monsterId any such room will do; with one, fishList must contain it, and
    /// bulletFishList is not consulted.
    /// </summary>
    ZERER_ConfigRoomInfoItem? HighestUnlocked(long currentBet, int? monsterId = null)
    {
        ZERER_ConfigRoomInfoItem? best = null;
        // The comparison is >=, so of rooms with equal minBet the last in the table wins. With
        // minimums 1, 100, 100, 1000 and a bet of 500, the second room of 100 is returned.
        foreach (var row in values)
            if (row is { isPowerRoom: Normal, isOpen: 1, roomId: not TestRoom } && row.minBet >= (best?.minBet ?? 0) && IsUnlocked(row, currentBet)
                && (monsterId is not { } monster || row.fishList.Contains(monster))) best = row;
        return best;
    }
}

public sealed class ZERER_ConfigRoomInfoItem : ConfigRowAutoParse
{
    public int roomId;
    public string roomName = "";
    public int isPowerRoom; // 0 normal, 1 power, 2 match, 3 dread lord, 4 high rate
    public int isOpen, minBet, maxBet, minGold, maxGold;
    public int bossChallenge; // the one to finish first; 0: none
    public List<int> fishList = [], bulletFishList = [];
    public StringList playerAppearPos = new(); // "x,y,z"
    public StringList playerTransferPos = new(); // "x,z"
    public StringList bossAppearPos = new(); // "x,y,z"; the first counts
    public StringList monsterExitPos = new(); // "x,z"
    public StringList mapCorner = new(); // "x,z"
    public List<long> goldBeginNum = [];
    public List<int> goldAddNum = [];
    public int showType; // 1 listed, 2 for tests
    public int showKillBetRank = 1, showBullet = 1;
    /// <summary>
    /// Paired by position with stageMonsterPri when the table is loaded.
    /// </summary>
    public List<int> stageMonsterId = [];
    public List<int> stageMonsterPri = []; // for the monster at the same place
    public int deathStopAutoAttack;
    public StringList stageMonsterSummonPos = new(); // x, z, how far they scatter
}

/// Which scene a room plays in.
public sealed class ZERER_ConfigRoomExtraInfo : TConfigList<ZERER_ConfigRoomExtraInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigRoomExtraInfoItem> m_dicRoomExtraAttri = [];

    protected override void LoadContentEnd() => Unique(m_dicRoomExtraAttri, row => row.roomId);

    public string GetMapName(int iRoomId) => m_dicRoomExtraAttri.GetValueOrDefault(iRoomId)?.mapName ?? "";
    /// <summary>
    /// Falls back to a fixed scene name, so a room without a row still names a scene. A row with an
    /// empty roomSceneName returns that empty name.
    /// </summary>
    public string GetRoomSceneName(int iRoomId) => m_dicRoomExtraAttri.GetValueOrDefault(iRoomId)?.roomSceneName ?? "ZERER_Game_ForestNight";
    /// <summary>
    /// If several rooms play in one scene, the first row decides; 0 means that no room uses it.
    /// </summary>
    public int FindRoomIdFromSceneName(string sceneName) => values.Find(row => row.roomSceneName == sceneName)?.roomId ?? 0;
}

public sealed class ZERER_ConfigRoomExtraInfoItem : ConfigRowAutoParse
{
    public int roomId;
    public string mapName = "", roomSceneName = "", nextSceneName = "";
}

/// Rooms that lead a new player on to the next one.
public sealed class ZERER_ConfigRoomGuide : TConfigList<ZERER_ConfigRoomGuideItem>
{
    readonly Dictionary<int, ZERER_ConfigRoomGuideItem> m_dicRoomGuide = [];

    protected override void LoadContentEnd() => Unique(m_dicRoomGuide, row => row.id);

    /// <summary>
    /// Scans the rows because the dictionary is keyed by the row's id, not by its room. The first
    /// match wins, null if there is none.
    /// </summary>
    public ZERER_ConfigRoomGuideItem? FindByRoomId(int roomId) => values.Find(row => row.roomId == roomId);
    public ZERER_ConfigRoomGuideItem? FindByNextRoomId(int nextRoomId) => values.Find(row => row.nextRoomId == nextRoomId);
}

public sealed class ZERER_ConfigRoomGuideItem : ConfigRowAutoParse
{
    public int roomId, timeLimit;
    public float coinFactor;
    public bool forceGuide;
    public int nextRoomId;
}

/// What the loading window shows meanwhile.
public sealed class ZERER_ConfigLoadingTips : TConfigList<ZERER_ConfigLoadingTipsItem>
{
    readonly Dictionary<int, ZERER_ConfigLoadingTipsItem> m_dicTips = [];

    protected override void LoadContentEnd() => Unique(m_dicTips, row => row.id);

    public ZERER_ConfigLoadingTipsItem? FindByRoomId(int roomId) => values.Find(row => row.type == 1 && row.roomid == roomId);
    /// <summary>
    /// Needs roomid 0 as well, so a row of type 2 that names a room is not found here.
    /// </summary>
    public ZERER_ConfigLoadingTipsItem? FindNormalTips() => values.Find(row => row.type == 2 && row.roomid == 0);
    public ZERER_ConfigLoadingTipsItem? FindGuideTips() => values.Find(row => row.type == 3);
}

public sealed class ZERER_ConfigLoadingTipsItem : ConfigRowAutoParse
{
    public int type; // 1 of a room, 2 between scenes, 3 of the tutorial
    public int roomid;
    public string tips = ""; // '|' between them
    public StringList loadingPicture = new(), monsterIcon = new(), monsterName = new(), monsterDesc = new();

    /// <summary>
    /// Pick starts from the same seed for tips and pictures, so the two line up when this cell has
    /// as many parts as loadingPicture has entries.
    /// </summary>
    public string GetRandomTips() => tips == "" ? "" : Pick(tips.Split('|'));
    public string GetRandomLoadingPic() => Pick([.. loadingPicture.variables.Select(picture => picture.content)]);

    /// The same place in both lists for as long as one loading lasts, so that the tip fits the picture.
    static string Pick(string[] entries) => entries.Length == 0 ? "" : entries[new RandomSource(ResLoader.loadingRandomSeed).Range(0, entries.Length)];
}

public sealed class ZERER_BountyRoomInfo : TConfigList<ZERER_BountyRoomInfoItem>;

public sealed class ZERER_BountyRoomInfoItem : ConfigRowAutoParse
{
    public int roomId;
    public StringList award = new(), times = new();
    public int consume;
}

/// Positions in cells. A part that is missing or no number is an error of the table and raises one.
static class Positions
{
    public static List<Vector3> Points(StringList tokens) => tokens.variables.ConvertAll(Point);
    public static List<Vector3> FloorPoints(StringList tokens) => tokens.variables.ConvertAll(FloorPoint);

    /// "x,y,z"
    public static Vector3 Point(StringVariable token) => Numbers(token, 3) is var n ? new(n[0], n[1], n[2]) : default;

    /// "x,z"
    static Vector3 FloorPoint(StringVariable token) => Numbers(token, 2) is var n ? new(n[0], 0, n[1]) : default;

    /// <summary>
    /// Takes the first count parts and ignores the rest: "3,7,9" read with a count of 2 gives 3 and
    /// 7, which FloorPoint makes (3, 0, 7). The invariant culture keeps the reading independent of
    /// the device's language.
    /// </summary>
    static float[] Numbers(StringVariable token, int count)
    {
        string[] parts = token.content.Split(',');
        // Checked before parsing, so that a short cell is reported with its text and not as an
        // index out of range in Point or FloorPoint.
        if (parts.Length < count) throw new FormatException($"\"{token}\" has fewer than {count} parts");
        return [.. parts.Take(count).Select(part => float.Parse(part, CellText.Decimal, CultureInfo.InvariantCulture))];
    }
}

/// Monsters whose arrival is staged, and which of them goes first.
static class StageMonsters
{
    /// <summary>
    /// Pairs by position and stops at the shorter list, so a monster without a priority is not
    /// staged. A repeated monster keeps its last priority: monsters 5, 7, 5 with priorities 1, 2, 3
    /// give 5 the priority 3 and 7 the priority 2.
    /// </summary>
    public static Dictionary<int, int> Priorities(List<int> monsters, List<int> priorities)
    {
        var stage = new Dictionary<int, int>();
        foreach (var (monster, priority) in monsters.Zip(priorities)) stage[monster] = priority;
        return stage;
    }
}
