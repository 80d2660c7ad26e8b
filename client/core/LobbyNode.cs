namespace Client;

/// The lobby scene's own stages.
public sealed class LobbyNode : SingletonObject<LobbyNode>
{
    public GameObject weaponSlot, heroSlot, wingSlot, seasonSupplySlot, invitationSlot;
}
