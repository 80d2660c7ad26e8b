namespace Client;

/// On each piece of a drop: its parts.
public sealed class GamePropEffect : Component
{
    public GameObject moveObj, renderObj, trail0, trail1, appear, glow, dropAnim, effObj;

    public void SetAppearVisible(bool visible) => Set(appear, visible);
    public void SetRenderVisible(bool visible) => Set(renderObj, visible);
    public void SetTrail0Visible(bool visible) => Set(trail0, visible);
    public void SetTrail1Visible(bool visible) => Set(trail1, visible);
    public void SetEffShow(bool visible) => Set(effObj, visible);

    public void PlayDropAnim()
    {
        if (dropAnim == null) return;
        if (dropAnim.GetComponent<ClipPlayer>() is { } player)
        {
            player.Stop();
            player.Play();
        }
        SetEffShow(true);
    }

    /// Lies there, to be seen.
    public void Open()
    {
        gameObject.SetActive(true);
        SetTrail0Visible(false);
        SetTrail1Visible(true);
        SetRenderVisible(true);
        SetEffShow(true);
        PlayDropAnim();
    }

    public void Hide()
    {
        SetRenderVisible(false);
        SetTrail0Visible(false);
        SetTrail1Visible(false);
        SetEffShow(false);
    }

    static void Set(GameObject? part, bool visible)
    {
        if (part != null) part.SetActive(visible);
    }
}
