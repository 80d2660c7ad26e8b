namespace Client;

/// All coins on the field: they jump out of the monster, lie for a moment, then fly to their seat one after another.
///
/// As objects with trails a thousand of them would cost more than all else together. So they are one array, written into
/// two particle systems in every frame of the screen.
public sealed class GoldFlights
{
    const float Jump = .42f, JumpHeight = 2.2f, Lie = .35f, Next = .035f, Fly = .45f, FlyHeight = 2.6f;
    const float Size = .72f, AtSeat = .65f, Ground = .3f, Chest = .8f, GoldenAngle = 2.4f;

    struct Coin
    {
        public GoldPieces Pieces;
        public int Life, Index;
        public Vector3 From, Place, Now;
        /// Seconds since it jumped, and at which of them it leaves for the seat.
        public float Age, Leaves;
        public Transform? Seat;
        public readonly bool HasLeft => Leaves > 0 && Age > Leaves;
    }

    Coin[] coins = new Coin[256];
    Particle[] faces = [], streaks = [];
    ParticleSystem? faceSystem, streakSystem;
    bool shown;

    public int Count { get; private set; }

    /// Out of the monster, to a place of its own around it.
    internal void Throw(GoldPieces pieces, int life, int index, int of, Vector3 from)
    {
        if (Count == coins.Length) Array.Resize(ref coins, Count * 2);
        float turn = index * GoldenAngle, far = (of < 20 ? 1.4f : 2.1f) * MathF.Sqrt((index + .6f) / of);
        coins[Count++] = new Coin
        {
            Pieces = pieces, Life = life, Index = index, From = from + Vector3.UnitY * Chest, Now = from,
            Place = from + new Vector3(MathF.Cos(turn) * far, Ground, MathF.Sin(turn) * far),
        };
    }

    /// Those that fly already change their direction.
    internal void FlyTo(GoldPieces pieces, Transform seat)
    {
        for (int i = 0; i < Count; i++)
        {
            ref var coin = ref coins[i];
            if (coin.Pieces != pieces || !pieces.Owns(coin.Life)) continue;
            if (coin.Leaves == 0) coin.Leaves = Math.Max(coin.Age + coin.Index * Next, Jump + Lie);
            coin.Seat = seat;
        }
    }

    internal void Advance(float seconds)
    {
        for (int i = 0; i < Count; i++)
        {
            ref var coin = ref coins[i];
            coin.Age += seconds;
            bool isThere = coin.HasLeft && coin.Age >= coin.Leaves + Fly, isLost = !coin.Pieces.Owns(coin.Life);
            if (coin.HasLeft && !isLost) coin.Pieces.SetOut();
            if (!isThere && !isLost) continue;
            var (pieces, index) = (coin.Pieces, coin.Index);
            coins[i--] = coins[--Count];
            coins[Count] = default;
            if (!isLost) pieces.Arrived(index);
        }
    }

    // ---- the picture

    /// What draws them: "Faces" and "Streaks".
    public void Show(GameObject picture)
    {
        faceSystem = picture.transform.Find("Faces")?.GetComponent<ParticleSystem>();
        streakSystem = picture.transform.Find("Streaks")?.GetComponent<ParticleSystem>();
    }

    public void Draw(float seconds)
    {
        if (seconds <= 0 || Count == 0 && !shown || faceSystem == null || streakSystem == null) return;
        if (faces.Length < Count) (faces, streaks) = (new Particle[coins.Length], new Particle[coins.Length]);
        Color32 color = GDUtil.globalParams is ZERER_GameGlobalParam room && room.IsPowerRoom() ? new Color(.5f, .89f, 1) : Color.White;
        int flying = 0;
        for (int i = 0; i < Count; i++)
        {
            ref var coin = ref coins[i];
            var before = coin.Now;
            (coin.Now, float size) = Look(coin);
            faces[i] = new Particle { position = coin.Now, size = size, color = color, rotation = 25 * MathF.Sin(coin.Age * 9 + coin.Index), startLifetime = 9, remainingLifetime = 9 };
            if (!coin.HasLeft) continue;
            // It lies along the way, half before and half behind its place; the coin should be at its end.
            var speed = (coin.Now - before) / seconds;
            streaks[flying++] = faces[i] with { position = coin.Now - speed * (streakSystem.stretch / 2), velocity = speed, rotation = 0 };
        }
        faceSystem.SetParticles(faces.AsSpan(0, Count));
        streakSystem.SetParticles(streaks.AsSpan(0, flying));
        shown = Count > 0;
    }

    static (Vector3 Place, float Size) Look(in Coin coin)
    {
        if (coin.Age < Jump)
        {
            float s = coin.Age / Jump;
            return (Vector3.Lerp(coin.From, coin.Place, 1 - (1 - s) * (1 - s)) + Vector3.UnitY * (JumpHeight * 4 * s * (1 - s)), Size);
        }
        if (!coin.HasLeft || coin.Seat == null) return (coin.Place, Size);
        float flown = (coin.Age - coin.Leaves) / Fly, t = flown * flown * (1.7f - .7f * flown);         // sets out slowly
        return (Vector3.Lerp(coin.Place, coin.Seat.Position, t) + Vector3.UnitY * (FlyHeight * 4 * t * (1 - t)), Size * float.Lerp(1, AtSeat, t));
    }
}
