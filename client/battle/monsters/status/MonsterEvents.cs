using static Client.ZERER_BaseMonster;
using static Client.ZERER_BaseMonster.MonsterStatusEnum;

namespace Client;

/// What can happen to a monster, in the order of the columns below.
public enum MonsterEvent { Attack, Pursue, Patrol, Escape, Dead, Idle, Freeze, Exit, Attracted, NormalAttracted, Abnormal, SpecialIdle }

/// Which status follows when something happens to a monster. What is not here happens to nobody.
static class MonsterEvents
{
    const MonsterStatusEnum no = Null;

    static readonly Dictionary<MonsterStatusEnum, MonsterStatusEnum[]> table = new()
    {
        //                   Attack  Pursue  Patrol  Escape  Dead  Idle  Freeze  Exit  Attracted  NormalAttracted  Abnormal  SpecialIdle
        [IDLE] =            [ATTACK, PURSUE, PATROL, ESCAPE, DEAD, no,   FREEZE, EXIT, ATTRACTED, NORMALATTRACTED, ABNORMAL, SPECIALIDLE],
        [PATROL] =          [no,     PURSUE, PATROL, no,     DEAD, IDLE, FREEZE, EXIT, ATTRACTED, NORMALATTRACTED, ABNORMAL, no],
        [ATTACK] =          [no,     PURSUE, no,     ESCAPE, DEAD, no,   FREEZE, no,   no,        no,              ABNORMAL, no],
        [PURSUE] =          [ATTACK, no,     no,     ESCAPE, DEAD, no,   FREEZE, no,   no,        no,              ABNORMAL, no],
        [ESCAPE] =          [no,     PURSUE, no,     no,     DEAD, no,   FREEZE, no,   no,        no,              no,       no],
        [EXIT] =            [no,     no,     no,     no,     DEAD, no,   FREEZE, no,   no,        no,              no,       no],
        [SPECIAL] =         [no,     no,     no,     no,     no,   no,   no,     no,   ATTRACTED, NORMALATTRACTED, ABNORMAL, no],
        [APPEAR] =          [no,     no,     no,     no,     DEAD, no,   no,     no,   no,        no,              no,       no],
        [ABNORMAL] =        [ATTACK, PURSUE, PATROL, ESCAPE, DEAD, IDLE, FREEZE, EXIT, ATTRACTED, NORMALATTRACTED, ABNORMAL, no],
        [SPECIALIDLE] =     [ATTACK, PURSUE, PATROL, ESCAPE, DEAD, IDLE, FREEZE, EXIT, ATTRACTED, NORMALATTRACTED, ABNORMAL, no],
        [FREEZE] =          [no,     no,     no,     no,     DEAD, no,   no,     no,   no,        no,              ABNORMAL, no],
        [HURT] =            [no,     no,     no,     no,     DEAD, no,   no,     no,   no,        no,              no,       no],
        [WEAK] =            [no,     no,     no,     no,     DEAD, no,   no,     no,   no,        no,              no,       no],
        [ATTRACTED] =       [no,     no,     no,     no,     DEAD, no,   no,     no,   no,        no,              no,       no],
        [NORMALATTRACTED] = [no,     no,     no,     no,     DEAD, no,   no,     no,   no,        no,              no,       no],
    };

    /// `Null` when nothing changes. Only the dead have no row: another status without one could never end.
    public static MonsterStatusEnum After(MonsterStatusEnum status, MonsterEvent what) => status is DEAD or DESTROY ? Null : table[status][(int)what];
}
