namespace Tests;

/// What the panels around the rounds show and do, each in the running game.
public class CascadePanelTests
{
    static readonly int[] prizes = [MOXA_PROP_ID.PROP_ID_MONEY, 605, 606, 607, MOXA_PROP_ID.PROP_ID_SECOND_MONEY];
    static readonly int[] counts = [500, 1, 2, 3, 4];

    static MOXA_GameView View => MOXA_GameView.GetInstance()!;
    static MOXA_GamePlayerNode Node => MOXA_GamePlayerNode.GetInstance()!;

    /// In the tutorial, which needs no server, at half the ordinary frame rate.
    static RealGame Start()
    {
        var game = new RealGame(1 / 30.0);
        game.Until(() => game.World.World.FindComponent<LoginMain>() is not null, "the login's main script");
        ResLoader.LoadSceneAsync("MOXAGuide");
        game.Until(() => World.Current.Scene.Name == "MOXAGuide" && View.gameObject.ActiveInHierarchy, "the tutorial");
        game.World.Frames(3);
        return game;
    }

    [Fact]
    public void Whatever_card_is_drawn_holds_the_servers_prize()
    {
        using var game = Start();
        foreach (var (award, pick) in new[] { (0, 4), (0, 1), (4, 0), (7, 2), (2, -1) })
        {
            if (View.game_bg != null) EngineObject.DestroyNow(View.game_bg);
            View.game_bg = ResLoader.LoadPrefabInstance("game_bg03_prefab", View.transform, false);
            var chest = View.game_bg!.GetComponent<MOXA_BaoHe>()!;
            View.HandleOpenBaoheRes(new() { iPropID = [.. prizes], iPropNum = [.. counts], iAwardIndex = award });
            long money = Node.m_iMoney;
            long gems = Node.m_iDiamond;
            chest.OnBtnCard(3);                                 // too early
            game.World.Run(3.1);
            int won = prizes[award > 4 ? 0 : award];
            Assert.Equal(won, chest.m_listBtnCard[4 - (award > 4 ? 0 : award)].m_iPropID);
            game.World.Run(5.6);
            Assert.True(chest.m_objClock.ActiveInHierarchy);
            if (pick >= 0)
            {
                chest.OnBtnCard(pick);
                chest.OnBtnCard((pick + 1) % 5);                // one only
            }
            else game.World.Run(15.1);                          // who waits gets any

            Assert.Equal(pick >= 0 ? pick : chest.m_iSelectIndex, chest.m_iSelectIndex);
            Assert.Equal(won, chest.m_listBtnCard[chest.m_iSelectIndex].m_iPropID);
            Assert.Equal(prizes.Order(), chest.m_listBtnCard.Select(card => card.m_iPropID).Order());
            Assert.All(chest.m_listBtnCard, card => Assert.Equal(counts[Array.IndexOf(prizes, card.m_iPropID)], card.m_iPropNum));
            game.World.Run(1.6);
            Assert.Equal(money, Node.m_iMoney);
            if (pick >= 0) chest.OnBtnContinue();
            game.World.Run(5.2);                                // the button and the clock pay once together
            Assert.Equal((money + (won == 2 ? 500 : 0), gems + (won == 1 ? 4 : 0)), (Node.m_iMoney, Node.m_iDiamond));
        }
    }

