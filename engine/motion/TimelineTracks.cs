/*
 * Two kinds of track whose mixers see all clips of the track at each evaluation. One switches the
 * target's object by whether any clip plays; the other gathers the playing clips by weight in a
 * pose and writes it once. Without a target both do nothing.
 */
namespace Engine;

/// Its object is switched on while one of its clips runs.
public sealed class ActivationTrack : TimelineTrack
{
    public override TimelineBehaviour CreateMixer(Director director) => new Mixer();

    sealed class Mixer : TimelineBehaviour
    {
        public override void OnEvaluate(TimelineNode node, Component? target)
        {
            if (target == null) return;
            var active = false;
            foreach (var clip in node.Inputs) active |= clip.IsPlaying;
            target.gameObject.SetActive(active);
        }
    }
}

public sealed class ActivationClip : TimelineClip;

/// Moves its object, and what lies below it, by animation clips.
public sealed class MotionTrack : TimelineTrack
{
    public override TimelineBehaviour CreateMixer(Director director) => new Mixer();
    public override Component FindTarget(Director director) => director.transform;

    sealed class Mixer : TimelineBehaviour
    {
        Pose? pose;

        public override void OnEvaluate(TimelineNode node, Component? target)
        {
            if (target == null) return;
            // Made at the first evaluation that has a target, then kept for the life of this
            // mixer.
            pose ??= new Pose(target.transform);
            foreach (var input in node.Inputs)
                if (input.IsPlaying && input.Clip is MotionClip { clip: var clip } part && clip != null)
                    pose.Add(clip, part.TimeAt(input.Time), input.Weight);
            pose.Write();
        }
    }
}

public sealed class MotionClip : TimelineClip
{
    public AnimationClip clip;
    public float speed = 1;

    internal float TimeAt(double time)
    {
        // At speed 2, second 1 of a looping clip of 1.5 seconds gives 2 % 1.5 = 0.5; without
        // looping it stays 2. The length test avoids a remainder by zero.
        time *= speed;
        return (float)(clip.loop && clip.Length > 0 ? time % clip.Length : time);
    }
}
