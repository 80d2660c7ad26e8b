namespace Client;

/// Changes the look of a button while it is held down.
public abstract class ButtonFeedback : Component, IPointerDown, IPointerUp
{
    protected const float Seconds = .1f;

    bool isHeld;

    public void OnPointerDown(PointerData data) => Hold(true);
    public void OnPointerUp(PointerData data) => Hold(false);

    /// Hidden while it is held, it hears of no release.
    public override void OnDisable()
    {
        if (isHeld) Hold(false);
    }

    void Hold(bool held) => Show(isHeld = held);

    protected abstract void Show(bool held);
}

/// Darkens all its pictures.
public sealed class UIButtonColor : ButtonFeedback
{
    Color m_normalColor = Color.White, m_pressColor = new(.5f, .5f, .5f);
    Image[] m_imgs = [];

    public override void OnCreate() => m_imgs = [.. GetComponentsInChildren<Image>()];

    public void SetColor(Color normal, Color press) => (m_normalColor, m_pressColor) = (normal, press);

    protected override void Show(bool held)
    {
        var color = held ? m_pressColor : m_normalColor;
        foreach (var image in m_imgs)
            if (image != null) Tween.To(() => image.color, c => image.color = c, color, Seconds).SetTarget(image).SetEase(Ease.Linear);
    }
}

/// Makes it a little smaller.
public sealed class UIButtonScale : ButtonFeedback
{
    Vector2 m_normalScale, m_pressScale;

    public override void OnCreate()
    {
        var scale = transform.LocalScale;
        m_normalScale = new(scale.X, scale.Y);
        m_pressScale = m_normalScale * .9f;
    }

    public void SetScale(Vector2 normal, Vector2 press) => (m_normalScale, m_pressScale) = (normal, press);

    protected override void Show(bool held) => Tween.Scale(transform, new(held ? m_pressScale : m_normalScale, 0), Seconds).SetEase(Ease.Linear);
}
