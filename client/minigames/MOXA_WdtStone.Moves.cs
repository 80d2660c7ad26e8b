/*
 * Moves the stones between the cells of the grid, the row that waits above it, and the screen. The
 * cells change first, in FillStone or ResetPosAfterDispe; ResetStoneUIPos and ResetTopStoneUIPos
 * then let the pictures fall to where the cells say and return how long that takes. The searches
 * read only the grid, never the row above. A stone's own row and column must agree with its cell,
 * because clusters grow and burst by them.
 */
namespace Client;

/// Stones come, fall, form clusters and leave.
public partial class MOXA_WdtStone
{
    const float FirstHeight = 700, DownSpeed = 2000, BetweenStones = .15f, BetweenSounds = .07f, CleanTime = 1.5f, Squash = .12f;
    const int Unrest = 10;                                              // hundredths of a second, so that no row falls as one

    static readonly Vector3 landed = new(1.12f, .88f, 1);

    float m_fDropSoundTime;

    static float SomeDelay => World.Current.Random.Range(0, Unrest) / 100f;

    // ---- coming

    /// Each empty cell takes the next code, the row above last. The number of codes used, or negative when they ran out.
    public int FillStone(List<byte> sequence)
    {
        // Cells run row by row from the lowest: with 4 columns, index 6 is row 1, column 2. The
        // list itself is not changed; the caller drops the used codes.
        var used = 0;
        for (var i = 0; i < Cells.Length; i++)
        {
            if (m_arrStone[i] != null) continue;
            if (used == sequence.Count) return RanOut(1);
            m_arrStone[i] = GetNewStone(sequence[used++], i / m_iColNums, i % m_iColNums);
        }
        for (var i = 0; i < m_iColNums; i++)
        {
            if (m_arrStoneTop[i] != null) continue;
            if (used == sequence.Count) return RanOut(2);
            m_arrStoneTop[i] = GetNewStone(sequence[used++], Above, i);
        }
        return used;
    }

    /// <summary>
    /// Negative, so that it can't be taken for 0, the answer when no cell was empty.
    /// </summary>
    static int RanOut(int where)
    {
        Log.Error($"MOXA_StoneLable::FillStone error {where}");
        return -where;
    }

    // ---- falling

    /// Seconds until all lie in their cells.
    public float ResetStoneUIPos(bool bMoveAnim)
    {
        // Goes up each column and lets the lower stones start first: the third that moves waits
        // .45 seconds and a little chance. Stones within 2 units of their place are left alone,
        // and if none moves the result is 0.
        var longest = 0f;
        for (var column = 0; column < m_iColNums; column++)
        {
            var moving = 0;
            for (var row = 0; row < m_iRowNums; row++)
            {
                var (stone, place) = (m_arrStone[row * m_iColNums + column], GetPosByRowCol(row, column));
                if (stone != null && !LiesAt(stone, place, 2)) longest = Math.Max(longest, Drop(stone, place, ++moving * BetweenStones + SomeDelay, bMoveAnim));
            }
        }
        return longest;
    }

    public float ResetTopStoneUIPos(bool bMoveAnim, float fDelayTimeBase)
    {
        var longest = 0f;
        for (var column = 0; column < m_iColNums; column++)
        {
            var (stone, place) = (m_arrStoneTop[column], GetTopPosByIndex(column));
            // The base delay holds this row back until the grid below has fallen.
            if (stone != null && !LiesAt(stone, place, 1)) longest = Math.Max(longest, Drop(stone, place, SomeDelay + fDelayTimeBase, bMoveAnim));
        }
        return longest;
    }

    /// One that has not been seen yet begins far above.
    static bool LiesAt(MOXA_Stone stone, Vector3 place, float near)
    {
        // More than a test: an inactive stone is set at height 700 and shown, so that Drop
        // measures its fall from there.
        if (stone.gameObject.ActiveSelf) return Vector3.Distance(stone.transform.LocalPosition, place) <= near;
        stone.transform.LocalPosition = place with { Y = FirstHeight };
        stone.gameObject.SetActive(true);
        return false;
    }

    float Drop(MOXA_Stone stone, Vector3 place, float wait, bool animated)
    {
        if (!animated)
        {
            stone.Rest();
            stone.transform.LocalPosition = place;
            return 0;
        }
        // From 700 to 100 at 2000 units a second takes .3 seconds; a stone below its place gets 0
        // instead of a negative time.
        var fall = Math.Max(0, stone.transform.LocalPosition.Y - place.Y) / DownSpeed;
        stone.Run(new ActDelayTime(wait), new ActMoveTo(fall, place, true), new ActCallBack(stone, OnLanded));
        return wait + fall;
    }

    /// However many land together, one is heard.
    void OnLanded(GameObject? go, object? data)
    {
        var stone = (MOXA_Stone)data!;
        // Pressed wide and flat on landing, then back to full size within .12 seconds.
        stone.transform.LocalScale = landed;
        stone.m_actManager.AddToSpawn(new ActScaleTo(Squash, Vector3.One));
        if (m_fDropSoundTime > 0) return;
        m_fDropSoundTime = BetweenSounds;
        MOXA_Sound.PlayEffect(MOXA_Sound.SOUND_ID.EFT_DROP);
    }

    public override void OnFrame()
    {
        // Runs down the .07 seconds in which further landings stay silent.
        if (m_fDropSoundTime > 0) m_fDropSoundTime -= Time.Delta;
    }

