namespace Client;

/// Tints a graphic from one colour to another, at any angle.
public sealed class UGUIGradient : MeshEffect
{
    const float m_convertC = .5f;

    public Color m_startColor = Color.White, m_endColor = Color.White;
    /// In degrees, from -180 to 180.
    public float m_angle;
    /// Else the angle holds for what is seen, and not for a square drawn out to the graphic's shape.
    public bool m_ignoreRatio = true;

    /// How much of the start colour a place has: x and y times the first two, plus the third.
    Vector3 m_localPositionMatrixY = new(0, 0, .5f);

    public override void OnEnable()
    {
        FindMatrix();
        base.OnEnable();
    }

    public void ChangeColor(string htmlColor1, string htmlColor2)
    {
        if (Color.TryParseHtml(htmlColor1, out var start)) m_startColor = start;
        if (Color.TryParseHtml(htmlColor2, out var end)) m_endColor = end;
    }

    public void SetAngle(float angle)
    {
        m_angle = Math.Clamp(angle, -180, 180);
        FindMatrix();
    }

    void FindMatrix()
    {
        if (graphic is not { } shown) return;
        var r = shown.rectTransform.rect;
        float w = r.width > 0 ? r.width : .1f, h = r.height > 0 ? r.height : .1f;
        var (sin, cos) = MathF.SinCos(m_angle * MathF.PI / 180);
        var dir = new Vector2(cos, sin);
        if (!m_ignoreRatio) dir = Vector2.Normalize(dir with { X = dir.X * h / w });
        m_localPositionMatrixY = new(dir.Y / w, dir.X / h, -((r.x / w + m_convertC) * dir.Y + (r.y / h + m_convertC) * dir.X - m_convertC));
    }

    public override void ModifyMesh(MeshBuilder vh)
    {
        var m = m_localPositionMatrixY;
        foreach (ref var v in vh.Vertices)
            v.color = (Color)v.color * Color.Lerp(m_endColor, m_startColor, m.Z + m.X * v.position.X + m.Y * v.position.Y);
    }
}
