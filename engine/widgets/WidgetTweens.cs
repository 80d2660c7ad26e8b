namespace Engine;

/// Moves something of its object to and fro between two values. In a template it plays as soon as it is there.
public abstract class WidgetTween : Component
{
    public float duration = 1;
    public Ease method = Ease.Linear;
    public AnimationCurve? curve;

    /// At either end.
    public Action? onFinished;

    float passed;
    bool back;

    /// 0 is `from`, 1 is `to`; curves may go beyond.
    protected abstract void Show(float share);

    public void PlayForward() => Play(false);
    public void PlayReverse() => Play(true);

    void Play(bool backwards)
    {
        back = backwards;
        Enabled = true;
    }

    public void ResetToBeginning()
    {
        (passed, back) = (0, false);
        ShowNow();
    }

    void ShowNow()
    {
        var share = duration > 0 ? passed / duration : back ? 0 : 1;
        Show(curve?.Evaluate(share) ?? Easing.At(method, share));
    }

    public override void OnFrame()
    {
        passed = Math.Clamp(passed + (back ? -Time.Delta : Time.Delta), 0, Math.Max(duration, 0));
        ShowNow();
        if (back ? passed > 0 : passed < duration) return;
        Enabled = false;
        onFinished?.Invoke();
    }

    /// The one on the object, or a new one that waits to be played.
    private protected static T TakeOrAdd<T>(GameObject go) where T : WidgetTween, new() =>
        go.GetComponent<T>() ?? go.AddComponent<T>(t => t.Enabled = false);
}

/// In the space of the parent.
public sealed class MoveTween : WidgetTween
{
    public Vector3 from, to;
    protected override void Show(float share) => transform.LocalPosition = Vector3.Lerp(from, to, share);
    public static new MoveTween On(GameObject go) => TakeOrAdd<MoveTween>(go);
}

public sealed class ScaleTween : WidgetTween
{
    public Vector3 from = Vector3.One, to = Vector3.One;
    protected override void Show(float share) => transform.LocalScale = Vector3.Lerp(from, to, share);
    public static new ScaleTween On(GameObject go) => TakeOrAdd<ScaleTween>(go);
}

/// Of the object and all below it.
public sealed class AlphaTween : WidgetTween
{
    public float from = 1, to = 1;
    protected override void Show(float share) => gameObject.Require<CanvasGroup>().alpha = float.Lerp(from, to, share);
    public static new AlphaTween On(GameObject go) => TakeOrAdd<AlphaTween>(go);
}
