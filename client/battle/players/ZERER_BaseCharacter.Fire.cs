namespace Client;

// From the gate to the hit: may it shoot, what leaves the weapon, and what the server hears of it.
public partial class ZERER_BaseCharacter
{
    const int SplitArrow = (int)CharacterSkillID.SplitArrow, HighRateRoom = 93;

    public bool m_bPause;

    public virtual void SetPause(bool pause)
    {
        if (m_bPause) Idle();
        m_bPause = pause;
        if (IsMainBody)
            foreach (var clone in Clones) clone.SetPause(pause);
    }

    // ---- the gate

    /// Asked before each order and each round. A refusal says why.
    public bool TryShot()
    {
        if (m_bSelf && ShowStage.Get()?.HasPicture == true) return false;
        if (m_bPause || (m_noumenon ?? this).isDead || m_bIsTransfer && !IsTransferCanceable()) return false;
        if (InTeamTutorial || IsIn(LevelStartor.EDomain.ChallengeBoss)) return true;
        if (m_myPlayer is not { } me) return false;
        switch (me.JudgeLeaveGame())
        {
            case 0:
                return true;
            case 2:
                if (IsMainBody) LowerBet(me);
                break;
            case 5:
                if (Room?.IsPowerRoom() == true) ZERER_LuaUIAlertPanel.GetInstance().ShowMessage("星粹数量不足！", 5);
                else InsideMsgUtil.SendInsideMsg("pg", null, "");
                ChangeAttackTarget(null);
                BattleLink.Send(UDP_BROKE_REQ, new BrokeReq { cMsgType = UDP_BROKE_REQ, cPos = (byte)me.m_iTableNumExtra });
                break;
            case 17:
                ZERER_LuaUIAlertPanel.GetInstance().ShowMessage("当前星源不足，可前往个人仓库提取星源转换星源继续游戏哦！", 5);
                StopFire();
                break;
            case 18:
                if (me.m_iMatchCurState == 2) LuaGlobalFunc.ShowTip("大奖赛已结束");
                else if (me.m_iMatchCurState == 0) LuaGlobalFunc.ShowTip("大奖赛未开始");
                else if (me.m_iMatchLeftShotNum >= 1) LuaGlobalFunc.ShowTip("当前星源不足以进行攻击");
                StopFire();
                break;
        }
        return false;
    }

    /// Without the clones that the gate has taken he may be able to pay more than he did: his bet does not rise by that.
    static void LowerBet(ZERER_GamePlayerNode me)
    {
        var tables = ZERER_Config.Need();
        int wanted = Room?.IsHighRateRoom() != true ? tables.betInfo.GetBetLowerThanValue(me) : tables.roomInfo.GetRoomInfo(HighRateRoom)?.minBet ?? 0;
        if (wanted < me.GetMyBet()) me.ChangeBetReq((uint)Math.Max(0, wanted));
    }

    void StopFire()
    {
        ChangeAttackTarget(null);
        BattleLink.Tell("stopAutoFire", 0);
    }

    // ---- the animation's moment

    public override void WeaponNormalAttack(bool knockBack, int index)
    {
        if (weaponModels.Count == 0) Log.Error("武器缺少WeaponModel组件 无法获取子弹信息 不能正常发射子弹");
        else if (weaponModels.ElementAtOrDefault(index).Live is { } weapon)
            NormalAttack(knockBack ? weapon.kbArrow : weapon.mainArrow, knockBack ? weapon.kbHit : weapon.mainHit, weapon.slot, 0);
    }

    public override void NormalAttack(GameObject? attack, GameObject? net) => NormalAttack(attack, net, GetSlotSkillPos(), 0);

    public override void NormalAttack(GameObject? attack, GameObject? net, Transform? slot, int skillType)
    {
        if (attackTarget is not { } target) return;
        if (m_bSelf && skillType is not ((int)CharacterSkillID.AccurateArrow or (int)CharacterSkillID.ArrowRain))
        {
            m_followPet?.TryAttack(target);
            GetSkill(CharacterSkillID.SplitArrow)?.WantUseSkill();
        }
        SetSlotShotEffectVisible(false);
        SetSlotShotKbEffectVisible(false);
        if (target.GetRandAttackPoint() is { } point) SetSlotShotEffectLookAt(point.transform);
        SetSlotShotEffectVisible(true);
        CreateBullet(target, attack, net, slot, skillType);
    }

    public override ZERER_BaseShot? CreateBullet(Actor? target, GameObject? main, GameObject? hit, Transform? slot, int skillType)
    {
        if (SeatNode is not { } seat || GameShotManager.Get() is not { } shots) return null;
        var record = shots.shotGeneralInfoPool.New();
        record.Rest();
        (record.m_start, record.m_iLockShot, record.m_iSkillType) = (slot.Live?.Position ?? GetBodyPos(), seat.bContainLockFishStatus() ? 1 : 0, skillType);
        (record.m_callback, record.owner, record.target, record.m_shot, record.m_net) = (null, this, target, main, hit);
        return shots.CreateShot(record);
    }

    public override ZERER_BaseShot? CreateBullet(Actor? target)
    {
        string kind = SeatNode?.GetViolentShotMultiplier() >= 2 ? "_kb" : "";
        return CreateBullet(target, ResLoader.GetAssetPrefab($"shot_{GetBulletShotType()}{kind}_prefab"), null, GetSlotSkillPos(), 0);
    }

    // ---- what the server hears

    public override void OnBulletInit(ZERER_BaseShot shot)
    {
        if (shot.bullet is not { fakeBullet: false } bullet) return;
        if (m_iPos == GDUtil.myPlay.m_iTableNumExtra)
        {
            if (bullet.isSpecial) return;
            GameMessageSender.Get()?.SendUdpShotReqDef(m_iVirtualPos, shot.m_iShotId);
        }
        else if (InTeamTutorial || IsIn(LevelStartor.EDomain.ChallengeBoss))
            GameMessageSender.Get()?.SendUdpShotNetReqDef(shot.target as ZERER_BaseMonster, shot.m_iShotId);
        else return;
        if (SeatNode is { } seat) seat.m_dicShotMoneyHistroy[(int)shot.m_iShotId] = seat.GetOneShotCost();
    }

    public override void OnCollision(ZERER_BaseShot shot, Actor? target)
    {
        if (shot.bullet is { fakeBullet: true } || m_iPos != GDUtil.myPlay.m_iTableNumExtra) return;
        if (shot.bullet is { isSpecial: true })
        {
            var victims = shot.m_iSkillType == SplitArrow ? (GetSkill(CharacterSkillID.SplitArrow) as ZERER_CharacterSkillSplitArrow)?.ShowHitEffect() : null;
            m_myPlayer?.SendUseNewSkill((CharacterSkillID)shot.m_iSkillType, victims);
        }
        else if (m_myPlayer?.m_dicShotMoneyHistroy.ContainsKey((int)shot.m_iShotId) == true)
            GameMessageSender.Get()?.SendUdpShotNetReqDef(target as ZERER_BaseMonster, shot.m_iShotId);
    }
}
