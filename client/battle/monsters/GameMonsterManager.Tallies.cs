namespace Client;

// The money of one bomb, counted until its last victim is in.
public sealed partial class GameMonsterManager
{
    public long triggerPetPassiveSkillScore;

    public void AddNewBombUiMoneyIntegrate(long key, int cardId, int maxCount, int monsterType, int seat, long bet, long money, KillSpecialFishNoticeDef? notice) { }
    public void AddBombUiMoneyIntegrate(ZERER_BaseMonster.EMonsterDeathType type, UdpShotNetReqDef report, long victimBet) { }
    public int GetExplosionBombFishType(long localId) => 0;
}
