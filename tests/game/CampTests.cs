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
              window:Fill(list, { ... }, function(cell, thing, i)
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
        Assert.Equal(3, content.ChildCount);
        Assert.Single(content.GetComponentsInChildren<Image>(), image => image.Name == "InUse");
        Assert.All(content.GetComponentsInChildren<Image>().Where(image => image.Name == "Icon"), icon => Assert.NotNull(icon.sprite));
        game.World.Run(.2);
        var at = UIManager.UI_CAMERA!.WorldToScreen(content.GetChild(1).Position);
        game.TapAt(new(at.X, at.Y - 10));
        Assert.Equal("f", RealGame.Ask("pressed"));
        Assert.Equal("", game.Errors);
    }

    static ZERER_GamePlayerNode Me => GDUtil.myPlayerNode!;
    static int User => ZERER_GlobalData.m_iUserId;
    static bool Is(string lua) => RealGame.Ask(lua) is true;

    /// A click on a child of a list's cell that shows the text.
    static void TapCell(RealGame game, string panel, string says, string child = "")
    {
        var text = ((Component)RealGame.Ask($"Windows.Get({panel}).this")!).GetComponentsInChildren<Text>().Find(text => text.Name is "Name" && text.text == says);
        Assert.True(text != null, $"{panel} shows no {says}");
        var place = (RectTransform)(child == "" ? text!.transform.Parent! : text!.transform.Parent!.Find(child)!);
        var at = UIManager.UI_CAMERA!.WorldToScreen(place.TransformPoint(new(place.rect.Center, 0)));
        game.TapAt(new(at.X, at.Y));
    }

    [Fact]
    public void Gold_buys_a_bow_which_is_seen_at_once_and_in_the_hunt()
    {
        var bank = new Bank(300_000, 50);
        using var web = new WebServer();
        using var server = new GameServer(new Rules { RoomType = 84, Bank = bank, Bet = 10, Monsters = [3001], Crowd = 1, Speed = 10 });
        using var game = TableTests.Enter(bank, web, server.Port);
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
        game.Until(() => bank[User] == 220_000, "the sale");
        Assert.Equal(300_000, Me.m_iCurGoldNum);
        web.Reply = bank.Answer;
        game.World.Run(1);
        game.Tap("UIBagWindow", "Raise");
        game.Until(() => Me.HaveWeapon(30001), "the bow");
        Assert.Equal((220_000, 220_000), (bank[User], Me.m_iCurGoldNum));
        game.World.Run(.5);
        game.Tap("UIBagWindow", "Take");
        game.Until(() => bank.Of(User).Worn(Sort.Bow) == 30001, "his choice");

        game.Tap("UIBagWindow", "Heroes");
        game.World.Frames(2);
        TapCell(game, "UIBagWindow", "老铜");
        game.World.Frames(2);
        game.Tap("UIBagWindow", "Raise");
        game.Until(() => bank[User] == 20_000, "the hero");
        game.World.Run(.5);
        game.Tap("UIBagWindow", "Take");
        game.Until(() => bank.Of(User).Worn(Sort.Hero) == 2, "his hero");
        game.Tap("UIBagWindow", "Raise");                                   // 30,000 for the next star
        game.Until(() => game.Shows("UITipWindow"), "what is missing");
        game.Tap("UIBagWindow", "Back");
        game.World.Run(.5);
        Assert.Equal("weapon_30001", Shown("weapon"));

        TableTests.SitDown(game);
        var self = GamePlayerManager.Need().GetSelfCharacter()!;
        Assert.Equal((2, 30001, 2, 1800), (self.m_iRoleId, ZERER_GlobalData.curEquipWeaponId, self.weaponModels.Count, self.m_iMaxHp));
        Assert.True(game.Errors == "", TableTests.Short(game.Errors));
    }
}
