namespace Tests;

using static WidgetWorld;

public class EffectOrderTests
{
    static SpriteRenderer Effect(Component parent, params int[] queues)
    {
        var go = new GameObject("effect", parent.transform) { Layer = parent.gameObject.Layer };
        return go.AddComponent<SpriteRenderer>(r => r.sharedMaterials = [.. queues.Select(q => new Material("Effect") { RenderQueue = q })]);
    }

    /// A cell, a stone beside it, and across both and beyond the panel's edge an effect.
    [Theory]
    [InlineData(1, false, "GGBG")]
    [InlineData(1, true, "GGB_")]
    [InlineData(5, false, "GGGG")]
    [InlineData(-5, false, "RGBG")]
    public void An_effect_stands_where_its_number_says(int depth, bool stencil, string expected)
    {
        using var window = new TestWorld(display: new SdlWindow("widgets", 1280, 720, "offscreen"));
        using var world = new WidgetWorld(window);
        var panel = Panel("panel", 3, clips: true, width: 400, height: 400);
        Add<UISprite>("cell", panel, -100).color = new(1, 0, 0);
        Add<UISprite>("stone", panel, 100, depth: 2).color = new(0, 0, 1);
        var glow = Effect(Add<UIWidget>("effects", panel), 3000);
        (glow.color, glow.sprite, glow.transform.LocalScale) = (new(0, 1, 0), new(new Texture2D(1, 1, [255, 255, 255, 255])), new(60_000, 5_000, 1));
        glow.transform.Parent!.gameObject.AddComponent<UIEffectController>(c =>
            (c.Depth, c.EnableStencilTest, c.StencilValue, c.StencilComparison) = (depth, stencil, 1, StencilComparison.Equal));
        window.Frames(3);
        var picture = window.World.Part<Drawing>().ReadScreen()!;
        var seen = string.Concat(new[] { -100, 0, 100, 250 }.Select(x =>
        {
            var p = world.Eye.WorldToScreen(new(x, 0, 0));
            var c = picture[(int)p.X, (int)p.Y];
            return c.r > 200 ? "R" : c.g > 200 ? "G" : c.b > 200 ? "B" : "_";
        }));
        Assert.Equal(expected, seen);
    }

    [Fact]
    public void Equal_queues_share_a_place_and_each_material_has_its_own()
    {
        using var world = new WidgetWorld();
        var panel = Panel("panel", 7);
        var effects = Add<UIWidget>("effects", panel);
        var (a, b) = (Effect(effects, 3000), Effect(effects, 3100, 3000, 3100));
        var other = Add<UIWidget>("nested", effects);
        var left = Effect(other, 3000);
        other.gameObject.AddComponent<UIEffectController>(c => c.Depth = 50);
        var controller = effects.gameObject.AddComponent<UIEffectController>(c => c.Depth = 4);
        world.Frame();
        static string Depths(Renderer r) => string.Join(' ', r.gameObject.GetComponents<UIParticle_Base>().Select(p => p.depth));
        Assert.Equal(("4", "5 4 5", "50"), (Depths(a), Depths(b), Depths(left)));
        Assert.Equal((7, 7), (a.sortingOrder, left.sortingOrder));
        Assert.True(a.sharedMaterials[0]!.RenderQueue < b.sharedMaterials[0]!.RenderQueue);

        controller.Depth = 9;
        b.sharedMaterials = [b.sharedMaterials[0]];
        controller.AttachUIParticle(b);
        world.World.Frames(2);
        Assert.Equal(("9", "10"), (Depths(a), Depths(b)));

        var shared = a.sharedMaterials[0];
        EngineObject.Destroy(controller);
        world.Frame();
        Assert.Equal((3000, ""), (a.sharedMaterials[0]!.RenderQueue, Depths(a)));
        Assert.NotSame(shared, a.sharedMaterials[0]);
    }

