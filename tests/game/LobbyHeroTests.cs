namespace Tests;

public class LobbyHeroTests
{
    static string Content([System.Runtime.CompilerServices.CallerFilePath] string here = "") => Path.Combine(here, "../../../content");

    [Fact]
    public void The_hero_greets_then_stands_and_walks_when_asked()
    {
        using var world = new TestWorld();
        Classes.Add(typeof(LevelStartor).Assembly);
        var assets = new LooseAssets();
        assets.AddFolder(Content() + "/lobby");
        foreach (string worn in (string[])["weapons", "units/hunter"]) assets.AddFolder($"{Content()}/battle/{worn}");
        var hero = EngineObject.Instantiate((GameObject)assets.Find(typeof(GameObject), "LobbyHunter")!);
        var animator = hero.GetComponent<Animator>()!;
        var hand = hero.transform.Find("Hips/Chest/LeftArm/LeftForearm/LeftHand")!;

        world.Run(1);
        Assert.Equal("Appear", animator.CurrentState.Name);
        Assert.True(hand.Position.Y > 1.5f);                  // waves
        world.Run(4);
        Assert.Equal("Idle", animator.CurrentState.Name);
        Assert.InRange(hand.Position.Y, 0.9f, 1.2f);          // at the belt

        animator.SetBool("IsRunning", true);
        world.Run(1);
        Assert.Equal("Walk", animator.CurrentState.Name);
        Assert.DoesNotContain(world.Complaints, c => c.Contains("A clip moves"));
    }
}
