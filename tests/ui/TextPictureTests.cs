namespace Tests;

public sealed class TextPictureTests
{
    const string Words = "深海猎场 Hunt +240";

    /// Every effect on the same words, over dark and light ground. The picture is for people; the test asks whether each
    /// effect shows its colours on both grounds, and whether masks hold it.
    [Fact]
    public void Every_text_effect_shows_on_dark_and_light_ground()
    {
        using var world = new TestWorld(display: new SdlWindow("texts", 1280, 720, "offscreen"));
        new GameObject("Eye").AddComponent<Camera>(c => (c.clear, c.background) = (ClearMode.Color, new Color(.08f, .12f, .2f)));
        var canvas = CanvasWorld.New("Canvas").AddComponent<Canvas>();
        Place(CanvasWorld.New("Light", canvas.transform).AddComponent<Image>(i => i.color = new(.85f, .9f, .95f)), 640, 0, 640, 720);

        Color red = new(.9f, .1f, .1f), yellow = new(1, .9f, .2f), blue = new(.1f, .2f, .8f);
        (string Name, Action<Text> Dress, Color Seen)[] effects =
        [
            ("outline 3", t => t.gameObject.AddComponent<Text2DOutline>(o => (o.OutlineWidth, o.OutlineColor) = (3, red)), red),
            ("outline 1.5", t => t.gameObject.AddComponent<Text2DOutlineMask>(o => (o.OutlineWidth, o.OutlineColor) = (1.5f, blue)), blue),
            ("shadow with an outline", t => t.gameObject.AddComponent<Text2DOutlineMask>(o =>
            {
                (o.OutlineWidth, o.OutlineColor, o.BUseShadow, o.ShadowOutlineWidth, o.ShadowOutlineColor, o.ShadowOutlineOffset) = (2, blue, true, 2, red, new(5, -5));
                o.ShadowGradient = new(yellow, yellow);
            }), red),
            ("gradient", t => t.gameObject.AddComponent<Text2DOutline>(o => (o.OutlineWidth, o.OutlineColor, o.BUseTextGradient, o.TextGradient) = (2, blue, true, new(yellow, red))), blue),
            ("grey", t => { t.color = yellow; t.gameObject.AddComponent<Text2DOutline>(o => (o.OutlineWidth, o.OutlineColor) = (2, red)); UIGray.ChangeToGray(t); }, new(.34f, .34f, .34f)),
            ("grey, other outlines", t =>
            {
                t.color = yellow;
                if (t.rectTransform.anchoredPosition.X < 640) t.gameObject.AddComponent<Text2DOutlineMask>(o => (o.OutlineWidth, o.OutlineColor) = (2, red));
                else t.gameObject.AddComponent<UGUIOutline>(o => (o.OutlineWidth, o.OutlineColor) = (2, red));
                UIGray.ChangeToGray(t);
            }, new(.34f, .34f, .34f)),
            ("outline in the mesh", t => t.gameObject.AddComponent<UGUIOutline>(o => (o.OutlineWidth, o.OutlineColor) = (2.5f, red)), red),
            ("gradient at 90 degrees", t => t.gameObject.AddComponent<UGUIGradient>(g => (g.m_startColor, g.m_endColor, g.m_angle) = (red, blue, 90)), default),
            ("letter spacing", t => t.gameObject.AddComponent<TextSpacing>(s => s.Spacing = 6), default),
            ("spacing, then an outline", t => { t.gameObject.AddComponent<QUMO.TextSpacing>(s => s.spacing_x = 4); t.gameObject.AddComponent<UGUIOutline>(o => (o.OutlineWidth, o.OutlineColor) = (2, blue)); }, blue),
            ("underline", t => t.gameObject.AddComponent<TextUnderLine>(u => u.targetText = t), default),
            ("below a mask", t =>
            {
                t.gameObject.AddComponent<Text2DOutlineMask>(o => (o.OutlineWidth, o.OutlineColor) = (2, red));
                var hole = CanvasWorld.New("Hole", t.transform.Parent).AddComponent<Image>();
                Place(hole, t.rectTransform.anchoredPosition.X, t.rectTransform.anchoredPosition.Y, 200, 50);
                hole.gameObject.AddComponent<Mask>().showMaskGraphic = false;
                t.transform.SetParent(hole.transform);
            }, red),
        ];
        var shown = new List<(string Name, Color Seen, int X, int Y)>();
        for (var i = 0; i < effects.Length; i++)
            foreach (var x in new[] { 20, 660 })
            {
                var y = 720 - 56 * (i + 1);
                Place(CanvasWorld.New("Name", canvas.transform).AddComponent<Text>(t => (t.text, t.fontSize, t.color) = (effects[i].Name, 14, new(.5f, .55f, .6f))), x + 380, y, 240, 40);
                var text = CanvasWorld.New(effects[i].Name, canvas.transform).AddComponent<Text>(t => (t.text, t.fontSize, t.color) = (Words, 34, x < 640 ? Color.White : new(.95f, .95f, .95f)));
                Place(text, x, y, 370, 50);
                effects[i].Dress(text);
                shown.Add((effects[i].Name, effects[i].Seen, x, y));
            }
        world.Frames(5);
        var picture = world.World.Part<Drawing>().ReadScreen()!;
        Directory.CreateDirectory("out");
        File.WriteAllBytes("out/texts.png", picture.ToPng());

        foreach (var (name, seen, x, y) in shown)
            if (seen != default) Assert.True(Count(x, y, 370, seen) > 60, $"{name} at {x}: too little of its colour");
        Assert.Equal(0, Count(20 + 204, shown[^1].Y, 160, red));
        Assert.Empty(world.Complaints);

        int Count(int x, int y, int width, Color color)
        {
            var found = 0;
            for (var i = x; i < x + width; i++)
                for (var k = y - 5; k < y + 50; k++)
                {
                    Color c = picture[i, k];
                    if (Math.Abs(c.r - color.r) + Math.Abs(c.g - color.g) + Math.Abs(c.b - color.b) < .15f) found++;
                }
            return found;
        }
    }

    static void Place(Graphic graphic, float x, float y, float width, float height)
    {
        var r = graphic.rectTransform;
        (r.anchorMin, r.anchorMax, r.pivot) = (default, default, default);
        (r.anchoredPosition, r.sizeDelta) = (new(x, y), new(width, height));
    }
}
