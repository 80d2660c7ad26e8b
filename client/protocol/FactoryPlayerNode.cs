/*
 * Holds a player's state at a table and works with two stores of props: the pack, counted in int
 * and shared by all nodes through a static list, and a warehouse per node, counted in long. The
 * pack methods forward to PlayerNodePropList, which raises ItemUpdated with the old and new count
 * when props are set, added or used. Money and gems are read from and spent on GDUtil.myPlayerNode
 * instead. Transfers take from one store and add to the other.
 */
namespace Client;

/// One seated player. The pack of props belongs to the local player, whichever node it is reached through.
public class FactoryPlayerNode
{
    /// <summary>
    /// Same length as iData and iArchive in UserAchievement, so an index runs from 0 to 19.
    /// </summary>
    const int AchievementSlots = 20;

    /// <summary>
    /// A change made through one node is seen through every other, whichever scene's records it
    /// lies in.
    /// </summary>
    public static readonly PlayerNodePropList m_propList = new();

    public bool m_bAchEnable;
    public Dictionary<int, int[]> m_dicUserAchInfo = [], m_dicUserAchStepInfo = [];
    public int m_iEquipGunSeatPropId;
    public int m_iUserID;
    public string m_strNickName = "";
    public int m_iVipType, m_iIconNum = -1, m_iSeeTableNumExtra, m_iIfReady, m_iIfAbandon, m_iAreaID;
    public string m_strAreaName = "";
    public int m_iLoginType, m_iAmount, curEquipWeaponId, curEquipWeaponLevel;
    public long m_iMoney;

    /// The table counts from 1, the seat at it (the server's number) from 0.
    public int m_iTableNum, m_iTableNumExtra;
    public int m_iWinNum, m_iLostNum, m_iPunishNum;
    /// Gems.
    public int m_iIntegral { get; set; }
    public int PointCurrency { get; set; }
    public int m_iPiboPoint, m_iExpTime, m_iBuffA0, m_iBuffA1, m_iBuffA2, m_iBuffB0, m_iBuffB1, m_iBuffB2, m_iCompeteAmount;
    public int m_iRoomNum, m_iNetSpeed, m_iBnkIntegral, m_iCurrentGetNum, m_iNowExpectNum;
    /// Props stored away from the pack.
    public Dictionary<int, PropBnkDef> m_dicUserBnkProp = [];
    public uint m_iOmbraMoney;

    public int m_iBuyMonthNum;
    public int[] m_iBuyGoldNum = new int[10], m_iBuyRedGemNum = new int[10];
    public int m_iPppyCount, m_iPppyCountWithPoint;
    public int sevenDayCeremonyDay, sevenDayCeremonyGetToday, sevenDayCeremonyUpdate;
    public int[]? sevenDayCeremonyBaseMoneys, sevenDayCeremonyUpdateMoneys;
    public Dictionary<int, List<PropInfoDef>> sevenDayCeremonyProps = [];
    public int registerDay;

    // ---- the pack

    public void InitPropInfo(PropInfoDef prop) => m_propList.InitPropInfo(prop);
    public bool AddProp(int id, int num, int used, int time) => m_propList.AddProp(id, num, used, time);
    public void RefreshProp(int id, int num, int used, int time) => m_propList.RefreshProp(id, num, used, time);
    public PropInfoDef? GetPropIDInfo(int id) => m_propList.GetPropIDInfo(id);
    public virtual void ClearUserProp() => m_propList.ClearUserProp();

    /// Money is prop 0 and gems are prop 1; both are the local player's.
    public int GetPropNum(int id) => id switch
    {
        0 => (int)Math.Clamp(GDUtil.myPlayerNode?.GetMoney() ?? 0, int.MinValue, int.MaxValue),
        1 => GDUtil.myPlayerNode?.GetCurGemNum() ?? 0,
        _ => m_propList.GetPropNum(id),
    };

    /// <summary>
    /// Money and gems are taken only while there is a myPlayerNode; the pack's own UseProp runs for
    /// every id.
    /// </summary>
    public void UseProp(int id, int num)
    {
        if (id == 1) GDUtil.myPlayerNode?.ReduceGem(num);
        if (id == 0) GDUtil.myPlayerNode?.SubMoney(num, "");
        m_propList.UseProp(id, num);
    }

    // ---- the warehouse

    public void ClearWarehouseList() => m_dicUserBnkProp.Clear();
    public long GetWarehousePropNum(int id) => m_dicUserBnkProp.GetValueOrDefault(id)?.iBnkNum ?? 0;

    public void RefreshWarehouseProp(int id, long num)
    {
        if (m_dicUserBnkProp.TryGetValue(id, out var stored)) stored.iBnkNum = num;
        else m_dicUserBnkProp[id] = new PropBnkDef(id, num);
    }

    public void AddPropToWarehouse(int id, int num)
    {
        // A prop not yet stored counts as 0, so a first deposit needs no case of its own; 3 stored
        // and 2 added give 5.
        if (num < 0) Log.Warn($"AddProp error iPropID[{id}] iPropNum[{num}]");
        else RefreshWarehouseProp(id, GetWarehousePropNum(id) + num);
    }

    /// At most what is there moves.
    public void TransPropToWarehouse(int id, int num)
    {
        // The pack's UseProp leaves the count alone when asked for too much, so without this cap
        // the warehouse would gain props that never left the pack. With 5 held and 8 asked, 5
        // move.
        if (num >= 0 && id > 1) num = Math.Min(num, GetPropNum(id));
        UseProp(id, num);
        AddPropToWarehouse(id, num);
    }

