/*
 * Requests from the battle come in as method calls that set animator parameters, start states by
 * name or change the speed. Run and battle mode take a detour: they are kept in animatorParams and
 * reach the animator in OnLateFrame, after a pending collection of the model's timelines and state
 * scripts. Init has to come first, because it supplies the model and the override controller that
 * the loading of the model's own clips depends on. Requests for states such as death, hurt or a
 * skill load those clips before the animator is told to enter the state.
 */
namespace Client;

/// Turns what the battle wants to see into the animator's parameters, and tells the model's events when their moment comes.
public sealed class ZERER_AnimConrtoller : Component
{
    public static readonly int IdleRun = Animator.Hash("IdleRun"), BattleMode = Animator.Hash("BattleMode"), RunSpeed = Animator.Hash("RunSpeed"),
        Running = Animator.Hash("IsRunning"), Death = Animator.Hash("Death"), Exit = Animator.Hash("Exit"), Hurt = Animator.Hash("Hurt"),
        Weak = Animator.Hash("Weak"), IdleChange = Animator.Hash("IdleChange"), SpecialIdle = Animator.Hash("SpecialIdle"),
        Jump = Animator.Hash("Jump"), Loop = Animator.Hash("Loop");

    /// <summary>
    /// The index is the skill's number, from "Skill0" to "Skill10". skillIds keeps the same order,
    /// so one number finds both the name and the hash.
    /// </summary>
    static readonly string[] skillNames = [.. Enumerable.Range(0, 11).Select(i => "Skill" + i)];
    static readonly int[] skillIds = [.. skillNames.Select(Animator.Hash)];

    [NotAuthored] public Animator? m_animator;
    [NotAuthored] public ZERER_Motion? m_motion;
    public readonly AnimatorParams animatorParams = new();
    [NotAuthored] public bool m_bMoveInPlace, m_bRepeatSkillAnim, mUpdateTimeLine;
    bool isGoingOn;
    float battleSpeed = 1, eventSpeed = 1;
    int eventSpeeds;
    /// <summary>
    /// Keyed by the skill's number. A skill without an entry counts as not ended.
    /// </summary>
    public readonly Dictionary<int, bool> m_dicIsSkillEnd = [];

    /// How often a skill was asked for, or none.
    internal int SkillRequests { get; private set; }
    [NotAuthored] public EActorSkill m_curSkillType = EActorSkill.Null;
    [NotAuthored] public ActorModel? mModel;
    public readonly Dictionary<EActorState, AnimatorState> mAnimatorStateList = [];
    [NotAuthored] public List<ModelEventTimeLine> mAllTimeLineList = [];
    [NotAuthored] public ZERER_ConfigOverrideAnimationList? mOverrideAnimationList;
    /// <summary>
    /// States whose clips have been dealt with. Nothing in this class takes an entry out again, so
    /// repeated requests for a state cost only a lookup.
    /// </summary>
    public readonly HashSet<EActorState> mOverrideStateList = [];

    public ActorModel? model => mModel.Live;

    // ---- life

    public void Init(ActorModel owner, Animator? animator, ZERER_Motion? motion, string assetKey)
    {
        (mModel, m_animator, m_motion, m_bMoveInPlace) = (owner, animator, motion, false);
        // The wrapper around the animator's own controller is what lets LoadOverrideAnimation
        // exchange single clips by name. Without it that method returns without doing anything.
        if (owner.dynamicAction && animator != null && animator.Controller is { } own) animator.Controller = new AnimatorOverride(own);
    }

    public override void OnEnable() => UpdateEventTimeLine();

    /// The model is seen again, and its animator begins at its first state. What lasts has its parameter and is entered
    /// anew; but nobody dies twice: the dead lie.
    internal void GoOn()
    {
        if (m_animator == null || !m_animator.GetBool(Death) || !m_animator.HasState("Dead")) return;
        // Set before Play, so that GoesOn already answers true if the state is entered within that
        // call.
        isGoingOn = true;
        // A normalized time of 1 is the clip's end: the body lies there at once and doesn't fall
        // again.
        m_animator.Play("Dead", 0, 1);
    }

    /// Whether the state that is entered only goes on from before: then nothing happens in it again.
    internal bool GoesOn(EActorState state)
    {
        if (!isGoingOn || state != EActorState.Death) return false;
        // Good for one entry only. The next death is played in full.
        isGoingOn = false;
        return true;
    }

