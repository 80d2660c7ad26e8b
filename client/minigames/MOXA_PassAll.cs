namespace Client;

/// The last level is through: the way to the treasure box.
public sealed class MOXA_PassAll : Component
{
    const float Patience = 10;

    public static MOXA_PassAll? g_dlgBig;

    [NotAuthored] public Action? m_callBackOk;
    /// Until it answers by itself; 0 waits for the player.
    [NotAuthored] public float m_fAutoPlayTime;

    /// The open one, if there is one, with its own callback.
    public static MOXA_PassAll Show(Transform parent, Action? callBackOk)
    {
        if (g_dlgBig != null) return g_dlgBig;
        g_dlgBig = ResLoader.LoadPrefabInstance<MOXA_PassAll>("MOXA_PassAll_prefab", parent, false)!;
        g_dlgBig.m_callBackOk = callBackOk;
        g_dlgBig.gameObject.SetActive(true);
        return g_dlgBig;
    }

    public override void OnFirstFrame()
    {
        if (MOXA_GamePlayerNode.GetInstance() is { m_bGuaJi: true }) m_fAutoPlayTime = Patience;
        MOXA_Sound.PlayEffect(MOXA_Sound.SOUND_ID.EFT_PASS_ALL, 0);
    }

    public override void OnFrame()
    {
        if (m_fAutoPlayTime > 0 && (m_fAutoPlayTime -= Time.Delta) <= 0) OnBtnPassAll();
    }

    public void OnBtnPassAll()
    {
        if (!ReferenceEquals(g_dlgBig, this)) return;           // once, however often it is pressed before it is gone
        g_dlgBig = null;
        MOXA_Sound.PlayEffect(MOXA_Sound.SOUND_ID.EFT_BTN, 0);
        m_callBackOk?.Invoke();
        if (!IsDestroyed) Destroy(gameObject);
    }

    public override void OnDestroy()
    {
        if (ReferenceEquals(g_dlgBig, this)) g_dlgBig = null;
    }

    [ResetStatics] static void Reset() => g_dlgBig = null;
}
