using System.Reflection;
using System.Text;

namespace Client;

/// Base of a binary table's rows: public fields, matched to the file's columns by their exact names.
public abstract class ConfigBinaryParse
{
    /// `fields` is filled by a table's first row and serves the others.
    public void Parse(BinaryReader reader, string[] names, string[] types, List<FieldInfo> fields, bool log)
    {
        if (fields.Count == 0) fields.AddRange(GetType().GetFields(BindingFlags.Public | BindingFlags.Instance));
        for (int i = 0; i < types.Length; i++) SetField(reader, types[i], GetFieldInfo(fields, names[i]));
        if (log) Log.Info("此条数据：" + string.Concat(fields.Select(field => field.GetValue(this) + " ")));
    }

    public static FieldInfo? GetFieldInfo(List<FieldInfo> fields, string name) => fields.Find(field => field.Name == name);

    /// Without a field the value is read all the same, so that the next column is found.
    public void SetField(BinaryReader reader, string type, FieldInfo? field)
    {
        if (BinaryValues.Read(reader, type) is { } value) field?.SetValue(this, value);
    }
}

/// The value types of a binary table by the names that its header gives them.
/// Counts are held against the bytes that are left before anything is made for them.
public static class BinaryValues
{
    public const string ListOfStrings = "List@sting";

    /// Null for an empty list: the field keeps what it had.
    public static object? Read(BinaryReader reader, string type) => type switch
    {
        "int" => reader.ReadInt32(),
        "short" => reader.ReadInt16(),
        "long" => reader.ReadInt64(),
        "byte" => reader.ReadByte(),
        "sbyte" => reader.ReadSByte(),
        "bool" => reader.ReadBoolean(),
        "float" => reader.ReadSingle(),
        "double" => reader.ReadDouble(),
        "decimal" => reader.ReadDecimal(),
        "string" => reader.ReadString(),
        "StringList" => Tokens(reader.ReadString()),
        "List@int" => OrNull(List(reader, 4, reader.ReadInt32)),
        "List@float" => OrNull(List(reader, 4, reader.ReadSingle)),
        ListOfStrings => OrNull(List(reader, 1, reader.ReadString)),
        "List@List@int" => OrNull(List(reader, 4, () => List(reader, 4, reader.ReadInt32))),
        "List@List@float" => OrNull(List(reader, 4, () => List(reader, 4, reader.ReadSingle))),
        _ => throw new UnknownType(type),
    };

    public sealed class UnknownType(string type) : Exception("未识别的类型:" + type);

    static StringList Tokens(string text)
    {
        var tokens = new StringList();
        tokens.Parse(text);
        return tokens;
    }

    static List<V>? OrNull<V>(List<V> list) => list.Count == 0 ? null : list;

    static List<V> List<V>(BinaryReader reader, int leastSize, Func<V> read)
    {
        uint count = reader.ReadUInt32();
        if (count > BytesLeft(reader) / leastSize) throw new EndOfStreamException($"a list of {count} values is longer than the data");
        var list = new List<V>((int)count);
        for (uint i = 0; i < count; i++) list.Add(read());
        return list;
    }

    public static long BytesLeft(BinaryReader reader) => reader.BaseStream.Length - reader.BaseStream.Position;
}

/// A table kept as bytes: the column names, their types, the number of records, the records.
public abstract class BinaryConfig<T> : ConfigTable<T>, IConfigList where T : ConfigBinaryParse, new()
{
    public virtual void Load(string path)
    {
        if (mValues.Count == 0) LoadContent(path);
    }

    public virtual void LinkInfo() { }

    public void LoadContent(string path)
    {
        mPath = path;
        mValues.Clear();
        if (TableSource.Load($"binary_{path}_bytes") is not { } bytes)
        {
            Log.Error(path + " 加载失败 没有数据");
            return;
        }
        try { ReadRecords(new(new MemoryStream(bytes), Encoding.UTF8)); }
        catch (BinaryValues.UnknownType error)
        {
            Log.Error($"{error.Message} ({path}, row {mValues.Count + 1})");
        }
        catch (Exception error)
        {
            Log.Error($"{path}: broken in row {mValues.Count + 1}: {error.Message}");
            throw;
        }
        BuildIndexes();
    }

    void ReadRecords(BinaryReader reader)
    {
        string[] names = reader.ReadString().Split('|'), types = reader.ReadString().Split('|');
        int count = reader.ReadInt32();
        if (count <= 0) return;
        if (names.Length != types.Length) throw new InvalidDataException($"{names.Length} columns, but {types.Length} types");
        mValues = new((int)Math.Min(count, BinaryValues.BytesLeft(reader)));
        var fields = new List<FieldInfo>();
        for (int i = 0; i < count; i++)
        {
            var row = new T();
            row.Parse(reader, names, types, fields, false);
            mValues.Add(row);
        }
    }
}
