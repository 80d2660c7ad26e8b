namespace Client;

/// Plays effects and music by key. Sounds that the scene's audio controller doesn't know are made from the clip of
/// that key. Keeps the player's two volumes.
///
/// Effects and music are told apart by two tables of categories; pauses, stops and volumes go over one of them.
public sealed class SoundManager : SceneSingletonObject<SoundManager>
{
    public const string PFB_PATH = "RPGAudioController_prefab";
    public const string PFB_PATH_RUNTIME = "RPGAudioControllerRuntime_prefab";
    public const string CATEGORY_MUSIC = "default_category_music";
    public const string CATEGORY_EFFECT = "default_category_effect";

    const string EffectKey = "effect_volume", MusicKey = "music_volume";
    const double FadeTime = .2, SnapshotTime = .02;
    const float LeastMusicVolume = .01f;
    /// How fast all else steps back for an alarm, for how long, and how fast it returns.
    const double MakeRoom = .03, KeepRoom = .7, GiveBack = .5;

    GameObject? m_goAudioController;
    /// One controller has gone, and the next comes with the next frame.
    bool isBetweenControllers;
    float m_effectVolume = 1, m_musicVolume = 1;
    readonly Dictionary<string, AudioClip> m_audioClipDic = [];
    readonly Dictionary<string, AudioItem> m_audioItemDic = [];
    readonly Dictionary<string, AudioCategory> m_musicAc = [];
    readonly Dictionary<string, AudioCategory> m_effectAc = [];
    AudioMixer? m_audioMixer;
    public bool mCurDefaultShapshot { get; private set; } = true;
    readonly SoundPriorityQueue mPriorityQueue = new();
    readonly HashSet<string> mMissing = [];
    /// Effects that are being loaded. One of each is enough: all that are asked for meanwhile would end in one bang.
    readonly HashSet<string> mAwaited = [];
    double mRoomUntil = double.MaxValue;

    /// Music is numbered as it is asked for: what has been loaded late does not take the place of what was wanted after it.
    int mLastWish, mWishThatPlays;

    static Sounds Toolkit => Sounds.Current;

    static bool MusicIsOn => SettingManager.Get()?.bEnableBGMusic ?? true;
    static bool SoundIsOn => SettingManager.Get()?.bEnableSound ?? true;

    // ---- life

    public override void RegisterInstance()
    {
        base.RegisterInstance();
        InitSoundManager();
    }

    void InitSoundManager()
    {
        m_effectVolume = PlayerPrefsUtil.GetPersistentFloat(EffectKey, 1);
        m_musicVolume = PlayerPrefsUtil.GetPersistentFloat(MusicKey, 1);
        LoadAudioController();
        mCurDefaultShapshot = true;
    }

    public override void UnregisterInstance()
    {
        base.UnregisterInstance();
        AudioDefaultSnapshot();                                 // the mix outlives the scene, and a window may still be open
        StopAllEffect();
    }

    public override void OnFrame() => TickFrame();

    public void TickFrame()
    {
        if (DevelopmentKeys.Released(Key.M)) PlayAudioItem("MusicTrack2");
        if (AppSetting.enableSoundQueue) mPriorityQueue.Update();
        if (Time.Frame < mRoomUntil) return;
        mRoomUntil = double.MaxValue;
        m_audioMixer.Live?.TransitionTo(mCurDefaultShapshot ? "Default" : "Game_UI", GiveBack);
    }

    // ---- the controller

    public void LoadAudioController()
    {
        if (m_goAudioController != null) return;
        m_goAudioController = ResLoader.LoadPrefabInstance(PFB_PATH_RUNTIME, transform, false);
        LoadAdditionalAudioController();
        AddCategories();
        if (!SoundIsOn) PauseSound();
        UpdateEffectVolumes();
        UpdateMusicVolumes();
    }

    public void LoadAdditionalAudioController()
    {
        if (GlobalObject.Get()?.mBundleAssets is not { } assets) return;
        foreach (string key in assets.additionalAudioController) ResLoader.LoadPrefabInstance(key + "_runtime", transform, false);
    }

