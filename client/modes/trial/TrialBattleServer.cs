using static Client.GameInsideMessageType;
using static Client.ZERER_BaseMonster;

namespace Client;

/// The battle server of both trials: every hit hurts the same, and props and skills are granted as they are asked for.
public abstract class TrialBattleServer(string luaFile, TrialGameMain game) : LocalBattleServer(luaFile, game)
{
    const int HitDamage = 225;
    const int Ice = 309, Lock = 310;

    /// 10 s frozen: status 5, standing still.
    const byte FrozenFor = 10;
    const uint Frozen = 0x0B240000;

    TrialGameMain Game => (TrialGameMain)main!;
    public void SetChallengeBossGameMain(TrialGameMain? game) => main = game;

    /// Skills, pursuit and attack know the trials' monsters by this sub id.
    static ZERER_BaseMonster? Monster(uint mainId) => GameMonsterManager.Get()?.GetMonster(mainId, 1);

    // ---- hits

    protected virtual bool RestsAfterKill => true;

    public void ShotMonster(List<object> objs, int bType)
    {
        if (TargetOf(objs, out _) is not { } monster || !Hurt(monster, HitDamage)) return;
        monster.ChangeStatus(MonsterStatusEnum.DEAD);
        SayHp(monster, 0);
        PlayUIMonsterDead(monster);
        ConvertLocalToNetMsg(bType, objs);
        Rest(RestsAfterKill);
        ShowMoney(monster);
    }

    protected override void PayInstantKill(ZERER_BaseMonster monster) => SaySpecialKill(monster, new int[]?[3], 0, 0);

    /// Some monsters pay on the screen, by a table.
    public void PlayUIMonsterDead(ZERER_BaseMonster monster)
    {
        if (ZERER_Config.Get()?.bossChallengeUIMonsterInfo.FindData(monster.monsterInfo.baseMonsterType, ZERER_GlobalData.curBossChallengeRewardNum) is not { } pay) return;
        SaySpecialKill(monster, [Eight(pay.fishValue1), Eight(pay.fishValue2), Eight(pay.fishValue3)], (int)pay.totalBet, 0);
    }

    static int[]? Eight(StringVariable values) => values.intArr is { Length: 8 } eight ? eight : null;

    /// False without a stage: then nothing more is to be counted.
    bool ShowMoney(ZERER_BaseMonster monster)
    {
        if (ZERER_Config.Get()?.bossChallenge.Find(ZERER_GlobalData.bossChallengeLastFinishId + 1) is not { } stage)
        {
            Log.Error("挑战boss关卡配置获取失败，请检查id和配置是否正确");
            return false;
        }
        Tell(ADD_UIMONEY, new AddUIMoneyInfo
        {
            iUIMoneyType = 1, iFishBet = ZERER_Config.Get()!.bossChallengeMonsterWave.GetPoint(ZERER_GlobalData.curBossChallengeWaveId, monster.monsterInfo.monsterType),
            iPlayerBet = stage.lockBit, iMonsterType = monster.m_iType, iPos = monster.m_iDeadPos, vMonsterPos = monster.GetBodyPos(),
        });
        Count(monster.m_iType);
        return true;
    }

    public void FreezeMonster(List<object> objs, int bType)
    {
        foreach (var entry in objs.Skip(1).Cast<UdpShotDeadFishInfoDef>())
            if (GameMonsterManager.Get()?.GetMonster(entry.iFishMainID, entry.cFishSubID) != null)
                tableItem!.m_fishSpeStatusData.AddFishSpeStatus(new() { iMainID = entry.iFishMainID, cSubID = entry.cFishSubID, cContinuedTime = FrozenFor, iExtraData = Frozen });
    }

    // ---- requests

    public void OnRecvInterceptRPGMsg(object obj, int bType)
    {
        switch (bType)
        {
            case UDP_USE_PROP_REQ: UseProp((UsePropReq)obj); break;
            case UDP_USE_SKILL_REQ: UseSkill((UseSkillReqDef)obj); break;
            case UDP_MONSTER_WANT_PURSUE_REQ:
                if (Monster(((MonsterWantPursueReqDef)obj).iMainID) is { } hunter && Self is { } prey) hunter.DoPursue(prey);
                break;
            case UDP_MONSTER_WANT_ATTACK_REQ:
                if (Monster(((MonsterWantAttackReqDef)obj).iMainID) is { } striker && Self is { } target) Strike(striker, target);
                break;
        }
    }

    void UseProp(UsePropReq use)
    {
        Log.Info("使用的propId:" + use.iPropID);
        if (use.iPropID == Lock) SetGunStatus(true, (int)EGunStatus.GUNBASE_LOCKFISH_STATUS);
        if (use.iPropID != Ice || GameSupportManager.Get() is not { } supports) return;
        var ice = supports.GetidleSupportGeneral();
        (ice.iPos, ice.iPropId, ice.iPower, ice.supportType, ice.uiSkillIceInfo) = (0, Ice, (ushort)Me.GetShotMainID(), ESupportClassType.SUPPORT_SKILL_ICE, 0);
        supports.AddSupportGeneralInfo(ice);
    }