    public override void OnLateFrame()
    {
        if (mUpdateTimeLine)
        {
            // Several requests within a frame end in one collection. The flag falls before the
            // work starts, so a request raised during the collection is kept for the next frame.
            mUpdateTimeLine = false;
            InitAnimationEvent();
        }
        WriteParameters();
    }

    void WriteParameters()
    {
        if (m_animator == null) return;
        bool runs = m_motion != null && m_motion.IsRunning();
        if (m_animator.Controller != null)
        {
            animatorParams.Update();
            m_animator.SetFloat(IdleRun, animatorParams.idleRun.GetValue());
            m_animator.SetFloat(BattleMode, animatorParams.battleMode.GetValue());
            if (m_motion != null)
            {
                m_animator.SetFloat(RunSpeed, runs ? animatorParams.runSpeed : 1);
                // This follows the value of idleRun, which counts as running above .5, and not the
                // motion's own IsRunning.
                m_animator.SetBool(Running, IsRunning());
            }
        }
        // Running in place is enough by itself; otherwise the motion must be running and still
        // have more than Arrived to go. The parameters have been written by now, so what is set
        // here reaches the animator with the next frame's writing.
        if (m_motion != null) SetAnimatorRun(m_bMoveInPlace || runs && m_motion.GetRemainingDistance() > ZERER_Motion.Arrived);
    }

    // ---- events

    /// Something with events has come or gone: they are collected again with this frame's end.
    public void UpdateEventTimeLine() => mUpdateTimeLine = true;

    public void InitAnimationEvent()
    {
        if (mModel == null) return;
        // Emptied before the root is looked for: a model without one is left with no states rather
        // than with outdated ones.
        mAnimatorStateList.Clear();
        if ((mModel.actor is { } unit ? unit.m_pBodyInfo : mModel.gameObject) is not { } root || root == null) return;
        mAllTimeLineList = root.GetComponentsInChildren<ModelEventTimeLine>(true);
        foreach (var happening in mAllTimeLineList) happening.SetModel(mModel);

        var behaviours = m_animator.Live?.Behaviours ?? [];
        foreach (var behaviour in behaviours)
        {
            if (behaviour is not AnimatorBase known) continue;
            known.m_animConrtoller = this;
            if (known is not AnimatorState state) continue;
            // The same state scripts are met at every collection. Without this step, timelines
            // from the earlier list would stay registered beside the new ones.
            state.UnregisterAllTimeline();
            state.RegisterTimeLine(mAllTimeLineList);
            // If two scripts name the same state, the later one is kept here.
            mAnimatorStateList[state.state] = state;
        }
        if (behaviours.Count == 0) Log.Error("Monster animator script is null:" + Name);
        // No request in this class asks for Idle, so its clips are loaded along with the
        // collection.
        LoadStateOverrideAnimation(EActorState.Idle);
    }

    public void ClearEventTimeLine()
    {
        foreach (var state in mAnimatorStateList.Values) state.UnregisterAllTimeline();
    }

    public void TriggerEvent(EActorState state, EModelEventType eventType)
    {
        if (eventType == EModelEventType.Time)
        {
            Log.Error("时间事件不能直接触发");
            return;
        }
        var all = mAllTimeLineList;                         // an event may have them collected anew
        for (int i = 0; i < all.Count; i++)
            if (all[i] != null && all[i].state == state && all[i].eventType == eventType) all[i].TriggerAllEvent(null);
    }

    // ---- what the battle wants to see

    /// Present, and running.
    bool IsAwake => m_animator != null && m_animator.IsActiveAndEnabled;

    public void SetAnimatorSpeed(float speed)
    {
        battleSpeed = speed;
        ApplySpeed();
    }

    /// What an event of the model does to the speed, on top of what the battle wants. The newest counts.
    internal void SetEventSpeed(float speed)
    {
        // Counts the event speeds that are still open, so each call needs one EndEventSpeed to
        // match it.
        eventSpeeds++;
        eventSpeed = speed;
        ApplySpeed();
    }

    internal void EndEventSpeed()
    {
        // With two events at .5 and then .2, the first end brings the count from 2 to 1 and leaves
        // .2 in force; the second brings it to 0 and the factor back to 1.
        if (--eventSpeeds > 0) return;
        eventSpeed = 1;
        ApplySpeed();
    }

