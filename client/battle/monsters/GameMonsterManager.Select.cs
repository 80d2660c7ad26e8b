namespace Client;

// The monster under the held pointer wears a mark.
public sealed partial class GameMonsterManager
{
    [NotAuthored] public Camera? m_UICamera;
    [NotAuthored] public ZERER_BaseMonster? m_selectMonster;
    [NotAuthored] public GameObject? mSelectEff;

    public ZERER_BaseMonster? GetSelectMonster() => m_selectMonster;

    public void CheckMonsterSelect()
    {
        if (m_UICamera == null || !m_UICamera.IsActiveAndEnabled) return;
        var wanted = Pointed() is { } monster && monster.IsCanBeAttack() && monster.monsterInfo.classType != 4 && MaySelect() ? monster : null;
        if (wanted != m_selectMonster) Select(wanted);
    }

    static bool MaySelect() => GamePlayerManager.Get()?.GetSelfCharacter() is not null && GDUtil.myPlayerNode is not { m_bSupport: true };

    ZERER_BaseMonster? Pointed()
    {
        if (InteractiveManager.Get() is not { MOUSE_BUTTON_STATE: not InteractiveManager.MouseButtonState.NONE, HIT_3D_GO: var hit } || hit == null) return null;
        return hit.GetComponentInParent<ZERER_MonsterReferenceNode>()?.mActor as ZERER_BaseMonster ?? GetMonsterByBody(hit);
    }

    void Select(ZERER_BaseMonster? monster)
    {
        m_selectMonster = monster;
        ShowSelectEff(monster, monster is not null);
    }

    /// It stays where the monster was when it was chosen.
    public void ShowSelectEff(ZERER_BaseMonster? monster, bool show)
    {
        if (show && mSelectEff == null) mSelectEff = ResLoader.TryLoadPrefabInstance("eff_lock_prefab", null, false);
        if (mSelectEff == null) return;
        if (monster?.referenceNode is { } node) mSelectEff.transform.Position = node.transform.Position;
        mSelectEff.SetActive(false);
        mSelectEff.SetActive(show);
    }
}
