namespace Client;

/// A sound that its owner can stop, also before it has begun. Each serves one play only, so a late `Stop` meets nobody else's.
public sealed class AudioItemController
{
    AudioObject? mAudioObject;
    bool mStopped;

    public async Task Play(string key, float volume = 1)
    {
        if (SoundManager.Get() is not { } sounds) return;
        mAudioObject = await sounds.PlayAndGetAudioItemAsync(key, ZERER_Config.Get()?.audioKeyValue.GetClipInfo(key), false);
        if (mStopped) Stop();
        else if (mAudioObject != null) mAudioObject.Volume *= volume;
    }

    public void Stop()
    {
        mStopped = true;
        if (mAudioObject != null) mAudioObject.Stop();
        mAudioObject = null;
    }

    /// Its owner lets go of it, and it plays to its end.
    public void Release() => mAudioObject = null;
}
