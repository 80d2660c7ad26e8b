namespace Client;

/// Darkens all pictures of a button while it is held down.
public sealed class UIButtonColor : Component, IPointerDown, IPointerUp
{
    const float Seconds = .1f;

    Color m_normalColor = Color.White, m_pressColor = new(.5f, .5f, .5f);
    Image[] m_imgs = [];
    bool isHeld;

    public override void OnCreate() => m_imgs = [.. GetComponentsInChildren<Image>()];

    public void SetColor(Color normal, Color press) => (m_normalColor, m_pressColor) = (normal, press);

    public void OnPointerDown(PointerData data) => Hold(true);
    public void OnPointerUp(PointerData data) => Hold(false);

    /// Hidden while it is held, it hears of no release.
    public override void OnDisable()
    {
        if (isHeld) Hold(false);
    }

    void Hold(bool held)
    {
        isHeld = held;
        var color = held ? m_pressColor : m_normalColor;
        foreach (var image in m_imgs)
            if (image != null) Tween.To(() => image.color, c => image.color = c, color, Seconds).SetTarget(image).SetEase(Ease.Linear);
    }
}
