namespace Tests;

public class PanelStatusTests
{
    static AnimationClip Clip(string name, float length) => new() { Name = name, length = length };

    static UIBasePanel Animated(PanelWorld ui, string name = "Shop")
    {
        var go = new GameObject(name, UIManager.ANCHOR, new RectTransform());
        go.AddComponent<ClipPlayer>(p => p.clips = [Clip("show", .3f), Clip("hide", .2f), Clip("other", 9)]);
        return go.AddComponent<UIBasePanel>();
    }

    [Fact]
    public void A_panel_begins_hidden_and_known_and_shows_with_its_first_clip()
    {
        using var ui = new PanelWorld();
        var panel = Animated(ui);
        Assert.Equal((PanelStatus.ALREADY_LEAVE_SCREEN, false), (panel.m_status, panel.IsVisible()));
        Assert.Same(panel, ui.Manager.FindWindow("UIBasePanel"));
        Assert.Empty(ui.Shown);

        var shows = 0;
        ui.Manager.onPanelShowEvent += _ => shows++;
        panel.Show();
        panel.Show();
        Assert.Equal((PanelStatus.ENTERING_SCREEN, true, 1), (panel.m_status, panel.IsVisible(), shows));
        ui.World.Run(.35);
        Assert.Equal(PanelStatus.ALREADY_ENTER_SCREEN, panel.m_status);

        panel.Hide();
        Assert.Equal((PanelStatus.LEAVEING_SCREEN, true), (panel.m_status, panel.IsVisible()));
        Assert.Empty(ui.Shown);                                  // it has left the order while it still plays
        panel.Show();                                           // and comes back on the way out
        Assert.Equal(PanelStatus.ENTERING_SCREEN, panel.m_status);
        ui.World.Run(1);
        Assert.Equal(PanelStatus.ALREADY_ENTER_SCREEN, panel.m_status);

        panel.Hide();
        ui.World.Run(.3);
        panel.Show();
        ui.World.Run(.2);
        panel.Hide();                                           // while it opens: it still takes its time
        ui.World.Run(.15);
        Assert.True(panel.IsVisible());
        ui.World.Run(.1);
        Assert.False(panel.IsVisible());
        panel.Show();
        ui.World.Run(.5);

        panel.Hide();
        panel.HideInstant();
        Assert.Equal((PanelStatus.ALREADY_LEAVE_SCREEN, false), (panel.m_status, panel.IsVisible()));
        panel.ShowInstant();
        ui.World.Run(1);                                        // the cancelled clip's end does not hide it again
        Assert.True(panel.IsVisible());
    }

    [Fact]
    public void Pointers_reach_a_panel_only_while_it_stands()
    {
        using var ui = new PanelWorld();
        var panel = Animated(ui);
        var heard = 0;
        ui.Manager.onPanelHideEvent += _ => heard++;
        panel.Show();
        panel.OnEventClick(panel.gameObject);                   // no table: must simply be quiet
        Assert.Equal(0, heard);
    }

    [Fact]
    public void Orders_run_through_groups_and_layers_and_leave_room_for_what_lies_inside()
    {
        using var ui = new PanelWorld();
        UIBasePanel normal = ui.Panel("normal"), high = ui.Panel("high", ELayer.NormalHigh), top = ui.Panel("top", group: ELayerGroup.Top), fish = ui.Panel("fish", group: ELayerGroup.UIFish);
        var inside = new GameObject("inside", normal.transform, new RectTransform()).AddComponent<Canvas>(c => (c.overrideSorting, c.sortingOrder) = (true, 7));
        var mask = new GameObject("mask", normal.transform).AddComponent<SpriteMask>(m => (m.backSortingOrder, m.frontSortingOrder) = (2, 9));
        normal.GetComponent<UICanvasGroup>()!.Init(normal.canvas, normal.gameObject);
        foreach (var panel in new[] { top, high, normal, fish }) panel.Show();
        ui.Frame();
        Assert.Equal([0, 500, 1009, 1509], new[] { fish, normal, high, top }.Select(p => p.canvas!.sortingOrder));
        Assert.Equal((507, 502, 509), (inside.sortingOrder, mask.backSortingOrder, mask.frontSortingOrder));

        normal.ChangeLayerOnce(ELayer.Topmost);
        ui.Frame();
        Assert.True(normal.canvas!.sortingOrder > high.canvas!.sortingOrder);
        normal.Hide();
        Assert.Equal(ELayer.Normal, normal.layer);
    }

