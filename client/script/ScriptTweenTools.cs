/*
 * Wraps the tween library in single calls that a script can make with plain arguments. The DO
 * methods for objects, materials and sprites build a tween and pass it through Start, which sets
 * real time, delay and the completion callback. Tof and Toi instead report a running number to a
 * Lua function. DOCurve configures a component on the object, and CreateSequence makes a container
 * to which tweens are added with SeAppendTw. For such tweens pass asSequence as true and give the
 * completion handler to the sequence.
 */
namespace Client;

/// Tweens for scripts, each in one call. They run on real time. `completeHander(target, param)` is called at the end,
/// unless the tween is made for a sequence.
public static class ScriptTweenTools
{
    /// <summary>
    /// Works in the parent's space, where DOMove uses world space. Start returns the same tween, so
    /// ease and loops are chained on afterwards.
    /// </summary>
    public static Tween DOLocalMove(GameObject go, Vector3 endValue, float time, LuaFunction? completeHander = null, object? param = null,
        Ease easeType = Easing.Default, int loop = 1, LoopKind loopType = LoopKind.Restart, bool asSequence = false, float delay = 0) =>
        Start(Tween.LocalMove(go.transform, endValue, time), go, completeHander, param, asSequence, delay).SetEase(easeType).SetLoops(loop, loopType);

    public static Tween DOMove(GameObject go, Vector3 endValue, float time, LuaFunction? completeHander = null, object? param = null,
        Ease easeType = Easing.Default, int loop = 1, LoopKind loopType = LoopKind.Restart, bool asSequence = false, float delay = 0) =>
        Start(Tween.Move(go.transform, endValue, time), go, completeHander, param, asSequence, delay).SetEase(easeType).SetLoops(loop, loopType);

    public static Tween DOScale(GameObject go, Vector3 endValue, float time, LuaFunction? completeHander = null, object? param = null,
        Ease easeType = Easing.Default, int loop = 1, LoopKind loopType = LoopKind.Restart, bool asSequence = false, float delay = 0) =>
        Start(Tween.Scale(go.transform, endValue, time), go, completeHander, param, asSequence, delay).SetEase(easeType).SetLoops(loop, loopType);

    /// <summary>
    /// Turns the local rotation, and rotateMode decides the way round to endValue.
    /// </summary>
    public static Tween DORotation(GameObject go, Vector3 endValue, float time, LuaFunction? completeHander = null, object? param = null,
        Ease easeType = Easing.Default, int loop = 1, LoopKind loopType = LoopKind.Restart, bool asSequence = false, float delay = 0, RotateMode rotateMode = RotateMode.Shortest) =>
        Start(Tween.LocalRotate(go.transform, endValue, time, rotateMode), go, completeHander, param, asSequence, delay).SetEase(easeType).SetLoops(loop, loopType);

    /// <summary>
    /// Takes no ease or loop arguments, so the tween keeps the library's settings for both.
    /// </summary>
    public static Tween DOShakePosition(GameObject go, float time, LuaFunction? completeHander = null, object? param = null,
        float strength = 1, int vibrato = 10, bool asSequence = false, float delay = 0) =>
        Start(Tween.ShakePosition(go.transform, time, strength, vibrato), go, completeHander, param, asSequence, delay);

    /// <summary>
    /// Reads and writes the colour of the material passed in, so everything drawn with that same
    /// material changes too. The handler receives the material as its target, not a GameObject.
    /// </summary>
    public static Tween DOColor(Material mat, Color endValue, float time, LuaFunction? completeHander = null, object? param = null, bool asSequence = false, float delay = 0) =>
        Start(Tween.To(() => mat.Color, c => mat.Color = c, endValue, time), mat, completeHander, param, asSequence, delay);

    /// Of the sprite alone: its material is everybody's.
    public static Tween DOSpriteFade(UISprite spr, float endValue, float time, LuaFunction? completeHander = null, object? param = null, bool asSequence = false, float delay = 0) =>
        Start(Tween.To(() => spr.color.a, a => spr.color = spr.color with { a = a }, endValue, time).SetTarget(spr), spr, completeHander, param, asSequence, delay);

