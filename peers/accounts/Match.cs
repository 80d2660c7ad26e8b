namespace Peers;

/// What he has done in a day's match: the arrows that he has left, what they have brought, and whether he got the gems for it.
public sealed record Match(int Day, int Left, int Points = 0, bool IsPaid = false);

public sealed partial class Account
{
    Match match = new(0, 0);

    /// Each day begins with all arrows.
    public Match MatchOn(int day) { lock (door) return match.Day == day ? match : new(day, BattleServer.MatchArrows); }

    public void InMatch(int day, Func<Match, Match> does) { lock (door) match = does(MatchOn(day)); }
}
