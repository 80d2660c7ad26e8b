namespace Client;

public sealed class UIMonsterInfo
{
    public int monsterId, baseMonsterId;
    public long totalBet;
    public int[]? fishValue1, fishValue2, fishValue3;
}

/// Writes the boss challenge's table of interface monsters from what a developer collected in play.
public static class UIMonsterInfoRecorder
{
    static readonly string[] head = ["id", "monsterBaseId", "baseMonsterId", "totalBet", "fishValue1", "fishValue2", "fishValue3"];

    public static string filePath => Folders.Data + "/Bundles/script/bundles/configs/bossChallengeUIMonsterInfo.txt";
    public static List<UIMonsterInfo> infoList = [];

    public static void AddData(int monsterId, int baseMonsterId, long totalBet, int[]? fishValue1, int[]? fishValue2, int[]? fishValue3) =>
        infoList.Add(new() { monsterId = monsterId, baseMonsterId = baseMonsterId, totalBet = totalBet, fishValue1 = fishValue1, fishValue2 = fishValue2, fishValue3 = fishValue3 });

    public static void SaveCSV() => Write(new CSV());

    /// Keeps the rows that the file has.
    public static void AppendCSV() => Write(File.Exists(filePath) ? new CSV("bossChallengeUIMonsterInfo", File.ReadAllText(filePath), '\t') : new CSV());

    static void Write(CSV table)
    {
        _ = table.mRows;            // cut by the head that they were written under
        table.PushHead(head);
        foreach (var info in infoList)
            table.PushData([$"{info.monsterId}{info.totalBet}", $"{info.monsterId}", $"{info.baseMonsterId}", $"{info.totalBet}", Joined(info.fishValue1), Joined(info.fishValue2), Joined(info.fishValue3)]);
        table.Save(filePath);
    }

    static string Joined(int[]? values) => values == null ? "" : string.Join('|', values);

    // For scripts that call them during the challenge: what is recorded comes through `AddData`

    public static void RecordSpecialMonsterDead(int deadBet, int monsterId) { }
    public static void RecordKillSpecialFishNoticeDef(object msg) { }
    public static void RecordKillSpecialFishDetailNoticeDef(object msg) { }

    [ResetStatics]
    static void Reset() => infoList.Clear();
}
