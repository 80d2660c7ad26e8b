namespace Client;

/// The script-bound component of panels and their widgets. Its instance gets what an author set on the component, or the
/// widgets that its class asks for, and hears what pointers do to them.
/// With `code` set it binds the class of that name by itself, on the first use of its table.
public class LuaBehaviour : LuaBehaviourBase, IUIEventSystem
{
    public TextAsset? code;
    public LuaParam[] parameters = [];
    /// The lobby light that shines while this is open.
    public LevelStartor.ELightNode lightNode;
    /// In rooms, the effects behind window models are on while this is open.
    public bool useUIModelPostInRoom;

    Canvas? mPanelCanvas;
    bool binding;
    Action<LuaTable, GameObject>? mLuaFuncOnClickGo;
    Action<LuaTable, GameObject, bool, PointerData>? mLuaFuncOnHoverGo, mLuaFuncOnPressGo;
    Action<LuaTable, GameObject, PointerData>? mLuaFuncOnBeginDragGo, mLuaFuncOnEndDragGo, mLuaFuncOnDragGo, mLuaFuncOnScrollGo;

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

    /// For the next binding.
    public void SetPanelCanvas(Canvas? panelCanvas) => mPanelCanvas = panelCanvas;

    // ---- what the instance gets

    public override void PushParameters()
    {
        base.PushParameters();
        if (mPanelCanvas != null) m_luaTable!.Set("panelCanvas", mPanelCanvas);
        if (code != null)
        {
            foreach (var parameter in parameters) Push(parameter);
            return;
        }
        LuaManager.Need().CopyComps(m_luaTable!);
        BindComponents();
    }

    void Push(LuaParam? parameter)
    {
        if (parameter is null || m_luaTable is null) return;
        if (parameter.arrayObjects.Length > 0)
            m_luaTable.Set(parameter.key, parameter.arrayObjects.Select(o => TableOf(o.Live)).ToArray());
        else m_luaTable.Set(parameter.key, TableOf(parameter.Value));
    }

    static object? TableOf(object? value) => value is LuaBehaviour behaviour ? behaviour.luaTable : value;

    /// `m_compsDes` names widgets and their classes: "btnBuy@Button, txtPrice@Text".
    void BindComponents()
    {
        if (m_luaTable!.Get<object>("m_comps") is not LuaTable m_comps || m_luaTable.Get<string>("m_compsDes") is not { Length: > 0 } des) return;
        foreach (var part in des.Replace(" ", "").Split(','))
        {
            if (part.Split('@') is not [var child, var type])
            {
                Log.Error("LuaBinding m_compsDes Error:" + part);
                continue;
            }
            var component = TransUtil.GetComponent(transform, child, type);
            if (component == null) Log.Warn($"{Name} comp missing:{child}");
            m_comps.Set(child, component);
            if (component is Graphic) TransUtil.RegisterGraphicEvent(component.gameObject, this);
        }
    }

    // ---- while it is open

    public override void ForwardEnable()
    {
        base.ForwardEnable();
        if (lightNode != LevelStartor.ELightNode.Null)
        {
            Log.Info("Enable openlight:" + lightNode);
            LightManager.Get()?.OpenLight(lightNode, gameObject);
        }
        ShowRoomPost(true);
    }

    public override void ForwardDisable()
    {
        base.ForwardDisable();
        if (lightNode != LevelStartor.ELightNode.Null)
        {
            Log.Info("disable openlight:" + lightNode);
            LightManager.Get()?.ReverseLight(gameObject);
        }
        ShowRoomPost(false);
    }

    /// While the panel is shown, a look of its own takes the place of the field's.
    void ShowRoomPost(bool isShown)
    {
        if (!useUIModelPostInRoom || ZERER_GlobalData.IsLobby() || LevelStartor.Get() is not { } startor) return;
        if (SceneNode.Get() is { } field) field.hideEffectGlobalVolume = isShown;
        if (startor.windowModelPostVolume != null) startor.windowModelPostVolume.gameObject.SetActive(isShown && AppSetting.qualitySetting is { post: true });
    }

    // ---- pointers

    public override void BindingLuaFunc()
    {
        base.BindingLuaFunc();
        mLuaFuncOnClickGo = m_luaTable!.Get<Action<LuaTable, GameObject>>("OnClickGo");
        mLuaFuncOnHoverGo = m_luaTable.Get<Action<LuaTable, GameObject, bool, PointerData>>("OnHoverGo");
        mLuaFuncOnPressGo = m_luaTable.Get<Action<LuaTable, GameObject, bool, PointerData>>("OnPressGo");
        mLuaFuncOnBeginDragGo = m_luaTable.Get<Action<LuaTable, GameObject, PointerData>>("OnBeginDragGo");
        mLuaFuncOnEndDragGo = m_luaTable.Get<Action<LuaTable, GameObject, PointerData>>("OnEndDragGo");
        mLuaFuncOnDragGo = m_luaTable.Get<Action<LuaTable, GameObject, PointerData>>("OnDragGo");
        mLuaFuncOnScrollGo = m_luaTable.Get<Action<LuaTable, GameObject, PointerData>>("OnScrollGo");
    }

    /// From now on this component hears the object's pointers.
    public void RegisterEvent(GameObject go) => TransUtil.RegisterGraphicEvent(go, this);

    public virtual void OnEventClick(GameObject go) { if (m_luaTable != null) mLuaFuncOnClickGo?.Invoke(m_luaTable, go); }
    public virtual void OnEventHover(GameObject go, bool isHover, PointerData data) { if (m_luaTable != null) mLuaFuncOnHoverGo?.Invoke(m_luaTable, go, isHover, data); }
    public virtual void OnEventPress(GameObject go, bool isPress, PointerData data) { if (m_luaTable != null) mLuaFuncOnPressGo?.Invoke(m_luaTable, go, isPress, data); }
    public virtual void OnEventBeginDrag(GameObject go, PointerData data) { if (m_luaTable != null) mLuaFuncOnBeginDragGo?.Invoke(m_luaTable, go, data); }
    public virtual void OnEventEndDrag(GameObject go, PointerData data) { if (m_luaTable != null) mLuaFuncOnEndDragGo?.Invoke(m_luaTable, go, data); }
    public virtual void OnEventDrag(GameObject go, PointerData data) { if (m_luaTable != null) mLuaFuncOnDragGo?.Invoke(m_luaTable, go, data); }
    public virtual void OnEventScroll(GameObject go, PointerData data) { if (m_luaTable != null) mLuaFuncOnScrollGo?.Invoke(m_luaTable, go, data); }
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
