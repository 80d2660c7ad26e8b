using System.Runtime.InteropServices;

namespace Engine;

/// Who touches whom. After each step both sides of a pair that has met or parted are told.
public sealed class Contacts : IFramePart
{
    sealed class Pair
    {
        public Collider First = null!, Second = null!;
        public int Seen;
        public bool FirstKnows, SecondKnows;            // that they have met
    }

    readonly List<Collider> colliders = [];
    readonly Dictionary<(int, int), Pair> touching = [];
    readonly List<Pair> begun = [], ended = [];
    readonly Stack<Pair> spare = [];
    readonly int[] meets = new int[32];
    readonly List<Collider> listeners = [];
    readonly List<Ball> balls = [];
    int step, activations;

    /// Around a collider that some listener may meet. They lie side by side: each listener asks all of them.
    readonly record struct Ball(Vector3 Center, float Radius, int Layer, Collider Collider);

    public Contacts() => Array.Fill(meets, -1);

    public IReadOnlyList<Collider> Colliders => colliders;

    /// Which layers notice each other; at first all do.
    public void SetMeeting(int layer, int other, bool meet)
    {
        if (meet) (meets[layer], meets[other]) = (meets[layer] | 1 << other, meets[other] | 1 << layer);
        else (meets[layer], meets[other]) = (meets[layer] & ~(1 << other), meets[other] & ~(1 << layer));
    }

    internal void Add(Collider collider)
    {
        collider.Activation = ++activations;                        // switched off and on again, it meets everybody anew
        colliders.Add(collider);
    }

    internal void Remove(Collider collider) => colliders.Remove(collider);

    public void Advance()
    {
        step++;
        Look();
        foreach (var listener in listeners)
        {
            var (center, radius) = listener.Ball;
            var met = meets[listener.gameObject.Layer];
            foreach (ref readonly var ball in CollectionsMarshal.AsSpan(balls))
            {
                var near = radius + ball.Radius + Slack;
                if (Vector3.DistanceSquared(center, ball.Center) <= near * near && (met >> ball.Layer & 1) != 0
                    && !ReferenceEquals(listener.Owner, ball.Collider.Owner) && listener.Shape.Overlaps(ball.Collider.Shape)) Note(listener, ball.Collider);
            }
        }
        foreach (var (key, pair) in touching)
        {
            if (pair.Seen == step) continue;
            touching.Remove(key);
            ended.Add(pair);
        }
        Tell();
    }

    const float Slack = .01f;

    /// Nearly all colliders are only met: what hears of it, shots before all, is few.
    void Look()
    {
        listeners.Clear();
        balls.Clear();
        var met = 0;
        foreach (var collider in colliders)
        {
            if (!collider.gameObject.HearsContacts) continue;
            listeners.Add(collider);
            met |= meets[collider.gameObject.Layer];
        }
        if (met == 0) return;
        foreach (var collider in colliders)
        {
            var layer = collider.gameObject.Layer;
            if ((met >> layer & 1) == 0) continue;
            var (center, radius) = collider.Ball;
            balls.Add(new(center, radius, layer, collider));
        }
    }

    void Note(Collider a, Collider b)
    {
        if (a.Id > b.Id) (a, b) = (b, a);
        if (!touching.TryGetValue((a.Activation, b.Activation), out var pair))
        {
            touching[(a.Activation, b.Activation)] = pair = spare.Count > 0 ? spare.Pop() : new();
            (pair.First, pair.Second, pair.FirstKnows, pair.SecondKnows) = (a, b, false, false);
            begun.Add(pair);
        }
        pair.Seen = step;
    }

    /// Ends first, each in the order of age, so that a run is the same each time.
    void Tell()
    {
        ended.Sort(static (a, b) => (a.First.Id, a.Second.Id).CompareTo((b.First.Id, b.Second.Id)));
        begun.Sort(static (a, b) => (a.First.Id, a.Second.Id).CompareTo((b.First.Id, b.Second.Id)));
        foreach (var pair in ended)
        {
            if (pair.FirstKnows) Tell(pair.First, pair.Second, false);
            if (pair.SecondKnows) Tell(pair.Second, pair.First, false);
        }
        foreach (var pair in begun)
        {
            pair.FirstKnows = Tell(pair.First, pair.Second, true);
            pair.SecondKnows = Tell(pair.Second, pair.First, true);
        }
        foreach (var pair in ended)
        {
            (pair.First, pair.Second) = (null!, null!);
            spare.Push(pair);
        }
        ended.Clear();
        begun.Clear();
    }

    /// False where an earlier listener has ended either of them.
    static bool Tell(Collider own, Collider other, bool begins)
    {
        if (own == null || !own.gameObject.ActiveInHierarchy || begins && (other == null || !other.IsActiveAndEnabled || !own.IsActiveAndEnabled)) return false;
        var components = own.gameObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (!components[i].HearsContacts || !components[i].IsActiveAndEnabled) continue;
            try
            {
                if (begins) components[i].OnContactBegin(other); else components[i].OnContactEnd(other);
            }
            catch (Exception e) { Log.Exception(e); }
            if (own == null) break;
        }
        return true;
    }
}
