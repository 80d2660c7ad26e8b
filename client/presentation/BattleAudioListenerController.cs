namespace Client;

/// From where the battle is heard.
public sealed class BattleAudioListenerController : SingletonObject<BattleAudioListenerController>
{
    public GameObject? followObject { get; set; }

    public void MountListenerToPlayer(ZERER_BaseCharacter player) { }
    public void BindListenerToBoss() { }
}
