/*
 * Plays a killed monster's explosions from the timeline inside its effect prefab. HandleDrop fixes
 * the order of the blast areas, OnSpecialStatusInit loads the effect and hooks the wrappers to the
 * timeline's events, and StartPerform places and wakes it, at a frame count or after a camera
 * sequence. From then on the timeline drives: on the killer's client each Explosion event takes
 * the next area and moves the counters by which sounds, abnormal states and attraction find
 * theirs. Finish hides the effect and destroys the monster.
 */
using System.Collections;

namespace Client;

/// A bomb monster that runs its show itself: everybody sees its effect, and on its killer's client that explodes. The field
/// makes none; scripts may.
public class ZERER_CommonBombMonster : ZERER_BaseBombMonster
{
    /// <summary>
    /// Frames of the special status, counted by m_iTimeCount; Silence and Mask below are seconds.
    /// </summary>
    const int BeginsAt = 50, DeadEndsAt = 50, HidesAt = 100, Never = -1;
    const double Silence = 2, Mask = .2;

    public int m_iTimeCount, m_iUseStartExplosionFrame, m_iDestroyFrame, m_iCrtOrder, m_iExplosionNum;
    public float m_performCameraTime;
    public GameObject? m_bombEff, m_bombCameraEff;
    public TimeLineTriggers? m_eventHelper;
    public List<MonsterBombInfo> mBombMonsterList = [];
    /// <summary>
    /// One entry per step, each an index into mBombMonsterList: with [2, 0, 1], step 1 explodes
    /// with area 0.
    /// </summary>
    public int[] m_iExplosionOrder = [];
    public float m_fOriginPositionY;
    public int m_iAbnomalType;

    static ZERER_ConfigMonsterBombInfo Table => ZERER_Config.Need().monsterBombInfo;

    public override void Init(MonsterGeneralInfo record, GameObject parent)
    {
        base.Init(record, parent);
        (m_iCardID, m_iDestroyFrame, m_iAbnomalType) = (Table.GetCardIDTime(m_iType), Table.GetDestoryTime(m_iType), Table.GetAbnormalType(m_iType));
        m_performCameraTime = Table.GetPerformCameraTime(m_iType);
        // A delay of 10 lets the effect begin at frame 60.
        m_iUseStartExplosionFrame = BeginsAt + ZERER_GlobalData.m_iPerformDelayFrame;
        mBombMonsterList = Table.GetBombInfoList(m_iType) ?? [];
    }

    // ---- death

    public override void OnRealDead()
    {
        base.OnRealDead();
        // Both conditions read what HandleDrop has set, so it must have run before. The routine
        // belongs to the level, not to the monster.
        if (m_iAppearType == NoShow) ChangeStatus(MonsterStatusEnum.DEAD);
        else if (m_iAppearType == ShownFirst && m_bIsSelf) LevelStartor.Get()?.StartRoutine(ShowItFirst());
    }

    public override void HandleDrop()
    {
        base.HandleDrop();
        AddProp(m_iCardID, 1, 0, 6, true, 0);
        // Needs the count that PreformRealDead has taken from the notice. The second argument is
        // the last index of the list, -1 when it is empty.
        m_iExplosionOrder = KillShow.Order(m_iExplosionLeftCount, mBombMonsterList.Count - 1);
        m_fOriginPositionY = GetBodyPos().Y;
    }

    public override Vector3 GetExplosionPosV3() => new(m_explosionPos.X, m_fOriginPositionY, m_explosionPos.Y);

    // ---- the show

    public override void OnSpecialStatusInit()
    {
        // Back to the first step, or a second show would read the order from where the last one
        // stopped.
        m_iTimeCount = m_iCrtOrder = m_iExplosionNum = 0;
        m_motion.Live?.SetNavEnabled(false);
        SetAnimatorOnDied();
        if (m_bombEff == null) m_bombEff = ResLoader.LoadPrefabInstance($"eff_bomb_{m_iType}_prefab");
        if (m_bombEff != null) m_bombEff.SetActive(false);
        if (m_iAppearType == ShownFirst)
        {
            // The count is at least 1 when it is compared, so -1 is not reached: ShowItFirst
            // starts the effect instead.
            m_iUseStartExplosionFrame = Never;
            if (m_bombCameraEff == null) m_bombCameraEff = ResLoader.LoadPrefabInstance($"eff_bomb_{m_iType}_showcamera_prefab");
            if (m_bombCameraEff != null) m_bombCameraEff.SetActive(false);
        }
        // The effect has just been switched off, so the search must include inactive children.
        m_eventHelper = m_bombEff.Live?.GetComponentInChildren<TimeLineTriggers>(true);
        if (m_eventHelper == null) return;
        m_eventHelper.SetExecuteOrder(m_iExplosionOrder);
        m_eventHelper.ResetAll();
        m_eventHelper.AddEvent(TimeLineEventType.ClipStart, ClipStartWrapper);
        m_eventHelper.AddEvent(TimeLineEventType.Explosion, Explosion);
        m_eventHelper.AddEvent(TimeLineEventType.Abnormal, AddAbnormalWrapper);
        m_eventHelper.AddEvent(TimeLineEventType.Attracted, AddAttractedWrapper);
        m_eventHelper.AddEvent(TimeLineEventType.ClipEvent2, ClipEvent2Wrapper);
        m_eventHelper.AddEvent(TimeLineEventType.ClipEnd, ClipEndWrapper);
        m_eventHelper.AddEvent(TimeLineEventType.Finish, TimelineFinishWrapper);
    }

