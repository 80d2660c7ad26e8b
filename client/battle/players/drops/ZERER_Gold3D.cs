/*
 * Adapts the item drop to gold: how many coins, how long they rest, and what the interface and the
 * sounds are told. The coins go to the base class, which drives them, and they call back when the
 * first sets out and when each arrives. For the local player's gold ownGoldThrown rises at the
 * start and ownGoldCome once, at the first arrival or at closing.
 */
namespace Client;

/// Gold: its coins fly off as soon as all have appeared, and the interface counts them up.
public sealed class ZERER_Gold3D : ZERER_Prop3D
{
    const int MostCoins = 20, RichKill = 60;

    /// It is the local player's, and none of its coins has come to him yet.
    bool isAwaited;

    public ZERER_Gold3D() : this(new GoldPieces()) { }
    ZERER_Gold3D(GoldPieces coins) : base(coins) => coins.setOut = OnSetOut;

    /// <summary>
    /// An iPropNum of 7 gives 3 coins, 0 still gives one, and from 20 on it stays at ten.
    /// </summary>
    protected override int Pieces(PropGeneralInfo record) =>
        record.m_iGoldNumWithoutTax >= RichKill || record.m_bFountain ? MostCoins : Math.Clamp(record.iPropNum / 2, 1, 10);

    protected override int RestBeforeFlight => 0;
    protected override int RestAfterArrival => 3;
    protected override string GetAssetKey() => "";

    public override void SetDropPropInfo(PropGeneralInfo record)
    {
        // Has to come first, as it sets m_bSelf and mGeneralInfo, which are read below.
        base.SetDropPropInfo(record);
        isAwaited = m_bSelf;
        if (isAwaited && GamePropManager.Get() is { } drops) drops.ownGoldThrown++;
        if (record.m_bDisplayGoldNum && record.iMonsterType is not (ZERER_GameGlobalParam.g_iArmorKnight or ZERER_GameGlobalParam.g_iAirship))
            BattleLink.Tell(GOLD_READY_APPEAR, new List<object> { record.iPropNum, record.iBetValue, record.position, record.iPos, record.m_iGoldNumWithoutTax, record.m_iExtraData, 3, record.iMonsterType });
        // Up to 3 the money is told at once, with 4 or 5 only in OnClosed, above that not at all.
        if (record.m_iExtraData <= 3) AddUIMoney();
    }

    void AddUIMoney() => BattleLink.Tell("addUIMoney", new AddUIMoneyInfo
    {
        iUIMoneyType = 1, iFishBet = mGeneralInfo.iPropNum, iPlayerBet = mGeneralInfo.iBetValue,
        iMonsterType = mGeneralInfo.iMonsterType, iPos = mGeneralInfo.iPos, vMonsterPos = mGeneralInfo.position,
    });

    void OnSetOut()
    {
        if (m_bSelf) SoundManager.Get()?.PlayAudioItem("sound_prop_gold_fly");
    }

    protected override void OnGetTarget(int index)
    {
        base.OnGetTarget(index);
        HasCome();
        mEffectGroup.Glow(index);
        if (m_bSelf) SoundManager.Get()?.PlayAudioItem("sound_prop_gold");
    }

    void HasCome()
    {
        if (isAwaited && GamePropManager.Get() is { } drops) drops.ownGoldCome++;
        isAwaited = false;
    }

    /// Also when its coins had nobody to fly to.
    protected override void OnClosed()
    {
        HasCome();
        if (mGeneralInfo.m_iExtraData is 4 or 5) AddUIMoney();
    }
}
