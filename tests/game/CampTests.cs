namespace Tests;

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
}
