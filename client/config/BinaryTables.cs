/*
 * Loads tables kept as bytes into typed rows. BinaryConfig takes an asset's bytes, reads the
 * header and hands the column names and types to BinaryColumns, which emits one method for the row
 * class; that method then fills a new row from each record. Records have no marks between columns,
 * so the columns must be read in header order and at their stated types, or what follows is
 * misread. The indexes are built only after the rows are in.
 */
using System.Reflection;
using System.Reflection.Emit;
using System.Text;

namespace Client;

/// Base of a binary table's rows: public fields, matched to the file's columns by their exact names.
public abstract class ConfigBinaryParse
{
    public void Parse(BinaryReader reader, BinaryColumns columns, bool log)
    {
        columns.Fill(this, reader);
        // Goes through the fields by reflection for each row, which the compiled fill avoids;
        // ReadRecords passes false.
        if (log) Log.Info("此条数据：" + string.Concat(GetType().GetFields().Select(field => field.GetValue(this) + " ")));
    }
}

/// The columns that the header of a binary table names, and one method compiled from them that fills a row from a record.
/// A column without a field is read all the same, so that the next one is found.
public sealed class BinaryColumns
{
    delegate void Filler(ConfigBinaryParse row, BinaryReader reader);

    /// <summary>
    /// Names are matched exactly, case included. A new type needs an entry here and a Read overload
    /// that takes it by ref, since the constructor looks the overload up by that type.
    /// </summary>
    static readonly Dictionary<string, Type> types = new()
    {
        ["int"] = typeof(int), ["short"] = typeof(short), ["long"] = typeof(long), ["byte"] = typeof(byte), ["sbyte"] = typeof(sbyte),
        ["bool"] = typeof(bool), ["float"] = typeof(float), ["double"] = typeof(double), ["decimal"] = typeof(decimal),
        ["string"] = typeof(string), ["StringList"] = typeof(StringList),
        ["List@int"] = typeof(List<int>), ["List@float"] = typeof(List<float>), ["List@sting"] = typeof(List<string>),
        ["List@List@int"] = typeof(List<List<int>>), ["List@List@float"] = typeof(List<List<float>>),
    };

    readonly Filler fill;

    public BinaryColumns(Type row, string[] names, string[] typeNames)
    {
        if (names.Length != typeNames.Length) throw new InvalidDataException($"{names.Length} columns, but {typeNames.Length} types");
        // Tied to this module with visibility checks off, so that the emitted code may call the
        // private Read overloads.
        var method = new DynamicMethod("FillRow", null, [typeof(ConfigBinaryParse), typeof(BinaryReader)], typeof(BinaryColumns).Module, skipVisibility: true);
        var il = method.GetILGenerator();
        for (int i = 0; i < names.Length; i++)
        {
            if (!types.TryGetValue(typeNames[i], out var type)) throw new UnknownType(typeNames[i]);
            // The by-ref type picks the one overload: "short" gives Read(BinaryReader, ref short).
            var read = typeof(BinaryColumns).GetMethod(nameof(Read), BindingFlags.Static | BindingFlags.NonPublic, [typeof(BinaryReader), type.MakeByRefType()])!;
            var field = row.GetField(names[i]);
            // The reader goes on the stack first, as Read's first argument; both branches below
            // put the ref on top of it.
            il.Emit(OpCodes.Ldarg_1);
            if (field?.FieldType == type)
            {
                // With equal types Read gets the address of the field itself, so nothing is copied
                // or converted afterwards.
                il.Emit(OpCodes.Ldarg_0);
                il.Emit(OpCodes.Castclass, row);
                il.Emit(OpCodes.Ldflda, field);
                il.Emit(OpCodes.Call, read);
                continue;
            }
            // The value lands in a local when it has to be dropped or widened.
            var value = il.DeclareLocal(type);
            il.Emit(OpCodes.Ldloca, value);
            il.Emit(OpCodes.Call, read);
            if (field is null) continue;
            // A long column with an int field ends here: numbers are only ever widened, and other
            // unequal types have no conversion.
            if (Widening(type, field.FieldType) is not { } widen) throw new InvalidDataException($"the column {names[i]} is \"{typeNames[i]}\", its field {field.FieldType.Name}");
            // Stfld expects the row below the value, hence row first, then value, then conversion.
            il.Emit(OpCodes.Ldarg_0);
            il.Emit(OpCodes.Castclass, row);
            il.Emit(OpCodes.Ldloc, value);
            il.Emit(widen);
            il.Emit(OpCodes.Stfld, field);
        }
        il.Emit(OpCodes.Ret);
        fill = method.CreateDelegate<Filler>();
    }

    /// From the narrowest to the widest, and how a value becomes one of it.
    static readonly (Type Type, OpCode Convert)[] numbers =
    [
        (typeof(sbyte), OpCodes.Conv_I1), (typeof(byte), OpCodes.Conv_U1), (typeof(short), OpCodes.Conv_I2), (typeof(int), OpCodes.Conv_I4),
        (typeof(long), OpCodes.Conv_I8), (typeof(float), OpCodes.Conv_R4), (typeof(double), OpCodes.Conv_R8),
    ];

    /// A file may be older than its row class, with narrower numbers.
    static OpCode? Widening(Type column, Type field)
    {
        // A short column (2) and an int field (3) give Conv_I4; the other way round gives null. A
        // type outside the list is -1, which fails the test on either side.
        int from = Array.FindIndex(numbers, n => n.Type == column), to = Array.FindIndex(numbers, n => n.Type == field);
        return from >= 0 && from < to ? numbers[to].Convert : null;
    }