    void UseSkill(UseSkillReqDef use)
    {
        int skill = use.cSkillId;
        bool mine = use.cPos == Me.m_iTableNumExtra;
        Log.Info($"UDP_USE_SKILL_NOTICE, pos: {use.cPos}, skillID: {skill}");
        if (mine) Me.useSkillTime = 0;
        Log.Info("道具技能使用成功");
        switch (skill)
        {
            case 112 or 113 when mine && Me.m_iCurSpecialGunSP == Me.m_iSpecialGunMaxSp: Me.m_iCurSpecialGunSP = 0; break;
            case 104 or 105 or 108 or 114: Grant(Me.GetAvatarStatusInChallengeBoss()); break;
            case 106 or 107 or 109 or 115: Grant(Me.GetViolentStatusInChallengeBoss()); break;
        }
        if (mine) Tell(USE_SKILL_SUCCESS, new[] { skill });
    }

    void Grant(int status)
    {
        SetGunStatus(true, status);
        SetGunStatus(true, (int)EGunStatus.GUNBASE_LOCKFISH_STATUS);
    }

    // ---- the hunter's skills

    public void OnRecvInterceptObjsRPGUnionMsg(List<object> objs, int bType)
    {
        switch (Bytes(objs, UDP_BY_UNION_MSG)[1])
        {
            case UDP_WANT_USE_NEW_SKILL_REQ when objs.Count > 1: BeginSkill((WantUseNewSkillReq)objs[0], (UdpShotDeadFishInfoDef)objs[1]); break;
            case UDP_USE_NEW_SKILL_REQ: HitWithSkill((UseNewSkillReq)objs[0], [.. objs.Skip(1).OfType<UdpShotDeadFishInfoDef>()]); break;
        }
    }

    static int FunctionOf(int skill) => ZERER_Config.Get()!.skillInfo.GetSkillFuncId(skill, 0);

    void BeginSkill(WantUseNewSkillReq want, UdpShotDeadFishInfoDef aim)
    {
        if (Monster(aim.iFishMainID) is not { } monster || monster.IsDeadStatus()) return;
        int function = FunctionOf(want.usSkillId);
        if (Enum.IsDefined((CharacterSkillID)function) && function != 0) Self?.OnSkill((CharacterSkillID)function);
        Tell(USE_SKILL_SUCCESS, new[] { function, 0 });
    }

    static void LeaveSkill()
    {
        if (Self is not { } hunter) return;
        hunter.SetMoveSpeed(hunter.mMoveSpeed);
        hunter.m_bOnSkillUsed = false;
        hunter.SetAnimatorCurSkillType(EActorSkill.Null, false);
        if (hunter.GetStatus() == ZERER_BaseCharacter.CharacterStatusEnum.SKILL) hunter.ChangeStatus(hunter.m_lastStatus);           // he may walk by now
        hunter.SetPause(false);
    }

    void HitWithSkill(UseNewSkillReq use, UdpShotDeadFishInfoDef[] entries)
    {
        LeaveSkill();
        int function = FunctionOf(use.usSkillId);
        uint[] damages = (CharacterSkillID)function switch
        {
            CharacterSkillID.AccurateArrow => Game.accurateArrowDamage,
            CharacterSkillID.ArrowRain => Game.arrowRainDamage,
            CharacterSkillID.SplitArrow => Game.splitArrowDamage,
            _ => [0],
        };
        int damage = (int)damages[Math.Clamp(Me.GetSkillLevel(use.usSkillId) - 1, 0, damages.Length - 1)];

        foreach (var entry in entries)
        {
            if (Monster(entry.iFishMainID) is not { m_iNowHp: > 0 } monster) continue;             // it is dying already
            monster.m_pAttackMySelf = Self;
            if (damage < monster.m_iNowHp)
            {
                SayHp(monster, (uint)(monster.m_iNowHp - damage), function);
                continue;
            }
            SayHp(monster, 0, function);
            monster.ChangeStatus(MonsterStatusEnum.DEAD);
            PlayUIMonsterDead(monster);
            monster.m_iNowHp = 0;
            SayKill(monster, entry.iRewardGold);
            Rest(false);
            if (!ShowMoney(monster)) return;
        }
    }
}

public sealed class RoleExperienceMediator(string luaFile, RoleExperienceGameMain game) : TrialBattleServer(luaFile, game)
{
    public RoleExperienceGameMain mRoleExperienceGameMain => (RoleExperienceGameMain)main!;
}

public sealed class ChallengeBossMediator(string luaFile, ChallengeBossGameMain game) : TrialBattleServer(luaFile, game)
{
    public ChallengeBossGameMain mChallengeBossGameMain => (ChallengeBossGameMain)main!;

    protected override bool RestsAfterKill => false;
}
