using System.Collections;

namespace Client;

/// Groups order whole families of windows. The passes over them follow their own order, not these numbers.
public enum ELayerGroup { Persistent = -30, BlackMask = -20, UIFish = -10, Normal = 0, Top = 10 }

public enum ELayer { Scene = -1, Lowest, NormalLow, Normal, NormalHigh, Top, Topmost, Black, Count }

/// How the scripts' window queue treats a request to show the panel.
public enum EPopupType { None = -1, Normal, Exclusive, ForcePopup, UIFish }

public enum PanelStatus { ENTERING_SCREEN, ALREADY_ENTER_SCREEN, LEAVEING_SCREEN, ALREADY_LEAVE_SCREEN }

/// A window: one canvas under the interface's camera, driven by a Lua class in most cases. It shows and hides with the
/// first two clips of its player, and tells the manager, which decides what lies over what.
public class UIBasePanel : LuaBehaviour
{
    public ELayerGroup layerGroup = ELayerGroup.Normal;
    public ELayer layer = ELayer.Normal;
    public EPopupType popupType = EPopupType.Normal;

    /// Wants the dimmed backdrop.
    public bool showMask;
    /// Wants the common window background, which counts as a backdrop too.
    public bool showBG;
    public bool escClose = true;
    public bool autoScale = true;

    /// Windows that must be gone before this one is shown.
    public List<string> excludeWindowNameList = [];
    [NotAuthored] public HashSet<string> excludeWindowNameSet = [];

    [NotAuthored] public PanelStatus m_status;
    [NotAuthored] public string windowName = "";
    public LevelStartor.ERenderSlot openRenderSlot;
    public bool closeHeroRenderSlot;

    /// While it is open the player's hunter takes no orders. Scripts may change their mind meanwhile.
    [Authored]
    public bool stopActorControl
    {
        get => stopsControl;
        set
        {
            stopsControl = value;
            if (IsActiveAndEnabled) BlockControl(value);
        }
    }

    bool stopsControl;

    /// Real time of the last moment on screen.
    [NotAuthored] public float disableTime;

    public static bool windowQueueClosed;
    public static LuaTable? parentWindowForOnce;

    ClipPlayer? m_ani;
    string? m_aniNameShow, m_aniNameHide;
    float m_aniShowLength, m_aniHideLength;
    int m_hideEventId;
    CanvasGroup? m_canvasGroup;
    Canvas? m_canvas;
    readonly List<UICanvasGroup> mChildGroupList = [];
    bool mUpdateChildCanvasGroups;
    GameObject? mBG;
    ELayer mDefaultLayer = ELayer.Normal;
    bool mWindowConfigLoaded;
    ZERER_WindowConfigItem? mWindowConfig;
    readonly List<LuaBehaviour> mGuideAnchorList = [];

    public int sortOrder { get; set; }

    /// The backdrop's style; 0 is none.
    public int maskFlag { get; set; }

    public Canvas? canvas => m_canvas.Live;

    public ZERER_WindowConfigItem? windowConfig
    {
        get
        {
            if (mWindowConfigLoaded) return mWindowConfig;
            mWindowConfigLoaded = true;
            return mWindowConfig = ZERER_Config.Get()?.windowConfig.FindWindowConfig(windowName);
        }
    }

    [ResetStatics]
    static void Reset() => (windowQueueClosed, parentWindowForOnce) = (false, null);

    // ---- creation: every panel starts hidden and known to the manager

    public override void ForwardAwake() => SetupPanel();

    void SetupPanel()
    {
        base.ForwardAwake();
        mDefaultLayer = popupType == EPopupType.UIFish ? ELayer.Lowest : layer;
        if (GetComponent<Raycaster>() is null) gameObject.AddComponent<GraphicRaycaster>();        // a panel wants to be clicked
        if (AppSetting.clientSetting is { device: EPlatform.pc }) GraphicRaycasterNew.ReplaceIn(gameObject);
        excludeWindowNameSet.UnionWith(excludeWindowNameList);
        InitPanel();
        UIManager.Get()?.OnPanelAwake(this);
        m_canvasGroup = GetComponentInChildren<CanvasGroup>(includeInactive: true);
        (m_ani, m_aniNameShow, m_aniShowLength, m_aniNameHide, m_aniHideLength) = ShowAndHideClips(gameObject);
        disableTime = (float)Time.Real;                     // nobody has seen it yet, but it is not old either
        m_status = PanelStatus.ALREADY_ENTER_SCREEN;
        HideInstant();
    }

