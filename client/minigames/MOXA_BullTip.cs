/*
 * Queues news and runs each across the strip from right to left. `OnFrame` only starts the chain,
 * when the strip is folded and something waits; from then on the end of each tween calls the next
 * step. Unfolding leads to `ShowNext`, each finished run leads there again, and an empty queue
 * leads to `Fold`. `m_iTipState` returns to `Folded` only when that tween ends, so two chains
 * can't overlap.
 */
using System.Text.RegularExpressions;

namespace Client;

/// News that run by above the grid, one after another: a strip that unfolds for the first and folds after the last.
public sealed class MOXA_BullTip : SingletonPanel<MOXA_BullTip>
{
    const int Folded = 0, Unfolding = 1, Open = 10;
    const int MostWaiting = 7, ManyWaiting = 5;
    const float UnfoldTime = 1, Speed = 90, HurriedSpeed = 140;

    /// The game whose news are told in this one's money, too.
    static readonly string s_strMainGame = "深海猎场";

    public UIWidget? container_tip;
    public UISprite? spri_bg;
    public UILabel? lb_txt;
    public UIPanel? panel_info;
    readonly Queue<string> m_listBullCache = [];
    int m_iTipState;

    /// What the main game tells in its money: a hundred of this one's for each.
    static readonly (Regex Pattern, string Text)[] Conversions =
    [
        Conversion($" {s_strMainGame} 中击败炎魔BOSS,获得(.*?)玉石", $" {s_strMainGame} 中击败炎魔BOSS,获得${{2}}00玉石"),
        Conversion($" {s_strMainGame} 中击败炎魔BOSS,获得(.*?)金币", $" {s_strMainGame} 中击败炎魔BOSS,获得${{2}}00星源"),
        Conversion($" {s_strMainGame} 中打出(.*?)连击,获得(.*?)玉石", $" {s_strMainGame} 中打出${{2}}连击,获得${{3}}00玉石"),
        Conversion($" {s_strMainGame} 中打出(.*?)连击,获得(.*?)金币", $" {s_strMainGame} 中打出${{2}}连击,获得${{3}}00星源"),
        Conversion("(.*?)中达成(.*?)连击,最大(.*?)连消,赢得(.*?)金币", "${2}中达成${3}连击,最大${4}连消,赢得${5}00星源"),
        Conversion("(.*?)中赢得(.*?)金币", "${2}中赢得${3}00星源"),
    ];

    /// <summary>
    /// The common opening holds group 1, so groups in the given pattern count from 2. `${2}00`
    /// needs its braces, or the zeros would be read as part of the group number. With the last
    /// rule, "恭喜A在B中赢得5金币" becomes "恭喜A在B中赢得500星源".
    /// </summary>
    static (Regex, string) Conversion(string pattern, string text) => (new("恭喜(.*?)在" + pattern, RegexOptions.CultureInvariant), "恭喜${1}在" + text);

    internal static string Rewrite(string text)
    {
        // The first matching rule ends the search, so no text is multiplied twice; one that
        // matches none comes back unchanged.
        foreach (var (pattern, replacement) in Conversions)
            if (pattern.IsMatch(text)) return pattern.Replace(text, replacement);
        return text;
    }

    public void AddBull(string txtBull)
    {
        // With seven waiting, a further one is dropped without notice.
        if (m_listBullCache.Count < MostWaiting) m_listBullCache.Enqueue(txtBull);
    }

    public override void OnFirstFrame()
    {
        // `spri_bg` stands for all four: if it is unset, each part is looked up by name.
        if (spri_bg == null)
        {
            container_tip = TransforUtil.GetBone("container_tip", transform, false)?.GetComponent<UIWidget>();
            spri_bg = TransforUtil.GetBone("spri_bg", transform, false)?.GetComponent<UISprite>();
            lb_txt = TransforUtil.GetBone("lb_txt", transform, false)?.GetComponent<UILabel>();
            panel_info = TransforUtil.GetBone("panel_info", transform, false)?.GetComponent<UIPanel>();
        }
        container_tip!.transform.LocalScale = new(1, 0, 0);
        m_iTipState = Folded;
    }

    public override void OnFrame()
    {
        if (m_iTipState != Folded || m_listBullCache.Count == 0) return;
        // Clears the last news, which would otherwise show while the strip unfolds.
        lb_txt!.text = "";
        m_iTipState = Unfolding;
        var unfold = ScaleTween.On(container_tip!.gameObject);
        (unfold.from, unfold.to, unfold.duration) = (new(1, 0, 0), new(1, 1, 0), UnfoldTime);
        unfold.onFinished = () =>
        {
            m_iTipState = Open;
            ShowNext();
        };
        unfold.PlayForward();
        unfold.ResetToBeginning();
    }

    void ShowNext()
    {
        if (m_listBullCache.TryPeek(out var text))
        {
            ShowText(text);
            // Removed only after `ShowText`, whose count therefore includes the news being shown:
            // it hurries when four more wait behind it.
            m_listBullCache.Dequeue();
        }
        else Fold();
    }

    /// It counts as folded when it is: what comes meanwhile waits for that.
    void Fold()
    {
        var unfold = ScaleTween.On(container_tip!.gameObject);
        unfold.onFinished = () => m_iTipState = Folded;
        unfold.PlayReverse();
    }

    void ShowText(string text)
    {
        lb_txt!.text = Rewrite(text);
        // Half of both widths puts the text just beyond the edge. A text 300 wide in a panel 500
        // wide runs from 400 to -400, which takes about 8.9 seconds at 90 and 5.7 at 140.
        int outside = lb_txt.width / 2 + panel_info!.width / 2;
        float y = lb_txt.transform.LocalPosition.Y;
        var run = MoveTween.On(lb_txt.gameObject);
        (run.from, run.to) = (new(outside, y, 0), new(-outside, y, 0));
        run.duration = 2 * outside / (m_listBullCache.Count >= ManyWaiting ? HurriedSpeed : Speed);
        run.onFinished = ShowNext;
        run.PlayForward();
        run.ResetToBeginning();
    }
}