    void ApplySpeed()
    {
        // The two factors multiply: a battle speed of 2 with an event speed of .5 plays at 1.
        // Without an animator both are only remembered until the next change of speed.
        if (m_animator != null) m_animator.speed = battleSpeed * eventSpeed;
    }

    public void SetAnimatorRun(bool run)
    {
        // Only notes the wish; WriteParameters passes it on. While the animator is missing or
        // inactive the wish is dropped.
        if (IsAwake) animatorParams.idleRun.SetValue(run ? 1 : 0);
    }

    public void SetAnimatorBattle(float value)
    {
        if (IsAwake) animatorParams.battleMode.SetValue(value);
    }

    public void SetAnimatorRunInPlace(bool run)
    {
        // The flag makes the run last. WriteParameters decides anew each frame, and without the
        // flag it would end the run of a model whose motion stands still.
        m_bMoveInPlace = run;
        SetAnimatorRun(run);
    }

    public void OnDied()
    {
        SetAnimatorDeath(true);
        m_bMoveInPlace = false;
    }

    public void OnRevive() => SetAnimatorDeath(false);

    public void SetAnimatorDeath(bool death)
    {
        if (m_animator == null) return;
        m_animator.SetBool(Death, death);
        if (!death)
        {
            // Forgets a continued death that was never entered, so that a later death isn't
            // mistaken for it.
            isGoingOn = false;
            m_animator.Withdraw("Dead");
        }
        if (!death || !m_animator.HasState("Dead")) return;
        // The clip is exchanged before the fade starts, so the fade already leads into the model's
        // own one.
        LoadStateOverrideAnimation(EActorState.Death);
        m_animator.CrossFade("Dead", .2f);
    }

    public void SetAnimatorExit(bool exit)
    {
        if (m_animator == null) return;
        m_animator.SetBool(Exit, exit);
        if (!exit)
        {
            m_animator.Withdraw("Exit");
            return;
        }
        LoadStateOverrideAnimation(EActorState.Exit);
        m_animator.CrossFade("Exit", .2f);
    }

    public void SetAnimatorHurt(bool hurt) => SetLasting(EActorState.Hurt, Hurt, hurt);
    public void SetAnimatorWeak(bool weak) => SetLasting(EActorState.Weak, Weak, weak);
    public void SetPerformLoop(bool loop) => SetLasting(EActorState.Perform1, Loop, loop);

    void SetLasting(EActorState state, int parameter, bool value)
    {
        if (m_animator == null) return;
        // Comes before the parameter, since setting that may let the animator enter the state.
        LoadStateOverrideAnimation(state);
        m_animator.SetBool(parameter, value);
    }

    public void SetAnimatorAppear()
    {
        if (!gameObject.ActiveInHierarchy || m_animator == null) return;
        LoadStateOverrideAnimation(EActorState.Appear);
        m_animator.Play("Appear");
    }

    public void RePlayHurt()
    {
        // In Hurt already, the parameter has nothing left to change, so the state is played by
        // name. IsAnimatorCurrentName is true only with an animator present, which is why it may
        // be used here without a check.
        if (IsAnimatorCurrentName("Hurt")) m_animator!.Play("Hurt");
        else SetAnimatorHurt(true);
    }

    public void RePlayWeak()
    {
        if (IsAnimatorCurrentName("Weak")) m_animator!.Play("Weak");
        else SetAnimatorWeak(true);
    }

    public void ChangeAnimatorIdle(float index)
    {
        if (m_animator != null) m_animator.SetFloat(IdleChange, index);
    }

    public void ChangeAnimatorSpecialIdle(bool special) => SetLasting(EActorState.SpecialIdle, SpecialIdle, special);

    public void ChangeAnimatorJump(bool jump)
    {
        if (IsAwake) m_animator!.SetBool(Jump, jump);
    }

    // ---- skills

