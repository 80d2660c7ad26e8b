using System.Runtime.InteropServices;

namespace Client;

/// What a round of the cascade comes to, reckoned on bare codes: the rules of `MOXA_StoneLogic` without pictures and time.
static class MOXA_StoneSimulation
{
    const int Empty = -1, Seen = -2;

    internal readonly record struct Cluster(int type, int size);

    internal sealed class Course
    {
        /// In the order in which they burst.
        public readonly List<Cluster> clusters = [];
        public int kills, freeSpins, used;

        /// The codes ended before the round did.
        public bool ranOut;

        /// Whoever plays the two can't tell them apart by what they pay.
        public bool PaysLike(Course other) => kills == other.kills && ranOut == other.ranOut
            && CollectionsMarshal.AsSpan(clusters).SequenceEqual(CollectionsMarshal.AsSpan(other.clusters));
    }

    /// `minimum` is the size from which a cluster counts. No level but 1 to 3 is played.
    public static Course Play(int level, int minimum, IReadOnlyList<byte> codes)
    {
        var course = new Course();
        if (level is < 1 or > MOXA_WdtStone.MAX_LEVEL) return course;
        var side = level + 3;
        Span<int> cells = stackalloc int[side * (side + 1)];            // the last row is the one that waits above
        Span<int> queue = stackalloc int[side * side];
        cells.Fill(Empty);
        while (Fill(cells, codes, course))
        {
            if (Take(cells[..^side], MOXA_Stone.STONE_KILL) is > 0 and var kills) course.kills += kills;
            else if (Take(cells[..^side], MOXA_Stone.STONE_FREE_SPIN) is > 0 and var spins) course.freeSpins += spins;
            else if (!Burst(cells[..^side], side, minimum, queue, course.clusters)) break;
            Fall(cells, side);
        }
        return course;
    }

    static bool Fill(Span<int> cells, IReadOnlyList<byte> codes, Course course)
    {
        foreach (ref var cell in cells)
        {
            if (cell != Empty) continue;
            if (course.used == codes.Count) return !(course.ranOut = true);
            cell = codes[course.used++];
        }
        return true;
    }

    static int Take(Span<int> grid, int type)
    {
        var taken = grid.Count(type);
        grid.Replace(type, Empty);
        return taken;
    }

    /// All that stand in the grid now, each found from its lowest cell.
    static bool Burst(Span<int> grid, int side, int minimum, Span<int> queue, List<Cluster> clusters)
    {
        Span<int> left = stackalloc int[grid.Length];
        grid.CopyTo(left);
        var before = clusters.Count;
        for (var first = 0; first < grid.Length; first++)
        {
            if (left[first] == Seen) continue;
            var type = grid[first];
            var size = Grow(left, side, first, queue);
            if (size < minimum) continue;
            clusters.Add(new(type, size));
            foreach (var cell in queue[..size]) grid[cell] = Empty;
        }
        return clusters.Count > before;
    }

    static int Grow(Span<int> left, int side, int first, Span<int> queue)
    {
        var type = left[first];
        var size = 0;
        Join(first, left, queue);
        for (var i = 0; i < size; i++)
        {
            var cell = queue[i];
            if (cell + side < left.Length) Join(cell + side, left, queue);
            if (cell >= side) Join(cell - side, left, queue);
            if (cell % side > 0) Join(cell - 1, left, queue);
            if (cell % side < side - 1) Join(cell + 1, left, queue);
        }
        return size;

        void Join(int cell, Span<int> left, Span<int> queue)
        {
            if (left[cell] != type) return;
            left[cell] = Seen;
            queue[size++] = cell;
        }
    }

    /// Each column closes its gaps, and what waits above takes the lowest place that is left.
    static void Fall(Span<int> cells, int side)
    {
        for (var column = 0; column < side; column++)
        {
            var to = column;
            for (var from = column; from < cells.Length; from += side)
            {
                if (cells[from] == Empty) continue;
                var stone = cells[from];
                cells[from] = Empty;
                cells[to] = stone;
                to += side;
            }
        }
    }
}
