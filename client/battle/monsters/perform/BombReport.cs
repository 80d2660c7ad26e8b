namespace Client;

/// One explosion of a bomb monster: who stands in its area is reported, and the server decides who dies.
static class BombReport
{
    public const int Sector = 1, Rectangle = 2;
    const int MostVictims = 31;

    /// The answer is shared, like that of every search.
    public static List<ZERER_BaseMonster> Find(Vector2 center, MonsterBombInfo area, GameObject? slot) => GameMonsterManager.Get() is not { } field ? [] : area.type switch
    {
        0 => field.SearchMonsterAimInCircle(center, area.data1),
        Sector => field.SearchMonsterAimInSector(area.data1, area.data2, slot),
        Rectangle => field.SearchMonsterAimInRectangle(area.data1, area.data2, area.data3, slot),
        _ => [],
    };

    /// On their way to it nobody else can strike them.
    static List<ZERER_BaseMonster> DrawnTo(ZERER_BaseMonster bomb) =>
        GameMonsterManager.Get()?.m_lisMonsters.FindAll(monster => monster.mCurrentStatus is ZERER_NormalAttractedMonsterStatus pull && pull.targetMonster == bomb) ?? [];

    public static void Explode(ZERER_BaseBombMonster bomb, float x, float z, int type, float data1, float data2, float data3, GameObject? slot, Action? show = null) =>
        Explode(bomb, new(x, z), new() { type = type, data1 = data1, data2 = data2, data3 = data3 }, slot, show);

    /// Only the killer's client reports. `show` is what is seen of it before the answer can come.
    public static void Explode(ZERER_BaseBombMonster bomb, Vector2 center, MonsterBombInfo area, GameObject? slot, Action? show = null)
    {
        if (bomb.m_iDeadPos != GDUtil.myPlay.m_iTableNumExtra) return;
        var rows = ZERER_Config.Need().monsterInfo;
        ZERER_BaseMonster[] victims =
        [
            .. Find(center, area, slot).Concat(DrawnTo(bomb)).Where(monster => !ZERER_GameGlobalParam.IsAvoidBombDamageMonster(monster.m_iType)).Take(MostVictims)
                .OrderBy(monster => rows.GetMonsterMinGoldNumShow(monster.m_iType)),
        ];
        show?.Invoke();
        BattleLink.Send(UDP_BY_UNION_MSG,
        [
            new PerformBombReq
            {
                cMsgType = UDP_BY_UNION_MSG, cSubMsgType = UDP_BY_PERFORM_BOMB_REQ, cPos = (byte)GDUtil.myPlay.m_iTableNumExtra,
                cFishCount = (byte)victims.Length, iMainID = bomb.m_iMainId, iSubID = bomb.m_iSubId,
            },
            .. victims.Select(UdpShotDeadFishInfoDef.Of),
        ]);
    }
}