    /// <summary>
    /// Has a type of its own because LoadContent only logs this error, while it throws others on.
    /// </summary>
    public sealed class UnknownType(string type) : Exception("未识别的类型:" + type);

    /// What a table's file calls a field of this type; null for one that it can't hold.
    public static string? NameOf(Type type) => types.FirstOrDefault(known => known.Value == type).Key;

    public void Fill(ConfigBinaryParse row, BinaryReader reader) => fill(row, reader);

    static void Read(BinaryReader reader, ref int value) => value = reader.ReadInt32();
    static void Read(BinaryReader reader, ref short value) => value = reader.ReadInt16();
    static void Read(BinaryReader reader, ref long value) => value = reader.ReadInt64();
    static void Read(BinaryReader reader, ref byte value) => value = reader.ReadByte();
    static void Read(BinaryReader reader, ref sbyte value) => value = reader.ReadSByte();
    static void Read(BinaryReader reader, ref bool value) => value = reader.ReadBoolean();
    static void Read(BinaryReader reader, ref float value) => value = reader.ReadSingle();
    static void Read(BinaryReader reader, ref double value) => value = reader.ReadDouble();
    static void Read(BinaryReader reader, ref decimal value) => value = reader.ReadDecimal();
    static void Read(BinaryReader reader, ref string value) => value = reader.ReadString();
    /// <summary>
    /// A new list each time, because StringList.Parse adds to the tokens already there.
    /// </summary>
    static void Read(BinaryReader reader, ref StringList value) => (value = new()).Parse(reader.ReadString());
    static void Read(BinaryReader reader, ref List<int> value) => ReadList(reader, 4, reader.ReadInt32, ref value);
    static void Read(BinaryReader reader, ref List<float> value) => ReadList(reader, 4, reader.ReadSingle, ref value);
    /// <summary>
    /// A string takes at least 1 byte, its length prefix, even when empty.
    /// </summary>
    static void Read(BinaryReader reader, ref List<string> value) => ReadList(reader, 1, reader.ReadString, ref value);
    /// <summary>
    /// The least size of an inner list is 4, the bytes of its own count.
    /// </summary>
    static void Read(BinaryReader reader, ref List<List<int>> value) => ReadList(reader, 4, () => Inner(reader, reader.ReadInt32), ref value);
    static void Read(BinaryReader reader, ref List<List<float>> value) => ReadList(reader, 4, () => Inner(reader, reader.ReadSingle), ref value);

    static List<V> Inner<V>(BinaryReader reader, Func<V> read)
    {
        // Starts from an empty list, so an inner list with count 0 comes out empty and not null.
        var list = new List<V>();
        ReadList(reader, 4, read, ref list);
        return list;
    }

    /// An empty list leaves what the field had. The count is held against the bytes that are left before anything is made for it.
    static void ReadList<V>(BinaryReader reader, int leastSize, Func<V> read, ref List<V> value)
    {
        uint count = reader.ReadUInt32();
        if (count == 0) return;
        // With 12 bytes left and 4 a value, at most 3 fit, so a count of 5 throws before any
        // memory is reserved. Read as unsigned, a count can't be negative and slip past.
        if (count > BytesLeft(reader) / leastSize) throw new EndOfStreamException($"a list of {count} values is longer than the data");
        value = new((int)count);
        for (uint i = 0; i < count; i++) value.Add(read());
    }

    /// <summary>
    /// Needs a stream that knows its length; LoadContent supplies a MemoryStream.
    /// </summary>
    public static long BytesLeft(BinaryReader reader) => reader.BaseStream.Length - reader.BaseStream.Position;
}

/// A table kept as bytes: the column names, their types, the number of records, the records.
public abstract class BinaryConfig<T> : ConfigTable<T>, IConfigList where T : ConfigBinaryParse, new()
{
    public virtual void Load(string path)
    {
        // A table that already has rows is kept; calling LoadContent directly reads it again.
        if (mValues.Count == 0) LoadContent(path);
    }

    public virtual void LinkInfo() { }
    public string LogArr(string[] ff) => string.Concat(ff.Select(item => item + " "));

    public void LoadContent(string path)
    {
        mPath = path;
        mValues.Clear();
        if (TableSource.Load($"binary_{path}_bytes") is not { } asset)
        {
            Log.Error(path + " 加载失败 没有数据");
            return;
        }
        try { ReadRecords(new(new MemoryStream(asset.bytes), Encoding.UTF8)); }
        catch (BinaryColumns.UnknownType error) { Log.Error($"{error.Message} ({path})"); }
        catch (Exception error)
        {
            // A row is added only once it is complete, so a failure after 3 good rows is reported
            // as row 4. Header errors show up as row 1.
            Log.Error($"{path}: broken in row {mValues.Count + 1}: {error.Message}");
            throw;
        }
        // Also reached with no rows, when the count is 0 or a column type is unknown.
        BuildIndexes();
    }

    void ReadRecords(BinaryReader reader)
    {
        // BinaryReader strings carry their own length, so the header is two such strings, each
        // split at '|', then the count.
        string[] names = reader.ReadString().Split('|'), types = reader.ReadString().Split('|');
        int count = reader.ReadInt32();
        if (count <= 0) return;
        var columns = new BinaryColumns(typeof(T), names, types);
        // A column takes at least one byte, so there can't be more rows than bytes left: a count
        // of 1000000 with 300 bytes left reserves 300.
        mValues = new((int)Math.Min(count, BinaryColumns.BytesLeft(reader)));
        for (int i = 0; i < count; i++)
        {
            var row = new T();
            row.Parse(reader, columns, false);
            mValues.Add(row);
        }
    }
}
