/*
 * Loads drawing assets from small texts held in a LooseAssets and compares the objects with
 * numbers worked out by hand. Assets refer to each other by name without ending, so the material
 * pulls in the shader and the picture added before it. The last check makes sure that a mistake in
 * the text is reported with file and line.
 */
namespace Tests;

public class DrawingAssetTests
{
    [Fact]
    public void Materials_meshes_and_atlases_are_read_from_text()
    {
        using var world = new TestWorld();
        var assets = new LooseAssets();
        assets.Add("rock.png", () => new Picture(4, 2).ToPng());
        assets.Add("sea.shader", "shader Sea\nkeywords FOAM\n_Depth 2\npass Forward\nblend One One\nvertex\nvoid main() { gl_Position = vec4(0.0); }\nfragment\nvoid main() { }");
        assets.Add("deep.mat", "shader = sea\nqueue = 2950\nkeywords = FOAM\n_Depth = 7.5\n_Color = #ff0000\n_MainTex = rock");
        assets.Add("fin.mesh", "color #00ff00\nat 0 1 0\nbox 2 2 2");
        assets.Add("icons.spriteatlas", "sprites\n  - name=coin texture=rock rect=1,0,2,2 border=1,1,0,0");

        var deep = assets.Load<Material>("deep")!;
        // The material's 7.5 wins over the 2 that the shader declares for _Depth.
        Assert.Equal(("Sea", 2950, 7.5f, true), (deep.Shader!.Name, deep.RenderQueue, deep.GetFloat("_Depth"), deep.IsKeywordEnabled("FOAM")));
        Assert.Equal((4, 2), (deep.MainTexture!.Width, deep.MainTexture.Height));

        var fin = assets.Load<Mesh>("fin")!;
        // A box of 2 around (0, 1, 0) reaches from 0 to 2 in height; six faces of two triangles
        // make 12.
        Assert.Equal((12, new Vector3(-1, 0, -1), new Vector3(1, 2, 1)), (fin.TriangleCount, fin.Bounds.Min, fin.Bounds.Max));
        // Quads share the corner that tells their colour: two triangles, one normal.
        Assert.True(fin.Vertices.Length <= 12, $"{fin.Vertices.Length} corners");

        // In a picture 4 wide, the rect from 1 to 3 becomes .25 to .75; its full height of 2
        // becomes 0 to 1.
        Assert.Equal(new Vector4(.25f, 0, .75f, 1), assets.Load<SpriteAtlas>("icons")!.GetSprite("coin")!.Uv);
        // The renderer text names a class, so the assembly holding it is registered before the
        // load.
        Classes.Add(typeof(Game).Assembly);
        assets.Add("client.renderer", "features\n  - LobbyProjShadowRenderFeature active=false");
        Assert.False(Assert.IsType<LobbyProjShadowRenderFeature>(Assert.Single(assets.Load<RendererAsset>("client")!.features)).active);

        Assert.Contains("fin2.mesh, line 1", Assert.Throws<ContentException>(() => Mesh.Read(new("fin2", "mesh", "bax 1 2 3"u8.ToArray()))).Message);
    }
}
