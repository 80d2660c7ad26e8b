namespace Client;

/// The script-bound component of panels and their widgets. With `code` set it binds the class of that name by itself, on
/// the first use of its table.
public class LuaBehaviour : LuaBehaviourBase
{
    public TextAsset? code;
    public LuaParam[] parameters = [];

    bool binding;

    public override LuaTable? luaTable
    {
        get
        {
            if (m_luaTable is null && code != null && !binding)
            {
                binding = true;
                try { BindingLua(code.Name); }
                finally { binding = false; }
            }
            return m_luaTable;
        }
    }
}

/// Binds the Lua class named after its own type as soon as it is created.
public class LuaBehaviourAuto : LuaBehaviour
{
    public override void ForwardAwake()
    {
        BindingLua(GetType().Name);
        base.ForwardAwake();
    }
}
