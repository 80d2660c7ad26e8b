namespace Client;

/// Does a monster's blow reach somebody? Both points are in the frame of the blow.
public static class ZERER_MonsterAttackHelper
{
    public static bool CheckHit(Vector3 centre, Vector3 target, ZERER_ConfigMonsterAttackInfoItem attack, int skillIndex) =>
        CheckResult(centre, target, attack.GetAttackAreaType(skillIndex), attack.GetAttackData(skillIndex));

    public static bool CheckHitArea(Vector3 centre, Vector3 target, int area) =>
        ZERER_Config.Get()?.monsterAttackAreaInfo is { } areas && CheckResult(centre, target, areas.GetAttackAreaType(area), areas.GetAttackData(area));

    /// A shape with fewer sizes than it needs hits nobody.
    public static bool CheckResult(Vector3 centre, Vector3 target, int areaType, List<float> data)
    {
        Vector2 from = new(centre.X, centre.Z), to = new(target.X, target.Z);
        return (areaType, data) switch
        {
            (0, [var width, var length, ..]) => InAreaCalculater.InAreaRec(from, to, width, length),
            (1, [var radius, ..]) => InAreaCalculater.InAreaCircle(from, to, radius),
            (2, [var radius, var inner, var angle, ..]) => InAreaCalculater.InAreaSector(from, to, radius, inner, angle),
            _ => false,
        };
    }
}
