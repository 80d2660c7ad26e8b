/*
 * Makes the ready kinds of tween for numbers, vectors, colours and transforms. Each comes down to
 * a `ValueTween`, made of a getter, a setter and a function that mixes the start value with the
 * progress. The getter runs when the tween begins, not when it is made, so a tween can wait in a
 * sequence and start from wherever its object is by then. Those for a transform also take it as
 * their target, and so end when it is destroyed. Progress may go beyond 0 to 1 through easings and
 * incremental loops, so each mix must cope with that.
 */
namespace Engine;

public enum RotateMode { Shortest = 0, Beyond360 = 1, WorldAdd = 2, LocalAdd = 3 }
public enum PathKind { Straight = 0, CatmullRom = 1 }

/// How an object turns on its way along a path.
public enum PathMode { KeepRotation = 0, Full3D = 1, TopDown2D = 2, SideScroller2D = 3 }

// What can be on its way.
public abstract partial class Tween
{
    // ---- any value, through a getter and a setter

    public static Tween To(Func<float> get, Action<float> set, float end, float duration) =>
        new ValueTween<float>(get, set, (start, t) => float.Lerp(start, end, t), duration);

    /// <summary>
    /// Rounds to the nearest whole number, and halves to the even one: from 0 to 5, the middle 2.5
    /// gives 2. Cutting off instead would hold back the end value until the very last moment.
    /// </summary>
    public static Tween To(Func<int> get, Action<int> set, int end, float duration) =>
        new ValueTween<int>(get, set, (start, t) => (int)Math.Round(double.Lerp(start, end, t)), duration);

    /// <summary>
    /// A double holds whole numbers exactly only up to 2^53, so the end is given as it is at
    /// progress 1. Taking the difference in double keeps it from overflowing when start and end lie
    /// far apart.
    /// </summary>
    public static Tween To(Func<long> get, Action<long> set, long end, float duration) =>
        new ValueTween<long>(get, set, (start, t) => t == 1 ? end : start + (long)Math.Round(((double)end - start) * t), duration);

    public static Tween To(Func<Vector2> get, Action<Vector2> set, Vector2 end, float duration) =>
        new ValueTween<Vector2>(get, set, (start, t) => Vector2.Lerp(start, end, t), duration);

    public static Tween To(Func<Vector3> get, Action<Vector3> set, Vector3 end, float duration) =>
        new ValueTween<Vector3>(get, set, (start, t) => Vector3.Lerp(start, end, t), duration);

    public static Tween To(Func<Color> get, Action<Color> set, Color end, float duration) =>
        new ValueTween<Color>(get, set, (start, t) => Vector4.Lerp(start, end, t), duration);

    // ---- transforms

    public static Tween Move(Transform body, Vector3 end, float duration) =>
        To(() => body.Position, p => body.Position = p, end, duration).SetTarget(body);

    public static Tween LocalMove(Transform body, Vector3 end, float duration) =>
        To(() => body.LocalPosition, p => body.LocalPosition = p, end, duration).SetTarget(body);

    /// By `way` from where it stands when it starts.
    public static Tween LocalMoveBy(Transform body, Vector3 way, float duration) =>
        new ValueTween<Vector3>(() => body.LocalPosition, p => body.LocalPosition = p, (start, t) => start + way * t, duration).SetTarget(body);

    // Single axes leave the others to whoever moves them.
    public static Tween MoveX(Transform body, float end, float duration) =>
        To(() => body.Position.X, x => body.Position = body.Position with { X = x }, end, duration).SetTarget(body);
    public static Tween MoveY(Transform body, float end, float duration) =>
        To(() => body.Position.Y, y => body.Position = body.Position with { Y = y }, end, duration).SetTarget(body);
    public static Tween MoveZ(Transform body, float end, float duration) =>
        To(() => body.Position.Z, z => body.Position = body.Position with { Z = z }, end, duration).SetTarget(body);
    public static Tween LocalMoveX(Transform body, float end, float duration) =>
        To(() => body.LocalPosition.X, x => body.LocalPosition = body.LocalPosition with { X = x }, end, duration).SetTarget(body);
    public static Tween LocalMoveY(Transform body, float end, float duration) =>
        To(() => body.LocalPosition.Y, y => body.LocalPosition = body.LocalPosition with { Y = y }, end, duration).SetTarget(body);
    public static Tween LocalMoveZ(Transform body, float end, float duration) =>
        To(() => body.LocalPosition.Z, z => body.LocalPosition = body.LocalPosition with { Z = z }, end, duration).SetTarget(body);

