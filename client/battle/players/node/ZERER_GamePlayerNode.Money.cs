/*
 * Keeps the player's balances and, for gold and energy, the sums that the display must still hold
 * back. AddMoney and SubMoney choose the currency by the room, and each currency has a Purse with
 * its amount and its pending entries. The gold methods go through ChangeGold, which stamps the
 * time and tells the scripts, while energy changes without an event. Credits of either kind end in
 * SetProperBet, debits do not.
 */
namespace Client;

/// Gold, energy, gems and what lies in the bank. Room money is energy in power rooms and gold everywhere else.
public partial class ZERER_GamePlayerNode
{
    readonly Purse<PendingGoldInfo> gold = new("gold");
    readonly Purse<PendingEnergyInfo> energy = new("energy");

    /// <summary>
    /// Setting this directly skips the event and the time stamp; SetCurGoldNum goes through both
    /// when the value differs.
    /// </summary>
    public long m_iCurGoldNum { get => gold.Money; set => gold.Money = value; }
    public long m_iEnergy { get => energy.Money; set => energy.Money = value; }
    public List<PendingGoldInfo> mPendingGoldList { get => gold.Pending; set => gold.Pending = value; }
    public List<PendingEnergyInfo> mPendingEnergyList { get => energy.Pending; set => energy.Pending = value; }
    public double goldLastChangeTime;

    /// As the server told it last; never shown.
    public long m_iServerGoldNum;
    /// <summary>
    /// JudgeLeaveGame reads m_iBnkMoney when the room money is above zero but too little for a
    /// round: outside power rooms, 1 or more makes it answer HasMoneyInBank.
    /// </summary>
    public long m_iBnkMoney, m_starMoney;
    public Queue<long> m_queShotAddMoney = new(), m_queExtraAddMoney = new();
    public int m_iCurAwardFishNum, m_iNeedAwardFishNum, m_iCurAwardPoolGoldNum, m_iCanReliefCount;
    public bool m_bIsNeedTax = true;

    // ---- room money

    static ZERER_GameGlobalParam? Room => GDUtil.globalParams as ZERER_GameGlobalParam;
    /// <summary>
    /// Also false while the global parameters are not those of a battle, so the money methods then
    /// work on gold.
    /// </summary>
    static bool InPowerRoom => Room?.IsPowerRoom() == true;

    public long GetMoney() => InPowerRoom ? m_iEnergy : m_iCurGoldNum;

    public void AddMoney(long amount, string reason)
    {
        // The room is looked at on each call, so the amount goes to the currency of the present
        // room. The reason is not passed on.
        if (InPowerRoom) AddCurEnergyNum(amount);
        else AddCurGoldNum(amount, "");
    }

    public void SubMoney(long amount, string reason)
    {
        if (InPowerRoom) SubCurEnergyNum(amount);
        else SubCurGoldNum(amount, "");
        // One sum for both currencies. Calling SubCurGoldNum or SubCurEnergyNum directly does not
        // count here.
        ZERER_GlobalData.subGold += amount;
    }

    // ---- gold: the scripts hear of every change

    public long GetCurGoldNum() => m_iCurGoldNum;

    public void SetCurGoldNum(long value)
    {
        // An unchanged value still sends the event, with before and after equal, but leaves
        // goldLastChangeTime as it was.
        if (value == m_iCurGoldNum) LuaGlobalFunc.SendGameEventGoldUpdate(value, value);
        else ChangeGold(value);
    }

    public void AddCurGoldNum(long amount, string reason)
    {
        ChangeGold(m_iCurGoldNum + amount);
        // Must follow the change, because the bet is judged by the new balance: after 500 plus 200
        // it is measured against 700.
        SetProperBet();
    }

    /// <summary>
    /// The difference may be negative: 100 less 150 hands -50 to ChangeGold. JudgeLeaveGame treats
    /// zero and less alike.
    /// </summary>
    public void SubCurGoldNum(long amount, string reason) => ChangeGold(m_iCurGoldNum - amount);

    void ChangeGold(long now)
    {
        // Read before the assignment, since the event carries both the old and the new value.
        var before = m_iCurGoldNum;
        goldLastChangeTime = Time.Real;
        m_iCurGoldNum = now;
        LuaGlobalFunc.SendGameEventGoldUpdate(before, now);
    }

