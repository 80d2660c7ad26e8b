namespace Client;

/// Flies its object to a point or after a target, straight or in an arc, within a time or at a growing speed. What lives in
/// the interface can fly to something in the world. It knows no slow motion. Scripts start it.
public sealed class TweenToTargetEffect : Component
{
    public Vector3 slerpCenter;
    public Transform? targetTrans;
    public Vector3 off, from, to;
    public float delay, duration = 1, addSpeed, initSpeed, maxSpeed = 2;
    public float durationInit = 1;
    public float speed, fSlerpTan;
    public bool isTargetInUI;
    [NotAuthored] public object? finishParam;
    [NotAuthored] public OnTweenPositionFinish? onTweenFinish, onTweenTrigger;
    /// How near it has to come for `onTweenTrigger`.
    public float triggerDis;

    bool mStarted;
    double mStartTime;
    float mFactor;

    // ---- starting one

    public static TweenToTargetEffect SetOnTweenPosFinish(GameObject go, Vector3 endPos, OnTweenPositionFinish? tweenFinish, object? param, float delayTime, float duration)
    {
        var tween = Take(go, null, default, tweenFinish, param, delayTime, false);
        tween.to = endPos;
        tween.duration = tween.durationInit = duration;
        return tween;
    }

    public static TweenToTargetEffect SetOnTweenTargetFinish(GameObject go, Transform? targetTrans, Vector3 off, OnTweenPositionFinish? tweenFinish, object? param,
        float delayTime, float duration, bool bTargetInUI)
    {
        var tween = Take(go, targetTrans, off, tweenFinish, param, delayTime, bTargetInUI);
        tween.duration = tween.durationInit = duration;
        return tween;
    }

    public static TweenToTargetEffect SetOnTweenTargetFinish(GameObject go, Transform? targetTrans, Vector3 off, OnTweenPositionFinish? tweenFinish, object? param,
        float delayTime, float fAddSpeed, float fMaxSpeed, bool bTargetInUI)
    {
        var tween = Take(go, targetTrans, off, tweenFinish, param, delayTime, bTargetInUI);
        (tween.addSpeed, tween.maxSpeed) = (fAddSpeed, fMaxSpeed);
        return tween;
    }

    public static TweenToTargetEffect SetOnCurveTweenTargetFinish(GameObject go, Transform? targetTrans, Vector3 off, OnTweenPositionFinish? tweenFinish, object? param,
        float delayTime, float fAddSpeed, float fMaxSpeed, Vector3 vSlerpCenter, bool bTargetInUI)
    {
        var tween = SetOnTweenTargetFinish(go, targetTrans, off, tweenFinish, param, delayTime, fAddSpeed, fMaxSpeed, bTargetInUI);
        tween.slerpCenter = vSlerpCenter;
        return tween;
    }

    public static TweenToTargetEffect SetOnCurveTweenTargetFinish(GameObject go, Transform? targetTrans, Vector3 off, OnTweenPositionFinish? tweenFinish, object? param,
        float delayTime, float fAddSpeed, float fMaxSpeed, float fSlerpTan, bool bTargetInUI)
    {
        var tween = SetOnTweenTargetFinish(go, targetTrans, off, tweenFinish, param, delayTime, fAddSpeed, fMaxSpeed, bTargetInUI);
        tween.fSlerpTan = fSlerpTan;
        return tween;
    }

    /// One that has flown before keeps nothing of that flight's way.
    static TweenToTargetEffect Take(GameObject go, Transform? targetTrans, Vector3 off, OnTweenPositionFinish? tweenFinish, object? param, float delayTime, bool inUI)
    {
        var tween = go.GetComponent<TweenToTargetEffect>();
        if (tween == null) tween = go.AddComponent<TweenToTargetEffect>();
        else tween.ResetToBeginning();
        (tween.slerpCenter, tween.fSlerpTan, tween.addSpeed) = (default, 0, 0);
        (tween.delay, tween.finishParam, tween.onTweenFinish) = (delayTime, param, tweenFinish);
        (tween.targetTrans, tween.isTargetInUI) = (targetTrans, inUI);
        if (targetTrans != null) tween.off = off;
        tween.from = inUI ? go.transform.LocalPosition : go.transform.Position;
        return tween;
    }

    public void setTarget(Transform? targetTrans, Vector3 targetPos)
    {
        this.targetTrans = targetTrans;
        if (targetTrans != null) off = targetPos;
        else to = targetPos;
    }

    public void ResetToBeginning()
    {
        (speed, duration, mFactor, mStarted) = (initSpeed, durationInit, 0, false);
        Enabled = true;
    }

    // ---- on the way

    public override void OnFirstFrame() => (speed, durationInit) = (initSpeed, duration);

    public override void OnFrame()
    {
        if (!mStarted) (mStarted, mStartTime) = (true, Time.Frame + delay);
        if (Time.Frame < mStartTime) return;
        if (addSpeed != 0 && speed < maxSpeed) speed = Math.Min(speed + Time.FrameDelta * addSpeed, maxSpeed);
        if (speed > 0) duration = durationInit = Vector3.Distance(from, Destination()) / speed;
        mFactor += Time.FrameDelta * (duration > 0 ? 1 / duration : 1000);
        Sample(Math.Clamp(mFactor, 0, 1), isFinished: mFactor is <= 0 or >= 1 || duration == 0);
    }

    /// In the interface the place in the picture, from its middle, where the target is seen.
    Vector3 Destination()
    {
        if (targetTrans == null) return to;
        if (!isTargetInUI || Camera.Main is not { } camera) return targetTrans.Position + off;
        float unit = GetComponentInParent<Canvas>() is { } sheet ? sheet.scaleFactor : 1;
        return (camera.WorldToScreen(targetTrans.Position) - new Vector3(camera.PixelWidth / 2, camera.PixelHeight / 2, 0)) / unit + off;
    }

    void Sample(float factor, bool isFinished)
    {
        to = Destination();
        var place = slerpCenter != Vector3.Zero ? Flight.Arc(from, to, slerpCenter, factor)
            : fSlerpTan != 0 ? Flight.Arc(from, to, Vector3.UnitY * (fSlerpTan * Vector3.Distance(from, to)), factor)
            : Vector3.Lerp(from, to, factor);
        if (isTargetInUI) transform.LocalPosition = place;
        else transform.Position = place;

        if (onTweenTrigger is { } trigger && triggerDis > 0 && Vector3.Distance(place, to) <= triggerDis)
        {
            onTweenTrigger = null;
            trigger(gameObject, finishParam);
        }
        if (!isFinished || IsDestroyed) return;
        Enabled = false;
        onTweenFinish?.Invoke(gameObject, finishParam);
    }
}
