using Peers;

namespace Tests;

/// What a player has, and what he can do with it: all of it by taps, with the real servers.
public class CampTests
{
    [Fact]
    public void A_list_shows_things_by_copies_of_its_first_cell()
    {
        using var game = new RealGame();
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        LuaManager.Need().LuaEnv.Run("""
            list = Client.ResLoader.LoadPrefabInstance("ui_list_prefab", Windows.Get(LoginPanel).transform, false):GetComponent(Engine.ScrollView)
            Client.ResLoader.LoadPrefabInstance("ui_cell_prefab", list.content, false)
            window, pressed = new(Window), ""
            function show(...)
              local things = { ... }
              window:Fill(list, type(things[1]) == "userdata" and things[1] or things, function(cell, thing, i)
                cell.Name.text = thing .. i
                window:ShowThing(cell.Icon, "hero_1")
                cell.InUse.gameObject:SetActive(i == 2)
                cell:OnPress(function() pressed = pressed .. thing end)
              end)
            end
            """, "test");
        var content = ((ScrollView)RealGame.Ask("list")!).content!;
        string Show(string things)
        {
            LuaManager.Need().LuaEnv.Run($"show({things})", "test");
            return string.Join(' ', content.GetComponentsInChildren<Text>().Where(text => text.Name == "Name").Select(text => text.text));
        }

        Assert.Equal("a1 b2 c3", Show("'a', 'b', 'c'"));
        Assert.Equal("d1", Show("'d'"));
        Assert.Equal("e1 f2", Show("'e', 'f'"));
        Assert.Equal("g1 h2", Show("Engine.Make.List('string', { 'g', 'h' })"));          // begins at 0
        Show("'e', 'f'");
        Assert.Equal(3, content.ChildCount);
        Assert.Single(content.GetComponentsInChildren<Image>(), image => image.Name == "InUse");
        Assert.All(content.GetComponentsInChildren<Image>().Where(image => image.Name == "Icon"), icon => Assert.NotNull(icon.sprite));
        game.World.Run(.2);
        var at = UIManager.UI_CAMERA!.WorldToScreen(content.GetChild(1).Position);
        game.TapAt(new(at.X, at.Y - 10));
        Assert.Equal("f", RealGame.Ask("pressed"));
        Assert.Equal("", game.Errors);
    }

    [Fact]
    public void What_a_window_lacks_is_told_by_name()
    {
        using var game = new RealGame();
        game.Until(() => game.Shows("LoginPanel"), "the login panel");
        game.World.Run(1);
        LuaManager.Need().LuaEnv.Run("LoginPanel.OnSettings = nil", "test");
        game.Tap("LoginPanel", "Settings");
        Assert.Contains("LoginPanel has no function OnSettings for its button", game.Errors);
        var empty = Assert.Throws<LuaException>(() => LuaManager.Need().LuaEnv.Run("""
            local list = Client.ResLoader.LoadPrefabInstance("ui_list_prefab", Windows.Get(LoginPanel).transform, false)
            new(Window):Fill(list:GetComponent(Engine.ScrollView), { 1 }, print)
            """, "test"));
        Assert.Contains("has no first cell below its View/Content", empty.Message);
    }

    static ZERER_GamePlayerNode Me => GDUtil.myPlayerNode!;
    static int User => ZERER_GlobalData.m_iUserId;
    static bool Is(string lua) => RealGame.Ask(lua) is true;

    /// A click on a child of a list's cell that shows the text.
    internal static void TapCell(RealGame game, string panel, string says, string child = "")
    {
        var text = ((Component)RealGame.Ask($"Windows.Get({panel}).this")!).GetComponentsInChildren<Text>().Find(text => text.Name is "Name" && text.text == says);
        Assert.True(text != null, $"{panel} shows no {says}");
        var place = (RectTransform)(child == "" ? text!.transform.Parent! : text!.transform.Parent!.Find(child)!);
        var at = UIManager.UI_CAMERA!.WorldToScreen(place.TransformPoint(new(place.rect.Center, 0)));
        game.TapAt(new(at.X, at.Y));
    }

    internal const string NoAnswer = "没有连接服务器，稍后再试";

