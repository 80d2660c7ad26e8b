namespace Client;

/// Brings one connection's messages to a Lua mediator. For each message type the scripts decide who handles it: the
/// client keeps every message that they don't claim, and they see only those that they ask for.
public class LuaLogicMediator : IGameLogicMediator
{
    LuaTable? m_luaTable;
    Action<LuaTable>? m_luaUFM;
    Action<LuaTable, string, object?>? m_luaHIM;
    Action<LuaTable, int, byte[], int, string>? m_luaHNM;
    Func<LuaTable, string, bool>? m_luaHIMCheckCSharp, m_luaHIMCheckLua;
    Func<LuaTable, int, bool>? m_luaHNMCheckCSharp, m_luaHNMCheckLua;

    public LuaLogicMediator(string luaFile) => BindingLua(luaFile);

    public virtual void BindingLua(string luaFileName)
    {
        m_luaTable = LuaManager.Get()?.NewLuaTable(luaFileName);
        if (m_luaTable is null) return;
        m_luaTable.Set("this", this);
        m_luaUFM = m_luaTable.Get<Action<LuaTable>>("UpdateFiftyMs");
        m_luaHIM = m_luaTable.Get<Action<LuaTable, string, object?>>("HandleInsideMsg");
        m_luaHNM = m_luaTable.Get<Action<LuaTable, int, byte[], int, string>>("HandleNetMsg");
        m_luaHIMCheckCSharp = m_luaTable.Get<Func<LuaTable, string, bool>>("HandleInsideMsgCheckCSharp");
        m_luaHIMCheckLua = m_luaTable.Get<Func<LuaTable, string, bool>>("HandleInsideMsgCheckLua");
        m_luaHNMCheckCSharp = m_luaTable.Get<Func<LuaTable, int, bool>>("HandleNetMsgCheckCSharp");
        m_luaHNMCheckLua = m_luaTable.Get<Func<LuaTable, int, bool>>("HandleNetMsgCheckLua");
    }

    public void HandleNetMsg(int iMsgType, byte[] pMsg, int iLen, string strSocketDispatcherKey)
    {
        if (m_luaTable is null || m_luaHNMCheckCSharp is null || m_luaHNMCheckCSharp(m_luaTable, iMsgType))
            OnHandleNetMsg(iMsgType, pMsg, iLen, strSocketDispatcherKey);
        if (m_luaTable != null && m_luaHNM != null && m_luaHNMCheckLua?.Invoke(m_luaTable, iMsgType) == true)
            m_luaHNM(m_luaTable, iMsgType, pMsg, iLen, strSocketDispatcherKey);
    }

    /// Whoever tells something is in the middle of his own work: what scripts do wrong with it ends here.
    public void HandleInsideMsg(string strMsgType, object? msgContent)
    {
        if (Ask(m_luaHIMCheckCSharp, strMsgType, otherwise: true)) OnHandleInsideMsg(strMsgType, msgContent);
        if (m_luaHIM is null || !Ask(m_luaHIMCheckLua, strMsgType, otherwise: false)) return;
        try { m_luaHIM(m_luaTable!, strMsgType, msgContent); }
        catch (Exception e) { Log.Exception(e); }
    }

    bool Ask(Func<LuaTable, string, bool>? filter, string type, bool otherwise)
    {
        try { return m_luaTable is null || filter is null ? otherwise : filter(m_luaTable, type); }
        catch (Exception e)
        {
            Log.Exception(e);
            return otherwise;
        }
    }

    public virtual void UpdateFiftyMs()
    {
        if (m_luaTable != null) m_luaUFM?.Invoke(m_luaTable);
    }

    public virtual void FixedUpdateFiftyMs() { }
    public virtual void OnHandleNetMsg(int iMsgType, byte[] pMsg, int iLen, string strSocketDispatcherKey) { }
    public virtual void OnHandleInsideMsg(string strMsgType, object? msgContent) { }

    /// The script and this hold each other; neither collector sees both.
    public void Dispose() => m_luaTable?.Set<object?>("this", null);
}
