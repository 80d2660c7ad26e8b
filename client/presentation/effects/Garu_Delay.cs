namespace Garu_ArtToolKit;

/// Hides its object for a while whenever somebody shows it.
public sealed class Garu_Delay : Component
{
    const double Moment = .01;

    public float delayTime = 1;

    /// Armed: the next one who shows it begins the delay anew.
    [NotAuthored] public bool m_bFlag;

    public override void OnFirstFrame()
    {
        gameObject.SetActive(false);
        DelayCall(DelayFunc, delayTime);
    }

    public override void OnEnable()
    {
        if (!m_bFlag) return;
        m_bFlag = false;
        DelayCall(InvokeDelayFunc1, Moment);
    }

    public void DelayFunc()
    {
        gameObject.SetActive(true);
        m_bFlag = true;
    }

    public void InvokeDelayFunc1()
    {
        DelayCall(DelayFunc, delayTime);
        gameObject.SetActive(false);
    }

    public void Stop()
    {
        CancelDelayedCalls();
        m_bFlag = true;
    }
}
