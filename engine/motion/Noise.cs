/*
 * Hashes the four corners of the cell around a point into directions, with no table or state, and
 * blends the slopes they give there.
 */
namespace Engine;

/// Smooth random texture: the same point always gives the same value, near points near ones.
public static class Noise
{
    /// Gradient noise from 0 to 1.
    public static float Perlin(float x, float y)
    {
        float cellX = MathF.Floor(x), cellY = MathF.Floor(y);
        int ix = (int)cellX, iy = (int)cellY;
        float dx = x - cellX, dy = y - cellY;
        float u = Fade(dx), v = Fade(dy);
        var low = float.Lerp(Slope(ix, iy, dx, dy), Slope(ix + 1, iy, dx - 1, dy), u);
        var high = float.Lerp(Slope(ix, iy + 1, dx, dy - 1), Slope(ix + 1, iy + 1, dx - 1, dy - 1), u);
        // At whole coordinates, such as (3, 5), dx, dy, u and v are all 0, so the blend is 0 and
        // the result exactly 0.5.
        return Math.Clamp(0.5f + float.Lerp(low, high, v) * 0.7071f, 0, 1);
    }

    static float Fade(float t) => t * t * t * (t * (t * 6 - 15) + 10);

    static float Slope(int x, int y, float dx, float dy)
    {
        var hash = (uint)x * 374761393u + (uint)y * 668265263u;
        hash = (hash ^ (hash >> 13)) * 1274126177u;
        var (sin, cos) = MathF.SinCos((hash >> 8) * (MathF.Tau / (1 << 24)));
        return cos * dx + sin * dy;
    }
}
