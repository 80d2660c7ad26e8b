using WebRequest = Engine.WebRequest;

namespace Client;

/// Tells the web service how far a new player has come: each milestone once, in rising order.
public sealed class GameRecord : Component
{
    const int First = 400;
    const double Interval = .5;

    readonly Queue<(int UserId, int Value)> needUpdateData = new();
    int m_iUserId, m_iRecordId, m_iLevel, m_iExp;
    WebRequest? www;

    static GameRecord? m_instance;

    public static GameRecord getInstance()
    {
        if (m_instance != null) return m_instance;
        var home = new GameObject("BY_GameRecord");
        World.Current.Keep(home);
        return m_instance = home.AddComponent<GameRecord>();
    }

    public void SetLevel(int iLevel) => m_iLevel = iLevel;
    public void SetExp(int iExp) => m_iExp = iExp;

    /// Only players who have just begun are followed, unless pushed.
    public void SendRecord(int iUserId, int iRecordId, int forcePush)
    {
        if (forcePush != 1 && (m_iLevel != 1 || m_iExp != 0)) return;
        var value = iRecordId + First;
        var key = "BY_GameRecord_" + iUserId;
        if (value <= Preferences.User.GetInt(key)) return;
        Preferences.User.SetInt(key, value);
        Preferences.User.Flush();
        (m_iUserId, m_iRecordId) = (iUserId, value);
        needUpdateData.Enqueue((iUserId, value));
    }

    public override void OnEnable() => StartRoutine(Send());

    System.Collections.IEnumerator Send()
    {
        while (true)
        {
            yield return new WaitSeconds(Interval);
            CheckSendData();
        }
    }

    /// Nobody waits for the answer, and a lost one is not repeated.
    public void CheckSendData()
    {
        if (www is { IsDone: false } || !needUpdateData.TryDequeue(out var next)) return;
        www = WebRequest.Get(CenterServerManage.GetPcGameRecordUrl(next.UserId, next.Value));
    }
}
