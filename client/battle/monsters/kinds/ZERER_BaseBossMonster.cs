namespace Client;

/// Stands at the room's boss point and fights in phases.
public class ZERER_BaseBossMonster : ZERER_BaseGroupMonster
{
    public override bool IsBoss() => true;
    public void InitAfterAim() { }
}

public sealed class ZERER_TestBoss : ZERER_BaseBossMonster;
public sealed class ZERER_Kraken : ZERER_BaseBossMonster;
public sealed class ZERER_IceFishDragon : ZERER_BaseBossMonster;
public sealed class ZERER_Hydra : ZERER_BaseBossMonster;
public sealed class ZERER_LavaLord : ZERER_BaseBossMonster;
public sealed class ZERER_WaterKing : ZERER_BaseBossMonster;