    /// All that there are: one which is met only when it is first heard would keep its own loudness until then.
    void AddCategories()
    {
        m_effectAc[CATEGORY_EFFECT] = Toolkit.NewCategory(CATEGORY_EFFECT);
        m_musicAc[CATEGORY_MUSIC] = Toolkit.NewCategory(CATEGORY_MUSIC);
        foreach (var controller in GetComponentsInChildren<AudioController>(true))
            foreach (var category in controller.categories) Sort(category);
    }

    /// Silence, then another controller in the next frame, with nothing remembered of the former one.
    public void ResetAudioController(string audioController)
    {
        Toolkit.StopAll();
        EngineObject.DestroyNow(m_goAudioController);       // at the frame's end it would take the new default categories along
        m_goAudioController = null;
        isBetweenControllers = TimerManager.Get()?.AddNextFrameEvent(() =>
        {
            isBetweenControllers = false;
            m_goAudioController = ResLoader.LoadPrefabInstance(audioController, transform, false);
            m_audioClipDic.Clear();
            m_audioItemDic.Clear();
            m_effectAc.Clear();
            m_musicAc.Clear();
            mMissing.Clear();
            AddCategories();
            if (!SoundIsOn) PauseSound();           // new categories know nothing of the switch
            UpdateEffectVolumes();
            UpdateMusicVolumes();
        }) is not null;
    }

    void Sort(AudioCategory category)
    {
        if (m_effectAc.ContainsKey(category.name) || m_musicAc.ContainsKey(category.name)) return;
        bool isMusic = category.name == "BGM" || category.name.StartsWith("bgm_", StringComparison.Ordinal);
        (isMusic ? m_musicAc : m_effectAc)[category.name] = category;
    }

    // ---- volumes

    public float EFFECT_VOLUME
    {
        get => m_effectVolume;
        set
        {
            if (m_effectVolume == value) return;
            m_effectVolume = value;
            UpdateEffectVolumes();
            PlayerPrefsUtil.SetPersistentFloat(EffectKey, value);
        }
    }

    public float MUSIC_VOLUME
    {
        get => m_musicVolume;
        set
        {
            if (m_musicVolume == value) return;
            m_musicVolume = value;
            UpdateMusicVolumes();
            PlayerPrefsUtil.SetPersistentFloat(MusicKey, value);
        }
    }

    public void UpdateEffectVolumes()
    {
        if (!SoundIsOn) return;
        foreach (var category in m_effectAc.Values) category.volume = m_effectVolume;
        // What repeats may be there for as long as the scene, and began as loud as effects were then. What has a place leaves that to
        // its category.
        foreach (var sound in Toolkit.Playing)
            if (sound.IsPlaying && sound.Repeats && sound.Position is null && sound != Toolkit.Music) sound.Volume = m_effectVolume * sound.Item.volume * sound.SubItem.volume;
    }

    public void UpdateMusicVolumes()
    {
        if (!MusicIsOn) return;
        float factor = Math.Max(m_musicVolume, LeastMusicVolume);
        foreach (var category in m_musicAc.Values.Distinct())
            foreach (var music in Toolkit.PlayingIn(category.name))
                music.Volume = factor * music.Item.volume * music.SubItem.volume * category.volume;
    }

    float VolumeOf(bool bBGM) => bBGM ? MusicIsOn ? m_musicVolume : 0 : SoundIsOn ? m_effectVolume : 0;

    /// What repeats begins in any case: it would be missed as soon as the player turns the effects up again.
    bool IsMute(string key, bool bBGM) => !bBGM && m_effectVolume <= 0 && Toolkit.FindItem(key) is not { loop: AudioLoop.LoopSubItem };

    // ---- clips and items

    public AudioClip? GetAudioClip(string key)
    {
        if (m_audioClipDic.GetValueOrDefault(key).Live is { } cached) return cached;
        if (AssetKeyOf(key) is not { } assetKey || ResLoader.GetAsset<AudioClip>(assetKey) is not { } clip) return null;
        return m_audioClipDic[key] = clip;
    }

