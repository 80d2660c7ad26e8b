/*
 * Ties objects to a remembered pose, to another transform or to bones, and hides figures that
 * stand in front of something. Both bone components leave the work to BoneFollower, which hangs
 * either the effect or an anchor on the bone when it is constructed and copies the anchor's pose
 * on each Follow. EasyObjectsFade works apart from these: each step compares what a sphere cast
 * hits with what is listed already, and routines do the hiding and showing later.
 */
namespace Client;

/// Keeps its object where it was made, as it was turned, and as large: at once, or softly.
public sealed class GameObjectLockPRS : Component
{
    public bool m_soft = true, m_lockPosition = true, m_lockRotation = true, m_lockScale = true;
    public float m_moveTime = .3f;
    /// In soft mode the rotation is put right once in so many frames.
    public int m_lockFtame = 10;

    /// <summary>
    /// The first three are the pose to hold; m_vec3MoveSpeed is the damping's own state and must
    /// survive from frame to frame.
    /// </summary>
    Vector3 m_vec3OriPos, m_vec3OriEuler, m_vec3OriScale, m_vec3MoveSpeed;
    int m_iLockFrame;

    /// <summary>
    /// Position and rotation are taken in the world, scale relative to the parent, and OnFrame
    /// writes them back in the same terms.
    /// </summary>
    public override void OnCreate() => (m_vec3OriPos, m_vec3OriEuler, m_vec3OriScale) = (transform.Position, transform.EulerAngles, transform.LocalScale);

    public override void OnFrame()
    {
        if (m_lockPosition) transform.Position = m_soft ? Damping.Towards(transform.Position, m_vec3OriPos, ref m_vec3MoveSpeed, m_moveTime, Time.Delta) : m_vec3OriPos;
        // The counter advances only in soft mode: at 10, nine frames pass and the tenth restores
        // the rotation. Hard mode restores it each frame.
        if (m_lockRotation && (!m_soft || ++m_iLockFrame >= m_lockFtame))
        {
            transform.EulerAngles = m_vec3OriEuler;
            m_iLockFrame = 0;
        }
        if (m_lockScale) transform.LocalScale = m_vec3OriScale;
    }
}

/// Turns one thing as the mirror image of what another hangs on.
public sealed class ChildRelativeRotate : Component
{
    public Transform? parent, child;

    public override void OnLateFrame()
    {
        if (parent == null || child == null || parent.Parent == null) return;
        var r = parent.Parent.LocalRotation;
        // Only Y changes its sign: a turn of 30 degrees about Y becomes -30, while a turn about X
        // or Z alone stays as it is.
        child.LocalRotation = new(r.X, -r.Y, r.Z, r.W);
    }
}

/// One effect on one bone: it hangs there, or takes its pose from an anchor that does.
sealed class BoneFollower(Transform effect, Transform bone, bool move, bool keepPosition, bool resetRotation)
{
    /// <summary>
    /// Hung while the follower is being constructed, so creating one already changes the hierarchy.
    /// </summary>
    readonly Transform anchor = Hang(effect, bone, move, keepPosition, resetRotation);

    public Transform Anchor => anchor;

    static Transform Hang(Transform effect, Transform bone, bool move, bool keepPosition, bool resetRotation)
    {
        var anchor = effect;
        if (!move)
        {
            anchor = new GameObject(effect.Name + "_temp").transform;
            // Under the effect first, without keeping its world pose, so that the anchor starts
            // from the effect's pose before it goes to the bone.
            anchor.SetParent(effect, keepWorld: false);
        }
        anchor.SetParent(bone);
        // Despite its name, the flag drops the offset and puts the anchor at the bone's own
        // origin.
        if (keepPosition) anchor.LocalPosition = default;
        if (resetRotation) anchor.LocalRotation = Quaternion.Identity;
        return anchor;
    }

    public void Follow()
    {
        // With `move` the effect is a child of the bone and needs no copying. The null checks pass
        // over an effect or anchor that has gone.
        if (!move && effect != null && anchor != null) effect.SetPose(anchor.Position, anchor.Rotation);
    }
}

/// Effects that go with the bones of an animal, pair by pair.
public sealed class BY_FishEffFollowManager : Component
{
    public List<Transform> FollowRoots = [], FollowTrans = [];
    public bool bMove, bKeepPosSame, bResRotation;

    readonly List<BoneFollower> pairs = [];

    public int FollowCount => pairs.Count;
    /// <summary>
    /// A new list on each call, so changing it does not touch the pairs. With bMove the anchors are
    /// the effects themselves.
    /// </summary>
    public List<Transform> FollowTemp => [.. pairs.Select(p => p.Anchor)];

