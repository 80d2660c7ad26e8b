namespace Client;

/// On the root of every projectile: how its makers want it to fly, to strike, to look and to sound.
public sealed class Bullet : Component
{
    public enum EEndPos { Config, TargetRand }
    public enum EEffectPos { Null = -1, CurrentPos, Land, TargetCenter, TargetBody, Config }
    public enum EBulletType { Move, TraceTarget, StayTraceTarget }

    const float Dimmed = .5f;

    /// Of a skill: its hit is reported as one.
    public bool isSpecial;
    /// Keys of sounds: for the player's own shots, and for those of all others.
    public string showAudio = "", otherShowAudio = "";
    public EEndPos endPos;
    public EEffectPos destroyEffectSlot = EEffectPos.Config;
    public EBulletType bulletType;
    public GameObject startEffect, otherStartEffect, destroyEffect, otherDestroyEffect;
    public string collisionAudio = "";
    /// For those that home in: how far in a sixtieth of a second, and how strongly they steer.
    public float speed, power;
    /// So many that it touches in one frame wait for the frame's end; whoever comes after them is told before them.
    public int maxCollideCount = 1;
    public float rangeAngle = 120, range = 1, stayTime = 1;
    [NotAuthored] public float stayedTimer;
    /// Only to be seen: it hurts nobody and costs nothing.
    public bool fakeBullet;

    public readonly List<Actor> mTargetList = [];
    [NotAuthored] public List<BulletCollider> mColliderList = [];
    [NotAuthored] public List<BulletTimeLine> mTimeLineList = [];
    [NotAuthored] public List<TrailRenderer> mTrailList = [];
    Color[] mTrailColors = [];
    [NotAuthored] public Actor? mOwner;
    [NotAuthored] public ZERER_BaseShot? mShot;

    public Actor? owner => mOwner;

    public override void OnCreate()
    {
        mTimeLineList = GetComponentsInChildren<BulletTimeLine>(true);
        foreach (var moment in mTimeLineList) moment.Init(this);
        mColliderList = GetComponentsInChildren<BulletCollider>();
        mTrailList = GetComponentsInChildren<TrailRenderer>();
        mTrailColors = [.. mTrailList.Select(t => t.startColor)];
    }

    public void Init(Actor owner, ZERER_BaseShot shot)
    {
        (mOwner, mShot) = (owner, shot);
        mTargetList.Clear();
        foreach (var collider in mColliderList) collider.Init(this);
        bool isOthers = owner.IsPlayer() && !owner.IsSelf();
        for (int i = 0; i < mTrailList.Count; i++) mTrailList[i].startColor = mTrailColors[i] with { a = mTrailColors[i].a * (isOthers ? Dimmed : 1) };
    }

    public bool HaveCollider() => mColliderList.Count > 0;

    public void TriggerEvent(EBulletEventType type)
    {
        foreach (var moment in mTimeLineList)
            if (moment.eventType == type)
                try { moment.TriggerEvent(); }
                catch (Exception e) { Log.Exception(e); }           // what is only to be seen keeps no hit from the server
    }

    public void AddTarget(Actor unit)
    {
        if (mTargetList.Count < maxCollideCount) mTargetList.Add(unit);
        else mShot?.OnCollideTarget(unit);
    }

    public override void OnLateFrame()
    {
        for (int i = 0; i < mTargetList.Count; i++) mShot?.OnCollideTarget(mTargetList[i]);
        mTargetList.Clear();
    }

    /// Whom it has touched in its last frame is no matter for its next flight.
    public override void OnDisable() => mTargetList.Clear();

    /// Near enough to its owner, and before him rather than behind.
    public bool IsTargetInRangeAngle(Actor unit)
    {
        if (mOwner?.GetBodyTransform() is not { } body) return false;
        var way = unit.GetBodyPos() - mOwner.GetBodyPos();
        if (way.Length() >= range) return false;
        Vector3 there = Rotations.Normal(way with { Y = 0 }), ahead = Rotations.Normal(body.Forward with { Y = 0 });
        return MathF.Acos(Math.Clamp(Vector3.Dot(there, ahead), -1, 1)) < rangeAngle / 2 * Rotations.Degree;
    }
}
