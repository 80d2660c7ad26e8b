namespace Peers;

/// What he has done in a day's match.
sealed record Match(int Day, int Left, int Points);

public sealed partial class Account
{
    Match match = new(0, 0, 0);

    internal Match MatchOn(int day) { lock (door) return match.Day == day ? match : new(day, BattleServer.MatchArrows, 0); }

    internal void ShootInMatch(int day, int arrows) { lock (door) match = MatchOn(day) with { Left = Math.Max(0, MatchOn(day).Left - arrows) }; }

    internal int ScoreInMatch(int day, int points) { lock (door) return (match = MatchOn(day) with { Points = MatchOn(day).Points + points }).Points; }
}
