/*
 * Checks panels, the message box, panels with motion and the bone lookup in small worlds made on
 * the spot. Panel and box come from two prefabs written out below as text and packed by Game;
 * where clicks matter, a WidgetWorld turns coordinates into hits on the colliders of those
 * prefabs. A panel depends on static state: s_panelInfo must be set before GetInstance, and
 * Display must run before the clicks. Time passes only through Frame and Run, so whatever a test
 * expects to happen later needs one of them first.
 */
namespace Tests;

public class BasePanelTests
{
    /// <summary>
    /// Its widget fields are matched with objects of the same name in the prefab. OnClick only
    /// writes down who was clicked, in order, so one string shows both which buttons reached the
    /// panel and which did not.
    /// </summary>
    public class Sea : SingletonPanel<Sea>
    {
        public UIButton? btn_go, btn_set;
        public UISprite? btn_sprite, wdt_hidden;
        public UILabel? lb_name;
        public string said = "";
        public override void OnClick(GameObject go) => said += go.Name + " ";
    }

    /// <summary>
    /// Each object is a special case. The outer lb_name carries no UILabel, so the search must go
    /// on to the inner one; btn_set is already wired by the prefab; btn_sprite has a collider but
    /// no UIButton; wdt_hidden is inactive and stays unbound. The x positions -200, 0 and 200 are
    /// the ones the tests click.
    /// </summary>
    const string Panel = """
        object Sea layer=Widgets
          RectTransform sizeDelta=1280,720
          UIPanel
          BasePanelTests.Sea
            btn_set = @btn_set
          object lb_name
            UISprite
            object lb_name
              UILabel text="right"
          object btn_go
            RectTransform anchoredPosition=-200,0
            UISprite
            UIButton
            BoxCollider
          object btn_set
            RectTransform anchoredPosition=0,0
            UISprite
            UIButton
            BoxCollider
          object btn_sprite
            RectTransform anchoredPosition=200,0
            UISprite
            BoxCollider
          object wdt_hidden active=false
            UISprite
        """;

    /// <summary>
    /// Shade is larger than the screen and has a collider, so it catches clicks beside the buttons.
    /// The cancel button lies at -200, just where the panel has btn_go; a click there tells whether
    /// the box lets anything through.
    /// </summary>
    const string Box = """
        object MOXA_MessageBox layer=Widgets
          RectTransform sizeDelta=1280,720
          UIPanel sortingOrder=30
          MOXA_MessageBox m_lbTxt=@m_lbTxt m_lbTime=@m_lbTime m_btnOk=@m_btnOk m_btnCancle=@m_btnCancle
          object Shade
            RectTransform sizeDelta=3000,3000
            UISprite
            BoxCollider
          object m_lbTxt
            UILabel
          object m_lbTime
            UILabel
          object m_btnOk
            RectTransform anchoredPosition=200,0
            UISprite
            BoxCollider
            UIButton
              onClick
                - target=@MOXA_MessageBox:MOXA_MessageBox method=OnBtnOk
          object m_btnCancle
            RectTransform anchoredPosition=-200,0
            UISprite
            BoxCollider
            UIButton
              onClick
                - target=@MOXA_MessageBox:MOXA_MessageBox method=OnBtnCancle
        """;

    static PackedGame Game() => new PackedGame(("sea/Sea.prefab", Panel), ("sea/MOXA_MessageBox.prefab", Box)).Pack().Start();

    [Fact]
    public void A_panel_finds_its_widgets_and_hears_its_buttons()
    {
        using var game = Game();
        using var world = new WidgetWorld(game.World);
        var root = new GameObject("root");
        // The scale differs from one only to show that it is handed on to the new instance.
        Sea.s_panelInfo = new("Sea_prefab", root) { m_localScale = new(2, 1, 1) };
        var sea = Sea.GetInstance()!;
        Assert.Same(sea, Sea.GetInstance());
        Assert.Equal((false, "Sea_prefab", new Vector3(2, 1, 1)), (sea.gameObject.ActiveSelf, sea.Name, sea.transform.LocalScale));
        Assert.Equal("right", sea.lb_name!.text);
        Assert.True(sea.wdt_hidden == null);
        // At scale 2 the outer buttons would lie at -400 and 400, and the clicks below would miss
        // them.
        sea.transform.LocalScale = Vector3.One;
        sea.Display();
        world.Frame();
        foreach (var x in new[] { -200, 0, 200 }) world.Click(x, 0);
        Assert.Equal("btn_go btn_sprite ", sea.said);           // btn_set was set by the template, and is the template's
        // While the panel is still entering, a click is swallowed, so the string must not grow.
        sea.m_status = BasePanelU5.PanelStatus.ENTERING_SCREEN;
        world.Click(-200, 0);
        Assert.Equal("btn_go btn_sprite ", sea.said);

        // The old instance went with its scene; GetInstance must notice that and build another
        // instead of returning the dead one.
        game.NewScene();
        Sea.s_panelInfo = new("Sea_prefab", null);
        Assert.NotSame(sea, Sea.GetInstance());
    }

