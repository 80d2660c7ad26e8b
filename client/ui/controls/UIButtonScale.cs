namespace Client;

/// Makes a button a little smaller while it is held down.
public sealed class UIButtonScale : Component, IPointerDown, IPointerUp
{
    const float Seconds = .1f;

    Vector2 m_normalScale, m_pressScale;

    public override void OnCreate()
    {
        var scale = transform.LocalScale;
        m_normalScale = new(scale.X, scale.Y);
        m_pressScale = m_normalScale * .9f;
    }

    public void SetScale(Vector2 normal, Vector2 press) => (m_normalScale, m_pressScale) = (normal, press);

    public void OnPointerDown(PointerData data) => Tween.Scale(transform, new(m_pressScale, 0), Seconds).SetEase(Ease.Linear);
    public void OnPointerUp(PointerData data) => Tween.Scale(transform, new(m_normalScale, 0), Seconds).SetEase(Ease.Linear);
}
