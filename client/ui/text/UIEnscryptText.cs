namespace Client;

/// A text out of the table of texts.
public sealed class UIEnscryptText : Component
{
    public int textID;

    public override void OnCreate()
    {
        if (textID > 0 && ZERER_Config.Get()?.GetText().Find(textID) is { } row && GetComponent<Text>() is { } text) text.text = row.text;
    }
}