    public override void OnFirstFrame()
    {
        if (FollowTrans.Count != FollowRoots.Count) Log.Info("跟随特效与骨骼数量不匹配");
        // Pairs go by index, and what is left over gets none: five effects and three bones make
        // three pairs.
        for (int i = 0; i < Math.Min(FollowTrans.Count, FollowRoots.Count); i++) pairs.Add(new(FollowTrans[i], FollowRoots[i], bMove, bKeepPosSame, bResRotation));
    }

    public override void OnFrame()
    {
        foreach (var pair in pairs) pair.Follow();
    }

    /// <summary>
    /// Acts on the whole of FollowTrans, effects without a bone included, and leaves this
    /// component's own object alone.
    /// </summary>
    public void Hide() => SetActive(false);
    public void Show() => SetActive(true);

    void SetActive(bool shown)
    {
        foreach (var effect in FollowTrans)
            if (effect != null) effect.gameObject.SetActive(shown);
    }
}

/// Its own object goes with one bone.
public sealed class BY_FishEffFollowNew : Component
{
    public Transform? FollowRoot;
    public bool bMove, bKeepPosSame, bResRotation;

    BoneFollower? pair;

    /// <summary>
    /// Null before the first frame, without a bone, and with bMove, where no separate anchor
    /// exists.
    /// </summary>
    public GameObject? temp => pair is { } p && !bMove ? p.Anchor.gameObject : null;

    public override void OnFirstFrame()
    {
        if (FollowRoot != null) pair = new(transform, FollowRoot, bMove, bKeepPosSame, bResRotation);
    }

    public override void OnFrame() => pair?.Follow();
    public override void OnStep() => pair?.Follow();
}

/// Hides skinned figures that stand between this object and what it looks at.
public sealed class EasyObjectsFade : Component
{
    const float ShownAgainAfter = 20;

    public int layerMask = -1;
    /// <summary>
    /// Those in the way as of the last step, whether or not their hiding has been carried out yet.
    /// </summary>
    [NotAuthored] public List<SkinnedMeshRenderer> fadeOutActor = [];
    /// <summary>
    /// Those this component has switched off and must show again; they stay here through the wait
    /// after they leave the way.
    /// </summary>
    readonly HashSet<SkinnedMeshRenderer> hidden = [];
    public float radius = 3, rayDistance = 10;

    public override void OnStep()
    {
        var hit = new HashSet<SkinnedMeshRenderer>();
        // Inactive renderers are included because those already hidden are inactive; otherwise
        // they would count as gone at the next step.
        foreach (var found in Space.CastSphereAll(new(transform.Position, transform.Forward), radius, rayDistance, layerMask))
            hit.UnionWith(found.gameObject.GetComponentsInChildren<SkinnedMeshRenderer>(includeInactive: true));

        foreach (var renderer in hit)
            if (!fadeOutActor.Contains(renderer))
            {
                fadeOutActor.Add(renderer);
                StartRoutine(Hide(renderer));
            }
        // Who still stands in the way stays hidden.
        foreach (var renderer in fadeOutActor.FindAll(r => r == null || !hit.Contains(r)))
        {
            // FindAll made a separate list, so removing here does not disturb the loop.
            fadeOutActor.Remove(renderer);
            if (renderer != null) StartRoutine(ShowAgain(renderer));
        }
    }

    System.Collections.IEnumerator Hide(SkinnedMeshRenderer renderer)
    {
        yield return WaitEndOfFrame.Instance;
        // The renderer may have been destroyed during the wait.
        if (renderer == null) yield break;
        hidden.Add(renderer);
        renderer.gameObject.SetActive(false);
    }

    System.Collections.IEnumerator ShowAgain(SkinnedMeshRenderer renderer)
    {
        yield return new WaitSeconds(ShownAgainAfter);
        // In the way again when the wait ends: this run gives up and the figure stays hidden.
        if (fadeOutActor.Contains(renderer)) yield break;
        hidden.Remove(renderer);
        if (renderer != null) renderer.gameObject.SetActive(true);
    }

    public override void OnDisable()
    {
        // Stopped first, so that no waiting Hide can run after the clean-up. Waiting ShowAgain
        // runs end too, which is why the loop below shows everything hidden at once.
        StopAllRoutines();
        Log.Info("!!!!!!!!!OnDisable!!!");
        foreach (var renderer in hidden)
            if (renderer != null) renderer.gameObject.SetActive(true);
        hidden.Clear();
        fadeOutActor.Clear();
    }
}
