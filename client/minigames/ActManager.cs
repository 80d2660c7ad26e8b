/*
 * Advances the actions attached to one object, frame by frame. The sequence list moves its first
 * action only, while the spawn list moves its actions side by side. The manager reads the state
 * kept in an action: ST_NO is started, ST_RUN is advanced, and ST_END is removed at the next
 * visit.
 */
namespace Client;

/// Runs actions on its object: those of the sequence one after another, the others all at once.
public class ActManager : Component
{
    public uint m_iKey;
    public readonly List<ActBase> m_listActSequence = [], m_listActSpawn = [];

    public override void OnFrame() => OnUpdate(Time.Delta);

    public void AddToSequnce(ActBase action) => Add(m_listActSequence, action);
    public void AddToSequnce(ActBase[] actions) { foreach (var action in actions) Add(m_listActSequence, action); }
    public void AddToSpawn(ActBase action) => Add(m_listActSpawn, action);
    public void AddToSpawn(ActBase[] actions) { foreach (var action in actions) Add(m_listActSpawn, action); }

    /// <summary>
    /// Resetting the state lets a finished action be added again. The object has to be set here
    /// because StartAction may already read its transform.
    /// </summary>
    void Add(List<ActBase> list, ActBase action)
    {
        action.m_iKey = m_iKey++;
        action.m_iState = ActBase.STATE.ST_NO;
        action.m_gameObject = gameObject;
        list.Add(action);
    }

    public void RemoveAction(ActBase action)
    {
        // Both lists draw keys from one counter, so the second is searched when the first has no
        // match. Removal stops an action where it is, without Arrive.
        if (!Remove(m_listActSequence, action.m_iKey)) Remove(m_listActSpawn, action.m_iKey);
    }

    static bool Remove(List<ActBase> list, uint key)
    {
        for (var i = 0; i < list.Count; i++)
            if (list[i].m_iKey == key)
            {
                list.RemoveAt(i);
                return true;
            }
        return false;
    }

    public void RemoveAllAction()
    {
        m_listActSequence.Clear();
        m_listActSpawn.Clear();
    }

    /// A finished head of the sequence takes the frame in which it is removed.
    public virtual void OnUpdate(float dt)
    {
        if (m_listActSequence.Count > 0)
        {
            var head = m_listActSequence[0];
            // Two callbacks in sequence run two frames apart: the first runs in frame 1, is
            // removed in frame 2, and the second runs in frame 3.
            if (head.m_iState == ActBase.STATE.ST_END) m_listActSequence.RemoveAt(0);
            else Step(head, dt);
        }
        // Callbacks may remove actions, or all of them.
        for (var i = m_listActSpawn.Count - 1; i >= 0; i--)
        {
            // If the callback at index 2 clears the list, indices 1 and 0 lie past its end and are
            // passed over. Going backwards also lets RemoveAt leave the unvisited indices as they
            // are.
            if (i >= m_listActSpawn.Count) continue;
            var action = m_listActSpawn[i];
            if (action.m_iState == ActBase.STATE.ST_END) m_listActSpawn.RemoveAt(i);
            else Step(action, dt);
        }
    }

    static void Step(ActBase action, float dt)
    {
        // Starting and the first advance share a frame. An action that ends inside StartAction
        // ignores the OnUpdate after it.
        if (action.m_iState == ActBase.STATE.ST_NO) action.StartAction();
        action.OnUpdate(dt);
    }
}