    public static Tween Scale(Transform body, Vector3 end, float duration) =>
        To(() => body.LocalScale, s => body.LocalScale = s, end, duration).SetTarget(body);
    public static Tween ScaleX(Transform body, float end, float duration) =>
        To(() => body.LocalScale.X, x => body.LocalScale = body.LocalScale with { X = x }, end, duration).SetTarget(body);

    public static Tween LocalRotate(Transform body, Vector3 end, float duration, RotateMode mode = RotateMode.Shortest) =>
        Turn(() => body.LocalRotation, q => body.LocalRotation = q, end, duration, mode).SetTarget(body);
    public static Tween Rotate(Transform body, Vector3 end, float duration, RotateMode mode = RotateMode.Shortest) =>
        Turn(() => body.Rotation, q => body.Rotation = q, end, duration, mode).SetTarget(body);

    /// <summary>
    /// `Shortest` mixes quaternions, in which full turns are lost; `Beyond360` mixes the angles
    /// themselves, so an end of several turns is run through in whole. For the other two, `end` is
    /// a turn to add: on the left of `start` it goes about the outer axes (the parent's, when
    /// called from `LocalRotate`), on the right about the body's own.
    /// </summary>
    static Tween Turn(Func<Quaternion> get, Action<Quaternion> set, Vector3 end, float duration, RotateMode mode) =>
        new ValueTween<Quaternion>(get, set, mode switch
        {
            RotateMode.Shortest => (start, t) => Quaternion.Slerp(start, Rotations.Euler(end), t),
            RotateMode.Beyond360 => (start, t) => Rotations.Euler(Vector3.Lerp(Rotations.ToEuler(start), end, t)),
            RotateMode.WorldAdd => (start, t) => Rotations.Euler(end * t) * start,
            _ => (start, t) => start * Rotations.Euler(end * t),
        }, duration);

    // ---- there and back

    /// Swings the scale by `punch`, weaker each time, and comes to rest where it began.
    /// `vibrato` counts the swings in a second; `elasticity` 0 to 1 says how far they go to the other side.
    public static Tween PunchScale(Transform body, Vector3 punch, float duration, int vibrato = 10, float elasticity = 1)
    {
        // A whole number of half waves, at least one, so that the sine comes back to 0 at the end.
        // A vibrato of 10 over half a second gives 5: three towards `punch` and two to the other
        // side.
        var swings = MathF.Max(1, MathF.Round(vibrato * duration));
        return new ValueTween<Vector3>(() => body.LocalScale, s => body.LocalScale = s, (start, t) =>
        {
            // With 5 swings, t = 0.1 gives 0.9 of the punch, and t = 0.3 gives -0.7, which an
            // elasticity of 0.5 halves to -0.35. Past 1 the factor 1 - t would turn negative and
            // the swings would grow again, so it rests there.
            var swing = t >= 1 ? 0 : MathF.Sin(MathF.PI * swings * t) * (1 - t);
            return start + punch * (swing < 0 ? swing * elasticity : swing);
        }, duration).SetTarget(body);
    }

