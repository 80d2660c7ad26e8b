/*
 * Mixes clips in rounds: each Add sums one clip's weighted values into channels, and Write sets
 * the results on the objects and opens the next round. Tracks are resolved through PlacesOf, Find
 * and Bind on first use and then reached by index. A channel's rest value is read at that first
 * binding, so what the object holds then is what partly weighted clips blend with. Member compiles
 * the access to component members once per type and name, for all poses.
 */
using System.Collections.Concurrent;
using System.Linq.Expressions;
using System.Reflection;

namespace Engine;

/// Puts clips on an object: finds what their tracks mean once, mixes several clips by weight, then writes.
sealed class Pose(Transform root)
{
    /// <summary>
    /// Position, Scale and Rotation need Bone, Other needs Write; Bind fills the matching one, on
    /// which Set relies.
    /// </summary>
    enum Way { Position, Scale, Rotation, Other }

    /// One property of one object. What no clip of a mix touches returns to how it was found. All of an object's lie side
    /// by side, and bones are set without a detour: a crowd is more than the processor's caches hold.
    struct Channel
    {
        public Transform? Bone;
        public Action<Vector4>? Write;
        public Vector4 Rest, Sum;
        public float Weight;
        public Way Way;
        /// <summary>
        /// The round that Sum and Weight belong to. A new channel has 0 while rounds start at 1, so
        /// its first Add clears it.
        /// </summary>
        public int Round;

        public void Add(Vector4 value, float weight)
        {
            // Without the flip, two nearly equal rotations of opposite sign would cancel out. On a
            // cleared Sum the product is 0 and the value stays as it is.
            if (Way == Way.Rotation && Vector4.Dot(Sum, value) < 0) value = -value;      // a quaternion and its negative are one rotation
            Sum += value * weight;
            Weight += weight;
        }

        public readonly void Set(Vector4 value)
        {
            switch (Way)
            {
                case Way.Position: Bone!.LocalPosition = value.AsVector3(); break;
                case Way.Scale: Bone!.LocalScale = value.AsVector3(); break;
                case Way.Rotation: Bone!.LocalRotation = Quaternion.Normalize(value.AsQuaternion()); break;
                default: Write!(value); break;
            }
        }
    }

    const int None = -1;

    /// <summary>
    /// Holds None for what wasn't found, too, so the search and its warning come once per path and
    /// property.
    /// </summary>
    readonly Dictionary<(string path, string property), int> known = [];
    readonly Dictionary<AnimationClip, int[]> bound = [];
    AnimationClip? latest;
    int[] latestBound = [];
    Channel[] channels = [];
    int count, round = 1;

    public void Add(AnimationClip clip, float time, float weight)
    {
        // A clip without weight doesn't mark its channels, so Write leaves them alone, and a
        // channel in the round has a weight above 0 to divide by.
        if (weight <= 0) return;
        // Must come before a reference into `channels` is taken: binding may replace the array,
        // and the sums would then go into the old one.
        var places = PlacesOf(clip);
        for (var i = 0; i < places.Length; i++)
        {
            if (places[i] == None) continue;
            ref var channel = ref channels[places[i]];
            if (channel.Round != round) (channel.Round, channel.Sum, channel.Weight) = (round, default, 0);
            var value = clip.tracks[i].At(time);
            // Rotation tracks hold Euler angles; they become quaternions before they are mixed.
            channel.Add(channel.Way == Way.Rotation ? Rotations.Euler(value.X, value.Y, value.Z).AsVector4() : value, weight);
        }
    }

    public void Write()
    {
        for (var i = 0; i < count; i++)
        {
            ref var channel = ref channels[i];
            if (channel.Round != round) continue;
            // The rest value fills up missing weight: a clip at 0.25 that wants 8 over a rest of 0
            // sums to 2, and the weight becomes 1. Weights above 1 are averaged by the division
            // below.
            if (channel.Weight < 0.999f) channel.Add(channel.Rest, 1 - channel.Weight);
            channel.Set(channel.Sum / channel.Weight);
        }
        // Outdates all sums at once, so that none need clearing.
        round++;
    }

    // ---- finding

    /// Where the channels of a clip's tracks are.
    int[] PlacesOf(AnimationClip clip)
    {
        if (ReferenceEquals(clip, latest)) return latestBound;
        // One index per track, in the order of `clip.tracks`, as Add reads them side by side.
        // Clips that name the same path and property get the same index, which is how they mix.
        if (!bound.TryGetValue(clip, out var places)) bound[clip] = places = [.. clip.tracks.Select(Find)];
        (latest, latestBound) = (clip, places);
        return places;
    }

    int Find(ClipTrack track)
    {
        if (known.TryGetValue((track.path, track.property), out var place)) return place;
        place = None;
        if (Bind(root, track) is { } channel)
        {
            if (count == channels.Length) Array.Resize(ref channels, Math.Max(8, count * 2));
            channels[place = count++] = channel;
        }
        else Log.Warn($"A clip moves \"{track.path}\" {track.property}, which {root.Name} doesn't have");
        return known[(track.path, track.property)] = place;
    }

    /// Whether a clip finds there what it moves.
    internal static bool Has(Transform root, ClipTrack track) => Bind(root, track) is not null;

    static Channel? Bind(Transform root, ClipTrack track)
    {
        var target = track.path == "" ? root : root.Find(track.path);
        return target != null ? Bind(target, track.property) : null;
    }

