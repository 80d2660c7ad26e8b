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
    (float west, Collider collider)[] row = [];
    int step, activations;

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
        SortFromWest();
        for (var i = 0; i < colliders.Count; i++)
        {
            var a = row[i].collider;
            var east = a.Extent.Max.X;
            for (var j = i + 1; j < colliders.Count && row[j].west <= east; j++)
            {
                var b = row[j].collider;
                if ((a.Hears || b.Hears) && (meets[a.Layer] >> b.Layer & 1) != 0 && a.Extent.Overlaps(b.Extent)
                    && !ReferenceEquals(a.Owner, b.Owner) && a.Shape.Overlaps(b.Shape)) Note(a, b);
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

    /// Colliders move little from step to step, so their order is nearly right already.
    void SortFromWest()
    {
        if (row.Length < colliders.Count) row = new (float, Collider)[colliders.Count * 2];
        for (var i = 0; i < colliders.Count; i++)
        {
            var collider = colliders[i];
            collider.Look();
            row[i] = (collider.Extent.Min.X, collider);
        }
        var used = row.AsSpan(0, colliders.Count);
        used.Sort(static (a, b) => a.west.CompareTo(b.west));
        row.AsSpan(colliders.Count).Clear();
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
