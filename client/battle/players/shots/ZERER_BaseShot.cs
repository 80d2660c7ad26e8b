namespace Client;

/// One projectile in flight. It knows who shot it and whom it is meant for only as units, tells both when it strikes, and
/// sends nothing itself.
///
/// A speed of 1 is one unit in a sixtieth of a second. A step is such a moment or a part of it.
public sealed class ZERER_BaseShot
{
    public enum SHOT_STATUS { MOVE = 1, EXPLOSION, DESTROY }

    /// So near it has arrived, and so near it strikes what stands in its way.
    public const float DESTROY_DISTANCE = .6f;
    /// No other monster is struck in the player's stead as near to the one that he attacks.
    const float OwnTargetsGround = 5;
    /// It is remembered for this many steps after it has struck.
    public const float m_iTotalExplosion = 40;
    const float LongestFlight = 3, LongestTrace = 1.5f, StepTime = 1 / Flight.FramesASecond;

    public uint m_iShotId;
    public int m_iSkillType;
    public Action<ZERER_BaseShot>? m_callback;
    public float m_fSpeed = 1;
    /// It had a projectile and somewhere to fly when it was shot.
    public bool initFlag;

    public SHOT_STATUS m_status;
    public float m_iCurExplosion, m_lastDistance, mTraceTime;
    public bool m_bLockShot, mOnCollision, isTraceStarted;
    public GameObject? m_NetPrefab, m_pShotBodyInfo;
    public Bullet? mBullet;
    public Transform? m_end;

    /// A monster strikes where it has said it would.
    Vector3? announced;
    Quaternion deltaRotation;
    public Vector3 deltaPos;

    public Actor? owner { get; private set; }
    public Actor? target { get; private set; }
    public Bullet? bullet => mBullet.Live;
    public SHOT_STATUS status => m_status;

    // ---- the beginning

    /// It comes from a pool as it was left, and this is all that clears it.
    public void Init(ShotGeneralInfo record)
    {
        (owner, target) = (record.owner, record.target);
        m_iShotId = (uint)(GDUtil.myPlayerNode?.GetShotMainID() ?? 0);
        m_bLockShot = record.m_iLockShot == 1;
        (m_iSkillType, m_callback, m_NetPrefab) = (record.m_iSkillType, record.m_callback, record.m_net);
        (m_status, m_iCurExplosion, m_lastDistance, mTraceTime) = (SHOT_STATUS.MOVE, 0, -1, 0);
        (mOnCollision, isTraceStarted, initFlag, m_fSpeed, m_end) = (false, false, false, 1, null);

        LoadBody(record);
        if (bullet is null && owner!.IsPlayer())
        {
            Log.Error($"shot without a Bullet: {record.m_shot.Live?.Name ?? "no template"}");       // nobody pays for it, and nobody sees it
            m_status = SHOT_STATUS.DESTROY;
            return;
        }
        SetEndPoint();
        if (bullet is not null) PlayShotAudio(bullet);
        if (IsTargetNull()) return;
        owner!.OnBulletInit(this);
        if (bullet is null || m_pShotBodyInfo == null) return;
        if (Waits) StayWithOwner();
        initFlag = true;
        PlayEffect(OwnOr(bullet.startEffect, bullet.otherStartEffect), Body.Position, Body.Rotation, null);
    }

    Transform Body => m_pShotBodyInfo!.transform;

    public void LoadBody(ShotGeneralInfo record)
    {
        m_pShotBodyInfo = ResLoader.LoadInstance(record.m_shot, null, true, null);
        mBullet = null;
        if (m_pShotBodyInfo == null)
        {
            m_status = SHOT_STATUS.DESTROY;
            return;
        }
        m_pShotBodyInfo.transform.Position = record.m_start;
        m_pShotBodyInfo.SetActive(true);
        mBullet = m_pShotBodyInfo.GetComponent<Bullet>();
        bullet?.Init(owner!, this);
        bullet?.TriggerEvent(EBulletEventType.BulletCreate);
    }

    public void SetEndPoint()
    {
        if (target is null)
        {
            Log.Error("SetEndPoint failed, target is null");
            return;
        }
        if (bullet is { endPos: Bullet.EEndPos.TargetRand }) m_end = target.GetRandAttackPoint().Live?.transform;
        else if (bullet is not null || owner!.IsMonster()) m_end = owner!.GetBulletNetType() == (int)Bullet.EEffectPos.Land ? target.m_pBodyInfo.Live?.transform : target.GetSlotCenter();
        m_end = m_end.Live ?? target.m_pBodyInfo.Live?.transform;
        announced = (owner as ZERER_BaseMonster)?.AnnouncedPlace;

        if (bullet is null || m_pShotBodyInfo == null) return;
        if (bullet.bulletType != Bullet.EBulletType.TraceTarget) LookAtEnd();
        else if (owner!.GetBodyTransform() is { } hunter) Body.Rotation = hunter.Rotation;
    }

