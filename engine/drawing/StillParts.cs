using System.Runtime.InteropServices;

namespace Engine;

/// All that makes a part of a canvas look as it does: its mesh, what may be seen of it, shader, keywords and values of its
/// material, and the pictures that it shows.
readonly record struct PartLook(ulong Mesh, Rect? Clip, int Shader, int Keywords, int Material, int Values, ulong Pictures);

/// What is known of a canvas whose parts may stand still.
sealed class StillParts(CanvasBatch batch) : IDisposable
{
    List<(PartLook? Look, long Since)> looks = [], former = [];
    readonly List<StillPicture> pictures = [];
    readonly List<ulong> prints = [];
    int printed = -1;
    RenderTexture? screen;

    /// From the mesh to the screen, where all axes run from -1 to 1.
    public Matrix4x4 Place { get; private set; }

    /// Nothing stands still while the canvas moves, or the screen changes.
    public void Begin(in Matrix4x4 place, RenderTexture on, long frame)
    {
        (looks, former) = (former, looks);
        looks.Clear();
        var moves = Place != place || !ReferenceEquals(screen, on);
        if (moves) former.Clear();
        (Place, screen) = (place, on);
        for (var i = pictures.Count - 1; i >= 0; i--)
            if (moves || pictures[i].LastUse < frame - 1)           // what comes back has to stand still anew
            {
                pictures[i].Dispose();
                pictures.RemoveAt(i);
            }
    }

    /// None for what may look different in each frame. The next part of the canvas, which may have had another place in it.
    public void See(PartLook? look, long frame)
    {
        var since = frame;
        if (look is not null)
            foreach (var (known, when) in former)
                if (known == look)
                {
                    since = when;
                    break;
                }
        looks.Add((look, since));
    }

    /// How many parts from this one on have not changed since that frame.
    public int From(int first, long since)
    {
        var end = first;
        while (end < looks.Count && looks[end].Since <= since) end++;
        return end - first;
    }

    /// What shows these parts, or is to show them.
    public StillPicture PictureOf(int first, int count)
    {
        foreach (var known in pictures)
            if (known.Shows(looks, first, count)) return known;
        pictures.Add(new(looks.GetRange(first, count)));
        return pictures[^1];
    }

    /// Another number for another mesh.
    public ulong Print(int part)
    {
        if (printed != batch.Meshes || prints.Count != batch.Parts.Count)
        {
            printed = batch.Meshes;
            prints.Clear();
            foreach (var p in batch.Parts) prints.Add(Print(batch.Vertices, batch.Indices.Slice(p.First, p.Count)));
        }
        return prints[part];
    }

    static ulong Print(ReadOnlySpan<CanvasVertex> vertices, ReadOnlySpan<int> indices)
    {
        var (print, last) = (14695981039346656037, -1);
        foreach (var i in indices)
        {
            if (i == last) continue;            // both triangles of a quad
            foreach (var bits in MemoryMarshal.Cast<CanvasVertex, uint>(vertices.Slice(last = i, 1))) print = (print ^ bits) * 1099511628211;
        }
        return print;
    }

    public void Dispose()
    {
        foreach (var still in pictures) still.Dispose();
        pictures.Clear();
        looks.Clear();
    }
}

/// Neighbouring parts of a canvas, as a picture no larger than they are, and the rectangles of the screen that it covers.
sealed class StillPicture(List<(PartLook? Look, long Since)> parts) : IDisposable
{
    const int Cell = 16;        // pixels

    readonly CanvasBatch cover = new();
    bool[] cells = [];
    int across, up;

    /// In frames.
    public long LastUse;
    public Gpu? DrawnOn;

    public RenderTexture? Picture { get; private set; }
    /// Of its lower left corner on the screen, in pixels.
    public int Left { get; private set; }
    public int Bottom { get; private set; }

    public int Corners => cover.Indices.Length;
    public int Cover(Gpu gpu) => cover.Array(gpu);