    /// The first clip shows, the second hides; nothing plays by itself.
    internal static (ClipPlayer? Player, string? Show, float ShowLength, string? Hide, float HideLength) ShowAndHideClips(GameObject go)
    {
        if (go.GetComponent<ClipPlayer>() is not { } player) return default;
        player.playAutomatically = false;
        var clips = player.States;
        return (player, clips.Count > 0 ? clips[0].name : null, clips.Count > 0 ? clips[0].length : 0, clips.Count > 1 ? clips[1].name : null, clips.Count > 1 ? clips[1].length : 0);
    }

    /// As the clip leaves it, without playing it: the last one played may have faded all away.
    internal static void TakeLastPose(ClipPlayer? player, string? clip)
    {
        if (player == null || clip is null || player[clip] is not { } state) return;
        player.Stop();
        (state.enabled, state.weight, state.time) = (true, 1, state.length);
        player.Sample();
        player.Stop();
    }

    void InitPanel()
    {
        m_canvas = UIManager.SetUpCanvas(gameObject);
        windowName = GetType().Name;
        if (autoScale) UIManager.SetUpScaler(gameObject);
        gameObject.AddComponent<UICanvasGroup>().Init(m_canvas, gameObject);
    }

    // ---- show and hide

    public bool IsVisible() => gameObject.ActiveSelf;

    /// A request: the scripts' queue may decide when it comes true.
    public virtual void Show()
    {
        if (AppSetting.enableWindowQueue)
        {
            if (gameObject.ActiveSelf) return;
            if (luaTable is { } table && popupType is not (EPopupType.None or EPopupType.ForcePopup) && !windowQueueClosed)
            {
                var parent = parentWindowForOnce;
                parentWindowForOnce = null;
                LuaGlobalFunc.EnterWindowShowQueue(table, parent);
                return;
            }
        }
        ___Show();
    }

    public void ___Show()
    {
        if (m_status is PanelStatus.ENTERING_SCREEN or PanelStatus.ALREADY_ENTER_SCREEN) return;
        if (UIManager.Get()?.OnShowCheckExcludePanel(this, false) == true) return;
        gameObject.SetActive(true);
        m_status = Play(m_aniNameShow, m_aniShowLength) ? PanelStatus.ENTERING_SCREEN : PanelStatus.ALREADY_ENTER_SCREEN;
        UIManager.Get()?.OnPanelShow(this);
        if (luaTable is not null) CallFunc("___ShowFinished");
    }

    public virtual void ShowInstant()
    {
        if (m_status == PanelStatus.ALREADY_ENTER_SCREEN || UIManager.Get()?.OnShowCheckExcludePanel(this, true) == true) return;
        gameObject.SetActive(true);
        TakeLastPose(m_ani, m_aniNameShow);
        m_status = PanelStatus.ALREADY_ENTER_SCREEN;
        UIManager.Get()?.OnPanelShowInstant(this);
    }

    public virtual void Hide()
    {
        if (m_status is PanelStatus.LEAVEING_SCREEN or PanelStatus.ALREADY_LEAVE_SCREEN) return;
        if (!Play(m_aniNameHide, m_aniHideLength))
        {
            HideInstant();
            return;
        }
        m_status = PanelStatus.LEAVEING_SCREEN;
        UIManager.Get()?.OnPanelHide(this);
    }

    public virtual void HideInstant()
    {
        if (m_status == PanelStatus.ALREADY_LEAVE_SCREEN) return;
        CancelTimer();
        gameObject.SetActive(false);
        m_status = PanelStatus.ALREADY_LEAVE_SCREEN;
        UIManager.Get()?.OnPanelHideInstant(this);
    }

    bool Play(string? clip, float length)
    {
        if (m_ani == null || clip is null) return false;
        CancelTimer();                          // that of a clip which is cut short here
        m_ani.Stop();
        m_ani.Play(clip);
        m_hideEventId = TimerManager.Get()?.AddEvent(OnAniPlayComplete, length) ?? 0;
        return true;
    }