    public override void OnSpecialStatusUpdate()
    {
        m_iTimeCount++;
        if (m_iTimeCount is >= DeadEndsAt and < HidesAt) OnDeadEnd();
        else if (m_iTimeCount == HidesAt) SetBodyActive(false);
        if (m_iTimeCount == m_iUseStartExplosionFrame && m_iAppearType == 0) StartPerform();
    }

    public virtual void StartPerform()
    {
        if (Killer is not { } killer) return;
        killer.ShowShortBuff(EActorShortBuffType.Gold, true);
        // Set twice: Place needs the body's position to put the effect there, and only then does
        // its anchor stand where the explosions are measured from. The Y of this vector is the
        // world's Z.
        m_explosionPos = GetPosV2();
        Place(m_bombEff);
        SoundManager.Get()?.PlayAudioItem($"sound_perform_monster_{m_iType}");
        if (GetExplosionObj() is { } anchor) m_explosionPos = new(anchor.transform.Position.X, anchor.transform.Position.Z);
    }

    void Place(GameObject? effect)
    {
        if (effect == null) return;
        // Detached, so that hiding the body does not hide the effect; switched on last, so that it
        // starts in its place.
        effect.transform.SetParent(null);
        effect.transform.Position = GetExplosionPosV3();
        effect.SetActive(true);
    }

    public GameObject? GetExplosionObj() => m_bombEff.Live?.transform.Find("ExplosionPos")?.gameObject ?? m_bombEff.Live;

    /// <summary>
    /// With a camera time of 4.2, the camera starts after 2 seconds, OnCameraEnd comes at 6, the
    /// camera effect goes off at 6.2, and the explosions' effect starts at 6.4.
    /// </summary>
    IEnumerator ShowItFirst()
    {
        yield return new WaitSeconds(Silence);
        SetVisible(false);
        StartCameraPerform();
        OnCameraStart();
        yield return new WaitSeconds(m_performCameraTime - Mask);
        OnCameraEnd();
        yield return new WaitSeconds(Mask);
        EndCameraPerform();
        SetVisible(true);
        yield return new WaitSeconds(Mask);
        StartPerform();
    }

    public virtual void StartCameraPerform()
    {
        if (m_bombCameraEff == null) return;
        m_explosionPos = GetPosV2();
        Place(m_bombCameraEff);
        var camera = m_bombCameraEff.transform;
        // Without a place from the map, the camera steps back 5 units from the monster against its
        // own view.
        if (GameMapManager.Get()?.GetPerformPosition() is { } place) camera.SetPose(place.Position, place.Rotation);
        else camera.Position -= camera.Forward * 5;
    }

    public virtual void EndCameraPerform()
    {
        if (m_bombCameraEff != null) m_bombCameraEff.SetActive(false);
    }

    // ---- what its timeline tells

    public virtual void ClipStartWrapper()
    {
        GetPerformOrientation();
        PlayClipSound();
    }

    protected void PlayClipSound()
    {
        // A clip starts before its explosion has raised m_iCrtOrder, so this names the coming one.
        // Clips beyond the order stay silent.
        if (m_bIsSelf && m_iCrtOrder < m_iExplosionOrder.Length) SoundManager.Get()?.PlayAudioItem($"sound_monster_attack_{BaseType}_{m_iExplosionOrder[m_iCrtOrder]}");
    }

    public virtual void GetPerformOrientation()
    {
        if (m_bombEff != null) KillShow.FaceCrowd(m_bombEff.transform);
    }

    /// <summary>
    /// Null for a step outside the order or an index outside the list. The cast turns a negative
    /// step into a huge number, so one comparison covers both ends.
    /// </summary>
    MonsterBombInfo? AreaOf(int step) => (uint)step < (uint)m_iExplosionOrder.Length ? mBombMonsterList.ElementAtOrDefault(m_iExplosionOrder[step]) : null;

