namespace Client;

public enum TimeLineEventType { ClipStart, Explosion, Abnormal, Attracted, ClipEvent2, ClipEnd, Finish, StartBet, FinalBet }

/// Where a timeline and the battle meet: the timeline raises events and flags here, the battle listens and asks.
public sealed class TimeLineTriggers : Component
{
    public void AddEvent(TimeLineEventType type, Action listener) { }
    public void ExecuteEvent(TimeLineEventType type) { }
    public void SetExecuteOrder(int[] order) { }
    public void SetTriggers(bool[] flags) { }
    public void ResetAll() { }
    public bool IsTrigger(int index) => false;
}
