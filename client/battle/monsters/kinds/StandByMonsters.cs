namespace Client;

/// Monsters that pay out through a panel rather than through coins.
public class ZERER_BaseStandByMonster : ZERER_BaseGroupMonster
{
    protected static ZERER_GameTableItem? Table => GDUtil.tableItem as ZERER_GameTableItem;

    /// What a summoned one drops, for the panel to lay out.
    protected List<LogicFishExtraDropInfo>? PanelDrops(uint gold) => m_bBulletMonster ? GetDropInfoList(gold) : null;

    /// The panel shows the money, but a summoned monster's must be paid.
    protected void Pay(uint gold, string note)
    {
        if (m_bBulletMonster && gold != 0 && GDUtil.tableItem.m_ArrSPlayers.ElementAtOrDefault(m_iDeadPos) is ZERER_GamePlayerNode killer) killer.AddMoney(gold, note);
    }
}

/// One whose own show comes with its death.
public abstract class PanelMonster : ZERER_BaseStandByMonster
{
    public override void HandleDrop() => DropItems(false);

    public override void OnRealDeadAnimationEnd()
    {
        SendAddUiMoney();
        base.OnRealDeadAnimationEnd();
    }
}

public sealed class ZERER_ArmorKnight : PanelMonster;

/// Pays what the server's roller has shown.
public sealed class ZERER_Airship : PanelMonster
{
    public override void OnRealDeadAnimationEnd()
    {
        if (Table?.m_lisRollerFishNotices.Find(n => n.iMainID == m_iMainId && n.cSubID == m_iSubId) is { } notice)
        {
            Table.m_lisRollerFishNotices.Remove(notice);
            Pay((uint)notice.iFishGold, $"ZERER_Airship iMainID:{notice.iMainID} cSubID:{notice.cSubID}");
            BattleLink.Tell("showAirshipPanel", new object?[] { notice, m_iDeadBet, m_deadInfo.iExtraGoldNum, m_iType, m_iDeadPos, PanelDrops((uint)notice.iFishGold) });
        }
        base.OnRealDeadAnimationEnd();
    }
}

/// Pays what the furnace has made of his loot.
public sealed class ZERER_Thief : PanelMonster
{
    public override void OnRealDeadAnimationEnd()
    {
        if (Table?.lastRefiningObj is { } notice && notice.iMainId == m_iMainId && notice.cSubID == m_iSubId)
        {
            Table.lastRefiningObj = null;                // or the next thief would pay it once more
            Pay((uint)notice.iFishGold, $"ZERER_Thief iMainID:{notice.iMainId} cSubID:{notice.cSubID}");
            BattleLink.Tell("showFurnacePanel", new object?[]
            {
                notice.cData.Select(b => (int)b).ToList(), m_iGold + m_deadInfo.iExtraGoldNum, m_iDeadBet, m_iType, m_iDeadPos, PanelDrops((uint)notice.iFishGold),
            });
        }
        base.OnRealDeadAnimationEnd();
    }
}

/// Its kill opens a panel of its own.
public sealed class ZERER_SpecialMonster : PanelMonster
{
    public override void OnRealDeadAnimationEnd() => TimerManager.Get()?.AddEvent(ShowPanel, 1);

    void ShowPanel()
    {
        BattleLink.Tell("ShowKillSpecialFishPanel", new object?[] { m_iDeadPos, m_lLocalMonsterId, m_iDeadBet, m_iType, m_iGold + m_deadInfo.iTotalBet, PanelDrops(0) });
        base.OnRealDeadAnimationEnd();
    }
}