    public bool Shows(List<(PartLook? Look, long Since)> looks, int first, int count)
    {
        if (count != parts.Count) return false;
        for (var i = 0; i < count; i++)
            if (parts[i].Look != looks[first + i].Look) return false;
        return true;
    }

    /// Finds out what the parts cover on a screen of this size.
    public void Measure(CanvasBatch batch, int first, in Matrix4x4 place, Vector2 screen)
    {
        (across, up) = (((int)screen.X + Cell - 1) / Cell, ((int)screen.Y + Cell - 1) / Cell);
        if (cells.Length < across * up) cells = new bool[across * up];
        for (var i = first; i < first + parts.Count; i++) Mark(batch, batch.Parts[i], place, screen);

        int x0 = across, y0 = up, x1 = 1, y1 = 1;
        for (var i = 0; i < across * up; i++)
            if (cells[i]) (x0, y0, x1, y1) = (Math.Min(x0, i % across), Math.Min(y0, i / across), Math.Max(x1, i % across + 1), Math.Max(y1, i / across + 1));
        (Left, Bottom) = (x0 * Cell, y0 * Cell);
        int width = Math.Max(1, x1 - x0) * Cell, height = Math.Max(1, y1 - y0) * Cell;
        if (Picture == null || Picture.Width != width || Picture.Height != height)
        {
            if (Picture != null) EngineObject.DestroyNow(Picture);
            Picture = new(width, height, 0, TextureFormat.Laid) { Name = "still", filter = TextureFilter.Point };
        }
        Join(screen, new(width, height));
    }

    void Mark(CanvasBatch batch, in CanvasPart part, in Matrix4x4 place, Vector2 screen)
    {
        var indices = batch.Indices.Slice(part.First, part.Count);
        for (var i = 0; i < indices.Length; i += 3)
        {
            Vector2 a = OnScreen(batch.Vertices[indices[i]], place), b = OnScreen(batch.Vertices[indices[i + 1]], place), c = OnScreen(batch.Vertices[indices[i + 2]], place);
            var seen = Rect.Between(Vector2.Min(a, Vector2.Min(b, c)), Vector2.Max(a, Vector2.Max(b, c)));
            if (part.Clip is { } clip) seen = seen.Intersect(clip);
            if (seen.width <= 0 || seen.height <= 0 || seen.xMax <= 0 || seen.yMax <= 0) continue;
            int x1 = Math.Min(across - 1, (int)seen.xMax / Cell), y1 = Math.Min(up - 1, (int)seen.yMax / Cell);
            for (var y = Math.Max(0, (int)seen.y / Cell); y <= y1; y++)
                for (var x = Math.Max(0, (int)seen.x / Cell); x <= x1; x++) cells[y * across + x] = true;
        }

        Vector2 OnScreen(in CanvasVertex v, in Matrix4x4 place)
        {
            var p = Vector4.Transform(new Vector4(v.position, 1), place);
            return (new Vector2(p.X, p.Y) / p.W + Vector2.One) / 2 * screen;
        }
    }

    /// Few rectangles for all marked cells. None is marked any more.
    void Join(Vector2 screen, Vector2 size)
    {
        var mesh = new MeshBuilder();
        for (var i = 0; i < across * up; i++)
        {
            if (!cells[i]) continue;
            int x = i % across, y = i / across, width = 1, height = 1;
            while (x + width < across && cells[i + width]) width++;
            while (y + height < up && !cells.AsSpan(i + height * across, width).Contains(false)) height++;
            for (var row = 0; row < height; row++) cells.AsSpan(i + row * across, width).Clear();

            Vector2 min = new Vector2(x, y) * Cell, max = min + new Vector2(width, height) * Cell, corner = new(Left, Bottom);
            mesh.AddQuad(min / screen * 2 - Vector2.One, max / screen * 2 - Vector2.One, (min - corner) / size, (max - corner) / size, Color32.White);
        }
        cover.SetMesh(mesh.Vertices, mesh.Indices);
    }

    public void Dispose()
    {
        cover.Dispose();
        if (Picture != null) EngineObject.DestroyNow(Picture);
        Picture = null;
    }
}
