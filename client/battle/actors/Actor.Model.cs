namespace Client;

// The model: it arrives later than the body, perhaps never, and is hidden while nobody sees it.
public partial class Actor
{
    public enum EActorShortBuffType
    {
        Blue = 1, Green, Purple, Red, Gold, TransferIn = 101, TransferOut, AccurateArrow, ArrowRain, SplitArrow = 303,
    }

    public string GetModelAssetKey() => "";
    public Task InitAnimatorController() => Task.CompletedTask;
    public void ReleaseModel() { }
    public bool IsModelLoaded() => mModel != null;
    public ActorModel? GetActorModel() => mModel.Live;
    public void SetUseBlobShadow(bool use) { }
    public void UpdateActorModelVisible() { }
    public void UpdateActorModelVisibleInPerform() { }

    // ---- the animator; without a model some values wait for it

    public void SetAnimatorCurSkillType(EActorSkill skill, bool repeat) { }
    public void SetAnimatorSpeed(float speed) { }
    public void SetAnimatorDeath(bool death) { }
    public void SetAnimatorExit(bool exit) { }
    public void SetAnimatorHurt(bool hurt) { }
    public void SetAnimatorWeak(bool weak) { }
    public void SetAnimatorAppear() { }
    public void SetAnimatorBattle(float value) { }
    public void SetAnimatorRunInPlace(bool run) { }
    public void RePlayHurt() { }
    public void RePlayWeak() { }
    public void ChangeAnimatorIdle(float index) { }
    public void ChangeAnimatorSpecialIdle(bool special) { }
    public void ChangeAnimatorJump(bool jump) { }
    public int GetCurSkillType() => -1;
    public StateInfo GetAnimatorCurrentStateInfo(int layer) => default;
    public bool IsAnimatorSkillEnd(int skill) => true;
    public bool IsAnimatorCurrentName(string name) => false;
    public bool IsAnimatorActionEnd() => true;
    public bool IsAnimatorActionTransitionEnd(float target) => true;
    public bool IsAnimatorAppearAction() => false;
    public bool IsAnimatorLockTarget() => false;
    public void UpdateEventTimeline() { }

    // ---- what marks the model

    public void SetColliderEnable(bool enable) { }
    public void SetBodyBaseVisible(bool visible) { }
    public void SetVisibleEffFreeze(bool visible) { }
    public void SetVisibleEffHurt(bool visible) { }
    public void SetVisibleEffExit(bool visible) { }
    public void SetVisibleEffSelect(bool visible) { }
    public void SetEffectCureVisible(bool visible) { }
    public void SetVisibleProjShadow(bool visible) { }
    public void OnEffHelperStatusChanged() { }
    public void ShowMonsterHitEffect() { }
    public void ShowMonsterSlotDownEffect(bool show) { }
    public bool IsShadowOn() => true;
    public void SetShadowOn(bool on) { }
    public void SetLockEffectVisible(bool show) { }
    public bool IsLockEffectVisible() => false;
    public void SetAppearEffectVisible(bool show, int effLevel) { }
    public void ShowShortBuff(EActorShortBuffType type, bool show) { }
    public void ShowPropBuff(int propId, bool show) { }
    public void EquipWing(int wingId, int wingLevel) { }
    public void UnEquipWing() { }
}

/// Animator values that were set while there was no model, or a hidden one.
public sealed class ActorModelInfo
{
    public readonly ValueChanged<EActorSkill> actorSkill = new();
    public readonly ValueChanged<bool> actorSkillRepeat = new();
    public readonly ValueChanged<float> animatorSpeed = new();
    public readonly ValueChanged<bool> isDeath = new(), isExit = new();
    public readonly ValueChanged<float> idleIndex = new();
    public readonly ValueChanged<bool> isSpecialIdle = new(), runInPlace = new();
}
