namespace Client;

/// The way of a dropped item: it recoils from the one who gets it, stops, and flies to him in an arc.
public sealed class StraightToTargetEffect : Component
{
    const float RecoilSpeed = 20, Recoil = 3, Bow = .95f, FirstGain = .01f;
    /// Between recoil and flight. Whatever flies again rests longer.
    const float FirstPause = .01f, Pause = .1f;

    Transform? targetTrans;
    float delay, duration, mMoveSpeed = RecoilSpeed, mAddSpeed, mStopDuration = FirstPause, mFactor, mSampleAddSpeed = FirstGain;
    Vector3 from;
    object? finishParam;
    OnTweenPositionFinish? onTweenFinish;
    bool mStarted, mRevert;
    double mStartTime;
    GamePropEffect? mPropEffect;

    public static void SetOnTweenTargetFinish(GamePropEffect fromObj, Transform targetTrans, OnTweenPositionFinish? onFinished, object? param, float addSpeed, float delayTime)
    {
        var way = fromObj.GetComponent<StraightToTargetEffect>();
        if (way == null) way = fromObj.gameObject.AddComponent<StraightToTargetEffect>();
        else way.ResetToBeginning();
        (way.mPropEffect, way.targetTrans, way.onTweenFinish, way.finishParam) = (fromObj, targetTrans, onFinished, param);
        (way.mAddSpeed, way.delay) = (addSpeed, delayTime);
    }

    public static void ResetTarget(GamePropEffect fromObj, Transform targetTrans)
    {
        if (fromObj.GetComponent<StraightToTargetEffect>() is not { } way) return;
        way.targetTrans = targetTrans;
        way.ResetToBeginning();
    }

    public void ResetToBeginning()
    {
        (mStarted, mRevert, mMoveSpeed, mStopDuration) = (false, false, RecoilSpeed, Pause);
        (duration, mFactor, mSampleAddSpeed) = (0, 0, FirstGain);
        Enabled = true;
    }

    public override void OnFrame()
    {
        if (targetTrans == null)
        {
            gameObject.SetActive(false);
            return;
        }
        if (!mStarted) (mStarted, mStartTime) = (true, Time.Frame + delay);
        if (Time.Frame < mStartTime) return;
        mPropEffect!.SetTrail0Visible(true);
        mPropEffect.SetTrail1Visible(true);
        if (mRevert) Fly(targetTrans.Position);
        else if (mMoveSpeed > 0)
        {
            mMoveSpeed -= mAddSpeed * 10 * Time.Delta;
            transform.Position = Flight.MoveTowards(transform.Position, Away, Math.Max(0, mMoveSpeed) * Time.Delta);
        }
        else if (mStopDuration > 0) mStopDuration -= Time.Delta;
        else
        {
            float far = Vector3.Distance(transform.Position, Away);
            (mRevert, from, duration) = (true, transform.Position, far < 1 ? far * .25f : far * .5f);
        }
    }

    /// Straight away from the target.
    Vector3 Away => transform.Position + Recoil * Rotations.Normal(transform.Position - targetTrans!.Position);

    /// Each sixtieth of a second adds a little more than the one before.
    void Fly(Vector3 target)
    {
        for (float left = Time.FrameDelta * Flight.FramesASecond; left > 0; left--)
        {
            float share = Math.Min(left, 1);
            if (mSampleAddSpeed < .1f) mSampleAddSpeed += .001f * share;
            mFactor += (mSampleAddSpeed + (duration > 0 ? 1 / (duration * Flight.FramesASecond) : 1)) * share;
        }
        transform.Position = Flight.Arc(from, target, Vector3.UnitY * (Bow * Vector3.Distance(from, target)), Math.Min(mFactor, 1));
        if (mFactor < 1) return;
        Enabled = false;
        onTweenFinish?.Invoke(gameObject, finishParam);
    }
}
