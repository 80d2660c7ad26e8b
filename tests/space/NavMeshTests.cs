/*
 * Checks a NavMesh for paths, rays, nearest edges and steps along the ground, first on squares
 * drawn as text and then on ground baked from a height function. Ground turns a drawing into a
 * mesh; Path samples both ends on it and hands back the verdict together with the corners. The
 * corners count even when the verdict is false, since a failed search still has to lead somewhere.
 * One test sets random drawings against a breadth-first search over the same rows.
 */
namespace Tests;

public class NavMeshTests
{
    /// One square metre for each free mark of a drawing; the last row is z = 0.
    static NavMesh Ground(params string[] rows)
    {
        var squares = new List<Vector3[]>();
        for (var row = 0; row < rows.Length; row++)
            for (var x = 0; x < rows[row].Length; x++)
                if (rows[row][x] == '.')
                {
                    // Rows are read from the top while z grows upwards: of four rows the first
                    // covers z = 3 to 4 and the last 0 to 1.
                    var z = rows.Length - 1 - row;
                    squares.Add([new(x, 0, z), new(x, 0, z + 1), new(x + 1, 0, z + 1), new(x + 1, 0, z)]);
                }
        return new NavMesh(squares);
    }

    /// <summary>
    /// Fails at once if either end finds no ground, so a false in the result speaks of the search
    /// alone.
    /// </summary>
    static (bool, List<Vector3>) Path(NavMesh mesh, Vector3 from, Vector3 to)
    {
        Assert.True(mesh.Sample(from, 1, out var start));
        Assert.True(mesh.Sample(to, 100, out var goal));
        var corners = new List<Vector3>();
        return (mesh.FindPath(start, goal, corners), corners);
    }

    /// <summary>
    /// Pairs each corner with the next one and adds up the distances; a single corner gives 0.
    /// </summary>
    static float Length(List<Vector3> corners) => corners.Zip(corners.Skip(1), Vector3.Distance).Sum();

    /// <summary>
    /// The wall fills x = 3 to 4 and z = 0 to 3, so the shortest way bends at its two upper corners
    /// and nowhere else.
    /// </summary>
    [Fact]
    public void A_path_is_pulled_tight_around_a_wall()
    {
        var (found, corners) = Path(Ground(
            ".......",
            "...#...",
            "...#...",
            "...#..."), new(0.5f, 0, 0.5f), new(6.5f, 0, 0.5f));
        Assert.True(found);
        Assert.Equal([new(0.5f, 0, 0.5f), new(3, 0, 3), new(4, 0, 3), new(6.5f, 0, 0.5f)], corners);
    }

    /// <summary>
    /// The wall at x = 2 to 3 runs through both rows. The goal lies at z = 1.5 behind it, so the
    /// nearest point on the near side is x = 2 at the same z.
    /// </summary>
    [Fact]
    public void What_cannot_be_reached_ends_at_the_nearest_reachable_point()
    {
        var (found, corners) = Path(Ground("..#..", "..#.."), new(0.5f, 0, 0.5f), new(4.5f, 0, 1.5f));
        Assert.False(found);
        Assert.Equal(new(2, 0, 1.5f), corners[^1]);
    }

    [Fact]
    public void A_straight_way_stops_at_the_border_and_says_how_it_stands()
    {
        var mesh = Ground("...#", "....", "....");
        mesh.Sample(new(0.5f, 0, 2.5f), 1, out var start);
        // The missing square begins at x = 3, and the normal points back towards the start. The
        // second ray ends inside the drawing and crosses no border.
        Assert.True(mesh.Ray(start, new(9, 0, 2.5f), out var hit, out _));
        Assert.Equal(new(3, 0, 2.5f), hit.Point);
        Assert.Equal(new(-1, 0, 0), hit.Normal);
        Assert.False(mesh.Ray(start, new(2.9f, 0, 0.1f), out _, out _));

        // From z = 2.2 the upper border is 0.8 away, nearer than the missing square at x = 3,
        // which is 1 away.
        Assert.True(mesh.ClosestEdge(new(2, 0, 2.2f), out var edge));
        Assert.Equal(new(2, 0, 3), edge.Point);
        Assert.Equal(0.8f, edge.Distance, 4);
    }

