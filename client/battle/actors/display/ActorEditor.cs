using System.Collections;

namespace Client;

/// The model viewer: one monster at the origin and the player's hunter before it, run by the battle's own classes without
/// a server. Remembers which monster was seen last.
public sealed class ActorEditor : SingletonObject<ActorEditor>
{
    const string Remembered = "ActorEditor";
    const float SkillTime = .2f;

    public int explosionCount = 3;
    [NotAuthored] public ZERER_BaseMonster? mMonster;
    [NotAuthored] public ZERER_BaseCharacter? mTarget;

    public ZERER_BaseMonster? monster => mMonster;

    /// In place of the login. False while the packages are not there yet.
    public static bool Open() => World.Current.FindComponent<LoginMain>() is not null && ResLoader.LoadSceneAsync("ZERER_Actors") is not null;

    public override void OnFirstFrame() => StartRoutine(Run());

    public override void OnFrame()
    {
        mMonster?.LogicFastUpdate();
        mMonster?.LogicUpdate();
    }

    IEnumerator Run()
    {
        ZERER_Config.Get()?.Load();
        Tasks.Watch(CreateSelf());
        if (Preferences.User.Has(Remembered)) CreateActor(PlayerPrefsUtil.GetInt(Remembered));
        GameMapManager.Get()?.AddCameraCtrl();
        while (true)
        {
            // Every skill plays once.
            if (mMonster is { } shown && shown.GetCurSkillType() != (int)EActorSkill.Null)
            {
                yield return new WaitSeconds(SkillTime);
                shown.SetAnimatorCurSkillType(EActorSkill.Null, false);
            }
            Camera.Main?.transform.LookAt(default);
            yield return WaitEndOfFrame.Instance;
        }
    }

    /// In place of the one before. Types that the table doesn't know are passed over.
    public void CreateActor(int id)
    {
        if (ZERER_Config.Get()?.monsterInfo.values.Exists(row => row.monsterType == id) != true) return;
        Clear();
        mMonster = CreateMonster(id);
        mMonster.attackTarget = mTarget;
        mMonster.SetBodyActive(true);
        mMonster.m_pBodyInfo.Live?.AddComponent<AudioListener>();
        PlayerPrefsUtil.SetInt(Remembered, id);
    }

    public void Clear()
    {
        if (mMonster is not { } old) return;
        mMonster = null;
        old.ReleaseModel();
        ResLoader.Destroy(old.m_pBodyInfo);
    }

    /// Its owner is who asks.
    public ZERER_BaseMonster CreateMonster(int id)
    {
        var made = GameMonsterManager.Get()!.NewMonsterClass(id);
        made.Init(new() { m_iSubID = 1, m_iType = id, m_iInitStatus = EMonsterInitStatus.Appear, m_iNowHp = 1000, m_iMaxHp = 1000 }, LevelStartor.Get()!.gameObject);
        Tasks.Watch(made.InitAnimatorController());
        made.SetBodyPos(default);
        made.SetVisibleProjShadow(true);
        return made;
    }

    /// The first hunter of the table, with the first weapon unless one is chosen.
    public async Task CreateSelf()
    {
        if (ZERER_Config.Get()?.characterInfo.values.Find(row => row.modelSelf == 1) is not { } hero || GamePlayerManager.Get() is not { } players) return;
        if (ZERER_GlobalData.curEquipWeaponId == 0) ZERER_GlobalData.curEquipWeaponId = ZERER_Config.Get()!.weaponClientInfo.values.FirstOrDefault()?.weaponId ?? 0;
        GDUtil.init(typeof(ZERER_GamePlayerNode), typeof(ZERER_GameTableItem), typeof(ZERER_GameGlobalParam), false);
        for (int seat = 0; seat < 2; seat++) GDUtil.tableItem.m_ArrSPlayers[seat] = GDUtil.tableItem.m_ArrCPlayers[seat] = new ZERER_GamePlayerNode();
        mTarget = await players.Create(new() { m_bSelfControl = true, m_iVirtualPos = 1, m_iPos = GDUtil.myPlay.m_iTableNumExtra, m_iRoleId = hero.heroId, m_iRoleLevel = 1 });
        mTarget?.SetBodyPos(new(0, 0, 8));
        if (mMonster is not null) mMonster.attackTarget = mTarget;
    }
}
