/*
 * Turns a surface, known only through a function that answers its height, into rectangles that
 * NavMesh can read. Heights are sampled into a grid first; from them comes a second grid of free
 * cells, which is thinned by clearance, cut down to one connected island and finally used up as
 * rectangles are taken out of it. Each step reads what the one before left in these grids, so
 * their order is fixed. For a scene, the objects are built only to be looked at from above, and
 * destroyed again afterwards.
 */
namespace Engine;

/// Makes walkable ground from a scene's surface: looks at it cell by cell, keeps clear of drops and walls,
/// and joins what is left into few large rectangles.
public sealed class NavBaker
{
    public float cell = 0.25f;
    public float agentRadius = 0.5f;
    /// <summary>
    /// Largest rise from one cell to the next. NavMesh joins edges by a StepHeight of its own with
    /// the same value; raised only here, cells could count as one island while their polygons get
    /// no gate between them.
    /// </summary>
    public float stepHeight = 0.4f;

    /// How far the ground may bend inside one polygon.
    public float flatness = 0.05f;

    readonly Func<float, float, float?> heightAt;
    readonly Vector2 origin;
    readonly int columns, rows;
    readonly float?[,] heights;         // at the middle of each cell
    bool[,] free;

    /// `heightAt` answers the surface's height at (x, z), or none where there is no ground.
    NavBaker(Vector2 min, Vector2 max, float cell, Func<float, float, float?> heightAt)
    {
        this.cell = cell;
        this.heightAt = heightAt;
        origin = min;
        // Rounded up, so the last column may reach past `max`: a width of 1.1 with cells of 0.25
        // gives 5 columns, 1.25 wide.
        columns = (int)MathF.Ceiling((max.X - min.X) / cell);
        rows = (int)MathF.Ceiling((max.Y - min.Y) / cell);
        heights = new float?[columns, rows];
        free = new bool[columns, rows];
    }

    public static List<Vector3[]> Bake(Vector2 min, Vector2 max, Func<float, float, float?> heightAt, float cell = 0.25f, float agentRadius = 0.5f)
    {
        var baker = new NavBaker(min, max, cell, heightAt) { agentRadius = agentRadius };
        baker.Look();
        baker.KeepClear();
        baker.KeepLargestIsland();
        return baker.Join();
    }

    /// The ground of a scene, as a mesh's text: what its colliders on the layer GameScene look like from above.
    /// Walls are colliders, too; their tops are no way to anywhere.
    public static string Bake(SceneAsset scene)
    {
        var roots = scene.Build();
        try
        {
            var shapes = new List<Shape>();
            foreach (var root in roots)
                foreach (var collider in root.GetComponentsInChildren<Collider>(includeInactive: true))
                    if (!collider.isTrigger && Layers.Name(collider.gameObject.Layer) == "GameScene") shapes.Add(collider.Shape);
            if (shapes.Count == 0) throw new InvalidOperationException("a NavGround without a mesh needs colliders on the layer GameScene");

            var whole = shapes.Select(s => s.Bounds).Aggregate((a, b) => a.Including(b));
            var areas = Bake(new(whole.Min.X, whole.Min.Z), new(whole.Max.X, whole.Max.Z), (x, z) => HeightAt(shapes, new(x, whole.Max.Y + 1, z)));
            if (areas.Count == 0) throw new InvalidOperationException("its ground leaves no room to walk");
            return NavMesh.Write(areas);
        }
        finally
        {
            // Runs after a failure, too. It must not come earlier, because joining still asks the
            // shapes for heights at the corners of the rectangles.
            foreach (var root in roots) EngineObject.DestroyNow(root);
        }
    }

    /// <summary>
    /// The highest hit counts, so the top of a wall hides the floor beneath it and shows up as a
    /// jump in height.
    /// </summary>
    static float? HeightAt(List<Shape> shapes, Vector3 above)
    {
        float? height = null;
        foreach (var shape in shapes)
            if (above.X >= shape.Bounds.Min.X && above.X <= shape.Bounds.Max.X && above.Z >= shape.Bounds.Min.Z && above.Z <= shape.Bounds.Max.Z
                && shape.Hit(new(above, -Vector3.UnitY), 0, 1000, out var distance, out _)) height = MathF.Max(height ?? float.MinValue, above.Y - distance);
        return height;
    }

    Vector2 Corner(int x, int z) => origin + new Vector2(x, z) * cell;

    void Look()
    {
        for (var x = 0; x < columns; x++)
            for (var z = 0; z < rows; z++)
            {
                var middle = Corner(x, z) + new Vector2(cell / 2);
                heights[x, z] = heightAt(middle.X, middle.Y);
            }
    }

    /// <summary>
    /// Also the bounds check for its second cell: outside the grid, or without ground at either
    /// cell, the answer is false. The allowed difference grows with distance, so a steady slope
    /// passes: 0.4 to the next cell, 0.8 two cells away.
    /// </summary>
    bool Level(int x, int z, int x2, int z2) =>
        x2 >= 0 && z2 >= 0 && x2 < columns && z2 < rows && heights[x2, z2] is { } b && heights[x, z] is { } a
        && MathF.Abs(a - b) <= stepHeight * MathF.Max(1, new Vector2(x2 - x, z2 - z).Length());

