namespace Tests;

public sealed class TextEffectTests
{
    /// A glyph of 10 × 20 whose texture lies from .25 to .5, as a text yields it.
    static MeshBuilder Glyphs(int count = 1)
    {
        var mesh = new MeshBuilder();
        for (var i = 0; i < count; i++)
            mesh.AddQuad(new Vector2(i * 10, 0), new(i * 10 + 10, 20), new(.25f, .25f), new(.5f, .5f), new Color32(200, 100, 50, 128));
        return mesh;
    }

    static T With<T>(CanvasWorld ui, Action<T> setUp) where T : MeshEffect, new()
    {
        var text = ui.Add<Text>("text", 0, 0, 100, 40);
        return text.gameObject.AddComponent(setUp);
    }

    [Fact]
    public void An_outline_grows_the_glyph_and_not_its_picture_and_tells_the_shader_where_that_ends()
    {
        using var ui = new CanvasWorld();
        var mesh = Glyphs(2);
        With<Text2DOutline>(ui, o => o.OutlineWidth = 2).ModifyMesh(mesh);

        Assert.Equal(12, mesh.VertexCount);
        // Lower left, upper left, upper right; the same and lower right, in the order of the triangles.
        Vector2[] corners = [new(-2, -2), new(-2, 22), new(12, 22), new(12, 22), new(12, -2), new(-2, -2)];
        Vector2[] texture = [new(.2f, .225f), new(.2f, .525f), new(.55f, .525f), new(.55f, .525f), new(.55f, .225f), new(.2f, .225f)];
        for (var i = 0; i < 12; i++)
        {
            var v = mesh[i];
            Assert.Equal(corners[i % 6] + new Vector2(i / 6 * 10, 0), new Vector2(v.position.X, v.position.Y));
            Assert.True((texture[i % 6] - v.uv0).Length() < 1e-5f, $"{i}: {v.uv0}");
            Assert.Equal((new Vector2(.25f), new Vector2(.5f), default, new Color32(200, 100, 50, 128)), (v.uv1, v.uv2, v.uv3, v.color));
        }
    }

    [Theory]
    [InlineData(false, 128 * 200 / 255)]
    [InlineData(true, 200)]
    public void The_shadow_lies_below_marked_moved_and_in_its_own_colour(bool stands, int alpha)
    {
        using var ui = new CanvasWorld();
        var mesh = Glyphs();
        With<Text2DOutlineMask>(ui, o =>
        {
            (o.BUseShadow, o.BShadowAlphaStand, o.ShadowOutlineOffset, o.ShadowOutlineWidth) = (true, stands, new(3, -4), 1);
            o.ShadowGradient = new(new Color32(10, 20, 30, 200), Color.White);
            (o.BUseTextGradient, o.TextGradient) = (true, new(Color.Red, Color.Blue));
        }).ModifyMesh(mesh);

        Assert.Equal(12, mesh.VertexCount);
        Assert.Equal((new Vector3(2, -5, 0), -1f, new Color32(10, 20, 30, (byte)alpha)), (mesh[0].position, mesh[0].uv3.X, mesh[0].color));
        Assert.Equal((new Vector3(0, 20, 0), 0f, new Color32(255, 0, 0, 128)), (mesh[7].position, mesh[7].uv3.X, mesh[7].color));
        Assert.Equal(new Color32(0, 0, 255, 128), mesh[6].color);
    }

    [Fact]
    public void Every_outlined_text_has_its_own_material_which_goes_with_the_outline()
    {
        using var ui = new CanvasWorld();
        var one = With<Text2DOutline>(ui, o => (o.OutlineWidth, o.OutlineColor) = (2, Color.Red));
        var text = one.GetComponent<Text>()!;
        var two = EngineObject.Instantiate(one.gameObject, ui.Canvas.transform).GetComponent<Text2DOutline>()!;
        two.OutlineColor = Color.Blue;
        Assert.Equal((Color.Red, Color.Blue), (text.material!.GetColor("_OutlineColor"), two.graphic!.material!.GetColor("_OutlineColor")));

        UIGray.ChangeToGray(ui.Canvas.transform);
        Assert.True(text.material!.IsKeywordEnabled(UIGray.StrText2DOutlineKeyGray));
        UIGray.RecoverFormGray(ui.Canvas.transform);
        Assert.False(text.material!.IsKeywordEnabled(UIGray.StrText2DOutlineKeyGray));
        EngineObject.DestroyNow(one);
        Assert.NotEqual("TextEffect/Text2DOutline", text.material!.Shader!.Name);
    }

