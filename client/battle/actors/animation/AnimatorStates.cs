namespace Client;

public sealed class AnimatorStateDeath : AnimatorState;
public sealed class AnimatorStateExit : AnimatorState;
public sealed class AnimatorStateHurt : AnimatorState;
public sealed class AnimatorStateIdle : AnimatorState;
public sealed class AnimatorStatePerformFinished : AnimatorState;
public sealed class AnimatorStateWeak : AnimatorState;

/// A boss appears before a camera of its own.
public sealed class AnimatorStateAppear : AnimatorState
{
    [NotAuthored] public Camera? m_Camera;
    ZERER_BaseBossMonster? appearing;

    public override void OnStateEnter(Animator animator, in StateInfo info, int layer)
    {
        base.OnStateEnter(animator, info, layer);
        if (Model is not { actor: ZERER_BaseBossMonster boss } model || !boss.IsBoss()) return;
        appearing = boss;
        model.appearance = this;
        if (GameMonsterManager.Get() is { } monsters) monsters.m_bIsBossAppearing = true;
        m_Camera = model.GetComponentInChildren<Camera>(true);
        if (m_Camera == null) return;
        m_Camera.Enabled = true;
        Tell(0, boss);
    }

    protected override void Leave() => EndAppearance();

    /// Also when the boss is hidden or removed meanwhile: no other would ever appear.
    internal void EndAppearance()
    {
        if (appearing is not { } boss) return;
        appearing = null;
        if (GameMonsterManager.Get() is { } monsters) monsters.m_bIsBossAppearing = false;
        if (m_Camera == null) return;
        m_Camera.Enabled = false;
        Tell(2, boss, m_Camera);
    }

    static void Tell(params object[] content) => BattleLink.Tell("bossAppearState", content);
}

public sealed class AnimatorStateSkill : AnimatorState
{
    /// The hunter keeps to his target while it plays.
    public bool lockTarget;

    /// What had been asked for when it was last the state to be in.
    int request;

    public override void OnStateEnter(Animator animator, in StateInfo info, int layer)
    {
        base.OnStateEnter(animator, info, layer);
        request = Controller?.SkillRequests ?? 0;
        if (Unit is ZERER_BaseMonster { referenceNode.playAttackSound: true } monster) monster.PlayAttackAudio();
    }

    public override void OnStateUpdate(Animator animator, in StateInfo info, int layer)
    {
        if (!info.IsLeaving) request = Controller?.SkillRequests ?? 0;
        base.OnStateUpdate(animator, info, layer);
    }

    protected override void Leave() => End();

    public override void OnAnimationEnd(Animator animator, in StateInfo info, int layer) => End();

    /// Fading out, it ends nothing that was asked for since.
    void End()
    {
        if (Controller is { } controller && controller.SkillRequests == request && !controller.CheckRepeatSkillAnim()) controller.EndSkillAnim((EActorSkill)state);
    }
}

/// The show of a bomb monster's death.
public sealed class AnimatorStatePerform : AnimatorState
{
    public override void OnStateEnter(Animator animator, in StateInfo info, int layer)
    {
        base.OnStateEnter(animator, info, layer);
        Model?.perform.OnStartPerform();
    }
}

/// The part of that show that its own camera takes.
public sealed class AnimatorStatePerformCamera : AnimatorState
{
    Camera? mPerformCamera;

    public override void OnStateEnter(Animator animator, in StateInfo info, int layer)
    {
        base.OnStateEnter(animator, info, layer);
        if (Model is not { } model) return;
        mPerformCamera = model.GetComponentInChildren<Camera>(true);
        if (mPerformCamera == null) Log.Error("AnimatorStatePerformCamera中没有找到怪物的相机");
        else (Unit as ZERER_BaseBombMonster)?.OnCameraStart();
    }

    protected override void Leave()
    {
        if (mPerformCamera == null) return;
        mPerformCamera.gameObject.SetActive(false);
        (Unit as ZERER_BaseBombMonster)?.OnCameraEnd();
    }
}
