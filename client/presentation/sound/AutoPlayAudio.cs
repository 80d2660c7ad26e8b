namespace Client;

/// Sounds once when the player's hunter comes near, and again only after it has been hidden.
public sealed class AutoPlayAudio : Component
{
    public float PlayDistance = 15;
    public string clip = "";
    /// Seconds between two looks at where he is.
    public float mInterval = .25f;

    AudioObject? mPlayed;
    bool havePlay;
    float waited;

    public override void OnCreate()
    {
        if (clip == "") Log.Error(Name + "节点上的AutoPlayAudio组件音乐文件无效,请检查");
    }

    public override void OnFrame()
    {
        if (havePlay || clip == "" || (waited += Time.Delta) < mInterval) return;
        waited = 0;
        if (GamePlayerManager.Get()?.GetSelfCharacter() is not { } hunter || hunter.IsBodyNull()) return;
        var way = hunter.GetBodyPos() - transform.Position;
        if (new Vector2(way.X, way.Z).Length() > PlayDistance) return;
        havePlay = true;
        if (SoundManager.Get() is { } sounds) mPlayed = sounds.PlayAndGetAudioItem(clip, SoundManager.GetClipInfo(clip), false);
    }

    public override void OnDisable()
    {
        mPlayed.Live?.Stop();                                       // and nobody else's of that name
        (mPlayed, havePlay, waited) = (null, false, 0);
    }
}
