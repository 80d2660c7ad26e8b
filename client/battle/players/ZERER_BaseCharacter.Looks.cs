namespace Client;

// What it wears: weapons, the effects of its level and its suit, buffs, and the look of its transformation.
public partial class ZERER_BaseCharacter
{
    const int LastLendWeapon = 29999;

    public int m_iSuitId, m_iSuitLevel;
    public List<GameObject> mWeaponGameObjects = [];
    public List<WeaponModel?> weaponModels = [];
    public int mLastEquipWeaponId;
    public ZERER_MonsterReferenceNode? mActorReferenceNode;
    public readonly List<GameObject> mSuitEffects = [], mHBREffects = [], mHideObjects = [];
    public readonly Dictionary<Renderer, Material?[]> mOriginMat = [];
    readonly Dictionary<int, LateObject> buffs = [];

    /// The model's places, when it has its own.
    ZERER_MonsterReferenceNode? Places => mActorReferenceNode.Live ?? referenceNode;

    /// The one for the highest level up to `level` that the packages hold, else the one for all.
    static string BestOf(int highest, Func<int, string> key, string common)
    {
        foreach (int level in LevelsFrom(highest))
            if (StreamMgr.Get()?.IsKeyExists(key(level)) == true) return key(level);
        return common;
    }

    string Clone => IsMainBody ? "" : "_fs";

    public override string GetAssetKey() => BestOf(m_iRoleLevel, level => $"player_{m_iModelType}_{level}{Clone}_prefab", $"player_{m_iModelType}{Clone}_prefab");

    // ---- weapons

    public bool InitWeapon()
    {
        if (!GetWeapon()) return false;
        weaponModels.Clear();
        for (int i = 0; i < mWeaponGameObjects.Count; i++)
        {
            var weapon = mWeaponGameObjects[i];
            weaponModels.Add(weapon.GetComponent<WeaponModel>());
            if (Places?.weaponSlot?.ElementAtOrDefault(i).Live is { } slot) weapon.transform.SetParent(slot, false);
            weapon.transform.LocalPosition = default;
            weapon.transform.LocalRotation = Quaternion.Identity;
            weapon.transform.LocalScale = Vector3.One;
            if (!IsMainBody) TintLikeBody(weapon);
        }
        Log.Info("RefrenceNode:" + Places?.Name);
        return true;
    }

    public bool GetWeapon()
    {
        foreach (var old in mWeaponGameObjects) ResLoader.DestroyObject(old);
        mWeaponGameObjects.Clear();
        int id = IsSelf() ? ZERER_GlobalData.curEquipWeaponId : FirstWeapon();
        if (IsSelf()) Log.Info("GlobalData的角色的武器ID:" + id);
        if (ZERER_Config.Need().weaponClientInfo.FindWeapon(id) is not { } row)
        {
            Log.Error("武器配置数据为空 请检查武器id和对应的配置是否正确");
            return false;
        }
        for (int i = 0; i < row.modelNum; i++)
        {
            if (ResLoader.LoadPrefabInstance(GetWeaponAssetKey(i), null, false) is not { } weapon) break;
            weapon.SetActive(true);
            mWeaponGameObjects.Add(weapon);
        }
        return mWeaponGameObjects.Count > 0;
    }

    /// Who has none of his own carries his hero's.
    int FirstWeapon()
    {
        int own = ZERER_Config.Need().heroClientInfo.GetDefaultWeapon(m_iRoleId);
        if (SeatNode?.m_equipmentWeapons is not [var first, ..]) return own;
        if (first.sPropID <= LastLendWeapon) first.sPropID = (short)own;
        return first.sPropID;
    }

    public string GetWeaponAssetKey(int index)
    {
        if (IsSelf()) mLastEquipWeaponId = ZERER_GlobalData.curEquipWeaponId;
        int id = FirstWeapon();
        return BestOf(SeatNode?.curEquipWeaponLevel ?? 0, level => $"weapon_{id}_{level}_{index}{Clone}_prefab", $"weapon_{id}_{index}{Clone}_prefab");
    }

    public string GetLastWeaponAssetKey(int index) => $"weapon_robin_{mLastEquipWeaponId}{Clone}_prefab";

    /// From the highest level down, so the lowest one that exists remains.
    void TintLikeBody(GameObject weapon)
    {
        foreach (int level in LevelsFrom(m_iRoleLevel))
        {
            string key = $"actor_player_{m_iModelType}_{level}_fs_mat";
            if (!ResLoader.ContainsKey(key) || ResLoader.LoadMaterial(key) is not { } look) continue;
            foreach (var part in weapon.GetComponentsInChildren<SkinnedMeshRenderer>(true))
            {
                if (part.sharedMaterial is { } own && own.HasProperty("_Color") && own.HasProperty("_Fresnel_Color"))
                {
                    part.material.SetColor("_Color", look.GetColor("_Color"));
                    part.material.SetColor("_Fresnel_Color", look.GetColor("_Fresnel_Color"));
                }
                else part.sharedMaterial = look;
            }
        }
    }

    public override void SetWeaponVisiable(bool visible)
    {
        foreach (var weapon in mWeaponGameObjects)
            if (weapon != null) weapon.SetActive(visible);
    }

    public override Transform? GetWeaponBulletSlot(int index) => weaponModels.ElementAtOrDefault(index).Live?.slot.Live;
    public bool IsChildOfWeapon(Transform part) => Places?.weaponSlot?.Any(slot => slot != null && part.IsChildOf(slot)) == true;

    // ---- level and suit

