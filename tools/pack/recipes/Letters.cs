namespace Pack;

/// Letters that are pictures, drawn with a round pen: the same on every machine, whatever fonts it has. y goes up.
static class Letters
{
    /// Strokes in a field of 18 by 28, each a line through these points.
    static readonly Dictionary<char, float[][]> numbers = new()
    {
        ['0'] = [Arc(9, 14, 6, 10.6f, 0, 360)],
        ['1'] = [[4, 20.5f, 10, 24.6f, 10, 3.4f]],
        ['2'] = [[.. Arc(9, 18.4f, 5.8f, 6.2f, 165, -35), 3.6f, 3.4f, 15, 3.4f]],
        ['3'] = [Arc(8.6f, 19.5f, 5.4f, 5.1f, 150, -85), Arc(8.6f, 9, 6.2f, 5.6f, 85, -155)],
        ['4'] = [[12.2f, 3.4f, 12.2f, 24.6f, 3, 9.6f, 16, 9.6f]],
        ['5'] = [[14, 24.6f, 5, 24.6f, 4.4f, 15, .. Arc(8.8f, 10, 6.2f, 6.6f, 118, -150)]],
        ['6'] = [Arc(9, 9.8f, 6, 6.4f, 0, 360), [12.6f, 24.6f, 7, 19.5f, 3.4f, 12]],
        ['7'] = [[3.4f, 24.6f, 15, 24.6f, 7.6f, 3.4f]],
        ['8'] = [Arc(9, 19.6f, 4.8f, 5, 0, 360), Arc(9, 9, 6.1f, 5.6f, 0, 360)],
        ['9'] = [Arc(9, 18.2f, 6, 6.4f, 0, 360), [5.4f, 3.4f, 11, 8.5f, 14.6f, 16]],
        ['x'] = [[3.5f, 4.5f, 14.5f, 17.5f], [3.5f, 17.5f, 14.5f, 4.5f]],
        ['+'] = [[9, 5, 9, 20], [2.6f, 12.5f, 15.4f, 12.5f]],
    };

