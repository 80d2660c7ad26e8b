/*
 * Builds a complete panel in code: a scrolling list, a slider, an input field and two buttons on a
 * board in the middle of the canvas. Build puts it together from Box, Label and Knob, and hands
 * the rows to List. The world has to exist beforehand, but without an event system, since Build
 * adds one. Tests find the pieces by their names, such as Board, Title, List, Track or the text on
 * a button, so renaming one breaks them.
 */
namespace Tests;

/// A panel with one of everything that a player operates, as a designer would lay it out.
static class PanelDemo
{
    public static readonly Color Sea = Color.Parse("#0A2A35"), Board = Color.Parse("#103C49"), Row = Color.Parse("#164B5A"), Well = Color.Parse("#0C303C"),
        Coral = Color.Parse("#FF7F5C"), Gold = Color.Parse("#F2C66D"), Ink = Color.Parse("#EAF4F4"), Dim = Color.Parse("#8FB6BC");

    static Sprite? round;

    /// A white rectangle with round corners, to be stretched.
    public static Sprite Round => round != null ? round : round = MakeRound(16);

    static Sprite MakeRound(int radius)
    {
        // Two corners and 8 pixels of straight edge between them: 40 for a radius of 16.
        var size = radius * 2 + 8;
        var picture = new Picture(size, size);
        for (var y = 0; y < size; y++)
            for (var x = 0; x < size; x++)
            {
                // Folds the four corners into one: the distance from the middle, less the half
                // side of the inner square on which the rounding begins, 20 - 16 = 4.
                var p = Vector2.Abs(new Vector2(x + .5f, y + .5f) - new Vector2(size / 2f)) - new Vector2(size / 2f - radius);
                // Negative parts are dropped, so along a straight side the distance to that side
                // alone counts. The result is below zero inside the shape and above it outside.
                var distance = Vector2.Max(p, Vector2.Zero).Length() - radius;
                // The edge fades over one pixel. With radius 16, pixel 4, 4 lies .26 outside and
                // gets an alpha of 60, while 5, 5 is full and 0, 0 empty.
                picture[x, y] = new(255, 255, 255, (byte)(Math.Clamp(.5f - distance, 0, 1) * 255));
            }
        return new(new Texture2D(picture), null, new(radius + 2));
    }

    /// <summary>
    /// Places a box by its upper left corner, with y counted downwards from the upper left corner
    /// of the parent. Without a colour it gets no image and serves as a mere frame for others.
    /// </summary>
    public static RectTransform Box(string name, Transform parent, float x, float y, float width, float height, Color? color = null)
    {
        var o = CanvasWorld.New(name, parent);
        var r = (RectTransform)o.transform;
        (r.anchorMin, r.anchorMax, r.pivot) = (new(0, 1), new(0, 1), new(0, 1));
        (r.anchoredPosition, r.sizeDelta) = (new(x, -y), new(width, height));
        if (color is { } c) o.AddComponent<Image>(i => (i.sprite, i.color) = (Round, c));
        return r;
    }

    /// <summary>
    /// Fills its parent, so the place of a text is set by the box around it. It is no target for
    /// pointers, which leaves clicks to the button or field that it lies on.
    /// </summary>
    public static Text Label(Transform parent, string text, int size, Color color, TextAnchor anchor = TextAnchor.MiddleLeft, bool bold = false)
    {
        var t = CanvasWorld.New("Label", parent).AddComponent<Text>(t => (t.text, t.fontSize, t.color, t.alignment, t.bold, t.raycastTarget) = (text, size, color, anchor, bold, false));
        t.rectTransform.Fill();
        return t;
    }

    /// <summary>
    /// The object bears the text of the button as its name, by which tests look it up.
    /// </summary>
    static Button Knob(Transform parent, string text, float x, float y, Color color, Color ink)
    {
        var b = Box(text, parent, x, y, 220, 72, color).gameObject.AddComponent<Button>();
        Label(b.transform, text, 30, ink, TextAnchor.MiddleCenter, true);
        return b;
    }

