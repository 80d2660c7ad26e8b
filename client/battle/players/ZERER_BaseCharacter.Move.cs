namespace Client;

// Where it goes, what others hear of it, and the clones that go along.
public partial class ZERER_BaseCharacter
{
    const int ReportEvery = 20;
    const float SameAim = .2f;

    public int m_iSysnchTime, m_iNextMoveWaitTime;
    public bool m_bOnAutoNavigation;
    public ZERER_BasePet? m_followPet;

    // ---- orders

    public virtual void Move(Vector3 destination)
    {
        m_pMoveAim = destination;
        m_characterStatus?.Move();
    }

    public override void StartMove(Vector3 destination)
    {
        m_pMoveAim = destination;
        base.StartMove(destination);
        SetAnimatorCurSkillType(EActorSkill.Null, false);
    }

    public override void StopMove()
    {
        base.StopMove();
        m_pMoveAim = GetBodyPos();
    }

    public virtual bool MapNavigation(Vector3 destination)
    {
        if (!Navigation.Sample(destination, 1, out var ground)) return false;
        Move(ground);
        m_bOnAutoNavigation = true;
        return true;
    }

    public virtual Vector3[] GetNavPath() => m_motion.Live?.GetNavPath() ?? [];
    public virtual bool IsMoving() => GetStatus() == CharacterStatusEnum.MOVE;

    /// He has arrived where he is put.
    public virtual void SetPos(Vector3 position)
    {
        m_motion.Live?.SetPos(position);
        m_pMoveAim = GetBodyPos();
    }

    public Vector2 GetPosV2() => (m_noumenon ?? this).GetBodyPos() is var p ? new(p.X, p.Z) : default;

    public virtual void OnRockerMove(float x, float y)
    {
        if (new Vector3(x, 0, y) is var way && way.LengthSquared() > 1e-6f) Move(GetBodyPos() + Vector3.Normalize(way));
    }

    public void OnClickTerrain(Vector3 point)
    {
        GameHitEffectManager.Get()?.PlayEffect("eff_dianji_prefab", point, 50);
        Move(BesideBoss(point));
        m_bOnAutoNavigation = false;
        m_iNextMoveWaitTime = 5;
    }

    /// From a boss towards the camera.
    static Vector3 Front => Vector3.Normalize(CameraCtrl.m_vec3CameraPos with { Y = 0 });
    const float Before = 4;

    /// No hunter stands in a boss: the nearest place before him, where both are seen.
    static Vector3 BesideBoss(Vector3 point)
    {
        const float Reach = 8;
        if (GameMonsterManager.Get()?.GetMapBoss() is not { } boss || boss.IsBodyNull()) return point;
        var way = (point - boss.GetBodyPos()) with { Y = 0 };
        if (way.Length() >= Reach) return point;
        way += Front * Math.Max(0, Before - Vector3.Dot(way, Front));
        return boss.GetBodyPos() with { Y = point.Y } + Vector3.Normalize(way) * (Reach + .1f);
    }

    /// A boss may come where he stands.
    void MakeRoom()
    {
        if (!m_bSelf || !IsMainBody || isDead || GetStatus() is not (CharacterStatusEnum.IDLE or CharacterStatusEnum.ATTACK)) return;
        if (GetBodyPos() is var here && BesideBoss(here) is var place && place != here) Move(place);
    }

    /// Who fires by himself steps out of what a boss has marked, the shortest way, and stays before him and near. Small blows he takes.
    void Evade()
    {
        const float Stride = 1.5f, Farthest = 9, FacesHim = 13;
        const int Ways = 12;
        if (!m_bSelf || !IsMainBody || isDead || SeatNode?.m_bAutoFight != true || GetStatus() is not (CharacterStatusEnum.IDLE or CharacterStatusEnum.ATTACK or CharacterStatusEnum.PURSUE)) return;
        var here = GetBodyPos();
        if (GameMonsterManager.Get()?.GetMapBoss() is not { } boss || boss.IsBodyNull() || !boss.Threatens(here)) return;
        var his = boss.GetBodyPos();
        float reach = Math.Max(FacesHim, Vector3.Distance(here, his));
        int first = World.Current.Random.Range(0, Ways);
        for (float far = Stride; far <= Farthest; far += Stride)
            for (int way = first; way < first + Ways; way++)
            {
                var (z, x) = MathF.SinCos(way * MathF.Tau / Ways);
                if (!Navigation.Sample(here + new Vector3(x, 0, z) * far, .5f, out var place) || boss.Threatens(place)) continue;
                if (BesideBoss(place) != place || Vector3.Distance(place, his) > reach || Vector3.Dot(place - his, Front) < Before) continue;
                Move(place);
                return;
            }
    }

