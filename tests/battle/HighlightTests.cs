namespace Tests;

/// What the battle draws of a unit besides the unit itself.
public class HighlightTests
{
    /// Around the beach, which throw shadows of the same kind.
    const int Rocks = 4;

    [Fact]
    public void A_hit_lights_up_for_a_moment_frozen_ones_ice_over_and_who_is_seen_throws_a_shadow()
    {
        using var battle = new BattleWorld();
        var crab = battle.Monster(3025, 3, -5);
        battle.Monster(3025, 300, 300);                              // far from the camera: nothing of it is drawn again
        battle.Run(2);
        Assert.Equal((2, 0, 0), Drawn());                            // the hunter and the crab

        crab.SetVisibleEffHurt(true);
        Assert.Equal((2, 1, 0), Drawn());
        battle.Run(.1);
        Assert.Equal((2, 0, 0), Drawn());                            // still hurt, but nobody is blinded
        crab.ShowMonsterHitEffect();
        Assert.Equal((2, 1, 0), Drawn());                            // each hit anew
        crab.SetVisibleEffHurt(false);

        crab.SetVisibleEffFreeze(true);
        Assert.Equal((2, 0, 1), Drawn());
        crab.SetVisibleEffFreeze(false);
        Assert.Equal((2, 0, 0), Drawn());
        Assert.True(battle.Game.Errors == "", battle.Game.Errors);

        (int Shadows, int Lights, int Ice) Drawn()
        {
            battle.Run(1 / 60.0);
            var records = World.Current.Part<Drawing>().Records;
            return (records.Count(r => r.Shader == "BattleShadow") - Rocks, records.Count(r => r.Shader == "SelectGlow"), records.Count(r => r.Shader == "Ice"));
        }
    }

    [Fact]
    public void Only_whom_he_shoots_at_has_a_line_around_it()
    {
        using var battle = new BattleWorld();
        var (crab, snail, boss) = (battle.Monster(3025, 3, -5, hp: 100_000), battle.Monster(3004, -3, -5, hp: 100_000), battle.Monster(3403, 0, -14, hp: 100_000));
        LuaManager.Need().LuaEnv.Run("Windows.Show(UIBattleWindow)", "test");
        battle.Run(7);
        Assert.Equal((false, false, false), Outlined());
        battle.Self!.AttackMonster(crab);
        Assert.Equal((true, false, false), Outlined());
        battle.Self!.AttackMonster(snail);
        Assert.Equal((false, true, false), Outlined());
        battle.Self!.AttackMonster(boss);
        Assert.Equal((false, false, false), Outlined());
        Assert.True(battle.Game.Errors == "", battle.Game.Errors);

        (bool, bool, bool) Outlined()
        {
            battle.Run(.2);
            var lines = ActorSelectCommandBufferMgr.Need().rendererList;
            bool Has(ZERER_BaseMonster monster) => lines.Exists(renderer => renderer.transform.IsChildOf(monster.GetBodyTransform()!));
            return (Has(crab), Has(snail), Has(boss));
        }
    }

    [Fact]
    public void Where_a_processor_draws_each_quality_saves_other_triangles()
    {
        using var battle = new BattleWorld();
        battle.Monster(3025, 3, -5);
        battle.Run(2);
        Device.GraphicsName = "llvmpipe";
        var (high, highShadow) = Crab(EQualitySetting.high);
        var (middle, middleShadow) = Crab(EQualitySetting.middle);
        var (low, lowShadow) = Crab(EQualitySetting.low);
        Assert.True(highShadow == high && middle == high && middleShadow < high / 3 && low < high * .85 && lowShadow == 0,
            $"high {high} + {highShadow}, middle {middle} + {middleShadow}, low {low} + {lowShadow}");
        Assert.True(battle.Game.Errors == "", battle.Game.Errors);

        (int Itself, int Shadow) Crab(EQualitySetting level)
        {
            AppSetting.SetQualitySetting(level, false);
            battle.Run(1 / 60.0);
            var records = World.Current.Part<Drawing>().Records.Where(r => r.Object == "actor_monster_3025" && r.Camera == Camera.Main!.Name).ToLookup(r => r.Shader, r => r.Triangles);
            return (records["Creature"].Sum(), records["BattleShadow"].Sum());
        }
    }

    [Theory]
    [InlineData(false, 0, 1, 0, 1, false, -1)]
    [InlineData(true, 0, 5, 10, 0, false, 3000)]
    [InlineData(true, 1, 1, 10, 0, true, 3000)]
    [InlineData(true, 2, 1, 1, 0, false, 3000)]
    [InlineData(true, 3, 2, 0, 0, false, 3000)]
    public void Lit_materials_become_solid_or_see_through(bool transparent, int blend, int source, int destination, int writesDepth, bool premultiplied, int queue)
    {
        using var world = new TestWorld();
        var material = new Material("Lit");
        material.SetFloat("_Surface", transparent ? 1 : 0);
        material.SetFloat("_Blend", blend);
        StandardShaderUtils.SetupMaterialBlendMode(material);
        Assert.Equal((source, destination, writesDepth, premultiplied, queue, !transparent), (material.GetInt("_SrcBlend"), material.GetInt("_DstBlend"), material.GetInt("_ZWrite"),
            material.IsKeywordEnabled("_ALPHAPREMULTIPLY_ON"), material.RenderQueue, material.IsPassEnabled("ShadowCaster")));
    }

    [Fact]
    public void Scenery_fades_below_ten_metres_each_piece_by_itself()
    {
        using var world = new TestWorld();
        new GameObject("Eye") { Tag = "MainCamera" }.AddComponent<Camera>(c => c.clear = ClearMode.Color);
        World.Current.Part<Drawing>().Renderer.features.Add(new DistanceFadeRenderFeature());
        var shared = new Material("Lit");
        MeshRenderer Tree(float distance)
        {
            var tree = new GameObject("tree") { Layer = Layers.Number("Party3dScene") }.AddComponent<MeshRenderer>(r => (r.mesh, r.sharedMaterials) = (new ShapeBuilder().Box(1, 1, 1).Build(), [shared]));
            tree.transform.Position = new(0, 0, distance);
            return tree;
        }

        MeshRenderer near = Tree(9.9f), far = Tree(10);
        world.Frames(2);
        Assert.Equal((3000, -1), (near.sharedMaterial!.RenderQueue, far.sharedMaterial!.RenderQueue));
        near.transform.Position = new(0, 0, 12);
        world.Frames(2);
        Assert.Equal(-1, near.sharedMaterial.RenderQueue);
    }
}
