using System.Globalization;

namespace Client;

/// The dimmed or blurred backdrop that all windows share. It shows the style that the latest masked window asks for.
[UIPanelInfo("UICommonMaskWindow_prefab", 0, 0)]
public sealed class UICommonMaskWindow : UISingletonPanel<UICommonMaskWindow>
{
    readonly List<UIBasePanel> m_maskPanelList = [];
    readonly List<RootTrans> m_rootTransList = [];
    readonly List<Texture> m_blurRTs = [];
    RootTrans? m_curTrans;
    int m_curMaskFlag = -1;
    RawImage? m_rawImageBlur;
    ImageEffect_BlurBox? m_blurEffect;

    /// The window that the style on display belongs to.
    UIBasePanel? m_curOwner;

    /// One style: a child with clips of its own.
    public sealed class RootTrans
    {
        public int m_maskFlag;
        public Transform m_trans = null!;
        ClipPlayer? m_ani;
        string? m_aniNameShow, m_aniNameHide;
        float m_aniHideLength;
        int m_hideEventId;

        public void Init(Transform t)
        {
            m_trans = t;
            m_maskFlag = int.Parse(t.Name.Replace("root_", ""), CultureInfo.InvariantCulture);
            (m_ani, m_aniNameShow, _, m_aniNameHide, m_aniHideLength) = ShowAndHideClips(t.gameObject);
        }

        public void Show()
        {
            m_trans.gameObject.SetActive(true);
            CancelHide();
            if (m_aniNameShow is not null) m_ani!.Play(m_aniNameShow);
        }

        public void ShowInstant()
        {
            m_trans.gameObject.SetActive(true);
            CancelHide();
            TakeLastPose(m_ani, m_aniNameShow);
        }

        public void Hide(Action? callback)
        {
            if (m_aniNameHide is null)
            {
                m_trans.gameObject.SetActive(false);
                callback?.Invoke();
                return;
            }
            m_ani!.Play(m_aniNameHide);
            CancelHide();
            m_hideEventId = TimerManager.Get()?.AddEvent(() =>
            {
                m_hideEventId = 0;
                m_trans.gameObject.SetActive(false);
                callback?.Invoke();
            }, m_aniHideLength) ?? 0;
        }

        public void HideInstant()
        {
            CancelHide();
            m_trans.gameObject.SetActive(false);
        }

        public void ChangePosZ(int z)
        {
            var p = m_trans.LocalPosition;
            m_trans.LocalPosition = new(p.X, p.Y, z);
        }

        void CancelHide()
        {
            if (m_hideEventId != 0) TimerManager.Get()?.CancelEvent(m_hideEventId);
            m_hideEventId = 0;
        }
    }

    public override void ForwardAwake()
    {
        base.ForwardAwake();
        (layerGroup, popupType) = (ELayerGroup.BlackMask, EPopupType.ForcePopup);
        if (UIManager.Get() is { } manager)
        {
            manager.onPanelShowEvent += OnPanelShow;
            manager.onPanelShowInstantEvent += OnPanelShowInstant;
            manager.onPanelHideEvent += OnPanelHide;
            manager.onPanelHideInstantEvent += OnPanelHideInstant;
        }
        for (var n = 1; TransUtil.GetChild(transform, $"root_{n}") is { } child; n++)
        {
            var style = new RootTrans();
            style.Init(child);
            style.HideInstant();
            m_rootTransList.Add(style);
        }
        m_rawImageBlur = TransUtil.GetComponent<RawImage>(transform, "imgBlur");
        if (GameObject.Find("UICamera") is not { } eye) return;
        m_blurEffect = eye.AddComponent<ImageEffect_BlurBox>(blur => (blur.Enabled, blur.m_rawImage) = (false, m_rawImageBlur));
    }

    public override void ForwardDestroy()
    {
        base.ForwardDestroy();
        if (UIManager.Get() is { } manager)
        {
            manager.onPanelShowEvent -= OnPanelShow;
            manager.onPanelShowInstantEvent -= OnPanelShowInstant;
            manager.onPanelHideEvent -= OnPanelHide;
            manager.onPanelHideInstantEvent -= OnPanelHideInstant;
        }
        DropCaptures();
        Destroy(m_blurEffect);
    }

    // ---- windows come

    public void OnPanelShow(UIBasePanel panel)
    {
        if (!TakeStyle(panel)) return;
        Show();
        m_curTrans?.Show();
        CheckNewBlurEffect();
    }

    public void OnPanelShowInstant(UIBasePanel panel)
    {
        if (!TakeStyle(panel)) return;
        ShowInstant();
        m_curTrans?.ShowInstant();
        CheckNewBlurEffect();
    }

