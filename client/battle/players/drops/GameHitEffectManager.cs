namespace Client;

/// An effect that is wanted.
public sealed class HitEffGeneralInfo
{
    public Vector3 position;
    /// Battle frames until it is shown, and how many it stays.
    public int delay, duration;
    public int extraData;
    public string strName = "";
    /// What is shown where nothing has that name.
    public GameObject? goPrefab, goParent;
    public string? playSound;
    public float soundVolume;
}

/// Short effects at a place: hits, bursts of coins, marks of clicks. They count the battle's frames.
public sealed class GameHitEffectManager : GameContainManager<GameHitEffectManager>
{
    const int MoneyDuration = 180;
    const float OthersVolume = .7f;

    public readonly List<ZERER_BaseHitEff> m_lisHitEffs = [];
    public readonly Queue<ZERER_BaseHitEff> m_dicIdleHitEffs = new();
    public readonly Queue<HitEffGeneralInfo> m_queHitEffGeneralInfos = new();

    public GameObject hitEffContain { get; private set; } = null!;
    internal int effectCount => m_lisHitEffs.Count;

    public override void RegisterInstance()
    {
        base.RegisterInstance();
        hitEffContain = new GameObject("hitEffContain", transform);
    }

    public void PlayEffect(string assetKey, Vector3 position, int duration) => PlayEffect(assetKey, position, duration, 0, null, 0);
    public void PlayEffect(string assetKey, Vector3 position, int duration, int delay, GameObject? template, int extraData) =>
        PlayEffect(assetKey, position, duration, delay, template, extraData, null);
    public void PlayEffect(string assetKey, Vector3 position, int duration, int delay, GameObject? template, int extraData, GameObject? parent) =>
        AddHitEffGeneralInfo(new() { strName = assetKey, position = position, duration = duration, delay = delay, goPrefab = template, extraData = extraData, goParent = parent });

    /// Coins burst out of a monster; those of a seat out of sight are not heard.
    public void AddMoneyEff(Vector3 position, int effType, int seat)
    {
        bool isPower = GDUtil.globalParams is ZERER_GameGlobalParam room && room.IsPowerRoom();
        AddHitEffGeneralInfo(new()
        {
            strName = $"{(isPower ? "eff_nlb_baokai_" : "eff_jinbi_baokai_")}{effType}_prefab",
            position = position, duration = MoneyDuration, playSound = $"sound_eff_add_money_{effType}",
            soundVolume = GDUtil.myPlay?.m_iTableNumExtra == seat ? 1 : GamePlayerManager.Get()?.GetCharacterByPos(seat)?.IsInScreen() == true ? OthersVolume : 0,
        });
    }

    /// It begins in the next battle frame.
    public void AddHitEffGeneralInfo(HitEffGeneralInfo wanted) => m_queHitEffGeneralInfos.Enqueue(wanted);
    public HitEffGeneralInfo? GetHitEffGeneralInfo() => m_queHitEffGeneralInfos.TryDequeue(out var wanted) ? wanted : null;
    public void ClearHitEffGeneralInfo() => m_queHitEffGeneralInfos.Clear();

    public void AddHitEff(HitEffGeneralInfo wanted)
    {
        var effect = m_dicIdleHitEffs.TryDequeue(out var idle) ? idle : new ZERER_BaseHitEff();
        m_lisHitEffs.Add(effect);
        effect.Start(wanted, hitEffContain);
    }

    /// For scripts that fill a record of their own. Nobody has to give one back.
    public HitEffGeneralInfo GetIdleHitEffGeneralInfo() => new();
    public void ReturnHitEffGeneralInfo(HitEffGeneralInfo wanted) { }

    public override void OnUpdate()
    {
        while (GetHitEffGeneralInfo() is { } wanted) AddHitEff(wanted);
        for (int i = 0; i < m_lisHitEffs.Count; i++)
        {
            m_lisHitEffs[i].Update();
            if (m_lisHitEffs[i].GetStatus() != ZERER_BaseHitEff.HITEFF_STATUS.DESTROY) continue;
            m_dicIdleHitEffs.Enqueue(m_lisHitEffs[i]);
            m_lisHitEffs.RemoveAt(i--);
        }
    }
}
