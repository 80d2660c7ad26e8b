namespace Client;

/// Lines for scripts.
public static class LineRendererUtil
{
    const int Corners = 36;

    public sealed class LineRendererCircle3DInfo
    {
        public Color m_color;
        /// From the middle, and by how much the way turns on for each degree of the circle.
        public Vector3 m_startPoint, m_direction;
    }

    /// Draws its line anew in every frame.
    public sealed class LineRendererItem : Component
    {
        [NotAuthored] public Action? m_updateAction;
        public override void OnFrame() => m_updateAction?.Invoke();
    }

    /// Moving the object moves the circle.
    public static GameObject DrawCircle3D(LineRendererCircle3DInfo info)
    {
        var circle = new GameObject("circle3d");
        var line = circle.AddComponent<LineRenderer>();
        line.sharedMaterial = new Material("Mobile/Particles/Additive");
        (line.startWidth, line.endWidth, line.startColor, line.endColor) = (.05f, .05f, info.m_color, info.m_color);
        line.positions = new Vector3[Corners + 1];
        circle.AddComponent<LineRendererItem>().m_updateAction = () =>
        {
            for (int i = 0; i <= Corners; i++)
                line.positions[i] = circle.transform.Position + Vector3.Transform(info.m_startPoint, Rotations.Euler(info.m_direction * (i % Corners * 10)));
        };
        return circle;
    }
}
