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
}
