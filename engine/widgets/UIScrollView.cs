namespace Engine;

/// A scroll view that can also be sent somewhere.
public class UIScrollView : ScrollView
{
    Vector3? goal;
    float pull;

    /// Back to the upper left.
    public void ResetPosition()
    {
        goal = null;
        normalizedPosition = new(0, 1);
    }

    /// The content glides to a place in the space of its parent, or to where its edge shows; the stronger, the faster.
    public void SpringTo(Vector3 position, float strength) => (goal, pull) = (position, strength);

    public override void OnBeginDrag(PointerData data)
    {
        goal = null;
        base.OnBeginDrag(data);
    }

    public override void OnLateFrame()
    {
        if (goal is { } to && content != null) Spring(to);
        base.OnLateFrame();
    }

    void Spring(Vector3 to)
    {
        var now = content!.LocalPosition;
        var rest = Allowed(new(to.X - now.X, to.Y - now.Y));
        content.anchoredPosition += rest * (1 - MathF.Exp(-pull * Time.FrameDelta));
        var over = Allowed(Overshoot());
        content.anchoredPosition -= over;
        if (over != Vector2.Zero || rest.Length() < .5f) goal = null;
    }
}
