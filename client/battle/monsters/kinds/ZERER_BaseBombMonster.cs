using System.Collections;

namespace Client;

/// A monster whose death kills what stands near, in as many explosions as the server says. Its kinds differ in the show.
public class ZERER_BaseBombMonster : ZERER_BaseGroupMonster
{
    /// How the show comes, by the bomb's row: at once, after a camera has shown it, or not at all.
    protected const int ShownFirst = 1, NoShow = 3;

    /// Around a place, for those who don't want to hit it too exactly.
    public static readonly Vector2[] m_vec2BaseOffSet = [new(0, 1), new(1, 0), new(0, -1), new(-1, 0), new(.7f, .7f), new(-.7f, .7f), new(.7f, -.7f), new(-.7f, -.7f)];

    /// The card that it leaves; most leave none.
    public int m_iCardID = -1;
    public int m_iExplosionLeftCount, m_iAppearType;
    public Vector2 m_explosionPos;

    /// The local player has killed it: his client lets it explode.
    public bool m_bIsSelf = true;
    public KillSpecialFishNoticeDef? killSpecialFishDetailhNoticeDef;

    /// Where the show starts.
    public Transform? ExplosionTransform { get; private set; }

    /// What each explosion pays. The field's own list is that of the newest bomb.
    internal List<long> Bets { get; private set; } = [];

    /// The battle's camera looks at it, and not at the player.
    bool hasView;

    protected int BaseType => monsterInfo.baseMonsterType;

    // ---- death

    /// Comes before the kill itself.
    public virtual void PreformRealDead(KillSpecialFishNoticeDef notice)
    {
        killSpecialFishDetailhNoticeDef = notice;
        SetExplosionCount(notice.iFishValues1[0]);
    }

    public void SetExplosionCount(int count) => m_iExplosionLeftCount = count;

    public override void HandleDrop()
    {
        base.HandleDrop();
        m_iAppearType = ZERER_Config.Need().monsterBombInfo.GetAppearType(m_iType);
        m_bIsSelf = m_iDeadPos == GDUtil.myPlay.m_iTableNumExtra;
    }

    /// It isn't marked as dead: its show is a status like others.
    public override void OnRealDeadAfter()
    {
        SetDeadEffectVisible(true);
        SetNormalEffectVisible(false);
        if (m_iDeadPos == GDUtil.myPlay.m_iTableNumExtra)
        {
            if (IsInScreen()) PlaySoundDead();
            if (m_iAppearType != NoShow) CameraFollowMonster();
        }
        Log.Info("m_iDeadPos!!!!!!!!!" + m_iDeadPos);
        if (m_iDeadPos < 0) ChangeStatus(MonsterStatusEnum.DEAD);
        else
        {
            if (GameMonsterManager.Get() is { } field)
            {
                field.AddNewBombUiMoneyIntegrate(m_lLocalMonsterId, m_iCardID, m_iExplosionLeftCount, m_iType, m_iDeadPos, m_iDeadBet, 0, killSpecialFishDetailhNoticeDef);
                Bets = [.. field.currentBombMonsterBet];
            }
            ExplosionTransform = (m_iAppearType == NoShow ? Killer?.GetSlotCenter() : null) ?? GetSlotCenter();
            if (m_iAppearType != NoShow) StartPreform();
            BattleLink.Tell("KillPerformMonster", new object?[] { m_iDeadPos, m_iType, m_iAppearType, 0, m_iDeadBet, killSpecialFishDetailhNoticeDef, this });
        }
        RemoveSelfStagePriorityInfo(true);
    }

    /// By the row's sound, else the type's, else anybody's.
    public override void PlaySoundDead()
    {
        if (SoundManager.Get() is not { } sound) return;
        if (!ZERER_Config.Need().monsterSoundInfo.TryGetSoundDead(BaseType, out string own)) own = $"sound_monster_dead_{BaseType}";
        if (!sound.PlayAudioItem(own)) sound.PlayAudioItem("sound_monster_dead_normal");
    }

    protected ZERER_BaseCharacter? Killer => GamePlayerManager.Get()?.GetCharacterByPos(m_iDeadPos);

    // ---- the show

    public virtual void StartPreform() => ChangeStatus(MonsterStatusEnum.SPECIAL);

    public virtual void CameraFollowMonster()
    {
        CameraCtrl.Get()?.ChangeCameraFollowTargetFixPos(GetBodyPos(), true);
        hasView = true;
    }

    protected void GiveViewBack()
    {
        if (hasView) CameraCtrl.Get()?.ChangeCameraFollowTarget(GamePlayerManager.Get()?.GetSelfCharacter()?.GetBodyTransform(), true);
        hasView = false;
    }

    BlackView? view;

    /// Leaves nothing of the battle's picture but the interface, and gives it back.
    public void SetVisible(bool visible)
    {
        if (visible) view?.Show();
        else (view ??= new()).Hide();
    }

    public override void Disable()
    {
        SetVisible(true);
        GiveViewBack();
        base.Disable();
    }

    /// Behind a border of its element. Where there is no such show, everybody gets the view back, and the monster goes as others do.
    protected IEnumerator LoadShow(string kind, Action<ActorModel> begin)
    {
        if (monsterInfo.bombUIEffect switch { 3 => "lightning", 2 => "fire", 1 => "ice", _ => null } is { } border) CameraCtrl.Get()?.ShowUICameraEffect($"eff_UIbiankuang_{border}_prefab");
        var load = ResLoader.CoLoadPrefabInstanceAsync<ActorModel>($"{kind}_{m_iType}_prefab", ResLoader.DefaultSlot(), false);
        yield return load;
        if (load.GetLoadedObject() is { } model)
        {
            model.Init(null, null, new());
            begin(model);
        }
        else ShowStage.Get()?.Leave(this);
        GiveViewBack();
    }

    public virtual void Explosion(float x, float z, int type, float data1, float data2, float data3, GameObject? slot) =>
        BombReport.Explode(this, x, z, type, data1, data2, data3, slot);

    public virtual Vector3 GetExplosionPosV3() => new(m_explosionPos.X, 0, m_explosionPos.Y);
    public Vector2 GetExplosionPos() => m_explosionPos;
    public void SetExplosionPos(Vector2 position) => m_explosionPos = position;

    /// Two steps from a place, in a direction by chance.
    protected static Vector2 Beside(Vector2 place) => place + m_vec2BaseOffSet[World.Current.Random.Range(0, m_vec2BaseOffSet.Length)] * 2;

    /// Its own camera has the picture.
    public virtual void OnCameraStart() => SoundManager.Get()?.PlayAudioItem($"sound_monster_attack_{BaseType}_perform");
    public virtual void OnCameraEnd() => BattleLink.Tell("KillPerformMonster", new object[] { m_iDeadPos, m_iType, m_iAppearType, 1 });
}
