namespace Client;

/// A page inside the window. The host application shows it; a desktop has none, and its pages open in the system's browser.
public sealed class ZERER_UIWebBrowser : Component
{
    const string WebView = "WebView";

    public RectTransform? contentRectTransform;
    public Camera? uiCamera;
    [NotAuthored] public bool mVisible;

    public void Show()
    {
        if (mVisible || contentRectTransform == null) return;
        try
        {
            if (UIManager.CheckInstance()) uiCamera = UIManager.UI_CAMERA;
            Span<Vector3> corners = stackalloc Vector3[4];
            contentRectTransform.GetWorldCorners(corners);
            var display = World.Current.Display;
            Vector3 bottomLeft = uiCamera!.WorldToScreen(corners[0]), topLeft = uiCamera!.WorldToScreen(corners[1]), bottomRight = uiCamera!.WorldToScreen(corners[3]);
            int left = Math.Max((int)bottomLeft.X, 1), right = Math.Max((int)(display.Width - bottomRight.X), 1);
            int top = Math.Max((int)(display.Height - topLeft.Y), 1), bottom = Math.Max((int)bottomLeft.Y, 1);
            Log.Info($"left={left}, right={right}, top={top}, bottom={bottom}");
            if (NativeClasses.Instance(WebView) is null) throw new NotSupportedException("this build shows no pages inside its window");
            NativeClasses.Call(WebView, "show", top, bottom, left, right);
            mVisible = true;
        }
        catch (Exception e) { Log.Error(e.Message); }
    }

    public void LoadUrl(string url)
    {
        if (NativeClasses.Instance(WebView) is null) Device.OpenPage(url);
        else if (OwnFiles.IsWeb(url)) NativeClasses.Call(WebView, "loadUrl", url);
        else Log.Error($"'{url}' is no page on the web");
    }

    public void Close()
    {
        NativeClasses.Call(WebView, "close");
        mVisible = false;
    }
}