    public static Canvas Build(int rows)
    {
        new GameObject("Events").AddComponent<EventSystem>();
        var canvas = CanvasWorld.New("Panel").AddComponent<Canvas>();
        canvas.gameObject.AddComponent<CanvasScaler>();
        canvas.gameObject.AddComponent<GraphicRaycaster>();
        var sea = CanvasWorld.New("Sea", canvas.transform).AddComponent<Image>(i => i.color = Sea);
        sea.rectTransform.Fill();

        // Box ties it to the upper left corner; the next step moves anchors and pivot to the
        // middle of the canvas and keeps the size.
        var board = Box("Board", canvas.transform, 0, 0, 1040, 920, Board);
        (board.anchorMin, board.anchorMax, board.pivot, board.anchoredPosition) = (new(.5f), new(.5f), new(.5f), default);
        var title = Box("Title", board, 48, 36, 600, 60);
        Label(title, "渔获记录", 44, Ink, bold: true);
        var count = Box("Count", board, 592, 36, 400, 60);
        // The tag repeats the value of Gold, so the two have to be changed together.
        Label(count, $"共 <color=#F2C66D>{rows:N0}</color> 条", 26, Dim, TextAnchor.MiddleRight);
        List(board, rows);

        Label(Box("Volume", board, 48, 716, 120, 48), "音量", 26, Dim);
        var track = Box("Track", board, 168, 732, 640, 16, Well);
        var slider = track.gameObject.AddComponent<Slider>();
        var fill = CanvasWorld.New("Fill", track).AddComponent<Image>(i => (i.sprite, i.color, i.raycastTarget) = (Round, Gold, false));
        fill.rectTransform.Fill();
        var handle = CanvasWorld.New("Handle", track).AddComponent<Image>(i => (i.sprite, i.color) = (Round, Ink));
        (handle.rectTransform.sizeDelta, handle.rectTransform.anchoredPosition) = (new(36), default);
        (slider.fillRect, slider.handleRect, slider.targetGraphic) = (fill.rectTransform, handle.rectTransform, handle);
        var percent = Label(Box("Percent", board, 848, 716, 144, 48), "", 26, Ink, TextAnchor.MiddleRight);
        // Has to listen before the value is set below: the label starts out empty, and this is
        // what writes into it.
        slider.onValueChanged.AddListener(v => percent.text = $"{v:P0}");
        slider.value = .65f;

        var field = Box("Name", board, 48, 796, 464, 72, Well).gameObject.AddComponent<InputField>();
        var typed = Label(field.transform, "", 28, Ink);
        var hint = Label(field.transform, "给这条鱼起个名字", 28, Dim with { a = .7f });
        // Both get the same margins, so that what is typed begins where the hint stood.
        typed.rectTransform.Fill(24, 0, 24, 0);
        hint.rectTransform.Fill(24, 0, 24, 0);
        (field.textComponent, field.placeholder, field.characterLimit) = (typed, hint, 12);

        // The buttons are 220 wide: this one ends at 756, the next goes from 772 to 992, which
        // leaves the board's margin of 48.
        var cancel = Knob(board, "取消", 536, 796, Row, Ink);
        var confirm = Knob(board, "确定", 772, 796, Coral, Color.Parse("#3A140A"));
        cancel.onClick.AddListener(() => board.gameObject.SetActive(false));
        // The field is read at the moment of the click, not while the panel is built.
        confirm.onClick.AddListener(() => title.GetComponentInChildren<Text>()!.text = $"已记录：{field.text}");
        return canvas;
    }

    /// <summary>
    /// Fills the list row by row. The content starts with no height and is fitted to its rows: 20
    /// of them take 20 * 60 + 19 * 8 = 1352, seen through a port of 540.
    /// </summary>
    static void List(Transform board, int rows)
    {
        var view = Box("List", board, 48, 120, 944, 564, Well).gameObject.AddComponent<ScrollView>();
        var port = Box("View", view.transform, 12, 12, 920, 540);
        port.gameObject.AddComponent<RectMask>();
        var content = Box("Content", port, 0, 0, 920, 0);
        // The heights are not the group's to control, so the rows keep their 60.
        content.gameObject.AddComponent<VerticalLayoutGroup>(g => (g.spacing, g.childControlHeight, g.childForceExpandWidth) = (8, false, true));
        content.gameObject.AddComponent<ContentSizeFitter>(f => f.verticalFit = FitMode.PreferredSize);
        (view.viewport, view.content, view.horizontal) = (port, content, false);

        string[] fish = ["深海灯笼鱼", "赤鳞龙王鲤", "银背金枪鱼", "珊瑚小丑鱼", "远古巨骨舌鱼", "月光水母"], places = ["珊瑚浅滩", "沉船湾", "雾灯礁", "深渊裂谷"];
        // All values follow from i alone, so the same number of rows gives the same list each
        // time. Weights start at 1.2 and stay within 91.1, as the remainder is at most 899.
        for (var i = 0; i < rows; i++)
        {
            var row = Box("Row", content, 0, 0, 920, 60, Row);
            Label(Box("Number", row, 24, 0, 90, 60), $"{i + 1}", 24, Dim);
            Label(Box("Fish", row, 120, 0, 300, 60), fish[i * 7 % fish.Length], 26, Ink);
            Label(Box("Place", row, 430, 0, 240, 60), places[i * 5 % places.Length], 24, Dim);
            Label(Box("Weight", row, 640, 0, 256, 60), $"{(i * 37 % 900 + 12) / 10f:0.0} 公斤", 26, Gold, TextAnchor.MiddleRight);
        }
    }
}
