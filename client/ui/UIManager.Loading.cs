namespace Client;

// The objects of the scene that windows stand on, and how windows and their widgets come to be.
public sealed partial class UIManager
{
    /// The camera of the interface sees the layers "UI" and "TopUI".
    const int CameraLayers = 1 << Layers.Ui | 1 << Layers.TopUi;

    GameObject? m_uirootGo;
    Camera? m_uiCamera;
    Transform? m_anchor, m_uiCameraEffectCanvas;

    public static GameObject? UI_ROOT => Get()?.Root;
    public static Camera? UI_CAMERA => Get()?.Eye;

    /// Every loaded panel lies below it.
    public static Transform? ANCHOR => Get() is { } m ? Child(ref m.m_anchor, m.Root, "Anchor") : null;

    /// For effects that fill the screen.
    public static Transform? UI_CAMERA_EFFECT_CANVAS => Get() is { } m ? Child(ref m.m_uiCameraEffectCanvas, m.Root, "UICameraEffectCanvas") : null;

    GameObject? Root
    {
        get
        {
            if (m_uirootGo != null) return m_uirootGo;
            m_uirootGo = GameObject.Find("UIRoot");
            if (m_uirootGo == null) Log.Error("UIRoot gameobject not found");
            return m_uirootGo.Live;
        }
    }

    Camera? Eye
    {
        get
        {
            if (m_uiCamera != null) return m_uiCamera;
            m_uiCamera = Root?.GetComponentInChildren<Camera>(includeInactive: true);
            if (m_uiCamera != null) (m_uiCamera.clear, m_uiCamera.cullingMask) = (ClearMode.Depth, CameraLayers);
            return m_uiCamera.Live;
        }
    }

    static Transform? Child(ref Transform? known, GameObject? root, string name)
    {
        if (known == null) known = root.Live?.transform.Find(name);
        return known.Live;
    }

    // ---- what every panel's object is like

    internal static Canvas SetUpCanvas(GameObject go)
    {
        go.SetLayerOfTree(Layers.Ui);
        var canvas = go.Require<Canvas>();
        (canvas.renderMode, canvas.worldCamera) = (CanvasMode.Camera, UI_CAMERA);
        return canvas;
    }

    internal static void SetUpScaler(GameObject go)
    {
        var scaler = go.Require<CanvasScaler>();
        (scaler.scaleMode, scaler.referenceResolution, scaler.matchWidthOrHeight) = (ScaleMode.ScaleWithScreenSize, new(1920, 1080), 1);
    }

    public void SetPanelObj(UIPanelInfo info, GameObject? go)
    {
        if (go == null) throw new InvalidOperationException($"Load Panel Error : {info.m_assetKey} not found!");
        go.transform.SetParent(ANCHOR, keepWorld: false);
        SetUpCanvas(go);
        if (go.GetComponent<UIBasePanel>() is null) SetUpScaler(go);
    }

    // ---- panels

    /// The one that lies ready in the scene, else a new one.
    public GameObject LoadPanelGameObject(UIPanelInfo info)
    {
        var go = LevelStartor.Get()?.GetCachedPrefab(info.m_assetKey);
        if (go != null) go.SetActive(true);
        else go = ResLoader.LoadPrefabInstance(info.m_assetKey);
        SetPanelObj(info, go);
        return go!;
    }

    /// The window of a Lua class. Null, with a line in the log, when there is none.
    public LuaTable? LoadLuaPanel(LuaTable panelType)
    {
        try
        {
            var className = panelType.Get<string>("__className")!;
            return Bind(GetLuaUIPanel(new(className + "_prefab", 0, 0), className), className);
        }
        catch (Exception e)
        {
            Log.Exception(e);
            return null;
        }
    }

    public UIBasePanel GetLuaUIPanel(UIPanelInfo info, string className)
    {
        try
        {
            return TakePanel(info, className, LoadPanelGameObject(info));
        }
        catch (Exception e)
        {
            throw new InvalidOperationException(info.m_assetKey + " not found!", e);
        }
    }

    static UIBasePanel TakePanel(UIPanelInfo info, string className, GameObject go)
    {
        go.Name = info.m_assetKey;
        var panel = go.Require<UIBasePanel>();
        (panel.windowName, panel.maskFlag) = (className, info.m_mask);
        return panel;
    }

    static LuaTable? Bind(UIBasePanel panel, string className)
    {
        if (panel.luaTable is null) panel.BindingLua(LuaManager.Need().NewLuaTable(className));
        var table = panel.luaTable;
        if (table?.Get<object>("m_mask") is { } mask) panel.maskFlag = int.Parse(mask.ToString()!, System.Globalization.CultureInfo.InvariantCulture);
        if (panel != null && (panel.showBG || panel.showMask)) panel.maskFlag = 1;
        return table;
    }

    /// `onLoadFinished` is called in every case, with none when there is no window.
    public void LoadLuaPanelAsync(LuaTable panelType, Action<LuaTable?>? onLoadFinished) => Tasks.Watch(LoadPanel(panelType, onLoadFinished));