    void CancelTimer()
    {
        if (m_hideEventId != 0) TimerManager.Get()?.CancelEvent(m_hideEventId);
        m_hideEventId = 0;
    }

    /// Goes by the status that it finds: the panel may stand already, shown at once meanwhile.
    void OnAniPlayComplete()
    {
        m_hideEventId = 0;
        if (m_status == PanelStatus.ENTERING_SCREEN) m_status = PanelStatus.ALREADY_ENTER_SCREEN;
        if (m_status != PanelStatus.LEAVEING_SCREEN) return;
        m_status = PanelStatus.ALREADY_LEAVE_SCREEN;
        gameObject.SetActive(false);
    }

    public override void ForwardEnable() => OnPanelEnabled();
    public override void ForwardDisable() => OnPanelDisabled();

    void OnPanelEnabled()
    {
        base.ForwardEnable();
        if (openRenderSlot != LevelStartor.ERenderSlot.Null) LevelStartor.Get()?.SetRenderSlotVisible(openRenderSlot, this, true);
        if (stopActorControl) BlockControl(true);
    }

    void OnPanelDisabled()
    {
        base.ForwardDisable();
        if (openRenderSlot != LevelStartor.ERenderSlot.Null) LevelStartor.Get()?.SetRenderSlotVisible(openRenderSlot, this, false);
        BlockControl(false);                    // whatever a script has made of the field meanwhile
        layer = mDefaultLayer;
        disableTime = (float)Time.Real;
    }

    sealed class BlockingPanels : HashSet<UIBasePanel>;

    /// The battle listens again when the last blocking panel has gone.
    void BlockControl(bool block)
    {
        var blocking = World.Current.Part<BlockingPanels>();
        if (block) blocking.Add(this);
        else blocking.Remove(this);
        ZERER_GlobalData.isStopControl = blocking.Count > 0;
    }

    // ---- order

    public virtual void SetDepth(ref int depth)
    {
        SetCanvasOrder(depth);
        depth += UpdateChildGroups() + AppSetting.canvasDepthDelta;
    }

    void SetCanvasOrder(int order)
    {
        if (m_canvas != null) m_canvas.sortingOrder = order;
    }

    int UpdateChildGroups()
    {
        var largest = 0;
        foreach (var group in mChildGroupList)
        {
            group.UpdateDepth();
            largest = Math.Max(largest, group.maxLocalLayer);
        }
        return largest;
    }

    public override void OnLateFrame() => FlushChildCanvasGroups();

    void FlushChildCanvasGroups()
    {
        if (!mUpdateChildCanvasGroups) return;
        mUpdateChildCanvasGroups = false;
        UpdateChildGroups();
    }

    public void AddCanvasGroup(UICanvasGroup group)
    {
        if (!mChildGroupList.Contains(group)) mChildGroupList.Add(group);
        mUpdateChildCanvasGroups = true;
    }

    public void RemoveCanvasGroup(UICanvasGroup group)
    {
        mChildGroupList.Remove(group);
        mUpdateChildCanvasGroups = true;
    }

    public void SetSortOrder(int order)
    {
        if (m_canvas == null) m_canvas = GetComponent<Canvas>();
        if (m_canvas == null) return;
        m_canvas.sortingOrder = order;
        sortOrder = order;
    }

    /// Until the panel is next hidden.
    public void ChangeLayerOnce(ELayer layer)
    {
        if (!IsVisible()) return;
        this.layer = layer;
        UIManager.Get()?.SortDepth();
    }

    // ---- looks

    public void SetAlpha(float alpha)
    {
        if (m_canvasGroup != null) m_canvasGroup.alpha = alpha;
    }

    public void SetInteractEnable(bool enable)
    {
        if (m_canvasGroup != null) m_canvasGroup.interactable = enable;
    }

    public void SetRaycastsEnable(bool enable)
    {
        if (m_canvasGroup != null) m_canvasGroup.blocksRaycasts = enable;
    }

