namespace Client;

public enum SUPPORT_STATUS { NORMAL, ALREADY_SHOW, EXPLODED, DESTROY }

/// One call for help, from its first effect to its last. It counts its manager's steps from the beginning.
public abstract class ZERER_BaseSupport(ESupportClassType kind)
{
    protected const float StrikeRange = 6;

    public int m_iRoleId, m_iRoleLevel, m_iPos, m_iCurFrame, m_iPropId, m_iPower;
    public bool m_bSelf;
    public GameObject? m_body, m_parent;
    public Vector3 m_aimPos;
    public readonly ESupportClassType m_type = kind;
    public SUPPORT_STATUS m_status;

    public virtual void SetSupportInfo(SupportGeneralInfo record, GameObject parent)
    {
        (m_iPos, m_aimPos, m_iPropId, m_iPower) = (record.iPos, record.position, record.iPropId, record.iPower);
        m_bSelf = m_iPos == GDUtil.myPlay.m_iTableNumExtra;
        var role = (RoomLogic.At(m_iPos) as ZERER_GamePlayerNode)?.m_userRole;
        (m_iRoleId, m_iRoleLevel) = role == null ? (1, 1) : (role.usRoleID, role.ucRoleLevel);
        (m_parent, m_status, m_iCurFrame) = (parent, SUPPORT_STATUS.NORMAL, 0);
    }

    public virtual void Update() => m_iCurFrame++;

    public virtual void Destroy()
    {
        m_status = SUPPORT_STATUS.DESTROY;
        GiveBack(ref m_body);
    }

    public SUPPORT_STATUS GetStatus() => m_status;
    public ESupportClassType GetClassType() => m_type;

    // ---- for the kinds

    /// Where its player stands.
    protected Vector3 PlayerPos => GamePlayerManager.Get()?.GetCharacterByPos(m_iPos)?.GetBodyPos() ?? default;

    /// None when the content has no such effect; the support does its work all the same.
    protected GameObject? Load(string key, Vector3 place, bool shown)
    {
        if (ResLoader.TryLoadPrefabInstance(key, m_parent!.transform, true) is not { } effect) return null;
        effect.transform.Position = place;
        effect.transform.LocalScale = Vector3.One;
        effect.SetActive(shown);
        return effect;
    }

    protected static void Show(GameObject? effect, bool shown)
    {
        if (effect != null) effect.SetActive(shown);
    }

    protected static void GiveBack(ref GameObject? effect)
    {
        if (effect != null)
        {
            effect.SetActive(false);
            ResLoader.DestroyObject(effect);
        }
        effect = null;
    }

    /// Only its own player hears it.
    protected void PlaySound(string name)
    {
        if (m_bSelf) PlaySoundForAll(name);
    }

    protected static void PlaySoundForAll(string name) => SoundManager.Get()?.PlayAudioItem(name);

    protected static List<ZERER_BaseMonster> MonstersAround(Vector3 place) =>
        GameMonsterManager.Get()?.SearchMonsterAimInCircle(new Vector2(place.X, place.Z), StrikeRange) ?? [];

    /// The hit report: the record, then the monsters.
    protected static void Report(int type, object record, IEnumerable<ZERER_BaseMonster> victims) => ZERER_GamePlayerNode.Send(type, record, victims);
}
