namespace Tests;

public class PaceTests
{
    [Theory]
    [InlineData("a card", LevelStartor.EDomain.Lobby, 30, 30)]
    [InlineData("llvmpipe", LevelStartor.EDomain.Lobby, 30, 15)]
    [InlineData("llvmpipe", LevelStartor.EDomain.Battle, 60, 60)]
    public void Who_does_nothing_is_shown_fewer_pictures(string drawer, LevelStartor.EDomain where, int atRest, int away)
    {
        using var world = new TestWorld();
        world.BareScene(where);
        world.Frame();
        Device.GraphicsName = drawer;
        var pace = new Pace(world.World);
        Assert.Equal((60, 60, atRest, away), (After(InputKind.PointerDown, 3), After(InputKind.PointerUp, 1), After(null, 4), After(null, 9)));
        Assert.Equal((atRest, 60), (After(InputKind.PointerMove, .5), After(InputKind.PointerDown, .5)));

        int After(InputKind? does, double seconds)
        {
            if (does is { } kind) world.World.Input.PushPointer(kind, new(5, 5));
            int pictures = 0;
            for (double end = world.World.Clock.Real + seconds; world.World.Clock.Real < end; pictures = pace.PicturesASecond()) world.Frame();
            return pictures;
        }
    }
}