    public async Task<AudioClip?> GetAudioClipAsync(string key)
    {
        if (m_audioClipDic.GetValueOrDefault(key).Live is { } cached) return cached;
        if (AssetKeyOf(key) is not { } assetKey || await ResLoader.LoadAssetAsync<AudioClip>(assetKey) is not { } clip) return null;
        if (m_audioClipDic.GetValueOrDefault(key) == null) m_audioClipDic[key] = clip;
        return clip;
    }

    /// What is missing is asked for with every hit of a monster that has no sound of its own.
    string? AssetKeyOf(string key)
    {
        if (mMissing.Contains(key)) return null;
        foreach (string ending in (ReadOnlySpan<string>)["", "_ogg", "_mp3", "_wav"])
            if (ResLoader.ContainsKey(key + ending)) return key + ending;
        mMissing.Add(key);
        return null;
    }

    /// The manager's own item for a key that the controller lacks; null without a clip.
    public AudioItem? GetAudioItem(string key)
    {
        if (m_audioItemDic.TryGetValue(key, out var item) && item.subItems[0].clip != null) return item;
        if (GetAudioClip(key) is not { } clip) return null;
        if (item is not null)
        {
            item.subItems[0].clip = clip;           // its package has been closed meanwhile
            return item;
        }
        return m_audioItemDic[key] = new AudioItem { name = key, subItems = [new AudioSubItem { clip = clip }] };
    }

    /// Files that item as an effect or as music, unless it stands there already.
    public bool CreateAudioItem(string key, bool bBGM)
    {
        if (GetAudioItem(key) is not { } item) return false;
        var table = bBGM ? m_musicAc : m_effectAc;
        if (item.category is null || !table.ContainsValue(item.category)) Toolkit.AddItem(table[bBGM ? CATEGORY_MUSIC : CATEGORY_EFFECT], item);
        if (bBGM) item.loop = AudioLoop.LoopSubItem;
        return true;
    }

    /// The clips of a sound that the controller knows only by name.
    void SetClips(AudioItem item, List<AudioSubItemInfo> infos)
    {
        foreach (var info in infos)
            if (info.subItemIndex >= 0 && info.subItemIndex < item.subItems.Length) item.subItems[info.subItemIndex].clip = GetAudioClip(info.subItemClipName);
    }

    async Task SetClipsAsync(AudioItem item, List<AudioSubItemInfo> infos)
    {
        foreach (var info in infos)
            if (info.subItemIndex >= 0 && info.subItemIndex < item.subItems.Length && item.subItems[info.subItemIndex] is { } part && part.clip == null)
                part.clip = await GetAudioClipAsync(info.subItemClipName);
    }

    internal static List<AudioSubItemInfo>? GetClipInfo(string key) => ZERER_Config.Get()?.audioKeyValue.GetClipInfo(key);

    /// So that the category's volume follows the player's.
    void Remember(AudioItem item, bool bBGM)
    {
        if (item.category is { } category) (bBGM ? m_musicAc : m_effectAc).TryAdd(item.name, category);
    }

    // ---- playing

    public bool PlayAudioItem(string key, bool bBGM = false) => !string.IsNullOrEmpty(key) && PlayAudioItem(key, GetClipInfo(key), bBGM);
    public bool PlayAudioItem(string key, List<AudioSubItemInfo>? infos, bool bBGM) => PlayAndGetAudioItem(key, infos, bBGM) is not null;

    public AudioObject? PlayAndGetAudioItem(string key, List<AudioSubItemInfo>? infos, bool bBGM)
    {
        if (string.IsNullOrEmpty(key) || IsMute(key, bBGM)) return null;
        float volume = VolumeOf(bBGM);
        var item = Toolkit.FindItem(key);
        if (item is not null)
        {
            Remember(item, bBGM);
            volume *= item.volume;
        }
        var sound = HasClips(key, item, infos, bBGM) ? Play(key, volume, bBGM) : null;
        if (sound == null && bBGM && IsOnItsWay(key, infos)) Tasks.Watch(PlayLater(key, infos, true, found => VolumeOf(true) * (found?.volume ?? 1)));
        return sound;
    }

