namespace Garu_ArtToolKit;

/// Keeps an effect with its target, below it or where it is.
public sealed class Garu_EffectFollow : Component
{
    public Transform FollowTarget;

    /// Put below the target; else only its pose follows.
    public bool bMove;

    /// Begins at the target's own place, or rotation, rather than where it stands.
    public bool bKeepPosSame, bResRotation;

    [NotAuthored] public GameObject? temp;

    public override void OnFirstFrame()
    {
        if (FollowTarget == null) return;
        if (!bMove) temp = new GameObject(Name + "_temp", transform);
        var moved = temp != null ? temp.transform : transform;
        moved.SetParent(FollowTarget);
        if (bKeepPosSame) moved.LocalPosition = default;
        if (bResRotation) moved.LocalRotation = Quaternion.Identity;
    }

    public override void OnFrame()
    {
        if (FollowTarget != null && temp != null) transform.SetPose(temp.transform.Position, temp.transform.Rotation);
    }
}