    /// Shakes the local position. Each push goes back past the middle, off by up to `randomness` degrees.
    public static Tween ShakePosition(Transform body, float duration, float strength = 1, int vibrato = 10, float randomness = 90, bool fadeOut = true)
    {
        // The pushes are drawn when the tween is made, so each loop repeats the same shake.
        var random = World.Current.Random;
        // A vibrato of 10 over half a second gives 6 entries, which are 5 stretches with 4 pushes
        // between them. The least is 3 entries, with one push.
        var pushes = new Vector3[Math.Max(2, (int)(vibrato * duration)) + 1];           // the first and the last stay 0
        var direction = Rotations.Normal(random.InsideUnitSphere);
        for (var i = 1; i < pushes.Length - 1; i++)
        {
            // With 6 entries the fading factor falls from 5/6 at the first push to 2/6 at the
            // fourth.
            pushes[i] = direction * strength * (fadeOut ? 1 - (float)i / pushes.Length : 1);
            direction = Vector3.Transform(-direction, Rotations.AngleAxis(random.Range(-randomness, randomness), random.InsideUnitSphere));
        }
        return new ValueTween<Vector3>(() => body.LocalPosition, p => body.LocalPosition = p, (start, t) =>
        {
            // Clamped because a progress outside 0 to 1 would reach beyond the array.
            var at = Math.Clamp(t, 0, 1) * (pushes.Length - 1);
            // At the end `at` is the last index, which has no next entry. Taking the stretch
            // before it, at share 1, lands on the closing 0.
            var i = Math.Min((int)at, pushes.Length - 2);
            return start + Vector3.Lerp(pushes[i], pushes[i + 1], at - i);
        }, duration).SetTarget(body);
    }

    /// Along equal arcs of height `power`, in local space.
    public static Tween LocalJump(Transform body, Vector3 end, float power, int jumps, float duration, bool snapping = false) =>
        new ValueTween<Vector3>(() => body.LocalPosition, p => body.LocalPosition = p, (start, t) =>
        {
            // With 2 jumps, t = 0.75 gives 1.5 % 1 = 0.5, the top of the second arc, where 4 * 0.5
            // * 0.5 makes the height just `power`. At t = 1 the arc is 0 and the body stands on
            // `end`. Fewer than one jump counts as one.
            var arc = t * Math.Max(1, jumps) % 1;
            var p = Vector3.Lerp(start, end, t) + new Vector3(0, power * 4 * arc * (1 - arc), 0);
            return snapping ? new(MathF.Round(p.X), MathF.Round(p.Y), MathF.Round(p.Z)) : p;
        }, duration).SetTarget(body);

    // ---- paths

    public static Tween Path(Transform body, IReadOnlyList<Vector3> points, float duration,
        PathKind kind = PathKind.Straight, PathMode mode = PathMode.KeepRotation, int resolution = 10) =>
        Along(body, () => body.Position, p => body.Position = p, q => body.Rotation = q, points, duration, kind, mode, resolution);

    public static Tween LocalPath(Transform body, IReadOnlyList<Vector3> points, float duration,
        PathKind kind = PathKind.Straight, PathMode mode = PathMode.KeepRotation, int resolution = 10) =>
        Along(body, () => body.LocalPosition, p => body.LocalPosition = p, q => body.LocalRotation = q, points, duration, kind, mode, resolution);

    static Tween Along(Transform body, Func<Vector3> get, Action<Vector3> set, Action<Quaternion> turn,
        IReadOnlyList<Vector3> points, float duration, PathKind kind, PathMode mode, int resolution)
    {
        // Filled by the getter below, which runs before the first write; that is why the setter
        // can rely on it.
        MotionPath? path = null;
        return new ValueTween<float>(() =>
        {
            // The path starts where the body stands at this moment, and the points are copied now,
            // so later changes to the list don't count. The 0 is a mere filler: the mix passes on
            // the progress alone, and the setter looks up the place for it.
            path = new MotionPath([get(), .. points], kind, resolution);
            return 0;
        }, t =>
        {
            set(path!.At(t));
            // Where the path has no direction, the body keeps the rotation it had.
            if (mode != PathMode.KeepRotation && path.DirectionAt(t) is var way && way != Vector3.Zero) turn(MotionPath.Facing(way, mode));
        }, (_, t) => t, duration).SetTarget(body);
    }
}
