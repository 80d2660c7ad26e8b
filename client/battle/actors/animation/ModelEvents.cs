/*
 * Holds the concrete events that a model can carry: shots and blows, effects, changes of weapon
 * and speed, and the steps of a death show. Init runs when the model's events are collected and
 * prepares templates or looks up a moment that was not authored. OnTrigger runs when the event
 * fires and acts through the actor, the model or its controller. An event that needs a certain
 * kind of unit does nothing for another.
 */
namespace Client;

// What the makers of a unit's model can let happen at a moment of its animations.

// ---- attacks

/// The hunter's arrow leaves the string, one in each round that he was granted.
public sealed class ModelEventPlayerAttack : ModelEventTimeLine
{
    const int MostCounted = 10;

    public int useWeaponIndex;

    public override void OnTrigger(AnimatorState? state)
    {
        if (Hunter is not { } hunter || model?.controller?.HasPlayed(EActorSkill.Skill0) == true) return;
        // Counts the player's own shots in a power room, and no further once the count has passed
        // the limit.
        if (hunter.IsSelf() && GDUtil.globalParams is ZERER_GameGlobalParam room && room.IsPowerRoom() && ZERER_GlobalData.powerRoomAttackTimes <= MostCounted)
            ZERER_GlobalData.powerRoomAttackTimes++;
        // Two or more shots paid for at once make this a violent attack; a seat that nobody holds
        // gives 0 and so a normal one.
        hunter.WeaponNormalAttack(ViolentShots(hunter) >= 2, useWeaponIndex);
    }
}

public sealed class ModelEventPlayerSkill : ModelEventTimeLine
{
    public GameObject mainArrow, mainHit, kbArrow, kbHit;
    public Transform slot;

    public override void OnTrigger(AnimatorState? state)
    {
        if (Hunter is not { } hunter) return;
        // One reading picks arrow and hit together, so that they match: 3 shots at once take
        // kbArrow with kbHit, 1 or 0 take mainArrow with mainHit.
        bool violent = ViolentShots(hunter) > 1;
        hunter.NormalAttack(violent ? kbArrow : mainArrow, violent ? kbHit : mainHit, slot.Live ?? hunter.GetSlotSkillPos(), (int)hunter.m_iSkillType);
    }
}

public sealed class ModelEventAttack : ModelEventTimeLine
{
    public ModelEventLoadPrefab.EViolentMode violentMode;
    public GameObject attackPrefab, netPrefab;

    /// <summary>
    /// The limit of 2 seconds is put on the templates when events are collected, not on each shot
    /// as it is fired.
    /// </summary>
    public override void Init() => EndsAfter(2, attackPrefab, netPrefab);

    public override void OnTrigger(AnimatorState? state)
    {
        if (actor is { } unit && attackPrefab != null && ModelEventLoadPrefab.CheckViolentMode(violentMode, unit)) unit.NormalAttack(attackPrefab, netPrefab);
    }
}

public sealed class ModelEventMonsterAttackShoot : ModelEventTimeLine
{
    public GameObject attackPrefab, hitPrefab;
    public Transform slot;

    public override void Init()
    {
        EndsAfter(2, attackPrefab, hitPrefab);
        // A time authored above 0 stands. What is looked up goes into the same field, so a later
        // Init keeps it unless it was 0.
        if (time > 0 || actor is not ZERER_BaseMonster monster) return;
        // A special skill is looked up by monster type and by the state's own number, so Skill2
        // asks for 2; other attacks take the time from the monster's attack info. Without config
        // or attack info the time is 0, which fires as soon as the loop has begun.
        time = monster.IsSpecialSkill() ? ZERER_Config.Get()?.bossSkillInfo.GetAttackTriggerTime(monster.monsterInfo.baseMonsterType, (int)state) ?? 0 : monster.monsterAttackInfo?.attackTriggerTime ?? 0;
    }

    public override void OnTrigger(AnimatorState? state)
    {
        if (actor is { } unit) unit.CreateBullet(unit.GetAttackTarget(), attackPrefab, hitPrefab, slot.Live ?? unit.GetSlotSkillPos(), 0);
    }
}

public sealed class ModelEventPetAttackShoot : ModelEventTimeLine
{
    public GameObject attackPrefab, hitPrefab;
    public Transform slot;

