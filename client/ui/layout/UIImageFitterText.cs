namespace Client;

/// Keeps a picture as large as the text on it: bubbles, labels.
public sealed class UIImageFitterText : Component
{
    public Image? image;
    public Text? targetText;
    /// Room on each side of the text.
    public Vector2 sizeOffset = new(16, 4);
    /// The text is centred and may leave its rectangle.
    public bool useSuggestTextSetting = true;
    public bool useTextScale = true;

    RectTransform? imageRectTrans;
    Vector2 textScale, lastTextSize;

    public override void OnFirstFrame()
    {
        if (image == null) image = GetComponent<Image>();
        if (image != null) imageRectTrans = image.rectTransform;
        if (targetText == null) targetText = GetComponentInChildren<Text>();
        if (targetText != null)
        {
            textScale = new(targetText.transform.LocalScale.X, targetText.transform.LocalScale.Y);
            if (useSuggestTextSetting)
                (targetText.alignment, targetText.horizontalOverflow, targetText.verticalOverflow) = (TextAnchor.MiddleCenter, HorizontalOverflow.Overflow, VerticalOverflow.Overflow);
            Refresh();
        }
        if (targetText == null || image == null) Log.Error($"请检查，目标Text是否为null：{targetText == null},目标Image是否为null:{image == null}");
    }

    /// Late: what somebody says in this frame is seen in it.
    public override void OnLateFrame()
    {
        if (targetText != null && imageRectTrans != null && GetTextPreferredSize() != lastTextSize) Refresh();
    }

    public Vector2 GetTextPreferredSize() =>
        targetText == null ? Vector2.Zero : new Vector2(targetText.preferredWidth, targetText.preferredHeight) * (useTextScale ? textScale : Vector2.One);

    public void Refresh()
    {
        lastTextSize = GetTextPreferredSize();
        UpdateImageSize(lastTextSize, sizeOffset);
    }

    public void UpdateImageSize(Vector2 size, Vector2 offset)
    {
        if (imageRectTrans != null) imageRectTrans.sizeDelta = size + 2 * offset;
    }
}