    [Fact]
    public void The_message_box_answers_and_what_lies_below_does_not()
    {
        using var game = Game();
        using var world = new WidgetWorld(game.World);
        Sea.s_panelInfo = new("Sea_prefab", null);
        var sea = Sea.GetInstance()!;
        sea.Display();
        var answers = new List<string>();
        // The text's "!@" becomes a line break, a time of 0 hides the clock, and MSG_BOX_OK leaves
        // no cancel button.
        var box = MOXA_MessageBox.Show(null, "一!@二", 0, MOXA_MessageBox.TYPE.MSG_BOX_OK, b => answers.Add($"first {b}"), 0)!;
        world.Frame();
        Assert.Equal(("一\n二", false, false), (box.m_lbTxt!.text, box.m_lbTime!.gameObject.ActiveSelf, box.m_btnCancle!.gameObject.ActiveSelf));
        world.Click(-200, 0);                                   // the button of the panel below
        Assert.Empty(answers);

        // The answer opens the next box; the former one goes at the end of the frame and must not forget it.
        MOXA_MessageBox.Show(null, "三", 0, MOXA_MessageBox.TYPE.MSG_BOX_OK_CANCLE, b =>
        {
            answers.Add($"second {b}");
            MOXA_MessageBox.Show(null, "四", 0, MOXA_MessageBox.TYPE.MSG_BOX_OK, b => answers.Add($"third {b}"), 0);
        }, 0);
        world.Frame();
        world.Click(200, 0);
        Assert.Equal(["second 1"], answers);
        world.Frame();
        // Three boxes have been shown by now, yet one root is left: each Show displaces the box
        // before it, and a frame clears the remains away.
        Assert.Single(world.World.World.Scene.Roots, r => r.Name.StartsWith("MOXA_MessageBox"));
        MOXA_MessageBox.CloseTips();
        world.Frame();
        world.Click(-200, 0);
        // The panel heard only the last click, after CloseTips had taken the box away. The count
        // stays at 1 because neither a displaced box nor a closed one calls its answer.
        Assert.Equal(("btn_go ", 1), (sea.said, answers.Count));
    }

    /// <summary>
    /// The last argument of Show picks the answer when time runs out, 1 for OK and 0 for cancel,
    /// but only if both buttons exist. With a single button that button's answer wins: MSG_BOX_OK
    /// with auto 0 still gives 1.
    /// </summary>
    [Theory]
    [InlineData(MOXA_MessageBox.TYPE.MSG_BOX_OK_CANCLE, 0, 0)]
    [InlineData(MOXA_MessageBox.TYPE.MSG_BOX_OK_CANCLE, 1, 1)]
    [InlineData(MOXA_MessageBox.TYPE.MSG_BOX_OK, 0, 1)]
    [InlineData(MOXA_MessageBox.TYPE.MSG_BOX_CANCLE, 0, 0)]
    public void A_box_with_a_clock_answers_by_itself(MOXA_MessageBox.TYPE type, int auto, int expected)
    {
        using var game = Game();
        var answers = new List<int>();
        var box = MOXA_MessageBox.Show(null, "", 3, type, answers.Add, auto)!;
        // Of 3 seconds 1.5 are gone and the label says 2; at 2.5 nothing has been answered yet, at
        // 3.5 the answer is in.
        game.World.Run(1.5);
        Assert.Equal("2", box.m_lbTime!.text);
        game.World.Run(1);
        Assert.Empty(answers);
        game.World.Run(1);
        Assert.Equal([expected], answers);
    }

    /// <summary>
    /// Both overrides assign their values inside a comparison that comes out true, which switches
    /// the tween on. The move starts 100 to the side and keeps the duration passed in; the fade
    /// starts at 0 and takes half a second.
    /// </summary>
    public class Gate : BasePanelU5
    {
        protected override bool SetMoveTween(ref float offsetX, ref float offsetY, ref float duration, ref Ease method) => (offsetX = 100) > 0;
        protected override bool SetAlphaTween(ref float startAlpha, ref float endAlpha, ref float duration, ref Ease method) => (duration = .5f) > (startAlpha = 0);
    }

    [Fact]
    public void A_panel_with_motion_is_there_when_all_of_it_has_ended()
    {
        using var world = new WidgetWorld();
        var gate = WidgetWorld.Panel("gate", 0).gameObject.AddComponent<Gate>();
        // InitBase already puts the panel at the start of its tweens, hence x 100 and alpha 0
        // before it enters.
        gate.InitBase();
        gate.gameObject.SetActive(false);
        Assert.Equal((100f, 0f), (gate.transform.LocalPosition.X, gate.GetComponent<CanvasGroup>()!.alpha));
        gate.EnterScene();
        // At 0.7 seconds the fade is over but the move is not, so the status may not change yet;
        // at 1.1 both have ended.
        world.World.Run(.7);
        Assert.Equal((1f, BasePanelU5.PanelStatus.ENTERING_SCREEN), (gate.GetComponent<CanvasGroup>()!.alpha, gate.m_status));
        world.World.Run(.4);
        Assert.Equal((0f, BasePanelU5.PanelStatus.ALREADY_ENTER_SCREEN), (gate.transform.LocalPosition.X, gate.m_status));
        gate.LeaveScene();
        world.World.Run(1.1);
        Assert.Equal((false, BasePanelU5.PanelStatus.ALREADY_LEAVE_SCREEN), (gate.gameObject.ActiveSelf, gate.m_status));
    }

    [Fact]
    public void A_bone_is_found_below_the_first_child_before_its_brother()
    {
        using var world = new TestWorld();
        var root = new GameObject("num").transform;
        var first = new GameObject("first", root);
        var deep = new GameObject("num", new GameObject("middle", first.transform).transform);
        _ = new GameObject("num", root);
        // The root is called "num" too but does not count. The search goes all the way down the
        // first child before it looks at the second, so the deeper object wins.
        Assert.Same(deep.transform, TransforUtil.GetBone("num", root, true));
        deep.Name = "other";
        // With true the earlier find is remembered and returned even though its name has changed;
        // with false the tree is searched again and yields the second child.
        Assert.Same(deep.transform, TransforUtil.GetBone("num", root, true));
        Assert.Same(root.GetChild(1), TransforUtil.GetBone("num", root, false));
    }
}
