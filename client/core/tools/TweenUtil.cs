/*
 * Gives panels and scripts short calls for tweens of values, transforms, graphics and materials.
 * Most methods build a Tween and hand it to With, which sets the easing and the completion
 * callback. Where the tween is returned, the caller can change it further or stop it through
 * TweenerKill; the void methods give no such handle. Lists of tweens or actions run through
 * InOrder, which chains them into one Sequence. The sine functions at the top need no tween: they
 * compute a value directly from the progress passed in.
 */
namespace Client;

/// One call for each movement that panels and scripts need: it starts at once and says when it is done.
public static class TweenUtil
{
    /// <summary>
    /// Angles in radians, 180 and 90 degrees: a progress of 1 becomes the full angle that the sine
    /// or cosine below needs to reach the end value.
    /// </summary>
    const float HalfTurn = 3.1415927f, QuarterTurn = 1.5707964f;

    // Easing without a tween, for a value from 0 to 1

    public static float easeInSine(float start, float end, float value) => -(end - start) * MathF.Cos(value * QuarterTurn) + (end - start) + start;
    /// <summary>
    /// Fast at first, slow at the end: from 0 to 10 at 0.5 this gives about 7.07, where easeInSine
    /// gives about 2.93. The progress is not clamped, so beyond 1 the value turns back toward the
    /// start.
    /// </summary>
    public static float easeOutSine(float start, float end, float value) => (end - start) * MathF.Sin(value * QuarterTurn) + start;
    /// <summary>
    /// Slow at both ends: from 0 to 10 it gives about 1.46 at 0.25 and 5 at 0.5.
    /// </summary>
    public static float easeInOutSine(float start, float end, float value) => -(end - start) / 2 * (MathF.Cos(HalfTurn * value) - 1) + start;

    /// <summary>
    /// Both axes use the same progress and curve, so the point stays on the straight line from
    /// start to end; only its pace changes.
    /// </summary>
    public static Vector2 easeInSine(Vector2 start, Vector2 end, float value) => new(easeInSine(start.X, end.X, value), easeInSine(start.Y, end.Y, value));
    public static Vector2 easeOutSine(Vector2 start, Vector2 end, float value) => new(easeOutSine(start.X, end.X, value), easeOutSine(start.Y, end.Y, value));
    public static Vector2 easeInOutSine(Vector2 start, Vector2 end, float value) => new(easeInOutSine(start.X, end.X, value), easeInOutSine(start.Y, end.Y, value));

    /// <summary>
    /// The common tail of most methods here. A null callback is handed on unchanged, so callers
    /// need not check for one.
    /// </summary>
    static Tween With(this Tween tween, Ease ease, Action? complete) => tween.SetEase(ease).OnComplete(complete);

    // Values

    public static void TweenToInt(Func<int> getter, Action<int> setter, int target, float duration, Ease ease, Action? complete) =>
        Tween.To(getter, setter, target, duration).With(ease, complete);

    public static Tween TweenToFloat(Func<float> getter, Action<float> setter, float target, float duration, Ease ease, Action? complete) =>
        Tween.To(getter, setter, target, duration).With(ease, complete);

    /// <summary>
    /// Calls SetEase and OnComplete itself because With accepts only an Ease, not a curve.
    /// </summary>
    public static Tween TweenToFloatAC(Func<float> getter, Action<float> setter, float target, float duration, AnimationCurve curve, Action? complete) =>
        Tween.To(getter, setter, target, duration).SetEase(curve).OnComplete(complete);

    /// <summary>
    /// For counters whose target may pass 2,147,483,647, which TweenToInt cannot express.
    /// </summary>
    public static Tween TweenToLong(Func<long> getter, Action<long> setter, long target, float duration, Ease ease, Action? complete) =>
        Tween.To(getter, setter, target, duration).With(ease, complete);

    public static Tween TweenToVector2(Func<Vector2> getter, Action<Vector2> setter, Vector2 target, float duration, Ease ease, Action? complete) =>
        Tween.To(getter, setter, target, duration).With(ease, complete);

    // Transforms

    public static void TweenLocalJump(Transform transform, Vector3 endValue, float jumpPower, float duration, Ease ease, Action? complete, int numJumps, bool snapping) =>
        Tween.LocalJump(transform, endValue, jumpPower, numJumps, duration, snapping).With(ease, complete);

    /// <summary>
    /// One number serves all three axes: 0.5 becomes the target scale (0.5, 0.5, 0.5). TweenScaleX
    /// changes the width alone.
    /// </summary>
    public static Tween TweenScale(Transform transform, float endValue, float duration, Ease ease, Action? complete) =>
        Tween.Scale(transform, new(endValue), duration).With(ease, complete);

