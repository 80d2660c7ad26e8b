/*
 * Two panels, for the start and the end of free spins, share a countdown that hides them after
 * five seconds unless a click does so first. Each `Display` fills its panel from the player node
 * and sees that the clock runs. Both ways out pass through `Hide`, which hands control back to the
 * game view.
 */
using System.Collections;
using System.Globalization;

namespace Client;

/// An announcement about free spins. It closes by itself, and gives automatic play back when it does.
public abstract class MOXA_FreeSpinPanel<T> : SingletonPanel<T> where T : MOXA_FreeSpinPanel<T>, new()
{
    const int Seconds = 5;

    public UILabel timeText = null!;
    [NotAuthored] public int time = Seconds;

    Routine? clock;

    protected static MOXA_GamePlayerNode Node => MOXA_GamePlayerNode.GetInstance()!;

    protected bool IsCounting => clock is not null;

    /// <summary>
    /// `IsCounting` reads this reference, so dropping it lets the next `Display` of the start panel
    /// count afresh.
    /// </summary>
    public override void OnDisable() => clock = null;

    protected void CountDown()
    {
        // Two clocks would both lower `time`, and the panel would close early.
        clock?.Stop();
        time = Seconds;
        clock = StartRoutine(Clock());
    }

    IEnumerator Clock()
    {
        // Shows 5, 4, 3, 2, 1 for a second each; zero closes the panel and is not shown.
        for (; time > 0; time--)
        {
            timeText.text = time.ToString(CultureInfo.InvariantCulture);
            yield return new WaitSeconds(1);
        }
        Hide();
    }

    public override void Hide()
    {
        base.Hide();
        if (MOXA_GameView.GetInstance() is not { } view) return;
        view.SetFreeSpinShow();
        // `bPlayerCurGuaJi` decides whether automatic play is resumed or cancelled.
        if (Node.bPlayerCurGuaJi) view.OnBtnGua();
        else view.OnBtnCancleGua();
    }
}

/// So many free spins are won.
public sealed class MOXA_FreeSpinStartPanel : MOXA_FreeSpinPanel<MOXA_FreeSpinStartPanel>
{
    public UILabel tex_FreeSpinCount = null!;
    public UISprite btn_Begin = null!;

    public bool isTime => IsCounting;

    public override void Display()
    {
        base.Display();
        SoundManager.Get()?.PlayAudioItem("MOXA_FreeSpinStart");
        tex_FreeSpinCount.text = Node.m_iFreeSpinCount.ToString(CultureInfo.InvariantCulture);
        // Displayed again while counting, it renews the number of spins but leaves the clock
        // alone.
        if (!isTime) CountDown();
    }

    public override void OnClick(GameObject go)
    {
        if (go == btn_Begin.gameObject) Hide();
    }

    /// There is one page.
    public void ChooseTab(int tabIndex) { }
}

/// What all of them won together.
public sealed class MOXA_FreeSpinEndPanel : MOXA_FreeSpinPanel<MOXA_FreeSpinEndPanel>
{
    public UISprite butReturn = null!;
    public UILabel GoldNum = null!;
    public UISprite level1 = null!, level2 = null!, level3 = null!;
    public UIWidget eff_ct = null!, eff_baodian = null!, yanhua = null!, eff_baodian_2 = null!, ct_jinbi = null!;

    public override void Display()
    {
        base.Display();
        long won = Node.m_iFreeSpinGoldNum;
        GoldNum.gameObject.Require<AnimNumRoll>().StartRoll(won, won, 2.5f, null);
        // `SetShowEff` only switches parts on, so those of the last result must go first.
        ResetEff();
        // Whole bets, rounded down; a bet of zero counts as the lowest level instead of dividing
        // by zero.
        SetShowEff(Node.m_iBetPoint == 0 ? 0 : won / Node.m_iBetPoint);
        // Cleared only after the sum has been used above, so the next free spins start from
        // nothing.
        Node.m_iFreeSpinGoldNum = 0;
        CountDown();
    }

    public override void OnClick(GameObject go)
    {
        if (go == butReturn.gameObject) Hide();
    }

    public void ResetEff() => Show(false, level1, level2, level3, eff_ct, eff_baodian, yanhua, eff_baodian_2, ct_jinbi);

    /// The more bets were won, the more joins in.
    public void SetShowEff(long bet)
    {
        // Up to 150 bets show `level1`, 151 to 299 `level3`, and 300 or more `level2`. A win of
        // 4500 at a bet of 20 is 225: `level3` with `yanhua`, but without `ct_jinbi`.
        Show(true, bet <= 150 ? level1 : bet < 300 ? level3 : level2, eff_ct, eff_baodian, eff_baodian_2);
        if (bet > 150) Show(true, yanhua);
        if (bet >= 300) Show(true, ct_jinbi);
        SoundManager.Get()?.PlayAudioItem(bet <= 150 ? "MOXE_FreeSpinLevel1" : bet < 300 ? "MOXE_FreeSpinLevel2" : "MOXE_FreeSpinLevel3");
    }

    static void Show(bool visible, params ReadOnlySpan<Component> parts)
    {
        foreach (var part in parts)
            if (part != null) part.gameObject.SetActive(visible);
    }
}
