/*
 * Holds the state and the neutral behaviour that all units share. InitBody comes first: it loads
 * the body named by GetAssetKey, finds the reference node on it and adds the collider. InitMotion,
 * InitSkillPart and the timeline's setup build on that, and leave early or find nothing without
 * it. Kinds of units override the virtual members, whose defaults answer no, nothing or zero. As
 * body, node and mover can be gone while the unit lives on, they are checked at each use, and a
 * missing one gives a default.
 */
namespace Client;

/// Base of every unit of the battle: monsters, characters and pets. It outlives its body, and the body its model.
public partial class Actor
{
    /// <summary>
    /// m_iType names the hit effects, m_iModelType the models of players.
    /// </summary>
    public int m_iType, m_iModelType;
    public ZERER_MonsterReferenceNode? m_referenceNode;
    public bool hasGoldDrop;
    public GameObject? m_pBodyInfo;
    public BoxCollider? mBoxCollider;
    public ZERER_Motion? m_motion;
    /// <summary>
    /// InitMotion hands this to the mover, so a kind with another speed must set it before.
    /// </summary>
    public float mMoveSpeed = 5;
    /// <summary>
    /// The aim is only stored here; StartMove is what sets the mover going.
    /// </summary>
    public Vector3 m_pMoveAim, m_pMoveAimSysnch;
    public bool bSysnch;
    public ActorModel? mModel;
    public ActorModelInfo mModelInfo = new();
    public int roleModelLevel, roleModelVirtualType;
    public bool mIsVisible = true;
    public ZERER_MotionJumpToMonsterCenter? mJumpToMonsterCenter;
    public readonly List<ZERER_MonsterSkillReferenceNode> m_monsterSkillReferenceNodes = [];
    public Director? m_playableDirector;
    public TimeLineTriggers? m_timeLineTriggers;

    /// <summary>
    /// For reading with `?.`; code that assigns the node uses the field.
    /// </summary>
    public ZERER_MonsterReferenceNode? referenceNode => m_referenceNode.Live;
    public bool isVisible => mIsVisible;

    // ---- what a kind of unit answers for itself

    public virtual bool IsSelf() => false;
    public virtual bool IsSelfPet() => false;
    public virtual bool IsBoss() => false;
    public virtual bool IsSpecialSkill() => false;
    public virtual bool IsMonster() => false;
    public virtual bool IsPet() => false;
    public virtual bool IsPlayer() => false;
    public virtual bool IsTargetEnemy(Actor target) => false;
    public virtual Actor? GetAttackTarget() => null;
    public virtual void LogicUpdate() { }
    public virtual void SetReviveParam() { }
    public virtual string GetAssetKey() => "";
    public virtual void StartMove(Vector3 destination) => m_motion.Live?.StartMove(destination);
    public virtual void StopMove() => m_motion.Live?.StopMove();
    public virtual ZERER_BaseShot? CreateBullet(Actor? target, GameObject? main, GameObject? hit, Transform? slot, int skillType) => null;
    public virtual ZERER_BaseShot? CreateBullet(Actor? target) => null;
    public virtual int GetBulletShotType() => 0;
    public virtual void OnBulletInit(ZERER_BaseShot shot) { }
    public virtual int GetBulletNetType() => 0;
    public virtual void Hurt(Actor? attacker, ZERER_BaseShot shot) { }
    public virtual void PlayBulletCollisionAudio() { }
    public virtual void SetWeaponVisiable(bool visible) { }
    public virtual Transform? GetWeaponBulletSlot(int index) => null;
    public virtual void OnCollision(ZERER_BaseShot shot, Actor? target) { }
    public virtual void NormalAttack(GameObject? attack, GameObject? net) { }
    public virtual void NormalAttack(GameObject? attack, GameObject? net, Transform? slot, int skillType) { }
    public virtual void WeaponNormalAttack(bool knockBack, int index) { }
    public virtual void ShowBuff(int number, bool show) => ShowBuffEffect(number, show);
    /// <summary>
    /// The target is the user's, the bullet this unit's own. The default CreateBullet makes none,
    /// so a kind that shoots from afar overrides that.
    /// </summary>
    public virtual void SendAttackFar(ZERER_BaseMonster user) => CreateBullet(user.attackTarget);

