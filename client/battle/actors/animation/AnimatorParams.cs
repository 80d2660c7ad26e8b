/*
 * Smooths numbers meant for an animator: each glides linearly to its target over .08 seconds and
 * marks itself changed while it moves. AnimatorParams steps its three values together, so its
 * Update has to run each frame for them to arrive.
 */
namespace Client;

/// A number that glides to what it is set to.
public sealed class AnimatorParamValue
{
    const float BlendTime = .08f;

    public float mValue, mFromValue, mToValue, mCurTime;
    public bool mValueChanged = true, mIsParameterExist;

    /// <summary>
    /// Starts from the value reached, not from the old target: set to 1 and, at .5, back to 0, it
    /// glides down from .5 without a jump.
    /// </summary>
    public void SetValue(float value) => (mFromValue, mToValue, mCurTime, mValueChanged) = (mValue, value, 0, true);

    public void Update()
    {
        if (mCurTime >= BlendTime) return;
        mCurTime += Time.Delta;
        mValue = mCurTime >= BlendTime ? mToValue : float.Lerp(mFromValue, mToValue, mCurTime / BlendTime);
        mValueChanged = true;
    }

    /// <summary>
    /// Reading clears the mark, so ask IsValueChanged first.
    /// </summary>
    public float GetValue()
    {
        mValueChanged = false;
        return mValue;
    }

    public bool IsValueChanged() => mValueChanged;
    public void SetActor(ActorModel model, string parameterName) => mIsParameterExist = model.IsParameterExists(parameterName);
    public bool IsParameterExist() => mIsParameterExist;
}

/// The parameters of a unit's animator that may not jump.
public sealed class AnimatorParams
{
    public readonly AnimatorParamValue idleRun = new(), idleIndex = new(), battleMode = new();
    public float runSpeed = 1;

    public void Update()
    {
        idleRun.Update();
        idleIndex.Update();
        battleMode.Update();
    }
}