    public void CheckClick()
    {
        if (m_iNextMoveWaitTime > 0) m_iNextMoveWaitTime--;
        if (InteractiveManager.Get() is not { } pointer || pointer.HIT_3D_GO == null) return;
        string layer = Layers.Name(pointer.HIT_3D_GO.Layer);
        if (layer is "GameFish" or "GameBoss")
        {
            if (!IsMoving()) TouchManager.Get()?.ScreenPointToRay(pointer.HIT_3D_POINT);
        }
        else if (layer == "GameScene" && pointer.HIT_3D_POINT != m_pMoveAim) OnClickTerrain(pointer.HIT_3D_POINT);
    }

    /// The server says where another one is and where he is going. With the first word he is seen.
    public virtual void OnMove(Vector3 current, Vector3 aim)
    {
        if (IsBodyNull() || m_characterStatus is null) return;
        if (!m_bInit)
        {
            JumpTo(current with { Y = 0 });
            SetBodyActive(true);
            if (IsMainBody) NewPet();
            m_bInit = true;
            BattleLink.Tell("initPlayer", this);
        }
        aim.Y = m_pMoveAim.Y;
        if (Vector3.Distance(aim, m_pMoveAim) < SameAim) return;
        Move(aim);
    }

    void JumpTo(Vector3 place)
    {
        if (m_motion == null) return;
        m_motion.SetNavEnabled(false);
        SetPos(place);
        m_motion.SetNavEnabled(true);
    }

    // ---- reports

    void Report(Vector3 aim, int kind)
    {
        var here = GetBodyPos();
        BattleLink.Send(UDP_PLAYER_SYSNCH_INFO, new PlayerSysnchInfo
        {
            cMsgType = UDP_PLAYER_SYSNCH_INFO, cPos = (byte)m_iPos, cVirtualPos = (byte)m_iVirtualPos,
            iX = (int)(here.X * 100), iZ = (int)(here.Z * 100), iTargetX = (int)(aim.X * 100), iTargetZ = (int)(aim.Z * 100), iMoveType = kind,
        });
    }

    public void SendSysnchInfo()
    {
        if (!m_bSelf || bSysnch && Vector3.Distance(m_pMoveAim, m_pMoveAimSysnch) < SameAim) return;
        m_pMoveAimSysnch = m_pMoveAim;
        Report(m_pMoveAim, 0);
        (bSysnch, m_iSysnchTime) = (true, 0);
    }

    /// Says a few times more where it is, for those who have just come.
    public void ForceSysnchInfo()
    {
        for (int seconds = 5; seconds <= 30; seconds += 5) TimerManager.Get()?.AddEvent(() => bSysnch = false, seconds);
    }

    // ---- clones

    const double ComesBackWithin = 6;
    const float SeesTargetAgain = 16;
    const int StatusGone = 15;

    /// Of a clone, its main body; of a main body, its clones by their virtual places.
    public ZERER_BaseCharacter? m_noumenon, m_avatar0, m_avatar2, m_avatar3;
    public int m_iAvatarSafeCheck;
    public readonly Dictionary<int, long> m_avatarTargetList = [];
    public double m_fAvatarTargetSaveTime, m_fLastAvatarHideTime = double.MinValue;

    internal IEnumerable<ZERER_BaseCharacter> Clones
    {
        get
        {
            if (m_avatar0?.IsNormal() == true) yield return m_avatar0;
            if (m_avatar2?.IsNormal() == true) yield return m_avatar2;
            if (m_avatar3?.IsNormal() == true) yield return m_avatar3;
        }
    }

    public virtual void NoumenonInit(ZERER_BaseCharacter clone, int virtualPos)
    {
        switch (virtualPos)
        {
            case 0: m_avatar0 = clone; break;
            case 2: m_avatar2 = clone; break;
            case 3: m_avatar3 = clone; break;
            default: return;
        }
        RestoreAvatarTarget(clone);
    }

