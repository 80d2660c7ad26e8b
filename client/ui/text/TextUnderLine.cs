namespace Client;

/// Underlines a text with a row of underscores.
public sealed class TextUnderLine : Component
{
    public Text? targetText;

    public override void OnFirstFrame() => CreatUnderLine();

    public void CreatUnderLine()
    {
        if (targetText == null) return;
        var line = Instantiate(targetText, targetText.transform);
        // A text that underlines itself must not have its line underlined, and so on.
        foreach (var again in line.GetComponentsInChildren<TextUnderLine>(true)) DestroyNow(again);
        var rect = line.rectTransform;
        (rect.anchorMin, rect.anchorMax, rect.LocalScale) = (Vector2.Zero, Vector2.One, Vector3.One);
        rect.Fill();
        rect.anchoredPosition = Vector2.Zero;

        line.horizontalOverflow = HorizontalOverflow.Overflow;
        line.text = "_";
        var more = line.preferredWidth > 0 ? (int)Math.Round(targetText.preferredWidth / line.preferredWidth) : 0;
        line.text = new('_', more + 1);
    }
}
