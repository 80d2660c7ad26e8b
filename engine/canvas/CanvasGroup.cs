namespace Engine;

/// Fades a part of a canvas and switches its pointer input, as a whole.
public sealed class CanvasGroup : CanvasElement
{
    float opacity = 1;

    [Authored] public float alpha { get => opacity; set { value = Math.Clamp(value, 0, 1); if (opacity != value) { opacity = value; rectTransform.Redraw(); } } }

    /// Buttons and their like answer.
    public bool interactable = true;

    /// Its graphics take hits; otherwise what lies behind gets them.
    public bool blocksRaycasts = true;

    /// Groups further up don't count for this one.
    public bool ignoreParentGroups;

    public override void OnEnable()
    {
        rectTransform.Group = this;
        rectTransform.Redraw();
    }

    public override void OnDisable()
    {
        rectTransform.Group = null;
        rectTransform.Redraw();
    }

    /// Whether all groups above an object agree.
    internal static bool Allows(Transform? t, Func<CanvasGroup, bool> asked)
    {
        for (; t != null; t = t.Parent)
            if (t is RectTransform r && r.Group != null)
            {
                if (!asked(r.Group)) return false;
                if (r.Group.ignoreParentGroups) return true;
            }
        return true;
    }
}
