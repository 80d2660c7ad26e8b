/*
 * Keeps numbered timers that count frame time and report to the listeners and to one delegate when
 * they are due. OnFrame works on a copy of the list, so callbacks may set and kill timers while it
 * runs.
 */
namespace Client;

public interface IGCTimerEvent
{
    void OnTimer(int iTimerID);
}

/// Timers known by numbers; whoever listens hears all of them. One that is set in a callback waits for the next frame.
public sealed class GCTimer : Component
{
    public sealed class GCTimerIterm
    {
        public int m_iTimeID;
        public float m_fTime;

        /// How often it fires; 0 or less is for ever.
        public int m_iLoop;
        public float m_fCurTime;
        public int m_iCurLoop;

        /// <summary>
        /// Tells the running pass that a timer in its copy has been removed and must not fire.
        /// </summary>
        internal bool Gone;

        public void Init(int iTimeID, float fTime, int iLoop) =>
            (m_iTimeID, m_fTime, m_iLoop, m_fCurTime, m_iCurLoop) = (iTimeID, fTime, iLoop, 0, 0);
    }

    readonly List<GCTimerIterm> m_listTimers = [];
    readonly List<IGCTimerEvent> m_listTimeListen = [];
    Action<int>? m_delegateListen;

    readonly List<GCTimerIterm> pass = [];

    public void AddListen(IGCTimerEvent timeListern)
    {
        if (!m_listTimeListen.Contains(timeListern)) m_listTimeListen.Add(timeListern);
    }

    public void RemoveListen(IGCTimerEvent timeListern) => m_listTimeListen.Remove(timeListern);
    public void RemoveAllListen() => m_listTimeListen.Clear();
    public void SetDeleget(Action<int>? delegateListen) => m_delegateListen = delegateListen;

    /// One that runs already begins anew.
    public void SetTimer(int iTimeID, float fTime, int iLoop)
    {
        var timer = m_listTimers.Find(t => t.m_iTimeID == iTimeID);
        if (timer is null) m_listTimers.Add(timer = new());
        // Restarting reuses the same item and sets its time and count back to 0, so a number
        // occurs once in the list.
        timer.Init(iTimeID, fTime, iLoop);
    }

    public void KillTimer(int iTimeID)
    {
        if (m_listTimers.FindIndex(t => t.m_iTimeID == iTimeID) is >= 0 and var index) RemoveAt(index);
    }

    public void KillAllTimer()
    {
        while (m_listTimers.Count > 0) RemoveAt(m_listTimers.Count - 1);
    }

    void RemoveAt(int index)
    {
        m_listTimers[index].Gone = true;
        m_listTimers.RemoveAt(index);
    }

    public override void OnFrame()
    {
        if (m_listTimers.Count == 0) return;
        pass.Clear();
        pass.AddRange(m_listTimers);
        // The newest timer goes first. The active check is repeated at each step, so a callback
        // that switches the object off ends the pass.
        for (var i = pass.Count - 1; i >= 0 && IsActiveAndEnabled; i--)
            if (!pass[i].Gone) Advance(pass[i]);
    }

    void Advance(GCTimerIterm timer)
    {
        timer.m_fCurTime += Time.Delta;
        if (timer.m_fCurTime < timer.m_fTime) return;
        timer.m_iCurLoop++;
        // The last firing removes the timer before Fire, so a callback can set the same number
        // again without losing the new timer.
        if (timer.m_iLoop > 0 && timer.m_iCurLoop >= timer.m_iLoop) RemoveAt(m_listTimers.IndexOf(timer));
        else timer.m_fCurTime = 0;
        Fire(timer.m_iTimeID);
    }

    void Fire(int id)
    {
        // Indexing lets OnTimer add or remove listeners; a foreach would throw when the list
        // changes.
        for (var i = 0; i < m_listTimeListen.Count; i++) m_listTimeListen[i].OnTimer(id);
        m_delegateListen?.Invoke(id);
    }
}
