/*
 * Tests the loaders beneath the configuration tables, for text rows and for binary ones.
 * `TableTests` writes a sample row for every known table, runs it through the packer and reads it
 * back by reflection; `LoadingTests` and `BinaryLoadingTests` use small row classes of their own
 * to show what happens on missing columns, repeated keys and broken data. Binary tables are fed
 * through `TableSource.Instead`, while the text cases call `LoadContent` directly. Complaints are
 * read from a `TestWorld`, which has to exist before the table is loaded.
 */
using System.Collections;
using System.Reflection;
using System.Text;
using Pack;

namespace Tests.Configuration;

public class TableTests
{
    /// Key and row class of every table that the client can ask for.
    public static TheoryData<string, Type> Known()
    {
        // One theory case per known table, so a table added to `Tables.Known` is tested without a
        // change here.
        var known = new TheoryData<string, Type>();
        foreach (var (key, row) in Tables.Known()) known.Add(key, row);
        return known;
    }

    /// <summary>
    /// Guards the theory against passing on a shrunken list: a few keys of both forms, `_txt` and
    /// `binary_` with `_bytes`, have to be known.
    /// </summary>
    [Fact]
    public void Tables_of_every_kind_are_known() =>
        Assert.Empty(new[] { "clientsetting_txt", "text_txt", "clientTalentInfo_txt", "binary_achievementInfo_bytes" }.Except(Tables.Known().Keys));

    /// One row with a value in every column, written from the row class, comes back field by field.
    [Theory, MemberData(nameof(Known))]
    public void Every_column_of_every_table_is_read(string key, Type row)
    {
        using var world = new TestWorld();
        using var folder = new TempFolder();
        // Keyed by column name, not field name, because the two can differ: `_name` is read from
        // the column name.
        var fields = row.GetFields(BindingFlags.Public | BindingFlags.Instance).ToDictionary(RowFields.ColumnOf);
        string[] columns = Tables.HeaderOf(row).TrimEnd('\n').Split('\t');
        string name = key.Replace("binary_", "").Replace("_txt", "").Replace("_bytes", "");
        // The place of a column, counted from one, goes into most cells, so columns read in each
        // other's stead show up. Booleans and enums have the same sample everywhere and cannot
        // reveal that.
        File.WriteAllText(Path.Combine(folder, name + ".txt"), $"{string.Join('\t', columns)}\n{string.Join('\t', columns.Select((column, i) => Sample(fields[column], i + 1).Cell))}\n");

        var faults = new List<string>();
        var files = Tables.Make(folder, faults);
        Assert.Empty(faults);

        // The packer's file name follows from the key: `binary_achievementInfo_bytes` is written
        // as `achievementInfo.txt` and comes out as `binary_achievementInfo.bytes`.
        var asset = new TextAsset(files[key.StartsWith("binary_") ? $"binary_{name}.bytes" : $"{name}.txt"]);
        TableSource.Instead = asked => asked == key ? asset : null;
        var loaded = Rows(name, row);
        // `Sample` is called again with the same number and so gives the value that belongs to the
        // cell written above.
        for (int i = 0; i < columns.Length; i++)
            Assert.Equal(Sample(fields[columns[i]], i + 1).Value, Plain(fields[columns[i]].GetValue(Assert.Single(loaded))));
        Assert.Empty(world.Complaints);
    }

    static object[] Rows(string name, Type row)
    {
        // The row type is known only at run time, so the generic table is closed by reflection.
        // The base class of the row decides between the text and the binary loader.
        var table = (IConfigList)Activator.CreateInstance((row.IsAssignableTo(typeof(ConfigRow)) ? typeof(AnyText<>) : typeof(AnyBinary<>)).MakeGenericType(row))!;
        table.Load(name);
        return [.. ((IEnumerable)table.GetType().GetProperty("values")!.GetValue(table)!).Cast<object>()];
    }

    /// <summary>
    /// They add no index of their own, so a sample row need not satisfy what the real table demands
    /// of its keys or positions.
    /// </summary>
    sealed class AnyText<T> : TConfigList<T> where T : ConfigRow, new();
    sealed class AnyBinary<T> : BinaryConfig<T> where T : ConfigBinaryParse, new();

