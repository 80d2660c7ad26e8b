/*
 * Turns the tree below one root canvas into vertices, indices and draw calls. Draw resets the
 * fields and sends Visit down the tree; each level gets its own copy of Branch, so what a node
 * changes in it holds for its subtree only. Add and AddFrame write vertices in the root's space
 * into the current sheet, and Put chains them as items to runs. Indices come last, in Finish, when
 * it is known which items share a run. Sheets stay with the root and serve its next drawing again.
 */
using System.Runtime.InteropServices;

namespace Engine;

/// Walks the tree of a root canvas and writes what is in sight into its sheets, in as few draw calls as the order allows.
sealed class CanvasWalk
{
    const int LookBack = 24;

    static readonly int[] quad = [0, 1, 2, 2, 3, 0];

    /// Triangles of a draw call, and where their vertices went.
    record struct Item(int[] Indices, int Count, int FirstVertex, int Next);

    /// What holds for a whole branch of the tree.
    record struct Branch
    {
        public Matrix4x4 ToRoot;
        public bool Upright;            // not turned nor squeezed: only then are there whole pixels to keep to
        public float Zoom;              // how much larger an upright branch is drawn
        public float Alpha;
        public Rect Sight;              // what can be seen at all
        public Rect? Clip;              // what masks leave of it
        public int Mask;                // how many masks by shape lie around it
    }

    readonly List<Item> items = [];
    readonly List<Graphic> changed = [];
    readonly Material mask = new("CanvasMask");
    Canvas root = null!;
    CanvasSheet sheet = null!;
    Rect page;
    float pixels;
    /// <summary>
    /// depth is the next drawIndex, sheets the number in use. Put joins no run numbered below
    /// barrier, which keeps things from slipping across the edge of a mask.
    /// </summary>
    int depth, sheets, barrier;
    bool onScreen, partsLively;

    // What waits for its place among the widgets of its canvas, and the order in which it gets there.
    readonly List<(int Depth, CanvasElement Widget, Branch Branch)> waiting = [];
    long[] order = new long[64];

    public void Draw(Canvas canvas)
    {
        root = canvas;
        root.graphics.Clear();
        items.Clear();
        waiting.Clear();
        changed.Clear();
        depth = sheets = 0;
        page = canvas.rectTransform.rect;
        onScreen = canvas.renderMode != CanvasMode.World;
        partsLively = onScreen && Device.DrawsInSoftware;
        pixels = onScreen ? canvas.scaleFactor : canvas.pixelsPerUnit;

        Open(canvas);
        Visit(canvas.rectTransform, new()
        {
            ToRoot = Matrix4x4.Identity, Upright = true, Zoom = 1, Alpha = 1,
            Sight = Everything,
        }, true);
        // In whole numbers: of 40 graphics at most 9 may have changed, of 3 none. The runs are
        // already laid, so the mark counts from the next drawing on.
        if (changed.Count < root.graphics.Count / 4)
            foreach (var graphic in changed) graphic.Lively = true;
        for (var i = 0; i < sheets; i++) Finish(root.sheets[i]);
        for (var i = sheets; i < root.sheets.Count; i++) root.sheets[i].batch.Dispose();
        root.sheets.RemoveRange(sheets, root.sheets.Count - sheets);
    }

    Rect Everything => onScreen ? page : new(-1e9f, -1e9f, 2e9f, 2e9f);

    /// <summary>
    /// Takes the root's next sheet or adds one. Only counts are reset; the arrays keep their size.
    /// The barrier is an index into the sheet's runs and starts anew with them.
    /// </summary>
    void Open(Canvas canvas, int queue = Shader.Transparent)
    {
        if (sheets == root.sheets.Count) root.sheets.Add(new(canvas));
        sheet = root.sheets[sheets++];
        sheet.Canvas = canvas;
        sheet.DrawCall.renderQueue = queue;
        sheet.vertexCount = sheet.indexCount = 0;
        sheet.runs.Clear();
        barrier = 0;
    }

