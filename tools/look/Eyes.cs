/// <summary>
/// Changes rendered pictures to what other eyes see, and joins several into one sheet. See averages
/// blocks of 4 by 4 pixels for grey, so 1280x720 becomes 320x180, and mixes the channels of each
/// pixel for redgreen. InRows expects at least one picture and takes the size of the first for all.
/// With nothing to do, both return the picture they were given, not a copy.
/// </summary>
static class Eyes
{
    /// As other eyes see it. The weights are those of full red-green blindness (Machado and others, 2009).
    public static Picture See(Picture picture, string? eyes)
    {
        if (eyes == null) return picture;
        if (eyes is not ("grey" or "redgreen")) throw new ArgumentException($"no such eyes: {eyes}");
        int step = eyes == "grey" ? 4 : 1;
        var seen = new Picture(picture.Width / step, picture.Height / step);
        for (int y = 0; y < seen.Height; y++)
            for (int x = 0; x < seen.Width; x++)
            {
                float r = 0, g = 0, b = 0;
                for (int i = 0; i < step * step; i++)
                {
                    // Counts through the block row by row: with step 4, i = 6 is column 2 of row
                    // 1.
                    var c = picture[x * step + i % step, y * step + i / step];
                    (r, g, b) = (r + c.r, g + c.g, b + c.b);
                }
                (r, g, b) = (r / step / step, g / step / step, b / step / step);
                (r, g, b) = step == 4 ? (Grey(r, g, b), Grey(r, g, b), Grey(r, g, b))
                    : (.367f * r + .861f * g - .228f * b, .28f * r + .673f * g + .047f * b, -.012f * r + .043f * g + .969f * b);
                seen[x, y] = new(Byte(r), Byte(g), Byte(b), 255);
            }
        return seen;

        static float Grey(float r, float g, float b) => .299f * r + .587f * g + .114f * b;
        // The redgreen weights can leave the range: pure red gives a blue of -3.06, which becomes
        // 0. Fractions are cut off.
        static byte Byte(float value) => (byte)Math.Clamp(value, 0, 255);
    }

    /// Up to three beside each other.
    public static Picture InRows(List<Picture> pictures)
    {
        if (pictures.Count == 1) return pictures[0];
        // Rounds up: five pictures make 3 across and (5 + 2) / 3 = 2 down.
        int across = Math.Min(3, pictures.Count), down = (pictures.Count + across - 1) / across, w = pictures[0].Width, h = pictures[0].Height;
        var sheet = new Picture(w * across, h * down);
        // The first row of pictures goes to the highest rows of the buffer; of two, it lands in
        // the second half.
        for (int i = 0; i < pictures.Count; i++)
            for (int y = 0; y < h; y++)
                pictures[i].Pixels.AsSpan(y * w * 4, w * 4).CopyTo(sheet.Pixels.AsSpan((((down - 1 - i / across) * h + y) * sheet.Width + i % across * w) * 4));
        return sheet;
    }
}