    [Fact]
    public void Every_outline_lasts_through_grey_times()
    {
        using var ui = new CanvasWorld();
        var plain = ui.Add<Text>("plain", 0, 0, 100, 40);
        UIGray.ChangeToGray(plain);
        foreach (var late in new[] { false, true })
            foreach (var outline in new[] { typeof(Text2DOutline), typeof(Text2DOutlineMask), typeof(UGUIOutline) })
            {
                var text = ui.Add<Text>("text", 0, 0, 100, 40);
                if (late) UIGray.ChangeToGray(text);
                text.gameObject.AddComponent(outline);
                var shader = text.material!.Shader!.Name;
                if (!late) UIGray.ChangeToGray(text);
                Assert.Equal((shader, true), (text.material!.Shader!.Name, text.material.IsKeywordEnabled(UIGray.StrText2DOutlineKeyGray)));
                UIGray.RecoverFormGray(text);
                Assert.Equal((shader, false), (text.material!.Shader!.Name, text.material.IsKeywordEnabled(UIGray.StrText2DOutlineKeyGray)));
                Assert.NotEqual(plain.material!.Shader!.Name, shader);
            }
    }

    [Fact]
    public void Tags_take_no_room_between_letters_and_no_time_to_type()
    {
        using var ui = new CanvasWorld();
        float LastLetter(string words, Action<Text> space)
        {
            var text = ui.Add<Text>("text", 0, 0, 500, 40);
            text.text = words;
            space(text);
            ui.Frame();
            var corners = ui.Canvas.Sheets.Single().Vertices;
            EngineObject.DestroyNow(text.gameObject);
            return corners[^1].position.X;
        }
        foreach (Action<Text> space in new Action<Text>[] { t => t.gameObject.AddComponent<TextSpacing>(s => s.Spacing = 10), t => t.gameObject.AddComponent<QUMO.TextSpacing>(s => s.spacing_x = 10) })
            Assert.Equal(LastLetter("大鱼吃小鱼", space), LastLetter("<color=red>大</color>鱼吃<b></b>小鱼", space), 1);

        var typed = ui.Add<Text>("typed", 0, 0, 500, 40);
        var typing = typed.gameObject.AddComponent<UITextTypewritingEffect>();
        typing.Write("<color=#ff0000>大鱼</color>吃", null);
        ui.World.Run(.25);
        Assert.Equal("<color=#ff0000>大".Length, typed.lettersShown);
        ui.World.Run(.4);
        Assert.Equal(UITextTypewritingEffect.State.Complete, typing.STATE);
    }

    [Fact]
    public void A_figure_keeps_its_end_in_a_box_that_is_too_narrow()
    {
        using var ui = new CanvasWorld();
        var text = ui.Add<Text>("text", 0, 0, 100, 100);
        (text.fontSize, text.text) = (70, "+<b>240</b>");
        ui.Frame();
        Assert.Equal(text.text.Length * 4, ui.Canvas.Sheets.Single().Vertices.Length);
    }

    [Fact]
    public void A_widget_stays_over_a_thing_in_the_world()
    {
        using var ui = new CanvasWorld(1280, 720);
        var camera = new GameObject("Eye").AddComponent<Camera>();
        var thing = new GameObject("Thing").transform;
        thing.Position = new(1, -1, 10);
        var label = ui.Add<Text>("label", 0, 0, 100, 40);
        label.rectTransform.anchorMin = label.rectTransform.anchorMax = new(.5f);
        label.gameObject.AddComponent<KeepUIPosWith3DGameObject>(k => (k.objectCamera, k.target3DObject, k.panelRect, k.offsetY) = (camera, thing, ui.Canvas.rectTransform, 1));
        ui.Frame();
        ui.Frame();
        var unit = 360 / MathF.Tan(MathF.PI / 6) / 10;
        Assert.Equal(unit, label.rectTransform.anchoredPosition.X, 1);
        Assert.Equal(0, label.rectTransform.anchoredPosition.Y, 1);

        thing.Position = new(0, 0, -10);
        ui.Frame();
        Assert.True(label.culled);
    }

    [Fact]
    public void Both_outlines_carry_colour_and_width_to_their_shaders()
    {
        using var ui = new CanvasWorld();
        var mesh = Glyphs();
        With<UGUIOutline>(ui, o => (o.OutlineWidth, o.OutlineColor) = (2, new(.1f, .2f, .3f, .4f))).ModifyMesh(mesh);
        var v = mesh[2];
        Assert.Equal((new Vector3(12, 22, 0), new Vector2(.1f, .2f), .3f, .4f, 2f), (v.position, v.uv3, v.tangent.Z, v.tangent.W, v.normal.Z));
        Assert.Equal((new Vector2(.25f), new Vector2(.5f)), (v.uv1, v.uv2));
    }