    /// Texts that their table takes apart into numbers are numbers.
    static (string Cell, object Value) Sample(FieldInfo field, int n) =>
        field is { Name: "scores" or "combination" } or { Name: "roomId", FieldType.Name: nameof(StringList) } ? ($"{n}", $"{n}") : Sample(field.FieldType, n);

    /// A cell of that type, and what it should read as.
    static (string Cell, object Value) Sample(Type type, int n) => type.Name switch
    {
        "Int32" => ($"{n}", n),
        "UInt32" => ($"{n}", (uint)n),
        "Int64" => ($"{n}000000000000", n * 1000000000000),
        "Single" => ($"-{n}.5", -n - 0.5f),
        "Boolean" => ("1", true),
        "String" => ($"鱼{n}", $"鱼{n}"),
        "StringVariable" => ($"{n},2,3", $"{n},2,3"),
        "StringList" => ($"{n},2,3|5,6,7|8,9,1", $"{n},2,3+5,6,7+8,9,1"),
        "KeyValueList" => ($"{n}-5", $"{n}:5"),
        "ConfigMaterialList" => ($"{n}-5|6-7", $"{n}:5+6:7"),
        "EPlatform" or "EQualitySetting" or "EGuideAnchorSide" => ("2", Enum.ToObject(type, 2)),
        "List`1" when type == typeof(List<StringList>) => ($"{n};2|3", $"{n}+2/3"),
        "List`1" => ($"{n}|5;6", $"{n}/5/6"),
        _ => throw new NotSupportedException(type.ToString()),
    };

    /// <summary>
    /// Brings a field into the form that `Sample` gives as its value. A plus joins the parts of one
    /// list object and a slash the members of a plain list, so the cell 4;2|3 in a list of
    /// `StringList` becomes 4+2/3. The special list classes stand before `IList`, and a null passes
    /// through and fails the comparison.
    /// </summary>
    static object Plain(object? value) => value switch
    {
        StringVariable token => token.content,
        StringList list => string.Join('+', list.variables),
        KeyValueList pairs => string.Join('+', pairs.values.Select(pair => $"{pair.Key}:{pair.Value}")),
        ConfigMaterialList items => string.Join('+', items.values.Select(item => $"{item.itemID}:{item.itemCount}")),
        IList list => string.Join('/', list.Cast<object>().Select(Plain)),
        _ => value!,
    };
}

public class LoadingTests
{
    sealed class Fish : ConfigRowAutoParse
    {
        public string _name = "";
        /// <summary>
        /// The starting values matter: one that cannot be parsed from its cell stays as it is here.
        /// </summary>
        public EPlatform on = EPlatform.ios;
        public List<int> sizes = [];
    }

    sealed class FishTable : TConfigList<Fish>
    {
        public readonly Dictionary<string, Fish> ByName = [];
        /// <summary>
        /// Runs after the rows are read. `Unique` throws on a repeated name, whereas a repeated id
        /// is accepted and the later row wins.
        /// </summary>
        protected override void LoadContentEnd() => Unique(ByName, row => row._name);
    }

    static FishTable Read(string text)
    {
        var table = new FishTable();
        table.LoadContent("fish", text);
        return table;
    }

    [Fact]
    public void A_table_without_id_is_keyed_by_its_first_column()
    {
        using var world = new TestWorld();
        var table = Read("name\ton\tsizes\n7\tpc\t1|x;3\n");
        var row = table.Find(7)!;
        // Without an id column the first cell, 7, serves as the key, although it is the name
        // column.
        Assert.Equal((7, EPlatform.pc), (row.id, row.on));
        Assert.Equal([1, 3], row.sizes);
        Assert.Contains("数值类型错误:sizes", Assert.Single(world.Complaints));
    }

    [Fact]
    public void What_cannot_be_named_keeps_its_value_and_a_missing_column_is_told()
    {
        using var world = new TestWorld();
        var row = Read("id\tname\ton\n9\ta\tAndroid\n").values[0];
        // Android is no name in `EPlatform`, so ios remains. The missing sizes column falls back
        // to the first one, so its list holds the id, 9.
        Assert.Equal((EPlatform.ios, 9), (row.on, row.sizes[0]));
        Assert.Collection(world.Complaints, first => Assert.Contains("fish: no column sizes", first), second => Assert.Contains("EPlatform parse failed:Android", second));
    }