    /// Gaps close downwards; what waits above follows.
    public void ResetPosAfterDispe()
    {
        // With rows 0, 2 and 3 taken and 1 empty, the stones move to 0, 1 and 2, and the one above
        // takes row 3. Only one stone waits per column, so wider gaps stay open for FillStone.
        for (var column = 0; column < m_iColNums; column++)
        {
            var lowest = 0;
            for (var row = 0; row < m_iRowNums; row++)
                if (Take(ref m_arrStone[row * m_iColNums + column]) is { } stone) Put(stone, lowest++, column);
            if (lowest < m_iRowNums && Take(ref m_arrStoneTop[column]) is { } next) Put(next, lowest, column);
        }

        // Empties the cell before Put fills one, so a stone that keeps its place is simply put
        // back.
        static MOXA_Stone? Take(ref MOXA_Stone? cell)
        {
            var stone = cell;
            cell = null;
            return stone;
        }
    }

    /// <summary>
    /// Keeps the stone's row and column equal to its cell.
    /// </summary>
    void Put(MOXA_Stone stone, int row, int column)
    {
        (stone.m_iRow, stone.m_iCol) = (row, column);
        m_arrStone[row * m_iColNums + column] = stone;
    }

    // ---- clusters

    /// In the order of their lowest cells; each lists its stones as they were found from there.
    public void FindDispeLineAll(List<DispeLineDef> clusters)
    {
        clusters.Clear();
        // All marks are set anew first, or stones seen in the last search would be left out.
        foreach (var stone in Cells)
            if (stone != null) stone.Unseen = true;
        foreach (var stone in Cells)
        {
            if (stone == null || !stone.Unseen) continue;
            stone.Unseen = false;
            var cluster = new DispeLineDef { vcStones = { stone } };
            FindDispeLine(cluster, 0);
            // Groups that are too small are dropped but stay marked as seen, so no stone starts or
            // joins a second one.
            if (cluster.vcStones.Count >= m_iDispelMinNum) clusters.Add(cluster);
        }
    }

    /// Grows a cluster by the neighbours of its stones from that one on.
    public void FindDispeLine(DispeLineDef cluster, int iIndex)
    {
        // The count is read anew each time, because Join appends to the list being walked. In a
        // row of three from the left, stone 0 adds 1, 1 adds 2, and 2 adds none, which ends the
        // loop. Diagonals don't count.
        for (var i = iIndex; i < cluster.vcStones.Count; i++)
        {
            var (row, column) = (cluster.vcStones[i].m_iRow, cluster.vcStones[i].m_iCol);
            Join(cluster, row + 1, column);
            Join(cluster, row - 1, column);
            Join(cluster, row, column - 1);
            Join(cluster, row, column + 1);
        }
    }

    void Join(DispeLineDef cluster, int row, int column)
    {
        // A negative index means that the place lies outside the grid.
        if (GetIndexByRowCol(row, column) is not (>= 0 and var index)) return;
        var stone = m_arrStone[index];
        if (stone == null || !stone.Unseen || stone.GetStoneType() != cluster.vcStones[0].GetStoneType()) return;
        // Marked as it joins, so that another neighbour can't add it twice.
        stone.Unseen = false;
        cluster.vcStones.Add(stone);
    }

    public int FindKillStone(DispeLineDef group) => Find(MOXA_Stone.STONE_KILL, group);
    public int FindFreeSpin(DispeLineDef group) => Find(MOXA_Stone.STONE_FREE_SPIN, group);

    int Find(int type, DispeLineDef group)
    {
        group.vcStones.Clear();
        foreach (var stone in Cells)
            if (stone != null && stone.GetStoneType() == type) group.vcStones.Add(stone);
        return group.vcStones.Count;
    }

    // ---- leaving

    public void DispeLine(DispeLineDef group)
    {
        // A stone is removed only if its cell still holds that very stone; one that has since
        // taken the place stays.
        foreach (var stone in group.vcStones)
            if (GetIndexByRowCol(stone.m_iRow, stone.m_iCol) is >= 0 and var index && ReferenceEquals(m_arrStone[index], stone)) RemoveStoneByIndex(index);
    }

    public void DispeLineAll(List<DispeLineDef> clusters)
    {
        foreach (var cluster in clusters) DispeLine(cluster);
    }

    public void RemoveStoneByIndex(int iIndex)
    {
        // An index outside the grid or an empty cell is passed over.
        if (iIndex >= 0 && iIndex < Cells.Length) Leave(ref m_arrStone[iIndex]);
    }

    void Leave(ref MOXA_Stone? cell)
    {
        if (cell == null) return;
        ReleaseStone(cell);
        cell = null;
    }

    public void CleanStone()
    {
        foreach (ref var cell in m_arrStone.AsSpan()) Leave(ref cell);
        foreach (ref var cell in m_arrStoneTop.AsSpan()) Leave(ref cell);
    }

    /// Throws all out of the trap; they stay in their cells until `CleanStone`. The seconds that it takes.
    public float CleanStoneAnim()
    {
        // The time returned is 1.5 seconds even if there was no stone to throw.
        foreach (var stone in Cells) Throw(stone);
        foreach (var stone in Top) Throw(stone);
        return CleanTime;
    }

    void Throw(MOXA_Stone? stone)
    {
        if (stone == null) return;
        var random = World.Current.Random;
        // At least 100 to the left or right, so none flies straight up.
        var aside = (100 + random.Range(0, 600)) * (random.Range(0, 2) == 0 ? -1 : 1);
        // The pull of -3000 turns the flight: an upward speed of 1500 is used up after half a
        // second.
        var speed = new Vector3(aside, 1000 + random.Range(0, 1300), 0);
        stone.Run(new ActParabolaMove(CleanTime, new(0, -3000, 0), speed, true), new ActCallBack(stone, (_, thrown) => ReleaseStone((MOXA_Stone)thrown!)));
    }
}
