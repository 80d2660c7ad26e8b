/*
 * Keeps the chosen bet in `m_iMoney` and offers the others as a column of buttons. `ResetConf`
 * fetches the default bet and the choices from the player node and builds one button for each, so
 * it has to run before there is anything to choose. Buttons and amounts lie in two parallel lists,
 * and a clicked button's index finds its bet. Opening and closing both go through `Open`, which
 * keeps buttons, backdrop and `bOpen` in step.
 */
using System.Globalization;

namespace Client;

/// The bet, and the list above it from which another is chosen.
public sealed class MOXA_BetMoneyList : Component
{
    const int LineHeight = 40;

    public UIButton btn_open = null!, btn_close = null!;
    public UILabel lb_money_num = null!;
    /// Over the rest of the screen while the list is open.
    public UIButton btn_back = null!;
    [NotAuthored] public bool bOpen;
    [NotAuthored] public List<int> m_listMoneyNum = [];
    [NotAuthored] public List<GameObject> m_listBtnChoseIterm = [];
    public GameObject objChoseIterm = null!;
    [NotAuthored] public int m_iMoney;

    public override void OnCreate() => objChoseIterm.SetActive(false);

    /// The choices as the server has them, and the one that suits the player's money.
    public void ResetConf()
    {
        var node = MOXA_GamePlayerNode.GetInstance()!;
        SetBetPoint(node.GetCurDefultPoint());
        // The first zero ends the choices: 10, 50, 100, 0, 0 gives three, and nothing behind a
        // zero is offered.
        m_listMoneyNum = [.. node.m_betPointConf.iBetPoint.TakeWhile(bet => bet != 0)];
        foreach (var item in m_listBtnChoseIterm) Destroy(item);
        m_listBtnChoseIterm.Clear();
        for (int i = 0; i < m_listMoneyNum.Count; i++) m_listBtnChoseIterm.Add(NewItem(i));
        CloseList();
    }

    GameObject NewItem(int i)
    {
        var item = Instantiate(objChoseIterm, transform);
        // The first button lies where the template does and each further one 40 higher, so index 3
        // is raised by 120.
        item.transform.LocalPosition = objChoseIterm.transform.LocalPosition + new Vector3(0, LineHeight * i, 0);
        if (item.transform.Find("lb_money_num")?.GetComponent<UILabel>() is { } label) label.text = Text(m_listMoneyNum[i]);
        item.GetComponent<UIButton>()!.onClick.AddListener(() => OnBtnChoseIterm(item));
        return item;
    }

    /// <summary>
    /// Only the label is multiplied by `CLIENT_BET`; `m_iMoney` and the list keep the unscaled bet.
    /// </summary>
    static string Text(int bet) => "x" + (bet * ZERER_GlobalData.CLIENT_BET).ToString(CultureInfo.InvariantCulture);

    public void SetBetPoint(int iMoney)
    {
        m_iMoney = iMoney;
        lb_money_num.text = Text(iMoney);
    }

    public int GetBetPoint() => m_iMoney;
    public void MoneyChanged() { }

    public void SetEnale(bool bEnable)
    {
        btn_open.isEnabled = btn_close.isEnabled = bEnable;
        if (!bEnable && bOpen) CloseList();
    }

    public void OpenList() => Open(true);
    public void CloseList() => Open(false);

    void Open(bool open)
    {
        foreach (var item in m_listBtnChoseIterm) item.SetActive(open);
        btn_close.gameObject.SetActive(open);
        btn_back.gameObject.SetActive(open);
        btn_open.gameObject.SetActive(!open);
        bOpen = open;
    }

    // ---- bound by the template

    public void OnBtnOpen()
    {
        Click();
        // While the guide runs the list stays shut and a message comes instead. Without a view it
        // opens.
        if (MOXA_GameView.GetInstance() is not { } view || !view.isGuide())
        {
            OpenList();
            return;
        }
        UtilityReportEvent.ReportEvent("MOXA_changeBet");
        MOXA_MessageBox.Show(view.transform.Parent!.gameObject, "提升等级可解锁倍率切换", 0, MOXA_MessageBox.TYPE.MSG_BOX_OK, null, 1);
    }

    public void OnBtnClose()
    {
        Click();
        CloseList();
    }

    public void OnBtnBack() => CloseList();

    public void OnBtnChoseIterm(GameObject obj)
    {
        int index = m_listBtnChoseIterm.IndexOf(obj);
        // A button that `ResetConf` has since taken off the list gives -1 and changes nothing.
        if (index < 0) return;
        Click();
        SetBetPoint(m_listMoneyNum[index]);
        CloseList();
    }

    static void Click() => MOXA_Sound.PlayEffect(MOXA_Sound.SOUND_ID.EFT_BTN);
}
