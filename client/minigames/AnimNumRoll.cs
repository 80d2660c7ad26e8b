/*
 * Rolls a number on a label from a start to an end value over a set time. StartRoll stores the
 * values and sets m_iState to 1; OnFrame then writes the blended value until the time is up and
 * sets it back to 0.
 */
namespace Client;

/// Counts a money display from one value to another.
public class AnimNumRoll : Component
{
    public UILabel? m_lbNum;
    [NotAuthored] public long m_fBeginNum, m_fEndNum;
    [NotAuthored] public float m_fDuration, m_fTime, m_fCurNum;
    [NotAuthored] public byte m_iState;
    public string m_strFormat = "{0:D0}";
    public Action? m_callChangeNum;

    public void StartRoll(long fBeginNum, long fEndNum, float fDuration, Action? callChangeNum)
    {
        m_callChangeNum = callChangeNum;
        (m_fBeginNum, m_fEndNum, m_fCurNum) = (fBeginNum, fEndNum, fBeginNum);
        (m_fTime, m_iState) = (0, 1);
        // OnFrame divides by the duration, so 0 or less becomes a tenth of a second.
        m_fDuration = fDuration > 0 ? fDuration : .1f;
    }

    /// <summary>
    /// Leaves the label at the value it shows; the end value is not written.
    /// </summary>
    public void StopRoll() => m_iState = 0;
    public void SetFormat(string strFormat) => m_strFormat = strFormat;

    public override void OnFirstFrame()
    {
        if (m_lbNum == null) m_lbNum = GetComponent<UILabel>();
    }

    public override void OnFrame()
    {
        if (m_iState != 1) return;
        m_fTime = MathF.Min(m_fTime + Time.Delta, m_fDuration);
        Show(m_fTime / m_fDuration);
        // Reads the fields again after Show: if the callback has started a new roll, m_fTime is 0
        // and the new roll goes on untouched.
        if (m_fTime < m_fDuration) return;
        // Show calculates in float, which is exact for whole numbers up to 16,777,216; larger ends
        // need this exact write.
        Write(m_fEndNum);
        m_iState = 0;
        m_callChangeNum = null;
    }

    void Show(float rate)
    {
        if (m_lbNum == null) return;
        var now = (long)((float)(m_fEndNum - m_fBeginNum) * rate + m_fBeginNum);
        // m_fCurNum is the value last reported. From 0, a step to 1 stays silent and a step to 2
        // calls back.
        if (m_callChangeNum is not null && MathF.Abs(m_fCurNum - now) > 1)
        {
            m_fCurNum = now;
            m_callChangeNum();
        }
        Write(now);
    }

    void Write(long number)
    {
        if (m_lbNum != null) m_lbNum.text = (number * ZERER_GlobalData.CLIENT_BET).ToString();
    }
}
