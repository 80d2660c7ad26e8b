/*
 * Plays pointer and keyboard events to buttons, lists, sliders, fields and dropdowns and checks
 * who answers. Tests add graphics at known places in a CanvasWorld, push events at coordinates
 * counted from the lower left of the window, and compare what listeners recorded. A frame runs
 * before the first event so that there is something to hit. Whatever is to be hit needs a graphic,
 * which is why controls are added to an Image, and a nested canvas needs a raycaster of its own.
 */
namespace Tests;

public class PointerTests
{
    public class Form : Component
    {
        /// <summary>
        /// Each call appends a word and a blank, so both the order and the number of calls can be
        /// read from it.
        /// </summary>
        public string said = "";
        public void OnOK() => said += "ok ";
        public void Pick(int number) => said += $"{number} ";
        public void OnToggle(bool on) => said += $"{on} ";
    }

    [Fact]
    public void A_button_calls_what_its_template_binds()
    {
        using var ui = new CanvasWorld();
        var template = GameObject.NewTemplate("Panel", new RectTransform());
        var form = template.AddComponent<Form>();
        template.AddComponent<Image>();
        // Calls are bound by the name of the method, and the argument is a string: "7" has to
        // reach Pick as the number 7.
        template.AddComponent<Button>(b => b.onClick.calls.AddRange([new() { target = form, method = "OnOK" }, new() { target = form, method = "Pick", argument = "7" }]));
        // The copy's button has to call the copy's form. The bindings name the template's form,
        // which is why that one is checked to have heard nothing.
        var panel = EngineObject.Instantiate(template, ui.Canvas.transform);
        ui.Frame();
        // The middle of the window, where the panel lies as nothing has moved it from the middle
        // of the canvas.
        ui.Click(640, 360);
        Assert.Equal("ok 7 ", panel.GetComponent<Form>()!.said);
        Assert.Equal("", form.said);
        // The press has made the panel the selected object too.
        Assert.Same(panel, EventSystem.Current!.currentSelected);
    }

    [Fact]
    public void A_click_needs_down_and_up_on_the_same_button()
    {
        using var ui = new CanvasWorld();
        var clicks = new List<string>();
        foreach (var (name, x) in new[] { ("left", 0), ("right", 200) })
        {
            ui.Add<Image>(name, x, 0, 100, 100).gameObject.AddComponent<Button>().onClick.AddListener(() => clicks.Add(name));
            ui.Add<Image>("label", 20, 20, 50, 50, ui.Canvas.transform.Find(name));
        }
        ui.Frame();
        ui.Click(40, 40);                                    // on the label: the button above it takes the click
        // Down on the left and up on the right button: neither may count it.
        ui.Push(InputKind.PointerDown, 50, 50);
        ui.Push(InputKind.PointerUp, 250, 50);
        ui.Frame();
        // Shows that the right button works, so its silence before was due to the press having
        // begun elsewhere.
        ui.Click(250, 50);
        Assert.Equal(["left", "right"], clicks);
    }

    /// <summary>
    /// Counts drops. It draws nothing itself and gets an image in the test so that it can be hit.
    /// </summary>
    sealed class Basket : Component, IDrop
    {
        public int Dropped;
        public void OnDrop(PointerData data) => Dropped++;
    }

    /// Nothing of a press is left either, however late in the frame it came.
    [Theory, InlineData(0), InlineData(1), InlineData(2)]
    public void Whoever_leaves_the_window_with_a_button_held_has_neither_pressed_it_nor_dropped_anything(int frames)
    {
        using var ui = new CanvasWorld();
        int bought = 0;
        var button = ui.Add<Image>("buy", 0, 0, 100, 100).gameObject.AddComponent<Button>();
        button.onClick.AddListener(() => bought++);
        var basket = ui.Add<Basket>("basket", 200, 0, 100, 100);
        basket.gameObject.AddComponent<Image>();
        // Something that can be dragged, so that there is a thing to drop on the basket.
        ui.Add<Image>("ware", 400, 0, 100, 100).gameObject.AddComponent<Slider>();
        ui.Frame();
        Leave(() => ui.Push(InputKind.PointerDown, 50, 50));
        Leave(() =>
        {
            ui.Push(InputKind.PointerDown, 450, 50);
            // The drag hangs over the basket when the window is left, where an ordinary release
            // would drop it.
            ui.Push(InputKind.PointerMove, 250, 50);
        });
        Assert.Equal((0, 0), (bought, basket.Dropped));
        // An ordinary click still buys, so it was the leaving that kept the count at 0, and no
        // press is stuck.
        ui.Click(50, 50);
        Assert.Equal(1, bought);

        // Presses, waits the given frames and lets go of everything as a window does that loses
        // its input. One more frame lets that be dealt with.
        void Leave(Action press)
        {
            press();
            ui.World.Frames(frames);
            ui.World.World.Input.ReleaseAll();
            ui.Frame();
            Assert.False(ui.World.World.Input.PointerHeld());
        }
    }