    [Fact]
    public void A_repeated_key_ends_the_index_and_names_the_row()
    {
        using var world = new TestWorld();
        var table = new FishTable();
        Assert.Throws<ArgumentException>(() => table.LoadContent("fish", "id\tname\ton\tsizes\n1\ta\tpc\t\n2\tb\tpc\t\n3\ta\tpc\t\n4\tc\tpc\t\n"));
        // All four rows are kept, but the index stops at the third with only a and b in it; c is
        // never added.
        Assert.Equal((4, 2), (table.values.Count, table.ByName.Count));
        Assert.Contains("fish: row 3 repeats the key a", Assert.Single(world.Complaints));
    }

    [Fact]
    public void Loading_again_replaces_rows_and_keys()
    {
        var table = Read("id\tname\ton\tsizes\n1\ta\tpc\t\n1\tb\tpc\t\n");
        Assert.Equal("b", table.Find(1)!._name);
        table.LoadContent("fish", "id\tname\ton\tsizes\n2\tc\tpc\t\n");
        Assert.Null(table.Find(1));
        Assert.Equal("c", table.Find(2)!._name);
    }

    [Fact]
    public void A_byte_order_mark_is_no_part_of_the_first_column()
    {
        using var world = new TestWorld();
        Assert.Equal(5, Read("\uFEFFid\tname\ton\tsizes\n5\ta\tpc\t\n").values[0].id);
        Assert.Contains("fish: line 1", Assert.Single(world.Complaints));
    }
}

public class BinaryLoadingTests
{
    public sealed class Everything : ConfigBinaryParse
    {
        public int i;
        public short s;
        public long l;
        public byte b;
        public sbyte sb;
        public bool yes;
        public float f;
        public double d;
        public decimal m;
        public string text = "";
        public StringList tokens = new();
        public List<int> ints = [];
        /// <summary>
        /// Starts as null on purpose: a list written with a count of 0 leaves the field untouched,
        /// and the test can see that.
        /// </summary>
        public List<float>? floats;
        public List<string> texts = [];
        public List<List<int>> lists = [];
        public List<List<float>>? floatLists;
    }

    sealed class EverythingTable : BinaryConfig<Everything>
    {
        public bool Ended;
        protected override void LoadContentEnd() => Ended = true;
    }

    const string Names = "i|s|l|b|sb|yes|f|d|gone|m|text|tokens|ints|floats|texts|lists|floatLists";
    /// <summary>
    /// Runs parallel to `Names`, with 17 entries each; string stands twice, which leaves 16 types.
    /// The spelling of a type must match exactly, including `List@sting`, as the test with `Double`
    /// shows.
    /// </summary>
    const string Types = "int|short|long|byte|sbyte|bool|float|double|string|decimal|string|StringList|List@int|List@float|List@sting|List@List@int|List@List@float";

    /// <summary>
    /// Writes the cells in the order of `Names`. Only the first number differs between records, so
    /// all have the same length. The last four bytes are the count of `floatLists`, which the
    /// broken case overwrites.
    /// </summary>
    static byte[] Record(int i)
    {
        var bytes = new MemoryStream();
        var w = new BinaryWriter(bytes);
        w.Write(i); w.Write((short)-2); w.Write(3L); w.Write((byte)4); w.Write((sbyte)-5); w.Write(true); w.Write(6.5f); w.Write(7.5);
        // No field is called gone, but its text still has to be read past, or all later columns
        // would start at the wrong byte.
        w.Write("a column that no field wants"); w.Write(8.25m); w.Write("鱼"); w.Write("a|b");
        w.Write(2); w.Write(1); w.Write(2);
        w.Write(0);
        w.Write(1); w.Write("x");
        // Two inner lists, the first with one number, 9, and the second empty; joined with slashes
        // they read 9/.
        w.Write(2); w.Write(1); w.Write(9); w.Write(0);
        w.Write(0);
        return bytes.ToArray();
    }

    /// <summary>
    /// The count is passed separately from the records, so that a header can promise more rows than
    /// follow.
    /// </summary>
    static byte[] File(string types, int count, params byte[][] records)
    {
        var bytes = new MemoryStream();
        var w = new BinaryWriter(bytes);
        w.Write(Names); w.Write(types); w.Write(count);
        foreach (var record in records) w.Write(record);
        return bytes.ToArray();
    }

