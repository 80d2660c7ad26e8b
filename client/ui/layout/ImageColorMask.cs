namespace Client;

/// Gives the pictures and texts of a widget one colour, and white again.
public sealed class ImageColorMask : Component
{
    public Color toColor;
    /// Also those that are not listed.
    public bool isVoluntarilyFind = true;
    public List<Image>? imageList;
    public List<Text>? textList;

    List<Image> imageArr = [];
    List<Text> textArr = [];

    public void SetMask()
    {
        if (isVoluntarilyFind) (imageArr, textArr) = (GetComponentsInChildren<Image>(), GetComponentsInChildren<Text>());
        Paint(toColor);
    }

    public void RefreshColor() => Paint(Color.White);

    void Paint(Color color)
    {
        foreach (var graphic in imageArr.Concat<Graphic>(textArr).Concat(imageList ?? []).Concat(textList ?? []))
            if (graphic != null) graphic.color = color;
    }
}
