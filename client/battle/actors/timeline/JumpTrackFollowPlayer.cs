/*
 * The track's mixer looks at the weights of its clips at every evaluation and moves the show to
 * the killer when one becomes active. Mixer and clips share one behaviour class: the mixer does
 * the work, and each clip's instance holds the canExecute that keeps it from acting twice.
 */
namespace Client;

/// Each of its clips takes the show to the hunter who made the kill.
public sealed class JumpTrackFollowPlayer : TimelineTrack
{
    public override TimelineBehaviour CreateMixer(Director director) => new JumpTrackFollowPlayerBehaviour();
    public override Component? FindTarget(Director director) => director.GetComponent<TimeLineTriggers>();
}

public sealed class FollowPlayerClipAssets : TimelineClip
{
    public override TimelineBehaviour CreateBehaviour(Director director) => new JumpTrackFollowPlayerBehaviour();
}

public sealed class JumpTrackFollowPlayerBehaviour : TimelineBehaviour
{
    public bool canExecute = true;

    public override void OnGraphStart(TimelineNode node) => Log.Info("调用OnGraphStart");
    public override void OnPlay(TimelineNode node) => Log.Info("OnBehaviourPlay");
    public override void OnPause(TimelineNode node) => Log.Info("0.0..");

    public override void OnEvaluate(TimelineNode node, Component? target)
    {
        if (target is not TimeLineTriggers triggers) return;
        foreach (var input in node.Inputs)
        {
            if (input.Behaviour is not JumpTrackFollowPlayerBehaviour clip) continue;
            if (input.Weight > 0 && clip.canExecute) GoToKiller(triggers);
            // Weights of 0, .5, 1 and 0 move the show once, at .5; the last 0 arms the clip again.
            clip.canExecute = input.Weight <= 0;
        }
    }

    static void GoToKiller(TimeLineTriggers triggers)
    {
        // Without a show above the triggers, or a character at the position it gives, everything
        // stays where it is.
        if (triggers.GetComponentInParent<ActorTimeLinePerform>() is { } show && GamePlayerManager.Get()?.GetCharacterByPos(show.GetDeadPos()) is { } killer)
            show.transform.Position = killer.GetBodyPos();
    }
}
