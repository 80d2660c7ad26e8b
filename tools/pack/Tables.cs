using System.Reflection;
using System.Text;

namespace Pack;

/// Makes the client's tables from a folder with one tab-separated text for each, named as the client loads it.
/// A table that has no text yet becomes a header, so that nobody asks in vain.
public static class Tables
{
    /// The files that go into the packages. What is wrong with a table stands in `faults`, in the client's own words.
    public static Dictionary<string, byte[]> Make(string folder, List<string> faults)
    {
        var files = new Dictionary<string, byte[]>();
        foreach (string file in Directory.Exists(folder) ? Directory.GetFiles(folder, "*.txt") : [])
            files[Path.GetFileName(file)] = File.ReadAllBytes(file);

        var known = Known();
        using var client = Source(key => files.GetValueOrDefault(FileOf(key)), faults.Add);
        foreach (var (key, row) in known)
        {
            string file = FileOf(key);
            if (files.GetValueOrDefault(Path.ChangeExtension(file.Replace("binary_", ""), "txt")) is { } written)
                CheckCells(Path.ChangeExtension("tables/" + file.Replace("binary_", ""), "txt"), TextAsset.Decode(written), row, faults);
            if (file.EndsWith(".txt")) files.TryAdd(file, Encoding.UTF8.GetBytes(HeaderOf(row)));
            else
            {
                string name = file["binary_".Length..^".bytes".Length];
                files.Remove(name + ".txt", out var text);
                files[file] = Binary(name, text == null ? HeaderOf(row) : TextAsset.Decode(text), row, faults);
            }
        }

        // Load them all as the client will.
        AppSetting.LoadClientSettingList(new());
        new ConfigSubChannelSettingList().Load("SubChannelSetting");
        var tables = new ZERER_Config();
        foreach (var _ in All(tables)) { }
        foreach (string file in files.Keys.Where(IsOfModel)) tables.GetOverrideAnimationList(Path.GetFileNameWithoutExtension(file));
        return files;
    }

    /// A model may have a table of its own animations.
    public static bool IsOfModel(string file) => file.EndsWith(OfModel + ".txt", StringComparison.Ordinal);
    public const string OfModel = "_AnimationList";

    /// The row class of every table, by the key under which the client asks for it.
    public static Dictionary<string, Type> Known()
    {
        var known = new Dictionary<string, Type> { ["clientsetting_txt"] = typeof(ConfigClientSetting), ["SubChannelSetting_txt"] = typeof(ConfigSubChannelSetting) };
        string asked = "";
        byte[] noRecords = new byte[6];
        using (Source(key => { asked = key; return key.StartsWith("binary_") ? noRecords : null; }, _ => { }))
            foreach (var table in All(new ZERER_Config())) known[asked] = RowOf(table);
        return known;
    }

    static IEnumerable<IConfigList> All(ZERER_Config tables)
    {
        yield return tables.GetText();
        foreach (var property in typeof(ZERER_Config).GetProperties())
        {
            if (!property.PropertyType.IsAssignableTo(typeof(IConfigList))) continue;
            object? table = null;
            try { table = property.GetValue(tables); }
            catch (TargetInvocationException) { }       // the log has told
            if (table is IConfigList loaded) yield return loaded;
        }
    }

    static Type RowOf(IConfigList table)
    {
        var type = table.GetType();
        while (!type.IsGenericType) type = type.BaseType!;
        return type.GetGenericArguments()[0];
    }

    /// "roomInfo_txt" is the key of "roomInfo.txt".
    static string FileOf(string key) => key.LastIndexOf('_') is var end ? $"{key[..end]}.{key[(end + 1)..]}" : key;

    static IEnumerable<string> ColumnsOf(Type row) => row.GetFields(BindingFlags.Public | BindingFlags.Instance).Select(RowFields.ColumnOf);

    /// The `id` first, as people expect it.
    public static string HeaderOf(Type row) => string.Join('\t', ColumnsOf(row).OrderBy(column => column != "id")) + "\n";

