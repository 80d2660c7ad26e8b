namespace Client;

/// A monster of the battle. The server creates, moves, hurts and kills it; the client shows that.
public partial class ZERER_BaseMonster : Actor
{
    public enum MonsterStatusEnum
    {
        Null, IDLE, PATROL, ATTACK, PURSUE, FREEZE, DEAD, ESCAPE, DESTROY, EXIT, SPECIAL, APPEAR, HURT, WEAK, ATTRACTED, ABNORMAL,
        NORMALATTRACTED, SPECIALIDLE,
    }

    public enum EMonsterDeathType { Alive = -1, Normal, Bomb, Electric, Attracted, PetSkill }

    public uint m_iMainId, m_iSubId, m_iGroupId;
    public long m_lLocalMonsterId;
    public int m_iMaxHp, m_iNowHp, m_iDelHp, m_iNewerGuideType;
    public MonsterGeneralInfo? generalInfo;
    public ZERER_ConfigMonsterInfoItem monsterInfo = new();
    public ZERER_ConfigMonsterAttackInfoItem? monsterAttackInfo;
    public ZERER_ConfigMonsterSoundInfoItem? monsterSoundInfo;
    public bool m_bBulletMonster;
    public int m_iDeadPos = -1, m_iDeadShotID;
    public long m_iDeadBet;
    public EMonsterDeathType m_iDeadType;
    public LogicFishDeadInfo m_deadInfo = new();
    public bool m_bHasDead;
    public List<LogicFishExtraDropInfo> m_lisExtraDropInfo = [];
    public int m_iGold, m_iCurSkillIndex, m_iAbnormalType = -1, m_iIsOnLock;
    public Vector3 m_vecBirthPos;
    public ZERER_BaseCharacter? attackTarget, m_pAttackMySelf;

    public override bool IsMonster() => true;
    public override bool IsTargetEnemy(Actor target) => target.IsPlayer();
    public override Actor? GetAttackTarget() => attackTarget;

    // ---- called by the field

    public virtual void Init(MonsterGeneralInfo record, GameObject parent) { }
    public virtual void LogicFastUpdate() { }
    public virtual void Disable() { }
    public virtual MonsterStatusEnum GetStatus() => MonsterStatusEnum.DESTROY;
    public virtual bool IsDestroyStatus() => true;
    public virtual bool IsDeadStatus() => false;
    public virtual bool IsSpecialStatus() => false;
    public MonsterStatusEnum GetNextStatus() => MonsterStatusEnum.Null;
    public virtual void AddStatus(EFishSpeStatus status) { }
    public virtual void RemoveStatus(EFishSpeStatus status) { }

    // ---- called by the road

    public virtual void Dead(LogicFishDeadInfo record, int seat, long bet, int shotId, bool taxFree, EMonsterDeathType type) { }
    public virtual void OnHPZeroDead() { }
    public virtual void AddExtraDrop(LogicFishExtraDropInfo drop) => m_lisExtraDropInfo.Add(drop);
    public void DropExtraItems() { }
    public virtual void DoPatrol(Vector3 target) { }
    public virtual void DoPursue(ZERER_BaseCharacter character) { }
    public virtual void DoAttack(ZERER_BaseCharacter character, int skillId) { }
    public virtual void DoEscape() { }
    public virtual void DoExit(Vector3 position, int type) { }
    public void DoAbnormal() { }
    public void DoAttracted(ZERER_Mystery? mystery) { }
    public void DoNormalAttracted(ZERER_BaseMonster? attractor, float speed) { }
    public virtual void ExitEff() { }

    // ---- called by characters and shots

    public virtual bool IsCanBeAttack() => false;
    public Vector2 GetPosV2() => GetBodyPos() is var p ? new Vector2(p.X, p.Z) : default;
    public virtual void OnLockedByPlayer(int kind) { }

    // ---- what shows replace

    public void ChangeStatus(MonsterStatusEnum status) { }
    public virtual void OnRealDead() { }
    public virtual void OnRealDeadAfter() { }
    public virtual void OnRealDeadAnimationEnd() { }
    public virtual void OnDeadUpdate() { }
    public virtual void HandleDrop() { }
    public void DropItems(bool dropGold) { }
    public virtual void OnSpecialStatusInit() { }
    public virtual void OnSpecialStatusUpdate() { }
    public List<LogicFishExtraDropInfo> GetDropInfoList(uint gold) => [];
    public void SendAddUiMoney() { }
    public virtual void PlayAttackAudio() { }
}
