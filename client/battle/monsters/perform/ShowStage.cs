namespace Client;

/// What the shows of kills take from the battle while they run: the picture, the top panels, the music, and the monsters that
/// stand before the camera. Of several the newest has the picture. However a show ends, with its object or its monster, all
/// that no other one needs is given back.
sealed class ShowStage : SceneSingletonObject<ShowStage>
{
    /// In the order in which they began. None stands for one that is still to be loaded.
    readonly List<(ZERER_BaseMonster Monster, KillShow? Show)> acts = [];
    readonly List<UIBasePanel> hidden = [];

    /// How many blows a boss dies of. A script may say so before the show has been loaded.
    readonly Dictionary<ZERER_BaseMonster, int> blows = [];
    Camera? battleCamera;

    /// The player does not see the battle: he neither pays nor suffers there.
    internal bool HasPicture { get; private set; }

    IEnumerable<KillShow> Shows => acts.Select(act => act.Show.Live).OfType<KillShow>();

    public bool IsPerforming(ZERER_BaseMonster monster) => acts.Exists(act => act.Monster == monster);

    /// From the death on.
    public void Await(ZERER_BaseMonster monster) => Set(monster, null);
    internal void Enter(KillShow show) => Set(show.mMonster, show);

    void Set(ZERER_BaseMonster monster, KillShow? show)
    {
        acts.RemoveAll(act => act.Monster == monster);
        acts.Add((monster, show));
        Arrange();
    }

    public void Leave(ZERER_BaseMonster monster)
    {
        if (acts.RemoveAll(act => act.Monster == monster) > 0) Arrange();
    }

    /// Somebody may have taken a show's object away.
    public override void OnFrame()
    {
        if (acts.RemoveAll(act => !ReferenceEquals(act.Show, null) && act.Show == null) > 0) Arrange();
    }

    public void SetBlows(ZERER_BaseBossMonster boss, int count)
    {
        if (Shows.FirstOrDefault(show => show.mMonster == boss) is ActorBossPerform show) show.StartPerform(count);
        else if (boss.m_iDeadPos == GDUtil.myPlay.m_iTableNumExtra) blows[boss] = count;
    }

    internal int? TakeBlows(ZERER_BaseMonster boss) => blows.Remove(boss, out int count) ? count : null;

    public override void UnregisterInstance()
    {
        base.UnregisterInstance();
        ZERER_GlobalData.isPlayingShow = false;
    }

    // ---- who has what

    internal void Arrange()
    {
        if (GameManager.Get() is { } battle) battle.isMonsterPerforming = acts.Count > 0;
        ZERER_GlobalData.isPlayingShow = acts.Count > 0;
        if (acts.Count == 0) CameraCtrl.Get()?.HideUICameraEffect();
        ArrangeCameras();
        ArrangePanels();
        bool music = Shows.Any(show => show.TakesMusic);
        if (GameMonsterManager.Get() is { } field && field.IsPlayingPreformBGM != music) field.IsPlayingPreformBGM = music;
        // What had to wait for them
        if (acts.Count == 0 && GDUtil.myPlayerNode is { } me) GameMessageHandlerUdpNet.ShowHBREffect(me);
    }

    void ArrangeCameras()
    {
        Camera[] views = [.. Shows.Select(show => show.View.Live).OfType<Camera>()];
        HasPicture = views.Length > 0;
        for (int i = 0; i < views.Length; i++) views[i].Enabled = i == views.Length - 1;
        if (battleCamera == null) battleCamera = GameManager.sceneMainCameraObj.Live?.GetComponentsInChildren<Camera>(true).Find(camera => camera.gameObject.Tag == "MainCamera");
        if (battleCamera != null) battleCamera.gameObject.SetActive(views.Length == 0);
    }

    void ArrangePanels()
    {
        HashSet<string> unwanted = [.. Shows.SelectMany(show => show.Panels)];
        foreach (string name in unwanted)
        {
            if (UIManager.Get()?.FindWindow(name) is not { } panel || !panel.IsVisible()) continue;
            panel.Hide();
            hidden.Add(panel);
        }
        foreach (var panel in hidden.FindAll(panel => panel != null && !unwanted.Contains(panel.windowName))) panel.Show();
        hidden.RemoveAll(panel => panel == null || !unwanted.Contains(panel.windowName));
    }
}
