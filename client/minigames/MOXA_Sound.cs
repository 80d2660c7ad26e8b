/*
 * Maps sound numbers to the names SoundManager plays, and keeps a list of effects that were asked
 * for ahead. Init has to fill the map before anything is heard, because a number without a name is
 * passed over silently. PlayEffect plays at once or queues; OnUpdate counts the queue down and
 * hands each due entry back to PlayEffect.
 */
namespace Client;

/// The mini-game's sounds by their numbers. One may be asked for ahead; whoever plays calls `OnUpdate` each frame.
public static class MOXA_Sound
{
    public enum SOUND_ID
    {
        MSC_BG_1, MSC_BG_2, MSC_BG_3,
        /// <summary>
        /// Must stay without gaps and in the order of `effects`, since names are given by position.
        /// Other code also adds offsets to EFT_BOMB_1 and EFT_BIG_WIN_0.
        /// </summary>
        EFT_BOMB_0 = 1000, EFT_BOMB_1, EFT_BOMB_2, EFT_BOMB_3, EFT_BOMB_4, EFT_BOMB_5, EFT_BOMB_100,
        EFT_DROP, EFT_CLEAN_TABLE, EFT_KILL_BOMB, EFT_KILL_FLY,
        EFT_BIG_WIN_0, EFT_BIG_WIN_1, EFT_BIG_WIN_2,
        EFT_MONEY_FLY, EFT_BAOHE_MOVE, EFT_BAOHE_SHOW_CARD, EFT_BAOHE_SHOW_CUO, EFT_BAOHE_SHOW_OPEN, EFT_BAOHE_FAN,
        EFT_PASS_ALL, EFT_BTN, EFT_MAX,
    }

    public struct MOXA_SoundDelay
    {
        public SOUND_ID iSoundID;
        public float fDelayTime;
    }

    static readonly Dictionary<SOUND_ID, string> m_gMapSoundName = [];
    /// <summary>
    /// Effects not yet due, in no order of time.
    /// </summary>
    static readonly List<MOXA_SoundDelay> m_listDelay = [];

    static readonly string[] music = ["moxa_bg_1", "moxa_bg_2", "moxa_bg_3"];
    static readonly string[] effects =
    [
        "moxa_bomb_0", "moxa_bomb_1", "moxa_bomb_2", "moxa_bomb_3", "moxa_bomb_4", "moxa_bomb_5", "moxa_bomb_100",
        "moxa_drop", "moxa_clean_table", "moxa_kill_bomb", "moxa_kill_fly",
        "moxa_result_great", "moxa_result_excellent", "moxa_result_perfect",
        "moxa_money_fly", "moxa_baohe_move", "moxa_baohe_show_card", "moxa_baohe_cuo_card", "moxa_baohe_open_card", "moxa_baohe_fan",
        "moxa_pass_all", "moxa_btn",
    ];

    public static void Init()
    {
        m_gMapSoundName.Clear();
        for (var i = 0; i < music.Length; i++) AddSDName(SOUND_ID.MSC_BG_1 + i, music[i]);
        // For example effects[11], "moxa_result_great", lands on 1011, which is EFT_BIG_WIN_0.
        for (var i = 0; i < effects.Length; i++) AddSDName(SOUND_ID.EFT_BOMB_0 + i, effects[i]);
    }

    public static void AddSDName(SOUND_ID iID, string szSoundName) => m_gMapSoundName[iID] = szSoundName;

    /// <summary>
    /// A delay of 0 or less plays at once; a longer one depends on OnUpdate being called.
    /// </summary>
    public static void PlayEffect(SOUND_ID iSoundID, float fDelayTime = 0)
    {
        if (fDelayTime > 0) m_listDelay.Add(new() { iSoundID = iSoundID, fDelayTime = fDelayTime });
        else if (m_gMapSoundName.TryGetValue(iSoundID, out var name)) SoundManager.Get()?.PlayAudioItem(name);
    }

    public static void PlayMusic(SOUND_ID iMusicID)
    {
        if (m_gMapSoundName.TryGetValue(iMusicID, out var name)) SoundManager.Get()?.PlayAudioItem(name, true);
    }

    public static void StopMusic() => SoundManager.Get()?.StopMusic();

    public static void OnUpdate(float dt)
    {
        // Backwards, so that removing an entry does not shift those still to be visited.
        for (var i = m_listDelay.Count - 1; i >= 0; i--)
        {
            var entry = m_listDelay[i];
            var late = entry.fDelayTime <= 0;
            entry.fDelayTime -= dt;
            // The entry is a copy of a struct, so the shortened delay has to be written back.
            m_listDelay[i] = entry;
            // A delay of .1 with frames of .04 leaves .06, then .02, then -.02, and so plays in
            // the third frame.
            if (entry.fDelayTime > 0) continue;
            m_listDelay.RemoveAt(i);
            if (!late) PlayEffect(entry.iSoundID, 0);
        }
    }

    /// What was asked for ahead: the next visit must not hear it.
    internal static void Forget() => m_listDelay.Clear();

    [ResetStatics]
    static void Reset()
    {
        // After this nothing sounds until Init runs again; Forget alone keeps the names.
        m_gMapSoundName.Clear();
        Forget();
    }
}
