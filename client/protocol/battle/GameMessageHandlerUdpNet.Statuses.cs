namespace Client;

/// Statuses of seats, bets and energy.
public partial class GameMessageHandlerUdpNet
{
    public void FixedUpdateFiftyMs() { }
    public void HandleGunStatusAppearNotice(byte[] pMsg) { }
    public void HandleGunStatusDisappearNotice(byte[] pMsg) { }
    public void HandleChangeBetReq(byte[] pMsg) { }
    public void HandlePetEnergyInfoNotice(byte[] pMsg) { }
    public void HandleChangePetBetReq(byte[] pMsg) { }
    public void HandlePetEnergyCrge(byte[] pMsg) { }
}