    void LookAtEnd()
    {
        if (m_end != null) Body.LookAt(EndPoint);
    }

    Vector3 EndPoint => announced ?? m_end!.Position;

    public bool IsTargetNull() => target is null || m_end == null;

    /// What the player's own hunter does is brighter and louder than the same of all others.
    T OwnOr<T>(T own, T others) => owner!.IsSelf() ? own : others;

    public void PlayShotAudio(Bullet bullet)
    {
        string sound = OwnOr(bullet.showAudio, bullet.otherShowAudio is "" ? bullet.showAudio : bullet.otherShowAudio);
        if (sound != "") SoundManager.Get()?.PlayAudioItem(sound, Body.Position, false);
    }

    // ---- each step

    internal void Fly(float steps)
    {
        for (; steps > 0; steps--) FastUpdate(Math.Min(steps, 1));
    }

    /// `share` of a sixtieth of a second.
    public void FastUpdate(float share)
    {
        if (m_status == SHOT_STATUS.MOVE) ProcessMove(share);
        else if (m_status == SHOT_STATUS.EXPLOSION && (m_iCurExplosion += share) >= m_iTotalExplosion) m_status = SHOT_STATUS.DESTROY;
    }

    public void ProcessMove(float share)
    {
        mTraceTime += share * StepTime;
        if (m_pShotBodyInfo == null && !owner!.IsPlayer()) Abandon();    // something else has destroyed it
        else if (m_pShotBodyInfo == null) OnCollision();
        else if (Waits && !isTraceStarted) Wait(bullet!, share);
        else if (IsTargetNull()) OnCollision();                         // whom it was meant for is told all the same, and the server decides
        else if (mTraceTime > LongestTime) OnCollision();
        else
        {
            var before = Body.Position;
            if (bullet is { bulletType: not Bullet.EBulletType.Move } tracing && owner!.IsPlayer()) Trace(tracing, share);
            else
            {
                LookAtEnd();
                Body.Position += Body.Forward * (m_fSpeed * share);
            }
            float distance = Vector3.Distance(Body.Position, EndPoint);
            if (distance < DESTROY_DISTANCE || m_lastDistance >= 0 && distance > m_lastDistance && !Waits) OnCollision();
            else
            {
                m_lastDistance = distance;
                StrikeWhatIsInTheWay(before, Body.Position);
            }
        }
    }

    /// Other units' missiles fly as long as it takes.
    float LongestTime => !owner!.IsPlayer() ? float.MaxValue : bullet!.bulletType == Bullet.EBulletType.Move ? LongestFlight : LongestTrace;

    /// With the one whom it was meant for.
    public void OnCollision() => OnCollision(target);

    /// Steers towards the end, the more the stronger the projectile's power.
    void Trace(Bullet bullet, float share)
    {
        var way = Rotations.Normal(m_end!.Position - Body.Position);
        var ahead = Rotations.Normal(Body.Forward * bullet.speed + way * (bullet.power * share));
        if (ahead == Vector3.Zero) return;
        Body.Forward = ahead;
        Body.Position += ahead * (bullet.speed * share);
    }

    /// Of all hunters' arrows only the player's own strike others than they were meant for: not those that know their way, and not so
    /// near to the one that he attacks.
    bool SparesOthers(Vector3 place) => m_bLockShot || !owner!.IsSelf()
        || owner.GetAttackTarget() is { } aim && !aim.IsBodyNull() && Vector3.Distance(place with { Y = 0 }, aim.GetBodyPos()) < OwnTargetsGround;

    /// A player's own arrow does not fly through one monster to hit another.
    void StrikeWhatIsInTheWay(Vector3 from, Vector3 to)
    {
        if (SparesOthers(to) || GameMonsterManager.Get() is not { } monsters) return;
        Vector2 start = new(from.X, from.Z), way = new Vector2(to.X, to.Z) - start;
        float length = Math.Max(way.LengthSquared(), 1e-9f);
        foreach (ref readonly var spot in monsters.Spots)
        {
            var there = new Vector2(spot.X, spot.Z) - start;
            float along = Math.Clamp(Vector2.Dot(there, way) / length, 0, 1);
            if ((there - way * along).LengthSquared() > DESTROY_DISTANCE * DESTROY_DISTANCE || !spot.Visible || !spot.Attackable) continue;
            if (!spot.Monster.IsCanBeAttack()) continue;
            OnCollision(spot.Monster);
            return;
        }
    }

    // ---- those that stay with their owner until somebody comes near

    bool Waits => bullet is { bulletType: Bullet.EBulletType.StayTraceTarget } && owner!.IsPlayer();

    void StayWithOwner()
    {
        (target, m_end, bullet!.stayedTimer) = (null, null, 0);
        if (owner!.GetBodyTransform() is not { } body) return;
        deltaPos = Body.Position - body.Position;
        deltaRotation = Quaternion.Inverse(body.Rotation) * Body.Rotation;
    }

