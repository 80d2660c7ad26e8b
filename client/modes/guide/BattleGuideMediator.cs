using static Client.ZERER_BaseMonster;

namespace Client;

/// The tutorial's battle server.
public sealed class BattleGuideMediator(string luaFile, BattleGuideGameMain game) : LocalBattleServer(luaFile, game)
{
    const int Normal = 0, OnScreen = 1, Boss = 2;

    public BattleGuideGameMain mBattleGuideGameMain => (BattleGuideGameMain)main!;
    public void SetGuideGameMain(BattleGuideGameMain? game) => main = game;

    protected override void Introduce(ZERER_GamePlayerNode node)
    {
        node.SetCurGoldNum(mBattleGuideGameMain.initialPlayerGold);
        base.Introduce(node);
        node.m_iGunBasePropId = 0;
    }

    protected override int BossReward() => mBattleGuideGameMain.GetFinalAddGoldAmount();
    protected override void Earned(int gold) => mBattleGuideGameMain.accumulateAddGold += gold;

    /// Answers a hit report, which the script hands back.
    public void ShotMonster(List<object> objs, int bType)
    {
        if (TargetOf(objs, out var entry) is not { } monster) return;
        int type = monster.m_iType, kind = mBattleGuideGameMain.guideMonsterIndexDic[type];
        if (!Hurt(monster, mBattleGuideGameMain.guideMonsterBloodDecreaseAmount[kind])) return;
        SayHp(monster, 0);
        if (kind == Boss)
        {
            mBattleGuideGameMain.CallFunc("LeaveGuideLevel");
            return;
        }
        if (kind == OnScreen)
        {
            monster.ChangeStatus(MonsterStatusEnum.DEAD);
            PayOnScreen(monster, "ShotMonster");
        }
        entry.iRewardGold = ZERER_GlobalData.GetMonsterGoldNum(entry.sFishType);
        ConvertLocalToNetMsg(bType, objs);
        Rest();
        mBattleGuideGameMain.accumulateAddGold += monster.monsterInfo.goldNum;
        Count(type);
    }

    protected override void PayInstantKill(ZERER_BaseMonster monster)
    {
        PayOnScreen(monster, "KillMonsterInstantly");
        mBattleGuideGameMain.accumulateAddGold += mBattleGuideGameMain.guideMonsterBet[OnScreen];
    }

    void PayOnScreen(ZERER_BaseMonster monster, string reason)
    {
        var lists = mBattleGuideGameMain.info!.UIMonsterScoreList.variables;
        int bet = mBattleGuideGameMain.guideMonsterBet[OnScreen];
        SaySpecialKill(monster, [lists[0].intArr, lists[1].intArr, lists[2].intArr], bet, bet * 50);
        Me.AddCurGoldNum((long)bet * Me.m_iCurBetValue, reason);
    }
}