    /// The first skill is entered through its parameter alone, so that its loops join; the others at once.
    public void SetAnimatorCurSkillType(EActorSkill skill, bool repeat)
    {
        if (m_animator == null) return;
        // Counted before the early return below, so requests for Skill6 and for Null raise it too.
        SkillRequests++;
        // The cast relies on both enums using the same numbers for the skills up to Skill6.
        if (skill <= EActorSkill.Skill6) LoadStateOverrideAnimation((EActorState)skill);
        // Skill6 only has its clips loaded: the current skill, its parameter and the end marks
        // stay as they were.
        if (skill == EActorSkill.Skill6) return;
        if (m_curSkillType != EActorSkill.Null)
        {
            // The old parameter goes off before the new one goes on. If the same skill is asked
            // for again, the order still leaves its parameter true.
            m_animator.SetBool(skillIds[(int)m_curSkillType], false);
            m_animator.Withdraw(skillIds[(int)m_curSkillType]);
        }
        m_curSkillType = skill;
        m_bRepeatSkillAnim = skill != EActorSkill.Null && repeat;
        if (skill != EActorSkill.Null)
        {
            m_animator.SetBool(skillIds[(int)skill], true);
            if (skill != EActorSkill.Skill0) m_animator.CrossFade(skillIds[(int)skill], .01f);
        }
        // A new request takes back the mark of an earlier run; otherwise HasPlayed would be true
        // before the skill had been played again.
        SetSkillAnimEnd(skill, false);
    }

    public int GetCurSkillType() => (int)m_curSkillType;
    public bool CheckRepeatSkillAnim() => m_bRepeatSkillAnim;
    public void SetSkillAnimEnd(EActorSkill skill, bool ended) => m_dicIsSkillEnd[(int)skill] = ended;
    public void EndSkillAnim(EActorSkill skill) => SetSkillAnimEnd(skill, true);

    /// What was asked for has been played, though its loop may go on until the next word.
    internal bool HasPlayed(EActorSkill skill) => m_dicIsSkillEnd.GetValueOrDefault((int)skill);

    public bool IsAnimatorSkillEnd(int skill)
    {
        // Two things are needed: the end mark, and an animator that is still in one of the skill's
        // states.
        if (m_animator == null || !m_dicIsSkillEnd.GetValueOrDefault(skill)) return false;
        string now = m_animator.CurrentState.Name;
        // Skill 0 is spread over three states, the others have one each. As uint, a negative
        // number becomes huge, -1 for instance 4294967295, and so fails the range check instead of
        // breaking the array access.
        return skill == 0 ? now is "Skill0" or "Skill0-1" or "Skill0-2" : (uint)skill < (uint)skillNames.Length && now == skillNames[skill];
    }

    // ---- what is to be seen now

    public bool IsRunning() => animatorParams.idleRun.GetValue() > .5f;
    public StateInfo GetAnimatorCurrentStateInfo(int layer) => m_animator.Live?.GetCurrentState(layer) ?? default;
    public bool IsAnimatorAppearAction() => m_animator.Live?.CurrentState.Name == "Appear";
    public bool IsAttackAnim() => m_animator.Live?.CurrentState.Tag == "Skill";
    public bool IsAnimatorCurrentName(string name) => IsAwake && m_animator!.CurrentState.Name == name;
    public bool IsAnimatorActionEnd() => IsAnimatorActionTransitionEnd(1);
    /// <summary>
    /// A target of .5 asks whether half the clip is through, 1 whether all of it is. Without an
    /// animator the answer is false.
    /// </summary>
    public bool IsAnimatorActionTransitionEnd(float target) => m_animator != null && m_animator.CurrentState.NormalizedTime >= target;

    // ---- clips that one model has of its own

    /// Each state's once.
    public void LoadStateOverrideAnimation(EActorState state)
    {
        if (mModel == null || !mModel.dynamicAction || mModel.actor is not { } unit) return;
        // An asset key "wolf_prefab" leads to the list "wolf_AnimationList". The list is kept once
        // found; until then each call looks again.
        mOverrideAnimationList ??= ZERER_Config.Get()?.GetOverrideAnimationList(unit.GetModelAssetKey().Replace("_prefab", "_AnimationList"));
        // The list is checked first, so a state isn't marked as done while there is no list to
        // take its clips from.
        if (mOverrideAnimationList is null || !mOverrideStateList.Add(state)) return;
        string name = state.ToString();
        foreach (var row in mOverrideAnimationList.values)
            if (row.state == name) LoadOverrideAnimation(row.baseAnimationName, row.overrideAnimationName);
    }

    public void LoadOverrideAnimation(string baseActionName, string overrideActionName)
    {
        if (mModel == null || !mModel.dynamicAction || m_animator.Live?.Controller is not AnimatorOverride clips) return;
        string key = overrideActionName + "_anim";
        // A missing clip is logged and the base clip stays in use. The state remains marked, so
        // LoadStateOverrideAnimation won't try again.
        if (ResLoader.TryGetAsset<AnimationClip>(key) is { } clip) clips[baseActionName] = clip;
        else Log.Error("animation clip not found:" + key);
    }
}
