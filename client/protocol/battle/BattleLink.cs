namespace Client;

/// The battle's own line: records go to its server, messages to whoever listens inside. In the local modes a script answers.
public static class BattleLink
{
    public static string Key => (GDUtil.globalParams as ZERER_GameGlobalParam)?.m_strFishChildKey ?? "";

    public static void Tell(string message, object? content = null) => InsideMsgUtil.SendInsideMsg(message, content, Key);
    public static void Send(int type, object record) => DispatcherUtil.SendMsg(type, record, Key);
    public static void Send(int type, List<object> records) => DispatcherUtil.SendMsg(type, records, Key);
}
