namespace Peers;

/// A kind of monster: what it pays times the bet, and how rare it is (see the grades in the table).
public sealed record Kind(int Type, int Gold, int Grade, bool Explodes = false)
{
    public const int Boss = 8;
}

/// The monsters of the table that the client is packed with: what the server pays and the coins that it shows must agree.
public static class Kinds
{
    static readonly Lazy<Dictionary<int, Kind>> all = new(() =>
    {
        var lines = File.ReadAllLines(Path.Combine(Tables(), "monsterInfo.txt")).Select(line => line.Split('\t')).ToArray();
        int type = Array.IndexOf(lines[0], "monsterType"), gold = Array.IndexOf(lines[0], "goldNum"), grade = Array.IndexOf(lines[0], "monsterGrade"), bomb = Array.IndexOf(lines[0], "isBombMonster");
        return lines.Skip(1).Where(line => line.Length == lines[0].Length).Select(line => new Kind(int.Parse(line[type]), int.Parse(line[gold]), int.Parse(line[grade]), line[bomb] == "1")).ToDictionary(kind => kind.Type);
    });

    /// One that the table does not know pays little.
    public static Kind Of(int type) => all.Value.GetValueOrDefault(type) ?? new Kind(type, 10, 1);

    static string Tables()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
            if (Directory.Exists(Path.Combine(folder.FullName, "content", "tables"))) return Path.Combine(folder.FullName, "content", "tables");
        throw new DirectoryNotFoundException("content/tables lies in no folder above " + AppContext.BaseDirectory);
    }
}
