namespace Peers;

/// The tables that the client is packed with: both sides must agree on prices, prizes and powers.
static class Tables
{
    public sealed class Row(Dictionary<string, int> columns, string[] cells)
    {
        public string this[string column] => cells[columns[column]];
        public int Int(string column) => int.TryParse(this[column], out int number) ? number : 0;
        /// "100|101|102", one for each star; empty for none.
        public int[] Ints(string column) => Array.ConvertAll(Texts(column), int.Parse);
        /// Props, and how many of each.
        public (int Prop, int Count)[] Pairs(string props, string counts) => [.. Ints(props).Zip(Ints(counts))];
        public string[] Texts(string column) => this[column] is { Length: > 0 } text ? text.Split('|') : [];
    }

    public static Row[] Read(string name)
    {
        var lines = File.ReadAllLines(Path.Combine(Folder(), name + ".txt")).Select(line => line.Split('\t')).ToArray();
        var columns = lines[0].Select((column, at) => (column, at)).ToDictionary(c => c.column, c => c.at);
        return [.. lines.Skip(1).Where(cells => cells.Length == columns.Count).Select(cells => new Row(columns, cells))];
    }

    static string Folder()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
            if (Directory.Exists(Path.Combine(folder.FullName, "content", "tables"))) return Path.Combine(folder.FullName, "content", "tables");
        throw new DirectoryNotFoundException("content/tables lies in no folder above " + AppContext.BaseDirectory);
    }
}
