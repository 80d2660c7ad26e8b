/*
 * Switches what is seen on a unit besides its plain model. Highlights and wings are passed
 * straight to the model, and nothing happens while there is none. Buff effects are LateObjects,
 * kept by number: BuffOf finds or makes one, and Wear or Restart says whether it is wanted and at
 * which slot of the body. The lock is a single mark in lockUI, which MakeMark gets from a script
 * and SetLockEffectVisible gives back to UIManager.
 */
namespace Client;

// What marks a unit: highlights on its model, effects on its body, wings, the lock of who aims at it.
public partial class Actor
{
    public enum EActorShortBuffType
    {
        /// <summary>
        /// The numbers become part of prefab names, so changing one asks for another prefab. Those
        /// without a value count on from the one before: Gold is 5, TransferOut 102, ArrowRain 104.
        /// </summary>
        Blue = 1, Green, Purple, Red, Gold, TransferIn = 101, TransferOut, AccurateArrow, ArrowRain, SplitArrow = 303,
    }

    /// <summary>
    /// By the buff's number. An entry appears when a buff is first shown or hidden, and hiding it
    /// keeps the entry for the next time.
    /// </summary>
    public readonly Dictionary<int, LateObject> m_dicBuffEff = [];

    /// Short ones by their type, those of props by the prop's id.
    public readonly Dictionary<int, LateObject> m_dicShortBuffEff = [];

    public LuaBehaviour? lockUI;
    public bool mIsShadowOn = true;

    // ---- on the model

    public void SetColliderEnable(bool enable) => mModel.Live?.SetColliderEnable(enable);
    /// <summary>
    /// Like the other highlights here it is not remembered: without a model the call is lost,
    /// unlike the animator's values, which wait in mModelInfo.
    /// </summary>
    public void SetBodyBaseVisible(bool visible) => mModel.Live?.SetBodyBaseVisible(visible);
    public void SetVisibleEffFreeze(bool visible) => mModel.Live?.SetVisibleEffFreeze(visible);
    public void SetVisibleEffHurt(bool visible) => mModel.Live?.SetVisibleEffHurt(visible);
    public void SetVisibleEffExit(bool visible) => mModel.Live?.SetVisibleEffExit(visible);
    public void SetVisibleEffSelect(bool visible) => mModel.Live?.SetVisibleEffSelect(visible);
    public void SetEffectCureVisible(bool visible) => mModel.Live?.SetEffectCureVisible(visible);
    public void SetVisibleProjShadow(bool visible) => mModel.Live?.SetVisibleProjShadow(visible);
    public void OnEffHelperStatusChanged() => mModel.Live?.OnEffHelperStatusChanged();
    public void ShowMonsterHitEffect() => mModel.Live?.ShowMonsterHitEffect();
    public void ShowMonsterSlotDownEffect(bool show) => mModel.Live?.ShowMonsterSlotDownEffect(show);
    public void ShowBossPhase1Eff(bool show) => mModel.Live?.ShowBossPhase1Eff(show);
    public void ShowBossPhase2Eff(bool show) => mModel.Live?.ShowBossPhase2Eff(show);
    public List<Renderer>? GetRendererList() => mModel.Live?.GetRendererList();
    public bool IsShadowOn() => mIsShadowOn;
    /// <summary>
    /// Only notes the wish for whoever asks IsShadowOn; the model is not told here.
    /// </summary>
    public void SetShadowOn(bool on) => mIsShadowOn = on;

    public void EquipWing(int wingId, int wingLevel) => mModel.Live?.EquipWing(wingId, wingLevel);
    public void UnEquipWing() => mModel.Live?.UnEquipWing();
    public void ShowWing(bool show) => Show(mModel.Live?.newWing, show);
    public Transform? GetWingSlot() => mModel.Live?.goWingPos.Live?.transform;

    // ---- on the body

    void ShowBuffEffect(int number, bool show) => Wear(BuffOf(m_dicBuffEff, number, "eff_buff_"), show, GetSlotEffectBuff());
    /// <summary>
    /// Gold, for example, is 5 and asks for eff_buffShort_5_prefab.
    /// </summary>
    public void ShowShortBuff(EActorShortBuffType type, bool show) => Restart(BuffOf(m_dicShortBuffEff, (int)type, "eff_buffShort_"), show, GetSlotEffectBuffShort());
    public void ShowPropBuff(int propId, bool show) => Restart(BuffOf(m_dicShortBuffEff, propId, "eff_buffProp_"), show, GetSlotEffectBuff());

    /// <summary>
    /// The assignment stores the new object and is also the result, so later calls with this number
    /// get the same one.
    /// </summary>
    static LateObject BuffOf(Dictionary<int, LateObject> buffs, int number, string name) =>
        buffs.TryGetValue(number, out var buff) ? buff : buffs[number] = new($"{name}{number}_prefab");

    static void Restart(LateObject buff, bool show, Transform? slot)
    {
        // Turned off even when it is to be shown, so that an effect still running starts again
        // from its beginning.
        buff.Want(false, slot);
        if (show) Wear(buff, true, slot);
    }

    /// Who has no body any more wears nothing.
    protected static void Wear(LateObject buff, bool show, Transform? slot) => buff.Want(show && slot != null, slot);

    public void SetAppearEffectVisible(bool show, int effLevel)
    {
        if (referenceNode?.goEffAppear.Live is not { } slot) return;
        slot.SetActive(show);
        // Level 0 means no extra effect. The object is kept nowhere here, so hiding works only
        // through the slot above it.
        if (show && effLevel != 0 && IsMonster()) new LateObject($"eff_m_appear_{effLevel}_prefab").Want(true, slot.transform);
    }

    // ---- the lock: made by the panel that shows the battle's health bars

    public void SetLockEffectVisible(bool show)
    {
        if (!show)
        {
            // Goes back to UIManager rather than being destroyed here; lockUI is then cleared, so
            // that the next show asks for a new mark.
            if (lockUI != null) UIManager.Get()?.SetGameObjectFree(lockUI.gameObject);
            lockUI = null;
        }
        else if (lockUI == null) lockUI = MakeMark("CreateLockEff");
    }

    /// A script of the panel of hit points makes it; without the panel there is none.
    internal LuaBehaviour? MakeMark(string maker) =>
        UIManager.Get()?.FindWindow("UIBattleHpWindow") is { luaTable: { } panel } && panel.Get<Func<LuaTable, ZERER_BaseMonster?, LuaBehaviour?>>(maker) is { } make
            ? make(panel, this as ZERER_BaseMonster) : null;

    /// <summary>
    /// Stays false after a request to show if no mark could be made.
    /// </summary>
    public bool IsLockEffectVisible() => lockUI != null;
}