    /// The skill's effects begin anew.
    public virtual void PlayAttackEffect(ZERER_BaseMonster user)
    {
        // The index comes from the user, but the part from this unit's own list. An index outside
        // it gives null, and no effect plays.
        if (GetCurSkillReferenceNode(user.m_iCurSkillIndex) is { } part) ComponentExtension.ReActive(part.gameObject);
        // The sound depends on whether this unit is on the screen, not the user.
        if (IsInScreen()) user.PlayAttackAudio();
    }

    public virtual void CloseAttackEff()
    {
        foreach (var part in m_monsterSkillReferenceNodes)
            if (part != null) part.gameObject.SetActive(false);
    }

    public virtual void HitEff(ZERER_BaseMonster monster, Vector3 attackPos, int duration, GameObject? parent)
    {
        // Needs the part, as it brings goEffNet. The name comes from this unit's type: 3001 plays
        // eff_monster_3001_hit.
        if (GetCurSkillReferenceNode(monster.m_iCurSkillIndex) is { } part)
            GameHitEffectManager.Get()?.PlayEffect($"eff_monster_{m_iType}_hit", attackPos, duration, 0, part.goEffNet, 0, parent);
    }

    // ---- body

    /// Hidden at first: who makes the unit shows it once it is set up. False without a template.
    public bool InitBody(GameObject parent)
    {
        // Nothing has been changed yet at this point, so a failed call leaves the unit as it was.
        if (GetBody() is not { } body) return false;
        m_pBodyInfo = body;
        body.SetActive(false);
        // Keeps the template's local place, turn and size, which now count from the parent.
        body.transform.SetParent(parent.transform, keepWorld: false);
        m_referenceNode = body.GetComponent<ZERER_MonsterReferenceNode>();
        // The way back from an object in the scene to its unit.
        if (m_referenceNode != null) m_referenceNode.mActor = this;
        // Reads m_pBodyInfo, so it must follow the assignment above.
        InitBoxCollider();
        // A frame later, so that the caller can finish setting up the unit first. If the body is
        // gone by then, TriggerModelEvent does nothing.
        TimerManager.Get()?.AddNextFrameEvent(() => TriggerModelEvent((int)EModelEventType.ActorCreate));
        return true;
    }

    /// <summary>
    /// Comes back switched on, or null if the template can't be loaded. It is not stored: InitBody
    /// does that.
    /// </summary>
    public GameObject? GetBody()
    {
        var body = ResLoader.LoadPrefabInstance(GetAssetKey(), null, false);
        if (body != null) body.SetActive(true);
        return body;
    }

    /// <summary>
    /// Two units high with its centre at 1, so it reaches from the body's origin up to 2. The same
    /// box decides whether the camera sees the unit.
    /// </summary>
    public void InitBoxCollider() => mBoxCollider = m_pBodyInfo.Live?.AddComponent<BoxCollider>(box => (box.size, box.center) = (new(1, 2, 1), new(0, 1, 0)));

    public bool IsBodyNull() => m_pBodyInfo == null;
    public bool GetBodyVisible() => m_pBodyInfo.Live?.ActiveSelf == true;
    public void SetBodyActive(bool active) => m_pBodyInfo.Live?.SetActive(active);
    public Transform? GetBodyTransform() => m_pBodyInfo.Live?.transform;
    /// <summary>
    /// The origin when there is no body, which a caller can't tell from a unit standing there.
    /// </summary>
    public Vector3 GetBodyPos() => m_pBodyInfo == null ? default : m_pBodyInfo.transform.Position;

    public void SetBodyPos(Vector3 position)
    {
        if (m_pBodyInfo != null) m_pBodyInfo.transform.Position = position;
    }

    public void ChangeScale(Vector3 scale)
    {
        // InitBody takes the node from the body itself, so this scales the body with all that
        // hangs below it.
        if (m_referenceNode != null) m_referenceNode.transform.LocalScale = scale;
    }

