namespace Client;

/// From where the battle is heard: the player's hunter, or a boss for as long as the camera looks at it.
public sealed class BattleAudioListenerController : SingletonObject<BattleAudioListenerController>
{
    static readonly Vector3 overHisHead = new(0, 2, 0);

    ZERER_BaseCharacter? mPlayer;
    GameObject? mAudioLisenerObject;

    public GameObject? followObject { get; set; }

    /// There is one listener in the scene: this one.
    public void MountListenerToPlayer(ZERER_BaseCharacter player)
    {
        foreach (var other in World.Current.FindComponents<AudioListener>()) ResLoader.Destroy(other);
        mPlayer = player;
        mAudioLisenerObject = new GameObject("AudioListener");
        mAudioLisenerObject.transform.EulerAngles = new(0, 180, 0);
        mAudioLisenerObject.AddComponent<AudioListener>();
    }

    public void BindListenerToBoss()
    {
        if (GameMonsterManager.Get()?.GetMapBoss() is { } boss && !boss.IsBodyNull()) followObject = boss.m_pBodyInfo;
    }

    public override void OnLateFrame()
    {
        if (mAudioLisenerObject == null) return;
        if (followObject != null) mAudioLisenerObject.transform.Position = followObject.transform.Position;
        else if (mPlayer?.IsBodyNull() == false) mAudioLisenerObject.transform.Position = mPlayer.GetBodyPos() + overHisHead;
    }
}
