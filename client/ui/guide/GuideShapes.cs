namespace Client;

public enum GuideType { Rect, Circle }

/// How the hole comes to its new place.
public enum TranslateType { Direct, Slow }

/// Cuts a hole into the dark sheet of a tutorial, round the one control to use next. The hole can slide there from its last
/// place, and shrink to its size. Units are those of the canvas.
public abstract class GuideBase : Component
{
    [NotAuthored] public Material? material;
    [NotAuthored] public Vector3 center;
    [NotAuthored] public RectTransform? target;
    /// Lower left, upper left, upper right, lower right.
    public readonly Vector3[] targetCorners = new Vector3[4];

    [NotAuthored] public float scaleTimer, scaleTime, centerTimer, centerTime;
    [NotAuthored] public bool isScaling, isMoving;
    [NotAuthored] public Vector3 startCenter;

    public Vector3 Center => material != null ? material.GetVector("_Center").AsVector3() : default;

    protected Vector2 Half => new((targetCorners[3].X - targetCorners[0].X) / 2, (targetCorners[1].Y - targetCorners[0].Y) / 2);

    /// Half its width and height, or its radius.
    protected abstract void Send(float scale);

    public virtual void Guide(Canvas canvas, RectTransform? target, TranslateType translateType = TranslateType.Direct, float moveTime = 0)
    {
        material = GetComponent<Image>()?.material;
        this.target = target;
        if (target != null)
        {
            var eye = canvas.worldCamera;
            var sheet = (RectTransform)canvas.transform;
            var rect = target.rect;
            Vector2[] corners = [new(rect.x, rect.y), new(rect.x, rect.yMax), new(rect.xMax, rect.yMax), new(rect.xMax, rect.y)];
            for (int i = 0; i < 4; i++)
            {
                sheet.ScreenToLocal(RectTransform.WorldToScreen(target.TransformPoint(new(corners[i], 0)), eye), eye, out var local);
                targetCorners[i] = new(local, 0);
            }
            center = new(targetCorners[0].X + Half.X, targetCorners[0].Y + Half.Y, center.Z);
            if (translateType == TranslateType.Slow) (startCenter, centerTimer, centerTime, isMoving) = (Center, 0, moveTime, true);
            else if (translateType == TranslateType.Direct && material != null) material.SetVector("_Center", new(center, 0));
        }
        else
        {
            center = default;
            (targetCorners[0], targetCorners[1], targetCorners[2], targetCorners[3]) = (new(-2000, -2000, 0), new(-2000, 2000, 0), new(2000, 2000, 0), new(2000, -2000, 0));
        }
        Send(1);
    }

    /// The hole begins `scale` times as large.
    public virtual void Guide(Canvas canvas, RectTransform? target, float scale, float time, TranslateType translateType = TranslateType.Direct, float moveTime = 0)
    {
        Guide(canvas, target, translateType, moveTime);
        (this.scale, scaleTime, scaleTimer, isScaling) = (scale, time, 0, true);
        Send(scale);
    }

    [NotAuthored] public float scale = 1;

    // The frame in which a way ends shows its end, also when it takes no time at all.
    public override void OnFrame()
    {
        if (isScaling)
        {
            scaleTimer = scaleTime > 0 ? Math.Min(1, scaleTimer + Time.Delta / scaleTime) : 1;
            isScaling = scaleTimer < 1;
            Send(float.Lerp(scale, 1, scaleTimer));
        }
        if (isMoving)
        {
            centerTimer = centerTime > 0 ? Math.Min(1, centerTimer + Time.Delta / centerTime) : 1;
            isMoving = centerTimer < 1;
            if (material != null) material.SetVector("_Center", new(Vector3.Lerp(startCenter, center, centerTimer), 0));
        }
    }
}

public sealed class CircleGuide : GuideBase
{
    /// Round the whole control; none without one.
    protected override void Send(float scale)
    {
        if (material != null) material.SetFloat("_Slider", target != null ? Half.Length() * scale : 0);
    }
}

public sealed class RectGuide : GuideBase
{
    protected override void Send(float scale)
    {
        if (material == null) return;
        var half = target != null ? Half * scale : default;
        material.SetFloat("_SliderX", half.X);
        material.SetFloat("_SliderY", half.Y);
    }
}
