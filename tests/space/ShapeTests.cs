/*
 * Checks Shape against slow but simple ways of finding the same answer, on boxes, spheres and
 * capsules drawn from seeded random numbers. Overlaps is compared with a distance found by going
 * back and forth between nearest points, and Hit with a march along the ray in small steps. Both
 * random tests also count their useful cases, so that they can't pass by having compared next to
 * nothing.
 */
namespace Tests;

public class ShapeTests
{
    /// <summary>
    /// Centres stay within 1.75 of zero on each axis, close enough for many pairs to touch. Box
    /// sides come to 0.1 up to 3.1, so none is zero or negative.
    /// </summary>
    static Shape RandomShape(Random r)
    {
        Vector3 Vector(float reach) => new((r.NextSingle() - 0.5f) * reach, (r.NextSingle() - 0.5f) * reach, (r.NextSingle() - 0.5f) * reach);
        var turn = Quaternion.CreateFromYawPitchRoll(r.NextSingle() * 6, r.NextSingle() * 6, r.NextSingle() * 6);
        return r.Next(3) switch
        {
            0 => Shape.Box(Vector(3.5f), turn, Vector(3) + new Vector3(1.6f)),
            1 => Shape.Sphere(Vector(3.5f), 0.3f + r.NextSingle()),
            _ => Shape.Capsule(Vector(3.5f), turn, 0.2f + r.NextSingle() / 2, 1 + r.NextSingle() * 2),
        };
    }

    /// The plain way to know: bounce between the nearest points of both until they meet or stand still.
    static float Apart(in Shape a, in Shape b)
    {
        var p = a.Bounds.center;
        // Each round takes the point of b nearest to p and then the point of a nearest to that.
        // For convex shapes this closes in on the smallest gap, but slowly where they nearly
        // touch, hence the many rounds.
        for (var i = 0; i < 3000; i++) p = a.ClosestPoint(b.ClosestPoint(p));
        return Vector3.Distance(p, b.ClosestPoint(p));
    }

    [Fact]
    public void Overlap_agrees_with_the_distance_between_nearest_points()
    {
        var random = new Random(3);
        int touching = 0, free = 0;
        for (var i = 0; i < 600; i++)
        {
            Shape a = RandomShape(random), b = RandomShape(random);
            var apart = Apart(a, b);
            if (apart is > 1e-4f and < 0.02f) continue;         // too close to call
            // The comparison <= binds tighter than ==, so this asks whether both sides give the
            // same yes or no.
            Assert.True(a.Overlaps(b) == apart <= 1e-4f, $"{i}: {apart} apart");
            Assert.Equal(a.Overlaps(b), b.Overlaps(a));
            if (apart > 0.02f) free++; else touching++;
        }
        Assert.True(touching > 100 && free > 100, $"{touching} {free}");
    }

    [Fact]
    public void A_ray_hits_where_the_first_point_of_the_shape_lies()
    {
        var random = new Random(5);
        var hits = 0;
        for (var i = 0; i < 500; i++)
        {
            var shape = RandomShape(random);
            // Starting 12 away keeps the origin outside the shape, and 25 is far enough to pass
            // through it. The aim is up to 1 off the centre on each axis, so some rays miss.
            var origin = Vector3.Normalize(new(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f, random.NextSingle() - 0.5f)) * 12;
            var aim = shape.Bounds.center + new Vector3(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * 2;
            var ray = new Ray(origin, Vector3.Normalize(aim - origin));

            // Stays at -1 until a sample lies inside, which also ends the march.
            var first = -1f;
            for (var t = 0f; t < 25 && first < 0; t += 0.005f)
                if (shape.Contains(ray.At(t))) first = t;
            var hit = shape.Hit(ray, 0, 25, out var distance, out var normal);
            // A hit that no sample saw cuts less than one step out of the shape, so 0.05 further
            // on the ray must be outside again.
            if (first < 0) { if (hit) Assert.False(shape.Contains(ray.At(distance + 0.05f))); continue; }       // a graze between two samples
            Assert.True(hit);
            // The true entry lies at most one step of 0.005 before the first sample inside; the
            // rest is room for rounding. An entry at 8.003 is first seen at 8.005.
            Assert.InRange(distance, first - 0.006f, first + 0.001f);
            Assert.True(Vector3.Dot(normal, ray.Direction) < 0.01f);
            hits++;
        }
        Assert.True(hits > 100, $"{hits}");
    }

    [Fact]
    public void A_start_inside_is_no_hit_and_a_thick_ray_hits_earlier()
    {
        var box = Shape.Box(new(0, 0, 5), Quaternion.Identity, new(2, 2, 2));
        Assert.False(box.Hit(new(new(0, 0, 5), Vector3.UnitZ), 0, 100, out _, out _));
        // The near face is at z = 4, beyond a reach of 3. With a thickness of 0.5 the hit comes at
        // 5 - 1 - 0.5 = 3.5.
        Assert.False(box.Hit(new(default, Vector3.UnitZ), 0, 3, out _, out _));
        Assert.True(box.Hit(new(default, Vector3.UnitZ), 0.5f, 100, out var distance, out _));
        Assert.Equal(3.5f, distance, 3);
    }
}
