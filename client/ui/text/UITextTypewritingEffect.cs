namespace Client;

/// Writes a text letter by letter.
public sealed class UITextTypewritingEffect : Component
{
    public enum State { Idle, Typewriting, QuickTypewriting, Complete }

    const float SecondsPerLetter = .2f, Quick = 5;

    Text? m_text;
    State m_state;
    string m_content = "";
    Action? m_callback;
    float m_curTime, m_typingTime;

    public override void OnCreate() => m_text = GetComponent<Text>();

    public State STATE
    {
        get => m_state;
        set
        {
            if (m_state == value) return;
            m_state = value;
            if (value == State.Idle)
            {
                m_curTime = 0;
                if (m_text != null) m_text.text = "";
            }
            else if (value == State.Complete) m_callback?.Invoke();
        }
    }

    public void Write(string content, Action? callback)
    {
        (m_content, m_callback, m_typingTime) = (content ?? "", callback, (content?.Length ?? 0) * SecondsPerLetter);
        STATE = State.Idle;
        STATE = State.Typewriting;
        if (m_text == null) return;
        // All of it is laid out at once: lines don't move while they fill, and no letter makes a new text.
        m_text.text = m_content;
        m_text.lettersShown = 0;
    }

    public void SpeedUp()
    {
        if (m_state == State.Typewriting) STATE = State.QuickTypewriting;
    }

    public override void OnFrame()
    {
        if (m_state is not (State.Typewriting or State.QuickTypewriting)) return;
        m_curTime = Math.Min(m_curTime + Time.Delta * (m_state == State.QuickTypewriting ? Quick : 1), m_typingTime);
        var done = m_curTime >= m_typingTime;
        if (m_text != null) m_text.lettersShown = done ? int.MaxValue : (int)(m_curTime * m_content.Length / m_typingTime);
        if (done) STATE = State.Complete;
    }
}
