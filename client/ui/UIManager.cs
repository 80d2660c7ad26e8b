namespace Client;

/// The scene's windows: which there are, which are shown, what lies over what, and who must wait for whom.
[Place(Places.PanelOrder)]
public sealed partial class UIManager : SingletonObject<UIManager>
{
    public const string EVENT_PANEL_SHOW = "uimanager.event_panel_show", EVENT_PANEL_SHOW_INSTANT = "uimanager.event_panel_show_instant",
        EVENT_PANEL_HIDE = "uimanager.event_panel_hide", EVENT_PANEL_HIDE_INSTANT = "uimanager.event_panel_hide_instant";

    const string MaskWindow = "UICommonMaskWindow";

    /// Below the order of the panel that the backdrop belongs to, and its order while there is none.
    const int MaskBelow = 50, MaskAlone = -400;

    const float IdleSeconds = 5, IdleCheck = 10;

    static readonly ELayerGroup[] groups = [ELayerGroup.Persistent, ELayerGroup.UIFish, ELayerGroup.Normal, ELayerGroup.Top];

    /// A panel that asked to be shown while a window was there that it doesn't go with.
    sealed class ExcludeWindowWaitingItem(UIBasePanel panel, bool showInstant)
    {
        public readonly UIBasePanel panel = panel;
        public readonly bool showInstant = showInstant;
    }

    readonly List<UIBasePanel> m_panelList = [], m_showPanelList = [];
    readonly List<ExcludeWindowWaitingItem> m_excludeWindowWaitList = [];
    readonly ClassObjectPool<List<UIBasePanel>> panelListPool = new();
    bool mSortDepth;

    public Action<UIBasePanel>? onPanelShowEvent, onPanelShowInstantEvent, onPanelHideEvent, onPanelHideInstantEvent;

    /// Filled by the scripts of the tutorials.
    [NotAuthored] public List<LuaBehaviour> guideStarterList = [];
    [NotAuthored] public HashSet<string> guideExcludeWindowList = [];

    /// Who has something to say to the player can do so from now on.
    public override void RegisterInstance()
    {
        base.RegisterInstance();
        HttpUtil.ShowWait = UICommonHttpMsgWaitWindow.Switch;
        HttpDispatcher.ShowFailure = UICommonMsgWindow.ShowFailure;
        AssetListDwnloader.ShowNetworkMessage = ZERER_UICommonMsgWindow.SwitchNetworkLost;
    }

    // ---- who is there

    public void OnPanelAwake(UIBasePanel panel) => m_panelList.Add(panel);

    /// Shown or not.
    public UIBasePanel? FindWindow(string name) => m_panelList.Find(p => p != null && p.windowName == name);

    public bool isPanelShow(UIBasePanel panel) => m_showPanelList.Contains(panel);
    public List<UIBasePanel> GetShowPanelList() => m_showPanelList;

    public void SetAllPanelInvisible() => SetAlphaOfAll(0);
    public void SetAllPanelVisible() => SetAlphaOfAll(1);

    void SetAlphaOfAll(float alpha)
    {
        foreach (var panel in m_panelList)
            if (panel != null) panel.SetAlpha(alpha);
    }

    public void Clean()
    {
        (m_uirootGo, m_uiCamera, m_anchor) = (null, null, null);
        m_panelList.Clear();
        m_showPanelList.Clear();
        m_excludeWindowWaitList.Clear();
    }

    // ---- panels come and go

    public void OnPanelShow(UIBasePanel panel)
    {
        Enlist(panel);
        onPanelShowEvent?.Invoke(panel);
    }

    public void OnPanelShowInstant(UIBasePanel panel)
    {
        Enlist(panel);
        onPanelShowInstantEvent?.Invoke(panel);
    }

    void Enlist(UIBasePanel panel)
    {
        m_showPanelList.Remove(panel);
        if (panel.gameObject.Name == MaskWindow) m_showPanelList.Insert(Math.Max(m_showPanelList.Count - 1, 0), panel);
        else
        {
            m_showPanelList.Add(panel);
            SortMaskPanel(panel);
        }
        mSortDepth = true;
    }

    public void OnPanelHide(UIBasePanel panel)
    {
        m_showPanelList.Remove(panel);
        onPanelHideEvent?.Invoke(panel);
        mSortDepth = true;
        ReleaseWaiting();
    }

