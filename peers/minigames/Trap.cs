namespace Peers;

/// One round of the cascade on bare numbers, written from the rules alone: a second opinion on what the client plays.
public sealed class Trap
{
    public const byte Kill = 100;
    public const int Ores = 15, Levels = 3, LargestRow = 15;

    static readonly int[] worth = [0, 0, 0, 0, 1, 2, 10, 50, 100, 200, 400, 600, 1000, 2000, 5000, 10000];

    /// From the bottom up; the highest of a full column waits above the grid and bursts with nobody.
    readonly List<byte>[] columns;
    readonly int level;

    public List<byte> Codes { get; } = [];
    public List<(int Type, int Size)> Clusters { get; } = [];
    public int Kills { get; private set; }
    /// Hundredths of the bet.
    public long Times { get; private set; }

    int Side => columns.Length;

    /// Draws a code from those below and left of it, 0 where there is none.
    public Trap(int level, Func<byte, byte, byte> draw)
    {
        this.level = level;
        columns = [.. Enumerable.Range(0, level + 3).Select(_ => new List<byte>())];
        do Fill(draw);
        while (Anchors() || Bursts());
    }

    public static int Smallest(int level) => level + 3;

    /// What a cluster pays, in hundredths of the bet.
    public static int Pays(int type, int size) => type is < 1 or > 5 ? 0 : worth[Math.Min(size, LargestRow)] << type - 1;

    void Fill(Func<byte, byte, byte> draw)
    {
        for (var row = 0; row <= Side; row++)
        {
            for (var x = 0; x < Side; x++)
            {
                if (columns[x].Count > row) continue;
                var code = draw(row > 0 ? columns[x][row - 1] : (byte)0, x > 0 ? columns[x - 1][row] : (byte)0);
                columns[x].Add(code);
                Codes.Add(code);
            }
        }
    }

    /// They strike before anything bursts. What waits above stays.
    bool Anchors()
    {
        var before = Kills;
        foreach (var column in columns)
        {
            for (var row = Side - 1; row >= 0; row--)
            {
                if (column[row] != Kill) continue;
                column.RemoveAt(row);
                Kills++;
            }
        }
        return Kills > before;
    }

    bool Bursts()
    {
        var seen = new bool[Side, Side];
        var gone = new List<(int X, int Row)>();
        for (var row = 0; row < Side; row++)
        {
            for (var x = 0; x < Side; x++)
            {
                var cluster = Cluster(x, row, seen);
                if (cluster.Count < Smallest(level)) continue;
                Clusters.Add((columns[x][row], cluster.Count));
                Times += Pays(columns[x][row], cluster.Count);
                gone.AddRange(cluster);
            }
        }
        foreach (var (x, row) in gone.OrderByDescending(stone => stone.Row)) columns[x].RemoveAt(row);
        return gone.Count > 0;
    }

    /// All that hang together with this one and have its type; none where they were counted before.
    List<(int X, int Row)> Cluster(int x, int row, bool[,] seen)
    {
        var found = new List<(int X, int Row)>();
        var open = new Stack<(int X, int Row)>([(x, row)]);
        while (open.TryPop(out var at))
        {
            if (at.X < 0 || at.Row < 0 || at.X >= Side || at.Row >= Side || seen[at.X, at.Row] || columns[at.X][at.Row] != columns[x][row]) continue;
            seen[at.X, at.Row] = true;
            found.Add(at);
            foreach (var (side, up) in new[] { (0, 1), (0, -1), (1, 0), (-1, 0) }) open.Push((at.X + side, at.Row + up));
        }
        return found;
    }
}
