namespace Client;

// Windows that the client shows by itself, without scripts.

/// A message over everything else.
[UIPanelInfo("UICommonMsgWindow_prefab", 40002, 0)]
public sealed class UICommonMsgWindow : UISingletonPanel<UICommonMsgWindow>
{
    public Text? textTitle, textMsg;

    /// Closing it leads back to the login scene.
    [NotAuthored] public bool needBackLobby;

    public void ShowMsgInfo(string msg)
    {
        Show();
        MessageTexts.LiftOverAll(this);
        MessageTexts.Write(textTitle, textMsg, msg);
    }

    public void OnOK()
    {
        Hide();
        CheckIsLoading();
    }

    public void OnClose()
    {
        Hide();
        CheckIsLoading();
        needBackLobby = false;
    }

    public void CheckIsLoading()
    {
        var loading = UILoadingWindow.Get()?.IsVisible() == true;
        if (!loading && !needBackLobby) return;
        ResLoader.LoadLogin();
        UILoadingWindow.Get()?.HideInstant();
    }

    /// What the HTTP channel says when a request has failed.
    internal static void ShowFailure(string text, bool backToLogin)
    {
        if (GetInstance() is not { } window) return;
        if (backToLogin) window.needBackLobby = true;
        window.ShowMsgInfo(text);
    }
}

static class MessageTexts
{
    /// An overlay, above every camera, and so over the loading window.
    public static void LiftOverAll(UIBasePanel panel)
    {
        if (panel.canvas is { } sheet) (sheet.worldCamera, sheet.sortingOrder) = (null, 10000);
    }

    public static void Write(Text? title, Text? message, string msg)
    {
        if (message != null)
        {
            message.gameObject.SetActive(true);
            message.text = msg;
        }
        if (title != null) title.text = "提示";
    }
}

/// Shown while the server can't be reached. It lies in the scene and is switched by hand.
public sealed class UICommonNetMsgWindow : SingletonObject<UICommonNetMsgWindow>
{
    public Text? textTitle, textMsg;

    public override void RegisterInstance()
    {
        base.RegisterInstance();
        gameObject.SetActive(true);
    }

    /// Built into the application: where the network is missing, packages may be too.
    internal static UICommonNetMsgWindow? Make()
    {
        if (Get() is { } present) return present;
        if (BuiltIn.Load<GameObject>("main/resources/common/panel/UICommonNetMsgWindow") is not { } template) return null;
        ResLoader.LoadInstance(template, GameObject.Find("UIRoot")?.transform, false, null);
        return Get();
    }

    public void ShowMsgInfo(string msg) => MessageTexts.Write(textTitle, textMsg, msg);
    public void ShowInstant() => gameObject.SetActive(true);
    public void Hide() => gameObject.SetActive(false);
    public void OnOK() => Hide();

    public void OnClose()
    {
        Hide();
        World.Current.Quit();
    }
}

/// Shown while a request runs that the player has to wait for.
[UIPanelInfo("UICommonHttpMsgWaitWindow_prefab", 40002, 0)]
public sealed class UICommonHttpMsgWaitWindow : UISingletonPanel<UICommonHttpMsgWaitWindow>
{
    internal static void Switch(bool on)
    {
        if (on) GetInstance()?.Show();
        else if (CheckIsInstantiate()) GetInstance()!.Hide();
    }
}
