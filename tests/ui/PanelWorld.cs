namespace Tests;

/// A scene with the interface's root objects and the window manager, and panels made in code.
sealed class PanelWorld : IDisposable
{
    readonly TestWorld world = new();

    public PanelWorld()
    {
        TableSource.Instead = key => key == "clientsetting_txt" ? new("name\tdevice\ndebug\tpc\n") : new("id\n");
        GlobalObject.Initialize();
        BuildInterface();
        world.BareScene();
        if (!UIManager.CheckInstance()) new GameObject("UIManager").AddComponent<UIManager>();
    }

    public TestWorld World => world;
    public UIManager Manager => UIManager.Need();
    public List<string> Shown => [.. Manager.GetShowPanelList().Select(p => p.windowName)];

    public static void BuildInterface()
    {
        var root = new GameObject("UIRoot");
        var camera = new GameObject("UICamera", root.transform).AddComponent<Camera>(c => (c.orthographic, c.kind) = (true, CameraKind.Base));
        camera.gameObject.Layer = Layers.Ui;
        foreach (var name in new[] { "Anchor", "UICameraEffectCanvas" }) _ = new GameObject(name, root.transform);
        new GameObject("EventSystem").AddComponent<EventSystem>();
    }

    public T Panel<T>(string name, Action<T>? setUp = null) where T : UIBasePanel, new()
    {
        var go = new GameObject(name, UIManager.ANCHOR, new RectTransform());
        var panel = go.AddComponent(setUp);
        panel.windowName = name;
        return panel;
    }

    public UIBasePanel Panel(string name, ELayer layer = ELayer.Normal, int mask = 0, ELayerGroup group = ELayerGroup.Normal)
    {
        var panel = Panel<UIBasePanel>(name, p => (p.layer, p.layerGroup) = (layer, group));
        panel.maskFlag = mask;
        return panel;
    }

    public void Frame() => world.Frame();

    /// The tables of this scene have next to no columns, and the log says so; that is no matter here.
    public IEnumerable<string> Errors => world.Complaints.Where(c => !c.Contains("no column"));

    bool forgiven;

    /// What the log complains of was meant to happen.
    public void Forgive() => forgiven = true;

    public void Dispose()
    {
        var complaints = string.Join("\n", Errors);
        world.Dispose();
        if (!forgiven) Assert.True(complaints == "", complaints);
    }
}
