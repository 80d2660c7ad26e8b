namespace Client;

/// Throws a body away from somebody.
static class KnockBack
{
    /// `high` 0 slides it. It comes down at the height that it left.
    public static Sequence Throw(Transform body, Vector3 origin, float far, float high, float time, float rise, float fall)
    {
        var here = body.Position;
        var away = here - (origin with { Y = here.Y });
        var end = away.LengthSquared() < 1e-6f ? here : here + Vector3.Normalize(away) * far;
        var way = new Sequence();
        way.Append(Tween.MoveX(body, end.X, time)).Join(Tween.MoveZ(body, end.Z, time));
        if (high > 0)
        {
            way.Insert(0, Tween.MoveY(body, here.Y + high, rise).SetEase(Ease.OutCirc));
            way.Insert(rise, Tween.MoveY(body, here.Y, fall).SetEase(Ease.OutBack));
        }
        return way;
    }
}
