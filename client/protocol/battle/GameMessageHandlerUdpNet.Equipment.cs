namespace Client;

/// Heroes, weapons and pets of seats.
public partial class GameMessageHandlerUdpNet
{
    public void HandleEquipRoleNotice(byte[] pMsg) { }
    public void HandleEquipRoleRes(byte[] pMsg) { }
    public void HandleUseEquipmentReq(byte[] pMsg) { }
    public void HandleUseEquipmentNotice(byte[] pMsg) { }
    public void HandleUnlockWeaponNotice(byte[] pMsg) { }
    public void HandleNewPetWantAtkRes(byte[] pMsg) { }
    public void HandleNewPetAtkRes(byte[] pMsg) { }
    public void HandleNewEquipedNotice(byte[] pMsg) { }
}
