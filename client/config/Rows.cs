using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;
using System.Reflection.Emit;

namespace Client;

/// Base of a text table's rows.
public abstract class ConfigRow
{
    public int id;

    public virtual void Parse(CSV csv, int line) => csv.GetRowValue(line, "id", out id);
    public virtual void Parse(CSV csv, int line, RowFields fieldInfos) => csv.GetRowValue(line, "id", out id);
    public virtual void LinkInfo() { }

    /// What the table's `Find` goes by.
    public virtual int GetKeyID() => id;
}

/// A row whose public fields are the table's columns.
public abstract class ConfigRowAutoParse : ConfigRow
{
    public override void Parse(CSV csv, int line) => ParseVariables(csv, line, RowFields.Of(GetType()));
    public override void Parse(CSV csv, int line, RowFields fieldInfos) => ParseVariables(csv, line, fieldInfos);

    public void ParseVariables(CSV csv, int line, RowFields fieldInfos) => fieldInfos.Fill(this, csv, line);
    public void SetField(CSV csv, int line, FieldInfo fieldInfo) => new RowFields([fieldInfo]).Fill(this, csv, line);
}

/// The columns of a row class, and one method compiled from them that fills a row from a line of text.
public sealed class RowFields
{
    delegate void Filler(ConfigRow row, CSV csv, int line, int[] columns);

    static readonly ConcurrentDictionary<Type, RowFields> known = [];

    public readonly FieldInfo[] Fields;
    readonly Filler fill;

    public RowFields(FieldInfo[] fields) => (Fields, fill) = (fields, Compile(fields));

    public static RowFields Of(Type row) => known.GetOrAdd(row, static row => new(row.GetFields(BindingFlags.Public | BindingFlags.Instance)));

    /// A leading '_' keeps a field apart from a property and is not part of the column's name.
    public static string ColumnOf(FieldInfo field) => field.Name.StartsWith('_') ? field.Name[1..] : field.Name;

    public IEnumerable<string> MissingIn(CSV csv) => Fields.Select(ColumnOf).Where(column => !csv.mHeadNameDics.ContainsKey(column));

    public void Fill(ConfigRow row, CSV csv, int line) => fill(row, csv, line, csv.ColumnsOf(this));

    /// For each field: `Read(csv, line, columns[i], "field", ref row.field)`.
    static Filler Compile(FieldInfo[] fields)
    {
        var method = new DynamicMethod("FillRow", null, [typeof(ConfigRow), typeof(CSV), typeof(int), typeof(int[])], typeof(RowFields).Module, skipVisibility: true);
        var il = method.GetILGenerator();
        var begin = il.DefineLabel();
        il.Emit(OpCodes.Ldarg_0);
        il.Emit(OpCodes.Brtrue, begin);
        il.Emit(OpCodes.Ret);
        il.MarkLabel(begin);
        for (int i = 0; i < fields.Length; i++)
        {
            il.Emit(OpCodes.Ldarg_1);
            il.Emit(OpCodes.Ldarg_2);
            il.Emit(OpCodes.Ldarg_3);
            il.Emit(OpCodes.Ldc_I4, i);
            il.Emit(OpCodes.Ldelem_I4);
            il.Emit(OpCodes.Ldstr, fields[i].Name);
            il.Emit(OpCodes.Ldarg_0);
            il.Emit(OpCodes.Castclass, fields[i].DeclaringType!);
            il.Emit(OpCodes.Ldflda, fields[i]);
            il.Emit(OpCodes.Call, ReaderOf(fields[i].FieldType));
        }
        il.Emit(OpCodes.Ret);
        var fill = method.CreateDelegate<Filler>();
        fill(null!, null!, 0, []);      // only a call makes the runtime compile it
        return fill;
    }

    static MethodInfo ReaderOf(Type type)
    {
        const BindingFlags Own = BindingFlags.Static | BindingFlags.NonPublic;
        return typeof(RowFields).GetMethod(nameof(Read), Own, [typeof(CSV), typeof(int), typeof(int), typeof(string), type.MakeByRefType()])
            ?? typeof(RowFields).GetMethod(nameof(ReadUnknown), Own)!.MakeGenericMethod(type);
    }

