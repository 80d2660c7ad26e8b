using static Client.ZERER_BaseMonster;

namespace Client;

/// The team tutorial's battle server, with its robots.
public sealed class TeamUpBattleGuideMediator(string luaFile, TeamUpBattleGuideGameMain game) : LocalBattleServer(luaFile, game)
{
    const int OnScreen = 1, Boss = 2;
    const int GoldOfRobots = 10000000;

    public TeamUpBattleGuideGameMain mBattleGuideGameMain => (TeamUpBattleGuideGameMain)main!;
    public void SetGuideGameMain(TeamUpBattleGuideGameMain? game) => main = game;

    protected override bool MonstersStrike => false;

    public override void AddSinglePlayer()
    {
        base.AddSinglePlayer();
        GDUtil.myPlay = Me;
    }

    /// He brings what he has in the lobby.
    protected override void Introduce(ZERER_GamePlayerNode node)
    {
        node.m_iUserID = 4;
        node.m_iOnlineGiftValue = 0;
        if (GDUtil.myPlayAll.GetValueOrDefault("ZERER_Lobby") is not ZERER_GamePlayerNode lobby) return;
        node.m_userRole.usRoleID = (ushort)ZERER_GlobalData.curSelectHeroId;
        node.m_iCurRoleId = (ushort)ZERER_GlobalData.curSelectHeroId;
        node.m_strNickName = lobby.m_strNickName;
        node.SetCurGoldNum(lobby.m_iCurGoldNum);
        (node.m_iCurExpLevel, node.m_iCurExpValue, node.m_iVipLev) = (lobby.m_iCurExpLevel, lobby.m_iCurExpValue, lobby.m_iVipLev);
        node.m_iCurBetValue = lobby.m_iCurMaxBetValue;
        node.m_iDisplayPos = node.m_iGunBasePropId = 0;
        node.m_iRpgCurHp = node.m_iRpgMaxHp = 100;
        node.CalculateHitFrameAddSpeed();
        (node.m_iBlueDiamondType, node.m_iBlueDiamondLev, node.m_iMatchCurPoint) = (10, 1000, 100);
        node.m_iIntegral = lobby.m_iIntegral;
    }

    public void AddBotPlayer(int tableNum)
    {
        if (tableItem!.m_ArrSPlayers[tableNum] != null)
        {
            Log.Error("座位已有人:" + tableNum);
            return;
        }
        if (ZERER_Config.Get()?.guideTeamRoomRobot.FindBotCharacterInfo(tableNum) is not { } robot)
        {
            Log.Error($"没找到id为{tableNum}的机器人信息");
            return;
        }
        var node = new ZERER_GamePlayerNode
        {
            m_iTableNumExtra = tableNum, m_iDisplayPos = tableNum, m_iUserID = tableNum, m_strNickName = robot.name,
            m_iCurRoleId = 1, m_userRole = new() { usRoleID = (ushort)robot.heroId }, curEquipWeaponId = robot.weaponId,
            m_equipmentWeapons = [new UserWeapon { sPropID = (short)robot.weaponId }],
            m_iCurExpLevel = robot.level, m_iCurExpValue = 1, m_iVipLev = robot.VIP, m_iRpgCurHp = 100, m_iRpgMaxHp = 100, m_iCurBetValue = robot.weaponLevel / 100,
        };
        SitDown(node, tableNum);
        node.SetCurGoldNum(GoldOfRobots);
        node.CalculateHitFrameAddSpeed();
        m_bMonsterAttack = true;
        HandleInsideMsg(GameInsideMessageType.ADD_AIRCRAFT, tableNum);
    }

    /// Answers a hit report, which the script hands back. No two hits are the same.
    public void ShotMonster(List<object> objs, int bType)
    {
        if (TargetOf(objs, out _) is not { } monster) return;
        int type = monster.m_iType, kind = mBattleGuideGameMain.guideMonsterIndexDic[type];
        if (!Hurt(monster, mBattleGuideGameMain.guideMonsterBloodDecreaseAmount[kind] + World.Current.Random.Range(-20, 20))) return;
        SayHp(monster, 0);
        if (kind == Boss)
        {
            mBattleGuideGameMain.CallFunc("BossDie");
            return;
        }
        if (kind == OnScreen)
        {
            monster.ChangeStatus(MonsterStatusEnum.DEAD);
            SaySpecialKill(monster, [[Me.m_iCurBetValue, 0, 0, 0, 0, 0, 0, 0], [.. mBattleGuideGameMain.onixBetArray, 0, 0, 0, 0], new int[8]], 0, 0);
            Me.AddCurGoldNum((long)mBattleGuideGameMain.guideMonsterBet[OnScreen] * Me.m_iCurBetValue, "ShotMonster TeamUp 281");
        }
        ConvertLocalToNetMsg(bType, objs);
        Rest();
        Count(type);
    }
}
