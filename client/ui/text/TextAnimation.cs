namespace Client;

/// Shows a number that a clip may animate, and what stands behind it.
public sealed class TextAnimation : Component
{
    public Text? text;
    public int num;
    public string bet = "00";

    (int, string)? shown;

    public override void OnFirstFrame() => text = GetComponent<Text>();

    public override void OnFrame()
    {
        if (text == null || shown == (num, bet)) return;
        shown = (num, bet);
        text.text = num + bet;
    }
}
