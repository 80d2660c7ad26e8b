/*
 * Lays out a square grid of stones and keeps the stones for reuse. ResetLevel comes first: it sets
 * the grid's size and origin, from which the index, position and counting methods work, and places
 * the backgrounds. GetNewStone takes a resting stone from the cache or has NewStone build one, and
 * ReleaseStone puts it to rest again. Cells and Top cut the fixed arrays down to the level in
 * play.
 */
namespace Client;

/// The grid: where each stone stands, how it gets there, and which of them form clusters. It knows nothing of money.
public partial class MOXA_WdtStone : Component
{
    public const int MAX_STONE_COL_NUM = 6, MAX_LEVEL = 3;

    const int MaxCells = MAX_STONE_COL_NUM * MAX_STONE_COL_NUM, Above = -1;
    const float CellSize = 70, BottomRow = -196, LeftColumn = -175, TopRow = 230;

    /// <summary>
    /// Zero until the first ResetLevel, so Cells and Top are empty until then.
    /// </summary>
    int m_iCurLevel, m_iRowNums, m_iColNums, m_iDispelMinNum;
    readonly MOXA_Stone?[] m_arrStone = new MOXA_Stone?[MaxCells], m_arrStoneTop = new MOXA_Stone?[MAX_STONE_COL_NUM];
    readonly List<MOXA_Stone> m_vcStoneCache = [];
    readonly GameObject?[] m_pStoneBg = new GameObject?[MaxCells], m_pStoneBgHigh = new GameObject?[MaxCells];
    float m_fPosXBegin, m_fPosYBegin;

    /// <summary>
    /// The array has room for 36 stones, but level 1 uses the first 4 * 4 = 16 entries.
    /// </summary>
    Span<MOXA_Stone?> Cells => m_arrStone.AsSpan(0, m_iRowNums * m_iColNums);
    Span<MOXA_Stone?> Top => m_arrStoneTop.AsSpan(0, m_iColNums);

    // ---- levels and places

    public void ResetLevel(int iCurLevel, int iDispelMinNum)
    {
        // A level outside 1 to 3 changes nothing; a larger one would overrun the arrays.
        if (iCurLevel is < 1 or > MAX_LEVEL) return;
        if (m_iCurLevel != iCurLevel) DeleteStoneCache();               // another level's pictures
        m_iCurLevel = iCurLevel;
        // Level 1 gives 4 by 4, level 3 gives 6 by 6, the most that the arrays hold.
        m_iRowNums = m_iColNums = iCurLevel + 3;
        m_iDispelMinNum = iDispelMinNum;
        m_fPosYBegin = BottomRow;
        // Levels 1 and 2 begin at x = -105, level 3 one cell further left at -175.
        m_fPosXBegin = iCurLevel < MAX_LEVEL ? LeftColumn + CellSize : LeftColumn;
        ResetBackgrounds();
    }

    public int GetCurLevel() => m_iCurLevel;

    /// <summary>
    /// Both are checked, since a column too far would otherwise land in the next row. On level 1,
    /// row 1 and column 2 give 1 * 4 + 2 = 6, while row 4 gives -1.
    /// </summary>
    public int GetIndexByRowCol(int iRow, int iCol) => iRow >= 0 && iRow < m_iRowNums && iCol >= 0 && iCol < m_iColNums ? iRow * m_iColNums + iCol : -1;
    /// <summary>
    /// The reverse, without a range check: on level 1, 6 becomes row 1, column 2. The divisor is at
    /// least 1, so a call before ResetLevel does not divide by zero.
    /// </summary>
    public void GetRowColByIndex(int iIndex, out int iRow, out int iCol) => (iRow, iCol) = Math.DivRem(iIndex, Math.Max(1, m_iColNums));

    public Vector3 GetPosByRowCol(int iRow, int iCol) => new(m_fPosXBegin + CellSize * iCol, m_fPosYBegin + CellSize * iRow, 0);
    public Vector3 GetTopPosByIndex(int iIndex) => new(m_fPosXBegin + CellSize * iIndex, TopRow, 0);

    public Vector3 GetPosByIndex(int iIndex)
    {
        GetRowColByIndex(iIndex, out var row, out var column);
        return GetPosByRowCol(row, column);
    }

