namespace Client;

/// The player's switches, kept between runs. Watches the frame rate and gives up the high effects quality on a slow device.
public sealed class SettingManager : GlobalSingletonObject<SettingManager>
{
    const string BGMusic = "BY_GameBGMusic", Sound = "BY_GameSound", Chat = "BY_GameChat", Bull = "BY_GameBull", Quality = "BY_QualitySet";
    internal const int FramesOfAFastDevice = 150;
    internal const float Window = 5;

    bool m_bEnableVisualEffects = true, m_bEffectsQualityLevel = true, m_bEnableChat = true, m_bEnableBull = true, m_bEnableBGMusic = true, m_bEnableSound = true;
    float time;
    int frameNumber;

    /// Called when the effects quality has been switched off here.
    public Action? action { get; set; }

    public override void Init()
    {
        UpdateEnableSound();
        UpdateEnableChat();
        UpdateEnableBull();
        if (SoundManager.Get() is not { } sound) return;
        if (m_bEnableSound) sound.ResumeSound();
        else sound.PauseSound();
        if (m_bEnableBGMusic) sound.ResumeMusic();
        else sound.PauseMusic();
    }

    public void UpdateEnableSound()
    {
        bEnableBGMusic = PlayerPrefsUtil.GetInt(BGMusic, 1) == 1;
        bEnableSound = PlayerPrefsUtil.GetInt(Sound, 1) == 1;
    }

    public void UpdateEnableChat() => bEnableChat = PlayerPrefsUtil.GetPersistentBool(Chat, true);
    public void UpdateEnableBull() => bEnableBull = PlayerPrefsUtil.GetPersistentBool(Bull, true);

    public bool bEnableBGMusic
    {
        get => m_bEnableBGMusic;
        set
        {
            m_bEnableBGMusic = value;
            Store(BGMusic, value);
            if (SoundManager.Get() is not { } sound) return;
            if (value)
            {
                sound.ResumeMusic();
                sound.UpdateMusicVolumes();
            }
            else sound.PauseMusic();
        }
    }

    public bool bEnableSound
    {
        get => m_bEnableSound;
        set => Store(Sound, m_bEnableSound = value);
    }

    public bool bEnableChat
    {
        get => m_bEnableChat;
        set => PlayerPrefsUtil.SetPersistentBool(Chat, m_bEnableChat = value);
    }

    public bool bEnableBull
    {
        get => m_bEnableBull;
        set => PlayerPrefsUtil.SetPersistentBool(Bull, m_bEnableBull = value);
    }

    public bool bEffectsQualityLevel
    {
        get => m_bEffectsQualityLevel;
        set => PlayerPrefsUtil.SetPersistentBool(Quality, m_bEffectsQualityLevel = value);
    }

    public bool bEnableVisualEffects
    {
        get => m_bEnableVisualEffects;
        set => m_bEnableVisualEffects = value;
    }

    public float fSoundEffectVolume
    {
        get => SoundManager.Get()?.EFFECT_VOLUME ?? 1;
        set { if (SoundManager.Get() is { } sound) sound.EFFECT_VOLUME = value; }
    }

    public float fBGMusicVolume
    {
        get => SoundManager.Get()?.MUSIC_VOLUME ?? 1;
        set { if (SoundManager.Get() is { } sound) sound.MUSIC_VOLUME = value; }
    }

    static void Store(string key, bool value)
    {
        PlayerPrefsUtil.SetInt(key, value ? 1 : 0);
        Preferences.User.Flush();
    }

    public override void OnFrame()
    {
        if (DevelopmentKeys.Pressed(Key.K)) GiveUpQuality();
        if (!m_bEffectsQualityLevel) return;
        if (Pace.HoldsBack || UILoadingWindow.Get()?.IsVisible() == true)       // few pictures say nothing of the device then
        {
            (time, frameNumber) = (0, 0);
            return;
        }
        frameNumber++;
        time += Time.Delta;
        if (time < Window) return;
        if (frameNumber < FramesOfAFastDevice) GiveUpQuality();
        (time, frameNumber) = (0, 0);
    }

    void GiveUpQuality()
    {
        bEffectsQualityLevel = false;
        action?.Invoke();
    }
}

/// Keys for developers: dead in a release build and while somebody types.
static class DevelopmentKeys
{
    static bool Listening => AppSetting.clientSetting is { isRelease: false } && World.Current.Input.TextArea is null;

    public static bool Pressed(Key key) => World.Current.Input.Pressed(key) && Listening;
    public static bool Released(Key key) => World.Current.Input.Released(key) && Listening;
}
