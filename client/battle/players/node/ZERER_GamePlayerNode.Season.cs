/*
 * Ranks the player's season tasks and keeps his experience, level and rewards. UserRevelation
 * holds for each line of tasks the progress in iTaskData and the step reached in iTaskArchive,
 * both indexed by the line's number. The task list is built from the archive at each call.
 * RevelationTaskComplete resets the progress and moves the archive on, so the next list reflects
 * the new step.
 */
namespace Client;

/// How far the player has come in the season, and what he is to do next.
public partial class ZERER_GamePlayerNode
{
    public UserRevelation m_userRevelation = new();
    public bool m_bNewTask;
    public int m_iNewTaskStep;

    static ZERER_ConfigRevelationTaskInfo? SeasonTasks => ZERER_Config.Get()?.revelationTaskInfo;

    bool IsAtItsEnd(RevelationTaskInfoVo task) => At(m_userRevelation.iTaskArchive, task.revelationTaskInfo.taskLine) >= task.revelationTaskLineLength;
    /// <summary>
    /// Only the first parameter is the goal. A task without parameters has the goal 0 and counts as
    /// reached at once.
    /// </summary>
    bool IsReached(RevelationTaskInfoVo task) => At(m_userRevelation.iTaskData, task.revelationTaskInfo.taskLine) >= task.revelationTaskParam.FirstOrDefault();
    /// <summary>
    /// As a uint a negative index becomes huge, so one comparison covers both bounds. What is
    /// absent reads as 0.
    /// </summary>
    static int At(int[]? values, int index) => values != null && (uint)index < values.Length ? values[index] : 0;

    /// What is done comes first, lines at their end last.
    public List<RevelationTaskInfoVo>? GetCurRevelationTaskInfoList(bool byPriority)
    {
        if (m_userRevelation?.iTaskArchive is not { } archive || SeasonTasks is not { } tasks) return null;
        // False sorts before true, which puts lines at their end last and is why IsReached is
        // negated. The last key only settles ties.
        return [.. tasks.GetRevelationTaskInfoListByRevelationLevel([.. archive]).Values
            .OrderBy(IsAtItsEnd).ThenBy(task => !IsReached(task)).ThenBy(task => byPriority ? task.revelationTaskInfo.priority : task.revelationTaskInfo.taskLine)];
    }

    /// One that is done, else the one that the player follows, else any of the most urgent.
    public RevelationTaskInfoVo? GetCurNeedShowRevelationTaskInfo(int tracked)
    {
        if (GetCurRevelationTaskInfoList(true) is not [var first, ..] tasks) return null;
        // Testing the first is enough: by the sort, if it is not reached, no line short of its end
        // is.
        if (IsReached(first)) return first;
        if (tracked >= 0 && tasks.Find(task => task.revelationTaskInfo.taskLine == tracked) is { } followed) return IsAtItsEnd(followed) ? first : followed;
        // The most urgent lead the list, so their count bounds the draw: with priorities 1, 1 and
        // 2 the index is 0 or 1.
        return tasks[World.Current.Random.Range(0, tasks.Count(task => task.revelationTaskInfo.priority == first.revelationTaskInfo.priority))];
    }

    /// <summary>
    /// Without tables the need is out of reach, so no level looks complete.
    /// </summary>
    public int GetCurRevelationLevelNeedExp() =>
        m_userRevelation is { } season && ZERER_Config.Get() is { } tables ? tables.revelationLevelInfo.GetRevelationLevelNeedExp(season.iLevelNum) : int.MaxValue;

    public void UpdateUserRevelationTaskData(int taskLine, int value)
    {
        // A line outside the array is ignored; the array never grows here.
        if (m_userRevelation.iTaskData is { } data && (uint)taskLine < data.Length) data[taskLine] = value;
    }

    public void RevelationTaskComplete(int taskLine)
    {
        UpdateUserRevelationTaskData(taskLine, 0);
        if (m_userRevelation.iTaskArchive is { } archive && (uint)taskLine < archive.Length && SeasonTasks is { } tasks)
            archive[taskLine] = tasks.GetRevelationNextTaskLineIndex(taskLine, archive[taskLine]);
    }

    public void AddUserRevelationExp(int amount) => m_userRevelation.iExpNum += amount;

    public void UserRevelationLevelUp()
    {
        m_userRevelation.iLevelNum++;
        // Experience counts within a level, so it starts again at 0, and the new array opens the
        // rewards of the new level.
        m_userRevelation.iExpNum = 0;
        m_userRevelation.iLevelReward = new int[3];
    }

    public bool CanGetRevelationLevelReward()
    {
        if (m_userRevelation is not { } season || ZERER_Config.Get()?.revelationLevelInfo.GetRevelationRewardPoint(season.iLevelNum) is not { } points) return false;
        // Rewards and points are paired by index, up to the shorter of the two. With points 10,
        // 20, 30, an experience of 20 and the first reward taken, the second makes this true.
        return season.iLevelReward.Zip(points).Any(reward => reward.First == 0 && season.iExpNum >= reward.Second);
    }

    /// Progress through the season, for each line of tasks.
    public class UserRevelation
    {
        public int iExpNum, iLevelNum;
        /// Not 0: taken.
        public int[] iLevelReward = new int[3];
        public int[]? iTaskData, iTaskArchive;
    }
}
