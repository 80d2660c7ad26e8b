namespace Tests;

public class BakedSceneTests
{
    const string Room = """
        object Ground layer=GameScene position=0,-.5,0
          BoxCollider size=20,1,20
          object Wall position=0,1.5,-4
            BoxCollider size=1,3,12
        object Navigation
          NavGround mesh=Room
        object Unit position=-6,0,-6
          NavAgent speed=5 acceleration=9999 angularSpeed=9999
        """;

    [Fact]
    public void The_packing_tool_bakes_a_scene_that_units_walk_on()
    {
        using var game = new PackedGame(("rooms/Room.scene", Room)).Pack().Start();
        ResLoader.LoadSceneAsync("Room");
        NavAgent? unit = null;
        game.World.Until(() => (unit = game.World.World.FindComponent<NavAgent>()) is not null, "the room");

        Assert.True(unit!.SetDestination(new(6, 0, -6)));
        Assert.Equal(0, unit.transform.Position.Y, 0.01f);
        var farthest = float.MinValue;
        for (var i = 0; i < 600 && unit.HasPath; i++)
        {
            game.World.Frame();
            var p = unit.transform.Position;
            farthest = MathF.Max(farthest, p.Z);
            Assert.False(MathF.Abs(p.X) < 0.95f && p.Z < 2.4f, $"{p} is in the wall");
        }
        Assert.Equal(6, unit.transform.Position.X, 0.1f);
        Assert.InRange(farthest, 2.4f, 3);
        Assert.False(Navigation.Sample(new(0, 0, -4), 0.3f, out _));
    }

    [Fact]
    public void A_scene_without_ground_is_a_problem_of_its_content()
    {
        using var game = new PackedGame(("rooms/Void.scene", "object Navigation\n  NavGround mesh=Void\n"));
        var result = Pack.Packer.Run(game.Content, game.Out, withRecipes: false);
        Assert.Equal(["rooms/Void.scene: a NavGround without a mesh needs colliders on the layer GameScene"], result.Problems);
    }
}