    public void TransPropToPack(int id, int num)
    {
        if (num < 0) Log.Warn($"UseProp error iPropID[{id}] iPropNum[{num}]");
        else if (!m_dicUserBnkProp.TryGetValue(id, out var stored)) Log.Warn($"UseProp not find iPropID[{id}] iPropNum[{num}]");
        else
        {
            // Asked for 8 with 5 stored, 5 move and the emptied entry is removed below. The
            // smaller number cannot exceed num, so for a stored count of 0 or more the cast loses
            // nothing.
            num = (int)Math.Min(num, stored.iBnkNum);
            AddProp(id, num, 0, 0);
            stored.iBnkNum -= num;
            if (stored.iBnkNum == 0) m_dicUserBnkProp.Remove(id);
        }
    }

    // ---- achievements

    public void UpdateAchData(int groupId, int index, int value) => Achieve(m_bAchEnable, m_dicUserAchInfo, groupId, index, value);
    public void UpdateAchStepData(int groupId, int index, int value) => Achieve(m_bAchEnable, m_dicUserAchStepInfo, groupId, index, value);

    protected static void Achieve(bool enabled, Dictionary<int, int[]> groups, int groupId, int index, int value)
    {
        if (!enabled) return;
        if (!groups.TryGetValue(groupId, out var slots)) groups[groupId] = slots = new int[AchievementSlots];
        // The cast turns a negative index into a huge number (-1 becomes 4294967295), so one
        // comparison rejects both ends.
        if ((uint)index < AchievementSlots) slots[index] = value;
        else Log.Error("成就数据异常" + index);
    }

    /// <summary>
    /// The field is readonly, so the shared pack is emptied in place, not replaced.
    /// </summary>
    [ResetStatics]
    static void Reset() => m_propList.ClearUserProp();
}

public class PropBnkDef(int iPropID, long iBnkNum)
{
    public int iPropID = iPropID;
    public long iBnkNum = iBnkNum;
}

/// The pack: how many of each prop. Every change is told to the scripts.
public class PlayerNodePropList
{
    /// Prop, old count, new count. The scripts always hear it.
    internal static event Action<int, int, int> ItemUpdated = LuaGlobalFunc.SendGameEventItemUpdate;

    public Dictionary<int, PropInfoDef> m_dicUserProp = [];

    /// <summary>
    /// Keeps the caller's object itself, so later changes to it alter the pack without an event. An
    /// entry already there is replaced, and the old count is still reported as 0.
    /// </summary>
    public void InitPropInfo(PropInfoDef prop)
    {
        m_dicUserProp[prop.iPropID] = prop;
        ItemUpdated(prop.iPropID, 0, prop.iPropNum);
    }

    public bool AddProp(int id, int num, int used, int time)
    {
        if (num < 0)
        {
            Log.Warn($"AddProp error iPropID[{id}] iPropNum[{num}]");
            return false;
        }
        // A new entry starts at 0, so the addition below serves both cases and the event reports 0
        // as the old count. For a prop already held, the used argument is ignored.
        if (!m_dicUserProp.TryGetValue(id, out var prop)) m_dicUserProp[id] = prop = new PropInfoDef(id, 0, used, time);
        var old = prop.iPropNum;
        prop.iPropNum += num;
        prop.iLastTime = time;
        ItemUpdated(id, old, prop.iPropNum);
        return true;
    }

    public void RefreshProp(int id, int num, int used, int time)
    {
        var old = 0;
        if (m_dicUserProp.TryGetValue(id, out var prop))
        {
            old = prop.iPropNum;
            (prop.iPropNum, prop.iPropUsed, prop.iLastTime) = (num, used, time);
            // The entry got its new values before removal, so whoever still holds the object reads
            // a count of 0.
            if (num == 0) m_dicUserProp.Remove(id);
        }
        else m_dicUserProp[id] = new PropInfoDef(id, num, used, time);
        ItemUpdated(id, old, num);
    }

    /// Asked for more than there is, the count stays.
    public void UseProp(int id, int num)
    {
        if (num < 0) Log.Warn($"UseProp error iPropID[{id}] iPropNum[{num}]");
        else if (!m_dicUserProp.TryGetValue(id, out var prop)) Log.Warn($"UseProp not find iPropID[{id}] iPropNum[{num}]");
        else
        {
            var old = prop.iPropNum;
            // With 5 held, using 5 removes the entry and reports 5 to 0; using 8 changes nothing
            // but still reports 5 to 5.
            if (old >= num) prop.iPropNum -= num;
            if (prop.iPropNum == 0) m_dicUserProp.Remove(id);
            ItemUpdated(id, old, prop.iPropNum);
        }
    }

    public PropInfoDef? GetPropIDInfo(int id) => m_dicUserProp.GetValueOrDefault(id);
    public int GetPropNum(int id) => GetPropIDInfo(id)?.iPropNum ?? 0;
    /// <summary>
    /// Scripts get no ItemUpdated for the props dropped here.
    /// </summary>
    public void ClearUserProp() => m_dicUserProp.Clear();

    /// <summary>
    /// Assigning drops other subscribers and leaves the script handler, so the event is not null
    /// when it is raised without a check.
    /// </summary>
    [ResetStatics]
    static void Reset() => ItemUpdated = LuaGlobalFunc.SendGameEventItemUpdate;
}
