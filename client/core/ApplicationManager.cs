namespace Client;

/// Passes on what happens to the application. Scripts obtain it; without it nothing is saved on pause and quit.
public sealed class ApplicationManager : GlobalSingletonObject<ApplicationManager>
{
    public override void Init()
    {
        World.Current.Display.KeepAwake = true;
        LogManager.Get();
        SoundManager.Get();
        DebugManager.Get();
        DevelopToolsManager.Get();
        AccountDBManager.Get();
    }

    public override void OnFocus(bool focused) => LogManager.Get()?.OnAppFocus(focused);

    public override void OnPause(bool paused)
    {
        LogManager.Get()?.OnAppPause(paused);
        if (paused) PlayerPrefsUtil.SaveAll();
    }

    public override void OnQuit()
    {
        LogManager.Get()?.OnAppQuit();
        PlayerPrefsUtil.SaveAll();
    }

    public override void OnFrame()
    {
        var input = World.Current.Input;
        if (input.Held(Key.Escape) || input.Held(Key.Home) || input.Held(Key.Menu)) LogManager.Get()?.OnAppQuitKeyCode();
    }
}
