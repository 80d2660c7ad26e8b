namespace Peers;

// The match: so many arrows a day for everybody, at one bet, and nothing but arrows. What they bring is counted when it falls.
public sealed partial class BattleServer
{
    static readonly Lazy<Tables.Row> match = new(() => Tables.Read("matchConfigInfo")[0]);

    internal static int MatchArrows => match.Value.Int("m_iMaxShotNum");

    readonly bool isMatch;

    static bool HoldsMatch(int room) => match.Value.Ints("m_lisOpenRoom").Contains(room);

    static Rules OfMatch(Rules rules) => rules with { Bet = match.Value.Int("m_iMinBet"), MinBet = match.Value.Int("m_iMinBet"), MaxBet = match.Value.Int("m_iMinBet") };

    /// Things, skills and what is called are for other days.
    bool IsForbidden(byte[] body) => isMatch && body[0] is 24 or 37 or 80 or 174;

    bool HasArrows(Player player, int arrows) => !isMatch || player.Client == null || bank.MatchOf(player.User).Left >= arrows;

    void Spend(Player player, int arrows)
    {
        if (!isMatch || player.Client == null) return;
        bank.Of(player.User).ShootInMatch(bank.Today(), arrows);
        player.Client.Send(Himself(player));
    }

    void Score(Player? player, long gold)
    {
        const int Gems = 1, EachBet = 10;
        if (!isMatch || player?.Client == null) return;
        int before = bank.MatchOf(player.User).Points, now = bank.Of(player.User).ScoreInMatch(bank.Today(), (int)(EachBet * gold / rules.Bet)), wanted = match.Value.Int("m_iFirstRedGemAwardPoint");
        if (before < wanted && now >= wanted) bank.Of(player.User).Give(Gems, match.Value.Int("m_iRedGemAward"));
    }
}
