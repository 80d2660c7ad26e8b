/*
 * Turns queued support records into live effects and steps them until they end. A record is taken
 * from the idle queue, filled in and queued. OnUpdate then drains the queue, gets a support object
 * for each record by kind, and updates the live ones. Finished supports go onto a stack for their
 * kind and are set up again for a later record. SupportBulletSelect stands apart from this: it
 * only sends the request for fire, and the support itself comes from a queued record.
 */
namespace Client;

/// Owns what players call to their help: fire from the sky, ice, a gourd. The server says when; each lives for a few seconds.
public sealed class GameSupportManager : GameContainManager<GameSupportManager>
{
    public readonly List<ZERER_BaseSupport> m_lisSupports = [];
    /// <summary>
    /// Stacks are keyed by GetClassType. A reused object keeps its old fields until SetSupportInfo
    /// runs again, so each kind must set there whatever it relies on.
    /// </summary>
    public readonly Dictionary<ESupportClassType, Stack<ZERER_BaseSupport>> m_dicIdleSupports = [];
    public readonly Queue<SupportGeneralInfo> m_queSupportGeneralInfos = new(), m_queIdleSupportGeneralInfos = new();
    public readonly SupportBulletSelect m_supportBulletSelect = new();
    [NotAuthored] public GameObject? m_supportContain;

    public override void OnStep() => TickFrame();

    // ---- what is asked for

    public SupportGeneralInfo GetidleSupportGeneral()
    {
        var record = m_queIdleSupportGeneralInfos.TryDequeue(out var spare) ? spare : new();
        // The count and the way of use survive this, so whoever fills a reused record must set
        // both when its kind reads them.
        record.Rest();
        return record;
    }

    public void ReturnSupportGeneralInfo(SupportGeneralInfo record) => m_queIdleSupportGeneralInfos.Enqueue(record);

    /// It begins at the next step.
    public void AddSupportGeneralInfo(SupportGeneralInfo record) => m_queSupportGeneralInfos.Enqueue(record);
    /// <summary>
    /// Null means that the queue is empty, which is what ends the loop in OnUpdate.
    /// </summary>
    public SupportGeneralInfo? GetSupportGeneralInfo() => m_queSupportGeneralInfos.TryDequeue(out var record) ? record : null;
    public void ClearSupportGeneralInfo() => m_queSupportGeneralInfos.Clear();

    public void StartSupportBulletSelect(int prop, int count, float x, float z) => m_supportBulletSelect.Start(prop, count, new Vector3(x, 0, z));

    // ---- step by step

    public override void OnUpdate()
    {
        while (GetSupportGeneralInfo() is { } record)
        {
            AddSupport(record);
            /// <summary>
            /// The record can be handed out again from here on, so a support must copy its values
            /// in SetSupportInfo and not keep the record.
            /// </summary>
            ReturnSupportGeneralInfo(record);
        }
        // The index moves on only past a support that stays. With A, B, C and B finished at index
        // 1, C slides to index 1 and is still updated in this pass.
        for (var i = 0; i < m_lisSupports.Count;)
        {
            var support = m_lisSupports[i];
            // A false result from Guard leads to Destroy, whose DESTROY status takes the support
            // off the list in this same pass.
            if (!Guard(support, static support => support.Update())) Guard(support, static support => support.Destroy());
            if (support.GetStatus() != SUPPORT_STATUS.DESTROY) i++;
            else
            {
                m_lisSupports.RemoveAt(i);
                if (!m_dicIdleSupports.TryGetValue(support.GetClassType(), out var idle)) m_dicIdleSupports[support.GetClassType()] = idle = new();
                idle.Push(support);
            }
        }
    }

    public void AddSupport(SupportGeneralInfo record)
    {
        // The pattern fails both for a kind with no stack yet and for an empty stack; either way a
        // new object is made.
        var support = m_dicIdleSupports.GetValueOrDefault(record.supportType) is { Count: > 0 } idle ? idle.Pop() : Make(record.supportType);
        if (support == null)
        {
            Log.Error($"There is no support of the kind {record.supportType}");
            return;
        }
        if (m_supportContain == null) m_supportContain = new GameObject("supportContain");
        support.SetSupportInfo(record, m_supportContain);
        m_lisSupports.Add(support);
    }

    /// <summary>
    /// A new kind needs an arm here, and its class must pass the same kind to the base constructor,
    /// or it would be put on another kind's idle stack.
    /// </summary>
    static ZERER_BaseSupport? Make(ESupportClassType kind) => kind switch
    {
        ESupportClassType.SUPPORT_SKILL_ICE => new RPG_SupportSkillIce(),
        ESupportClassType.SUPPORT_BULLET => new RPG_SupportBullet(),
        ESupportClassType.SUPPORT_NUCLEAR => new RPG_SupportNuclear(),
        ESupportClassType.SUPPORT_GUARD => new RPG_SupportGourd(),
        _ => null,
    };
}

public enum ESupportClassType
{
    /// <summary>
    /// Values follow the order, from 0 for SUPPORT_BASE to 9 for SUPPORT_SKILL_ICE; a member put in
    /// between shifts those after it.
    /// </summary>
    SUPPORT_BASE, SUPPORT_BOMBER, SUPPORT_LOGISTIC, SUPPORT_FIGHTER, SUPPORT_GUARD, SUPPORT_MINE, SUPPORT_NUCLEAR, SUPPORT_BULLET,
    SUPPORT_MAGIC_LAMP, SUPPORT_SKILL_ICE,
}

/// What is known of a support before it is made.
public sealed class SupportGeneralInfo
{
    /// Where it strikes.
    public Vector3 position;
    public ESupportClassType supportType;
    public int iPos, iPropId, iPropNum;
    /// Ice: the number that its notice gave.
    public int iPower;
    public int iAimFishType, iAimFishMainID, iAimFishSubID;
    public uint uiSkillIceInfo;
    public byte cUsetype;

    /// All but the count and the way of use.
    public void Rest()
    {
        position = default;
        supportType = ESupportClassType.SUPPORT_BASE;
        iPos = iPropId = iPower = iAimFishType = iAimFishMainID = iAimFishSubID = 0;
        uiSkillIceInfo = 0;
    }
}

/// Asks the server for support fire on a place.
public sealed class SupportBulletSelect
{
    /// Marks the place when the scripts have made one.
    public GameObject? m_body, m_parent;
    public int m_iPropId, m_iPropNum = 1;

    public string GetAssetKey() => "eff_buff_2_prefab";

    public void Start(int prop, int count, Vector3 target)
    {
        if (m_body != null)
        {
            m_body.SetActive(false);
            ResLoader.DestroyObject(m_body);
            m_body = null;
        }
        (m_iPropId, m_iPropNum) = (prop, count);
        // The casts drop the fraction toward zero: 3.9 is sent as 3 and -3.9 as -3. Without an own
        // player node nothing is sent.
        GDUtil.myPlayerNode?.UesSupportPropReq(prop, count, (int)target.X, (int)target.Z);
    }
}