    void Visit(Transform node, Branch branch, bool isRoot = false)
    {
        if (!isRoot)
        {
            if (!node.gameObject.ActiveSelf) return;
            Step(node, ref branch);
        }
        if (node is not RectTransform rect)
        {
            foreach (var child in node.Children) Visit(child, branch);
            return;
        }
        if (node.Parent is not RectTransform) _ = node.LocalToWorld;    // a plain transform tells only those who have asked where it is

        // Alphas multiply on the way down, .5 inside .5 giving .25, unless the group ignores its
        // parents.
        if (rect.Group != null) branch.Alpha = rect.Group.ignoreParentGroups ? rect.Group.alpha : branch.Alpha * rect.Group.alpha;
        var (outer, outerBarrier) = (sheet, barrier);
        // A canvas with its own sorting gets its own sheet and sheds the clip, masks and sight
        // around it, but not the alpha.
        var nested = !isRoot && rect.Canvas != null && rect.Canvas.overrideSorting;
        var firstWaiting = waiting.Count;
        if (nested)
        {
            Open(rect.Canvas!);
            (branch.Clip, branch.Mask, branch.Sight) = (null, 0, Everything);
        }

        var shape = rect.Shape != null && rect.Graphic != null ? rect.Graphic : null;
        if (rect.Graphic != null && (shape == null || rect.Shape!.showMaskGraphic))
        {
            if (sheet.Canvas.byDepth) waiting.Add((rect.Graphic is IWidget widget ? widget.depth : 0, rect.Graphic, branch));
            else Add(rect.Graphic, branch);
        }
        if (rect.Marks is not null && sheet.Canvas.byDepth)
            foreach (var mark in rect.Marks)
                if (mark.onDrawCallChanged is not null) waiting.Add((mark.depth, mark, branch));
        if (shape != null)
        {
            // Raise tests for the outer count and adds one, so Mask grows only afterwards: the
            // stencil goes from 0 to 1, children test for 1, Lower tests for 1 and goes back to 0.
            // If Add leaves the shape out, Mask still grows and nothing below passes.
            Add(shape, branch, StencilUse.Raise);
            barrier = sheet.runs.Count;
            branch.Mask++;
        }
        if (rect.Mask != null)
        {
            // For a turned rectangle this is the upright box around it. Sight only culls; the
            // cutting is done by Clip, or by the stencil in the world.
            var hole = Moved(rect.rect, branch.ToRoot);
            branch.Sight = branch.Sight.Intersect(hole);
            if (onScreen) branch.Clip = branch.Clip is { } clip ? clip.Intersect(hole) : hole;
            else
            {
                AddFrame(rect, branch, StencilUse.Raise);           // seen from anywhere, its edges are no rows of pixels
                barrier = sheet.runs.Count;
                branch.Mask++;
            }
        }
        foreach (var child in node.Children) Visit(child, branch);
        // The widgets waiting below have been gathered by now, and the masks of this node are
        // still raised, as their stencil test needs.
        if ((isRoot || nested) && sheet.Canvas.byDepth) AddByDepth(firstWaiting);

        // Masks are lowered in the reverse order of raising, frame before shape, each behind what
        // was drawn inside.
        if (rect.Mask != null && !onScreen)
        {
            barrier = sheet.runs.Count;
            AddFrame(rect, branch, StencilUse.Lower);
            barrier = sheet.runs.Count;
        }

        if (shape != null)
        {
            barrier = sheet.runs.Count;
            Add(shape, branch, StencilUse.Lower);
            barrier = sheet.runs.Count;
        }
        if (nested) (sheet, barrier) = (outer, outerBarrier);
    }