    [Fact]
    public void A_wrapper_gives_its_renderers_the_panels_order_and_its_own_place()
    {
        using var world = new WidgetWorld();
        var panel = Panel("panel", 7);
        var back = Add<UISprite>("back", panel);
        var wrapper = Add<UIParticle>("effects", panel, depth: 1);
        var (follows, keeps) = (Effect(wrapper, 3000, 3000), Effect(wrapper, 3000));
        keeps.gameObject.AddComponent<UIParticleSortOrder>(o => o.autoChangeSortOrder = false);
        wrapper.gameObject.SetActive(false);
        wrapper.gameObject.SetActive(true);
        world.Frame();
        var place = wrapper.drawCall!.renderQueue;
        Assert.True(place > back.drawCall!.renderQueue);
        Assert.Equal((7, 0), (follows.sortingOrder, keeps.sortingOrder));
        Assert.Equal((place, 3000, place), (follows.sharedMaterials[0]!.RenderQueue, follows.sharedMaterials[1]!.RenderQueue, keeps.sharedMaterial!.RenderQueue));

        var late = Effect(back, 3000);
        late.gameObject.AddComponent<SZUIRenderQueueToWidget>();
        world.Frame();
        back.depth = 5;                                         // now it lies on the effects
        world.Frame();
        Assert.True(back.drawCall!.renderQueue > wrapper.drawCall!.renderQueue);
        Assert.Equal(back.drawCall!.renderQueue + 3000, late.sharedMaterial!.RenderQueue);
    }

    [Fact]
    public void A_grid_goes_by_the_numbers_in_names_and_grey_is_taken_back()
    {
        using var world = new WidgetWorld();
        var grid = Add<UIWidget>("bets", Panel("panel", 0)).gameObject.AddComponent<UIMyGrid>(g => g.sorting = UIGridSorting.Custom);
        foreach (var number in new[] { 10, 2, 1 }) Add<UISprite>($"gunBet{number}", grid);
        grid.Reposition();
        Assert.Equal(["gunBet1", "gunBet2", "gunBet10"], from Transform c in grid.transform.Children.ToArray() orderby -c.LocalPosition.Y select c.Name);

        var sprite = grid.transform.GetChild(0).gameObject.GetComponent<UISprite>()!;
        var plain = sprite.material;
        WidgetGray.ChangeToGray(grid.transform);
        Assert.Equal("UI/DefaultGray", sprite.material!.Shader!.Name);
        WidgetGray.RecoverFormGray(grid.transform);
        Assert.Same(plain, sprite.material);
    }

    [Fact]
    public void A_script_hears_a_widget_and_without_a_collider_only_its_drags()
    {
        using var world = new WidgetWorld();
        ScriptWorld.Give();
        var heard = LuaManager.Need().LuaEnv.Load("""
            said = ""
            local me = { name = "me" }
            return function(listener)
                local l = Client.LuaUIEventListener.Get(me, listener)
                local function note(what) return function(self, go, more) said = said .. self.name .. "." .. what .. (more == true and "!" or "") .. " " end end
                l.onClick = note("click"); l.onDoubleClick = note("double"); l.onDrag = note("drag"); l.onDragEnd = note("end"); l.onPress = note("press")
            end
            """, "test").Ask<LuaFunction>()!;
        var target = Add<UISprite>("target", Panel("panel", 0), size: 300);
        var collider = target.gameObject.AddComponent<BoxCollider>();
        heard.Call(target.gameObject);
        world.Frame();
        string Said()
        {
            var said = LuaManager.Need().LuaEnv.Load("local s = said; said = ''; return s", "test").Ask<string>()!;
            return said.Trim().Replace("me.", "");
        }
        world.Click(0, 0);
        world.Click(0, 0);
        Assert.Equal("press! press click press! press click double", Said());
        world.Push(InputKind.PointerDown, 0, 0);
        world.Frame();
        collider.Enabled = false;
        world.Push(InputKind.PointerMove, 50, 0);
        world.Frame();
        world.Push(InputKind.PointerUp, 50, 0);
        world.Frame();
        Assert.Equal("press! drag drag end", Said());
    }
}