    internal static void HearThatNoAnswerCame(RealGame game)
    {
        game.Until(() => game.Shows("UITipWindow") && RealGame.Ask("Windows.Get(UITipWindow).m_comps.Text.text") is NoAnswer, "word that no answer came");
        game.Until(() => !game.Shows("UITipWindow"), "the end of it");
    }

    [Fact]
    public void Gold_buys_a_bow_which_is_seen_at_once_and_in_the_hunt()
    {
        var bank = new Bank(215_000, 50);
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = 84, Bank = bank, Bet = 10, Monsters = [3001], Crowd = 1 });
        using var game = TableTests.Enter(bank, web, server);
        string Shown(string place) => string.Join(' ', LobbyNode.Need().heroSlot!.GetComponentsInChildren<Renderer>().Select(part => part.Name).Where(name => name.StartsWith(place, StringComparison.Ordinal)));

        Assert.Equal("weapon_30000", Shown("weapon"));
        game.Tap("LobbyPanel", "Bag");
        game.World.Run(.5);
        game.Tap("UIBagWindow", "Bows");
        game.World.Frames(2);
        TapCell(game, "UIBagWindow", "鲸骨弓");
        game.World.Frames(2);
        Assert.Equal("weapon_30001", Shown("weapon"));                     // he tries it on

        // The answer is lost; asked again, it costs once.
        web.Reply = request => request.Type == 61 ? [.. bank.Answer(request).Take(0)] : bank.Answer(request);
        game.Tap("UIBagWindow", "Raise");
        game.Until(() => bank[User] == 165_000, "the sale");
        Assert.Equal(215_000, Me.m_iCurGoldNum);
        HearThatNoAnswerCame(game);
        web.Reply = bank.Answer;
        game.Tap("UIBagWindow", "Raise");
        game.Until(() => Me.HaveWeapon(30001), "the bow");
        TableTests.HearWhatHeOwns(game);
        Assert.Equal((165_000, 165_000), (bank[User], Me.m_iCurGoldNum));
        game.World.Run(.5);
        int told = 0;
        web.Reply = request => request.Type == 62 && told++ == 0 ? [] : bank.Answer(request);           // it never hears of his choice
        game.Tap("UIBagWindow", "Take");
        game.Until(() => bank.Of(User).Worn(Sort.Bow) == 30001, "his choice, told again");

        game.Tap("UIBagWindow", "Back");
        game.World.Run(.5);
        game.Tap("LobbyPanel", "Bag");
        game.World.Run(.5);
        Assert.True(Is("Windows.Get(UIBagWindow).m_comps.Heroes.isOn"));   // it opens with the hunters, and their tab is lit
        TapCell(game, "UIBagWindow", "老铜");
        game.World.Frames(2);
        game.Tap("UIBagWindow", "Raise");
        game.Until(() => bank[User] == 15_000 && Is("Wardrobe.Star(1, 2) == 1"), "the hero");
        TableTests.HearWhatHeOwns(game);
        game.World.Run(.5);
        game.Tap("UIBagWindow", "Take");
        game.Until(() => bank.Of(User).Worn(Sort.Hero) == 2, "his hero");
        game.Tap("UIBagWindow", "Raise");                                   // for 20,000
        game.Until(() => game.Shows("UITipWindow"), "what is missing");
        game.Tap("UIBagWindow", "Back");
        game.World.Run(.5);
        Assert.Equal("weapon_30001", Shown("weapon"));
        Assert.True(LobbyNode.Need().heroSlot!.ActiveInHierarchy);         // the lobby goes on showing him

        TableTests.SitDown(game);
        var self = GamePlayerManager.Need().GetSelfCharacter()!;
        Assert.Equal((2, 30001, 2, 1800), (self.m_iRoleId, ZERER_GlobalData.curEquipWeaponId, self.weaponModels.Count, self.m_iMaxHp));
        Assert.True(game.Errors == "", TableTests.Short(game.Errors));
    }

    /// He tries things on to look at them.
    [Fact]
    public void What_he_has_used_up_and_what_another_has_is_not_in_his_bag()
    {
        const int Bell = 607;
        var bank = new Bank(0);
        using var web = new WebServer();
        using var game = TableTests.Enter(bank, web);
        LuaManager.Need().LuaEnv.Run("written, write = 0, LobbyPanel.Refresh function LobbyPanel:Refresh() written = written + 1 write(self) end", "test");
        foreach (int count in new[] { 2, 0 })
        {
            bank.Of(User).Take(Bell, bank.Of(User).Has(Bell));
            bank.Of(User).Give(Bell, count);
            RealGame.Ask("ZERER_HttpMediator.AskAccount()");
            game.Until(() => Me.GetPropNum(Bell) == count, $"{count} bells");
        }
        game.World.Frame();
        Assert.InRange(Convert.ToInt32(RealGame.Ask("written")), 2, 4);          // not once for each thing
        Assert.True(game.Errors == "", TableTests.Short(game.Errors));
    }

    [Fact]
    public void Who_bought_something_and_never_heard_of_it_buys_the_next_one_all_the_same()
    {
        const int Bell = 606;
        var bank = new Bank(1_000_000);
        using var web = new WebServer();
        using var game = TableTests.Enter(bank, web);
        (int Star, int Bells) Has() => (bank.Of(User).All(Sort.Hero).Single(hero => hero.Id == 1).Star, bank.Of(User).Has(Bell));
        var had = Has();
        int pack = Account.PackOf(Bell)!.Value.Count;
        for (int bought = 1; bought <= 3; bought++)
        {
            bool isLost = bought == 1;
            web.Reply = request => bank.Answer(request) is var answer && isLost && request.Type == 61 ? [] : answer;
            RealGame.Ask("ZERER_HttpMediator.Buy(Wardrobe.HERO, 1)");
            RealGame.Ask($"ZERER_HttpMediator.Buy(Wardrobe.PROP, {Bell})");
            game.Until(() => Has() == (had.Star + bought, had.Bells + pack), $"star and bells, {bought}");
            TableTests.HearWhatHeOwns(game);
            RealGame.Ask("ZERER_HttpMediator.AskAccount()");
            game.Until(() => Is($"Wardrobe.Star(Wardrobe.HERO, 1) == {had.Star + bought}"), "word of it");
            bank.Of(User).Take(Bell, pack);                                 // he rings them, and has as many as before
            RealGame.Ask("ZERER_HttpMediator.AskAccount()");
            game.Until(() => Me.GetPropNum(Bell) == had.Bells, "word of that");
        }
        Assert.True(game.Errors == "", TableTests.Short(game.Errors));
    }

    [Fact]
    public void In_a_narrow_window_bow_and_companion_stand_between_the_bags_halves()
    {
        using var game = new RealGame();
        FirstRunTests.LogIn(game);
        game.World.World.Display.Resize(960, 720);
        game.World.Run(.5);
        game.Tap("LobbyPanel", "Bag");
        game.World.Run(1);
        float left = Edge("UIBagWindow", "List", 1), right = Edge("UIBagWindow", "Card", -1);
        foreach (string thing in new[] { "weapon_30000", "pet_1" })
        {
            var place = LobbyNode.Need().heroSlot!.GetComponentsInChildren<Transform>().Find(child => child.Name == thing)!;
            Assert.InRange(Camera.Main!.WorldToScreen(place.Position).X, left, right);
        }
        game.Escape();
        Assert.Equal(Vector3.Zero, LobbyNode.Need().heroSlot!.transform.Find("Heroes")!.LocalPosition);
        Assert.Equal("", game.Errors);
    }

    static float Edge(string window, string widget, int side)
    {
        var place = (RectTransform)((Component)RealGame.Ask($"Windows.Get({window}).m_comps.{widget}")!).transform;
        return UIManager.UI_CAMERA!.WorldToScreen(place.TransformPoint(new(place.rect.Center.X + side * place.rect.Size.X / 2, 0, 0))).X;
    }

    [Fact]
    public void A_table_that_does_not_know_what_he_chose_in_the_lobby_hears_it_from_him()
    {
        Bank lobby = new(50_000), away = new(50_000);
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = 84, Bank = away, Bet = 10, Monsters = [3001], Crowd = 1 });
        using var game = TableTests.Enter(lobby, web, server);
        foreach (var account in new[] { lobby.Of(User), away.Of(User) })
        {
            account.Own(Sort.Hero, 2, 1);
            account.Own(Sort.Bow, 30001, 1);
        }
        Assert.True(lobby.Of(User).Wear(Sort.Hero, 2) && lobby.Of(User).Wear(Sort.Bow, 30001));
        RealGame.Ask("ZERER_HttpMediator.AskAccount()");
        game.Until(() => Is("Wardrobe.Worn(2) == 30001"), "his choice");

        game.World.FrameLength = 1 / 240.0;                     // he speaks once he stands there, or when he has waited long enough for it
        TableTests.SitDown(game);
        game.Until(() => (away.Of(User).Worn(Sort.Hero), away.Of(User).Worn(Sort.Bow)) == (2, 30001), "word of it at the table");
        game.Until(() => GamePlayerManager.Need().GetSelfCharacter() is { m_iRoleId: 2, weaponModels.Count: 2 }, "his figure");
        Assert.True(game.Errors == "", TableTests.Short(game.Errors));
    }

    /// A click on the middle of something that a script names; a long one holds it.
    internal static void TapOn(RealGame game, string lua, double holds = 0)
    {
        var at = PlaceOf(lua);
        game.World.World.Input.PushPointer(InputKind.PointerDown, at);
        game.World.Frame();
        if (holds > 0) game.World.Run(holds);
        game.World.World.Input.PushPointer(InputKind.PointerUp, at);
        game.World.Frame();
    }

    static Vector2 PlaceOf(string lua)
    {
        var place = (RectTransform)((Component)RealGame.Ask(lua)!).transform;
        var at = UIManager.UI_CAMERA!.WorldToScreen(place.TransformPoint(new(place.rect.Center, 0)));
        return new(at.X, at.Y);
    }

    /// He goes on for some time after it has happened.
    static void TapAndTap(RealGame game, Vector2 at, Func<bool> has, string what)
    {
        const int More = 10;
        int taps = 0;
        game.Until(() =>
        {
            game.TapAt(at);
            game.World.Run(.15);
            return has() && ++taps > More;
        }, what);
    }

    static string Pouch(int prop) => $$"""(function() for _, cell in ipairs(Windows.Get(UIBattleBeltWindow):CellsOf(Windows.Get(UIBattleBeltWindow).m_comps.Pouches)) do if cell.prop == {{prop}} and cell.gameObject.ActiveSelf then return cell.Icon end end end)()""";

    /// What is used up leaves the belt, and the next thing lies under the finger.
    [Fact]
    public void Who_goes_on_tapping_uses_up_one_thing()
    {
        const int Silver = 607, Gold = 608;
        var bank = new Bank(2_000_000, 200);
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = 84, Bank = bank, Bet = 100, Monsters = [3038], Crowd = 8, Reach = 4, Blow = 1 });
        using var game = TableTests.Enter(bank, web, server);
        foreach (int bell in new[] { Silver, Gold }) bank.Of(User).Give(bell, 1);
        TableTests.SitDown(game);
        game.World.Run(1);
        TapAndTap(game, PlaceOf(Pouch(Silver)), () => Me.GetPropNum(Silver) == 0, "the bell");
        Assert.Equal((0, 1), (bank.Of(User).Has(Silver), bank.Of(User).Has(Gold)));
        Assert.True(game.Errors == "", TableTests.Short(game.Errors));
    }

    [Fact]
    public void Who_goes_on_tapping_buys_one_star_and_one_pack()
    {
        const int Bell = 606;
        var bank = new Bank(10_000_000, 1000);
        using var web = new WebServer();
        using var game = TableTests.Enter(bank, web);
        int Star() => bank.Of(User).All(Sort.Hero).Single(hero => hero.Id == 1).Star;
        int star = Star(), bells = bank.Of(User).Has(Bell);
        game.Tap("LobbyPanel", "Bag");
        game.World.Run(.5);
        TapAndTap(game, PlaceOf("Windows.Get(UIBagWindow).m_comps.Raise"), () => Star() > star, "the star");
        Assert.Equal(star + 1, Star());
        game.Escape();

        game.Tap("LobbyPanel", "Shop");
        game.World.Run(.5);
        TapAndTap(game, PlaceOf($$"""(function() for _, cell in ipairs(Windows.Get(UIShopWindow):CellsOf(Windows.Get(UIShopWindow).m_comps.List)) do if cell.Name.text == "铜钟" then return cell.Buy end end end)()"""),
            () => bank.Of(User).Has(Bell) > bells, "the bells");
        Assert.Equal(bells + Account.PackOf(Bell)!.Value.Count, bank.Of(User).Has(Bell));
        Assert.True(game.Errors == "", TableTests.Short(game.Errors));
    }

    [Fact]
    public void At_the_table_every_skill_prop_and_prize_is_a_press_away()
    {
        var bank = new Bank(2_000_000, 200);
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = 84, Bank = bank, Bet = 100, Monsters = [3038], Crowd = 8, Reach = 4, Blow = 1 });
        using var game = TableTests.Enter(bank, web, server);
        var account = bank.Of(User);
        foreach (int more in new[] { 607, 364 }) account.Give(more, 1);
        TableTests.SitDown(game);
        game.World.Run(1);
        Assert.Equal(("×1", "×10"), (Price("Clone"), Price("Freeze")));

        // The bow's skills: one for whoever is near, one for a boss.
        game.Tap("UIBattleSkillWindow", "Pierce");
        game.World.Until(() => account.Shot == 1000, "an arrow for ten", 30);
        game.Tap("UIBattleSkillWindow", "Rain");
        game.Until(() => game.Shows("UITipWindow"), "that there is no boss");
        Assert.Equal(1000, account.Shot);

        // The belt: a bell, a gourd, the stall, and what it sold, which is in sight though others stand before it.
        Assert.Equal("敲一下，船上开炮，顶十二箭。", Hold(Pouch(606)));
        TapOn(game, Pouch(606));
        game.World.Until(() => account.Has(606) == 1 && Me.GetPropNum(606) == 1, "the bell", 30);
        TapOn(game, Pouch(604));
        game.World.Until(() => GameSupportManager.Need().m_lisSupports.Exists(support => support is RPG_SupportGourd), "the gourd in the air", 30);
        game.World.Until(() => GameMonsterManager.Need().m_lisMonsters.Exists(monster => monster.m_iType is 3091 or 3092 or 3805), "what was in the gourd", 30);
        game.Tap("UIBattleBeltWindow", "Shop");
        game.World.Run(1);
        TapCell(game, "UIShopWindow", "守灯火", "Buy");
        game.World.Until(() => Me.GetPropNum(365) == 1, "the lamp", 30);
        Assert.Equal((140, 140), (account.Gems, Me.GetCurGemNum()));
        game.Tap("UIShopWindow", "Close");
        game.World.Run(1);
        TapOn(game, Pouch(365));
        game.World.Until(() => GameMonsterManager.Need().GetBossLevelMonster() is { } boss && boss.IsCanBeAttack(), "the boss", 60);
        game.Tap("UIBattleSkillWindow", "Rain");
        game.World.Until(() => account.Shot == 2000, "the rain", 60);

        // Away from here, and whom he likes best.
        var before = GamePlayerManager.Need().GetSelfCharacter()!.GetBodyPos();
        game.Tap("UIBattleBeltWindow", "Step");
        game.World.Until(() => !Me.IsTransfer() && Vector3.Distance(before, GamePlayerManager.Need().GetSelfCharacter()!.GetBodyPos()) > 5, "the tide", 30);
        TapOn(game, "Windows.Get(UIBattleWindow).m_comps.Auto", .8);
        Assert.True(game.Shows("UIAimWindow"));
        game.World.Run(.5);
        TapCell(game, "UIAimWindow", "赤钳蟹");
        Assert.Equal((3025, true, true), (Me.m_lisTargetMonsterId.Single(), Me.m_bAutoFight, Me.m_bHighAutoFight));
        game.World.Run(.5);
        game.Tap("UIBattleWindow", "Auto");
        Assert.False(Me.m_bAutoFight || Me.m_bHighAutoFight);

        // The pot, the draw, the ranks.
        foreach (bool stays in new[] { true, false })
        {
            account.Shot = 100_000;
            game.World.Until(() => Me.m_iJackPotNum == 100_000, "the pot's notice", 30);
            long gold = account.Gold;
            game.Tap("UIBattlePrizeBar", "Pot");
            game.World.Run(1);
            if (stays) game.Tap("UIPotWindow", "Reach");
            else Leave("UIPotWindow", "OnReach()");
            game.World.Until(() => account.Gold > gold && Me.m_iCurGoldNum == account.Gold, "a handful", 30);
            if (stays) game.Tap("UIPotWindow", "Close");                    // before the hand comes out
            Hear("：+", "what it holds");
            game.World.Until(() => !game.Shows("UITipWindow"), "quiet", 30);
        }

        (account.Pool, account.Catches) = (100, 3);
        server.Battle.TellOfDraws();
        game.World.Until(() => (Me.m_iCurAwardPoolGoldNum, Me.m_iCurAwardFishNum) == (100, 3), "what he has so far", 30);
        game.Tap("UIBattlePrizeBar", "Draw");
        game.World.Run(1);
        Assert.Equal("再捕 2 次，彩池攒到 2,000 就能翻牌", RealGame.Ask("Windows.Get(UIDrawWindow).m_comps.Wait.text"));
        game.Tap("UIDrawWindow", "Close");
        game.World.Run(1);

        (account.Pool, account.Catches) = (8500, 5);
        server.Battle.TellOfDraws();
        game.World.Until(() => Me.m_iCurAwardFishNum == 5, "his catches", 30);
        game.Tap("UIBattlePrizeBar", "Draw");
        game.World.Run(1);
        Leave("UIDrawWindow", "OnDraw()");
        game.World.Until(() => Is("UIDrawWindow.laid ~= nil"), "his cards, which wait for him", 30);
        game.World.Run(1);                                                                  // until the window is gone
        game.Tap("UIBattlePrizeBar", "Draw");
        game.World.Run(1);
        Leave("UIDrawWindow", "Take(3)");
        Hear("翻到了：", "his card");
        game.World.Until(() => account.Pool == 500 && Me.m_iCurAwardPoolGoldNum == 500, "what is left for the next one", 30);
        game.World.Run(1);
        Assert.True(Is("UIDrawWindow.laid == nil"));                        // none lies there any more

        game.Tap("UIBattlePrizeBar", "Ranks");
        game.World.Until(() => Is("Windows.Get(UIRankWindow).mine.Value.text ~= ''"), "the ranks", 30);
        game.Escape();

        // While he reads prices, or is asked whether he wants to leave, no arrow flies.
        game.Tap("UIBattleWindow", "Auto");
        foreach (var (window, button) in new[] { ("UIBattleBeltWindow", "Shop"), ("UIBattleWindow", "Back") })
        {
            game.Tap(window, button);
            game.World.Run(.5);
            Assert.False(Me.m_bAutoFight || Me.m_bHighAutoFight);
            game.Escape();
            Assert.True(Me.m_bAutoFight && Me.m_bHighAutoFight);
        }

        foreach (var (width, height) in new[] { (1280, 1024), (900, 880) })
        {
            game.World.World.Display.Resize(width, height);
            game.World.Run(.5);
            Assert.InRange(Edge("UIBattleBeltWindow", "Shop", 1), 0, Edge("UIBattleWindow", "Less", -1));
            Assert.InRange(Edge("UIBattleBeltWindow", "Step", 1), 0, Edge("UIBattleSkillWindow", "Clone", -1));
        }
        var picture = (RectTransform)UIManager.UI_CAMERA_EFFECT_CANVAS!;
        CameraCtrl.Get()!.ShowUICameraEffect("eff_UIbiankuang_ice_prefab");
        game.World.Until(() => picture.GetComponentInChildren<Image>() != null, "the frost round it");
        game.World.Frame();
        Assert.Equal(picture.rect.height, picture.GetComponentInChildren<Image>()!.rectTransform.rect.height, .1f);
        Assert.True(game.Errors == "", TableTests.Short(game.Errors));

        // Before the server has answered.
        static void Leave(string window, string after) => RealGame.Ask($"(function() local it = Windows.Get({window}) it:{after} it:Hide() end)()");

        void Hear(string word, string what) => game.World.Until(
            () => game.Shows("UITipWindow") && RealGame.Ask("Windows.Get(UITipWindow).m_comps.Text.text") is string text && text.Contains(word), what, 30);

        static string Price(string skill) =>
            World.Current.FindComponents<Text>().Single(text => text.Name == "Cost" && text.transform.Parent!.Parent!.Name == skill).text;

        string Hold(string lua)
        {
            TapOn(game, lua, .8);
            return (string)RealGame.Ask("Windows.Get(UITipWindow).m_comps.Text.text")!;
        }
    }
}
