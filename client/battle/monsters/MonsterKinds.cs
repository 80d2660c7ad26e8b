namespace Client;

/// Which class plays a monster: by what its row says it is, then by its type.
static class MonsterKinds
{
    static readonly Dictionary<int, Func<ZERER_BaseMonster>> bosses = Table(
        (() => new ZERER_BaseBossMonster(), [3065, 3069, 3070, 3407, 3409, 3413, 3498, 3499]),
        (() => new ZERER_Hydra(), [3068, 3899]),
        (() => new ZERER_Kraken(), [3403, 3408, 3412, 3414, 3898]),
        (() => new ZERER_IceFishDragon(), [3404, 3891]),
        (() => new ZERER_LavaLord(), [3405, 3895]),
        (() => new ZERER_WaterKing(), [3406, 3896]));

    static readonly Dictionary<int, Func<ZERER_BaseMonster>> others = Table(
        (() => new ZERER_ArmorKnight(), [3038, 3838]),
        (() => new ZERER_Ninja(), [3081]),
        (() => new ZERER_GunMerchant(), [3082]),
        (() => new ZERER_Mystery(), [3083]),
        (() => new ZERER_Thief(), [3092, 3892]),
        (() => new ZERER_Airship(), [3094, 3894]));

    static Dictionary<int, Func<ZERER_BaseMonster>> Table(params (Func<ZERER_BaseMonster> Make, int[] Types)[] rows) =>
        rows.SelectMany(row => row.Types, (row, type) => (row.Make, type)).ToDictionary(row => row.type, row => row.Make);

    public static ZERER_BaseMonster New(ZERER_ConfigMonsterInfoItem row) => row.monsterGrade switch
    {
        8 => bosses.GetValueOrDefault(row.monsterType)?.Invoke() ?? new ZERER_TestBoss(),
        6 => new ZERER_SpecialMonster(),
        5 when row.monsterType != 3083 => new ZERER_TimeLineBombMonster(),
        _ => others.GetValueOrDefault(row.monsterType)?.Invoke() ?? new ZERER_BaseGroupMonster(),
    };
}
