/*
 * Two mesh effects that widen a text after it has been laid out, by shifting the corners of each
 * letter along with its place in the line. The outer one splits the written string at line feeds
 * and spreads each line from the left, the middle or the right, as the text is aligned. The one in
 * QUMO never reads the string: it tells lines apart by where letters lie, adds room between lines
 * too, and puts back the mesh as loose triangles.
 */
using System.Runtime.InteropServices;

namespace Client;

/// Room between the letters, around the place that the text is aligned to.
public sealed class TextSpacing : MeshEffect
{
    public enum HorizontalAligmentType { Left, Center, Right }

    public float Spacing = 1;

    public override void ModifyMesh(MeshBuilder vh)
    {
        if (vh.VertexCount == 0) return;
        if (GetComponent<Text>() is not { } text)
        {
            Log.Error("Missing Text component");
            return;
        }
        var alignment = ((int)text.alignment % 3) switch { 0 => HorizontalAligmentType.Left, 1 => HorizontalAligmentType.Center, _ => HorizontalAligmentType.Right };
        // Four corners a letter, or six where another effect has taken the triangles apart.
        var corners = vh.VertexCount * 6 / vh.Indices.Length;
        var all = vh.Vertices;
        var written = text.text.AsSpan();
        var letters = text.Letters;
        for (int start = 0, end; start <= written.Length; start = end + 1)
        {
            end = written[start..].IndexOf('\n') is >= 0 and var at ? start + at : written.Length;
            var count = start == 0 && end == written.Length ? 1 : 0;        // an only line counts the feed that it hasn't got
            foreach (ref readonly var one in letters[start..end]) count += one.Rune != 0 ? 1 : 0;
            for (int letter = start, k = 0; letter <= end; letter++)
            {
                // Steps from the line's fixed point: of several lines, one with 3 letters gets -1,
                // 0, 1 when centred and -2, -1, 0 when right-aligned; 4 centred letters get -1.5
                // to 1.5.
                var offset = alignment switch
                {
                    HorizontalAligmentType.Left => k,
                    HorizontalAligmentType.Right => k - count + 1,
                    _ => k - count / 2 + (count % 2 == 0 ? .5f : 0),
                };
                for (var i = letter * corners; i < (letter + 1) * corners && i < all.Length; i++) all[i].position.X += Spacing * offset;
                // Tags have no rune, so they take up corners but no step. The test on end comes
                // first because the last line may end where the letters do.
                if (letter < end && letters[letter].Rune != 0) k++;
            }
        }
    }
}

public static class QUMO
{
    /// Room between letters and between lines. Where lines begin is seen from the letters' places.
    public sealed class TextSpacing : MeshEffect
    {
        /// <summary>
        /// Shared by all instances, so it holds good only within one call and is cleared before
        /// each use.
        /// </summary>
        static readonly List<CanvasVertex> mVertexList = [];

        public float spacing_x, spacing_y;

        public override void ModifyMesh(MeshBuilder vh)
        {
            if (spacing_x == 0 && spacing_y == 0 || vh.VertexCount == 0) return;
            mVertexList.Clear();
            vh.ReadTriangles(mVertexList);
            var all = CollectionsMarshal.AsSpan(mVertexList);
            var letters = graphic is Text text ? text.Letters : default;
            float lineLeft = float.MinValue, before = lineLeft;
            int column = 0, line = 0;
            for (var i = 0; i <= all.Length - 6; i += 6)
            {
                // A letter without a rune stays put and takes no column. With no Text the span is
                // empty, and each group of six counts as seen.
                if (i / 6 < letters.Length && letters[i / 6].Rune == 0) continue;
                // Must be read before the shift below, since lines are found by comparing places
                // as they were laid out.
                var left = LeftOf(all, i);
                // A letter's ink may begin later than its room.
                if (column == 0 && line == 0) lineLeft = left;
                else if (left <= lineLeft || left < before) (column, lineLeft, line) = (0, left, line + 1);
                before = left;
                foreach (ref var v in all.Slice(i, 6)) v.position += new Vector3(column * spacing_x, -line * spacing_y, 0);
                column++;
            }
            vh.Clear();
            vh.AddTriangles(mVertexList);
        }

        static float LeftOf(ReadOnlySpan<CanvasVertex> all, int first)
        {
            var left = float.MaxValue;
            foreach (ref readonly var v in all.Slice(first, 6)) left = Math.Min(left, v.position.X);
            return left;
        }
    }
}