    public virtual void Explosion()
    {
        Log.Info("m_iCrtOrder" + m_iCrtOrder);
        Log.Info("m_iExplosionLeftCount" + m_iExplosionLeftCount);
        if (!m_bIsSelf) return;
        // Taken before the counters move. They move even when there is no area, which keeps later
        // clips in step with the order.
        var area = AreaOf(m_iExplosionNum);
        m_iCrtOrder++;
        m_iExplosionLeftCount--;
        m_iExplosionNum++;
        if (area is not null) BombReport.Explode(this, m_explosionPos, area, GetExplosionObj());
        SoundManager.Get()?.PlayAudioItem("sound_eff_explosion_2");
    }

    /// Only for the killer: the others would say it again in his name.
    public virtual void AddAbnormalWrapper() => AddMonsterAbnormalType(m_iExplosionNum);

    public void AddMonsterAbnormalType(int step)
    {
        if (m_bIsSelf && AreaOf(step) is not null) GameMessageSender.Get()?.SendMonsterAbnormalNotice(m_iDeadPos, m_iAbnomalType, [.. GetExplosionFinalAims(step)]);
    }

    /// <summary>
    /// The step rises in Explosion: an event before it aims at that explosion's area, one after it
    /// at the next. After the last step nothing is sent.
    /// </summary>
    public virtual void AddAttractedWrapper() => AddMonsterAttractedType(m_iExplosionNum);

    public void AddMonsterAttractedType(int step)
    {
        // Monsters of a grade above 2 are not pulled.
        if (m_bIsSelf && AreaOf(step) is { } area)
            GameMessageSender.Get()?.SendMonsterAttractedNotice(m_iDeadPos, m_iMainId, m_iSubId, area.attractSpeed, GetExplosionFinalAims(step).FindAll(monster => monster.monsterInfo.monsterGrade <= 2));
    }

    /// <summary>
    /// Searched anew at each call, so it finds who stands there now. A rectangle is measured from
    /// the skill slot, other shapes from the effect's anchor.
    /// </summary>
    public List<ZERER_BaseMonster> GetExplosionFinalAims(int step) => AreaOf(step) is not { } area ? []
        : BombReport.Find(m_explosionPos, area, area.type == BombReport.Rectangle ? GetSlotSkillPos()?.gameObject : GetExplosionObj());

    public virtual void ClipEvent1Wrapper() { }
    public virtual void ClipEvent2Wrapper() { }
    public virtual void ClipEndWrapper() { }

    public virtual void TimelineFinishWrapper()
    {
        // The effect's active flag lets this run once, whether the timeline or the dog's clock
        // calls first.
        if (m_bombEff == null || !m_bombEff.ActiveSelf) return;
        Log.Info("TimelineFinishWrapper  DESTROY");
        m_bombEff.SetActive(false);
        ChangeStatus(MonsterStatusEnum.DESTROY);
    }

    public override void Disable()
    {
        // Place has detached both effects, so they would not go with the body.
        if (m_bombEff != null) ResLoader.DestroyObject(m_bombEff);
        if (m_bombCameraEff != null) ResLoader.DestroyObject(m_bombCameraEff);
        base.Disable();
    }
}

/// Its effect leaps from crowd to crowd, and it ends by its own clock, too.
public sealed class ZERER_ThreeHeadDog : ZERER_CommonBombMonster
{
    public const float m_jumpTime = .8f;
    const float ShowsFor = 4.2f;

    public int m_originClipCount;

    public override void HandleDrop()
    {
        base.HandleDrop();
        // Replaces the table's time from Init; ShowItFirst reads it only after its first wait.
        m_performCameraTime = ShowsFor;
        // Kept because Explosion counts the other one down.
        m_originClipCount = m_iExplosionLeftCount;
    }

    public override void ClipStartWrapper()
    {
        PlayClipSound();
        // No leap at the last clip: of 3, the killer's client leaps at m_iCrtOrder 0 and 1, and
        // stays at 2.
        if (m_originClipCount != m_iCrtOrder + 1 && m_bombEff != null) m_bombEff.Require<ZERER_MotionJumpToMonsterCenter>().StartJump(m_jumpTime);
    }

    public override void OnSpecialStatusUpdate()
    {
        base.OnSpecialStatusUpdate();
        // Explosion lowers the count only on the killer's client; elsewhere a count above zero
        // leaves the end to the timeline.
        if (m_iTimeCount >= m_iDestroyFrame && m_iExplosionLeftCount == 0) TimelineFinishWrapper();
    }
}