    /// -1 loops for ever; 0 starts nothing.
    public static Tween? TweenScaleLoop(Transform transform, float endValue, float duration, Ease ease, int loop, LoopKind loopType, Action? complete) =>
        loop == 0 ? null : TweenScale(transform, endValue, duration, ease, complete).SetLoops(loop, loopType);

    public static Tween TweenScaleX(Transform transform, float endValue, float duration, Ease ease, Action? complete) =>
        Tween.ScaleX(transform, endValue, duration).With(ease, complete);

    /// <summary>
    /// Here the duration comes before the punch, while Tween.PunchScale wants the punch first; keep
    /// the swap when changing either list.
    /// </summary>
    public static Tween TweenPunchScale(Transform transform, float duration, Vector3 punch, int vibrato, float elasticity, Ease ease, Action? complete) =>
        Tween.PunchScale(transform, punch, duration, vibrato, elasticity).With(ease, complete);

    public static void TweenLocalMove(Transform transform, Vector3 endValue, float duration, Ease ease, Action? complete) =>
        Tween.LocalMove(transform, endValue, duration).With(ease, complete);

    /// <summary>
    /// The end value is a distance to travel, not a place: from (1, 0, 0) a value of (2, 0, 0)
    /// leads to (3, 0, 0).
    /// </summary>
    public static void TweenLocalMoveRelative(Transform transform, Vector3 endValue, float duration, Ease ease, Action? complete) =>
        Tween.LocalMoveBy(transform, endValue, duration).With(ease, complete);

    public static void TweenMove(Transform transform, Vector3 endValue, float duration, Ease ease, Action? complete) =>
        Tween.Move(transform, endValue, duration).With(ease, complete);

    public static void TweenPath(Transform transform, Vector3[] path, float duration, PathKind pathType, PathMode pathMode, int resolution, Ease ease, Action? complete) =>
        Tween.Path(transform, path, duration, pathType, pathMode, resolution).With(ease, complete);

    public static void TweenLocalPath(Transform transform, Vector3[] path, float duration, PathKind pathType, PathMode pathMode, int resolution, Ease ease, Action? complete) =>
        Tween.LocalPath(transform, path, duration, pathType, pathMode, resolution).With(ease, complete);

    public static void TweenLocalRotate(Transform transform, Vector3 endValue, float duration, RotateMode rotateMode, Ease ease, Action? complete) =>
        Tween.LocalRotate(transform, endValue, duration, rotateMode).With(ease, complete);

    public static void TweenRotate(Transform transform, Vector3 endValue, float duration, RotateMode rotateMode, Ease ease, Action? complete) =>
        Tween.Rotate(transform, endValue, duration, rotateMode).With(ease, complete);

    /// Each axis with its own easing makes an arc. The y axis tells when it is done.
    public static void TweenLocalArc(Transform transform, Vector3 targetPos, float duration, Ease easeX, Ease easeY, Action? complete)
    {
        // This tween gets no callback, or `complete` would run twice. Both axes last equally long,
        // so the end of y is the end of the arc. The z of the target is not used.
        Tween.LocalMoveX(transform, targetPos.X, duration).SetEase(easeX);
        Tween.LocalMoveY(transform, targetPos.Y, duration).With(easeY, complete);
    }

    /// <summary>
    /// The three single-axis moves set neither easing nor callback; a caller adds them to the
    /// returned tween with SetEase and SetComplete.
    /// </summary>
    public static Tween LocalMoveX(Transform transform, float endValue, float duration) => Tween.LocalMoveX(transform, endValue, duration);
    public static Tween LocalMoveY(Transform transform, float endValue, float duration) => Tween.LocalMoveY(transform, endValue, duration);
    public static Tween LocalMoveZ(Transform transform, float endValue, float duration) => Tween.LocalMoveZ(transform, endValue, duration);

    // Panels

    public static void TweenFadeGroup(CanvasGroup group, float endValue, float duration, Ease ease, Action? complete) =>
        Tween.To(() => group.alpha, a => group.alpha = a, endValue, duration).SetTarget(group).With(ease, complete);

    /// <summary>
    /// Each step reads the current colour and replaces only its alpha, so a change of hue during
    /// the fade is kept. Tween.To sees nothing but two lambdas, so SetTarget has to tell it which
    /// object they belong to.
    /// </summary>
    public static void TweenFadeGraphic(Graphic graphic, float endValue, float duration, Ease ease, Action? complete) =>
        Tween.To(() => graphic.color.a, a => graphic.color = graphic.color.WithAlpha(a), endValue, duration).SetTarget(graphic).With(ease, complete);

