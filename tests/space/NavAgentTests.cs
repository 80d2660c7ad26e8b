namespace Tests;

public class NavAgentTests
{
    /// 20 x 20 metres with a wall from the south up to z = 15.
    static readonly Vector3[][] Room =
    [
        [new(0, 0, 0), new(0, 0, 20), new(9, 0, 20), new(9, 0, 0)],
        [new(9, 0, 15), new(9, 0, 20), new(11, 0, 20), new(11, 0, 15)],
        [new(11, 0, 0), new(11, 0, 20), new(20, 2, 20), new(20, 2, 0)],
    ];

    static void Enter() => new GameObject("room").AddComponent<NavGround>(g => g.mesh = NavMesh.Read(new("room", "navmesh", System.Text.Encoding.UTF8.GetBytes(NavMesh.Write(Room)))));

    static NavAgent Walker(Vector3 at)
    {
        var body = new GameObject("walker");
        body.transform.Position = at;
        return body.AddComponent<NavAgent>(a => (a.speed, a.acceleration, a.angularSpeed) = (5, 9999, 9999));
    }

    [Fact]
    public void An_agent_walks_around_the_wall_on_the_ground_and_arrives()
    {
        using var world = new TestWorld();
        Enter();
        var agent = Walker(new(2, 0, 1));
        Assert.True(agent.SetDestination(new(18, 0, 1)));
        var way = agent.RemainingDistance;
        Assert.InRange(way, 33, 34);
        Assert.Equal(new(9, 0, 15), agent.SteeringTarget);

        world.Run(1);
        Assert.Equal(way - 5, agent.RemainingDistance, 0.2f);
        Assert.True(Vector3.Dot(agent.transform.Forward, Vector3.Normalize(new Vector3(7, 0, 14))) > 0.999f);

        agent.speed = 0;
        world.Run(1);
        Assert.Equal(way - 5, agent.RemainingDistance, 0.2f);
        agent.speed = 5;
        world.Run(way / 5);
        Assert.Equal((false, 0), (agent.HasPath, agent.RemainingDistance));
        Assert.Equal(18, agent.transform.Position.X, 0.2f);
        Assert.Equal((agent.transform.Position.X - 11) * 2 / 9, agent.transform.Position.Y, 0.01f);
    }

    [Fact]
    public void Requests_that_cannot_be_met_are_ignored()
    {
        using var world = new TestWorld();
        var early = Walker(new(2, 0, 2));
        Assert.False(early.SetDestination(new(5, 0, 5)));
        Enter();
        Assert.True(early.SetDestination(new(5, 0, 5)));            // the ground has come since

        var lost = Walker(new(60, 0, 2));
        Assert.False(lost.IsOnMesh || lost.SetDestination(new(5, 0, 5)));
        Assert.True(lost.Warp(new(3, 1, 3)));
        Assert.Equal(new(3, 0, 3), lost.transform.Position);

        lost.Enabled = false;
        Assert.False(lost.SetDestination(new(5, 0, 5)));
        lost.transform.Position = new(15, 0, 5);                    // placed by hand, then switched on again
        lost.Enabled = true;
        Assert.True(lost.SetDestination(new(19, 0, 5)));
        world.Run(0.5);
        Assert.InRange(lost.transform.Position.X, 17, 18);
        Assert.Empty(world.Complaints);
    }

    [Fact]
    public void An_agent_pushed_behind_a_wall_goes_around_it()
    {
        using var world = new TestWorld();
        Enter();
        var agent = Walker(new(2, 0, 1));
        agent.SetDestination(new(8, 0, 1));
        world.Frame();
        agent.transform.Position = new(13, 0, 1);
        world.Frame();
        Assert.InRange(agent.RemainingDistance, 29, 32);
        world.Run(8);
        Assert.Equal(new(8, 0, 1), agent.transform.Position);
    }

    [Fact]
    public void A_body_carried_away_finds_its_feet_again()
    {
        using var world = new TestWorld();
        Enter();
        var agent = Walker(new(2, 0, 2));
        agent.SetDestination(new(8, 0, 2));
        Tween.Move(agent.transform, new(2, 4, 9), 0.5f);
        world.Run(0.4);
        Assert.True(agent.transform.Position.Y > 2);
        world.Run(0.3);
        Assert.Equal(0, agent.transform.Position.Y);
        world.Run(3);
        Assert.Equal(new(8, 0, 2), agent.transform.Position);
    }
}
