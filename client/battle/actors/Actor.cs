namespace Client;

/// Base of every unit of the battle: monsters, characters and pets. It outlives its body, and the body its model.
public partial class Actor
{
    public int m_iType, m_iModelType;
    protected ZERER_MonsterReferenceNode? m_referenceNode;
    public bool hasGoldDrop;
    public GameObject? m_pBodyInfo;
    public BoxCollider? mBoxCollider;
    public ZERER_Motion? m_motion;
    public float mMoveSpeed = 5;
    public Vector3 m_pMoveAim, m_pMoveAimSysnch;
    public bool bSysnch;
    public ActorModel? mModel;
    public ActorModelInfo mModelInfo = new();
    public int roleModelLevel, roleModelVirtualType;
    protected bool mIsVisible = true;

    public ZERER_MonsterReferenceNode? referenceNode => m_referenceNode.Live;
    public bool isVisible => mIsVisible;

    // ---- what a kind of unit answers for itself

    public virtual bool IsSelf() => false;
    public virtual bool IsSelfPet() => false;
    public virtual bool IsBoss() => false;
    public virtual bool IsSpecialSkill() => false;
    public virtual bool IsMonster() => false;
    public virtual bool IsPet() => false;
    public virtual bool IsPlayer() => false;
    public virtual bool IsTargetEnemy(Actor target) => false;
    public virtual Actor? GetAttackTarget() => null;
    public virtual void LogicUpdate() { }
    public virtual void SetReviveParam() { }
    public virtual string GetAssetKey() => "";
    public virtual void StartMove(Vector3 destination) { }
    public virtual void StopMove() { }
    public virtual ZERER_BaseShot? CreateBullet(Actor? target, GameObject? main, GameObject? hit, Transform? slot, int skillType) => null;
    public virtual ZERER_BaseShot? CreateBullet(Actor? target) => null;
    public virtual int GetBulletShotType() => 0;
    public virtual void OnBulletInit(ZERER_BaseShot shot) { }
    public virtual int GetBulletNetType() => 0;
    public virtual void Hurt(Actor? attacker, ZERER_BaseShot shot) { }
    public virtual void PlayBulletCollisionAudio() { }
    public virtual void SetWeaponVisiable(bool visible) { }
    public virtual Transform? GetWeaponBulletSlot(int index) => null;
    public virtual void OnCollision(ZERER_BaseShot shot, Actor? target) { }
    public virtual void NormalAttack(GameObject? attack, GameObject? net) { }
    public virtual void NormalAttack(GameObject? attack, GameObject? net, Transform? slot, int skillType) { }
    public virtual void WeaponNormalAttack(bool knockBack, int index) { }
    public virtual void ShowBuff(int number, bool show) { }
    public virtual void SendAttackFar(ZERER_BaseMonster user) { }
    public virtual void PlayAttackEffect(ZERER_BaseMonster user) { }
    public virtual void CloseAttackEff() { }
    public virtual void HitEff(ZERER_BaseMonster monster, Vector3 attackPos, int duration, GameObject? parent) { }

    // ---- body

    public bool InitBody(GameObject parent) => false;
    public bool IsBodyNull() => m_pBodyInfo == null;
    public void SetBodyActive(bool active) { }
    public Vector3 GetBodyPos() => m_pBodyInfo == null ? default : m_pBodyInfo.transform.Position;
    public void SetBodyPos(Vector3 position) { }
    public Transform? GetBodyTransform() => null;
    public void InitMotion(bool isSelf) { }
    public void InitSkillPart() { }
    public void SetMoveSpeed(float speed) { }
    public void SetNavEnable() { }
    public bool IsInScreen() => false;
    public bool IsPrefabLoadIgnored() => false;
    public void TurnToTargetPos(Vector3 position) { }
    public void TurnToTargetPos(Transform? target) { }
    public void OnDied() { }
    public void OnRevive() { }
    public void TriggerModelEvent(int eventType) { }
    public ZERER_MonsterSkillReferenceNode? GetCurSkillReferenceNode(int skillIndex) => null;

    // ---- places on the body

    public Transform? FindSlot(string path) => null;
    public Transform? GetSlotCenter() => null;
    public Transform? GetSlotAttacked() => null;
    public Transform? GetSlotSkillPos() => null;
    public Transform? GetBulletTargetSlot() => null;
    public Transform? GetSlotEffectBuff() => null;
    public Transform? GetSlotEffectBuffShort() => null;
    public Transform? GetMonsterAttackedSlot() => null;
    public Transform? GetMonsterAttackedSlot1() => null;
    public GameObject? GetRandAttackPoint() => null;
    public int GetThrowGourdPoint() => 1;
    public Vector3 GetCenterPos() => default;
    public Vector3 GetPetFollowPos() => default;
    public GameObject? GetAvatarPosObj(int virtualSeat) => null;
    public bool IsLostGameObject() => true;
    public void SetNormalEffectVisible(bool visible) { }
    public void SetDeadEffectVisible(bool visible) { }
    public void SetSelectCircleVisible(bool visible) { }
    public void SetSlotEffectBuffVisible(bool visible) { }
    public void SetSlotEffectBuffShortVisible(bool visible) { }
    public void SetSlotShotEffectVisible(bool visible) { }
    public void SetSlotShotKbEffectVisible(bool visible) { }
}
