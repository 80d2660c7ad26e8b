/*
 * Compares the config classes, which load by declared columns, with loaders written by hand for
 * the same rows. Run makes a text table that BySplitting and InPlace read against LoadContent,
 * then Binary makes a table that Records reads against Load. The loaders written by hand go by
 * position alone, so the columns in Run and Binary can't be moved without changing them too.
 */
using System.Globalization;
using System.Text;

namespace Bench;

/// What declared columns cost over a loader written by hand for the row.
sealed class TableLoading : IBench
{
    const int Rows = 50_000;

    public void Run()
    {
        var text = new StringBuilder("id\tname\ticon\ttype\tprice\tawardType\tawardNum\tpresentPercent\titemId\tdiscount\toriginalPrice\tgroupId\n");
        // Row 41 reads 41, 金币41, icon_1, 6, 123, 2, 41, 10, 1041, 0.1, 164, 5. Each row, the last
        // one too, ends in a line feed, which Next relies on.
        for (int i = 0; i < Rows; i++) text.Append(CultureInfo.InvariantCulture, $"{i}\t金币{i}\ticon_{i % 40}\t{i % 7}\t{i * 3}\t2\t{i % 100}\t10\t{1000 + i}\t0.{i % 10}\t{i * 4}\t{i % 9}\n");
        string content = text.ToString();

        Measure.Title($"Tables of {Rows} rows, a row");
        // Compare takes the plain loader first and ours second.
        Measure.Compare("text: lines and cells split", Rows, () => BySplitting(content), () => new ZERER_ConfigShopItemInfo().LoadContent("shopItemInfo", content));
        Measure.Compare("text: cells read in place", Rows, () => InPlace(content), () => new ZERER_ConfigShopItemInfo().LoadContent("shopItemInfo", content));

        byte[] bytes = Binary();
        var asset = new TextAsset(bytes);
        // Answers every name with the same bytes, and stays in place until the process ends.
        // Program gives each family a process of its own, so no other family meets it.
        TableSource.Instead = _ => asset;
        Measure.Compare("binary", Rows, () => Records(bytes), () => new ZERER_ConfigAudioKeyValue().Load("audioKeyValue"));
    }

    static List<ZERER_ConfigShopItemInfoItem> BySplitting(string content)
    {
        var rows = new List<ZERER_ConfigShopItemInfoItem>();
        foreach (string line in content.Split('\n').Skip(1))
        {
            string[] cells = line.Split('\t');
            // The line feed at the end of the text leaves an empty last line with a single cell,
            // which is dropped here.
            if (cells.Length != 12) continue;
            rows.Add(new()
            {
                id = int.Parse(cells[0]), name = cells[1], icon = cells[2], type = int.Parse(cells[3]), price = int.Parse(cells[4]),
                awardType = int.Parse(cells[5]), awardNum = int.Parse(cells[6]), presentPercent = int.Parse(cells[7]), itemId = int.Parse(cells[8]),
                discount = float.Parse(cells[9], CultureInfo.InvariantCulture), originalPrice = int.Parse(cells[10]), groupId = int.Parse(cells[11]),
            });
        }
        return rows;
    }

    /// <summary>
    /// The members of an object initializer are evaluated in the order written, and each Next takes
    /// the following cell, so they have to stand in the order of the columns. Only name and icon
    /// are copied into strings; numbers are parsed where they lie.
    /// </summary>
    static List<ZERER_ConfigShopItemInfoItem> InPlace(string content)
    {
        var rows = new List<ZERER_ConfigShopItemInfoItem>();
        // Starts behind the header's line feed.
        var rest = content.AsSpan(content.IndexOf('\n') + 1);
        while (!rest.IsEmpty)
            rows.Add(new()
            {
                id = int.Parse(Next(ref rest)), name = Next(ref rest).ToString(), icon = Next(ref rest).ToString(),
                type = int.Parse(Next(ref rest)), price = int.Parse(Next(ref rest)), awardType = int.Parse(Next(ref rest)),
                awardNum = int.Parse(Next(ref rest)), presentPercent = int.Parse(Next(ref rest)), itemId = int.Parse(Next(ref rest)),
                discount = float.Parse(Next(ref rest), CultureInfo.InvariantCulture), originalPrice = int.Parse(Next(ref rest)), groupId = int.Parse(Next(ref rest)),
            });
        return rows;
    }

    static ReadOnlySpan<char> Next(ref ReadOnlySpan<char> rest)
    {
        // Of "40\t7\n" this takes "40" and leaves "7\n"; the next call takes "7" and leaves
        // nothing, which ends the loop in InPlace. With no tab or line feed left the index is -1
        // and the slice throws.
        int end = rest.IndexOfAny('\t', '\n');
        var cell = rest[..end];
        rest = rest[(end + 1)..];
        return cell;
    }

    /// <summary>
    /// Column names, column types, the number of rows, then the rows without separators. Records
    /// has to read the same types in the same order.
    /// </summary>
    static byte[] Binary()
    {
        var bytes = new MemoryStream();
        var writer = new BinaryWriter(bytes);
        writer.Write("audioItemName|categoryIndex|itemIndex|subItemIndex|subItemClipName");
        writer.Write("string|int|int|int|string");
        writer.Write(Rows);
        for (int i = 0; i < Rows; i++)
        {
            // Three rows in a row share a name: rows 3, 4 and 5 are sound_1 with sub-items 0, 1
            // and 2. So 50,000 rows make 16,667 names, the last with two rows.
            writer.Write("sound_" + i / 3);
            writer.Write(i % 4);
            writer.Write(i);
            writer.Write(i % 3);
            writer.Write("clip_" + i);
        }
        return bytes.ToArray();
    }

    static Dictionary<string, List<AudioSubItemInfo>> Records(byte[] bytes)
    {
        var clips = new Dictionary<string, List<AudioSubItemInfo>>();
        var reader = new BinaryReader(new MemoryStream(bytes));
        // Names and types are read only to get past them to the number of rows.
        reader.ReadString();
        reader.ReadString();
        for (int i = reader.ReadInt32(); i > 0; i--)
        {
            var clip = new AudioSubItemInfo(reader.ReadString(), reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32(), reader.ReadString());
            // The first row of a name makes the list that its later rows join.
            if (!clips.TryGetValue(clip.audioItemName, out var list)) clips[clip.audioItemName] = list = [];
            list.Add(clip);
        }
        return clips;
    }
}