    // One reader for each type that a column may have

    static void Read(CSV csv, int line, int column, string field, ref int value) => value = CellText.Int(csv.Cell(line, column));
    static void Read(CSV csv, int line, int column, string field, ref uint value) => value = CellText.UInt(csv.Cell(line, column));
    static void Read(CSV csv, int line, int column, string field, ref long value) => value = CellText.Long(csv.Cell(line, column));
    static void Read(CSV csv, int line, int column, string field, ref float value) => value = CellText.Float(csv.Cell(line, column));
    static void Read(CSV csv, int line, int column, string field, ref bool value) => value = CellText.Bool(csv.Cell(line, column));
    static void Read(CSV csv, int line, int column, string field, ref string value) => value = CellText.Text(csv.Cell(line, column));
    static void Read(CSV csv, int line, int column, string field, ref StringVariable value) => value = new(CellText.Text(csv.Cell(line, column)));
    static void Read(CSV csv, int line, int column, string field, ref StringList value) => (value = new()).Parse(CellText.Text(csv.Cell(line, column)));
    static void Read(CSV csv, int line, int column, string field, ref KeyValueList value) => (value = new()).Parse(CellText.Text(csv.Cell(line, column)));
    static void Read(CSV csv, int line, int column, string field, ref ConfigMaterialList value) => (value = new()).Parse(CellText.Text(csv.Cell(line, column)));
    static void Read(CSV csv, int line, int column, string field, ref List<int> value) => value = Numbers<int>(csv.Cell(line, column), field, NumberStyles.Integer);
    static void Read(CSV csv, int line, int column, string field, ref List<long> value) => value = Numbers<long>(csv.Cell(line, column), field, NumberStyles.Integer);
    static void Read(CSV csv, int line, int column, string field, ref List<float> value) => value = Numbers<float>(csv.Cell(line, column), field, CellText.Decimal);

    static void Read(CSV csv, int line, int column, string field, ref List<StringList> value)
    {
        value = [];
        foreach (string piece in CellText.Text(csv.Cell(line, column)).Split('|', StringSplitOptions.RemoveEmptyEntries))
        {
            var list = new StringList();
            list.Parse(piece);
            value.Add(list);
        }
    }

    static void Read(CSV csv, int line, int column, string field, ref EGuideAnchorSide value)
    {
        if (Enum.TryParse<EGuideAnchorSide>(CellText.Text(csv.Cell(line, column)), out var side)) value = side;
    }

    static void Read(CSV csv, int line, int column, string field, ref EPlatform value) => ReadName(csv.Cell(line, column), ref value);
    static void Read(CSV csv, int line, int column, string field, ref EQualitySetting value) => ReadName(csv.Cell(line, column), ref value);

    static void ReadName<TEnum>(ReadOnlySpan<char> cell, ref TEnum value) where TEnum : struct, Enum
    {
        string text = CellText.Text(cell);
        if (Enum.TryParse<TEnum>(text, out var named)) value = named;
        else Log.Error($"{typeof(TEnum).Name} parse failed:{text}");
    }

    static void ReadUnknown<T>(CSV csv, int line, int column, string field, ref T value) => Log.Error($"无法解析的类型:{field}, type={typeof(T).Name}");

    static List<T> Numbers<T>(ReadOnlySpan<char> cell, string field, NumberStyles style) where T : INumber<T>
    {
        var numbers = new List<T>();
        string text = CellText.Text(cell);
        foreach (var piece in text.AsSpan().SplitAny('|', ';'))
        {
            var token = text.AsSpan(piece);
            if (token.IsEmpty) continue;
            if (T.TryParse(token, style, CultureInfo.InvariantCulture, out var number)) numbers.Add(number);
            else Log.Error("数值类型错误:" + field);
        }
        return numbers;
    }
}
