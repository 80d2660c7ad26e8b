namespace Client;

/// One stone. It stands in a cell, waits in the row above, or lies hidden in the grid's cache.
public class MOXA_Stone : Component
{
    public const int STONE_NORMA_NO = 0, STONE_NORMAL_MIN = 1, STONE_NORMAL_MAX = 99, STONE_KILL = 100, STONE_FREE_SPIN = 101;

    const int PicturesPerLevel = 10, Depth = 20;

    /// -1 while it waits above.
    internal int m_iRow;
    internal int m_iCol;
    internal bool InUse;

    /// The search for clusters has not taken it yet.
    internal bool Unseen;

    /// On its way to the wall or the beam.
    internal bool Flies;

    /// The glow of a big cluster.
    internal MOXA_Bursts.Burst? Glow;

    ActManager? runner;
    int m_typeID = STONE_NORMA_NO;

    internal ActManager m_actManager => runner.Live ?? (runner = gameObject.Require<ActManager>());
    internal UISprite? Picture { get; private set; }

    public override void OnCreate()
    {
        transform.LocalScale = Vector3.One;
        _ = m_actManager;
    }

    public virtual int GetStoneType() => m_typeID;

    public virtual void SetStoneType(int typeID, int iCurLv)
    {
        if (m_typeID == typeID || IsDestroyed) return;
        m_typeID = typeID;
        Picture = GetComponent<UISprite>();
        if (Picture == null) Log.Error("MOXA_Stone:SetStoneType sprite == null");
        else if (typeID is >= STONE_NORMAL_MIN and <= STONE_NORMAL_MAX) Picture.spriteName = $"moxa_obj_{typeID + PicturesPerLevel * (iCurLv - 1)}";
    }

    internal void SetDepth(int depth)
    {
        if (Picture != null) Picture.depth = depth;
    }

    /// As if it were new, whatever it did when it was here before.
    internal void Enter(int row, int column)
    {
        (InUse, m_iRow, m_iCol, Flies) = (true, row, column, false);
        Rest();
        SetDepth(Depth);
        if (Picture != null) Picture.color = Color.White;
    }

    /// Ends whatever it is doing, at once. What was to come of it never does.
    internal void Rest()
    {
        m_actManager.RemoveAllAction();
        transform.LocalScale = Vector3.One;
        transform.LocalRotation = Quaternion.Identity;
    }

    internal void Run(params ReadOnlySpan<ActBase> steps)
    {
        Rest();
        foreach (var step in steps) m_actManager.AddToSequnce(step);
    }
}

/// A group of stones that leave together.
public class DispeLineDef
{
    public List<MOXA_Stone> vcStones = [];
}
