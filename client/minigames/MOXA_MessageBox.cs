namespace Client;

/// One question or message at a time. The callback gets 1 for OK and 0 for Cancel.
public class MOXA_MessageBox : Component
{
    public enum TYPE { MSG_BOX_OK_CANCLE = 0, MSG_BOX_OK = 1, MSG_BOX_CANCLE = 2 }

    public delegate void CallBackFunc(int iBtnType);

    /// The one that is open.
    public static MOXA_MessageBox? g_gameTips;

    public UILabel? m_lbTime, m_lbTxt;
    public UIButton? m_btnOk, m_btnCancle;
    [NotAuthored] public int m_iClock, m_iAutoBtn;
    [NotAuthored] public float m_fTime;
    [NotAuthored] public TYPE m_boxType;
    CallBackFunc? m_callBackFunc;

    [ResetStatics]
    static void Forget() => g_gameTips = null;

    /// "!@" in the text begins a new line. Another box that is open goes without an answer.
    public static MOXA_MessageBox? Show(GameObject? parent, string txt, int iClock, TYPE boxType, CallBackFunc? callBackFunc, int iAutoBtn)
    {
        CloseTips();
        if (ResLoader.LoadPrefabInstance("MOXA_MessageBox_prefab", parent.Live?.transform, false) is not { } go) return null;
        go.SetActive(true);
        var box = go.Require<MOXA_MessageBox>();
        g_gameTips = box;
        box.SetInfo(txt.Replace("!@", "\n"), iClock, boxType, callBackFunc);
        box.m_iAutoBtn = iAutoBtn;
        return box;
    }

    public static void CloseTips()
    {
        if (g_gameTips != null) g_gameTips.Close();
    }

    /// Its object lives until the end of the frame, and by then another box may be open.
    void Close()
    {
        m_iClock = 0;
        if (ReferenceEquals(g_gameTips, this)) g_gameTips = null;
        gameObject.SetActive(false);
        ResLoader.Destroy(gameObject);
    }

    public override void OnDestroy()
    {
        if (ReferenceEquals(g_gameTips, this)) g_gameTips = null;
    }

    public void SetInfo(string txt, int iClock, TYPE boxType, CallBackFunc? callBackFunc)
    {
        (m_boxType, m_iClock, m_callBackFunc, m_fTime) = (boxType, iClock, callBackFunc, 0);
        if (m_lbTxt != null) m_lbTxt.text = txt;
        if (m_lbTime != null) m_lbTime.gameObject.SetActive(iClock > 0);
        ShowClock();
        if (boxType == TYPE.MSG_BOX_CANCLE) Leave(m_btnCancle, m_btnOk);
        if (boxType == TYPE.MSG_BOX_OK) Leave(m_btnOk, m_btnCancle);
    }

    /// The one that is left stands in the middle.
    static void Leave(UIButton? button, UIButton? other)
    {
        if (button == null || other == null) return;
        other.gameObject.SetActive(false);
        button.transform.LocalPosition = button.transform.LocalPosition with { X = 0 };
    }

    void ShowClock()
    {
        if (m_lbTime != null) m_lbTime.text = m_iClock.ToString();
    }

    public void OnBtnOk() => Answer(1);
    public void OnBtnCancle() => Answer(0);

    /// As the escape key does. False when none is open.
    public static bool Refuse()
    {
        if (g_gameTips == null) return false;
        g_gameTips.Answer(g_gameTips.m_boxType == TYPE.MSG_BOX_OK ? 1 : 0);
        return true;
    }

    void Answer(int button)
    {
        MOXA_Sound.PlayEffect(MOXA_Sound.SOUND_ID.EFT_BTN);
        Close();
        m_callBackFunc?.Invoke(button);
    }

    public override void OnFrame()
    {
        if (m_iClock <= 0) return;
        m_fTime += Time.Delta;
        if (m_fTime < 1) return;
        m_fTime -= 1;
        m_iClock--;
        ShowClock();
        if (m_iClock > 0) return;
        if (m_iAutoBtn != 0 || m_boxType == TYPE.MSG_BOX_OK) OnBtnOk();
        else OnBtnCancle();
    }
}