    public void SetServerGoldNum(long value) => m_iServerGoldNum = value;

    // ---- energy: the scripts ask for it

    public long GetCurEnergyNum() => m_iEnergy;
    public void SetCurEnergyNum(long value) => m_iEnergy = value;

    public void AddCurEnergyNum(long amount)
    {
        // Only logs: a negative amount is applied all the same.
        if (amount < 0) Log.Error("AddEnergy Error");
        m_iEnergy += amount;
        SetProperBet();
    }

    public void SubCurEnergyNum(long amount)
    {
        // The warning does not stop the debit: 30 less 50 still assigns -20.
        if (m_iEnergy < amount) Log.Warn($"{m_iDisplayPos} SubEnergy{amount}");
        m_iEnergy -= amount;
    }

    // ---- kept out of the display until the coins have arrived

    public void AddPendingGold(long gold, string? module) => this.gold.Hold(gold, module);
    /// <summary>
    /// The parameter hides the purse of the same name, hence the "this" here and in the methods
    /// like it.
    /// </summary>
    public void AddPendingGold(long gold, float maxPendingTime, string? module) => this.gold.Hold(gold, maxPendingTime, module);
    public void AddPendingGoldKeepSingle(long gold, float maxPendingTime, string? module) => this.gold.HoldOnly(gold, maxPendingTime, module);
    public PendingGoldInfo? FindPendingGoldInfo(string? module) => gold.Find(module);
    public void CancelPendingGold(long gold, string? module) => this.gold.Release(gold, module);
    public bool HavePendingGold() => mPendingGoldList.Count > 0;
    public long GetUIGoldCount() => gold.Shown;

    public void AddPendingEnergy(long energy, string? module) => this.energy.Hold(energy, module);
    public void AddPendingEnergy(long energy, float maxPendingTime, string? module) => this.energy.Hold(energy, maxPendingTime, module);
    public void AddPendingEnergyKeepSingle(long energy, float maxPendingTime, string? module) => this.energy.HoldOnly(energy, maxPendingTime, module);
    public PendingEnergyInfo? FindPendingEnergyInfo(string? module) => energy.Find(module);
    public void CancelPendingEnergy(long energy, string? module) => this.energy.Release(energy, module);
    public bool HavePendingEnergy() => mPendingEnergyList.Count > 0;
    public long GetUIEnergyCount() => energy.Shown;

    // ---- bank, gems, points

    public long GetBnkMoney() => m_iBnkMoney;
    /// <summary>
    /// The copy in LorqRpgConnect gets the same value; writing m_iBnkMoney alone would let the two
    /// drift apart.
    /// </summary>
    public void SetBnkMoney(long value) => LorqRpgConnect.BNK_MONEY = m_iBnkMoney = value;

    /// <summary>
    /// JudgeUseSkill measures the price of a skill by this balance, whereas JudgeUseProp goes by
    /// the count of prop 1.
    /// </summary>
    public int GetCurGemNum() => m_iIntegral;
    public void SetCurGemNum(int n) => m_iIntegral = n;
    public void AddGem(int n) => m_iIntegral += n;
    public void ReduceGem(int n) => m_iIntegral -= n;

    public int GetPiboPoint() => m_iPiboPoint;

    public void SetPiboPoint(int value)
    {
        var before = m_iPiboPoint;
        LorqRpgConnect.PIBO_POINT = m_iPiboPoint = value;
        LuaGlobalFunc.SendGameEventPiboPointUpdate(before, value);
    }

    /// How often a day a player without money is helped out.
    public int GetDayReliefCount() => m_iVipLev > 0 ? 5 : 3;

    /// For scripts: a shot and its level.
    public class ShotInfo
    {
        public int m_iShotID, m_iShotLevel;
    }

    public class PendingGoldInfo : PendingMoney
    {
        /// <summary>
        /// Another name for the Amount of the base, not a second value.
        /// </summary>
        public long goldCount { get => Amount; set => Amount = value; }
    }

    public class PendingEnergyInfo : PendingMoney
    {
        public long energyCount { get => Amount; set => Amount = value; }
    }
}