    public override void Init()
    {
        EndsAfter(2, attackPrefab, hitPrefab);
        // An authored time wins here too; otherwise the pet's type decides, and without a config
        // the time is 0.
        if (time <= 0 && actor is ZERER_BasePet pet) time = ZERER_Config.Get()?.petSkillInfo.GetSkillAttackTriggerTime(pet.m_iType) ?? 0;
    }

    public override void OnTrigger(AnimatorState? state)
    {
        if (actor is ZERER_BasePet pet) pet.SendShot(attackPrefab, hitPrefab, slot.Live ?? pet.GetSlotSkillPos());
    }
}

// ---- effects

public sealed class ModelEventLoadPrefab : ModelEventTimeLine
{
    /// Whether an event counts for shots that cost more than one.
    public enum EViolentMode { All, OnlyNormal, OnlyViolent }

    public GameObject prefab;
    public Transform slot;
    public bool setParentSlot = true;
    public EViolentMode violentMode;
    public bool showTargetPos;
    public Vector3 offsetVector;
    /// Stays where it is when the unit goes on.
    public bool isWorld;
    /// The unit's shot or blow will strike there, and nowhere else. What hangs in the slot, a beam of light, reaches to it: it is one unit long.
    public bool announcesShot;

    public static bool CheckViolentMode(EViolentMode mode, Actor? unit)
    {
        if (unit is null || mode == EViolentMode.All) return unit is not null;
        // Shots are compared for hunters alone: 1 passes OnlyNormal, 3 pass OnlyViolent, and 0, a
        // seat without a player, passes neither. A monster's event therefore needs All.
        return unit is ZERER_BaseCharacter hunter && ViolentShots(hunter) is > 0 and var shots && shots > 1 == (mode == EViolentMode.OnlyViolent);
    }

    public override void Init() => EndsAfter(1, prefab);

    /// <summary>
    /// With setParentSlot the effect hangs in the slot, or on the model when there is none.
    /// Otherwise it is made under the body of the target or the unit and then moved to its place.
    /// The shot is announced last, from where the effect really stands.
    /// </summary>
    public override void OnTrigger(AnimatorState? state)
    {
        if (actor is not { } unit || unit.IsPrefabLoadIgnored() || prefab == null || !CheckViolentMode(violentMode, unit)) return;
        GameObject? effect;
        if (setParentSlot) effect = ShowBriefly(prefab, slot.Live ?? model!.transform, true);
        else
        {
            var target = showTargetPos ? unit.GetAttackTarget() : null;
            // Showing at the target needs a target that has a body; otherwise the slot gives the
            // place and has to be set.
            if (showTargetPos ? target is null || target.IsBodyNull() : slot == null) return;
            effect = ShowBriefly(prefab, (target ?? unit).GetBodyTransform(), true);
            if (effect != null) effect.transform.Position = target is null ? slot.Position : target.GetBodyPos() + offsetVector;
        }
        if (isWorld && effect != null) effect.transform.SetParent(null);
        if (!announcesShot || effect == null || unit is not ZERER_BaseMonster monster) return;
        // Read before the slot is turned and stretched, since an effect hanging in the slot would
        // move with it.
        var place = effect.transform.Position;
        monster.AnnouncedPlace = place;
        if (slot == null) return;
        slot.LookAt(place);
        // A place 6 units away gives a z scale of 6, so that a beam one unit long ends there.
        slot.LocalScale = new(1, 1, Vector3.Distance(slot.Position, place));
    }
}

/// For monsters that leave gold.
public sealed class ModelEventBombGoldLoadPrefab : ModelEventTimeLine
{
    public GameObject prefab;
    public Transform slot;

    public override void Init() => EndsAfter(1, prefab);

    public override void OnTrigger(AnimatorState? state)
    {
        if (actor is { hasGoldDrop: true } && prefab != null) ShowBriefly(prefab, slot.Live ?? model!.transform, false);
    }
}

/// Dust under each step.
public sealed class ModelEventRunStep : ModelEventTimeLine
{
    public GameObject prefab;
    public Transform slot;

    public override void Init() => EndsAfter(1, prefab);

    public override void OnTrigger(AnimatorState? state)
    {
        if (actor is not { } unit || prefab == null || slot == null || model!.controller?.IsRunning() != true) return;
        // The slot gives only the place of this step; the dust hangs on the body, not on the slot.
        if (ShowBriefly(prefab, unit.GetBodyTransform(), false) is { } dust) dust.transform.Position = slot.Position;
    }
}

