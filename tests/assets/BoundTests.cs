using StbImageWriteSharp;

namespace Tests;

/// A few bytes of content must not take the machine: what they claim is looked at before anything is made of it.
public sealed class BoundTests
{
    [Fact]
    public void A_photo_that_is_cut_off_anywhere_is_read_or_refused_but_never_waited_for()
    {
        var pixels = new byte[64 * 48 * 4];
        new Random(1).NextBytes(pixels);
        var whole = new MemoryStream();
        new ImageWriter().WriteJpg(pixels, 64, 48, ColorComponents.RedGreenBlueAlpha, whole, 90);
        var photo = whole.ToArray();
        Assert.Equal((64, 48), Picture.Read(photo) is var p ? (p.Width, p.Height) : default);
        for (int length = 0; length < photo.Length; length += length < 700 ? 1 : 97)
        {
            var part = photo[..length];
            var reading = Task.Run(() => Record.Exception(() => Picture.Read(part)));
            Assert.True(reading.Wait(5000), $"the first {length} bytes hold up their reader");
        }
    }

    [Theory]
    [InlineData("big.png", "a picture of 60000 × 60000")]
    [InlineData("greedy.png", "the picture is cut off")]
    [InlineData("endless.png", "the picture is cut off")]
    [InlineData("big.mesh", "is not between 1 and 10000")]
    [InlineData("fine.mesh", "more than 1000000 triangles")]
    [InlineData("ten6.prefab", "more than 20000 objects are copied here")]
    [InlineData("chain5000.prefab", "files need each other, one after another")]
    [InlineData("deeper9.prefab", "deeper3.prefab:152: \"B\" would hang")]
    [InlineData("bones.mesh", "line 257, \"bone LeftFin256 0 1 0\": more than 256 bones")]
    public void What_claims_too_much_is_refused_by_name(string file, string problem)
    {
        using var world = new TestWorld();
        var assets = new LooseAssets();
        var png = new Picture(1, 1).ToPng();
        (png[18], png[19], png[22], png[23]) = (60000 >> 8, 60000 & 255, 60000 >> 8, 60000 & 255);
        assets.Add("big.png", () => png);
        assets.Add("greedy.png", () => WithPartOf(0x3fff_0000));
        assets.Add("endless.png", () => WithPartOf(unchecked((uint)-12)));         // leads back to itself
        assets.Add("big.mesh", "box 1 1 1\nsphere 1 1000000000 5");
        assets.Add("fine.mesh", "sphere 1 9000 9000");
        assets.Add("ten0.prefab", "object A");
        for (int i = 1; i <= 6; i++) assets.Add($"ten{i}.prefab", "object A\n" + string.Concat(Enumerable.Range(0, 10).Select(n => $"  object B{n} from=ten{i - 1}\n")));
        assets.Add("chain0.prefab", "object A");
        for (int i = 1; i <= 5000; i++) assets.Add($"chain{i}.prefab", $"object A from=chain{i - 1}");
        string ladder = string.Concat(Enumerable.Range(1, 150).Select(n => new string(' ', n) + $"object E{n}\n"));
        assets.Add("deeper0.prefab", "object A\n" + ladder);
        for (int i = 1; i <= 9; i++) assets.Add($"deeper{i}.prefab", "object A\n" + ladder + new string(' ', 151) + $"object B from=deeper{i - 1}\n");
        assets.Add("bones.mesh", string.Concat(Enumerable.Range(0, 3000).Select(n => $"bone LeftFin{n} 0 1 0\n")) + "mirror on\nsphere 1 500 500");
        long before = GC.GetAllocatedBytesForCurrentThread();
        Assert.Contains(problem, Assert.ThrowsAny<Exception>(() => assets.Read(file)).Message);
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 400_000_000);

        static byte[] WithPartOf(uint size)
        {
            const int FirstAfterTheHead = 33;
            var file = new Picture(1, 1).ToPng();
            System.Buffers.Binary.BinaryPrimitives.WriteUInt32BigEndian(file.AsSpan(FirstAfterTheHead), size);
            return file;
        }
    }

    /// Each holds ten copies of the one before, and the last one itself can't be read.
    [Fact]
    public void What_a_package_has_refused_it_reads_but_once()
    {
        using var world = new TestWorld();
        var writer = new PackageWriter("tens");
        writer.Add("ten0", "prefab", "object A\n  Nonsense"u8.ToArray());
        for (int i = 1; i <= 8; i++)
            writer.Add($"ten{i}", "prefab", System.Text.Encoding.UTF8.GetBytes("object A\n" + string.Concat(Enumerable.Range(0, 10).Select(n => $"  object B{n} from=ten{i - 1}\n"))));
        using var package = Package.Open(new MemoryStream(writer.ToBytes()));
        Assert.Null(package.Load<GameObject>("ten8"));
        Assert.Equal(9, world.Complaints.Count());
    }

    [Fact]
    public void Texts_in_more_large_sizes_than_have_room_are_stretched()
    {
        using var world = new TestWorld();
        var canvas = new GameObject("canvas").AddComponent<Canvas>();
        for (int i = 0; i < 100; i++)
        {
            var text = new GameObject("text", canvas.transform).AddComponent<Text>();
            (text.fontSize, text.text) = (200 + i * 2, "深海猎场ABCDEFGH");
        }
        long before = GC.GetAllocatedBytesForCurrentThread();
        world.Frames(6);
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 200_000_000);
        int generation = World.Current.Part<GlyphAtlas>().Generation;
        world.Frames(3);
        Assert.Equal(generation, World.Current.Part<GlyphAtlas>().Generation);
    }
}