    public virtual void AvatarInit(ZERER_BaseCharacter mainBody)
    {
        if (IsMainBody || !m_bSelf || !m_bInit) return;
        m_noumenon = mainBody;
        if (mainBody.GetAvatarPosObj(m_iVirtualPos) is { } anchor) JumpTo(anchor.transform.Position);
        if (GetBodyTransform() is { } body && mainBody.GetBodyTransform() is { } main) body.Rotation = main.Rotation;
        m_bIsOnLock = mainBody.m_bIsOnLock;
        SendSysnchInfo();
    }

    public void SaveAvatarTarget(ZERER_BaseCharacter clone)
    {
        if (clone.attackTarget is null) return;
        m_avatarTargetList[clone.m_iVirtualPos] = clone.attackTarget.m_lLocalMonsterId;
        m_fAvatarTargetSaveTime = Time.Real;
    }

    /// Who comes back at once goes on where he was.
    public void RestoreAvatarTarget(ZERER_BaseCharacter clone)
    {
        if (!m_avatarTargetList.TryGetValue(clone.m_iVirtualPos, out long id) || Time.Real - m_fLastAvatarHideTime > ComesBackWithin) return;
        if (GameMonsterManager.Get()?.GetMonsterByLocalId(id) is { } monster && Vector3.Distance(monster.GetBodyPos(), clone.GetBodyPos()) <= SeesTargetAgain) clone.AttackMonster(monster);
    }

    public virtual void AvatarHide()
    {
        m_fLastAvatarHideTime = Time.Real;
        Log.Info("AvatarHide:" + m_fLastAvatarHideTime);
        m_avatar0 = m_avatar2 = m_avatar3 = null;
    }

    public void AvatarUpdate()
    {
        if (m_noumenon is null || !IsNormal()) return;
        AvatarSafeCheck();
        if (m_noumenon is not { } main || main.GetAvatarPosObj(m_iVirtualPos) is not { } anchor) return;
        var place = anchor.transform.Position;
        if (Vector3.Distance(place, GetBodyPos()) <= characterConfigInfo.attackeStartDistance) return;
        if (IsMoving() && Vector3.Distance(m_pMoveAim, place) < 1) return;
        ChangeAttackTarget(null);
        Move(place);
    }

    /// Without its status it does not stay.
    public void AvatarSafeCheck()
    {
        if (SeatNode?.Clones > 0) m_iAvatarSafeCheck = 0;
        else if (++m_iAvatarSafeCheck > StatusGone) Leave();
    }

    // ---- going away

    /// Without a status there is nothing to play first: it goes at once.
    public virtual void Leave()
    {
        ChangeAttackTarget(null);
        if (m_characterStatus is not null)
        {
            m_characterStatus.Leave();
            return;
        }
        hasLeft = true;
        Disable();
    }

    // ---- pets

    public virtual void NewPet()
    {
        m_followPet?.Destroy();
        m_followPet = null;
        if (SeatNode is not { } seat) return;
        PetGeneralInfo? last = null;
        foreach (var owned in seat.m_packPet)
        {
            if (owned.cStatusFlag != 1 || ZERER_Config.Need().petInfo.HasPet(owned.sPetID) != true) continue;
            last = new() { m_iPlayerPos = m_iPos, m_iType = owned.sPetID, m_iLevel = owned.cLevel };
            if (m_bSelf) seat.currentBattlePet = owned;
            if (ResLoader.TryGetAsset<GameObject>(ZERER_BasePet.GetAssetKey(last.m_iType)) is null) Tasks.Watch(AwaitPet(last.m_iType));
            else if (GamePetManager.Get()?.CreatePet(last) is { } pet) pet.SetFollowPlayer(this);
            else Log.Error($"Pet create failed:{last.m_iType}");
        }
        if (m_bSelf) BattleLink.Tell("equipPet", new object?[] { last });
    }

    /// Its package is on its way; or there is none.
    async Task AwaitPet(int type)
    {
        if (await ResLoader.LoadAssetAsync<GameObject>(ZERER_BasePet.GetAssetKey(type)) is null) Log.Error($"Pet create failed:{type}");
        else if (!IsBodyNull() && m_followPet is null) NewPet();
    }

    public virtual void ChangeMyPet(ZERER_BasePet? pet) => m_followPet = pet;
}