    public void InitRoleEffect()
    {
        var slots = Places?.roleEffectSlot ?? [];
        for (int i = 0; i < slots.Length; i++)
            if (slots[i] != null) slots[i].gameObject.SetActive(i < m_iRoleLevel);
    }

    public void InitSuitEffect()
    {
        RemoveSuitEffect();
        if (!IsMainBody || Places is not { } places || ZERER_Config.Need().groupInfo.FindGroupById(m_iSuitId) is not { } suit) return;
        for (int star = 0; star < suit.starLimit && star <= m_iSuitLevel; star++)
            if (ResLoader.TryLoadPrefabInstance($"eff_suitbuff_{m_iSuitId}_{star}_prefab", places.transform, false) is { } effect) mSuitEffects.Add(effect);
    }

    public void RemoveSuitEffect() => Drop(mSuitEffects);

    static void Drop(List<GameObject> effects)
    {
        foreach (var effect in effects) ResLoader.DestroyObject(effect);
        effects.Clear();
    }

    public void PlayAppearEffect()
    {
        if (ZERER_Config.Need().characterAppearInfo.values.Find(row => row.id == 10001) is not { } row || Places is not { } places) return;
        if (places.uiEffectSlot != null) ResLoader.TryLoadPrefabInstance($"{row.uiEffect}_prefab", places.uiEffectSlot, false);
        if (places.sceneEffectSlot != null) ResLoader.TryLoadPrefabInstance($"{row.sceneEffect}_prefab", places.sceneEffectSlot, false);
    }

    public void SetShowShovelEff(bool show)
    {
        if (Places?.roleShovelEffSlot.Live is { } slot) slot.gameObject.SetActive(show);
    }

    public void SetMeshMaterials(string material) => Places?.SetMeshMaterials(material);
    public void SetTalentShow(int index, bool show) => Places?.SetTalentShow(index, show);
    public void SetPlayerTaneltAni(string clip, bool play) => Places?.SetPlayerTaneltAni(clip, play);
    public void SetTalentEffIcon(string icon) => Places?.SetTalentEffIcon(icon);

    // ---- buffs: 1 aims by itself, 2 strikes harder, 3 has clones

    /// Each level has its own.
    public override void ShowBuff(int number, bool show)
    {
        if (!show)
        {
            foreach (int level in LevelsFrom(m_iRoleLevel)) buffs.GetValueOrDefault(number * 10000 + level)?.Want(false, null);
            return;
        }
        int key = number * 10000 + m_iRoleLevel;
        if (!buffs.TryGetValue(key, out var buff))
        {
            if (ZERER_Config.Need().heroClientInfo.FindHero(m_iRoleId) is not { } hero) return;
            string asset = hero.IsCommonEffectUnlock(m_iRoleLevel) ? $"eff_buff_{number}_role_{m_iRoleId}_prefab" : $"eff_buff_{number}_prefab";
            buffs[key] = buff = new(asset);
        }
        Wear(buff, true, GetSlotEffectBuff());
    }

    // ---- the transformation

    public void InitHBREffect()
    {
        RemoveHBREffect();
        if (Places is not { } places) return;
        void Add(string key, Transform under)
        {
            if (ResLoader.TryLoadPrefabInstance(key, under, false) is { } effect) mHBREffects.Add(effect);
        }
        Add($"eff_bianshen_player_{m_iRoleId}_prefab", places.transform);
        if (places.bipSlot != null) Add($"eff_bianshen_player_{m_iRoleId}_bip_prefab", places.bipSlot);
        places.transform.LocalScale = new(1.5f);
        string look = $"hbr_player_effect_{m_iRoleId}_mat";
        if (!ResLoader.ContainsKey(look) || ResLoader.LoadMaterial(look) is not { } template) return;
        Log.Info("hbrMt不是空");
        foreach (var part in places.GetComponentsInChildren<Renderer>(true))
            if (part is SkinnedMeshRenderer or MeshRenderer) ChangeLook(part, template);
    }

    void ChangeLook(Renderer part, Material template)
    {
        var material = new Material(template);
        if (part.gameObject.Name.StartsWith("Alpha", StringComparison.Ordinal))
        {
            material.SetFloat("_AlphaCutoff", .01f);
            material.MainTexture = part.sharedMaterial?.MainTexture;
        }
        if (part.gameObject.Name.StartsWith("Hide", StringComparison.Ordinal))
        {
            part.gameObject.SetActive(false);
            mHideObjects.Add(part.gameObject);
        }
        mOriginMat[part] = part.sharedMaterials;
        part.sharedMaterials = [material];
    }

    public void RemoveHBREffect()
    {
        Drop(mHBREffects);
        foreach (var hidden in mHideObjects)
            if (hidden != null) hidden.SetActive(true);
        mHideObjects.Clear();
        foreach (var (part, materials) in mOriginMat)
            if (part != null) part.sharedMaterials = materials;
        mOriginMat.Clear();
        if (Places is { } places) places.transform.LocalScale = Vector3.One;
    }

    /// Seconds until it is transformed.
    public float PlayEnterHBRStatus()
    {
        string key = $"eff_bianshen_player_{m_iRoleId}_zs_prefab";
        foreach (int level in LevelsFrom(m_iRoleLevel))
            if (ResLoader.ContainsKey($"eff_bianshen_player_{m_iRoleId}_{level}_zs_prefab")) key = $"eff_bianshen_player_{m_iRoleId}_{level}_zs_prefab";
        var effect = ResLoader.TryLoadPrefabInstance(key, Places?.transform, false);
        SoundManager.Get()?.PlayAudioItem($"sound_eff_hbr_{m_iRoleId}");
        return effect.Live?.GetComponent<TimeDestroy>()?.life ?? 2;
    }
}
