namespace Client;

/// Sends what the battle's units have to say many times a second.
public sealed class GameMessageSender : SingletonObject<GameMessageSender>
{
    public void SendUdpShotReqDef(int virtualPos, uint shotId) { }
    public void SendUdpShotNetReqDef(ZERER_BaseMonster? monster, uint shotId) { }
    public void SendPickPropReq(int pos, int clickId) { }
    public void SendMonsterWantDamageReq(uint mainId) { }
    public void SendNewPetAtkReq(ZERER_BasePet pet, int petId) { }
    public void SendMonsterAbnormalNotice(int pos, int abnormalType, List<ZERER_BaseMonster> monsters) { }
    public void SendMonsterAttractedNotice(int pos, uint mainId, uint subId, float attractSpeed, List<ZERER_BaseMonster> monsters) { }
}
