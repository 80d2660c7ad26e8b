namespace Client;

/// A sound that its owner can stop, also before it has begun. It serves others after `Stop`: drop it then.
public sealed class AudioItemController
{
    public static ClassObjectPool<AudioItemController> pool { get; private set; } = new();

    AudioObject? mAudioObject;
    bool mStopped, mAnswered;

    public async Task Play(string key, float volume = 1)
    {
        if (SoundManager.Get() is { } sounds)
            mAudioObject = await sounds.PlayAndGetAudioItemAsync(key, ZERER_Config.Get()?.audioKeyValue.GetClipInfo(key), false);
        mAnswered = true;
        if (mStopped) Stop();
        else if (mAudioObject != null) mAudioObject.Volume *= volume;
    }

    /// The only way back to the pool: as long as an owner may still call this, nobody else gets the handle.
    public void Stop()
    {
        mStopped = true;
        if (!mAnswered) return;
        if (mAudioObject != null) mAudioObject.Stop();
        Release();
    }

    void Release()
    {
        mStopped = mAnswered = false;
        mAudioObject = null;
        pool.Release(this);
    }

    [ResetStatics]
    static void Reset() => pool = new();
}
