using System.Collections;

namespace Client;

/// Keeps its object hidden for a while each time it is shown.
public sealed class Delay : Component
{
    public float delayTime = 1;

    bool m_bFlag;

    /// Its time is over, and it shows the object just now.
    internal bool IsShowing { get; private set; }

    public override void OnFirstFrame() => Hide();

    public override void OnEnable()
    {
        if (!m_bFlag) return;
        DelayCall(nameof(InvokeDelayFunc1), .01);
        m_bFlag = false;
        gameObject.SetActive(false);
    }

    void Hide()
    {
        gameObject.SetActive(false);
        DelayCall(nameof(DelayFunc), delayTime);
    }

    public void InvokeDelayFunc1() => DelayCall(nameof(DelayFunc), delayTime);

    /// The flag comes after the showing, which does not count itself.
    public void DelayFunc()
    {
        IsShowing = true;
        gameObject.SetActive(true);
        IsShowing = false;
        m_bFlag = true;
    }
}

/// Tells its listeners when a delay is over, or that it was started anew.
public sealed class DelayAction : Component
{
    public float delayTime = 1;
    public Signal mReachDelayTimeEvent = new(), mResetDelayStatusEvent = new();

    Routine? mDelayCo;

    public void StartDelayCoroutine()
    {
        ResetDelayStatus();
        mDelayCo = StartRoutine(CoDelay());
    }

    public void ResetDelayStatus()
    {
        if (mDelayCo is null) return;
        StopRoutine(mDelayCo);
        mDelayCo = null;
        mResetDelayStatusEvent.Invoke();
    }

    IEnumerator CoDelay()
    {
        yield return new WaitSeconds(delayTime);
        mReachDelayTimeEvent.Invoke();
    }
}

/// Reveals a chain of objects one after another, each after its own delay.
public sealed class DelayAfter : Component
{
    /// The head of the chain starts by itself.
    public bool bFirstOpen;
    public float delayTime = 1;
    public List<DelayAfter> delayAfters = [];

    bool m_bFlag;

    public override void OnFirstFrame()
    {
        if (!bFirstOpen) return;
        Hide();
        DelayCall(nameof(DelayFunc), delayTime);
    }

    public override void OnEnable()
    {
        if (m_bFlag && bFirstOpen) DelayCall(nameof(InvokeDelayFunc1), .01);
    }

    public void Hide()
    {
        gameObject.SetActive(false);
        if (!bFirstOpen) Stop();
        foreach (var next in delayAfters) next.Hide();
    }

    public void Stop()
    {
        CancelDelayedCalls();
        m_bFlag = true;
    }

    public void InvokeDelayFunc1()
    {
        Hide();
        m_bFlag = false;
        DelayCall(nameof(DelayFunc), delayTime);
        gameObject.SetActive(false);
    }

    public void DelayFunc()
    {
        if (m_bFlag) return;
        gameObject.SetActive(true);
        foreach (var next in delayAfters) next.InvokeDelayFunc1();
        m_bFlag = true;
    }
}