    [Theory]
    [InlineData(TextAnchor.UpperLeft, new[] { 0f, 10, 20, 0, 10 })]
    [InlineData(TextAnchor.UpperRight, new[] { -10f, 0, 10, -10, 0 })]
    [InlineData(TextAnchor.UpperCenter, new[] { -5f, 5, 15, -5, 5 })]
    public void Letters_part_from_where_the_text_is_aligned(TextAnchor anchor, float[] moved)
    {
        using var ui = new CanvasWorld();
        var text = ui.Add<Text>("text", 0, 0, 100, 40);
        (text.text, text.alignment) = ("大鱼\n吃我", anchor);
        var mesh = new MeshBuilder();
        for (var i = 0; i < 5; i++) mesh.AddQuad(Vector2.Zero, Vector2.One, default, default, Color32.White);
        text.gameObject.AddComponent<TextSpacing>(s => s.Spacing = 10).ModifyMesh(mesh);
        Assert.Equal(moved, Enumerable.Range(0, 5).Select(i => mesh[i * 4].position.X));
    }

    [Fact]
    public void Letters_and_lines_part_where_lines_are_seen_to_begin()
    {
        using var ui = new CanvasWorld();
        var mesh = new MeshBuilder();
        foreach (var (x, y) in new[] { (0, 20), (10, 20), (1, 0), (11, 0) }) mesh.AddQuad(new Vector2(x, y), new(x + 9, y + 9), default, default, Color32.White);
        With<QUMO.TextSpacing>(ui, s => (s.spacing_x, s.spacing_y) = (3, 5)).ModifyMesh(mesh);
        Assert.Equal([new(0, 20), new(13, 20), new(1, -5), new(14, -5)], Enumerable.Range(0, 4).Select(i => new Vector2(mesh[i * 6].position.X, mesh[i * 6].position.Y)));
    }

    [Theory]
    [InlineData(0, 0, 255, 255)]       // upwards
    [InlineData(90, 0, 255, 0)]        // to the right
    public void A_gradient_runs_at_its_angle(float angle, int lowerLeft, int upperRight, int upperLeft)
    {
        using var ui = new CanvasWorld();
        var mesh = new MeshBuilder();
        mesh.AddQuad(Vector2.Zero, new(100, 40), default, default, Color32.White);
        With<UGUIGradient>(ui, g => (g.m_startColor, g.m_endColor, g.m_angle) = (Color.White, Color.Black, angle)).ModifyMesh(mesh);
        Assert.Equal((lowerLeft, upperLeft, upperRight), (mesh[0].color.r, mesh[1].color.r, mesh[2].color.r));

        var named = With<UGUIGradient>(ui, _ => { });
        named.ChangeColor("red", "#00ff00");
        Assert.Equal((Color.Red, new Color(0, 1, 0)), (named.m_startColor, named.m_endColor));
    }

    [Fact]
    public void Typing_out_a_long_text_makes_no_garbage_and_ends_with_a_call()
    {
        using var ui = new CanvasWorld();
        var text = ui.Add<Text>("text", 0, 0, 1200, 700);
        text.gameObject.AddComponent<Text2DOutline>(o => (o.OutlineWidth, o.BUseShadow) = (2, true));
        var typing = text.gameObject.AddComponent<UITextTypewritingEffect>();
        var ended = 0;
        typing.Write(string.Concat(Enumerable.Range(0, 500).Select(i => (char)('一' + i % 300))), () => ended++);
        ui.Frame();
        ui.Frame();
        Assert.Equal(0, text.lettersShown);
        var before = GC.GetAllocatedBytesForCurrentThread();
        ui.World.Run(10);
        Assert.InRange((GC.GetAllocatedBytesForCurrentThread() - before) / 600, 0, 50);
        Assert.InRange(text.lettersShown, 49, 51);

        typing.SpeedUp();
        ui.World.Run(17);
        Assert.Equal(0, ended);
        ui.World.Run(2);
        Assert.Equal((1, UITextTypewritingEffect.State.Complete), (ended, typing.STATE));
        typing.Write("", () => ended++);
        ui.Frame();
        Assert.Equal((2, ""), (ended, text.text));
    }
}
