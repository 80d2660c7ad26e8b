namespace Client;

/// Makes a button a little smaller while it is held down.
public sealed class UIButtonScale : Component, IPointerDown, IPointerUp
{
    const float Seconds = .1f;

    Vector2 m_normalScale, m_pressScale;
    bool isHeld;

    public override void OnCreate()
    {
        var scale = transform.LocalScale;
        m_normalScale = new(scale.X, scale.Y);
        m_pressScale = m_normalScale * .9f;
    }

    public void SetScale(Vector2 normal, Vector2 press) => (m_normalScale, m_pressScale) = (normal, press);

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
        Tween.Scale(transform, new(held ? m_pressScale : m_normalScale, 0), Seconds).SetEase(Ease.Linear);
    }
}