    /// The client reads what is no number as 0, finds one of two rows with the same id, and says nothing.
    static void CheckCells(string file, string text, Type row, List<string> faults)
    {
        var numbers = row.GetFields(BindingFlags.Public | BindingFlags.Instance).Where(field => field.FieldType.IsPrimitive && field.FieldType != typeof(bool)).ToDictionary(RowFields.ColumnOf);
        var words = row.GetFields(BindingFlags.Public | BindingFlags.Instance).Where(field => field.FieldType.IsEnum).ToDictionary(RowFields.ColumnOf, field => field.FieldType);
        string[] lines = text.Split('\n'), head = lines[0].Split('\t', StringSplitOptions.TrimEntries);
        foreach (string column in head.Except(ColumnsOf(row))) faults.Add($"{file}:1: no class reads the column \"{column}\"");
        var ids = new Dictionary<string, int>();
        for (int i = 1; i < lines.Length; i++)
        {
            if (lines[i].StartsWith('#')) continue;
            if (head[0] == "id" && lines[i].Split('\t')[0].Trim() is { Length: > 0 } id && !ids.TryAdd(id, i + 1)) faults.Add($"{file}:{i + 1}: the id {id} stands in line {ids[id]} already");
            foreach (var (column, cell) in head.Zip(lines[i].Split('\t', StringSplitOptions.TrimEntries)))
                if (cell != "" && words.TryGetValue(column, out var word) && !Enum.TryParse(word, cell, out _))
                    faults.Add($"{file}:{i + 1}: {column}: \"{cell}\" is none of {string.Join(", ", Enum.GetNames(word))}");
                else if (cell != "" && numbers.TryGetValue(column, out var field) && !(field.FieldType == typeof(float) ? CellText.TryFloat(cell, out _) : long.TryParse(cell, out _)))
                    faults.Add($"{file}:{i + 1}: {column}: \"{cell}\" is no {(field.FieldType == typeof(float) ? "" : "whole ")}number");
        }
    }

    static byte[] Binary(string name, string text, Type row, List<string> faults)
    {
        var csv = new CSV(name, text, '\t');
        var fields = row.GetFields(BindingFlags.Public | BindingFlags.Instance);
        foreach (string column in ColumnsOf(row).Except(csv.mHeadNames)) faults.Add($"{name}: no column {column}");

        var bytes = new MemoryStream();
        var writer = new BinaryWriter(bytes);
        writer.Write(string.Join('|', fields.Select(field => field.Name)));
        writer.Write(string.Join('|', fields.Select(field => BinaryColumns.NameOf(field.FieldType))));
        writer.Write(csv.GetRowNum());
        for (int line = 0; line < csv.GetRowNum(); line++)
            foreach (var field in fields)
            {
                csv.GetRowValue(line, field.Name, out string cell);
                writers[field.FieldType](writer, cell);
            }
        return bytes.ToArray();
    }

    /// What a text cell becomes in a binary table.
    static readonly Dictionary<Type, Action<BinaryWriter, string>> writers = new()
    {
        [typeof(int)] = (writer, cell) => writer.Write(CellText.Int(cell)),
        [typeof(float)] = (writer, cell) => writer.Write(CellText.Float(cell)),
        [typeof(string)] = (writer, cell) => writer.Write(cell),
        [typeof(StringList)] = (writer, cell) => writer.Write(cell),
        [typeof(List<int>)] = (writer, cell) =>
        {
            string[] numbers = cell.Split(['|', ';'], StringSplitOptions.RemoveEmptyEntries);
            writer.Write((uint)numbers.Length);
            foreach (string number in numbers) writer.Write(CellText.Int(number));
        },
    };

    /// Lets the client read its tables from here for a while, and hears what it says about them.
    static Reading Source(Func<string, byte[]?> load, Action<string> hear) => new(load, hear);

    sealed class Reading : IDisposable
    {
        readonly Func<string, TextAsset?>? before = TableSource.Instead;
        readonly bool echo = Log.Echo;
        readonly Action<LogEntry> listener;

        public Reading(Func<string, byte[]?> load, Action<string> hear)
        {
            TableSource.Instead = key => load(key) is { } bytes ? new(bytes) : null;
            Log.Echo = false;
            Log.Received += listener = entry => { if (entry.Kind != LogKind.Log) hear(entry.Message); };
        }

        public void Dispose()
        {
            TableSource.Instead = before;
            Log.Echo = echo;
            Log.Received -= listener;
        }
    }
}
