using System.Globalization;
using System.Text;

namespace Client;

/// One line of a table, cut into its cells.
public sealed class Row
{
    public List<string> values = [];

    public override string ToString() => "[line]" + string.Concat(values.Select(cell => cell + ","));
}

/// A table as text: a header, then a row a line, cells between tabs. Nothing escapes a separator inside a cell.
/// Cells are read where they stand in the text; a large table costs no string per cell.
public sealed class CSV
{
    public string mFileName = "";
    public string[] mHeadNames = [];
    public Dictionary<string, int> mHeadNameDics = [];

    readonly string text = "";
    readonly List<int> cuts = [];       // for each row the start of every cell, then the end of the last one + 1
    int rowsInText;
    List<Row>? rows;
    (RowFields? fields, int[] columns) bound;

    public CSV() => rows = [];

    public CSV(string fileName, string s, char delta)
    {
        mFileName = fileName;
        text = s;
        int start = 0;
        if (s.StartsWith('\uFEFF'))
        {
            start = 1;
            Log.Warn($"{fileName}: line 1 begins with a byte-order mark, which is left out");
        }
        int end = LineEnd(start);
        mHeadNames = [.. s[start..end].Split(delta).Select(name => name.Trim())];
        for (int i = 0; i < mHeadNames.Length; i++) mHeadNameDics[mHeadNames[i]] = i;
        CutRows(end + 1, delta);
    }

    void CutRows(int start, char delta)
    {
        int misfits = 0, firstMisfit = 0;
        for (int number = 2; start < text.Length; number++)
        {
            int end = LineEnd(start);
            var line = text.AsSpan(start, end - start);
            if (!line.IsWhiteSpace() && line[0] != '#' && !CutRow(line, start, delta) && misfits++ == 0) firstMisfit = number;
            start = end + 1;
        }
        if (misfits > 0) Log.Warn($"{mFileName}: line {firstMisfit} does not have the header's {mHeadNames.Length} cells and is left out ({misfits} such lines)");
    }

    bool CutRow(ReadOnlySpan<char> line, int start, char delta)
    {
        int before = cuts.Count;
        cuts.Add(start);
        for (int i = 0; i < line.Length; i++)
            if (line[i] == delta) cuts.Add(start + i + 1);
        cuts.Add(start + line.Length + 1);
        if (cuts.Count - before == mHeadNames.Length + 1)
        {
            rowsInText++;
            return true;
        }
        cuts.RemoveRange(before, cuts.Count - before);
        return false;
    }

    int LineEnd(int start) => text.IndexOf('\n', start) is var end and >= 0 ? end : text.Length;

    /// The rows with a text of their own for every cell, made when somebody asks.
    public List<Row> mRows => rows ??= [.. Enumerable.Range(0, GetRowNum()).Select(line =>
        new Row { values = [.. Enumerable.Range(0, mHeadNames.Length).Select(column => Cell(line, column).ToString())] })];

    public int GetRowNum() => rows?.Count ?? rowsInText;
    public string[] GetFileNames() => mHeadNames;

    /// A name that the header lacks answers the first column: tables without an "id" are keyed by it.
    public int GetNameIndex(string name) => mHeadNameDics.GetValueOrDefault(name);

    /// Where this table has the columns of a row class; asked for row after row, answered once.
    internal int[] ColumnsOf(RowFields fields)
    {
        if (bound.fields != fields) bound = (fields, [.. fields.Fields.Select(field => GetNameIndex(RowFields.ColumnOf(field)))]);
        return bound.columns;
    }

    public ReadOnlySpan<char> Cell(int line, int column)
    {
        if (line >= GetRowNum()) return "";
        if (rows != null) return rows[line].values[column];
        int at = line * (mHeadNames.Length + 1) + column;
        return text.AsSpan(cuts[at], cuts[at + 1] - cuts[at] - 1);
    }

    public string GetRowValue(int i, string name) => Cell(i, GetNameIndex(name)).ToString();

    public void GetRowValue(int i, string name, out string value) => value = CellText.Text(Cell(i, GetNameIndex(name)));
    public void GetRowValue(int i, string name, out uint value) => value = CellText.UInt(Cell(i, GetNameIndex(name)));
    public void GetRowValue(int i, string name, out long value) => value = CellText.Long(Cell(i, GetNameIndex(name)));
    public void GetRowValue(int i, string name, out float value) => value = CellText.Float(Cell(i, GetNameIndex(name)));
    public void GetRowValue(int i, string name, out bool value) => value = CellText.Bool(Cell(i, GetNameIndex(name)));

    public void GetRowValue(int i, string name, out int value, int defaultValue = 0)
    {
        var cell = Cell(i, GetNameIndex(name));
        value = cell.IsEmpty ? defaultValue : CellText.Int(cell);
    }

    public void GetRowValue(int i, int column, out string value) => value = Cell(i, column).Trim('"').ToString();
    public void GetRowValue(int i, int column, out uint value) => value = i < GetRowNum() ? uint.Parse(Cell(i, column), CultureInfo.InvariantCulture) : 0;

    public void GetRowValue(int i, string name, out StringList value)
    {
        value = new();
        value.Parse(CellText.Text(Cell(i, GetNameIndex(name))));
    }

    public void GetRowValue(int i, string name, out ConfigMaterialList value)
    {
        value = new();
        value.Parse(CellText.Text(Cell(i, GetNameIndex(name))));
    }

    // Writing: for development recorders

    public void PushHead(string[] headValues) => mHeadNames = headValues;

    public void PushData(IReadOnlyCollection<string> dataValues)
    {
        if (dataValues.Count != mHeadNames.Length) Log.Error("CSV PushData not equal");
        else mRows.Add(new() { values = [.. dataValues] });
    }

    public void Save([UserPath] string path) => Write(path, mRows.Select(row => (IEnumerable<string>)row.values).Prepend(mHeadNames));

    /// Writes the rows without the header, in place of what the file held.
    public void Append([UserPath] string path) => Write(path, mRows.Select(row => row.values));

    static void Write(string path, IEnumerable<IEnumerable<string>> lines)
    {
        var text = new StringBuilder();
        foreach (var cells in lines) text.AppendJoin('\t', cells).Append('\n');
        try { File.WriteAllText(path, text.ToString()); }
        catch (Exception error) { Log.Error(error.ToString()); }
    }
}