    [Fact]
    public void Panels_about_free_rounds_close_by_themselves_and_give_automatic_play_back()
    {
        using var game = Start();
        MOXA_FreeSpinStartPanel.s_panelInfo = new("MOXA_FreeSpinStartPanel_prefab", View.transform.Parent!.gameObject);
        MOXA_FreeSpinEndPanel.s_panelInfo = new("MOXA_FreeSpinEndPanel_prefab", View.transform.Parent!.gameObject);
        var (start, end) = (MOXA_FreeSpinStartPanel.GetInstance()!, MOXA_FreeSpinEndPanel.GetInstance()!);
        View.btn_start.isEnabled = false;                       // a round runs: nothing starts by itself

        (Node.m_iFreeSpinCount, Node.bPlayerCurGuaJi) = (7, true);
        start.Display();
        Assert.Equal(("7", "5"), (start.tex_FreeSpinCount.text, start.timeText.text));
        game.World.Run(3.1);
        start.Display();                                        // the clock runs on
        Assert.Equal("2", start.timeText.text);
        game.World.Run(1.8);
        Assert.True(start.gameObject.ActiveSelf && !Node.m_bGuaJi);
        game.World.Run(.6);
        Assert.True(!start.gameObject.ActiveSelf && Node.m_bGuaJi);
        start.Display();
        Assert.Equal("5", start.timeText.text);
        start.OnClick(start.btn_Begin.gameObject);
        Assert.False(start.gameObject.ActiveSelf);

        (Node.m_iBetPoint, Node.bPlayerCurGuaJi) = (1000, false);
        foreach (var (bets, word, fireworks, coins) in new[] { (150, end.level1, false, false), (151, end.level3, true, false), (300, end.level2, true, true) })
        {
            Node.m_iFreeSpinGoldNum = bets * 1000;
            end.Display();
            game.World.Run(4.8);
            Assert.Equal($"{bets}000", end.GoldNum.text);
            Assert.Equal((word, 0), (new[] { end.level1, end.level2, end.level3 }.Single(w => w.gameObject.ActiveSelf), Node.m_iFreeSpinGoldNum));
            Assert.Equal((fireworks, coins), (end.yanhua.gameObject.ActiveSelf, end.ct_jinbi.gameObject.ActiveSelf));
            game.World.Run(.6);
            Assert.True(!end.gameObject.ActiveSelf && !Node.m_bGuaJi);
        }
        Assert.Equal("", game.Errors);
    }

    [Fact]
    public void A_result_has_a_word_for_how_much_and_ends_once()
    {
        using var game = Start();
        foreach (var (times, word) in new[] { (399, "great"), (400, "excell"), (999, "excell"), (1000, "perfect") })
        {
            int landed = 0, ended = 0;
            View.m_dlgResult.ShowResult(new()
            {
                fDelayTime = .6f, iAllWinMoney = 12345, iAllWinTimes = times, ptSelfMoney = View.money_num.transform.Position,
                callBackMoneyFly = () => landed++, callBackEnd = () => ended++,
            });
            game.World.Run(.5);
            Assert.DoesNotContain(View.m_dlgResult.m_objEffect, effect => effect!.ActiveSelf);
            game.World.Run(.3);
            var seen = View.m_dlgResult.m_objEffect.Single(effect => effect!.ActiveSelf)!;
            Assert.Equal((word, "12345"), (seen.Name, TransforUtil.GetBone("num", seen.transform, false)!.GetComponent<UILabel>()!.text));
            game.World.Run(2.1);
            Assert.Equal((0, 0), (landed, ended));
            game.World.Run(1);
            Assert.Equal((1, 0), (landed, ended));
            game.World.Run(1.2);
            Assert.Equal((1, 1, false), (landed, ended, View.m_dlgResult.gameObject.ActiveSelf));
        }
        Assert.Equal("", game.Errors);
    }

    [Fact]
    public void The_log_of_great_rounds_opens_once_at_its_latest_entry()
    {
        using var game = Start();
        for (int i = 1; i <= 12; i++) Node.m_listBigWin.Add(new() { iTime = MOXA_Define.GetSysTime(), iCarom = i, iMaxLineNum = 5, iAllWinTimes = 1000, iAllWinMoney = i * 10000 });
        var log = MOXA_DlgBigWin.Show(View.transform.Parent!);
        Assert.Same(log, MOXA_DlgBigWin.Show(View.transform.Parent!));
        game.World.Run(1.5);

        var rows = log.GetComponentsInChildren<MOXA_DlgBigWinIterm>();
        Assert.Equal(("1", "120000"), (rows[0].m_lbCaromNum.text, rows[^1].m_lbWinMoney.text));
        Assert.Equal(Time.UtcNow.ToLocalTime().ToString("MM/dd HH:"), rows[0].m_lbTime.text[..9]);
        var window = (RectTransform)log.scroll_view.transform;
        bool IsSeen(MOXA_DlgBigWinIterm row) => window.rect.Contains(window.InverseTransformPoint(row.transform.Position).AsVector2());
        Assert.Equal((false, true), (IsSeen(rows[0]), IsSeen(rows[^1])));

        log.OnBtnClose();
        Assert.NotSame(log, MOXA_DlgBigWin.Show(View.transform.Parent!));
        game.World.Frames(2);
        Assert.Single(game.World.World.FindComponents<MOXA_DlgBigWin>(true));
        Assert.Equal("", game.Errors);
    }
}