    static Tween Start(Tween tween, EngineObject target, LuaFunction? completeHander, object? param, bool asSequence, float delay)
    {
        // Applied whether or not the tween is meant for a sequence; only the callback below
        // depends on asSequence.
        tween.SetUnscaled().SetDelay(delay);
        // With asSequence the handler is dropped without notice, so it has to be given to
        // CreateSequence.
        if (!asSequence && completeHander != null) tween.OnComplete(() => completeHander.Call(target, param));
        return tween;
    }

    /// A number on its way: `onUpdate(value, 0)` at each step, `onUpdate(fTo, 1)` at the end.
    public static Tween Tof(float fFrom, float fTo, float fDuration, LuaFunction? onUpdate, Ease easeType = Easing.Default)
    {
        // Captured by the getter, the setter and both callbacks, so the tween and the script see
        // the same running value.
        float v = fFrom;
        // The end callback assigns fTo before reporting it, so the script gets the exact end
        // value. With Linear ease from 0 to 10, halfway calls onUpdate(5, 0) and the end calls
        // onUpdate(10, 1).
        return Tween.To(() => v, x => v = x, fTo, fDuration).SetUnscaled().SetEase(easeType)
            .OnStep(() => onUpdate?.Call(v, 0)).OnComplete(() => onUpdate?.Call(v = fTo, 1));
    }

    public static Tween Toi(int iFrom, int iTo, float fDuration, LuaFunction? onUpdate, Ease easeType = Easing.Default)
    {
        // An int here makes the running value whole at each step, so onUpdate does not see
        // fractions; otherwise this works as Tof does.
        int v = iFrom;
        return Tween.To(() => v, x => v = x, iTo, fDuration).SetUnscaled().SetEase(easeType)
            .OnStep(() => onUpdate?.Call(v, 0)).OnComplete(() => onUpdate?.Call(v = iTo, 1));
    }

    /// <summary>
    /// Returns the component that does the moving rather than a Tween.
    /// </summary>
    public static CustomTweenCurve DOCurve(GameObject go, Vector3 beginPos, Vector3 controlPos1, Vector3 controlPos2, Vector3 endPos, float time, int type, int posType,
        LuaFunction? completeHander = null, object? param = null, float delay = 0, Ease easeType = Ease.Linear, bool isNotImmediate = false, AnimationCurve? curve = null)
    {
        var way = go.Require<CustomTweenCurve>();
        (way.iType, way.iPosType, way.pEase, way.customCurve) = (type, posType, easeType, curve);
        (way.pBegin, way.pC1, way.pC2, way.pEnd) = (beginPos, controlPos1, controlPos2, endPos);
        (way.fDuration, way.m_fDelay) = (time, delay);
        // The path, timing and callback are all in place before play is called.
        way.SetComplateCallBack(completeHander, param);
        // With isNotImmediate set, nothing is started here and the caller has to call play on the
        // result.
        if (!isNotImmediate) way.play();
        return way;
    }

    public static AnimationCurve? CreateAnimationCurve(int count, float[] times, float[] values, float[]? inTangents = null, float[]? outTangents = null)
    {
        // Tangent arrays may be left out: a null one is counted as having the right length. With
        // count 2, two times and two values pass, but three in a tangent array log an error and
        // return null.
        if (times.Length != count || values.Length != count || (inTangents?.Length ?? count) != count || (outTangents?.Length ?? count) != count)
        {
            Log.Error("ScriptTweenTools.CreateAnimationCurve 关键帧数量与传入参数数量不匹配，请检查参数");
            return null;
        }
        // Left-out tangents become 0, which makes the curve flat at each key.
        return new AnimationCurve([.. Enumerable.Range(0, count).Select(i => new Keyframe(times[i], values[i], inTangents?[i] ?? 0, outTangents?[i] ?? 0))]);
    }

    public static Sequence CreateSequence(LuaFunction? completeHander = null, object? param = null, object? obj = null)
    {
        var sequence = new Sequence();
        // The handler gets obj as its first argument, since a sequence has no single target of its
        // own.
        if (completeHander != null) sequence.OnComplete(() => completeHander.Call(obj, param));
        return sequence;
    }

    /// <summary>
    /// Returns what Append returns, so scripts can chain calls.
    /// </summary>
    public static Sequence SeAppendTw(Sequence se, Tween tw) => se.Append(tw);

    public static void KillTweener(Tween? tw) => tw?.Kill();
}