    /// Random rooms against the plainest search there is: from square to square.
    [Fact]
    public void Paths_stay_on_the_ground_and_are_never_longer_than_a_walk_along_the_squares()
    {
        // The fixed seed gives the same rooms on each run, so a round number in a failure can be
        // looked up again.
        var random = new Random(7);
        for (var round = 0; round < 300; round++)
        {
            const int size = 9;
            var rows = Enumerable.Range(0, size).Select(_ => new string([.. Enumerable.Range(0, size).Select(_ => random.Next(100) < 30 ? '#' : '.')])).ToArray();
            bool Free(int x, int z) => x >= 0 && z >= 0 && x < size && z < size && rows[size - 1 - z][x] == '.';
            var cells = (from x in Enumerable.Range(0, size) from z in Enumerable.Range(0, size) where Free(x, z) select (x, z)).ToList();
            var (a, b) = (cells[random.Next(cells.Count)], cells[random.Next(cells.Count)]);

            // TryAdd both marks a square as seen and stores its steps. The queue hands squares out
            // in order of distance, so the first count stored is the smallest. Squares that touch
            // only at a corner are not joined.
            var steps = new Dictionary<(int x, int z), int> { [a] = 0 };
            var queue = new Queue<(int x, int z)>([a]);
            while (queue.TryDequeue(out var c))
                foreach (var n in ((int x, int z)[])[(c.x + 1, c.z), (c.x - 1, c.z), (c.x, c.z + 1), (c.x, c.z - 1)])
                    if (Free(n.x, n.z) && steps.TryAdd(n, steps[c] + 1)) queue.Enqueue(n);

            var (found, corners) = Path(Ground(rows), new(a.x + 0.5f, 0, a.z + 0.5f), new(b.x + 0.5f, 0, b.z + 0.5f));
            Assert.Equal(steps.ContainsKey(b), found);
            // A walk from centre to centre costs one metre a step and is itself a possible path,
            // so the pulled path may not exceed it: 3 across and 4 up are 7 steps, but 5 metres
            // straight.
            if (found) Assert.True(Length(corners) <= steps[b] + 0.01f, $"round {round}: {Length(corners)} > {steps[b]}");
            foreach (var (p, q) in corners.Zip(corners.Skip(1)))
                for (var t = 0f; t <= 1; t += 0.02f)
                {
                    var at = Vector3.Lerp(p, q, t);
                    Assert.True(Near(at), $"round {round}: {at} is no ground\n{string.Join('\n', rows)}\n{string.Join(' ', corners)}");
                }
            // Paths run exactly along borders, where rounding down may pick the wall's square.
            // Trying a centimetre to each side accepts x = 3 beside a wall at 3 to 4, because 2.99
            // still falls on free ground.
            bool Near(Vector3 p) => new[] { -0.01f, 0.01f }.Any(dx => new[] { -0.01f, 0.01f }.Any(dz => Free((int)MathF.Floor(p.X + dx), (int)MathF.Floor(p.Z + dz))));
        }
    }

    [Fact]
    public void Baked_ground_keeps_clear_of_walls_and_drops_and_follows_a_ramp()
    {
        // 20 x 10 metres: flat, a ramp from x = 12 to 16 up to height 2, flat again; a wall across with a gap at the top.
        float? Height(float x, float z)
        {
            // Null means no ground at all. The wall is merely ground 3 high, and the ramp gives 1
            // at x = 14.
            if (x < 0 || z < 0 || x > 20 || z > 10) return null;
            if (x is > 5 and < 6 && z < 7) return 3;
            return Math.Clamp((x - 12) / 2, 0, 2);
        }
        // The baked area reaches a metre beyond the ground on each side, so the outer drops lie
        // within it.
        var areas = NavBaker.Bake(new(-1, -1), new(21, 11), Height);
        var mesh = new NavMesh(areas);
        Assert.InRange(mesh.PolygonCount, 4, 120);

        var (found, corners) = Path(mesh, new(2, 0, 1), new(18, 2, 1));
        Assert.True(found);
        Assert.Equal(2, corners[^1].Y, 2);
        Assert.All(corners, c => Assert.False(c.X is > 4.6f and < 6.4f && c.Z < 7.4f, $"{c} is too near to the wall"));
        // Straight through the wall it would be about 16.1 metres; around its upper end it is a
        // little over 22.
        Assert.InRange(Length(corners), 20, 23);

        // On the way up the ground is under the feet.
        mesh.Sample(new(2, 0, 9), 1, out var place);
        for (var x = 2f; x < 18; x += 0.1f)
        {
            // The target carries the height of the last place, not that of the ramp, so Follow has
            // to find the rise by itself. Each place is the start of the next step.
            place = mesh.Follow(place, new(x, place.Position.Y, 9));
            Assert.Equal(Height(x, 9)!.Value, place.Position.Y, 0.1f);
        }
    }
}
