namespace Tests;

public class ParticleTests
{
    static ParticleSystem Sparks(Action<ParticleSystem> setUp, Transform? parent = null)
    {
        var o = new GameObject("Sparks", parent);
        return o.AddComponent(setUp);
    }

    [Fact]
    public void A_system_runs_out_and_starts_anew_with_its_object()
    {
        using var world = new TestWorld(frame: .05);
        var sparks = Sparks(p => (p.loop, p.duration, p.rate, p.burst, p.startLifetime) = (false, 1, 20, 5, new(.5f, .5f)));
        sparks.transform.Position = new(7, 0, 0);                    // whoever makes one puts it in its place afterwards
        world.Frame();
        var first = new Particle[9];
        Assert.Equal(6, sparks.GetParticles(first));
        Assert.All(first[..6], p => Assert.InRange(p.position.X, 6, 8));
        world.Run(.4);
        Assert.InRange(sparks.ParticleCount, 12, 15);
        world.Run(.7);
        Assert.Equal((true, false), (sparks.IsPlaying, sparks.IsEmitting));
        world.Run(.6);
        Assert.Equal((false, 0), (sparks.IsPlaying, sparks.ParticleCount));

        sparks.gameObject.SetActive(false);
        sparks.gameObject.SetActive(true);
        world.Frame();
        Assert.Equal((true, 6), (sparks.IsPlaying, sparks.ParticleCount));

        sparks.loop = true;
        world.Run(3);
        Assert.True(sparks.IsEmitting);
        sparks.Stop();
        Assert.True(sparks.IsPlaying);
        sparks.Stop(clear: true);
        Assert.False(sparks.IsPlaying);
    }

    [Fact]
    public void Particles_can_be_taken_out_changed_and_put_back()
    {
        using var world = new TestWorld(frame: .1);
        var coins = Sparks(p => (p.rate, p.playOnStart, p.startSpeed, p.startLifetime) = (0, false, Vector2.Zero, new(5, 5)));
        coins.Emit(new Vector3(1, 2, 3), 90);
        coins.Emit(2);
        var taken = new Particle[8];
        Assert.Equal(3, coins.GetParticles(taken));
        Assert.Equal((new Vector3(1, 2, 3), 90f, 5f), (taken[0].position, taken[0].rotation, taken[0].startLifetime));

        taken[0].velocity = new(10, 0, 0);
        taken[1].remainingLifetime = .05f;
        coins.SetParticles(taken.AsSpan(0, 2));
        world.Frame();
        Assert.Equal(1, coins.GetParticles(taken));
        Assert.Equal(2, taken[0].position.X, .01f);
    }

    [Fact]
    public void It_can_be_shown_as_it_will_be_without_its_children()
    {
        using var world = new TestWorld();
        var parent = Sparks(p => (p.rate, p.startLifetime) = (10, new(9, 9)));
        var child = Sparks(p => (p.rate, p.startLifetime) = (10, new(9, 9)), parent.transform);
        world.Frame();
        parent.Simulate(2, withChildren: false);
        Assert.InRange(parent.ParticleCount, 19, 21);
        Assert.True(child.ParticleCount < 3);
        world.Run(1);
        Assert.InRange(parent.ParticleCount, 19, 21);
        parent.Play();
        world.Run(1);
        Assert.InRange(parent.ParticleCount, 29, 31);
        parent.Stop(clear: true);
        Assert.False(child.IsPlaying);
    }

    [Fact]
    public void A_trail_forgets_its_way_after_a_time_or_when_told()
    {
        using var world = new TestWorld(frame: .1);
        var comet = new GameObject("Comet");
        var trail = comet.AddComponent<TrailRenderer>(t => t.time = .5f);
        for (var i = 0; i < 20; i++)
        {
            comet.transform.Position = new(i, 0, 0);
            world.Frame();
        }
        Assert.InRange(trail.Bounds.Size.X, 3.9f, 5.3f);
        comet.transform.Position = new(500, 0, 0);
        trail.Clear();
        world.Frame();
        Assert.InRange(trail.Bounds.Size.X, 0, 1);
    }
}
