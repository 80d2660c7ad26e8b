/*
 * Pins down how configuration text is cut and read: cells through `CSV`, tokens and pairs through
 * the list and variable classes, sections of keys through `ConfFile`. A test hands a literal
 * string to a parser and compares what comes back, so the odd cells in those strings are the rules
 * themselves. Tests that look at complaints or replace the table source hold a `TestWorld` while
 * they run.
 */
using System.Text;

namespace Tests.Configuration;

public class CellTests
{
    [Fact]
    public void Texts_lose_their_wrapping()
    {
        var csv = new CSV("t", "id\tname\r\n1\tone\\ntwo\r\n2\t\"\"wrapped\"\"\n3\t\"half\"\r\n", '\t');
        string[] read = [.. Enumerable.Range(0, 4).Select(line => { csv.GetRowValue(line, "name", out string text); return text; })];
        Assert.Equal(["one\ntwo", "wrapped", "half\"", ""], read);
    }

    [Theory]
    [InlineData("12", 12, 12, true)]
    [InlineData(" -3\r", -3, -3, false)]
    [InlineData("1,5", 0, 15, true)]
    [InlineData("2.5e1", 0, 25, true)]      // because of the exponent
    [InlineData("untrue", 0, 0, true)]
    [InlineData("yes", 0, 0, false)]
    [InlineData("", 7, 0, false)]
    public void Numbers_are_read_kindly(string cell, int whole, float real, bool flag)
    {
        // Only the empty cell takes the default 7; text that is no whole number, such as 2.5e1,
        // gives 0 instead. For a float the comma in 1,5 is passed over, hence 15.
        var csv = new CSV("t", "a\tb\nx\t" + cell, '\t');
        csv.GetRowValue(0, "b", out int i, 7);
        csv.GetRowValue(0, "b", out float f);
        csv.GetRowValue(0, "b", out bool b);
        Assert.Equal((whole, real, flag), (i, f, b));
    }

    [Fact]
    public void Lists_are_cut_where_their_kind_says()
    {
        var tokens = new StringList();
        tokens.Parse("1|2;;3=a,-4");
        Assert.Equal(["1", "2", "3", "a,-4"], tokens.variables.Select(v => v.content));
        Assert.True(tokens.IsExists(0) && tokens.IsExists("2") && !tokens.IsExists("02"));

        var pairs = new KeyValueList();
        // A repeated key keeps its first place and takes the later value, so 1 gives 30. An entry
        // of three parts, 3-4-5, is dropped.
        pairs.Parse("1-10;2=20|1-30;3-4-5");
        Assert.Equal([("1", 30), ("2", 20)], pairs.values.Select(p => (p.Key, p.Value.intValue)));

        var items = new ConfigMaterialList();
        items.Parse("1001-5|1002;3|x-2|7");
        Assert.Equal([(1001, 5), (1002, 3), (0, 2)], items.values.Select(item => (item.itemID, item.itemCount)));

        Assert.Equal([1, 0, 3, 5, 6], new StringVariable("1,,3-5|6").intArr);
        Assert.Throws<FormatException>(() => new StringVariable("1,a").intArr);
    }

    [Fact]
    public void A_position_reads_the_same_whichever_view_came_first()
    {
        var token = new StringVariable("1,-2");
        Assert.Equal(Vector3.Zero, token.vectorValue);
        Assert.Equal(new Vector2(1, -2), token.vectorValue2);
    }
}

public class CsvTests
{
    [Fact]
    public void Only_lines_as_wide_as_the_header_are_rows()
    {
        using var world = new TestWorld();
        var csv = new CSV("fish", "id\ta\tb\n#1\tx\ty\n\t\t\n1\tx\ty\n2\tx\n3\tx\ty\tz\n4\t\t\n", '\t');
        Assert.Equal(["1", "4"], csv.mRows.Select(row => row.values[0]));
        Assert.Contains("fish: line 5 ", Assert.Single(world.Complaints));
    }

    [Fact]
    public void A_name_that_stands_twice_is_the_later_column_and_an_unknown_one_the_first()
    {
        var csv = new CSV("t", "a\tb\ta\n1\t2\t3", '\t');
        Assert.Equal(("3", "1"), (csv.GetRowValue(0, "a"), csv.GetRowValue(0, "?")));
    }

    [Fact]
    public void What_a_recorder_writes_reads_back()
    {
        string file = Path.GetTempFileName();
        var written = new CSV();
        written.PushHead(["id", "name"]);
        written.PushData(["1", "pike"]);
        written.PushData(["too short"]);
        written.Save(file);
        Assert.Equal("id\tname\n1\tpike\n", File.ReadAllText(file));
        written.Append(file);
        Assert.Equal("1\tpike\n", File.ReadAllText(file));
        File.Delete(file);
    }
}

public class ConfFileTests
{
    [Fact]
    public void The_first_of_two_equal_keys_counts_and_sections_keep_their_order()
    {
        var file = new ConfFile();
        // Keys before any section land in one with an empty name, a value is cut at the first
        // equals sign only, and `x=[y]` opens section y.
        file.Load("a=1\r\n# no\n[ s ]\nb = 2=2\nb=3\nx=[y]\nz=1\n   \n");
        Assert.Equal("[]\na=1\n[s]\nb=2=2\n[y]\nz=1\n", file.GetSerialString());
    }

    [Fact]
    public void Values_that_cannot_be_read_give_the_default()
    {
        var file = new ConfFile();
        file.Load("[s]\nyes=yes\nno=FALSE\nback=3-\nlist=1,,x,4");
        Assert.True(file.GetBool("s", "yes", true));
        Assert.False(file.GetBool("s", "no", true));
        Assert.Equal(-3, file.GetFloat("s", "back", 0));
        Assert.Equal(9, file.GetInt("s", "back", 9));
        Assert.Equal([1, 4], file.GetIntList("s", "list", ','));
        file.SetFloat("s", "new", 2);
        Assert.Equal("2.000", file.GetString("s", "new", ""));
    }

    [Fact]
    public void An_enciphered_asset_is_read_once()
    {
        using var world = new TestWorld();
        int asked = 0;
        var asset = new TextAsset(RC4Util.Calculate(RC4Util.RC4_KEY, Encoding.UTF8.GetBytes("[s]\na=鱼")));
        TableSource.Instead = key => { asked++; return key == "conf" ? asset : null; };
        Assert.Equal("鱼", ConfFile.GetConf("conf", true)!.GetString("s", "a", ""));
        // The name alone finds the kept object: once it is loaded, the flag for enciphering
        // changes nothing and the source is not asked again.
        Assert.Same(ConfFile.GetConf("conf", false), ConfFile.GetConf("conf", true));
        Assert.Equal(1, asked);
        Assert.Null(ConfUtil.GetConf("none"));
    }
}
