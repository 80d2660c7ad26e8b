/*
 * Takes a drop through its states, one step for each Update. SetDropPropInfo begins in DELAY_ADD,
 * where Show opens the pieces in batches; after a rest OnBeginMove and PickUp lead to MoveTarget,
 * and OnGetTarget counts arrivals until SOON_DESTROY hands over to Close. The start of showing,
 * the start of moving and the time limit are all measured on the one clock m_iTimeCount.
 * Subclasses vary amounts, rests and assets through the virtual methods.
 */
namespace Client;

/// Items: their pieces appear around the monster, lie, fly to the seat, and are the player's when the last has arrived.
/// All times are battle frames.
public class ZERER_Prop3D : ZERER_PropBase
{
    public const int BEGIN_SHOW_TIME = 5, BEGIN_DESTROY_TIME = 1000;
    /// Between two batches, and how many pieces each has.
    public const int SUB_DELAY_SHOW_TIME = 5;
    const int Batch = 3;
    /// Shown one by one, each comes sooner than the one before.
    public const int NEW_SUB_DELAY_INIT_TIME = 10, NEW_SUB_DELAY_MIN_TIME = 1;
    const int MostGems = 20, MostPieces = 57;

    /// <summary>
    /// No constant: it begins as RestBeforeFlight and grows with each batch shown.
    /// </summary>
    public int BEGIN_MOVE_TIME;
    public int m_iTimeCount, m_iSubDelayTime, m_iAlreadyShowNum, m_iAlreadyGetTargetNum, m_iDestroyDelayTime;
    /// <summary>
    /// Frames left until MoveTarget; 0 means that no delayed start is pending.
    /// </summary>
    int moveIn;
    public int m_iAllPropNum;
    public bool mClosed;

    public readonly DropPieces mEffectGroup;

    public ZERER_Prop3D() : this(new GamePropEffectGroup()) { }
    protected ZERER_Prop3D(DropPieces pieces) => mEffectGroup = pieces;

    // ---- what gold does otherwise

    protected virtual int Pieces(PropGeneralInfo record) => Math.Clamp(record.iPropNum, 0, record.iPropId == 1 ? MostGems : MostPieces);
    protected virtual int RestBeforeFlight => 40;
    protected virtual int RestAfterArrival => 0;
    protected virtual string GetAssetKey() => $"dropProp3D_{mGeneralInfo.iPropId}_prefab";

    // ---- its way

    public override void SetDropPropInfo(PropGeneralInfo record)
    {
        base.SetDropPropInfo(record);
        m_iAllPropNum = Pieces(record);
        (m_iAlreadyShowNum, m_iSubDelayTime, m_iAlreadyGetTargetNum, moveIn, mClosed) = (0, 0, 0, 0, false);
        (BEGIN_MOVE_TIME, m_iDestroyDelayTime) = (RestBeforeFlight, RestAfterArrival);
        // An extra delay starts the clock below zero: 30 with m_bIsDelayShow off gives -25, so
        // Show first runs in the 30th Update.
        m_iTimeCount = (record.m_bIsDelayShow ? 0 : BEGIN_SHOW_TIME) - record.m_iExtraDelayTime;
        m_iDropPropStatus = PROP_STATUS.DELAY_ADD;
        mEffectGroup.Load(GetAssetKey(), record, m_iAllPropNum, OnGetTarget);
    }

    public override void Update()
    {
        m_iTimeCount++;
        // No return is needed after Close: the status is DESTROY then, which none of the steps
        // below handles, and mClosed makes the repeated calls in later frames harmless.
        if (GamePlayerManager.Get()?.GetCharacterByPos(mGeneralInfo.iPos) is null) Close();
        switch (m_iDropPropStatus)
        {
            case PROP_STATUS.PROP_WAIT_CLICK or PROP_STATUS.PROP_MOVE_TARGET when m_iTimeCount >= BEGIN_DESTROY_TIME: Close(); break;
            case PROP_STATUS.PROP_NORMAL when m_iTimeCount >= BEGIN_MOVE_TIME: OnBeginMove(); break;
            case PROP_STATUS.DELAY_ADD when m_iTimeCount >= BEGIN_SHOW_TIME: Show(); break;
        }
        if (m_iDropPropStatus == PROP_STATUS.PROP_MOVE_TARGET && moveIn > 0 && --moveIn == 0) MoveTarget();
        // The count is tested before it is lowered, so a rest of 3 closes in the fourth Update
        // spent in this state, and a rest of 0 in the first.
        if (m_iDropPropStatus == PROP_STATUS.SOON_DESTROY && m_iDestroyDelayTime-- <= 0) Close();
    }

    public void OnBeginMove()
    {
        m_iDropPropStatus = PROP_STATUS.PROP_WAIT_CLICK;
        PickUp();
    }