    [Fact]
    public void What_is_drawn_last_is_hit_first_unless_it_is_told_not_to()
    {
        using var ui = new CanvasWorld();
        var below = ui.Add<Image>("below", 0, 0, 100, 100);
        var above = ui.Add<Image>("above", 0, 0, 100, 100);
        ui.Frame();
        // Names the foremost object at 50, 50, or null. The frame makes the latest changes count,
        // and the move puts the pointer itself there, on which the last assertion relies.
        string? Hit()
        {
            ui.Push(InputKind.PointerMove, 50, 50);
            ui.Frame();
            var hits = new List<RaycastResult>();
            EventSystem.Current!.RaycastAll(new() { position = new(50, 50) }, hits);
            return hits.Count > 0 ? hits[0].gameObject!.Name : null;
        }
        Assert.Equal("above", Hit());
        above.gameObject.AddComponent<CanvasGroup>(g => g.blocksRaycasts = false);
        Assert.Equal("below", Hit());

        // A nested canvas with an order of its own lies above the whole sheet.
        var nested = CanvasWorld.New("nested", ui.Canvas.transform).AddComponent<Canvas>(c => (c.overrideSorting, c.sortingOrder) = (true, 5));
        nested.gameObject.AddComponent<GraphicRaycaster>();
        ui.Add<Image>("popup", 0, 0, 2000, 2000, nested.transform).rectTransform.Position = default;
        // Among its siblings it now comes first and would lie at the bottom, so nothing but its
        // order can bring it to the front.
        nested.transform.SetAsFirstSibling();
        Assert.Equal("popup", Hit());
        // Now each of the three is out of play in its own way: this one is no target, the one
        // above lets rays through its group, the popup is switched off.
        below.raycastTarget = false;
        nested.gameObject.SetActive(false);
        Assert.Null(Hit());
        Assert.False(EventSystem.Current!.IsPointerOverObject());
    }

    [Fact]
    public void A_canvas_without_an_order_of_its_own_is_hit_in_that_of_the_one_around_it()
    {
        using var ui = new CanvasWorld();
        var raised = ui.Add<Canvas>("raised", 0, 0, 100, 100);
        (raised.overrideSorting, raised.sortingOrder) = (true, 10);
        // Sets no order, so it belongs to the 10 of the canvas around it. By itself it would have
        // to lose against the 5 of the one that covers it.
        var inside = ui.Add<Canvas>("inside", 0, 0, 100, 100, raised.transform);
        var button = ui.Add<Image>("button", 0, 0, 100, 100, inside.transform);
        foreach (var canvas in new[] { raised, inside }) canvas.gameObject.AddComponent<GraphicRaycaster>();
        var covered = ui.Add<Canvas>("covered", 0, 0, 100, 100);
        (covered.overrideSorting, covered.sortingOrder) = (true, 5);
        covered.gameObject.AddComponent<GraphicRaycaster>();
        ui.Add<Image>("below", 0, 0, 100, 100, covered.transform);
        ui.Frame();
        var hits = new List<RaycastResult>();
        EventSystem.Current!.RaycastAll(new() { position = new(50, 50) }, hits);
        // Hits come with the foremost first.
        Assert.Same(button.gameObject, hits[0].gameObject);
    }

    [Fact]
    public void What_is_pointed_at_is_drawn_brighter_than_white()
    {
        using var ui = new CanvasWorld();
        ui.Add<Image>("white", 0, 0, 100, 100).gameObject.AddComponent<Button>();
        ui.Frame();
        // What goes beyond white is carried in the y of the vertex normal; 0 means no extra light.
        float Glow() => ui.Canvas.Sheets[0].Vertices[0].normal.Y;
        Assert.Equal(0, Glow());
        ui.Push(InputKind.PointerMove, 50, 50);
        // The brightening takes its time, so it is given more than one frame.
        ui.World.Run(.3);
        Assert.InRange(Glow(), .1f, .5f);
    }

