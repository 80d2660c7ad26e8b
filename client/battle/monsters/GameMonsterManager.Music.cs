using System.Collections;

namespace Client;

// Who may choose the music. From the strongest: a show, the monster of the highest priority, a boss that lives, the map.
public sealed partial class GameMonsterManager
{
    const double PriorityLingers = 15;                  // seconds of real time after its monster has gone
    const string AnyBossMusic = "sound_bgm_boss_84";

    /// By rising priority; of equals the newest is last.
    public readonly List<MonsterPriorityInfo> mMonsterPriorityInfos = [];

    /// Whose music plays; 0 is nobody's.
    [NotAuthored] public int mCurMonsterPriority;
    Routine? recovery;
    [NotAuthored] public bool needPlayBossBGM, isPlayingPreformBGM;

    public ZERER_BaseBossMonster? m_bossMonster;

    public readonly record struct MonsterPriorityInfo(long localId, ZERER_BaseMonster monsterInfo, int priority);

    static string RoomMusic => $"sound_bgm_{ZERER_GlobalData.m_serverRoomType}_";
    static string BossMusic => $"sound_bgm_boss_{(GDUtil.globalParams as ZERER_GameGlobalParam)?.m_iRoomType ?? 84}";

    static bool Play(string key) => SoundManager.Get()?.PlayAudioItem(key, true) == true;

    // ---- claims

    public bool NeedPlayBossBGM
    {
        get => needPlayBossBGM;
        set
        {
            bool ends = needPlayBossBGM && !value;
            needPlayBossBGM = value;
            if (ends) RecoverMapBGM();
        }
    }

    /// A monster that comes while a show has the music becomes the current one unheard; so the end of the show begins anew.
    public bool IsPlayingPreformBGM
    {
        get => isPlayingPreformBGM;
        set
        {
            bool ends = isPlayingPreformBGM && !value;
            isPlayingPreformBGM = value;
            if (value || ends) mCurMonsterPriority = 0;
            if (ends) RecoverMapBGM();
        }
    }

    public void AddMonsterPriorityInfo(ZERER_BaseMonster monster, int priority)
    {
        if (priority <= 0) return;
        int at = mMonsterPriorityInfos.FindLastIndex(claim => claim.priority <= priority) + 1;
        mMonsterPriorityInfos.Insert(at, new(monster.m_lLocalMonsterId, monster, priority));
        if (mCurMonsterPriority >= priority) return;
        TakeStage(monster);
        mCurMonsterPriority = priority;
        recovery?.Stop();
        recovery = null;
        if (!isPlayingPreformBGM) PlayMapPriorityEnterBgm(priority);
    }

    /// The music goes on for a while, and then to whoever is left.
    public void RemoveMonsterPriorityInfo(long localId, int priority, bool killed)
    {
        if (priority <= 0) return;
        if (mMonsterPriorityInfos.FindLastIndex(claim => claim.localId == localId) is >= 0 and var at)
        {
            if (mMonsterPriorityInfos[at].monsterInfo is { monsterInfo.bossLevel: 0 } monster) BattleLink.Tell("removePriorityMonsterStage", new object[] { monster, killed });
            mMonsterPriorityInfos.RemoveAt(at);
        }
        recovery ??= StartRoutine(RecoverLater());
    }

    /// Of one that has vanished without a word.
    void EndPriority(ZERER_BaseMonster monster)
    {
        int at = mMonsterPriorityInfos.FindIndex(claim => claim.monsterInfo == monster);
        if (at >= 0) RemoveMonsterPriorityInfo(monster.m_lLocalMonsterId, mMonsterPriorityInfos[at].priority, false);
    }

    IEnumerator RecoverLater()
    {
        yield return new WaitRealSeconds(PriorityLingers);
        recovery = null;
        TakeMusicBack();
    }

    static void TakeStage(ZERER_BaseMonster monster)
    {
        if (monster.monsterInfo.bossLevel == 0) BattleLink.Tell("changePriorityMonsterStage", new object[] { monster });
    }

    // ---- music

    /// Gives the music to the strongest claim that is left.
    public void RecoverMapBGM()
    {
        if (isPlayingPreformBGM || mCurMonsterPriority > 0) return;
        if (mMonsterPriorityInfos is [.., var highest])
        {
            mCurMonsterPriority = highest.priority;
            TakeStage(highest.monsterInfo);
            PlayMapPriorityLoopBgm(highest.priority);
        }
        else if (!needPlayBossBGM || !PlayBossSound()) GameMapManager.Get()?.PlayMapBgm();
    }

    /// Something outside the claims has had the music for a while.
    internal void TakeMusicBack()
    {
        mCurMonsterPriority = 0;
        RecoverMapBGM();
    }

    public void PlayMapPriorityEnterBgm(int priority)
    {
        if (SoundManager.Get()?.PlayAudioItemWithComplete($"{RoomMusic}{priority}_enter", _ => PlayMapPriorityLoopBgm(priority), true) != true) PlayMapPriorityLoopBgm(priority);
    }

    public void PlayMapPriorityLoopBgm(int priority) => Play($"{RoomMusic}{priority}_loop");

    /// A boss comes to a player who stands in its area already.
    internal void TakeBossMusic()
    {
        needPlayBossBGM |= GamePlayerManager.Get()?.GetSelfCharacter()?.m_areaTriggerSystemBaseCtrl.Live?.IsInTrigger((int)AreaTriggerSystemTypesEnum.BossAreaCameraChange) == true;
        if (needPlayBossBGM) RecoverMapBGM();
    }

    /// False when there is no boss to play it for.
    public bool PlayBossSound()
    {
        if (BossExistState()) return false;
        string own = BossMusic, now = SoundManager.Get()?.GetCurrentMusic()?.audioID ?? "";
        if (now != own && now != AnyBossMusic && !Play(own)) Play(AnyBossMusic);
        return true;
    }

    /// True when no boss may have the music: none lives, or a stage monster comes first.
    public bool BossExistState() => m_bossMonster is null || m_bossMonster.IsDeadStatus() || m_bossMonster.IsDestroyStatus() || mCurMonsterPriority > 0 || GetMapBoss() is null;
}