    /// Music whose package is still to come begins when it is there, unless other music plays by then.
    bool IsOnItsWay(string key, List<AudioSubItemInfo>? infos) => (infos?.Select(info => info.subItemClipName) ?? [key])
        .Any(clip => AssetKeyOf(clip) is { } assetKey && StreamMgr.Get()?.GetAssetBundleFileInfo(assetKey) is { assetBundle: null });

    bool HasClips(string key, AudioItem? item, List<AudioSubItemInfo>? infos, bool bBGM)
    {
        if (infos is null || item is null) return CreateAudioItem(key, bBGM);
        SetClips(item, infos);
        return true;
    }

    public bool PlayAudioItemWithComplete(string key, Action<AudioObject>? completelyPlayedDelegate, bool bBGM)
    {
        if (PlayAndGetAudioItem(key, GetClipInfo(key), bBGM) is not { } sound) return false;
        sound.CompletelyPlayed = completelyPlayedDelegate;
        // Music of the manager's own making repeats; not where somebody waits for its end.
        if (completelyPlayedDelegate is not null && m_audioItemDic.ContainsValue(sound.Item)) sound.Repeats = false;
        return true;
    }

    public bool PlayAudioItem(string key, Vector3 pos, bool bBGM) => PlayAt(key, 1, pos, bBGM);

    public bool PlayAudioItem(string key, float volume, Vector3 pos, bool bBGM) =>
        PlayAt(key, (Toolkit.FindItem(key)?.volume ?? 1) * volume, pos, bBGM);

    bool PlayAt(string key, float volume, Vector3 pos, bool bBGM) =>
        !IsMute(key, bBGM) && HasClips(key, Toolkit.FindItem(key), GetClipInfo(key), bBGM) && PlayWorld(key, pos, volume, bBGM) is not null;

    public void PlayAudioItemChangeVolume(string key, float volume, bool bBGM)
    {
        if (Toolkit.FindItem(key) is { } item) item.volume = volume;
        PlayAudioItem(key, bBGM);
    }

    /// What an object is given to play: as loud as recorded, or scaled for this play.
    internal void PlayFor(string key, float volume)
    {
        if (volume == 1) PlayAudioItemChangeVolume(key, volume, false);
        else PlayAndGetAudioItem(key, volume, false);
    }

    /// An effect that can be stopped, also before it has been loaded. The volume counts for this play only.
    public AudioItemController? PlayAndGetAudioItem(string key, float volume, bool bBGM)
    {
        if (string.IsNullOrEmpty(key)) return null;
        var handle = new AudioItemController();
        Tasks.Watch(handle.Play(key, volume));
        return handle;
    }

    public AudioObject? Play(string key, float volume, bool bBGM)
    {
        var sound = Limit(bBGM ? Toolkit.PlayMusic(key, volume) : Toolkit.Play(key, volume), bBGM);
        if (bBGM && sound != null) mWishThatPlays = ++mLastWish;
        return sound;
    }

    public AudioObject? PlayWorld(string key, Vector3 pos, float volume, bool bBGM) =>
        Limit(bBGM ? Toolkit.PlayMusic(key, volume, pos) : Toolkit.Play(key, volume, pos), bBGM);

    AudioObject? Limit(AudioObject? sound, bool bBGM)
    {
        if (!bBGM && AppSetting.enableSoundQueue) mPriorityQueue.OnNewSoundPlayed(sound);
        if (sound != null && sound.Item.snapshot != "" && m_audioMixer.Live?.TransitionTo(sound.Item.snapshot, MakeRoom) == true) mRoomUntil = Time.Frame + KeepRoom;
        return sound.Live;
    }

    // ---- playing, once the clips have been loaded

    public async Task<bool> PlayAudioItemAsync(string key, bool bBGM) => !string.IsNullOrEmpty(key) && await PlayAudioItemAsync(key, GetClipInfo(key), bBGM);

