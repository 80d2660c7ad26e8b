/*
 * Serves the tasks, awards and bubble texts of the seven-day and fourteen-day events. Each table
 * prepares its dictionaries in LoadContentEnd, which must run before the getters find anything.
 * Tasks and awards also have their number lists parsed there once, and the getters then return
 * those stored lists, so callers must not change them. Bubble texts for two events share one
 * table, told apart by an offset on the day.
 */
using System.Globalization;

namespace Client;

/// The task pools of the seven-day event and of the two fourteen-day events.
public sealed class ZERER_ConfigSevenDayHappyTaskInfo : TConfigList<ZERER_ConfigSevenDayHappyTaskInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigSevenDayHappyTaskInfoItem> m_dicSevenDayHappyTaskInfo = [];
    /// <summary>
    /// Has an entry for each id in the row dictionary, because both are filled in the same loop.
    /// </summary>
    readonly Dictionary<int, List<int>> m_dicTaskParams = [];

    protected override void LoadContentEnd()
    {
        // Both dictionaries are emptied first, so loading again leaves no tasks or parameters from
        // the earlier rows.
        m_dicSevenDayHappyTaskInfo.Clear();
        m_dicTaskParams.Clear();
        foreach (var row in values)
        {
            AddUnique(m_dicSevenDayHappyTaskInfo, row.id, row);
            m_dicTaskParams[row.id] = row.taskParams.Ints();
        }
    }

    public List<int>? GetSevenDayHappyTaskParam(int taskId) => m_dicTaskParams.GetValueOrDefault(taskId);

    /// <summary>
    /// Wraps the stored row and list in a new object per call. Parameters are read by indexer
    /// without a check, which relies on both dictionaries having the same ids; an unknown task
    /// gives null.
    /// </summary>
    public SevenDayHappyTaskInfo? GetSevenDayHappyTaskInfo(int taskId) =>
        m_dicSevenDayHappyTaskInfo.TryGetValue(taskId, out var row) ? new() { sevenDayTaskInfo = row, sevenDayTaskParam = m_dicTaskParams[taskId] } : null;
}

public sealed class ZERER_ConfigSevenDayHappyTaskInfoItem : ConfigRowAutoParse
{
    public int dataId, taskType;
    public StringList taskParams = new(), extraParams = new();
}

/// A task and its numbers, for scripts.
public sealed class SevenDayHappyTaskInfo
{
    /// <summary>
    /// Starts out null despite its type, so code that creates this object must set it, as
    /// GetSevenDayHappyTaskInfo does.
    /// </summary>
    public ZERER_ConfigSevenDayHappyTaskInfoItem sevenDayTaskInfo = null!;
    public List<int> sevenDayTaskParam = [];
}

/// The award pools of the same events.
public sealed class ZERER_ConfigSevenDayHappyTaskAwardInfo : TConfigList<ZERER_ConfigSevenDayHappyTaskAwardInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigSevenDayHappyTaskAwardInfoItem> m_dicSevenDayHappyTaskAwardInfo = [];
    readonly Dictionary<int, List<int>> m_dicAwardIds = [], m_dicAwardNums = [];

    protected override void LoadContentEnd()
    {
        m_dicSevenDayHappyTaskAwardInfo.Clear();
        m_dicAwardIds.Clear();
        m_dicAwardNums.Clear();
        foreach (var row in values)
        {
            AddUnique(m_dicSevenDayHappyTaskAwardInfo, row.id, row);
            // Skipping empty lists is what makes GetAwardIds return null for a row without awards.
            // Amounts are stored regardless, so a null from GetAwardNums means that the row itself
            // is unknown.
            if (row.propIdList.variables.Count > 0) m_dicAwardIds[row.id] = row.propIdList.Ints();
            m_dicAwardNums[row.id] = row.propNumList.Ints();
        }
    }

    /// None where there are no awards; the amounts are an empty list then.
    public List<int>? GetAwardIds(int infoId) => m_dicAwardIds.GetValueOrDefault(infoId);
    public List<int>? GetAwardNums(int infoId) => m_dicAwardNums.GetValueOrDefault(infoId);
}

public sealed class ZERER_ConfigSevenDayHappyTaskAwardInfoItem : ConfigRowAutoParse
{
    public StringList propIdList = new(), propNumList = new();
}

/// The bubble texts of the event pages; {0} stands for what is still needed.
public sealed class ZERER_ConfigSevenDayHappyBubbleInfo : TConfigList<ZERER_ConfigSevenDayHappyBubbleInfoItem>
{
    readonly Dictionary<int, ZERER_ConfigSevenDayHappyBubbleInfoItem> m_dicSevenDayHappyBubbleInfo = [];

    protected override void LoadContentEnd() => Unique(m_dicSevenDayHappyBubbleInfo, row => row.day);

    /// Event 1 has the first seven days, event 2 those after them.
    ZERER_ConfigSevenDayHappyBubbleInfoItem? Of(int happyDayType, int day) =>
        happyDayType is 1 or 2 ? m_dicSevenDayHappyBubbleInfo.GetValueOrDefault(day + (happyDayType - 1) * 7) : null;

    /// <summary>
    /// Without a row the format is an empty text, and so is the result. Only one argument is
    /// passed, so a text that names {1} would make string.Format throw.
    /// </summary>
    public string GetTaskBubbleDes(int happyDayType, int day, int needCount) => string.Format(CultureInfo.InvariantCulture, Of(happyDayType, day)?.taskBubbleDes ?? "", needCount);
    public string GetActiveBubbleDes(int happyDayType, int day, int needCount) => string.Format(CultureInfo.InvariantCulture, Of(happyDayType, day)?.activeBubbleDes ?? "", needCount);

    /// Item and amount; zeros where there is none.
    public int[] GetNextDayBubbleItem(int happyDayType, int day) =>
        Of(happyDayType, day)?.nextDayBubbleItemId.At(0)?.stringArrayValue is [var item, var amount] ? [CellText.Int(item), AwardItemData.Amount(amount)] : [0, 0];
}

public sealed class ZERER_ConfigSevenDayHappyBubbleInfoItem : ConfigRowAutoParse
{
    /// <summary>
    /// Runs on across both events: day 3 of event 1 is row 3, and day 3 of event 2 is row 10. Of
    /// does not check the range, so day 8 of event 1 reaches the same row as day 1 of event 2.
    /// </summary>
    public int day;
    public string taskBubbleDes = "", activeBubbleDes = "";
    /// <summary>
    /// GetNextDayBubbleItem reads only the first entry and needs exactly two parts in it, item and
    /// amount; any other number of parts gives zeros.
    /// </summary>
    public StringList nextDayBubbleItemId = new();
}