    /// Lower numbers first, equal ones in the tree's order.
    void AddByDepth(int first)
    {
        var count = waiting.Count - first;
        if (order.Length < count) order = new long[count * 2];
        // Depth fills the upper half of the key, the place in waiting the lower. No two keys are
        // equal, so an unstable sort still keeps the tree's order, and the cast to int gives the
        // place back, for negative depths too.
        for (var i = 0; i < count; i++) order[i] = ((long)waiting[first + i].Depth << 32) + first + i;
        order.AsSpan(0, count).Sort();
        var (queue, gap) = (sheet.DrawCall.renderQueue, false);
        for (var i = 0; i < count; i++)
        {
            var (_, widget, branch) = waiting[(int)order[i]];
            if (widget is Graphic graphic)
            {
                Reopen();
                Add(graphic, branch);
            }
            else gap |= ((UIWidget)widget).TakePlace(ref queue);
        }
        Reopen();
        waiting.RemoveRange(first, count);
        sheet.Canvas.Arranged?.Invoke();

        // What comes after a gap lies on a sheet of its own, so that an effect can stand between the two.
        void Reopen()
        {
            if (gap) Open(sheet.Canvas, ++queue);
            gap = false;
        }
    }

    /// From the parent's space into the child's.
    static void Step(Transform node, ref Branch branch)
    {
        var (position, scale) = (node.LocalPosition, node.LocalScale);
        // Evenly scaled nodes without turning need only a translation and a zoom. A parent with
        // zoom 2 at (10, 0) and a child at (5, 0) with scale 1.5 give (20, 0) and zoom 3; the
        // position is transformed first, as it is told in the parent's units.
        if (branch.Upright && node.LocalRotation.IsIdentity && scale.X == scale.Y && scale.X >= 0)     // flat things may have no depth at all
        {
            branch.ToRoot.Translation = Vector3.Transform(position, branch.ToRoot);
            if (scale.X == 1) return;
            branch.Zoom *= scale.X;
            branch.ToRoot.M11 = branch.ToRoot.M22 = branch.Zoom;
            return;
        }
        // Vectors are rows here, so the child's matrix stands left of its parent's. Once a branch
        // has lost Upright, what lies below takes this way too, and Zoom keeps its last value.
        var local = Matrix4x4.CreateScale(scale) * Matrix4x4.CreateFromQuaternion(node.LocalRotation);
        local.Translation = position;
        branch.ToRoot = local * branch.ToRoot;
        branch.Upright = false;
    }

    /// <summary>
    /// The upright box around a moved rectangle: each edge stretches min or max by its sign. Edges
    /// (0, 10) and (-4, 0) reach from 4 left of the moved corner to 10 above it, a box 4 wide and
    /// 10 high.
    /// </summary>
    static Rect Moved(Rect r, in Matrix4x4 m)
    {
        Vector3 a = Vector3.Transform(new Vector3(r.x, r.y, 0), m), across = Vector3.TransformNormal(new(r.width, 0, 0), m), up = Vector3.TransformNormal(new(0, r.height, 0), m);
        var min = a + Vector3.Min(across, Vector3.Zero) + Vector3.Min(up, Vector3.Zero);
        var max = a + Vector3.Max(across, Vector3.Zero) + Vector3.Max(up, Vector3.Zero);
        return new(min.X, min.Y, max.X - min.X, max.Y - min.Y);
    }

