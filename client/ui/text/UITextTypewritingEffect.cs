/*
 * Write lays out the whole text with no letter shown and notes where each visible one ends.
 * OnFrame then turns elapsed time into a count of letters and uncovers the text up to there.
 * Reaching the full time sets the state to Complete, which calls the callback.
 */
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

    /// Where each letter ends that is seen; tags are none.
    readonly List<int> ends = [];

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
        (m_content, m_callback) = (content ?? "", callback);
        // Going through Idle clears the time when a new text cuts off one still being typed;
        // Typewriting alone would be ignored as no change.
        STATE = State.Idle;
        STATE = State.Typewriting;
        ends.Clear();
        // Holds only where there is no Text: the time still runs, and the callback still comes.
        m_typingTime = m_content.Length * SecondsPerLetter;
        if (m_text == null) return;
        // All of it is laid out at once: lines don't move while they fill, and no letter makes a new text.
        m_text.text = m_content;
        m_text.lettersShown = 0;
        var letters = m_text.Letters;
        for (var i = 0; i < letters.Length; i++)
            if (letters[i].Rune != 0) ends.Add(i + 1);
        m_typingTime = ends.Count * SecondsPerLetter;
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
        var typed = (int)(m_curTime / SecondsPerLetter);
        // For "<b>ab</b>" the ends are 4 and 5, so after .3 seconds one letter is typed and 4
        // characters are uncovered. Without visible letters the time is 0, so done is true at once
        // and the empty list isn't read.
        if (m_text != null) m_text.lettersShown = done ? int.MaxValue : typed == 0 ? 0 : ends[Math.Min(typed, ends.Count) - 1];
        if (done) STATE = State.Complete;
    }
}