    /// <summary>
    /// Moves the local position and takes 0 as the target depth, so a rectangle lying at another z
    /// is drawn to 0. TweenAnchoredMove works on the anchored position instead.
    /// </summary>
    public static Tween TweenLocalMoveRect(RectTransform rectTransform, Vector2 endValue, float duration, Ease ease, Action? complete) =>
        Tween.LocalMove(rectTransform, new(endValue, 0), duration).With(ease, complete);

    public static void TweenAnchoredMove(RectTransform transform, Vector2 endValue, float duration, Ease ease, Action? complete) =>
        Tween.To(() => transform.anchoredPosition, p => transform.anchoredPosition = p, endValue, duration).SetTarget(transform).With(ease, complete);

    public static void TweenLocalAnchoredArc(RectTransform transform, Vector2 targetPos, float duration, Ease easeX, Ease easeY, Action? complete)
    {
        // Two tweens share one position. Each reads it afresh and writes back only its own axis;
        // storing a whole vector kept from the start would undo the other's progress.
        Tween.To(() => transform.anchoredPosition.X, x => transform.anchoredPosition = transform.anchoredPosition with { X = x }, targetPos.X, duration)
            .SetTarget(transform).SetEase(easeX);
        Tween.To(() => transform.anchoredPosition.Y, y => transform.anchoredPosition = transform.anchoredPosition with { Y = y }, targetPos.Y, duration)
            .SetTarget(transform).With(easeY, complete);
    }

    // Settings and sequences

    public static Tween SetEase(Tween tween, Ease ease) => tween.SetEase(ease);
    public static Tween SetComplete(Tween tween, Action? complete) => tween.OnComplete(complete);
    public static Sequence Append(Sequence sequence, Tween tween) => sequence.Append(tween);
    public static Sequence Insert(Sequence sequence, float atPosition, Tween tween) => sequence.Insert(atPosition, tween);
    public static Sequence Join(Sequence sequence, Tween tween) => sequence.Join(tween);

    /// One after the other, each followed by its delay; the last delay serves all that have none of their own.
    public static Sequence? TweenSequence(List<Tween> tweeners, List<float>? delayedTimers, Action? complete) =>
        InOrder(tweeners, (sequence, tween) => sequence.Append(tween), delayedTimers, complete);

    /// <summary>
    /// A callback takes no time in the sequence, so without delays the actions follow each other at
    /// once. The sequence is not returned, so the caller cannot stop it.
    /// </summary>
    public static void TweenSequenceFunc(List<Action> actions, List<float>? delayedTimers, Action? complete) =>
        InOrder(actions, (sequence, action) => sequence.AppendCallback(action), delayedTimers, complete);

    static Sequence? InOrder<T>(List<T> items, Action<Sequence, T> append, List<float>? delays, Action? complete)
    {
        // An empty list gives null and `complete` is not called; a caller that waits for the
        // callback must handle this case itself.
        if (items.Count == 0) return null;
        var sequence = new Sequence();
        for (var i = 0; i < items.Count; i++)
        {
            append(sequence, items[i]);
            // With four items and delays of 0.5 and 1, the index stops at 1 and the pauses are
            // 0.5, 1, 1, 1. The last item gets its pause too, so `complete` comes after it. A list
            // of delays must hold at least one entry; null means no pauses.
            if (delays is not null) sequence.AppendInterval(delays[Math.Min(i, delays.Count - 1)]);
        }
        sequence.OnComplete(complete);
        return sequence;
    }

    /// Moves a material's main texture from offset to offset. An end value without duration or easing is left out.
    public static void TweenMaterialOffsetSequence(Material mat, Vector2[] endValues, float[] durations, Ease[] eases, Action?[]? completes, Action? complete)
    {
        // Without a material nothing runs, and neither the single callbacks nor `complete` are
        // called.
        if (mat == null) return;
        var tweens = new List<Tween>();
        // The shortest of the three arrays sets the count: three end values with two durations
        // make two tweens. `completes` may be null or shorter; a comparison with a null length is
        // false, so such steps simply have no callback.
        for (var i = 0; i < endValues.Length && i < durations.Length && i < eases.Length; i++)
            tweens.Add(Tween.To(() => mat.GetTextureOffset("_MainTex"), o => mat.SetTextureOffset("_MainTex", o), endValues[i], durations[i])
                .SetTarget(mat).With(eases[i], i < completes?.Length ? completes[i] : null));
        // No delays, so each movement begins where the one before it ends.
        TweenSequence(tweens, null, complete);
    }

    /// <summary>
    /// Accepts null, so the result of TweenSequence for an empty list can be passed in unchecked.
    /// TweenerKill does the same for the null that TweenScaleLoop may return.
    /// </summary>
    public static void TweenSequenceKill(Sequence? sequence, bool complete) => sequence?.Kill(complete);
    public static void TweenerKill(Tween? tween, bool complete) => tween?.Kill(complete);
}