    [Fact]
    public void Battle_control_returns_when_the_last_blocking_panel_has_gone()
    {
        using var ui = new PanelWorld();
        UIBasePanel one = ui.Panel<UIBasePanel>("one", p => p.stopActorControl = true), two = ui.Panel<UIBasePanel>("two", p => p.stopActorControl = true);
        one.Show();
        two.Show();
        one.Hide();
        Assert.True(ZERER_GlobalData.isStopControl);
        two.Hide();
        Assert.False(ZERER_GlobalData.isStopControl);

        one.Show();
        one.stopActorControl = false;                            // by its script, while it is open
        Assert.False(ZERER_GlobalData.isStopControl);
    }

    [Fact]
    public void While_a_panel_stops_the_control_a_tap_sends_nobody_anywhere()
    {
        using var battle = new BattleWorld();
        var crab = battle.Monster(3001, 3, -5);
        battle.Run(2);
        var panel = new GameObject("still", UIManager.ANCHOR, new RectTransform()).AddComponent<UIBasePanel>(p => p.stopActorControl = true);
        foreach (bool isStopped in new[] { true, false })
        {
            if (isStopped) panel.ShowInstant();
            else panel.HideInstant();
            var from = battle.Self!.GetBodyPos();
            Tap(from + new Vector3(-3, 0, 0));
            Assert.Equal(isStopped, Vector3.Distance(from, battle.Self.GetBodyPos()) < .1f);
            Tap(crab.GetSlotCenter()!.Position);
            Assert.Same(isStopped ? null : crab, battle.Self.attackTarget);
        }

        void Tap(Vector3 place)
        {
            var at = Camera.Main!.WorldToScreen(place);
            battle.Game.TapAt(new(at.X, at.Y));
            battle.Run(.5);
        }
    }

    [Fact]
    public void Idle_panels_are_released_but_not_new_nor_waiting_ones()
    {
        using var ui = new PanelWorld();
        UIBasePanel old = ui.Panel("old"), shop = ui.Panel("shop"), waiting = ui.Panel<UIBasePanel>("waiting", p => p.excludeWindowNameList = ["shop"]);
        shop.Show();
        waiting.Show();
        Assert.False(waiting.IsVisible());
        ui.World.Run(4);
        old.Show();
        old.Hide();
        ui.World.Run(4);
        ui.Manager.UpdateGC();
        Assert.True(old != null);
        ui.World.Run(2);
        ui.Manager.UpdateGC();
        ui.Frame();
        Assert.True(old == null);
        Assert.True(waiting != null && shop != null);
    }

    /// What the clips of the real windows do: one fades in, the other out.
    static AnimationClip Fade(string name, float from, float to)
    {
        var assets = new LooseAssets();
        assets.Add(name + ".anim", $"length = 0.2\ntracks\n  - property=CanvasGroup.alpha keys=\"0: {from}; 0.2: {to}\"\n");
        return assets.Load<AnimationClip>(name)!;
    }

    [Fact]
    public void A_window_that_faded_away_is_seen_when_it_is_shown_at_once()
    {
        using var ui = new PanelWorld();
        var go = new GameObject("Shop", UIManager.ANCHOR, new RectTransform());
        var group = go.AddComponent<CanvasGroup>();
        go.AddComponent<ClipPlayer>(p => p.clips = [Fade("show", 0, 1), Fade("hide", 1, 0)]);
        var panel = go.AddComponent<UIBasePanel>();
        panel.Show();
        ui.World.Run(.3);
        panel.Hide();
        ui.World.Run(.1);
        panel.HideInstant();
        panel.ShowInstant();
        ui.World.Run(.5);
        Assert.Equal((1, true), (group.alpha, panel.IsVisible()));
    }

    [Fact]
    public void A_pooled_widget_takes_its_place_in_the_panel_that_it_comes_to()
    {
        using var ui = new PanelWorld();
        UIBasePanel low = ui.Panel("low"), high = ui.Panel("high", ELayer.Top);
        low.Show();
        high.Show();
        var widget = new GameObject("widget", low.transform, new RectTransform());
        var glow = new GameObject("glow", widget.transform, new RectTransform()).AddComponent<Canvas>(c => (c.overrideSorting, c.sortingOrder) = (true, 3));
        ui.Manager.SetUIWidgetLayer(widget, low.canvas);
        ui.Frame();
        Assert.Equal(low.canvas!.sortingOrder + 3, glow.sortingOrder);
        widget.SetActive(false);
        widget.transform.SetParent(high.transform);
        widget.SetActive(true);
        ui.Manager.SetUIWidgetLayer(widget, high.canvas);
        ui.Frame();
        Assert.Equal(high.canvas!.sortingOrder + 3, glow.sortingOrder);
    }
}
