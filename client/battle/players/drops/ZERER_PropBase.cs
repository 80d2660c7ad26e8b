namespace Client;

/// A reward on its way from a monster to a seat. The server has credited it already; this is what is seen and told of it.
public abstract class ZERER_PropBase
{
    public enum PROP_STATUS { PROP_NORMAL, PROP_WAIT_CLICK, PROP_MOVE_TARGET, DESTROY, DELAY_ADD, SOON_DESTROY }

    public const string GOLD_READY_APPEAR = "goldNumAppear", ITEM_REACH_TARGET = "itemReachTarget";

    /// Those of scripts.
    public const string GOLD_REACH_TARGET = "goldReachTarget", MISS_READY_APPEAR = "missReadyAppear", SINGLE_GOLD_REACH_TARGET = "singleGoldReachTarget", GUN_BASE_ADD = "gunBaseAdd";

    public bool m_bSelf;
    public PropGeneralInfo mGeneralInfo = new();

    public PropGeneralInfo generalInfo => mGeneralInfo;
    public PROP_STATUS m_iDropPropStatus { get; protected set; }

    public virtual void SetDropPropInfo(PropGeneralInfo record)
    {
        (mGeneralInfo, m_iDropPropStatus) = (record, PROP_STATUS.PROP_NORMAL);
        m_bSelf = GDUtil.myPlay is { } me && record.iPos == me.m_iTableNumExtra;
    }

    public abstract void Update();
    public abstract void PickUp();
    public abstract void ResetTarget(int seat);
}
