namespace Client;

// Who may choose the music.
public sealed partial class GameMonsterManager
{
    public bool NeedPlayBossBGM { get; set; }
    public bool IsPlayingPreformBGM { get; set; }

    public void RecoverMapBGM() { }
    public void PlayMapPriorityLoopBgm(int priority) { }
    public bool PlayBossSound() => false;
    public bool BossExistState() => false;
    public void AddMonsterPriorityInfo(ZERER_BaseMonster monster, int priority) { }
    public void RemoveMonsterPriorityInfo(long localId, int priority, bool killed) { }
}
