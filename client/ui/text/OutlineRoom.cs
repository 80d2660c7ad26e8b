using System.Runtime.InteropServices;

namespace Client;

/// Makes room around glyphs for what a shader draws there.
static class OutlineRoom
{
    /// Moves the corners of every triangle outward by the width; what they show stays where it was. uv1 and uv2 get the
    /// triangle's own part of the texture, beyond which lie other glyphs.
    public static void _ProcessVertices(List<CanvasVertex> list, float width)
    {
        var all = CollectionsMarshal.AsSpan(list);
        for (var i = 0; i <= all.Length - 3; i += 3) Grow(ref all[i], ref all[i + 1], ref all[i + 2], width);
    }

    static void Grow(ref CanvasVertex a, ref CanvasVertex b, ref CanvasVertex c, float width)
    {
        Vector2 pA = Flat(a), pB = Flat(b), pC = Flat(c);
        var centre = (Min(pA, pB, pC) + Max(pA, pB, pC)) / 2;
        Vector2 triX = pB - pA, triY = pC - pB, uvX = b.uv0 - a.uv0, uvY = c.uv0 - b.uv0;
        if (Levelness(triX) <= Levelness(triY)) (triX, triY, uvX, uvY) = (triY, triX, uvY, uvX);
        var perX = PerUnit(uvX, triX, triX.X);
        var perY = PerUnit(uvY, triY, triY.Y);
        Vector2 uvMin = Min(a.uv0, b.uv0, c.uv0), uvMax = Max(a.uv0, b.uv0, c.uv0);
        _SetNewPosAndUV(ref a, width, centre, perX, perY, uvMin, uvMax);
        _SetNewPosAndUV(ref b, width, centre, perX, perY, uvMin, uvMax);
        _SetNewPosAndUV(ref c, width, centre, perX, perY, uvMin, uvMax);
    }

    static void _SetNewPosAndUV(ref CanvasVertex v, float width, Vector2 centre, Vector2 perX, Vector2 perY, Vector2 uvMin, Vector2 uvMax)
    {
        var dx = v.position.X > centre.X ? width : -width;
        var dy = v.position.Y > centre.Y ? width : -width;
        v.position += new Vector3(dx, dy, 0);
        v.uv0 += perX * dx + perY * dy;
        (v.uv1, v.uv2) = (uvMin, uvMax);
    }

    static Vector2 Flat(in CanvasVertex v) => new(v.position.X, v.position.Y);
    static Vector2 Min(Vector2 a, Vector2 b, Vector2 c) => Vector2.Min(Vector2.Min(a, b), c);
    static Vector2 Max(Vector2 a, Vector2 b, Vector2 c) => Vector2.Max(Vector2.Max(a, b), c);
    static float Levelness(Vector2 side) => side == default ? 0 : Math.Abs(side.X) / side.Length();

    /// Blanks have triangles without a size.
    static Vector2 PerUnit(Vector2 uv, Vector2 side, float along) => side == default ? default : uv / side.Length() * (along > 0 ? 1 : -1);
}
