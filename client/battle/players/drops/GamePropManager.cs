namespace Client;

/// Owns what lies on the field until it has flown to its seat.
public sealed class GamePropManager : GameContainManager<GamePropManager>
{
    public PropGeneralInfo GetIdlePropGeneralInfo() => new();
    public void CreateProp(PropGeneralInfo record) { }
    public void ResetPropTarget(int seat) { }
    public void RandomAddDropColdEff(int seat, int monsterType, int effectType, int fishBet, int bet, bool onlyShow, int pileCount, Vector3 center) { }
    public void RandomAddUIBombEff(int effectType, int monsterType, int bet) { }
}