    public void OnPanelHideInstant(UIBasePanel panel)
    {
        m_showPanelList.Remove(panel);
        onPanelHideInstantEvent?.Invoke(panel);
        mSortDepth = true;
        ReleaseWaiting();
    }

    public void AddHideEvent(Action<UIBasePanel> handler) => onPanelHideEvent += handler;
    public void RemoveHideEvent(Action<UIBasePanel> handler) => onPanelHideEvent -= handler;
    public void AddHideInstantEvent(Action<UIBasePanel> handler) => onPanelHideInstantEvent += handler;
    public void RemoveHideInstantEvent(Action<UIBasePanel> handler) => onPanelHideInstantEvent -= handler;

    // ---- the backdrop goes directly below the masked panel of the highest layer, the latest of several

    public void SortMaskPanel(UIBasePanel panel)
    {
        var mask = m_showPanelList.Find(p => p != null && p.gameObject.Name == MaskWindow);
        if (panel.maskFlag <= 0 || mask == null) return;
        m_showPanelList.Remove(mask);
        var place = -1;
        var layer = ELayer.Lowest;
        for (var i = 0; i < m_showPanelList.Count; i++)
        {
            var p = m_showPanelList[i];
            if (p == null || p.maskFlag == 0 || p.layer is < ELayer.Lowest or >= ELayer.Count || p.layer < layer) continue;
            (place, layer) = (i, p.layer);
        }
        if (place < 0)
        {
            mask.Hide();
            return;
        }
        m_showPanelList.Insert(place, mask);
        mask.layer = layer;
    }

    // ---- windows that don't go together

    /// True when the panel has to wait.
    public bool OnShowCheckExcludePanel(UIBasePanel panel, bool showInstant)
    {
        if (!IsExcluded(panel)) return false;
        m_excludeWindowWaitList.Add(new(panel, showInstant));
        return true;
    }

    bool IsExcluded(UIBasePanel panel) =>
        panel.excludeWindowNameSet.Count > 0 && m_showPanelList.Exists(shown => shown != null && panel.excludeWindowNameSet.Contains(shown.windowName));

    void ReleaseWaiting()
    {
        foreach (var item in m_excludeWindowWaitList.ToArray())
        {
            var table = item.panel.Live?.luaTable;
            if (item.panel != null && (table is null || IsExcluded(item.panel))) continue;
            // Out of the list first: the window that comes may hide another one, which leads here again.
            if (m_excludeWindowWaitList.Remove(item)) table?.Get<Action<LuaTable>>(item.showInstant ? "ShowInstant" : "Show")?.Invoke(table);
        }
    }

    // ---- depth: once a frame, after a change

    public void SortDepth() => mSortDepth = true;

    public override void OnLateFrame() => FlushSortDepth();

    void FlushSortDepth()
    {
        if (!mSortDepth) return;
        mSortDepth = false;
        ___SortDepth();
    }

    public void ___SortDepth()
    {
        int depth = 0, maskDepth = 0;
        foreach (var group in groups)
            for (var layer = ELayer.Lowest; layer < ELayer.Count; layer++) SortDepth((int)group, (int)layer, ref depth, ref maskDepth);
        depth = maskDepth < 1 ? MaskAlone : maskDepth - MaskBelow;
        for (var layer = ELayer.Lowest; layer < ELayer.Count; layer++) SortDepth((int)ELayerGroup.BlackMask, (int)layer, ref depth, ref maskDepth);
    }

    public void SortDepth(int group, int layer, ref int depth, ref int maskDepth)
    {
        foreach (var panel in m_showPanelList)
        {
            if (panel == null || (int)panel.layer != layer || (int)panel.layerGroup != group || !panel.gameObject.ActiveSelf) continue;
            if (group != (int)ELayerGroup.BlackMask && (panel.showMask || panel.maskFlag > 0 || panel.showBG)) maskDepth = depth;
            panel.SetDepth(ref depth);
        }
    }

    // ---- panels that nobody has seen for a while

    public override void OnFirstFrame()
    {
        if (AppSetting.enableWindowRelease) StartRoutine(CoRelease());
    }

    System.Collections.IEnumerator CoRelease()
    {
        while (true)
        {
            yield return new WaitSeconds(IdleCheck);
            UpdateGC();
        }
    }