    void Show()
    {
        if (m_iAlreadyShowNum >= m_iAllPropNum)
        {
            m_iDropPropStatus = PROP_STATUS.PROP_NORMAL;
            return;
        }
        bool oneByOne = mGeneralInfo.m_bUseNewDropDistribution && this is not ZERER_Gold3D;
        // One by one the waits are 10, 9, 8 and so on, down to 1 from the tenth piece onward.
        int wait = oneByOne ? Math.Max(NEW_SUB_DELAY_MIN_TIME, NEW_SUB_DELAY_INIT_TIME - m_iAlreadyShowNum) : SUB_DELAY_SHOW_TIME;
        if (m_iSubDelayTime < wait)
        {
            m_iSubDelayTime++;
            return;
        }
        // The start of the flight moves back by the wait just spent: 7 pieces with a rest of 40
        // open in three batches, which makes it 40 + 3 * 5 = 55.
        BEGIN_MOVE_TIME += wait;
        m_iSubDelayTime = 0;
        // The last batch can run past m_iAllPropNum: of 7 pieces it opens indexes 6, 7 and 8, and
        // GoldPieces.Open ignores the last two.
        for (int i = oneByOne ? 1 : Batch; i > 0; i--) mEffectGroup.Open(m_iAlreadyShowNum++);
    }

    public override void PickUp()
    {
        // Only a waiting drop can be picked up, so a second call cannot start the flight again.
        if (m_iDropPropStatus != PROP_STATUS.PROP_WAIT_CLICK) return;
        m_iDropPropStatus = PROP_STATUS.PROP_MOVE_TARGET;
        // Integer division drops the rest: a delay of 1500 waits one second, and one below 1000
        // starts the flight at once.
        int wholeSeconds = (ZERER_Config.Get()?.propInfo.GetDropDelay(mGeneralInfo.iPropId) ?? 0) / 1000;
        if (wholeSeconds > 0) moveIn = (int)(wholeSeconds / GameManager.FrameTime);
        else MoveTarget();
    }

    /// <summary>
    /// With a Count of 0 no arrival would ever be reported, so that case goes on to SOON_DESTROY by
    /// itself.
    /// </summary>
    public void MoveTarget()
    {
        if (!mEffectGroup.MoveToTarget()) Close();
        else if (mEffectGroup.Count == 0) m_iDropPropStatus = PROP_STATUS.SOON_DESTROY;         // nothing of it could be loaded
    }

    public override void ResetTarget(int seat) => mEffectGroup.ResetTarget(seat);

    protected virtual void OnGetTarget(int index)
    {
        if (++m_iAlreadyGetTargetNum >= mEffectGroup.Count) m_iDropPropStatus = PROP_STATUS.SOON_DESTROY;
    }

    /// <summary>
    /// The flag is set before anything is called, so a nested Close does nothing. m_bSelf is
    /// cleared last because OnClosed still reads it.
    /// </summary>
    public void Close()
    {
        if (mClosed) return;
        mClosed = true;
        m_iDropPropStatus = PROP_STATUS.DESTROY;
        mEffectGroup.Close();
        OnClosed();
        m_bSelf = false;
    }

    protected virtual void OnClosed()
    {
        if (m_bSelf) HandleLogicItem();
        BattleLink.Tell(ITEM_REACH_TARGET, new List<object> { mGeneralInfo.iPropId, mGeneralInfo.iPropNum, mGeneralInfo.iPos });
    }

    /// It is the local player's now, as far as he may hold more of it.
    public void HandleLogicItem()
    {
        int id = mGeneralInfo.iPropId, num = mGeneralInfo.iPropNum;
        if (ZERER_Config.Get()?.propInfo is not { } table || !table.HasProp(id) || GDUtil.myPlay is not { } me) return;
        string name = table.GetPropName(id);
        int most = table.GetPropMaxNum(id), held = me.GetPropIDInfo(id)?.iPropNum ?? 0;
        // The sum is taken as long so that it cannot overflow. Reaching the limit counts as not
        // fitting: with most 10 and held 7, 3 more bring the limit message, and num becomes 10 - 7
        // = 3, which is still added.
        bool fits = (long)held + num < most;
        BattleLink.Tell("tipsFollowPlayer", new List<object> { fits ? $"{name} X{ZERER_PropManage.getItemNum(id, num)}{ZERER_PropManage.getItemNameStr(id)}" : name + "达到数量上限，无法继续获得" });
        if (!fits && held >= most) return;
        if (!fits) num = most - held;
        if (id == 1) me.m_iIntegral += num;
        else me.AddProp(id, num, 0, 0);
        if (mGeneralInfo.iClickId > 0) GameMessageSender.Get()?.SendPickPropReq(mGeneralInfo.iPos, mGeneralInfo.iClickId);
    }
}