    public void LoadBG()
    {
        if (!showBG) return;
        mBG = ResLoader.LoadPrefabInstance("UIWindowBG_prefab", transform, false);
        if (mBG != null) mBG.transform.SetAsFirstSibling();
    }

    // ---- pointers: while it comes or goes a panel is deaf

    bool Listens => m_status == PanelStatus.ALREADY_ENTER_SCREEN;

    public override void OnEventClick(GameObject go) { if (Listens) base.OnEventClick(go); }
    public override void OnEventHover(GameObject go, bool isHover, PointerData data) { if (Listens) base.OnEventHover(go, isHover, data); }
    public override void OnEventPress(GameObject go, bool isPress, PointerData data) { if (Listens) base.OnEventPress(go, isPress, data); }
    public override void OnEventBeginDrag(GameObject go, PointerData data) { if (Listens) base.OnEventBeginDrag(go, data); }
    public override void OnEventEndDrag(GameObject go, PointerData data) { if (Listens) base.OnEventEndDrag(go, data); }
    public override void OnEventDrag(GameObject go, PointerData data) { if (Listens) base.OnEventDrag(go, data); }

    // ---- anchors that tutorials point at

    public void PushAnchor(LuaBehaviour anchor) => mGuideAnchorList.Add(anchor);
    public void PopAnchor(LuaBehaviour anchor) => mGuideAnchorList.Remove(anchor);

    public LuaBehaviour? FindGuideAnchor(int type, int index)
    {
        foreach (var anchor in mGuideAnchorList)
            if (anchor != null && anchor.luaTable is { } t && Fits(t, type, index)) return anchor;
        return null;
    }

    static bool Fits(LuaTable t, int type, int index) =>
        UtilityLuaGuide.GetIntFromLuaFunc(t, "GetAnchorType") == type & !UtilityLuaGuide.GetBoolFromLuaFunc(t, "IsFinished")
        & UtilityLuaGuide.GetIntFromLuaFunc(t, "GetAnchorIndex") == index & UtilityLuaGuide.GetBoolFromLuaFunc(t, "IsAnchorReady")
        & UtilityLuaGuide.GetBoolFromLuaFunc(t, "IsRectVisible");

    // ---- nodes that gather graphics of one kind, so that they are drawn together

    Transform? mParticleNode, mImageNode;
    readonly Dictionary<Font, Transform> mTextNode = [];
    readonly Dictionary<Texture, Transform> mTexToGameNodeDic = [];

    public Transform GetParticleLayerNode() => mParticleNode != null ? mParticleNode : mParticleNode = MakeNode("ParticleLayer");
    public Transform GetImageLayerNode() => mImageNode != null ? mImageNode : mImageNode = MakeNode("ImageLayer");
    public Transform GetTextLayerNode(Text text) => Node(mTextNode, text.font, "TextLayer");
    public Transform GetTexNode(Texture texture) => Node(mTexToGameNodeDic, texture, "TexLayer");

    Transform Node<T>(Dictionary<T, Transform> nodes, T key, string name) where T : notnull =>
        nodes.TryGetValue(key, out var node) && node != null ? node : nodes[key] = MakeNode(name);

    Transform MakeNode(string name)
    {
        var node = new GameObject(name, transform, new RectTransform()) { Layer = gameObject.Layer }.transform;
        node.LocalPosition = Vector3.Zero;
        return node;
    }

    /// In battle only, where panels stay for long.
    public IEnumerator CoAutoSortWidget()
    {
        if (LevelStartor.Get() is not { domain: LevelStartor.EDomain.Battle }) yield break;
        yield return new WaitSeconds(5);

        foreach (var sameTexture in GetComponentsInChildren<Image>().Where(i => i.mainTexture is not null).GroupBy(i => i.mainTexture!))
            foreach (var image in sameTexture) image.transform.SetParent(GetTexNode(sameTexture.Key));
        foreach (var effects in GetComponentsInChildren<SortingGroup>())
        {
            effects.transform.SetParent(GetParticleLayerNode());
            effects.sortingOrder = 4005;
        }
        foreach (var text in GetComponentsInChildren<Text>())
        {
            text.transform.SetParent(GetTextLayerNode(text));
            Destroy(text.GetComponent("Text2DOutline"));
        }
    }
}
