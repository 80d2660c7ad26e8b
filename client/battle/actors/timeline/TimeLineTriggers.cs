namespace Client;

public enum TimeLineEventType { ClipStart, Explosion, Abnormal, Attracted, ClipEvent2, ClipEnd, Finish, StartBet, FinalBet }

/// Where a timeline and the battle meet: the timeline raises events and flags here, the battle listens and asks.
public sealed class TimeLineTriggers : Component
{
    public readonly Dictionary<TimeLineEventType, List<Action>> eventDic = [];
    [NotAuthored] public bool[]? triggers;

    /// The segments of the show in the order in which they are to play, see `JumpTrackOneAssets`.
    public int[]? ExecuteOrder { get; set; }

    public void AddEvent(TimeLineEventType type, Action listener)
    {
        if (!eventDic.TryGetValue(type, out var listeners)) eventDic[type] = listeners = [];
        listeners.Add(listener);
    }

    /// A listener may end the show, and with it this component and all listeners.
    public void ExecuteEvent(TimeLineEventType type)
    {
        if (!eventDic.TryGetValue(type, out var listeners)) return;
        foreach (var listener in listeners.ToArray())
        {
            try
            {
                listener();
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
    }

    public void SetExecuteOrder(int[] order) => ExecuteOrder = [.. order];
    public void SetTriggers(bool[] flags) => triggers = [.. flags];

    /// Before each use of a show that is used again. The order stays.
    public void ResetAll()
    {
        if (triggers is not null) Array.Clear(triggers);
        foreach (var listeners in eventDic.Values) listeners.Clear();
    }

    public bool IsTrigger(int index) => triggers is not null && (uint)index < (uint)triggers.Length && triggers[index];
}
