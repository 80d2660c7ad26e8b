/*
 * Keeps a list of running statuses for each monster, found by main and sub id; monsters with the
 * same main id form a school. Notices are decoded by Read and added, Update counts the time down,
 * and removals pass through End, which tells GameMonsterManager only when nobody in the school has
 * that status any more. The getters work out speed and pause from the lists when asked.
 */
namespace Client;

/// What ails each monster of a table, and for how long: frozen, dizzy, electrified. Monsters that have not come yet are in it, too.
public class BY_GameFishData
{
    /// <summary>
    /// Turns seconds into calls of Update, so it must change together with the rate of those calls.
    /// </summary>
    const int TicksInASecond = 20;

    public List<LogicFishInfo> m_lisLogicFishs = [];

    LogicFishInfo? Of(int mainId, int subId) => m_lisLogicFishs.Find(monster => monster.iMainID == mainId && monster.iSubID == subId);

    static LogicFishSpeStatusInfo Read(FishStatusAppearNoticeDef notice)
    {
        uint extra = notice.iExtraData;
        // The low seven bits are the amount and the top bit selects minutes: 5 gives 5 * 20 = 100
        // ticks, while 130 (128 + 2) gives 2 * 20 * 60 = 2400.
        int time = notice.cContinuedTime & 127;
        // iExtraData is packed from the top: seven bits of status, one for stop, three for slow,
        // three for fast, one for bullet immunity. 0x07400000 reads as status 3, stopped, slow 2,
        // fast 0.
        return new()
        {
            speStatus = (EFishSpeStatus)(extra >> 25), iMainID = (int)notice.iMainID, iSubID = notice.cSubID,
            iContinueTime = time * TicksInASecond * (notice.cContinuedTime > 127 ? 60 : 1),
            bStop = (extra >> 24 & 1) != 0, iSlowTimes = (int)(extra >> 21 & 7), iFastTimes = (int)(extra >> 18 & 7), bImmuneBullet = (extra >> 17 & 1) != 0,
            isFromGun = notice.cTriggerType,
        };
    }

    public void AddFishSpeStatus(FishStatusAppearNoticeDef notice)
    {
        var status = Read(notice);
        var monster = Of(status.iMainID, status.iSubID);
        // An unknown monster gets an entry at once, so a status that arrives ahead of it is not
        // lost.
        if (monster is null) m_lisLogicFishs.Add(monster = new() { iMainID = status.iMainID, iSubID = status.iSubID });
        if (monster.Add(status)) GameMonsterManager.Get()?.AddMonsterStatus(notice.iMainID, notice.cSubID, status.speStatus);
    }

    /// For scripts.
    public void RemoveFishSpeStatus(FishStatusDisappearNoticeDef notice)
    {
        if (Of((int)notice.iMainID, notice.cSubID) is not { } monster) return;
        int at = monster.m_lisLogicFishStatus.FindIndex(status => status.speStatus == (EFishSpeStatus)notice.cRemoveFishSpeStatus);
        if (at >= 0) End(monster, at);
    }

    /// It has fallen. What holds its school holds on.
    public void RemoveFishAllSpeStatus(int mainId, int subId)
    {
        // While the monster still has company its statuses stay, because the school shares them.
        // Without a manager there is no company to ask about, and they are cleared.
        if (Of(mainId, subId) is not { } monster || GameMonsterManager.Get()?.HasCompany((uint)mainId, (uint)subId) == true) return;
        while (monster.m_lisLogicFishStatus.Count > 0) End(monster, 0);
        m_lisLogicFishs.Remove(monster);
    }

    /// A school is free when the last of its statuses has ended.
    void End(LogicFishInfo monster, int at)
    {
        var status = monster.m_lisLogicFishStatus[at].speStatus;
        // Removed before the search below, or the monster would find its own ending status and the
        // school would never be freed.
        monster.m_lisLogicFishStatus.RemoveAt(at);
        bool othersHaveIt = m_lisLogicFishs.Exists(other => other.iMainID == monster.iMainID && other.m_lisLogicFishStatus.Exists(held => held.speStatus == status));
        if (!othersHaveIt) GameMonsterManager.Get()?.RemoveMonsterStatus((uint)monster.iMainID, (uint)monster.iSubID, status);
    }

    /// Twenty times a second.
    public void Update()
    {
        // End takes the status out of the list and the next one slides into its place, hence the
        // step back; without it that one would miss a tick. The outer list is not changed, so the
        // foreach stays valid.
        foreach (var monster in m_lisLogicFishs)
            for (int i = 0; i < monster.m_lisLogicFishStatus.Count; i++)
                if (--monster.m_lisLogicFishStatus[i].iContinueTime <= 0) End(monster, i--);
    }

    // ---- for scripts: what all of it comes to

    static float SpeedOf(LogicFishInfo monster)
    {
        // Fast and slow steps cancel out. A sum of +2 gives speed 3, 0 gives 1, -1 gives 1/2 and
        // -3 gives 1/4, so speed never reaches zero; standing still is left to bStop.
        int more = monster.m_lisLogicFishStatus.Sum(status => status.iFastTimes - status.iSlowTimes);
        return more >= 0 ? more + 1 : 1f / (1 - more);
    }

    static bool IsPaused(LogicFishInfo monster) => monster.m_lisLogicFishStatus.Exists(status => status.bStop);

    /// <summary>
    /// ToDictionary throws on a repeated key, so only the first entry of each sub id is kept, the
    /// same one that Of would find.
    /// </summary>
    Dictionary<int, T> OfSchool<T>(int mainId, Func<LogicFishInfo, T> read) =>
        m_lisLogicFishs.Where(monster => monster.iMainID == mainId).DistinctBy(monster => monster.iSubID).ToDictionary(monster => monster.iSubID, read);

    public float GetSpeed(int mainId, int subId) => Of(mainId, subId) is { } monster ? SpeedOf(monster) : 1;
    public Dictionary<int, float> GetSpeed(int mainId) => OfSchool(mainId, SpeedOf);
    public bool GetPause(int mainId, int subId) => Of(mainId, subId) is { } monster && IsPaused(monster);
    public Dictionary<int, bool> GetPause(int mainId) => OfSchool(mainId, IsPaused);

    /// <summary>
    /// True when the monster already holds a freeze whose trigger type is 1; an unknown monster
    /// gives false.
    /// </summary>
    public bool NeedAddFreeze(int mainId, int subId) =>
        Of(mainId, subId)?.m_lisLogicFishStatus.Exists(status => status is { speStatus: EFishSpeStatus.FREEZE_FISH_STATUS, isFromGun: 1 }) == true;
}
