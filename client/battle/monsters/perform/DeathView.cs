namespace Client;

/// On the camera of a boss that dies where it stood: everybody sees it through this one until the boss is gone.
public sealed class DeathView : KillShow
{
    static readonly string[] panels = ["UIBattleHpWindow"];

    internal override IReadOnlyList<string> Panels => panels;

    internal void Begin(ZERER_BaseBossMonster boss)
    {
        Take(boss);
        gameObject.SetActive(true);
        View = GetComponent<Camera>();
        if (View != null && UIManager.UI_CAMERA is { } ui) View.Stack.Add(ui);
        ShowStage.Get()?.Enter(this);
    }

    /// The boss's own timeline says what becomes of it.
    public override void OnFinish()
    {
        gameObject.SetActive(false);
        ShowStage.Get()?.Leave(mMonster);
    }
}
