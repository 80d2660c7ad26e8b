namespace Client;

/// Something on the battle's camera.
public class CameraNode : Component
{
    public CameraCtrl? cameraCtrl;

    public override void OnCreate() => cameraCtrl = GetComponent<CameraCtrl>();
}

/// Says how far the camera is shaken at this moment. Scripts read it and shake what they like.
public sealed class CameraNodeShake : CameraNode
{
    const float Rest = 2, Every = .05f, UsualPower = .2f;

    public float shakeOffset;
    public Vector3 shakeVecPos, shakeVecLookAt;
    public bool mShakeEnable = true;

    float mShakeTime, mShakeFreqTime, mShakePower = UsualPower;
    double mLastShakeTime = double.NegativeInfinity;
    bool mIsShakeOffset;

    public void BeginShake() => BeginShake(.1f);
    public void BeginShake(float time) => BeginShake(time, UsualPower, false);

    public void BeginShake(float time, float power, bool isOffset)
    {
        if (!mShakeEnable || IsInCD() || mShakeTime > 0 && mIsShakeOffset && !isOffset) return;
        (mIsShakeOffset, mShakeFreqTime, mLastShakeTime) = (isOffset, 0, Time.Game);
        mShakeTime = MathF.Max(time, mShakeTime);
        mShakePower = MathF.Max(power, mShakePower);
    }

    public void EndShake() => mShakeTime = 0;
    public bool IsInCD() => Time.Game - mLastShakeTime < Rest;

    public override void OnFrame() => TickShake();

    void TickShake()
    {
        if (mShakeTime <= 0)
        {
            (shakeVecPos, shakeVecLookAt, shakeOffset) = (default, default, 0);
            return;
        }
        mShakeTime -= (float)Time.Delta;
        if (mShakeTime <= 0)
        {
            mShakeTime = mShakePower = 0;
            return;
        }
        mShakeFreqTime -= (float)Time.Delta;
        if (mShakeFreqTime > 0) return;
        mShakeFreqTime = Every;
        var random = World.Current.Random;
        if (mIsShakeOffset) shakeOffset = mShakePower * .01f * random.Range(-1, 2);
        else shakeVecPos = shakeVecLookAt = random.InsideUnitSphere * mShakePower;
    }
}