    /// What waits for its turn is not idle, nor is the backdrop, which listens for windows while it is hidden.
    public void UpdateGC()
    {
        var idle = panelListPool.New();
        idle.AddRange(m_panelList.FindAll(p => p != null && p is not UICommonMaskWindow && !p.gameObject.ActiveSelf
            && Time.Real - p.disableTime > IdleSeconds && !m_excludeWindowWaitList.Exists(w => ReferenceEquals(w.panel, p))));
        foreach (var panel in idle)
            if (panel != null) Release(panel);
        idle.Clear();
        panelListPool.Release(idle);
    }

    /// A shown panel leaves first, so that its backdrop goes with it.
    public void DestroyPanel(string name)
    {
        if (FindWindow(name) is not { } panel) return;
        panel.HideInstant();
        Release(panel);
    }

    void Release(UIBasePanel panel)
    {
        m_panelList.Remove(panel);
        if (panel.luaTable is { } table) LuaGlobalFunc.RemoveWindow(table);
        var name = panel.gameObject.Name;
        ResLoader.DestroyObject(panel.gameObject);
        Log.Info("[release][releaseasset]" + name);
    }

    // ---- questions of the back key and the tutorials

    public UIBasePanel? GetStackTopWindow() => m_showPanelList.FindLast(p => p != null && p.escClose);

    public LuaBehaviour? FindGuideAnchor(int type, int index)
    {
        if (GetStackTopWindow() is { } top) return top.FindGuideAnchor(type, index);
        foreach (var panel in m_showPanelList)
            if (panel != null && panel.gameObject.ActiveSelf && panel.FindGuideAnchor(type, index) is { } found) return found;
        return null;
    }

    /// The one that is due first.
    public LuaBehaviour? FindTopGuideStarter()
    {
        LuaBehaviour? top = null;
        var least = 0;
        foreach (var starter in guideStarterList)
        {
            if (starter == null || starter.luaTable is not { } table || !MayStart(table)) continue;
            var type = UtilityLuaGuide.GetIntFromLuaFunc(table, "GetAnchorType");
            if (top == null || type < least) (top, least) = (starter, type);
        }
        return top.Live;
    }

    static bool MayStart(LuaTable table)
    {
        if (UtilityLuaGuide.GetBoolFromLuaFunc(table, "IsCompleted") || !UtilityLuaGuide.GetBoolFromLuaFunc(table, "IsReady")) return false;
        if (World.Current.Scene.Name == "bg_fb_guide" && !UtilityLuaGuide.GetBoolFromLuaFunc(table, "CanOpenInTeamUpBattle")) return false;
        return !InPowerRoom || UtilityLuaGuide.GetBoolFromLuaFunc(table, "CanOpenInPowerRoom");
    }

    static bool InPowerRoom => GDUtil.globalParams is ZERER_GameGlobalParam battle && battle.IsPowerRoom();

    public bool IsAnyWindowAboveGuide(UIBasePanel window)
    {
        if (guideExcludeWindowList.Count == 0)
            guideExcludeWindowList.UnionWith(["UICommonGuideWindow", "UIBattleWindow", "UIBattleSkillWindow", "UIBattleFunctionWindow", "UIBattleBossWindow"]);
        return IsAnyWindowAbove(window, guideExcludeWindowList);
    }

    public bool IsAnyWindowAbove(UIBasePanel window, HashSet<string>? names) =>
        m_showPanelList.Exists(p => p != null && !ReferenceEquals(p, window) && p.gameObject.ActiveSelf && p.canvas?.sortingOrder > window.canvas?.sortingOrder && names?.Contains(p.windowName) != true);

    public UIBasePanel? HasNomalLayerAboveWindow() => m_showPanelList.Find(p => p != null && p.windowName != "UICommonGMCommandWindow" && p.layer >= ELayer.Normal);

    public bool HasAboveLayerWindow(int layer, int layerGroup) =>
        m_showPanelList.Exists(p => p != null && (p.popupType == EPopupType.UIFish || p.escClose)
            && p.className is not ("UICommonGMCommandWindow" or "UILobbyAnnouncementWindow" or "UICommonGuideWindow")
            && ((int)p.layerGroup > layerGroup || (int)p.layerGroup == layerGroup && (int)p.layer > layer));
}
