/*
 * Checks the sizes and places that layout groups, fitters and texts arrive at. The tests with a
 * CanvasWorld build a small tree, run one frame and compare rectangles with sums done by hand; two
 * others give a string straight to a TextLayout, without canvas or frame. Heights are reckoned
 * from Font.LineHeight, so they hold for any font that reports its own.
 */
namespace Tests;

public class LayoutTests
{
    [Fact]
    public void A_column_of_texts_is_as_high_as_what_they_say()
    {
        using var ui = new CanvasWorld();
        var column = ui.Add<VerticalLayoutGroup>("Column", 0, 0, 300, 10);
        (column.padding, column.spacing, column.childForceExpandWidth) = (new(10), 6, true);
        column.gameObject.AddComponent<ContentSizeFitter>(f => f.verticalFit = FitMode.PreferredSize);
        var first = ui.Add<Text>("First", 0, 0, 0, 0, column.transform);
        var second = ui.Add<Text>("Second", 0, 0, 0, 0, column.transform);
        (first.fontSize, second.fontSize) = (20, 20);
        (first.text, second.text) = ("一行", "两行文字\n第二行");
        ui.Frame();

        var line = 20 * Font.LineHeight;
        // Padding of 10 above and below, one gap of 6, and three lines: one of the first text, two
        // of the second.
        Assert.Equal(20 + 6 + 3 * line, column.rectTransform.rect.height, 3);
        // The column's 300 less the padding of 10 on either side.
        Assert.Equal(280, first.rectTransform.rect.width);
        // Measured downwards from the top of the column: the padding, the first text's line and
        // the gap lie above the second.
        Assert.Equal(-10 - line - 6, second.rectTransform.offsetMax.Y, 3);

        second.text = "一行";                                // everything that depends on it follows in the next frame
        ui.Frame();
        Assert.Equal(20 + 6 + 2 * line, column.rectTransform.rect.height, 3);

        first.gameObject.SetActive(false);
        ui.Frame();
        // With the hidden text its gap goes too: what remains is the padding and one line.
        Assert.Equal(20 + line, column.rectTransform.rect.height, 3);
        Assert.Empty(ui.World.World.Part<LayoutQueue>().Pending);
    }

    [Fact]
    public void A_row_gives_what_is_left_to_those_who_want_it()
    {
        using var ui = new CanvasWorld();
        var row = ui.Add<HorizontalLayoutGroup>("Row", 0, 0, 500, 40);
        row.spacing = 10;
        row.childForceExpandHeight = true;
        var icon = ui.Add<LayoutElement>("Icon", 0, 0, 0, 0, row.transform);
        icon.preferredWidth = 40;
        var name = ui.Add<LayoutElement>("Name", 0, 0, 0, 0, row.transform);
        (name.preferredWidth, name.flexibleWidth) = (100, 1);
        // Of 500, the gap takes 10 and the preferred widths 40 and 100. The 350 left over go to
        // the name, which alone asks for more: it becomes 450 wide and begins at 40 + 10.
        ui.Frame();
        Assert.Equal(40, icon.rectTransform.rect.width);
        Assert.Equal(450, name.rectTransform.rect.width);
        Assert.Equal(new Rect(50, 0, 450, 40), new Rect(name.rectTransform.offsetMin.X, 0, name.rectTransform.rect.width, name.rectTransform.rect.height));
    }

    [Fact]
    public void Rows_that_size_themselves_stand_below_each_other_at_once()
    {
        using var ui = new CanvasWorld();
        var column = ui.Add<VerticalLayoutGroup>("Column", 0, 0, 300, 400);
        // The column leaves the heights to the rows' own fitters, yet has to place the rows by the
        // fitted heights and not by the 10 they are made with, all in one frame.
        column.childControlHeight = false;
        var rows = new[] { "一", "二\n二\n二", "三" }.Select(text =>
        {
            var row = ui.Add<Text>("Row", 0, 0, 100, 10, column.transform);
            (row.fontSize, row.text) = (20, text);
            row.gameObject.AddComponent<ContentSizeFitter>(f => f.verticalFit = FitMode.PreferredSize);
            return row.rectTransform;
        }).ToArray();
        ui.Frame();
        var line = 20 * Font.LineHeight;
        // The upper edges: the second row lies below one line, the third below 1 + 3.
        Assert.Equal([0, -line, -4 * line], rows.Select(r => r.offsetMax.Y), (a, b) => Math.Abs(a - b) < .01f);
    }

    /// <summary>
    /// At size 20 a Chinese character is 20 wide, so 100 holds five. An empty line between two
    /// breaks counts as a line of its own.
    /// </summary>
    [Theory]
    [InlineData("一二三四五 ，六", 100, 2)]                   // nor after a blank
    [InlineData("短", 100, 1)]
    [InlineData("一二三四五六七八九十一二", 100, 3)]             // five of 20 to a line
    [InlineData("一二三四五，六", 100, 2)]                    // the comma may not begin a line: the fifth goes with it
    [InlineData("one two three", 90, 2)]
    [InlineData("一\n\n二", 100, 3)]
    public void Texts_break_where_a_reader_expects_it(string text, float width, int lines)
    {
        var layout = new TextLayout();
        layout.Set(text, new(Font.System, 20, false, false, true, 1), width);
        Assert.Equal(lines, layout.Lines.Length);
        Assert.True(layout.Width <= width + 1);
        // A line may start at the very end of the text, where there is no character to look at; a
        // blank stands in for it.
        foreach (var line in layout.Lines) Assert.NotEqual('，', line.Start < text.Length ? text[line.Start] : ' ');
    }

    [Fact]
    public void Tags_colour_what_they_enclose_and_keep_their_place_among_the_characters()
    {
        var layout = new TextLayout();
        const string text = "a<color=#FF0000>红</color><x>";
        layout.Set(text, new(Font.System, 20, false, false, true, 1));
        // One letter for each character of the source, those of tags included, so an index into
        // the string is an index into the letters.
        Assert.Equal(text.Length, layout.Letters.Length);
        Assert.Equal(new Color32(255, 0, 0), layout.Letters[text.IndexOf('红')].Color);
        Assert.Equal('x', layout.Letters[text.IndexOf("<x>", StringComparison.Ordinal) + 1].Rune);      // none of ours: shown as written
        // Index 2 lies within the colour tag. Letters that are not shown have the rune 0.
        Assert.Equal(0, layout.Letters[2].Rune);
    }

    [Fact]
    public void A_text_tells_its_sizes_at_any_time_and_in_any_order()
    {
        using var ui = new CanvasWorld();
        var text = ui.Add<Text>("text", 0, 0, 110, 40);
        (text.fontSize, text.text) = (20, "一二三四五六七八九十");
        // The height is that of the text wrapped at 110, five characters to a line, the width that
        // of all ten on one line. Asking for them in turn, twice, shows whether one answer spoils
        // the next.
        for (var i = 0; i < 2; i++)
        {
            Assert.Equal(2 * 20 * Font.LineHeight, text.preferredHeight, 2);
            Assert.Equal(200, text.preferredWidth, 2);
        }
    }
}