    void Add(Graphic graphic, in Branch branch, StencilUse stencil = StencilUse.None)
    {
        // Culled graphics are listed and numbered too. Lowering adds nothing, as the shape already
        // has its place.
        if (stencil != StencilUse.Lower)
        {
            if (root.graphics.Count == 0 || !ReferenceEquals(root.graphics[^1], graphic)) root.graphics.Add(graphic);
            graphic.drawIndex = depth++;
            graphic.DrawCall = sheet.DrawCall;
        }
        // The Bounds of a dirty graphic are those of its old mesh, so the expected ones are asked
        // instead. Out of sight it is not built and stays dirty until a drawing finds it visible.
        var expected = graphic.VerticesDirty ? graphic.ExpectedBounds : graphic.Bounds;
        graphic.culled = !Moved(expected, branch.ToRoot).Overlaps(branch.Sight) && !Moved(graphic.rectTransform.rect, branch.ToRoot).Overlaps(branch.Sight);
        if (graphic.culled || branch.Alpha <= 0 || branch.Zoom == 0) return;

        // Text is told how many pixels a unit covers. If it answers false the root is to be drawn
        // again; Canvases clears Dirty before it calls Draw, so the mark made here lasts.
        if (graphic is Text text && !text.Sharpen(pixels, branch.Upright ? pixels * branch.Zoom : pixels)) root.SetDirty();
        if (graphic.VerticesDirty) graphic.Rebuild();
        var masks = stencil is StencilUse.Raise or StencilUse.Lower;
        if (graphic.IndexCount == 0 || (!masks && graphic.IsClear)) return;

        if (partsLively && !masks && graphic.HasChanged(branch.ToRoot, graphic.Shade with { a = graphic.Shade.a * branch.Alpha })) changed.Add(graphic);

        var first = sheet.vertexCount;
        Copy(graphic, branch);
        Put(new(graphic.Indices, graphic.IndexCount, first, -1), masks ? mask : graphic.material, graphic.mainTexture, Moved(graphic.Bounds, branch.ToRoot), branch, stencil, graphic.Lively && !masks);
    }

    void AddFrame(RectTransform rect, in Branch branch, StencilUse stencil)
    {
        var first = sheet.vertexCount;
        Span<Vector3> corners = stackalloc Vector3[4];
        rect.GetLocalCorners(corners);
        var to = Room(4);
        for (var i = 0; i < 4; i++) to[i] = new() { position = Vector3.Transform(corners[i], branch.ToRoot), color = Color32.White };
        Put(new(quad, quad.Length, first, -1), mask, null, Moved(rect.rect, branch.ToRoot), branch, stencil);
    }

    /// <summary>
    /// Growing replaces the array, so a span must be filled before Room is called again. Old
    /// contents are not wiped; callers write every vertex.
    /// </summary>
    Span<CanvasVertex> Room(int count)
    {
        if (sheet.vertices.Length < sheet.vertexCount + count) Array.Resize(ref sheet.vertices, Math.Max(sheet.vertices.Length * 2, sheet.vertexCount + count));
        sheet.vertexCount += count;
        return sheet.vertices.AsSpan(sheet.vertexCount - count, count);
    }

    void Copy(Graphic graphic, in Branch branch)
    {
        var to = Room(graphic.VertexCount);
        graphic.Vertices.AsSpan(0, graphic.VertexCount).CopyTo(to);

        if (branch.Upright)
        {
            var move = branch.ToRoot.Translation;
            // The whole mesh shifts by what its rectangle's corner lacks: at 2 pixels a unit and
            // page corner 0, a corner at 3.3 is 6.6 pixels, goes to 7 and moves the mesh by .2.
            if (onScreen && graphic.Snap == Snap.Whole)
            {
                var corner = graphic.rectTransform.rect.Min * branch.Zoom + new Vector2(move.X, move.Y);
                move += new Vector3(Whole(corner) - corner, 0);
            }
            if (branch.Zoom == 1) foreach (ref var v in to) v.position += move;
            else foreach (ref var v in to) v.position = v.position * branch.Zoom + move;
            if (onScreen && graphic.Snap == Snap.Vertices)
                foreach (ref var v in to) v.position = new(Whole(new(v.position.X, v.position.Y)), v.position.Z);
        }
        else foreach (ref var v in to) v.position = Vector3.Transform(v.position, branch.ToRoot);

        var shade = graphic.Shade with { a = graphic.Shade.a * branch.Alpha };
        if (shade == Color.White) return;
        // A shade above 1 is split into a colour that bytes can hold and a gain in normal.Y: (2,
        // 1, .5) becomes (1, .5, .25) with normal.Y 1. A gain of 1 leaves 0 there.
        var gain = Math.Max(Math.Max(shade.r, shade.g), Math.Max(shade.b, 1));
        if (gain > 1) shade = new(shade.r / gain, shade.g / gain, shade.b / gain, shade.a);
        foreach (ref var v in to)
        {
            v.color = (Color)v.color * shade;
            v.normal.Y = gain - 1;              // bytes end at white; see tinted() in the shaders
        }
    }

