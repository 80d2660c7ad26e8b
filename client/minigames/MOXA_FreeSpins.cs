namespace Client;

/// The places on the beam that free-spin stones fly to. Three in a round win free spins.
public class MOXA_FreeSpins : Component
{
    const int Enough = 3;

    public MOXA_FreeSpinItem[] items = [];

    /// The bar's glow, from where it starts to where it ends.
    public GameObject? eff_freespin, eff_endPos;
    public Transform? effStartPos;
    /// For scenes whose bar moves by itself.
    public Component? domove;

    public override void OnFirstFrame()
    {
        foreach (var item in items)
            if (!item.GetState()) item.SetIconShow(false);
        if (eff_freespin != null) eff_freespin.transform.LocalPosition = Vector3.Zero;
    }

    /// Fewer when fewer are closed.
    public List<MOXA_FreeSpinItem> GetPlayList(int count) => [.. items.Where(item => !item.GetState()).Take(count)];

    public List<MOXA_FreeSpinItem> GetOpenFreeSpinList() => [.. items.Where(item => item.GetState())];
    public bool IsOpenShowFreeSpingStartWindow() => GetOpenFreeSpinList().Count >= Enough;

    public void SetShow(int count)
    {
        foreach (var item in GetPlayList(count)) item.SetState(true);
    }

    public void SetAllItemClose()
    {
        foreach (var item in items)
        {
            item.SetState(false);
            item.m_actManager.RemoveAllAction();
            if (item.icon != null) item.icon.transform.LocalPosition = Vector3.Zero;
        }
    }

    public void PlayFreeSpinAni() { }
}