    // ---- cells

    void ResetBackgrounds()
    {
        for (var i = 0; i < MaxCells; i++)
        {
            var cell = m_pStoneBg[i].Live ?? (m_pStoneBg[i] = ResLoader.LoadPrefabInstance("stone_bg_prefab", transform, false));
            if (cell == null) return;
            // The loop visits the places beyond the level too, so that going from 6 by 6 to 4 by 4
            // hides the other 20.
            var used = i < Cells.Length;
            if (used) cell.transform.LocalPosition = GetPosByIndex(i);
            cell.SetActive(used);
        }
        RemoveAllHighStoneBg();
    }

    public void ShowHighStoneBg(int iRow, int iCol, bool bHigh)
    {
        var index = GetIndexByRowCol(iRow, iCol);
        if (index < 0) return;
        var lit = m_pStoneBgHigh[index].Live;
        if (lit == null && bHigh) m_pStoneBgHigh[index] = lit = ResLoader.LoadPrefabInstance("stone_bg_light_prefab", transform, false);
        if (lit == null) return;
        // Set on each call, because an index moves with the level: 6 is row 1, column 2 on level 1
        // but row 1, column 0 on level 3.
        lit.transform.LocalPosition = GetPosByIndex(index);
        lit.SetActive(bHigh);
    }

    public void RemoveAllHighStoneBg()
    {
        foreach (var lit in m_pStoneBgHigh)
            if (lit != null) lit.SetActive(false);
    }

    // ---- stones

    public MOXA_Stone GetNewStone(int iTypeID, int iRow, int iCol)
    {
        // Stones stay in the cache while they are in use; InUse alone tells which may be handed
        // out.
        var stone = m_vcStoneCache.Find(s => !s.InUse && s.GetStoneType() == iTypeID);
        if (stone == null) m_vcStoneCache.Add(stone = NewStone(iTypeID, m_iCurLevel));
        stone.Enter(iRow, iCol);
        return stone;
    }

    public MOXA_Stone NewStone(int iTypeID, int iCurLevel)
    {
        var key = iTypeID switch
        {
            MOXA_Stone.STONE_KILL => $"stone_kill_0{iCurLevel}_prefab",
            MOXA_Stone.STONE_FREE_SPIN => "stone_kill_04_prefab",
            _ => "stone_prefab",
        };
        var go = ResLoader.LoadPrefabInstance(key, transform, false) ?? new GameObject(key, transform);     // the round goes on, unseen
        go.transform.LocalScale = Vector3.One;
        var stone = go.Require<MOXA_Stone>();
        stone.SetStoneType(iTypeID, iCurLevel);
        go.SetActive(false);
        return stone;
    }

    /// Its actions go, too: a callback that came later would meet the stone in its next place.
    public void ReleaseStone(MOXA_Stone stone)
    {
        stone.InUse = false;
        if (stone == null) return;
        stone.Rest();
        stone.gameObject.SetActive(false);
    }

    /// <summary>
    /// Destroys the cached stones, those in use included, so both grid arrays are emptied with them
    /// and no cell keeps a destroyed stone.
    /// </summary>
    public void DeleteStoneCache()
    {
        foreach (var stone in m_vcStoneCache)
            if (stone != null) ResLoader.DestroyObject(stone.gameObject);
        m_vcStoneCache.Clear();
        Array.Clear(m_arrStone);
        Array.Clear(m_arrStoneTop);
    }

    public int GetStoneCacheNum() => m_vcStoneCache.Count;

    public int GetStoneNum(bool bWithTop)
    {
        var number = 0;
        foreach (var stone in Cells) if (stone != null) number++;
        if (bWithTop) foreach (var stone in Top) if (stone != null) number++;
        return number;
    }

    /// <summary>
    /// With the top row, level 1 has (4 + 1) * 4 = 20 places; with 18 stones standing, 2 are
    /// needed.
    /// </summary>
    public int GetFillNeedStoneNum(bool bWithTop) => (m_iRowNums + (bWithTop ? 1 : 0)) * m_iColNums - GetStoneNum(bWithTop);
}
