namespace Client;

/// Places on the ground that units walk on, and small turns and ways.
public static partial class Util
{
    const float FarAway = 1000;

    /// Where a way in this direction leads on from the edge of the ground; false where nothing stops it.
    public static bool FindNextPos(Vector3 from, Vector3 dir, out Vector3 target)
    {
        target = default;
        dir.Y = 0;
        if (!Navigation.Ray(from, from + dir * FarAway, out var hit)) return false;
        if (Navigation.ClosestEdge(from, out var edge))
        {
            target = edge.Point + Vector3.Transform(dir, Rotations.Euler(0, 15, 0));
            return true;
        }
        target = hit.Point;
        if (Vector3.Distance(from, hit.Point) >= .2f) return true;

        // Along the edge that it stands at
        var normal = Flat(hit.Normal);
        var along = Flat(dir - normal * (Vector3.Dot(dir, normal) / MathF.Max(normal.LengthSquared(), 1e-9f)));
        if (!Navigation.Ray(from, from + Normal(along) * FarAway, out hit)) return false;
        target = hit.Point;
        return true;
    }

    public static Vector3 FixPositionOnRoad(Vector3 pos) => Navigation.Sample(pos, 5, out var nearest) ? nearest : pos;
    public static Vector3 RaycastBorder(Vector3 from, Vector3 to) => Navigation.Ray(from, to, out var hit) ? hit.Point : to;

    public static bool IsObstacle(Vector3 pos)
    {
        for (int i = 0; i < 10; i++)
        {
            var up = new Vector3(0, .1f * i, 0);
            if (Navigation.Sample(pos + up, .1f, out _) || Navigation.Sample(pos - up, .1f, out _)) return false;
        }
        return true;
    }

    public static Vector3 RandPos(Vector3 center, float radius)
    {
        var random = World.Current.Random;
        Vector3 inside;
        do inside = new(random.Range(-1f, 1f), random.Range(-1f, 1f), random.Range(-1f, 1f));
        while (inside.LengthSquared() > 1);
        return (center + inside * radius) with { Y = 0 };
    }

    /// Somewhere behind the enemy, as seen from the player.
    public static Vector3 GetRandomBouncePos(Vector3 playerPos, Vector3 enemyPos, float angle, float min, float max)
    {
        var random = World.Current.Random;
        var way = Vector3.Transform(Vector3.Normalize(enemyPos - playerPos), Rotations.Euler(0, random.Range(-angle / 2, angle / 2), 0));
        return playerPos + way * random.Range(min, max);
    }

    public static Vector3 ParaCurve(Vector3 mFrom, Vector3 mMiddle, Vector3 mTo, float w)
    {
        w = Math.Clamp(w, 0, 1);
        return Vector3.Lerp(Vector3.Lerp(mFrom, mMiddle, w), Vector3.Lerp(mMiddle, mTo, w), w);
    }

    static Vector3 Flat(Vector3 v) => v with { Y = 0 };
    static Vector3 Normal(Vector3 v) => v == default ? v : Vector3.Normalize(v);

    public static void TurnTo(Transform center, Vector3 pos) => Turn(center, pos, 1);
    public static void TurnToNegative(Transform center, Vector3 pos) => Turn(center, pos, -1);

    static void Turn(Transform center, Vector3 pos, float sign)
    {
        if (Flat(pos - center.Position) is var way && way != default) center.Forward = Vector3.Normalize(way) * sign;
        else if (sign < 0) center.Forward = -center.Forward;
    }

    public static void SetXZ(Transform thisTransform, Vector3 other) => thisTransform.Position = other with { Y = thisTransform.Position.Y };
    public static float VecDis(Vector3 vec0, Vector3 vec2) => Flat(vec0 - vec2).Length();

    // ---- shakes that go from value to value

    public static int GetCurShakeDir(int shakeIndex, float[] shakeTargets) =>
        shakeIndex == 0 ? shakeTargets[0] > 0 ? 1 : -1 : shakeTargets[shakeIndex] < shakeTargets[shakeIndex - 1] ? -1 : 1;

    public static bool ReachTarget(int shakeDir, float curShakeValue, float[] shakeTargets, int shakeIndex) =>
        shakeDir == -1 ? curShakeValue <= shakeTargets[shakeIndex] : curShakeValue >= shakeTargets[shakeIndex];

    // ---- clips, particles, parts

    public static ClipState? GetAnimationState(ClipPlayer anim, string animName, string imKey) => anim[animName];
    public static void SetAnimToTheEnd(ClipPlayer ani, string name) => SetAnimToNormalizedTime(ani, name, 1);

    /// Shows one moment of a clip and leaves it there.
    public static void SetAnimToNormalizedTime(ClipPlayer ani, string name, float time)
    {
        if (ani[name] is not { } state) return;
        ani.Play(name);
        state.normalizedTime = time;
        ani.Sample();
        state.enabled = false;
    }

    public static void ResetParticle(GameObject obj)
    {
        foreach (var particles in obj.GetComponentsInChildren<ParticleSystem>()) particles.Clear();
    }

    public static Transform? FindChild(Transform node, string name)
    {
        if (node.Name == name) return node;
        foreach (var child in node.Children)
            if (FindChild(child, name) is { } found) return found;
        return null;
    }

    public static Component? TryGetComponent(GameObject obj, Type type) => obj.GetComponent(type);
    public static Gradient CreateTextGradient(Color color1, Color color2) => new(color1, color2);
}