    /// A cell stays when an agent that stands on it touches neither a wall nor an edge.
    void KeepClear()
    {
        // Gaps are measured between edges, so a cell n steps away is n - 1 cells off, hence the
        // one more. With radius 0.5 and cells of 0.25, reach is 3: two steps away the gap is 0.25
        // and counts, three steps away it is 0.5 and doesn't.
        var reach = (int)MathF.Ceiling(agentRadius / cell) + 1;
        for (var x = 0; x < columns; x++)
            for (var z = 0; z < rows; z++)
            {
                free[x, z] = heights[x, z] is not null;
                // One cell that is not level settles it: `break` ends the inner loop, the cleared
                // flag the outer one.
                for (var dx = -reach; free[x, z] && dx <= reach; dx++)
                    for (var dz = -reach; dz <= reach; dz++)
                        if (Gap(dx, dz) < agentRadius - 0.001f && !Level(x, z, x + dx, z + dz)) { free[x, z] = false; break; }
            }

        // Between the nearest edges of two cells.
        float Gap(int dx, int dz) => new Vector2(Math.Max(0, Math.Abs(dx) - 1), Math.Max(0, Math.Abs(dz) - 1)).Length() * cell;
    }

    void KeepLargestIsland()
    {
        var seen = new bool[columns, rows];
        var largest = new List<(int x, int z)>();
        for (var x = 0; x < columns; x++)
            for (var z = 0; z < rows; z++)
                if (free[x, z] && !seen[x, z] && Island(x, z, seen) is var island && island.Count > largest.Count) largest = island;
        free = new bool[columns, rows];
        foreach (var (x, z) in largest) free[x, z] = true;
    }

    /// <summary>
    /// The list is result and queue in one: it grows while the loop walks along it, until no cell
    /// adds a neighbour.
    /// </summary>
    List<(int x, int z)> Island(int x, int z, bool[,] seen)
    {
        var island = new List<(int x, int z)> { (x, z) };
        seen[x, z] = true;
        for (var i = 0; i < island.Count; i++)
            foreach (var (dx, dz) in ((int, int)[])[(1, 0), (-1, 0), (0, 1), (0, -1)])
            {
                int nx = island[i].x + dx, nz = island[i].z + dz;
                // Level has to come first, since it keeps the indices below inside the grid.
                if (!Level(island[i].x, island[i].z, nx, nz) || !free[nx, nz] || seen[nx, nz]) continue;
                seen[nx, nz] = true;
                island.Add((nx, nz));
            }
        return island;
    }

    // ---- joining

    List<Vector3[]> Join()
    {
        var areas = new List<Vector3[]>();
        for (var z = 0; z < rows; z++)
            for (var x = 0; x < columns; x++)
            {
                if (!free[x, z]) continue;
                // Both are exclusive, so the rectangle starts as a single cell.
                int right = x + 1, up = z + 1;
                for (var grown = true; grown;)
                {
                    grown = false;
                    // Only the new strip needs to be free, but the whole grown rectangle must stay
                    // flat.
                    if (IsFree(right, z, right + 1, up) && IsFlat(x, z, right + 1, up)) { right++; grown = true; }
                    if (IsFree(x, up, right, up + 1) && IsFlat(x, z, right, up + 1)) { up++; grown = true; }
                }
                // Taken cells are no longer free, so rectangles can't overlap.
                for (var i = x; i < right; i++)
                    for (var j = z; j < up; j++) free[i, j] = false;
                areas.Add([Ground(x, z, x, z), Ground(x, up, x, up - 1), Ground(right, up, right - 1, up - 1), Ground(right, z, right - 1, z)]);
            }
        return areas;
    }

    bool IsFree(int x, int z, int right, int up)
    {
        if (right > columns || up > rows) return false;
        for (var i = x; i < right; i++)
            for (var j = z; j < up; j++)
                if (!free[i, j]) return false;
        return true;
    }

    /// The ground at a cell's corner, or the cell's own height where the surface ends.
    Vector3 Ground(int x, int z, int cellX, int cellZ)
    {
        var corner = Corner(x, z);
        var own = heights[cellX, cellZ] ?? 0;
        // Beside a wall 2 high, the corner may answer 2 while the cell lies at 0; the cell's
        // height then wins.
        var height = heightAt(corner.X, corner.Y) ?? own;
        return new(corner.X, MathF.Abs(height - own) <= stepHeight ? height : own, corner.Y);
    }

    bool IsFlat(int x, int z, int right, int up)
    {
        float Height(int i, int j) => heights[i, j] ?? 0;
        float a = Height(x, z), b = Height(right - 1, z), c = Height(x, up - 1), d = Height(right - 1, up - 1);
        for (var i = x; i < right; i++)
            for (var j = z; j < up; j++)
            {
                // A side of one cell has no span to divide by, so its share is 0.
                float u = right - x > 1 ? (float)(i - x) / (right - 1 - x) : 0, v = up - z > 1 ? (float)(j - z) / (up - 1 - z) : 0;
                if (MathF.Abs(float.Lerp(float.Lerp(a, b, u), float.Lerp(c, d, u), v) - Height(i, j)) > flatness) return false;
            }
        // Four corners can fit every cell and still be twisted: with heights 0, 0, 0 and 0.1, two
        // by two cells match exactly, yet no plane holds them. The twist of 0.1 exceeds 0.05, so
        // they are refused.
        return MathF.Abs(a + d - b - c) <= flatness;
    }
}
