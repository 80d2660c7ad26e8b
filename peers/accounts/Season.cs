namespace Peers;

/// What counts for a hunter. The numbers are those of the tables; the village asks for the first ones only.
public enum Deed { Catch = 1, Gold, Boss, Rarity, Skill, Trap, Trial, Bottle, Day, Kind, Star, Haul }

/// How far somebody has come in the season. `At`: his step on each line of tasks, -1 where the line is closed today; `Done`: what he
/// has done for it so far. `Taken` and `Won` are bits: the rewards that he has taken of his level, the trials that have paid today.
/// `InGold` are those of the rewards that he had for good already, and got gold for.
sealed record Season(int Day, int Level, int Experience, int Taken, int Won, int[] Done, int[] At, int InGold = 0)
{
    public const int Lines = 10;

    public sealed record Step(Deed Deed, int Needs, (int Prop, int Count)[] Brings, int Experience, bool IsDaily);
    public sealed record Stage(int Needs, int[] Points, (int Prop, int Count)[] Brings);

    static readonly Lazy<Step[][]> lines = new(() =>
    {
        var steps = Tables.Read("revelationTaskInfo").ToLookup(row => row.Int("taskLine"), row => (At: row.Int("taskLineIndex"),
            Step: new Step((Deed)row.Int("taskId"), row.Ints("taskParam").FirstOrDefault(), row.Pairs("taskAwardId", "taskAwardNum"), row.Int("taskAwardExp"), row.Int("loop") == 1)));
        return [.. Enumerable.Range(0, Lines).Select(line => steps[line].OrderBy(step => step.At).Select(step => step.Step).ToArray())];
    });

    static readonly Lazy<Dictionary<int, Stage>> stages = new(() => Tables.Read("revelationLevelInfo").ToDictionary(
        row => row.Int("level"), row => new Stage(row.Int("needExp"), row.Ints("rewardPoint"), row.Pairs("rewardID", "num"))));

    /// What each trial pays, the first time on a day.
    static readonly Lazy<(int Prop, int Count)[]> thanks = new(() => Tables.Read("worldparamInfo").FirstOrDefault(row => row["key"] == "trialAward")?.Pairs("value") ?? []);

    public static Season Fresh() => new(0, 1, 0, 0, 0, new int[Lines], new int[Lines]);
    public bool IsWhole => Done.Length == Lines && At.Length == Lines && stages.Value.ContainsKey(Level);

    public static Step[] StepsOf(int line) => lines.Value[line];
    public static Stage? StageOf(int level) => stages.Value.GetValueOrDefault(level);
    public static (int Prop, int Count)? ThanksFor(int trial) => trial >= 1 && trial <= thanks.Value.Length ? thanks.Value[trial - 1] : null;

    /// Of the lines that begin anew each day the first is always open, and three of the others: tomorrow the next three.
    public static int OpensAt(int line, int day)
    {
        const int EachDay = 3;
        int others = lines.Value.Count(steps => steps is [{ IsDaily: true }, ..]) - 1;
        return line == 0 || (line - 1 + (others - EachDay) * day) % others < EachDay ? 0 : -1;
    }

    /// The first step of a line that he has not done enough for. What is too much for one counts for the next.
    public int Reached(int line)
    {
        int at = At[line], done = Done[line];
        for (var steps = StepsOf(line); at >= 0 && at < steps.Length && done >= steps[at].Needs; at++) done -= steps[at].Needs;
        return at;
    }
}

public sealed partial class Account
{
    Season season = Season.Fresh();

    /// On a new day other lines open. What he has reached and not taken is his all the same. Who travels may have seen tomorrow; a day
    /// further ahead comes from a clock that was wrong, and doesn't count.
    internal void Wake(int day)
    {
        lock (door)
        {
            if (day <= season.Day && season.Day <= day + 1) return;
            var brought = new List<(int Prop, int Count)>();
            for (int line = 0; line < Season.Lines; line++)
            {
                if (Season.StepsOf(line) is not [{ IsDaily: true }, ..]) continue;
                for (int at = season.At[line]; TakeTask(line, at); at++) brought.AddRange(Season.StepsOf(line)[at].Brings);
                (season.At[line], season.Done[line]) = (Season.OpensAt(line, day), 0);
            }
            season = season with { Day = day, Won = 0 };
            greeting = greeting with { Day = Math.Min(greeting.Day, day - 1), Brought = [.. from gift in brought group gift.Count by gift.Prop into gifts select new Greeting.Present(gifts.Key, gifts.Sum())] };
            Did(Deed.Day);
        }
    }

    /// He has done something that the village may have asked for, and that his chronicle counts.
    public void Did(Deed deed, long times = 1)
    {
        lock (door)
        {
            chronicle.Done[(int)deed] = chronicle.Done.GetValueOrDefault((int)deed) + times;
            for (int line = 0; line < Season.Lines; line++)
                if (season.At[line] is >= 0 and var at && at < Season.StepsOf(line).Length && Season.StepsOf(line)[at].Deed == deed)
                    season.Done[line] = (int)Math.Min(int.MaxValue, season.Done[line] + times);
            Rise();
        }
    }

    /// By line, see `Season.Reached`.
    public int[] Reached { get { lock (door) return [.. Enumerable.Range(0, Season.Lines).Select(season.Reached)]; } }

    /// The reward of a line's step. Asked again, because the answer was lost, it has been paid.
    public bool TakeTask(int line, int step)
    {
        lock (door)
        {
            if ((uint)line >= Season.Lines || step < 0 || season.At[line] != step || season.Reached(line) == step) return false;
            var task = Season.StepsOf(line)[step];
            season.At[line]++;
            season.Done[line] -= task.Needs;
            season = season with { Experience = season.Experience + task.Experience };
            foreach (var (prop, count) in task.Brings) Give(prop, count);
            return true;
        }
    }

    /// One of the rewards on the way through a level. With the last of them he rises; the highest level begins again.
    public bool TakeReward(int reward, int level)
    {
        lock (door)
        {
            if (level != season.Level || Season.StageOf(level) is not { } stage || (uint)reward >= stage.Brings.Length
                || (season.Taken >> reward & 1) != 0 || season.Experience < stage.Points[reward]) return false;
            bool inGold = Give(stage.Brings[reward].Prop, stage.Brings[reward].Count).Prop != stage.Brings[reward].Prop;
            season = season with { Taken = season.Taken | 1 << reward, InGold = inGold ? season.InGold | 1 << reward : season.InGold };
            if (season.Taken == (1 << stage.Brings.Length) - 1)
                season = season with { Taken = 0, InGold = 0, Experience = season.Experience - stage.Needs, Level = Season.StageOf(level + 1) == null ? level : level + 1 };
            return true;
        }
    }

    /// The trials are played without a server, so his word has to do. It is worth little, and that once a day.
    public bool WinTrial(int trial)
    {
        lock (door)
        {
            if (Season.ThanksFor(trial) is not { } thanks || (season.Won >> trial & 1) != 0) return false;
            season = season with { Won = season.Won | 1 << trial };
            Did(Deed.Trial);
            Give(thanks.Prop, thanks.Count);
            return true;
        }
    }

    /// Experience, level, what he has done and where he is on each line, the rewards that he has taken, from bit 8 on those in gold.
    public byte[] DescribeSeason()
    {
        lock (door)
        {
            var body = new Body(92).I32(0, season.Experience).I32(4, season.Level).I32(88, season.Taken | season.InGold << 8);
            for (int line = 0; line < Season.Lines; line++) body.I32(8 + 4 * line, season.Done[line]).I32(48 + 4 * line, season.At[line]);
            return body;
        }
    }
}