    static Channel? Bind(Transform t, string property)
    {
        switch (property)
        {
            case "active":
                var o = t.gameObject;
                // A switch is mixed as a number: a clip saying 0 at weight 0.4 over a rest of 1
                // gives 0.6, and the object stays on.
                return Other(new(o.ActiveSelf ? 1 : 0), v => o.SetActive(v.X > 0.5f));
            case "LocalPosition": return new() { Way = Way.Position, Bone = t, Rest = new(t.LocalPosition, 0) };
            case "LocalScale": return new() { Way = Way.Scale, Bone = t, Rest = new(t.LocalScale, 0) };
            case "LocalRotation": return new() { Way = Way.Rotation, Bone = t, Rest = t.LocalRotation.AsVector4() };
        }

        var words = property.Split('.');
        // A name without a dot is looked up on the Transform.
        if (words.Length < 2) words = [nameof(Transform), .. words];
        if (t.gameObject.GetComponent(words[0]) is not { } component) return null;
        if (component is IAnimated animated && words.Length > 2 && words[1] == "material")
            return Other(animated.GetAnimated(words[2]), v => animated.SetAnimated(words[2], v));
        if (Member.Of(component.GetType(), words[1]) is not { } member) return null;

        if (words.Length == 2) return Other(member.Get(component), v => member.Set(component, v));
        // The letter's place is the index into the vector: "y" and "g" both give 1.
        var part = "xyzw".IndexOf(words[2], StringComparison.Ordinal) is >= 0 and var i ? i : "rgba".IndexOf(words[2], StringComparison.Ordinal);
        return part < 0 ? null : Other(new(member.Get(component)[part]), v =>
        {
            // Read anew at each write, because x and y of one vector are separate channels; a kept
            // copy would undo what the other has just set.
            var whole = member.Get(component);
            whole[part] = v.X;
            member.Set(component, whole);
        });

        static Channel Other(Vector4 rest, Action<Vector4> write) => new() { Way = Way.Other, Rest = rest, Write = write };
    }

    /// A public field or property made of up to four numbers, read and written without boxing.
    sealed class Member
    {
        /// <summary>
        /// Keeps null for unsuitable members as well, so reflection isn't repeated for them.
        /// </summary>
        static readonly ConcurrentDictionary<(Type, string), Member?> members = [];

        public required Func<Component, Vector4> Get;
        public required Action<Component, Vector4> Set;

        public static Member? Of(Type type, string name) => members.GetOrAdd((type, name), static key => Make(key.Item1, key.Item2));

        static Member? Make(Type type, string name)
        {
            const BindingFlags flags = BindingFlags.Public | BindingFlags.Instance | BindingFlags.IgnoreCase;
            var info = (MemberInfo?)type.GetProperty(name, flags) ?? type.GetField(name, flags);
            // A property without a setter is refused here, since the assignment below couldn't be
            // built.
            if (info is null or PropertyInfo { CanWrite: false }) return null;
            ParameterExpression owner = Expression.Parameter(typeof(Component)), v = Expression.Parameter(typeof(Vector4));
            var member = Expression.MakeMemberAccess(Expression.Convert(owner, type), info);
            if (Convert(member, v) is not var (read, write)) return null;
            return new()
            {
                Get = Expression.Lambda<Func<Component, Vector4>>(read, owner).Compile(),
                Set = Expression.Lambda<Action<Component, Vector4>>(Expression.Assign(member, write), owner, v).Compile(),
            };
        }

        /// <summary>
        /// Gives the expression that packs the member into a Vector4 and the one that turns `v`
        /// back into the member's type; null for other types.
        /// </summary>
        static (Expression, Expression)? Convert(Expression m, Expression v)
        {
            Expression X(string field = "X") => Expression.Field(v, field);
            Expression New(Type type, params Expression[] numbers) =>
                Expression.New(type.GetConstructor([.. numbers.Select(n => n.Type)])!, numbers);
            var zero = Expression.Constant(0f);
            // The constructor with a single number fills all four parts; only X is read back.
            if (m.Type == typeof(float)) return (New(typeof(Vector4), m), X());
            // The way back cuts off the fraction: 2 and 3 mixed evenly give 2.5, which is written
            // as 2.
            if (m.Type == typeof(int)) return (New(typeof(Vector4), Expression.Convert(m, typeof(float))), Expression.Convert(X(), typeof(int)));
            if (m.Type == typeof(bool))
                return (New(typeof(Vector4), Expression.Condition(m, Expression.Constant(1f), zero)), Expression.GreaterThan(X(), Expression.Constant(0.5f)));
            if (m.Type == typeof(Vector2)) return (New(typeof(Vector4), m, zero, zero), New(typeof(Vector2), X(), X("Y")));
            if (m.Type == typeof(Vector3)) return (New(typeof(Vector4), m, zero), New(typeof(Vector3), X(), X("Y"), X("Z")));
            if (m.Type == typeof(Vector4)) return (m, v);
            if (m.Type == typeof(Color)) return (Expression.Convert(m, typeof(Vector4)), Expression.Convert(v, typeof(Color)));
            return null;
        }
    }
}

/// A component whose material's properties clips can change, as `MeshRenderer.material._Color`.
public interface IAnimated
{
    /// <summary>
    /// Called when a track is bound, for the rest value; SetAnimated then gets the mixed value at
    /// each Write whose round touched the property.
    /// </summary>
    Vector4 GetAnimated(string property);
    void SetAnimated(string property, Vector4 value);
}
