namespace Client;

/// A player's hunter, or one of his clones.
public partial class ZERER_BaseCharacter : Actor
{
    public enum CharacterStatusEnum { IDLE = 1, MOVE, ATTACK, PURSUE, DEAD, SKILL, LEAVE, DESTROY, SPECIALIDLE }

    public int m_iSex, m_iUserId, m_iPos, m_iVirtualPos = 1, m_iMaxHp, m_iNowHp, m_iRoleId, m_iRoleLevel = 1;
    public bool m_bSelf, isDead;
    public List<GameObject> glowEffectList = [];
    public ZERER_BaseCharacter? m_noumenon, m_avatar0, m_avatar2, m_avatar3;
    public ZERER_BasePet? m_followPet;
    public bool m_bOnSkillUsed, m_bIsTransfer;
    public CharacterSkillID m_iSkillType;
    public CharacterStatusEnum m_lastStatus = CharacterStatusEnum.IDLE;
    public ZERER_BaseMonster? attackTarget;

    public override bool IsPlayer() => true;
    public override bool IsTargetEnemy(Actor target) => target.IsMonster();
    public override Actor? GetAttackTarget() => attackTarget;

    public Task Init(CharacterGeneralInfo record, GameObject parent) => Task.CompletedTask;
    public virtual void Disable() { }
    public virtual void Leave() { }
    public bool IsNormal() => false;
    public virtual CharacterStatusEnum GetStatus() => CharacterStatusEnum.IDLE;
    public void ChangeStatus(CharacterStatusEnum status) { }
    public virtual void AttackMonster(ZERER_BaseMonster monster) { }
    public virtual void OnShot(ZERER_BaseMonster monster) { }
    public void ChangeAttackTarget(ZERER_BaseMonster? monster) { }
    public void OnSkill(CharacterSkillID id) { }
    public ZERER_BaseCharacterSkill? GetSkill(CharacterSkillID id) => null;
    public ZERER_BaseMonster? GetNewAim() => null;
    public float attackEndDistance;
    public virtual bool IsOutOfAttackEndRange(Vector3 target, float range) => true;
    public Vector2 GetPosV2() => GetBodyPos() is var p ? new Vector2(p.X, p.Z) : default;
    public virtual void OnMove(Vector3 current, Vector3 aim) { }
    public virtual void SetPos(Vector3 position) { }
    public virtual void SetPause(bool pause) { }
    public virtual void ChangeBossCamera(bool inBossArea) { }
    public virtual void NewPet() { }
    public virtual void ChangeMyPet(ZERER_BasePet? pet) { }
    public bool InitWeapon() => false;
    public void InitHBREffect() { }
    public void RemoveHBREffect() { }
    public float PlayEnterHBRStatus() => 0;
    public void PlayDead() { }
    public void PlayRevive() { }
    public void OnClickTerrain(Vector3 point) { }
    public void OnAddStatus(int gunStatus) { }
    public void OnRemoveStatus(int gunStatus) { }
}