    Vector2 Whole(Vector2 p)
    {
        var q = (p - page.Min) * pixels;
        return new Vector2(MathF.Floor(q.X + .5f), MathF.Floor(q.Y + .5f)) / pixels + page.Min;
    }

    /// Joins the latest draw call that fits and that nothing drawn since lies over.
    void Put(Item item, Material? material, Texture? texture, Rect bounds, in Branch branch, StencilUse stencil, bool lively = false)
    {
        if (stencil == StencilUse.None && branch.Mask > 0) stencil = StencilUse.Test;
        var runs = CollectionsMarshal.AsSpan(sheet.runs);
        items.Add(item);
        // Goes back from the latest run. Fitting is tested before overlapping, as an item may lie
        // over the run it joins, being drawn last in it, but must not slip below another that it
        // overlaps. With runs A and B, an item fitting only A joins it if it is clear of B.
        for (var i = runs.Length - 1; i >= Math.Max(barrier, runs.Length - LookBack); i--)
        {
            ref var b = ref runs[i];
            if (ReferenceEquals(b.Material, material) && ReferenceEquals(b.Texture, texture) && b.Clip == branch.Clip && b.Stencil == stencil && b.Mask == branch.Mask && b.Lively == lively)
            {
                CollectionsMarshal.AsSpan(items)[b.LastItem].Next = items.Count - 1;
                b.LastItem = items.Count - 1;
                var min = Vector2.Min(b.Bounds.Min, bounds.Min);
                b.Bounds = Rect.Between(min, Vector2.Max(b.Bounds.Max, bounds.Max));
                return;
            }
            if (b.Bounds.Overlaps(bounds)) break;
        }
        sheet.runs.Add(new()
        {
            Material = material, Texture = texture, Clip = branch.Clip, Stencil = stencil, Mask = branch.Mask, Lively = lively,
            Bounds = bounds, FirstItem = items.Count - 1, LastItem = items.Count - 1,
        });
    }

    /// <summary>
    /// Needs every item of the sheet in place. Chained items become one stretch of indices, and
    /// each index moves by where its vertices went: 2 with FirstVertex 40 becomes 42.
    /// </summary>
    void Finish(CanvasSheet done)
    {
        var parts = done.batch.Parts;
        parts.Clear();
        foreach (ref readonly var b in CollectionsMarshal.AsSpan(done.runs))
        {
            var first = done.indexCount;
            for (var i = b.FirstItem; i >= 0; i = items[i].Next)
            {
                var item = items[i];
                var from = item.Indices.AsSpan(0, item.Count);
                if (done.indices.Length < done.indexCount + from.Length) Array.Resize(ref done.indices, Math.Max(done.indices.Length * 2, done.indexCount + from.Length));
                var to = done.indices.AsSpan(done.indexCount);
                for (var k = 0; k < from.Length; k++) to[k] = from[k] + item.FirstVertex;
                done.indexCount += from.Length;
            }
            parts.Add(Part(b, first, done.indexCount - first));
        }
        done.batch.SetMesh(done.Vertices, done.Indices);
    }

    /// <summary>
    /// Clip is turned into pixels from the page's corner: x -300 on a page that starts at -400
    /// gives 200 at 2 pixels a unit.
    /// </summary>
    CanvasPart Part(in CanvasRun run, int first, int count)
    {
        var part = new CanvasPart { Material = run.Material, Texture = run.Texture, First = first, Count = count };
        if (run.Clip is { } clip) part.Clip = new((clip.x - page.x) * pixels, (clip.y - page.y) * pixels, clip.width * pixels, clip.height * pixels);
        if (run.Stencil == StencilUse.None) return part;
        (part.StencilTest, part.StencilValue) = (Comparison.Equal, (byte)run.Mask);
        part.StencilPass = run.Stencil switch { StencilUse.Raise => StencilAction.Increase, StencilUse.Lower => StencilAction.Decrease, _ => StencilAction.Keep };
        return part;
    }
}
