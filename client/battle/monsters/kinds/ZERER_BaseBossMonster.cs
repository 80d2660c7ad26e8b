namespace Client;

/// Stands at the room's boss point and fights in phases.
public class ZERER_BaseBossMonster : ZERER_BaseGroupMonster
{
    public override bool IsBoss() => true;
    public void InitAfterAim() { }
}
