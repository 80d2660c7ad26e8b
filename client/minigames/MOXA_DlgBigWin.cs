/*
 * Lists the rounds kept in the player node's `m_listBigWin`, one row each. `Show` hands out a
 * single dialog through `g_dlgBigWin` and loads it only when there is none. The rows are built
 * once, on the first frame, so a round won later appears only in a newly opened dialog.
 * `MOXA_DlgBigWinIterm` turns the numbers of one round into text.
 */
using System.Globalization;

namespace Client;

/// The great rounds of this evening, the oldest first.
public sealed class MOXA_DlgBigWin : Component
{
    const int RowsInSight = 8, RowHeight = 40;

    public static MOXA_DlgBigWin? g_dlgBigWin;

    [NotAuthored] public GameObject? info_iterm;
    public GameObject infos_grid = null!;
    public UIScrollView scroll_view = null!;

    /// The open one, if there is one.
    public static MOXA_DlgBigWin Show(Transform parent)
    {
        if (g_dlgBigWin != null) return g_dlgBigWin;
        g_dlgBigWin = ResLoader.LoadPrefabInstance<MOXA_DlgBigWin>("MOXA_DlgBigWin_prefab", parent, false)!;
        g_dlgBigWin.gameObject.SetActive(true);
        return g_dlgBigWin;
    }

    public void OnBtnClose()
    {
        MOXA_Sound.PlayEffect(MOXA_Sound.SOUND_ID.EFT_BTN, 0);
        g_dlgBigWin = null;                     // whoever asks for it before it is gone gets a new one
        Destroy(gameObject);
    }

    public override void OnDestroy()
    {
        // After a close, `Show` may already have stored a new dialog here; the old one must not
        // clear that reference when it goes.
        if (ReferenceEquals(g_dlgBigWin, this)) g_dlgBigWin = null;
    }

    public override void OnFirstFrame()
    {
        info_iterm = MOXA_Asset.GetAsset("big_win_info_iterm_prefab");
        var rounds = MOXA_GamePlayerNode.GetInstance()?.m_listBigWin ?? [];
        // Without a row prefab the loop doesn't start and the list stays empty.
        for (int i = 0; i < rounds.Count && info_iterm != null; i++)
        {
            var row = Instantiate(info_iterm, infos_grid.transform);
            row.SetActive(true);
            row.Require<MOXA_DlgBigWinIterm>().Init(rounds[i].iTime, rounds[i].iCarom, rounds[i].iMaxLineNum, rounds[i].iAllWinMoney, i % 2);
        }
        // The grid is laid out before the scroll view is reset, so that the view starts from the
        // final places of the rows. Up to eight rows stay there; 20 rows spring on by 40 * 20 -
        // 265 = 535.
        infos_grid.GetComponent<UIGrid>()?.Reposition();
        scroll_view.ResetPosition();
        // To the latest
        if (rounds.Count > RowsInSight) scroll_view.SpringTo(infos_grid.transform.LocalPosition + new Vector3(2, RowHeight * rounds.Count - 265, 0), 10);
    }

    [ResetStatics] static void Reset() => g_dlgBigWin = null;
}

public sealed class MOXA_DlgBigWinIterm : Component
{
    public UILabel m_lbTime = null!, m_lbCaromNum = null!, m_lbLineNum = null!, m_lbWinMoney = null!;
    public UISprite m_spriteBg = null!;

    /// `iTime` is on the mini-game's clock. A row of type 1 has no background.
    public void Init(int iTime, int iCaromNum, int iLineNum, long iWinMoney, int iBgType)
    {
        // The seconds count from the Unix epoch in UTC and are shown in the player's local time.
        m_lbTime.text = DateTime.UnixEpoch.AddSeconds(iTime).ToLocalTime().ToString("MM/dd HH:mm:ss", CultureInfo.InvariantCulture);
        m_lbCaromNum.text = iCaromNum.ToString(CultureInfo.InvariantCulture);
        m_lbLineNum.text = iLineNum.ToString(CultureInfo.InvariantCulture);
        m_lbWinMoney.text = (iWinMoney * ZERER_GlobalData.CLIENT_BET).ToString(CultureInfo.InvariantCulture);
        if (iBgType == 1) m_spriteBg.color = new(1, 1, 1, 0);
    }
}
