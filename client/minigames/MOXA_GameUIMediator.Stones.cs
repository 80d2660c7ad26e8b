using Course = Client.MOXA_StoneSimulation.Course;

namespace Client;

/// A stone that comes back after the wheels have left.
public class MoveStone
{
    public int x, y, index;
    public byte type;
}

/// The server's sequence knows no free-spin stones. They are put into the round's first stones here, and what they push out
/// falls in later, so that once they have flown away the grid is the server's again.
public partial class MOXA_GameUIMediator
{
    const int MostDraws = 20;

    /// Pushed out of columns from which another stone has been pushed out before.
    public List<MoveStone> insterStone = [];
    /// Where in the sequence they come back.
    public int insterIndex;
    /// By column, the first stone pushed out of it.
    public SortedDictionary<int, int> posValueDic = [];

    static RandomSource Random => World.Current.Random;

    void PutWheels(StartGameResDef res)
    {
        var won = res.cFreeSpinCount - Node.m_iFreeSpinCount;
        if (won > 0) Node.iFreeSpinBet = res.iBetPoint;
        // Now and then one or two that win nothing.
        PutWheels(won > 0 ? GetFreeSpinIconCount(won) : Random.Range(1, 20) == 1 ? Random.Range(1, 3) : 0);
    }

    /// What is pushed out may come back beside another neighbour, and anchors among the first stones shift all that follows. So
    /// each draw is played through: only one that pays as the server's own sequence is taken, with fewer wheels if need be.
    internal void PutWheels(int groups)
    {
        if (groups == 0) return;
        List<byte> sent = [.. Node.m_vcStone];
        LogStones();
        var wanted = Reckon();
        for (; groups > 0; groups--)
        {
            for (var draw = 0; draw < MostDraws; draw++)
            {
                Draw(groups);
                var course = Reckon();
                if (course.freeSpins == groups && course.PaysLike(wanted)) return;
                Node.m_vcStone.Clear();
                Node.m_vcStone.AddRange(sent);
            }
        }
    }

    static Course Reckon() => MOXA_StoneSimulation.Play(Node.m_iCurLevel, Node.GetMinDispelNum(), Node.m_vcStone);

    void Draw(int groups)
    {
        insterStone.Clear();
        posValueDic.Clear();
        insterIndex = 0;
        for (var section = 1; section <= groups; section++) PutWheel(section, groups);
        var stones = Node.m_vcStone;
        insterIndex = Math.Min(insterIndex, stones.Count);
        insterIndex = Math.Min(insterIndex + stones.Take(insterIndex).Count(code => code == MOXA_Stone.STONE_KILL), stones.Count);
        stones.InsertRange(insterIndex, [.. insterStone.Select(stone => stone.type), .. posValueDic.Values.Select(type => (byte)type)]);
    }

    /// For so many free spins won.
    public int GetFreeSpinIconCount(int n) => n switch
    {
        < 2 or > 16 => 0,
        <= 6 => 3,
        _ => (n + 1) / 2,
    };

    /// One wheel, somewhere in this section of the grid's cells. Its column moves up by one.
    public void insertFreeSpinIcon(int oldCount, int startSection, int endSection)
    {
        LogStones();
        PutWheel(startSection, endSection);
    }

    static void LogStones() => Log.Info("插入前" + string.Join(',', Node.m_vcStone));

    void PutWheel(int startSection, int endSection)
    {
        var stones = Node.m_vcStone;
        int side = Node.m_iCurLevel + 3, cells = side * side, first = cells + side;
        int from = (int)((float)(startSection - 1) / endSection * cells + 1), to = Math.Min((int)((float)startSection / endSection * cells), stones.Count);
        var free = Enumerable.Range(from, Math.Max(0, to - from)).Where(cell => stones[cell] != MOXA_Stone.STONE_FREE_SPIN).ToArray();
        if (free.Length == 0) return;

        var at = free[Random.Range(0, free.Length)];
        var pushed = stones[at];
        stones[at] = MOXA_Stone.STONE_FREE_SPIN;
        for (var above = at + side; above < Math.Min(first, stones.Count); above += side) (stones[above], pushed) = (pushed, stones[above]);
        Keep(at % side, pushed);
        insterIndex = first;
    }

    /// The stone that left its column last comes back first.
    void Keep(int column, byte type)
    {
        if (posValueDic.TryAdd(column, type)) return;
        var stone = new MoveStone { x = column, type = type };
        foreach (var earlier in insterStone)
            if (earlier.x == column) (earlier.type, stone.type) = (stone.type, earlier.type);
        insterStone.Add(stone);
    }

    /// True when the round's first stones already hold an upright row that pays.
    public bool IsHaveMinLine()
    {
        int side = Node.m_iCurLevel + 3, cells = Math.Min(side * side, Node.m_vcStone.Count);
        for (var cell = 0; cell < cells; cell++)
        {
            var length = 1;
            while (cell + length * side < cells && Node.m_vcStone[cell + length * side] == Node.m_vcStone[cell]) length++;
            if (length >= Node.GetMinDispelNum()) return true;
        }
        return false;
    }
}
