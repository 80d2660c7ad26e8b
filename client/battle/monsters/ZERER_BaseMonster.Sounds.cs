namespace Client;

// What is heard of it.
public partial class ZERER_BaseMonster
{
    public int m_iLastHurtSpeakTime;

    static bool Play(string key) => SoundManager.Get()?.PlayAudioItem(key) == true;

    /// Now and then it cries out when it is hit.
    public void PlaySpeekSound()
    {
        if (m_iLastHurtSpeakTime < monsterInfo.GetSpeakTimeByFrameCount() || World.Current.Random.Range(0, 100) >= monsterInfo.speakRate) return;
        PlaySoundHurt();
        m_iLastHurtSpeakTime = 0;
    }

    public void PlaySoundHurt()
    {
        if (IsInScreen()) Play(Names.Hurt);
    }

    /// In sight its animation does this.
    public virtual void PlaySoundDead()
    {
        if (!IsInScreen() && !Play(Names.Dead)) Play("sound_monster_dead_normal");
    }

    public void PlaySoundBossAppear() => Play(Names.Appear);
    public void PlaySoundMonsterExit() => Play(Names.Exit);
    public virtual void PlayAttackAudio() => SoundManager.Get()?.PlayAudioItem(Names.Attack, GetBodyPos(), false);

    public void PlaySpecialIdleSound()
    {
        int kinds = monsterInfo.specialIdleSound;
        if (kinds != 0 && IsInScreen()) Play(Names.Show + (kinds > 1 ? World.Current.Random.Range(1, kinds + 1) : 1));
    }

    public override void PlayBulletCollisionAudio() =>
        Play(ZERER_Config.Need().monsterSoundInfo.TryGetSoundAttackNet(monsterInfo.baseMonsterType, 0, out string sound) ? sound : Names.AttackNet);
}
