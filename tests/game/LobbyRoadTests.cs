namespace Tests;

public class LobbyRoadTests
{
    static object? Ask(string lua) => LuaManager.Get().LuaEnv.Load("return " + lua, "test").CallWith();

    internal static void Tap(RealGame game, string panel, string widget)
    {
        var place = (RectTransform)((Component)Ask($"Windows.Get({panel}).m_comps.{widget}")!).transform;
        var at = UIManager.UI_CAMERA!.WorldToScreen(place.TransformPoint(new(place.rect.Center, 0)));
        var input = game.World.World.Input;
        input.PushPointer(InputKind.PointerDown, new(at.X, at.Y), 0, 0);
        game.World.Frame();
        input.PushPointer(InputKind.PointerUp, new(at.X, at.Y), 0, 0);
        game.World.Frame();
    }

    internal static bool Shown(string panel) => LuaManager.Get() is not null && LevelStartor.CheckInstance() && Ask($"Windows.IsShown({panel})") is true;

    [Fact]
    public void From_the_login_to_the_lobby_and_back_by_taps()
    {
        using var game = new RealGame();
        game.Until(() => Shown("LoginPanel"), "the login panel");
        game.World.Run(1);                                  // a panel is deaf while it comes
        Tap(game, "LoginPanel", "Enter");
        game.Until(() => Shown("LobbyPanel") && !UILoadingWindow.Get().IsVisible(), "the lobby");
        game.World.Run(1);
        Tap(game, "LobbyPanel", "Settings");
        Assert.True(Shown("UICommonSettingWindow"));
        game.World.World.Input.PushKey(Key.Escape, true);
        game.World.World.Input.PushKey(Key.Escape, false);
        game.Until(() => !Shown("UICommonSettingWindow"), "the settings to close");
        Tap(game, "LobbyPanel", "Back");
        game.Until(() => Shown("LoginPanel"), "the login panel again");
        Assert.DoesNotContain("Exception: ", game.Errors);
    }
}