    static EverythingTable Load(byte[]? file, out Exception? error)
    {
        TableSource.Instead = key => key == "binary_all_bytes" && file != null ? new(file) : null;
        var table = new EverythingTable();
        // The exception is caught and handed back together with the table, so a test can look at
        // the rows read before the break. The `Xunit` prefix is needed because this class has a
        // `Record` of its own.
        error = Xunit.Record.Exception(() => table.Load("all"));
        return table;
    }

    [Fact]
    public void All_sixteen_types_are_read()
    {
        using var world = new TestWorld();
        var table = Load(File(Types, 2, Record(1), Record(2)), out var error);
        Assert.Null(error);
        Assert.Equal([1, 2], table.values.Select(row => row.i));
        var row = table.values[1];
        Assert.Equal((-2, 3L, 4, -5, true, 6.5f, 7.5, 8.25m, "鱼"), (row.s, row.l, row.b, row.sb, row.yes, row.f, row.d, row.m, row.text));
        Assert.Equal((2, "1,2", "x", "9/"), (row.tokens.variables.Count, string.Join(',', row.ints), row.texts[0], string.Join('/', row.lists.Select(l => string.Join(',', l)))));
        Assert.True(row.floats == null && row.floatLists == null && table.Ended);
        Assert.Empty(world.Complaints);
    }

    [Theory]
    [InlineData("cut short", 2, "all: broken in row 2")]
    [InlineData("two billion rows", 2, "all: broken in row 3")]
    [InlineData("two billion numbers", 0, "all: broken in row 1")]
    public void A_broken_table_keeps_its_whole_rows_and_says_where_it_broke(string how, int rows, string said)
    {
        using var world = new TestWorld();
        byte[] endless = Record(1);
        BitConverter.GetBytes(2_000_000_000).CopyTo(endless, endless.Length - 4);
        byte[] file = how switch
        {
            "cut short" => File(Types, 3, Record(1), Record(2), Record(3))[..^(Record(3).Length + 1)],
            "two billion rows" => File(Types, 2_000_000_000, Record(1), Record(2)),
            _ => File(Types, 1, endless),
        };
        // Taken after the file is built, so that only the loading is measured.
        long before = GC.GetAllocatedBytesForCurrentThread();
        var table = Load(file, out var error);
        Assert.IsType<EndOfStreamException>(error);
        Assert.Equal(how == "cut short" ? 1 : rows, table.values.Count);
        Assert.False(table.Ended);
        Assert.Contains(said, Assert.Single(world.Complaints));
        // A count from the file must not be used to reserve memory: room for two billion entries
        // would far exceed this limit, although the data ends after a few bytes.
        Assert.True(GC.GetAllocatedBytesForCurrentThread() - before < 1_000_000);
    }

    [Fact]
    public void Narrow_columns_fill_wide_fields()
    {
        using var world = new TestWorld();
        var bytes = new MemoryStream();
        var w = new BinaryWriter(bytes);
        w.Write("i|l|d"); w.Write("short|int|float"); w.Write(1);
        // 1.5 has an exact form as a float, so it can be compared as a double without a tolerance.
        w.Write((short)-7); w.Write(-8); w.Write(1.5f);
        var row = Load(bytes.ToArray(), out _).values.Single();
        Assert.Equal((-7, -8L, 1.5), (row.i, row.l, row.d));
    }

    [Fact]
    public void A_missing_table_or_type_leaves_it_empty_without_an_error()
    {
        using var world = new TestWorld();
        var missing = Load(null, out var error);
        Assert.Null(error);
        // `LoadContentEnd` is not called when there was no data, so an index built there is not
        // built either.
        Assert.False(missing.Ended);
        // Unlike a table that breaks off, an unknown type name throws nothing: it is reported, and
        // no row is kept, not even the columns before it.
        var strange = Load(File(Types.Replace("double", "Double"), 1, Record(1)), out error);
        Assert.Null(error);
        Assert.Empty(strange.values);
        Assert.Collection(world.Complaints, first => Assert.Contains("all 加载失败 没有数据", first), second => Assert.Contains("未识别的类型:Double", second));
    }
}
