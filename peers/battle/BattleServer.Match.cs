namespace Peers;

// The match: so many arrows a day for everybody, at one bet, and nothing but arrows. What they bring is counted when it falls.
public sealed partial class BattleServer
{
    /// None where no match is held.
    static readonly Lazy<Tables.Row?> contest = new(() => Tables.Read("matchConfigInfo").FirstOrDefault());

    internal static int MatchArrows => contest.Value?.Int("m_iMaxShotNum") ?? 0;

    readonly bool isMatch;
    int matchDay;

    static bool HoldsMatch(int room) => contest.Value?.Ints("m_lisOpenRoom").Contains(room) == true;

    static Rules OfMatch(Rules rules) => contest.Value!.Int("m_iMinBet") is > 0 and var bet ? rules with { Bet = bet, MinBet = bet, MaxBet = bet } : rules;

    /// Things, skills, what is called and what a companion does are for other days.
    bool IsForbidden(byte[] body) => isMatch && body is [24 or 37 or 80 or 174, ..] or [252, 72, ..];

    /// The server's own players have as many as they like, and no points.
    bool HasArrows(Player player, int arrows) => !isMatch || player.Client == null || bank.MatchOf(player.User).Left >= arrows;

    /// At midnight everybody who sits there has all his arrows again, and hears it.
    void DealArrows()
    {
        if (!isMatch || matchDay == bank.Today()) return;
        matchDay = bank.Today();
        TellOfDraws();
    }

    void Spend(Player player, int arrows)
    {
        if (!isMatch || player.Client == null) return;
        bank.Of(player.User).InMatch(bank.Today(), match => match with { Left = match.Left - arrows });
        player.Client.Send(Himself(player));
    }

    void Score(int user, long gold)
    {
        const int EachBet = 10;
        if (isMatch && HunterOf(user) != null) bank.Of(user).InMatch(bank.Today(), match => match with { Points = match.Points + (int)(EachBet * gold / rules.Bet) });
    }

    /// Who has come far enough gets his gems, once a day, from the animal that brought him there.
    void Reward(int user, Monster fallen)
    {
        const int Gems = 1;
        if (!isMatch || HunterOf(user) is not { } hunter || bank.MatchOf(user) is not { IsPaid: false } match || match.Points < contest.Value!.Int("m_iFirstRedGemAwardPoint")) return;
        bank.Of(user).InMatch(bank.Today(), match => match with { IsPaid = true });
        Drop(hunter, fallen, Gems, contest.Value!.Int("m_iRedGemAward"));
    }

    Player? HunterOf(int user) => Array.Find(seats, player => player?.User == user && player.Client != null);
}
