namespace Client;

// The pet's attacks: the server grants and charges each.
public partial class ZERER_BasePet
{
    /// Money for this many shots of the pet more than its power has to be there.
    const int Reserve = 5;

    /// Seconds, counted up to the cooldown.
    public int m_iAttackCD;
    public float m_iAttackCDCount;
    /// Percent.
    public int m_iAttackRate;
    public int m_iPower;
    public ZERER_BaseMonster? AttackAim;
    /// A bomb is pending or under way.
    public bool pauseAttack;

    public override Actor? GetAttackTarget() => AttackAim;
    public virtual void SetPauseAttack(bool pause) => pauseAttack = pause;

    public virtual void UpdatePetLevel(int level)
    {
        m_iLevel = level;
        m_iAttackCD = Table?.GetAttackCD(m_iType, level) ?? 1;
        m_iAttackRate = Table?.GetAttackRate(m_iType, level) ?? 0;
        m_iPower = Table?.GetPetPower(m_iType, level) ?? 1;
        m_iAttackCDCount = 0;
    }

    // ---- asking for it

    /// Its hunter attacks: perhaps it helps.
    public virtual void TryAttack(ZERER_BaseMonster? monster)
    {
        if (!IsOfMySeat || MyNode is not { } me || monster == null || pauseAttack || !monster.IsCanBeAttack()) return;
        AttackAim = monster;
        if (me.GetMoney() < (long)me.GetMyBet() * (m_iPower + Reserve) || m_iAttackCDCount < m_iAttackCD) return;
        if (World.Current.Random.Range(0, 100) >= m_iAttackRate) return;
        m_iAttackCDCount = 0;
        WantAttack(monster);
    }

    public virtual void WantAttack(ZERER_BaseMonster monster) => ZERER_GamePlayerNode.Send(GameNetProtocolUdp.UDP_BY_UNION_MSG, new GameNetProtocolUdp.NewPetWantAtkReq
    {
        cMsgType = GameNetProtocolUdp.UDP_BY_UNION_MSG,
        cSubMsgType = GameNetProtocolUdp.UDP_BY_NEW_PET_WANT_ATK_REQ,
        cPos = (byte)Seat,
        usPetID = (ushort)m_iType,
        uiBetValue = (uint)(MyNode?.GetMyBet() ?? 0),
        ucFishNum = 1,
    }, [monster]);

    /// Granted, for a pet of any seat. The first monster counts; it may have died meanwhile.
    public virtual void Attack(List<ZERER_BaseMonster?> monsters)
    {
        if (monsters.Count == 0) return;
        AttackAim = monsters[0];
        if (AttackAim?.IsCanBeAttack() != true) return;
        TurnToTargetPos(AttackAim.GetBodyTransform());
        m_iCurSkillIndex = 0;
        m_status?.Attack();
    }

    // ---- the effects on its body

    public virtual void AttackEff()
    {
        if (GetCurSkillReferenceNode() is { } part) ComponentExtension.ReActive(part.gameObject);
    }

    public virtual void HideAttackEff() => GetCurSkillReferenceNode()?.gameObject.SetActive(false);
    public ZERER_MonsterSkillReferenceNode? GetCurSkillReferenceNode() => GetCurSkillReferenceNode(m_iCurSkillIndex);

    // ---- shots

    /// The attack's animation has come to where it shoots.
    public void SendShot(GameObject? main, GameObject? hit, Transform? slot)
    {
        var target = m_iCurSkillIndex != 0 ? m_skillAttackAim : AttackAim;
        if (target == null || target.IsBodyNull()) return;
        TurnToTargetPos(target.GetBodyTransform());
        CreateBullet(target, main, hit, slot, 0);
    }

    public virtual void SendShot(ZERER_BaseMonster? monster) => CreateBullet(monster ?? AttackAim);

    public override ZERER_BaseShot? CreateBullet(Actor? target)
    {
        var part = GetCurSkillReferenceNode();
        var main = part != null && part.goEffShot != null ? part.goEffShot : ResLoader.TryGetAsset<GameObject>($"petShot_{m_iType}_1_prefab");
        return CreateBullet(target, main, part.Live?.goEffNet, GetSlotSkillPos(), 0);
    }

    public override ZERER_BaseShot? CreateBullet(Actor? target, GameObject? main, GameObject? hit, Transform? slot, int skillType)
    {
        if (target == null || GameShotManager.Get() is not { } shots) return null;
        var isBomb = m_iCurSkillIndex == BombSkill;
        var record = shots.shotGeneralInfoPool.New();
        record.Rest();
        (record.owner, record.target, record.m_start) = (this, target, slot == null ? GetBodyPos() : slot.Position);
        (record.m_shot, record.m_net) = (main, hit);
        record.m_iSkillType = isBomb ? m_iWeaponFuncID : 0;
        record.m_callback = isBomb && IsOfMySeat ? OnSkillHit : null;
        if (isBomb && !IsOfMySeat) ShowOthersBombMoney();
        var shot = shots.CreateShot(record);
        if (shot is { initFlag: false }) shot.m_callback = null;
        return shot;
    }

    public override int GetBulletShotType() => m_iType;
    public override void OnBulletInit(ZERER_BaseShot shot) => shot.m_fSpeed = Table?.GetShotSpeed(m_iType) ?? 1;
    public override void PlayBulletCollisionAudio() => SoundManager.Get()?.PlayAudioItem($"sound_pet_hit_{m_iType}");

    /// Bombs have a report of their own.
    public override void OnCollision(ZERER_BaseShot shot, Actor? target)
    {
        if (!IsSelfPet()) return;
        if (shot.m_iSkillType > 0) shot.m_callback?.Invoke(shot);
        else GameMessageSender.Get()?.SendNewPetAtkReq(target as ZERER_BaseMonster ?? AttackAim, m_iType);
    }

    /// The pet's own sound for an attack, or the one that is named after it.
    internal void PlayAttackSound(int index, string otherwise)
    {
        if (!IsOfMySeat) return;
        var own = "";
        SoundManager.Get()?.PlayAudioItem(ZERER_Config.Get()?.monsterSoundInfo.TryGetSoundAttack(m_iType, index, out own) == true ? own : otherwise);
    }
}
