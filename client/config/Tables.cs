namespace Client;

public interface IConfigList
{
    void Load(string path);
    void LinkInfo();
}

/// Where tables come from: the resource loader, unless a test or a tool hands in its own.
static class TableSource
{
    public static Func<string, TextAsset?>? Instead;

    public static TextAsset? Load(string key) => Instead != null ? Instead(key) : ResLoader.LoadText(key);

    /// The same for what may well be missing: no word about it in the log.
    public static TextAsset? TryLoad(string key) => Instead != null ? Instead(key) : ResLoader.TryLoadText(key);

    [ResetStatics]
    static void Reset() => Instead = null;
}

/// What text and binary tables share: the rows in file order, and the ways to index them.
/// A table fills its indexes in `LoadContentEnd`, in file order.
public abstract class ConfigTable<T> where T : class
{
    protected List<T> mValues = [];
    protected string mPath = "";

    public List<T> values => mValues;

    /// For scripts that call it.
    public void NullFunc() { }

    /// Runs when all rows are there.
    protected virtual void LoadContentEnd() { }

    /// What goes wrong here goes on to whoever asked for the table; the log says which table it was.
    protected void BuildIndexes()
    {
        try { LoadContentEnd(); }
        catch (Exception error)
        {
            Log.Error($"{mPath}: {error.Message}");
            throw;
        }
    }

    /// A key may stand once. The first repetition is an error of the table: it is raised, and the index ends there.
    protected void Unique<K>(Dictionary<K, T> index, Func<T, K> key, Func<T, bool>? only = null) where K : notnull
    {
        foreach (var _ in EachUnique(index, key, only)) { }
    }

    /// The same, and each row once it is in: other lookups of the table then reach as far as this one.
    protected IEnumerable<T> EachUnique<K>(Dictionary<K, T> index, Func<T, K> key, Func<T, bool>? only = null) where K : notnull
    {
        index.Clear();
        foreach (var row in mValues)
        {
            if (only != null && !only(row)) continue;
            AddUnique(index, key(row), row);
            yield return row;
        }
    }

    /// For tables that fill several indexes row by row.
    protected void AddUnique<K>(Dictionary<K, T> index, K key, T row) where K : notnull => AddUnique(index, key, row, row);

    protected void AddUnique<K, V>(Dictionary<K, V> index, K key, V value, T row) where K : notnull
    {
        if (!index.TryAdd(key, value)) throw new ArgumentException($"row {mValues.IndexOf(row) + 1} repeats the key {key}");
    }

    protected void FirstWins<K>(Dictionary<K, T> index, Func<T, K> key) where K : notnull
    {
        index.Clear();
        foreach (var row in mValues) index.TryAdd(key(row), row);
    }

    protected void LastWins<K>(Dictionary<K, T> index, Func<T, K> key) where K : notnull
    {
        index.Clear();
        foreach (var row in mValues) index[key(row)] = row;
    }

    protected void Group<K>(Dictionary<K, List<T>> index, Func<T, K> key, Func<T, bool>? only = null) where K : notnull
    {
        index.Clear();
        foreach (var row in mValues)
        {
            if (only == null || only(row)) Append(index, key(row), row);
        }
    }

    protected static void Append<K>(Dictionary<K, List<T>> index, K key, T row) where K : notnull
    {
        if (!index.TryGetValue(key, out var rows)) index[key] = rows = [];
        rows.Add(row);
    }

    protected void Count<K>(Dictionary<K, int> index, Func<T, K> key) where K : notnull
    {
        index.Clear();
        foreach (var row in mValues) index[key(row)] = index.GetValueOrDefault(key(row)) + 1;
    }
}

/// A table kept as text.
public abstract class TConfigList<T> : ConfigTable<T>, IConfigList where T : ConfigRow, new()
{
    Dictionary<int, T>? mDicValues;

    public virtual void Load(string path)
    {
        if (mValues.Count == 0 && TableSource.Load(path + "_txt") is { } asset) LoadContent(path, asset.text);
    }

    public void LoadContent(string path, string content)
    {
        mPath = path;
        mValues.Clear();
        mDicValues = null;
        var csv = new CSV(path, content, '\t');
        var fields = RowFields.Of(typeof(T));
        if (fields.MissingIn(csv).Where(column => column != "id").ToArray() is { Length: > 0 } missing)
            Log.Warn($"{path}: no column {string.Join(", ", missing)}; the first column is read instead");
        int count = csv.GetRowNum();
        mValues.EnsureCapacity(count);
        for (int line = 0; line < count; line++)
        {
            var row = new T();
            row.Parse(csv, line, fields);
            mValues.Add(row);
        }
        BuildIndexes();
    }

    /// The row with this key; the last one of several.
    public T? Find(int id)
    {
        if (mDicValues == null)
        {
            mDicValues = [];
            foreach (var row in mValues) mDicValues[row.GetKeyID()] = row;
        }
        return mDicValues.GetValueOrDefault(id);
    }

    public virtual void LinkInfo()
    {
        foreach (var row in mValues) row.LinkInfo();
    }
}