    bool IsConcerned(UIBasePanel panel) => !ReferenceEquals(panel, this) && panel.maskFlag > 0;

    bool TakeStyle(UIBasePanel panel)
    {
        if (!IsConcerned(panel)) return false;
        FilterPanelList(UIManager.Need().GetShowPanelList());
        if (m_maskPanelList.Count == 0) return false;
        layer = panel.layer;
        m_curOwner = m_maskPanelList[^1];
        SyncMaskFlag(m_curOwner.maskFlag);
        return true;
    }

    public void FilterPanelList(List<UIBasePanel> list)
    {
        m_maskPanelList.Clear();
        m_maskPanelList.AddRange(list.FindAll(p => p != null && p.maskFlag > 0));
    }

    public void SyncMaskFlag(int maskFlag)
    {
        if (maskFlag < 1 || maskFlag > m_rootTransList.Count)
        {
            Log.Error($"ZERER_UIMaskPanel SyncMaskFlag Wrong MaskFlag: {maskFlag}");
            return;
        }
        if (maskFlag == m_curMaskFlag) return;
        m_curTrans?.HideInstant();
        m_curTrans = m_rootTransList[maskFlag - 1];
        m_curTrans.ShowInstant();
        m_curMaskFlag = maskFlag;
        // Under a message it would hide the window that it was taken for.
        m_rawImageBlur.Live?.gameObject.SetActive(Blurs);
    }

    // ---- and go

    public void OnPanelHide(UIBasePanel panel)
    {
        if (!IsConcerned(panel) || PassOn(panel)) return;
        if (m_curTrans is null) Hide();
        else m_curTrans.Hide(LeaveUnlessWanted);
    }

    /// A window may have come while the style was fading.
    void LeaveUnlessWanted()
    {
        FilterPanelList(UIManager.Get()?.GetShowPanelList() ?? []);
        if (m_maskPanelList.Count > 0) return;
        Hide();
        DropCaptures();
    }

    public void OnPanelHideInstant(UIBasePanel panel)
    {
        if (!IsConcerned(panel) || PassOn(panel)) return;
        HideInstant();
        m_curTrans?.HideInstant();
        DropCaptures();
    }

    /// To the window that is now the latest; false when none is left.
    bool PassOn(UIBasePanel panel)
    {
        FilterPanelList(UIManager.Need().GetShowPanelList());
        if (ReferenceEquals(m_curOwner, panel)) CheckReturnBlurEffect();         // a window further down has no part in what is seen
        if (m_maskPanelList.Count == 0) return false;
        m_curOwner = m_maskPanelList[^1];
        SyncMaskFlag(m_curOwner.maskFlag);
        UIManager.Need().SortMaskPanel(m_curOwner);
        return true;
    }

    // ---- blurred pictures of what lies below, the latest on display

    bool Blurs => m_curMaskFlag == 3 || m_curMaskFlag == 4 && ZERER_GlobalData.IsLobby();

    public void CheckNewBlurEffect()
    {
        if (Blurs) EnableNewBlurEffect();
    }

    public void CheckReturnBlurEffect()
    {
        if (Blurs) ReturnLastBlurEffect();
    }

    public void EnableNewBlurEffect()
    {
        if (m_rawImageBlur != null)
        {
            if (m_rawImageBlur.Enabled && m_rawImageBlur.texture is { } present) m_blurRTs.Add(present);
            m_rawImageBlur.texture = null;
            m_rawImageBlur.Enabled = false;
        }
        if (m_blurEffect != null) m_blurEffect.Enabled = true;
    }

    public void ReturnLastBlurEffect()
    {
        if (m_blurEffect != null) m_blurEffect.Enabled = false;            // closed before its picture was taken
        if (m_rawImageBlur == null) return;
        Destroy(m_rawImageBlur.texture);
        if (m_blurRTs.Count == 0)
        {
            m_rawImageBlur.texture = null;
            m_rawImageBlur.Enabled = false;
            return;
        }
        m_rawImageBlur.texture = m_blurRTs[^1];
        m_rawImageBlur.Enabled = true;
        m_blurRTs.RemoveAt(m_blurRTs.Count - 1);
    }

    void DropCaptures()
    {
        foreach (var capture in m_blurRTs) Destroy(capture);
        m_blurRTs.Clear();
        if (m_blurEffect != null) m_blurEffect.Enabled = false;
        if (m_rawImageBlur == null) return;
        Destroy(m_rawImageBlur.texture);
        m_rawImageBlur.texture = null;
        m_rawImageBlur.Enabled = false;
    }

    public void ChangeMaskPosZ(int z)
    {
        foreach (var style in m_rootTransList) style.ChangePosZ(z);
    }
}