    public void TurnToTargetPos(Vector3 position)
    {
        // A point equal to the unit's own position gives no direction to look in, so the unit
        // keeps its turn.
        if (m_pBodyInfo != null && position != GetBodyPos()) m_pBodyInfo.transform.LookAt(position);
    }

    public void TurnToTargetPos(Transform? target)
    {
        if (target != null) TurnToTargetPos(target.Position);
    }

    public bool IsInScreen()
    {
        if (m_pBodyInfo == null || Camera.Main is not { } camera) return false;
        var place = camera.WorldToViewport(m_pBodyInfo.transform.Position);
        // The picture runs from 0 to 1 both ways, edges included, and Z must be positive, as
        // points behind the camera can also fall into that range. Only the body's origin counts: a
        // unit whose origin is just below the edge is off the screen even if its head shows.
        return place is { X: >= 0 and <= 1, Y: >= 0 and <= 1, Z: > 0 };
    }

    // ---- movement

    public void InitMotion(bool isSelf)
    {
        if (m_pBodyInfo == null) return;
        // A mover that the template brings is used; otherwise one is added. Calling this again
        // sets up the same mover anew.
        m_motion = m_pBodyInfo.GetComponent<ZERER_Motion>() ?? m_pBodyInfo.AddComponent<ZERER_Motion>();
        m_motion.Init(m_pBodyInfo, isSelf, mMoveSpeed, 0);
        // The aim starts where the unit stands, so there is nowhere to go yet.
        InitMoveAnimObject();
    }

    public void InitMoveAnimObject() => m_pMoveAim = GetBodyPos();
    public Vector3 GetMotionMoveTargetPos() => m_pMoveAim;
    public void SetMotionMoveTargetPos(Vector3 position) => m_pMoveAim = position;
    /// <summary>
    /// Height is dropped: the aim lies at 0.
    /// </summary>
    public void SetMotionMoveTargetPos(float x, float z) => m_pMoveAim = new(x, 0, z);

    /// The unit's own speed. What slows it down for a while goes to the mover only.
    public float GetMoveSpeed() => mMoveSpeed;
    public void SetMoveSpeed(float speed) => m_motion.Live?.SetSpeed(speed);
    /// <summary>
    /// A unit without a mover counts as arrived, so that nobody waits for it.
    /// </summary>
    public bool IsNeedToStop() => m_motion == null || m_motion.GetRemainingDistance() <= ZERER_Motion.Arrived;
    public bool IsPathPending() => m_motion.Live?.IsPathPending() == true;
    public void SetNavEnable() => m_motion.Live?.SetNavEnabled(true);

    /// <summary>
    /// Added to the body when first asked for, then kept. If the kept one is gone it is made again,
    /// and without a body the answer is null.
    /// </summary>
    public ZERER_MotionJumpToMonsterCenter? jumpToMonsterCenter =>
        mJumpToMonsterCenter != null ? mJumpToMonsterCenter : mJumpToMonsterCenter = m_pBodyInfo.Live?.Require<ZERER_MotionJumpToMonsterCenter>();

    public void OnDied()
    {
        // A dead unit must not go on finding its way.
        m_motion.Live?.SetNavEnabled(false);
        SetAnimatorOnDied();
    }

    /// <summary>
    /// Brings back the animator only. OnDied switched navigation off, and SetNavEnable is the call
    /// that switches it on.
    /// </summary>
    public void OnRevive() => SetAnimatorRevive();

    // ---- where gourds are thrown to: five points around the unit

    public int GetThrowGourdPoint() => m_pBodyInfo == null ? 1 : m_pBodyInfo.transform.LocalEulerAngles.Y switch
    {
        >= 36 and < 108 => 2,
        >= 108 and < 180 => 4,
        >= 180 and < 262 => 5,
        >= 262 and <= 334 => 3,
        _ => 1,
    };

    /// <summary>
    /// The points lie on a circle of radius 3, 72 degrees apart; point 2, for example, is 2.85 to
    /// the side and 0.93 ahead. They follow the world's axes and don't turn with the unit: a unit
    /// turned by 90 degrees gets point 2 from GetThrowGourdPoint. An unknown number gives the
    /// unit's own position.
    /// </summary>
    public Vector3 GetThrowGourdPointPos(int point) => GetBodyPos() + point switch
    {
        1 => new Vector3(0, 0, 3),
        2 => new(2.85f, 0, .93f),
        3 => new(-2.85f, 0, .93f),
        4 => new(1.76f, 0, -2.43f),
        5 => new(-1.76f, 0, -2.43f),
        _ => default,
    };