    public async Task<bool> PlayAudioItemAsync(string key, List<AudioSubItemInfo>? infos, bool bBGM) =>
        await PlayLater(key, infos, bBGM, item => VolumeOf(bBGM) * (bBGM ? 1 : item?.volume ?? 1)) is not null;

    public Task<AudioObject?> PlayAndGetAudioItemAsync(string key, List<AudioSubItemInfo>? infos, bool bBGM) =>
        PlayLater(key, infos, bBGM, _ => VolumeOf(bBGM));

    public async Task<bool> PlayAudioItemAsync(string key, Vector3 pos, bool bBGM) => await PlayLater(key, GetClipInfo(key), bBGM, static _ => 1, pos) is not null;

    public void PlayAudioItemAsync(string key, float volume, Vector3 pos, bool bBGM)
    {
        if (Toolkit.FindItem(key) is { } item) item.volume = volume;
        Tasks.Watch(PlayAudioItemAsync(key, pos, bBGM));
    }

    async Task<AudioObject?> PlayLater(string key, List<AudioSubItemInfo>? infos, bool bBGM, Func<AudioItem?, float> volume, Vector3? pos = null)
    {
        if (IsMute(key, bBGM)) return null;
        int wish = bBGM ? ++mLastWish : 0;
        while (isBetweenControllers && !IsDestroyed) await Task.Yield();
        var item = Toolkit.FindItem(key);
        if (item is not null && pos is null) Remember(item, bBGM);
        if (!bBGM && !mAwaited.Add(key)) return null;
        try
        {
            if (infos is not null && item is not null) await SetClipsAsync(item, infos);
            else if (!CreateAudioItem(key, bBGM)) await GetAudioClipAsync(key);
        }
        finally
        {
            if (!bBGM) mAwaited.Remove(key);
        }
        if (IsDestroyed) return null;                           // the scene has changed meanwhile
        if ((infos is null || item is null) && !CreateAudioItem(key, bBGM)) return null;
        if (bBGM && wish < mWishThatPlays) return Toolkit.Music;
        var sound = pos is { } place ? PlayWorld(key, place, volume(item), bBGM) : Play(key, volume(item), bBGM);
        if (bBGM && sound != null) mWishThatPlays = wish;
        return sound;
    }

    // ---- stopping and pausing

    public void StopEffect(string key) => Toolkit.StopItem(key);

    public void StopAllEffect()
    {
        foreach (var category in m_effectAc.Values) Toolkit.StopCategory(category.name);
    }

    public void StopMusic() => Toolkit.StopMusic(FadeTime);
    public void PauseMusic() => Toolkit.PauseMusic(FadeTime);
    public void ResumeMusic() => Toolkit.ResumeMusic(FadeTime);

    public void PauseSound()
    {
        foreach (var category in m_effectAc.Values) Toolkit.FadeOutCategory(category.name, FadeTime);
    }

    public void ResumeSound()
    {
        foreach (var category in m_effectAc.Values) Toolkit.FadeInCategory(category.name, FadeTime);
    }

    /// Lets the music sink or return, whatever plays by then. The player's volume stays as it is.
    internal void FadeMusic(bool heard, double seconds)
    {
        foreach (var category in m_musicAc.Values)
            if (heard) Toolkit.FadeInCategory(category.name, seconds);
            else Toolkit.FadeOutCategory(category.name, seconds);
    }

    public AudioObject? GetCurrentMusic() => Toolkit.Music;

    // ---- the mixer

    public void SetAudioMixer(AudioMixer? audioMixer) => m_audioMixer = audioMixer;

    public bool AudioGameUIShapshot()
    {
        if (m_audioMixer == null) return false;
        m_audioMixer.TransitionTo("Game_UI", SnapshotTime);
        mCurDefaultShapshot = false;
        return true;
    }

    public void AudioDefaultSnapshot()
    {
        m_audioMixer.Live?.TransitionTo("Default", SnapshotTime);
        mCurDefaultShapshot = true;
    }
}