    void Wait(Bullet bullet, float share)
    {
        if (owner!.GetBodyTransform() is { } body) Body.SetPose(body.Position + deltaPos, body.Rotation * deltaRotation);
        bullet.stayedTimer += share * StepTime;
        if (bullet.stayedTimer < bullet.stayTime) return;
        if (bullet.stayedTimer > bullet.stayTime + LongestTrace)
        {
            OnCollision();                                              // nobody came
            return;
        }
        foreach (var monster in GameMonsterManager.Get()?.SearchMonsterAimInSector(bullet.range, bullet.rangeAngle, owner.m_pBodyInfo) ?? [])
        {
            if (!bullet.IsTargetInRangeAngle(monster) || !monster.IsCanBeAttack()) continue;
            (target, isTraceStarted, mTraceTime) = (monster, true, 0);
            SetEndPoint();
            return;
        }
    }

    // ---- the end

    /// What monsters and companions shoot strikes the first that it touches. An arrow strikes whom its hunter shot at or attacks by now,
    /// since the first may have fallen; of the others only those that it strikes on its way, too, and nobody who lies there already.
    public void OnCollideTarget(Actor unit)
    {
        bool isMeant = !owner!.IsPlayer() || unit == target || unit == owner.GetAttackTarget();
        if (isMeant || unit is ZERER_BaseMonster monster && monster.IsCanBeAttack() && !SparesOthers(unit.GetBodyPos())) OnCollision(unit);
    }

    /// Ends the flight where it is.
    public void ForceExplosion() => OnCollision(null);

    /// Strikes once. The answer to what the owner reports may come within this call, and end all his shots.
    public void OnCollision(Actor? struck)
    {
        if (mOnCollision) return;
        mOnCollision = true;
        m_status = SHOT_STATUS.EXPLOSION;
        m_iCurExplosion = 0;
        if (m_pShotBodyInfo != null) m_pShotBodyInfo.SetActive(false);
        if (bullet is { collisionAudio: not "" } loud) SoundManager.Get()?.PlayAudioItem(loud.collisionAudio);
        else owner!.PlayBulletCollisionAudio();
        if (struck is not null)
        {
            struck.Hurt(owner, this);
            if (m_pShotBodyInfo != null) PlayDestroyEffect(struck);
            if (owner!.IsSelf() && struck is ZERER_BaseMonster monster) MonsterTargetManager.Get()?.AddTarget(monster);
            bullet?.TriggerEvent(EBulletEventType.BulletHitTarget);
        }
        owner!.OnCollision(this, struck);
    }

    public void PlayDestroyEffect(Actor struck)
    {
        var effect = (bullet is null ? null : OwnOr(bullet.destroyEffect, bullet.otherDestroyEffect)).Live ?? m_NetPrefab;
        if (struck.IsBoss())
        {
            if (struck.GetMonsterAttackedSlot() is { } wound) PlayEffect(effect, wound.Position, Body.Rotation, null);
            return;
        }
        var place = bullet is null or { destroyEffectSlot: Bullet.EEffectPos.Config } ? (Bullet.EEffectPos)owner!.GetBulletNetType() : bullet.destroyEffectSlot;
        var end = announced ?? m_end.Live?.Position ?? Body.Position;
        if (place == Bullet.EEffectPos.Land) PlayEffect(effect, end, Quaternion.Identity, null);
        else if (place == Bullet.EEffectPos.TargetCenter) PlayEffect(effect, end, Quaternion.Identity, struck.GetSlotCenter());
        else if (place == Bullet.EEffectPos.TargetBody) PlayEffect(effect, struck.GetBodyPos(), Body.Rotation, null);
        else PlayEffect(effect, Body.Position, Body.Rotation, null);
    }

    void PlayEffect(GameObject? template, Vector3 position, Quaternion rotation, Transform? parent)
    {
        if (ResLoader.LoadInstance(template, parent, true, null) is not { } effect) return;
        effect.transform.SetPose(position, rotation);
        effect.transform.LocalScale = Body.LocalScale;
        if (effect.GetComponent<TimeDestroy>() == null) effect.AddComponent<TimeDestroy>(t => t.life = 1);
    }

    /// Ends without a word to anybody.
    internal void Abandon() => m_status = SHOT_STATUS.DESTROY;

    /// Gives back what it was seen as.
    public void Disable()
    {
        try
        {
            bullet?.TriggerEvent(EBulletEventType.BulletDestroy);
        }
        finally                                                     // or it would hang in the air
        {
            ResLoader.DestroyObject(m_pShotBodyInfo);
            (m_pShotBodyInfo, mBullet, m_end, m_NetPrefab) = (null, null, null, null);
            (owner, target, m_callback) = (null, null, null);
        }
    }
}
