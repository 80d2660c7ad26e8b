namespace Peers;

/// The tables that the client is packed with: both sides must agree on prices, prizes and powers. So they are read as it reads them, and
/// what is no number is 0.
static class Tables
{
    public sealed class Row(Dictionary<string, int> columns, string[] cells)
    {
        public string this[string column] => cells[columns[column]];
        public int Int(string column) => Whole(this[column]);
        public double Number(string column) => Tables.Number(this[column]);
        /// "100|101|102", one for each star; empty for none.
        public int[] Ints(string column) => Array.ConvertAll(Texts(column), Whole);
        /// Props, and how many of each.
        public (int Prop, int Count)[] Pairs(string props, string counts) => [.. Ints(props).Zip(Ints(counts))];
        /// The same in one column: "318-1|1=5".
        public (int Prop, int Count)[] Pairs(string column) =>
            Array.ConvertAll(Texts(column), text => text.Split('-', '=') is [var prop, var count] ? (Whole(prop), Whole(count)) : default);
        public string[] Texts(string column) => this[column].Split('|', StringSplitOptions.RemoveEmptyEntries);
    }

    static int Whole(string text) => int.TryParse(text, out int number) ? number : 0;
    public static double Number(string text) => double.TryParse(text, out double number) ? number : 0;

    public static Row[] Read(string name) => Rows(File.ReadAllLines(Path.Combine(Folder(), name + ".txt")));

    public static Row[] Rows(string[] lines)
    {
        var columns = lines[0].Split('\t').Select((column, at) => (column, at)).ToDictionary(c => c.column.Trim(), c => c.at);
        return [.. from line in lines.Skip(1)
            where !string.IsNullOrWhiteSpace(line) && line[0] != '#'
            let cells = Array.ConvertAll(line.Split('\t'), cell => cell.Trim('"'))
            where cells.Length == columns.Count
            select new Row(columns, cells)];
    }

    static string Folder()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
            if (Directory.Exists(Path.Combine(folder.FullName, "content", "tables"))) return Path.Combine(folder.FullName, "content", "tables");
        throw new DirectoryNotFoundException("content/tables lies in no folder above " + AppContext.BaseDirectory);
    }
}
