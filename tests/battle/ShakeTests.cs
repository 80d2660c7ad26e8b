namespace Tests.Battle;

/// Shakes lie over whatever else moves the camera, and leave nothing behind.
public class ShakeTests
{
    static (Transform Rig, Transform Eye) Camera()
    {
        var rig = new GameObject("rig").transform;
        rig.SetPose(new(0, 17, 19), Rotations.Euler(40, 180, 0));
        var eye = new GameObject("eye", rig) { Tag = "MainCamera" };
        eye.AddComponent<Engine.Camera>();
        eye.transform.LocalPosition = new(0, 3, -13);                       // a boss is there
        return (rig, eye.transform);
    }

    static GameObject Shake(Vector3 at, float duration = 1) =>
        new GameObject("shake").AddComponent<ZERER_CameraShake>(shake => { shake.transform.Position = at; shake.Duration = duration; }).gameObject;

    [Theory]
    [InlineData("its time is over")]
    [InlineData("its effect is hidden")]
    [InlineData("another one follows")]
    public void The_camera_ends_where_it_would_have_been(string how)
    {
        using var world = new TestWorld();
        var (rig, eye) = Camera();
        var shake = Shake(default);
        float farthest = 0, ahead = -13;
        void Run(double seconds)
        {
            for (double t = 0; t < seconds; t += 1 / 60.0)
            {
                rig.Position += new Vector3(.05f, 0, 0);                    // it follows its hunter
                if (how == "its time is over") eye.LocalPosition = new(0, 3, ahead += .01f);     // and a clip moves it
                world.Frame();
                farthest = MathF.Max(farthest, Quaternion.Dot(eye.LocalRotation, Quaternion.Identity) is var dot ? 1 - MathF.Abs(dot) : 0);
            }
        }
        Run(.5);
        Assert.InRange(farthest, 1e-6f, .01f);
        if (how == "its effect is hidden") shake.SetActive(false);
        if (how == "another one follows") Shake(default, .2f);
        Run(.6);
        Assert.Equal(Quaternion.Identity, eye.LocalRotation);
        Assert.Equal(3, eye.LocalPosition.Y, 1e-4f);
        Assert.Empty(world.Complaints);
    }

    [Fact]
    public void What_is_far_away_or_out_of_the_picture_shakes_nothing()
    {
        using var world = new TestWorld();
        var (_, eye) = Camera();
        Shake(new(0, -90, -90));
        Shake(new(90, 0, 0));
        for (int i = 0; i < 30; i++)
        {
            world.Frame();
            Assert.Equal(1, eye.LocalRotation.W, 1e-7f);
        }
    }
}