    [Fact]
    public void A_list_is_dragged_by_the_buttons_in_it_which_then_take_no_click()
    {
        using var ui = new CanvasWorld();
        var view = ui.Add<Image>("view", 0, 0, 200, 200).gameObject.AddComponent<ScrollView>();
        view.gameObject.AddComponent<RectMask>();
        var list = ui.Add<VerticalLayoutGroup>("list", 0, 0, 200, 0, view.transform);
        (list.childControlHeight, list.childForceExpandWidth, list.rectTransform.pivot) = (false, true, new(0, 1));
        list.gameObject.AddComponent<ContentSizeFitter>(f => f.verticalFit = FitMode.PreferredSize);
        var clicks = 0;
        for (var i = 0; i < 20; i++) ui.Add<Image>("row", 0, 0, 200, 50, list.transform).gameObject.AddComponent<Button>().onClick.AddListener(() => clicks++);
        (view.content, view.horizontal) = (list.rectTransform, false);
        ui.Frame();
        // 1 is the top of the list, 0 its end.
        view.verticalNormalizedPosition = 1;
        ui.Frame();
        Assert.Equal(1000, list.rectTransform.rect.height);

        // Pulled up by 100 of 800, the position falls from 1 to about .875, and lower if the list
        // glides on. The press begins on a row's button, which must not take it for a click.
        ui.Drag(new(100, 50), new(100, 150));
        Assert.Equal(0, clicks);
        Assert.InRange(view.verticalNormalizedPosition, .5f, .9f);
        ui.World.Run(3);                                      // it glides on and comes to rest
        var rest = view.verticalNormalizedPosition;
        ui.World.Run(.5);
        // Compared exactly: at rest it may not even creep.
        Assert.Equal(rest, view.verticalNormalizedPosition);

        view.verticalNormalizedPosition = 0;
        ui.Frame();
        ui.Drag(new(100, 50), new(100, 190));                  // pulled beyond its end it springs back
        ui.World.Run(2);
        Assert.Equal(0, view.verticalNormalizedPosition, 3);
        // A press that does not move is a click again, even after the drags.
        ui.Click(100, 100);
        Assert.Equal(1, clicks);
        // The list stands at its end and reaches up far beyond the view's 200, so there is a row
        // at this place, just not one that is seen.
        ui.Click(100, 250);                                   // rows above the view's edge are cut off, for pointers too
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void Sliders_follow_the_pointer_and_toggles_of_a_group_give_way()
    {
        using var ui = new CanvasWorld();
        var slider = ui.Add<Image>("slider", 100, 100, 200, 20).gameObject.AddComponent<Slider>();
        var values = new List<float>();
        slider.onValueChanged.AddListener(values.Add);
        ui.Frame();
        // The slider goes from 100 to 300. The press at 150 gives the first value, 50 / 200 = .25,
        // and 500 lies far beyond the end, where the value stops at 1.
        ui.Drag(new(150, 110), new(500, 110), 2);
        Assert.Equal(1, slider.value);
        Assert.Equal(.25f, values[0], 3);

        var group = ui.Canvas.gameObject.AddComponent<ToggleGroup>();
        var toggles = Enumerable.Range(0, 3).Select(i => ui.Add<Image>($"t{i}", i * 50, 0, 40, 40).gameObject.AddComponent<Toggle>(t => t.group = group)).ToArray();
        toggles[0].isOn = true;
        ui.Frame();
        // The toggles are 40 wide and begin at 0, 50 and 100, so 70 is on the second.
        ui.Click(70, 20);
        Assert.Equal([false, true, false], toggles.Select(t => t.isOn));
        ui.Click(70, 20);                                     // one stays on
        Assert.True(toggles[1].isOn);
    }

    [Fact]
    public void Each_finger_has_its_own_press()
    {
        using var ui = new CanvasWorld();
        var slider = ui.Add<Image>("slider", 100, 100, 200, 20).gameObject.AddComponent<Slider>();
        var clicks = 0;
        ui.Add<Image>("button", 0, 300, 100, 100).gameObject.AddComponent<Button>().onClick.AddListener(() => clicks++);
        ui.Frame();
        // Finger 1 drags the slider while finger 2 presses the button; both are down at once and
        // must not take over each other's press.
        ui.Push(InputKind.PointerDown, 110, 110, 1);
        ui.Push(InputKind.PointerMove, 200, 110, 1);
        ui.Push(InputKind.PointerDown, 50, 350, 2);
        ui.Frame();
        Assert.True(EventSystem.Current!.IsPointerOverObject(2));
        ui.Push(InputKind.PointerUp, 50, 350, 2);
        ui.Push(InputKind.PointerMove, 250, 110, 1);
        ui.Frame();
        // Finger 1 went on to 250: 150 of 200 is .75. The click came from finger 2.
        Assert.Equal((1, .75f), (clicks, slider.value));
        // A finger that was lifted is over nothing, though its last place still has the button.
        Assert.False(EventSystem.Current!.IsPointerOverObject(2));
    }

    [Fact]
    public void An_input_field_takes_what_is_typed_where_the_caret_stands()
    {
        using var ui = new CanvasWorld();
        var box = ui.Add<Image>("name", 0, 0, 300, 40);
        var text = ui.Add<Text>("text", 10, 0, 280, 40, box.transform);
        // The limit of 6 counts halves of characters, as strings do.
        var field = box.gameObject.AddComponent<InputField>(f => (f.textComponent, f.characterLimit) = (text, 6));
        var ended = "";
        field.onEndEdit.AddListener(s => ended = s);
        ui.Frame();
        ui.Type("lost");                                      // nobody listens yet
        ui.Click(200, 20);
        ui.Type("渔夫");
        // Puts the caret between the two characters, where the next text has to go.
        ui.Press(Key.Left);
        ui.Type("大😀");
        Assert.Equal("渔大😀夫", field.text);
        ui.Press(Key.Backspace);                              // a character of two halves goes as one
        Assert.Equal("渔大夫", field.text);
        // Three characters are there, so three of the five still fit. They go in at the caret, and
        // the rest is dropped.
        ui.Type("一二三四五");
        Assert.Equal("渔大一二三夫", field.text);
        Assert.Equal(field.text, text.text);
        ui.Press(Key.Return);
        // Return ends the editing: listeners get the final text and the field gives up the focus.
        Assert.Equal(field.text, ended);
        Assert.False(field.isFocused);
    }

    /// <summary>
    /// Makes a box 40 high with its text 10 in from either side, so the text of a field at x 0
    /// begins at 10.
    /// </summary>
    static InputField Field(CanvasWorld ui, string name, float y, float width = 300)
    {
        var box = ui.Add<Image>(name, 0, y, width, 40);
        var text = ui.Add<Text>("text", 10, 0, width - 20, 40, box.transform);
        return box.gameObject.AddComponent<InputField>(f => f.textComponent = text);
    }

    [Fact]
    public void Fields_are_filled_in_by_the_keyboard_alone()
    {
        using var ui = new CanvasWorld();
        InputField account = Field(ui, "account", 100), password = Field(ui, "password", 0);
        ui.Frame();
        ui.Click(200, 120);
        ui.Type("渔夫 Ann");
        // Tab moves on to the password below, with no click in between.
        ui.Press(Key.Tab);
        ui.Type("1234");
        Assert.Equal(("渔夫 Ann", "1234", true), (account.text, password.text, password.isFocused));

        // Faster than a frame: what was held counts, not what is held by now.
        var clipboard = "";
        (Device.ReadClipboard, Device.WriteClipboard) = (() => clipboard, s => clipboard = s);
        var input = ui.World.World.Input;
        // All of this falls into one frame. Shift and Tab go back to the account, although Shift
        // is up again when the frame runs.
        input.PushKey(Key.LeftShift, true);
        input.PushKey(Key.Tab, true);
        input.PushKey(Key.LeftShift, false);
        input.PushKey(Key.LeftControl, true);
        // Arriving by Tab has selected the whole text, so it is cut and then pasted twice, which
        // gives the doubled name.
        foreach (var key in new[] { Key.X, Key.V, Key.V }) input.PushKey(key, true);
        input.PushKey(Key.LeftControl, false);
        ui.Frame();
        Assert.Equal("渔夫 Ann渔夫 Ann", account.text);
    }

    /// A text of 100,000 characters once held the client up for half a minute.
    [Theory, InlineData(20, 20), InlineData(0, 1000)]
    public void Pasting_a_long_text_costs_no_more_than_reading_it(int byteLimit, int kept)
    {
        using var ui = new CanvasWorld();
        var field = Field(ui, "account", 0);
        field.byteLimit = byteLimit;
        ui.Frame();
        ui.Click(200, 20);
        Device.ReadClipboard = static () => new('x', 100_000);
        ui.World.World.Input.PushKey(Key.LeftControl, true);
        ui.World.World.Input.PushKey(Key.V, true);
        // Taken after the keys are queued, so that just the frame which pastes is measured.
        long before = GC.GetAllocatedBytesForCurrentThread();
        ui.Frame();
        Assert.Equal(new string('x', kept), field.text);
        // The pasted string alone is about 200 kB. Ten million bytes allow some fifty copies of
        // it, but not one for each character.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 10_000_000);
    }

    /// What an input method is still working on are the same letters, and it must not learn them either.
    [Fact]
    public void A_password_is_never_readable_not_even_while_it_is_composed()
    {
        using var ui = new CanvasWorld();
        InputField account = Field(ui, "account", 100), password = Field(ui, "password", 0);
        password.contentType = ContentType.Password;
        ui.Frame();
        var input = ui.World.World.Input;
        // The password stands between two turns of the account, so the mark of secrecy has to go
        // on and off again.
        foreach (var (field, shown, isSecret) in new[] { (account, "haige", false), (password, "●●●●●", true), (account, "haige", false) })
        {
            ui.Click(200, field.transform.Position.Y + 20);
            // Not part of the field's text yet, but shown in it, here as five letters or five
            // dots.
            input.Push(new(InputKind.Composition) { Text = "haige" });
            ui.Frame();
            Assert.Equal((shown, isSecret), (field.textComponent!.text, input.TextIsSecret));
        }
    }

    [Fact]
    public void The_tab_key_in_a_field_that_was_switched_off_meanwhile_harms_nobody()
    {
        using var ui = new CanvasWorld();
        var field = Field(ui, "name", 0);
        ui.Frame();
        ui.Click(200, 20);
        // The field still has the focus when it is switched off, so the Tab key meets one that
        // cannot be used.
        field.interactable = false;
        ui.Press(Key.Tab);
        field.interactable = true;
        // Typed without another click: the focus has stayed, and the Tab has neither moved it nor
        // left a character.
        ui.Type("a");
        Assert.Equal("a", field.text);
    }

    [Fact]
    public void A_field_works_again_after_its_panel_was_closed_over_it()
    {
        using var ui = new CanvasWorld();
        var field = Field(ui, "name", 0);
        ui.Frame();
        // Twice the same, so the second letter comes after a closing with the focus still in the
        // field. The click right of the text puts the caret behind the first letter.
        foreach (var letter in "ab")
        {
            ui.Click(200, 20);
            ui.Type(letter.ToString());
            field.gameObject.SetActive(false);
            ui.Frame();
            field.gameObject.SetActive(true);
            ui.Frame();
        }
        Assert.Equal("ab", field.text);
    }

    [Fact]
    public void A_text_too_long_for_its_field_moves_with_the_caret()
    {
        using var ui = new CanvasWorld();
        // The text has 80 of the 100 to show itself in, from 10 to 90, too little for ten
        // characters.
        var field = Field(ui, "name", 0, 100);
        ui.Frame();
        ui.Click(50, 20);
        ui.Type("一二三四五六七八九十");
        // Searched among inactive objects too, so it is found whether or not it is shown at the
        // moment.
        var caret = field.GetComponentsInChildren<Image>(true).Find(i => i.Name == "Caret")!;
        // Typing leaves the caret at the end, which has to be in sight at the right edge of the
        // text.
        Assert.InRange(caret.transform.Position.X, 80, 90);
        ui.Click(85, 20);                                     // beside the last character that is seen
        ui.Press(Key.Backspace);
        // The click was resolved against the moved text: it came behind the last character, so
        // that is the one which goes.
        Assert.Equal("一二三四五六七八九", field.text);
        // Back at the start, the text returns to its first place with the caret at its left edge.
        ui.Press(Key.Home);
        Assert.Equal(10, caret.transform.Position.X, 1);
    }

    [Fact]
    public void Masks_cut_off_clicks_too_but_not_what_lies_above_them()
    {
        using var ui = new CanvasWorld();
        var frame = ui.Add<Image>("frame", 0, 0, 100, 100);
        frame.gameObject.AddComponent<Mask>();
        var clicks = 0;
        ui.Add<Image>("wide", 0, 0, 400, 100, frame.transform).gameObject.AddComponent<Button>().onClick.AddListener(() => clicks++);
        var view = ui.Add<RectMask>("view", 0, 200, 200, 100);
        // It lies within the mask in the tree, but has an order of its own and so lies above it.
        // Neither drawing nor clicks may be cut.
        var popup = CanvasWorld.New("popup", view.transform).AddComponent<Canvas>(c => (c.overrideSorting, c.sortingOrder) = (true, 9));
        popup.gameObject.AddComponent<GraphicRaycaster>();
        var option = ui.Add<Image>("option", 200, 0, 100, 100, popup.transform);
        ui.Frame();
        ui.Click(50, 50);
        // On the wide button, but outside the frame of 100 that masks it.
        ui.Click(300, 50);
        Assert.Equal(1, clicks);
        // The option begins at 200, where the view ends, so it lies wholly outside the mask.
        ui.Click(option.transform.Position.X + 50, option.transform.Position.Y + 50);
        Assert.True(EventSystem.Current!.IsPointerOverObject());
        // The popup has a sheet of its own, and the option's one quad is in it with all 6 indices.
        Assert.Equal(6, ui.Canvas.Sheets[1].Parts[0].Count);
    }

    [Fact]
    public void A_dropdown_opens_over_everything_and_closes_with_a_choice_or_a_click_beside_it()
    {
        using var ui = new CanvasWorld();
        var view = ui.Add<RectMask>("view", 100, 300, 200, 40);
        var box = ui.Add<Image>("quality", 0, 0, 200, 40, view.transform);
        var caption = ui.Add<Text>("caption", 0, 0, 200, 40, box.transform);
        var list = ui.Add<VerticalLayoutGroup>("list", 0, -120, 200, 120, box.transform);
        list.childForceExpandWidth = true;
        // The pattern for an entry: the list is handed to the dropdown as its template, and each
        // option takes the place of such a row, 40 high.
        var option = ui.Add<Image>("option", 0, 0, 200, 40, list.transform).gameObject;
        option.AddComponent<Toggle>();
        option.AddComponent<LayoutElement>(e => e.preferredHeight = 40);
        ui.Add<Text>("label", 0, 0, 200, 40, option.transform);
        var chosen = new List<int>();
        var dropdown = box.gameObject.AddComponent<Dropdown>(d => (d.captionText, d.template) = (caption, list.rectTransform));
        dropdown.onValueChanged.AddListener(chosen.Add);
        dropdown.AddOptions(["流畅", "标准", "精致"]);
        var behind = 0;
        // Lies just where the list opens, from 180 to 300, and so counts each click that the open
        // list fails to keep.
        ui.Add<Image>("behind", 100, 180, 200, 120).gameObject.AddComponent<Button>().onClick.AddListener(() => behind++);
        ui.Frame();
        // The first option is shown from the start, without a call to the listeners: the list of
        // choices holds nothing but the 2 later on.
        Assert.Equal("流畅", caption.text);

        // The click falls on the box, and a further frame lets the list take its place before it
        // is clicked.
        void Open()
        {
            ui.Click(200, 320);
            ui.Frame();
        }
        Open();
        ui.Click(200, 200);                                   // the third, outside of the view that the box lies in
        // Three rows of 40 end at 180, so 200 is on the third, whose index is 2.
        Assert.Equal(("2", "精致", 0), (string.Join(" ", chosen), caption.text, behind));
        Open();
        ui.Click(200, 200);                                   // what is chosen already closes it too
        // The list is gone, so the same place now reaches the button behind it.
        ui.Click(200, 200);
        Assert.Equal(1, behind);
        Open();
        ui.Click(900, 600);
        ui.Click(200, 200);
        // The click beside the list closed it without a choice, and the one after that went
        // through to the button. Choosing the same option again had told nobody, so there is still
        // one choice.
        Assert.Equal((1, 2), (chosen.Count, behind));
    }
}