    /// Strokes in a field of 10 by 10.
    static readonly Dictionary<char, float[][]> words = new()
    {
        ['金'] = [[1, 6.2f, 5, 9.7f, 9, 6.2f], [3, 6.1f, 7, 6.1f], [1.8f, 4.1f, 8.2f, 4.1f], [5, 6.1f, 5, .6f], [2.6f, 2.9f, 3.3f, 1.7f], [7.4f, 2.9f, 6.7f, 1.7f], [1, .6f, 9, .6f]],
        ['币'] = [[1.6f, 8.3f, 8.2f, 9.2f], [1.7f, 1.8f, 1.7f, 6.5f, 8.3f, 6.5f, 8.3f, 2.3f, 7.2f, 2.3f], [5, 8.7f, 5, .2f]],
        ['宝'] = [[5, 9.9f, 5, 9.1f], [1, 6.9f, 1, 8.3f, 9, 8.3f, 9, 6.9f], [2.6f, 6.1f, 7.4f, 6.1f], [2.9f, 3.6f, 7.1f, 3.6f], [5, 6.1f, 5, .7f], [1.2f, .7f, 8.8f, .7f], [6.6f, 2.6f, 7.4f, 1.8f]],
        ['石'] = [[1, 9, 9, 9], [4.5f, 9, 3.2f, 5.6f, .9f, 3], [3.3f, 4.9f, 3.3f, .8f, 8.3f, .8f, 8.3f, 4.9f, 3.3f, 4.9f]],
        ['话'] = [[1.5f, 9.3f, 2.3f, 8.3f], [.6f, 6.3f, 2.3f, 6.3f, 2.3f, 1.2f, 3.6f, 2.5f], [4.6f, 8.6f, 8.7f, 9.3f], [4, 6.4f, 9.5f, 6.4f], [6.7f, 8.9f, 6.7f, 4], [4.8f, 4, 4.8f, .7f, 8.7f, .7f, 8.7f, 4, 4.8f, 4]],
        ['费'] = [[2, 9.1f, 8, 9.1f, 8, 7.6f, 2, 7.6f, 2, 6.1f, 8.6f, 6.1f], [4, 9.9f, 4, 6.4f, 2.6f, 4.9f], [6, 9.9f, 6, 4.9f], [2.7f, 1.6f, 2.7f, 4, 7.4f, 4, 7.4f, 1.6f], [5, 3.1f, 4.4f, 1.5f, 1.4f, .2f], [5.8f, 1.4f, 8.6f, .2f]],
        ['白'] = [[5.2f, 9.9f, 4.4f, 8.3f], [2, 8.1f, 2, .6f, 8, .6f, 8, 8.1f, 2, 8.1f], [2, 4.4f, 8, 4.4f]],
        ['青'] = [[1.7f, 8.7f, 8.3f, 8.7f], [2.3f, 7.2f, 7.7f, 7.2f], [1, 5.7f, 9, 5.7f], [5, 9.8f, 5, 5.7f], [2.3f, .2f, 2.9f, 4.2f, 7.4f, 4.2f, 7.4f, .4f, 6.4f, .4f], [2.9f, 2.9f, 7.4f, 2.9f], [2.7f, 1.6f, 7.4f, 1.6f]],
        ['铜'] = [[2.1f, 9.8f, .6f, 7], [1.8f, 8.3f, 3.9f, 8.3f], [1.1f, 6, 3.9f, 6], [.7f, 3.9f, 4, 3.9f], [2.4f, 6, 2.4f, .8f, 4, 2.1f], [5, .4f, 5, 9, 9.4f, 9, 9.4f, .6f, 8.4f, .6f], [6.3f, 7, 8.1f, 7], [6.3f, 5.2f, 6.3f, 2.7f, 8.1f, 2.7f, 8.1f, 5.2f, 6.3f, 5.2f]],
        ['银'] = [[2.1f, 9.8f, .6f, 7], [1.8f, 8.3f, 3.9f, 8.3f], [1.1f, 6, 3.9f, 6], [.7f, 3.9f, 4, 3.9f], [2.4f, 6, 2.4f, .8f, 4, 2.1f], [5.3f, 5.2f, 8.7f, 5.2f, 8.7f, 9, 5.3f, 9, 5.3f, .7f, 7, 1.8f], [5.3f, 7.1f, 8.7f, 7.1f], [6.5f, 5.2f, 7.4f, 2.6f, 9.7f, .4f], [9.2f, 4, 7.6f, 2.8f]],
        ['黄'] = [[2, 8.9f, 8, 8.9f], [3.6f, 9.8f, 3.6f, 7.2f], [6.4f, 9.8f, 6.4f, 7.2f], [1, 7.2f, 9, 7.2f], [2.4f, 5.7f, 2.4f, 2, 7.6f, 2, 7.6f, 5.7f, 2.4f, 5.7f], [5, 7.2f, 5, 2], [2.4f, 3.9f, 7.6f, 3.9f], [3.8f, 1.5f, 1.8f, .2f], [6.2f, 1.5f, 8.2f, .2f]],
    };

    public static IEnumerable<char> Numbers => numbers.Keys;

    public static Shape Number(char c, float x, float y, float width) => Pen(numbers[c], new(x, y), 1, width);

    /// Beside each other from x, each in a square of this size.
    public static Shape Word(string text, float x, float y, float size, float width) =>
        text.Select((c, i) => Pen(words[c], new(x + i * size * 1.12f, y), size / 10, width)).Aggregate((a, b) => a | b);

    static Shape Pen(float[][] strokes, Vector2 corner, float zoom, float width) =>
        strokes.Select(s => Shape.Line(width, [.. s.Select((at, i) => at * zoom + (i % 2 == 0 ? corner.X : corner.Y))])).Aggregate((a, b) => a | b);

    static float[] Arc(float x, float y, float across, float up, float from, float to)
    {
        int steps = (int)MathF.Ceiling(MathF.Abs(to - from) / 20);
        return [.. Enumerable.Range(0, steps + 1).SelectMany(i =>
        {
            var (sin, cos) = MathF.SinCos((from + (to - from) * i / steps) * MathF.PI / 180);
            return new[] { x + across * cos, y + up * sin };
        })];
    }
}