public sealed class ModelEventEffectVisible : ModelEventTimeLine
{
    public enum EEffectType { Appear, Normal, Dead }

    public EEffectType effectType;
    public bool visible = true;

    public override void OnTrigger(AnimatorState? state)
    {
        if (effectType == EEffectType.Appear) actor?.SetAppearEffectVisible(visible, 0);
        else if (effectType == EEffectType.Normal) actor?.SetNormalEffectVisible(visible);
        else actor?.SetDeadEffectVisible(visible);
    }
}

/// Switches an object on anew, or off.
public sealed class ModelEventActivate : ModelEventTimeLine
{
    public GameObject obj;
    public bool open = true;

    public override void OnTrigger(AnimatorState? state)
    {
        if (obj == null) return;
        if (open) ComponentExtension.ReActive(obj);
        else obj.SetActive(false);
    }
}

public sealed class ModelEventSetSlotActive : ModelEventTimeLine
{
    public GameObject slot;
    public bool active;

    public override void OnTrigger(AnimatorState? state) => slot.Live?.SetActive(active);
}

// ---- the unit itself

public sealed class ModelEventHideWeapon : ModelEventTimeLine
{
    public override void OnTrigger(AnimatorState? state) => actor?.SetWeaponVisiable(false);
}

public sealed class ModelEventShowWeapon : ModelEventTimeLine
{
    public override void OnTrigger(AnimatorState? state) => actor?.SetWeaponVisiable(true);
}

/// Slow motion, or a moment of standing still; the frozen stay frozen.
public sealed class ModelEventChangeAnimatorSpeed : ModelEventTimeLine
{
    public float duration = 1, speed;

    public override void OnTrigger(AnimatorState? state)
    {
        if (model?.controller is not { } controller) return;
        controller.SetEventSpeed(speed);
        // The timer may run out after the model is gone, so the controller is checked again then.
        // With speed 0 and duration .5 the unit stands still for half a second.
        TimerManager.Get()?.AddEvent(() => { if (controller != null) controller.EndEventSpeed(); }, duration);
    }
}

public sealed class ModelEventDropItems : ModelEventTimeLine
{
    public override void OnTrigger(AnimatorState? state) => (actor as ZERER_BaseMonster)?.DropItems(true);
}

public sealed class ModelEventChangeBossGround : ModelEventTimeLine
{
    public override void OnTrigger(AnimatorState? state) => SceneNode.Get()?.ChangeBossGround(actor, true);
}

// ---- shows of a death

/// A figure for the interface only: the server knows nothing of this harm.
public sealed class ModelEventJumpPerformHarm : ModelEventTimeLine
{
    public bool isSkill;
    public int minHarm, maxHarm;

    public override void OnTrigger(AnimatorState? state)
    {
        // Sent only when the hunter may show what he does and his present target is a monster. The
        // receiver gets the skill mark, the monster and the harm in this order.
        if (Hunter?.GetAttackTarget() is ZERER_BaseMonster monster) BattleLink.Tell("showPerformJumpHarm", new List<object> { isSkill, monster, World.Current.Random.Range(minHarm, maxHarm) });
    }
}

public sealed class ModelEventPerformExplosion : ModelEventTimeLine
{
    public override void OnTrigger(AnimatorState? state) => model?.perform.Explosion();
}

public sealed class ModelEventPerformFinish : ModelEventTimeLine
{
    public override void OnTrigger(AnimatorState? state) => model?.perform.OnFinish();
}

/// Goes back to an earlier moment of the show, for one more explosion.
public sealed class ModelEventPerformJump : ModelEventTimeLine
{
    public float maxTime = .5f;
    public bool ignoreFirstTime = true;

    [NotAuthored] public int mTriggerCount;

    /// <summary>
    /// Enabling begins a new count, so a model that is used again lets its first trigger pass once
    /// more.
    /// </summary>
    public override void OnEnable() => mTriggerCount = 0;

    public override void OnTrigger(AnimatorState? state)
    {
        // Counted before the test: with ignoreFirstTime the first trigger lets the show run on and
        // the second jumps; without it the first jumps already.
        if (++mTriggerCount > 1 || !ignoreFirstTime) model?.perform.Jump(maxTime);
    }
}
