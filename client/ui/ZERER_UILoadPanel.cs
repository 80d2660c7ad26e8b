namespace Client;

/// Covers the way into a room, or back to it.
[UIPanelInfo("ZERER_UILoadPanel_prefab", 30000, 0)]
public sealed class ZERER_UILoadPanel : UISingletonPanel<ZERER_UILoadPanel>
{
    const float TipSeconds = 5;

    public RawImage? imgBg;
    public RectTransform? imgRoomBgParent;
    public Text? txtLoadTip, txtLoadPercent, txtVersion, txtGameTip;
    public Slider? sliderProgress;
    [NotAuthored] public int m_iEventID;

    GameObject? roomBack;
    int shownRoom;

    public override void ForwardStart()
    {
        base.ForwardStart();
        if (txtVersion != null) txtVersion.text = "v" + Util.GetVersion();
    }

    public override void Show() => Show(null);

    public void Show(List<string>? gameTipList)
    {
        base.Show();
        OnLoadPercent("", 1);
        CancelTips();
        SetGameTip("");
        if (gameTipList is { Count: > 0 })
            m_iEventID = TimerManager.Get()?.AddEvent(() => SetGameTip(gameTipList[MathUtil.RandInt(0, gameTipList.Count)]), 0, TipSeconds, -1, false) ?? 0;
        ShowRoom();
    }

    void SetGameTip(string tip)
    {
        if (txtGameTip == null) return;
        txtGameTip.text = tip;
        txtGameTip.transform.Parent.Live?.gameObject.SetActive(tip != "");
    }

    void ShowRoom()
    {
        int room = LorqRpgConnect.ROOM_TYPE;
        if (roomBack != null && shownRoom == room) return;
        Destroy(roomBack);
        shownRoom = room;
        roomBack = ResLoader.TryLoadPrefabInstance($"rectRoomEnterBg_AB_{room}_prefab", imgRoomBgParent, false)
            ?? ResLoader.TryLoadPrefabInstance($"rectRoomEnterBg_{room}_prefab", imgRoomBgParent, false);
    }

    public override void Hide()
    {
        base.Hide();
        CancelTips();
    }

    void CancelTips()
    {
        if (m_iEventID != 0) TimerManager.Get()?.CancelEvent(m_iEventID);
        m_iEventID = 0;
    }

    public void OnLoadPercent(string tip, float percent)
    {
        if (txtLoadTip != null) txtLoadTip.text = tip;
        if (txtLoadPercent != null) txtLoadPercent.text = (int)(percent * 100) + "%";
        if (sliderProgress != null) sliderProgress.value = percent;
    }

    public void ShowError(string error)
    {
        if (txtLoadTip != null) txtLoadTip.text = error;
    }
}
