namespace Client;

/// A scene's main script that goes on in Lua: its class hears when the scene's assets and its connections are ready.
public class LuaSceneMainScript : SceneMainScript<LuaSceneMainScript>
{
    /// Bound by `Init`. Where it is empty, subclasses bind their own class by name.
    public string m_luaScriptName = "";

    Action<LuaTable>? m_luaOnResReady, m_luaOnNetReady;

    public override void Init()
    {
        if (!string.IsNullOrEmpty(m_luaScriptName)) BindingLua(m_luaScriptName);
        AppSetting.LoadConf();
    }

    public override void OnResReady()
    {
        base.OnResReady();
        if (m_luaTable != null) m_luaOnResReady?.Invoke(m_luaTable);
    }

    public override void OnNetReady()
    {
        if (m_luaTable != null) m_luaOnNetReady?.Invoke(m_luaTable);
    }

    public override void BindingLuaFunc()
    {
        base.BindingLuaFunc();
        if (m_httpInitInfo != null) ZERER_GlobalData.httpDispatcherKey = m_httpInitInfo.m_dispatcherKey;
        m_luaOnResReady = m_luaTable!.Get<Action<LuaTable>>("OnResReady");
        m_luaOnNetReady = m_luaTable.Get<Action<LuaTable>>("OnNetReady");
    }

    public override void UnbindingLua()
    {
        base.UnbindingLua();
        m_luaOnResReady = m_luaOnNetReady = null;
    }

    public override void EndScene()
    {
        base.EndScene();
        LuaManager.Get()?.Try(lua => lua.CallClearAllSingletonInstances());
    }
}
