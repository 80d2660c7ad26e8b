using System.Runtime.InteropServices;

namespace Client;

public delegate void TimerCallback();
public delegate void TimerArgCallback(object? param);

/// The scene's delayed and repeating callbacks. They fire late in the frame, and end with the scene.
[Place(Places.Timers)]
public sealed class TimerManager : SceneSingletonObject<TimerManager>
{
    /// A late event makes up this many runs in one frame, besides the one that is due.
    const int MostCatchUps = 20;

    readonly List<TimerEvent> m_activeList = [];
    readonly List<TimerEvent> m_poolList = [];
    readonly int m_maxEventPerFrame = 500;
    int m_eventBatch;
    int m_eventIterator;

    public sealed class TimerEvent
    {
        /// The last id given out; ids are unique for the whole run.
        internal static int eventUUID = 10000;

        internal int m_id;
        internal TimerArgCallback? m_fun;
        internal TimerCallback? m_fun_NoneArg;
        internal object? m_param;
        internal int m_loops;
        internal bool m_bRealTime;
        internal double m_interval;
        internal double m_dueTime;
        internal int m_executeCount;
        internal bool VALID_ENABLE, PAUSE_ENABLE;

        double Now => m_bRealTime ? Time.Real : Time.Game;

        internal bool Init(TimerArgCallback? argCallback, TimerCallback? callback, object? param, double delay, double interval, int loops, bool useRealTime)
        {
            if (argCallback is null && callback is null)
            {
                Log.Warn("TimerEvent Init Error: func == null");
                return false;
            }
            if (loops < -1)
            {
                Log.Warn($"TimerEvent init Error: loops = {loops}");
                return false;
            }
            (m_fun, m_fun_NoneArg, m_param) = (argCallback, callback, param);
            (m_interval, m_loops, m_bRealTime) = (interval, loops, useRealTime);
            m_id = ++eventUUID;
            (VALID_ENABLE, PAUSE_ENABLE) = (true, false);
            m_dueTime = Now + delay;
            return true;
        }

        /// Runs what is due; answers whether anything was.
        internal bool HandleUpdate()
        {
            m_executeCount = 0;
            if (PAUSE_ENABLE)
            {
                m_dueTime += m_bRealTime ? Time.FrameDelta : Time.Delta;
                return false;
            }
            while (VALID_ENABLE && !PAUSE_ENABLE && Now >= m_dueTime && m_executeCount <= MostCatchUps)
            {
                m_executeCount++;
                m_fun?.Invoke(m_param);
                m_fun_NoneArg?.Invoke();
                if (m_loops > 0 && --m_loops == 0) VALID_ENABLE = false;
                if (m_interval <= 0) break;                     // stays due: once in every frame
                m_dueTime += m_interval;
            }
            return m_executeCount > 0;
        }

        /// An idle record holds on to nothing.
        internal void Rest() => (m_fun, m_fun_NoneArg, m_param) = (null, null, null);
    }

    // ---- scheduling; each answers the event's id, or 0 when it is refused

    public int AddEvent(TimerCallback? callback, float interval, int loops = 1, bool useRealTime = false) =>
        Schedule(null, callback, null, interval, interval, loops, useRealTime);

    public int AddEvent(TimerCallback? callback, float delay, float interval, int loops, bool useRealTime) =>
        Schedule(null, callback, null, delay, interval, loops, useRealTime);

    public int AddEventWithDelay(TimerCallback? callback, float delay, float interval, int loops, bool useRealTime) =>
        Schedule(null, callback, null, delay, interval, loops, useRealTime);

    public int AddEvent(TimerArgCallback? argCallback, object? param, float interval, int loops = 1, bool useRealTime = false) =>
        Schedule(argCallback, null, param, interval, interval, loops, useRealTime);

    /// Still in this frame, when it is asked for before the timers' turn.
    public int AddEndOfFrameEvent(TimerCallback? callback) => Schedule(null, callback, null, 0, 0, 1, false);

    public int AddNextFrameEvent(TimerCallback? callback) => Schedule(null, callback, null, .001, 0, 1, false);

    int Schedule(TimerArgCallback? argCallback, TimerCallback? callback, object? param, double delay, double interval, int loops, bool useRealTime)
    {
        var m_newEvent = m_poolList.Count > 0 ? m_poolList[^1] : new TimerEvent();
        if (!m_newEvent.Init(argCallback, callback, param, delay, interval, loops, useRealTime)) return 0;
        if (m_poolList.Count > 0) m_poolList.RemoveAt(m_poolList.Count - 1);
        m_activeList.Add(m_newEvent);
        return m_newEvent.m_id;
    }

    // ---- control; each answers whether there is such an event

    public bool PauseEvent(int id) => Change(id, static e => e.PAUSE_ENABLE = true);
    public bool ResumeEvent(int id) => Change(id, static e => e.PAUSE_ENABLE = false);
    public bool CancelEvent(int id) => Change(id, static e => e.VALID_ENABLE = false);

    bool Change(int id, Action<TimerEvent> change)
    {
        foreach (var e in CollectionsMarshal.AsSpan(m_activeList))
        {
            if (e.m_id != id) continue;
            change(e);
            return true;
        }
        return false;
    }

    public void CancelAllEvent()
    {
        foreach (var e in m_activeList) e.VALID_ENABLE = false;
    }

    public int[] GetAllEventID() => [.. from e in m_activeList select e.m_id];

    // ---- the frame

    public override void OnLateFrame() => TickEvents();

    /// The newest first. What a callback schedules waits for the next frame. Only events that have run count against the
    /// frame's limit, so that a crowd of waiting ones starves nobody.
    void TickEvents()
    {
        m_eventBatch = 0;
        for (m_eventIterator = m_activeList.Count - 1; m_eventIterator >= 0 && m_eventBatch < m_maxEventPerFrame; m_eventIterator--)
        {
            var e = m_activeList[m_eventIterator];
            if (e.VALID_ENABLE)
            {
                if (Run(e)) m_eventBatch++;
            }
            else
            {
                e.Rest();
                m_poolList.Add(e);
                m_activeList.RemoveAt(m_eventIterator);
            }
        }
    }

    static bool Run(TimerEvent e)
    {
        try
        {
            return e.HandleUpdate();
        }
        catch (Exception error)
        {
            Log.Error($"TimerManager执行异常，已移除该事件，请检查！：{error.Message}\n{error.StackTrace}");
            e.VALID_ENABLE = false;
            return true;
        }
    }

    public override void UnregisterInstance()
    {
        base.UnregisterInstance();
        CancelAllEvent();
    }

    [ResetStatics] static void Reset() => TimerEvent.eventUUID = 10000;
}