    async Task LoadPanel(LuaTable panelType, Action<LuaTable?>? onLoadFinished)
    {
        LuaTable? table = null;
        try
        {
            var className = panelType.Get<string>("__className")!;
            var info = new UIPanelInfo(className + "_prefab", 0, 0);
            if (await ResLoader.LoadPrefabInstanceAsync(info.m_assetKey) is { } go)
            {
                SetPanelObj(info, go);
                table = Bind(TakePanel(info, className, go), className);
            }
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
        onLoadFinished?.Invoke(table);
    }

    // ---- widgets: pooled objects inside panels

    public void SetUIWidgetLayer(GameObject go, Canvas? panelCanvas)
    {
        go.SetLayerOfTree(Layers.Ui);
        if (go.GetComponent<UICanvasGroup>() is { } group) group.MoveTo(panelCanvas);           // from the pool, and perhaps from another panel
        else go.AddComponent<UICanvasGroup>().Init(panelCanvas, go);
    }

    static string KeyOf(LuaTable luaTableType, string? assetName) => string.IsNullOrEmpty(assetName) ? luaTableType.Get<string>("__className") + "_prefab" : assetName;

    LuaBehaviour Dress(LuaTable luaTableType, GameObject go, Canvas? panelCanvas)
    {
        var behaviour = LuaManager.AddLuaBehaviour(luaTableType, go);
        SetUIWidgetLayer(go, panelCanvas);
        behaviour.SetPanelCanvas(panelCanvas);
        return behaviour;
    }

    public LuaBehaviour? LoadWidgetInstanceReturnLuaBehaviour(LuaTable luaTableType, string? assetName, Transform? parentTrans, Canvas? panelCanvas) =>
        ObjectPoolManager.Get()?.GetFreeGameObject(KeyOf(luaTableType, assetName), parentTrans) is { } go ? Dress(luaTableType, go, panelCanvas) : null;

    public LuaTable? LoadWidgetInstanceReturnLuaTable(LuaTable luaTableType, string? assetName, Transform? parentTrans, Canvas? panelCanvas) =>
        LoadWidgetInstanceReturnLuaBehaviour(luaTableType, assetName, parentTrans, panelCanvas)?.luaTable;

    public async Task<LuaBehaviour?> LoadWidgetInstanceReturnLuaBehaviourAsync(LuaTable luaTableType, string? assetName, Transform? parentTrans, Canvas? panelCanvas, Action<LuaTable?>? loadFinish = null)
    {
        if (ObjectPoolManager.Get() is not { } pool) return null;
        var go = await pool.GetFreeGameObjectAsync(KeyOf(luaTableType, assetName), parentTrans);
        var behaviour = go != null ? Dress(luaTableType, go, panelCanvas) : null;
        loadFinish?.Invoke(behaviour.Live?.luaTable);
        return behaviour.Live;
    }

    public GameObject? LoadUIGameObject(string assetName, Transform? parentTrans, Canvas? panelCanvas) =>
        Dress(ObjectPoolManager.Get()?.GetFreeGameObject(assetName, parentTrans), panelCanvas);

    GameObject? Dress(GameObject? go, Canvas? panelCanvas)
    {
        if (go != null) SetUIWidgetLayer(go, panelCanvas);
        return go.Live;
    }

    public async Task<GameObject?> LoadUIGameObjectAsync(string assetName, Transform? parentTrans, Canvas? panelCanvas, Action<GameObject?>? loadFinish = null)
    {
        var go = ObjectPoolManager.Get() is { } pool ? Dress(await pool.GetFreeGameObjectAsync(assetName, parentTrans), panelCanvas) : null;
        loadFinish?.Invoke(go);
        return go.Live;
    }

    public async Task<GameObject?> LoadUIGameObjectAsyncWithTaskId(string assetName, Transform? parentTrans, Canvas? panelCanvas, int taskId, Action<GameObject?>? loadFinish = null)
    {
        var go = ObjectPoolManager.Get() is { } pool ? Dress(await pool.GetFreeGameObjectAsyncWithTaskId(assetName, parentTrans, taskId), panelCanvas) : null;
        loadFinish?.Invoke(go);
        return go.Live;
    }

    // For scripts, which wait for the loader and then take the result from it.

    public AsyncLuaUIItemLoader CoLoadWidgetInstanceReturnLuaTable(LuaTable luaTableType, string? assetName, Transform? parentTrans, Canvas? panelCanvas)
    {
        var loader = AsyncLuaUIItemLoader.pool.New();
        loader._Load(luaTableType, assetName, parentTrans, panelCanvas);
        return loader;
    }

    public AsyncLuaUIItemLoader CoLoadWidgetInstanceReturnGameObject(string assetName, Transform? parentTrans, Canvas? panelCanvas)
    {
        var loader = AsyncLuaUIItemLoader.pool.New();
        loader._Load(assetName, parentTrans, panelCanvas);
        return loader;
    }

    public void SetGameObjectFree(GameObject? go) => ObjectPoolManager.Get()?.SetGameObjectFree(go);
}
