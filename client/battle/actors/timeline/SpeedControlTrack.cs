/*
 * The mixer adds up the clips' speeds by weight at every evaluation and writes the result to the
 * controller that the track finds beside the director. When the graph is destroyed it gives the
 * controller its first speed back.
 */
namespace Client;

/// Slows a show down and speeds it up: blends the speeds of its clips, and between them that of the controller.
public sealed class SpeedControlTrack : TimelineTrack
{
    public override TimelineBehaviour CreateMixer(Director director) => new SpeedControlMixerBehaviour();
    public override Component? FindTarget(Director director) => director.GetComponent<TimelineSpeedController>();
}

public sealed class SpeedControlClip : TimelineClip
{
    public float Speed;
}

public sealed class SpeedControlMixerBehaviour : TimelineBehaviour
{
    const float Slowest = .01f;

    public TimelineSpeedController? m_trackBinding;
    public float m_defaultSpeed;

    public override void OnCreate(TimelineNode node) => Log.Info("zzz");

    public override void OnEvaluate(TimelineNode node, Component? target)
    {
        if (target is not TimelineSpeedController controller) return;
        // Read only before the first writing; later the controller holds the mixer's own result,
        // which must not become the default.
        if (m_trackBinding == null) m_defaultSpeed = controller.CurrentSpeed;
        m_trackBinding = controller;

        float weight = 0, speed = 0;
        foreach (var input in node.Inputs)
        {
            weight += input.Weight;
            speed += input.Weight * ((SpeedControlClip)input.Clip!).Speed;
        }
        // The weight that the clips leave over goes to the default: a clip of .2 at weight .5 over
        // a default of 1 gives .1 + .5 = .6.
        speed += (1 - weight) * m_defaultSpeed;
        // A speed of .01 or less is not passed on, and the controller keeps its last one.
        if (speed > Slowest) controller.CurrentSpeed = speed;
        else Log.Error("Timeline的播放速度不能小于等于0.01！！");
    }

    public override void OnDestroy(TimelineNode node)
    {
        if (m_trackBinding != null) m_trackBinding.CurrentSpeed = m_defaultSpeed;
        m_trackBinding = null;
    }
}