    // ---- events of the unit's life, skill parts, timeline

    public void TriggerModelEvent(int eventType)
    {
        // Time events are refused with an error, and so are numbers outside the range of the
        // unit's events, whose two ends are allowed. What passes goes to the listeners of that
        // type on the body and below it.
        if (eventType == (int)EModelEventType.Time) Log.Error("时间事件不能直接触发");
        else if (eventType is < (int)EModelEventType.ActorEventBegin or > (int)EModelEventType.ActorEventEnd) Log.Error("状态事件输入错误");
        else if (m_pBodyInfo != null)
            foreach (var listener in m_pBodyInfo.GetComponentsInChildren<ModelEventTimeLine>())
                if ((int)listener.eventType == eventType) listener.TriggerAllEvent(null);
    }

    /// Once for each unit. Parts without a node of their own don't count.
    public void InitSkillPart()
    {
        // The filled list is the sign that this was done. If no part had a node the list stays
        // empty, and the next call looks again.
        if (m_referenceNode == null || m_referenceNode.arrGoEffSkill is not { } parts || m_monsterSkillReferenceNodes.Count > 0) return;
        foreach (var part in parts)
        {
            if (part.Live?.GetComponent<ZERER_MonsterSkillReferenceNode>() is not { } node) continue;
            // Loaded below the part, so switching the part on or off takes the attack effect with
            // it.
            if (node.goEffAttack != null) ResLoader.LoadInstance(node.goEffAttack, part.transform, false, null);
            // Skill indexes count this list, not the node's array: of three parts whose second has
            // no node, the third gets index 1.
            m_monsterSkillReferenceNodes.Add(node);
            part.SetActive(false);
        }
    }

    /// <summary>
    /// As an unsigned number -1 becomes 4294967295, so one comparison rejects negative indexes as
    /// well as those past the end.
    /// </summary>
    public ZERER_MonsterSkillReferenceNode? GetCurSkillReferenceNode(int skillIndex) =>
        (uint)skillIndex < (uint)m_monsterSkillReferenceNodes.Count ? m_monsterSkillReferenceNodes[skillIndex].Live : null;

    public void InitPlayableDirectorAndTimeLIne()
    {
        m_playableDirector = referenceNode?.GetComponent<Director>();
        m_timeLineTriggers = referenceNode?.GetComponent<TimeLineTriggers>();
        // Clears what an earlier run has triggered, or IsTimeLineTrigger could still answer yes
        // for it.
        m_timeLineTriggers.Live?.ResetAll();
    }

    public void PlayableDirectorPlay() => m_playableDirector.Live?.Play();
    public bool IsTimeLineTrigger(int id) => m_timeLineTriggers.Live?.IsTrigger(id) == true;

    /// Nobody sees the unit or whom it fights: its animations need no effects.
    public bool IsPrefabLoadIgnored() => !mIsVisible && GetAttackTarget() is { isVisible: false };
}

/// For scripts that ask for it: a unit has no other controller than its animator's.
public sealed class IActorController
{
    public int mainID => 0;
}

/// For scripts: calls that are made together.
public sealed class ActionWraper
{
    /// <summary>
    /// Null until the first callback is added; Do then has nothing to call.
    /// </summary>
    public Action? value;

    public void AddCB(Action callback) => value += callback;
    /// <summary>
    /// Takes away one entry at a time: a callback added twice must be removed twice. It has to be
    /// the same method on the same object.
    /// </summary>
    public void RemoveCB(Action callback) => value -= callback;
    /// <summary>
    /// They run in the order they were added, and one that throws keeps those after it from
    /// running.
    /// </summary>
    public void Do() => value?.Invoke();
    /// <summary>
    /// The data is not passed on, as the callbacks take no argument.
    /// </summary>
    public void DoAction<T>(T data) => Do();
}
