/*
 * Packs small assets with PackageWriter, opens the bytes through Package from a file or a stream,
 * and checks what Load and LoadAsync give back. Save writes into a temporary folder that belongs
 * to one test instance; Art and Pond build two packages, the second of which refers to assets of
 * the first. Disposing a package also ends the assets loaded from it, so the order in which
 * packages are opened and closed is part of what is checked.
 */
namespace Tests;

public sealed class PackageTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("packages").FullName;

    /// <summary>
    /// xUnit makes a new instance for each test and disposes it afterwards, so no test sees the
    /// files of another.
    /// </summary>
    public void Dispose() => Directory.Delete(folder, recursive: true);

    /// <summary>
    /// Calls that leave out the name write to the same path, so a test that needs two packages at
    /// once has to name them apart.
    /// </summary>
    string Save(byte[] bytes, string name = "x")
    {
        string path = Path.Combine(folder, name);
        File.WriteAllBytes(path, bytes);
        return path;
    }

    static byte[] Art()
    {
        var package = new PackageWriter("art");
        package.Add("story", "txt", "Once"u8.ToArray());
        package.Add("worm", "prefab", "object Worm"u8.ToArray());
        return package.ToBytes();
    }

    static byte[] Pond()
    {
        // The list after Pike's text tells, for each name that the text uses, its type and the
        // package that holds it. Art itself isn't needed to build this, only its name.
        var package = new PackageWriter("pond");
        package.Add("Pike", "prefab", "object Pike\n  Fish story=story bait=worm"u8.ToArray(), [("story", "txt", "art"), ("worm", "prefab", "art")]);
        package.Add("Pond", "scene", "object Pond"u8.ToArray());
        return package.ToBytes();
    }

    [Fact]
    public void Assets_come_one_by_one_by_name_and_type()
    {
        using var world = new TestWorld();
        using var art = Package.Open(Save(Art()));
        var story = art.Load<TextAsset>("story");
        Assert.Equal("Once", story!.text);
        // A wider type gives the very same object; a type that doesn't fit, or a name in other
        // capitals, gives null and doesn't throw.
        Assert.Same(story, art.Load<EngineObject>("story"));
        Assert.Null(art.Load<GameObject>("story"));
        Assert.Null(art.Load<TextAsset>("Story"));
        Assert.Same(story, world.Wait(art.LoadAsync<TextAsset>("story")));
    }

    [Fact]
    public void A_template_finds_what_it_names_in_another_package()
    {
        using var world = new TestWorld();
        Classes.Add(typeof(Fish).Assembly);
        var art = Package.Open(Save(Art(), "art"));
        using var pond = Package.Open(Save(Pond(), "pond"));
        Assert.Equal(["Pond"], pond.Scenes);
        var pike = world.Wait(pond.LoadAsync<GameObject>("Pike"))!.GetComponent<Fish>()!;
        Assert.Equal("Once", pike.story!.text);

        var living = EngineObject.Instantiate(pike.gameObject);
        art.Dispose();                                           // takes what was loaded from it along
        // The references themselves are still there. EngineObject's own == counts a destroyed
        // object as null, which is why these lines don't use Assert.Null. The copy outlives the
        // package because Instantiate made it, not Load.
        Assert.True(living.GetComponent<Fish>()!.story == null && pike.bait == null);
        Assert.True(living != null);
        Assert.Empty(world.Complaints);
    }

    [Fact]
    public void A_template_does_without_what_is_not_there_yet()
    {
        using var world = new TestWorld();
        Classes.Add(typeof(Fish).Assembly);
        using var pond = Package.Open(Save(Pond(), "pond"));
        var gap = pond.Load<GameObject>("Pike")!;
        Assert.True(gap.GetComponent<Fish>()!.story == null);
        // While art stays closed, a second Load returns the same incomplete template and complains
        // no further: the one complaint below stands for both loads.
        Assert.Same(gap, pond.Load<GameObject>("Pike"));
        Assert.Contains("does without story: the package art is not open", Assert.Single(world.Complaints));
        world.ForgetLog();

        using var art = Package.Open(Save(Art(), "art"));
        // Once art is open, Load gives a template with its story filled in. The incomplete one
        // isn't destroyed by that, since copies or callers may still hold it.
        Assert.Equal("Once", pond.Load<GameObject>("Pike")!.GetComponent<Fish>()!.story!.text);
        Assert.True(gap != null);
    }

    [Fact]
    public void Opens_inside_a_file_and_closes_for_good()
    {
        using var world = new TestWorld();
        // Three foreign bytes stand in front, so the package begins at offset 3 and positions
        // inside it must be counted from there.
        string path = Save([1, 2, 3, .. Art()]);
        var art = Package.Open(path, 3);
        var story = art.Load<TextAsset>("story")!;
        art.Dispose();
        Assert.True(story == null);
        Assert.Null(art.Load<TextAsset>("story"));
        File.Delete(path);
    }

    [Fact]
    public void Any_damage_is_told_when_it_opens()
    {
        using var world = new TestWorld();
        var sound = Art();
        for (int i = 0; i < sound.Length; i++)
        {
            // Flipping one bit always changes the byte, so each round damages exactly one place.
            // The same i also cuts the package short, from an empty stream at 0 up to one byte
            // less than the whole.
            var damaged = (byte[])sound.Clone();
            damaged[i] ^= 0x10;
            Assert.Throws<InvalidDataException>(() => Package.Open(new MemoryStream(damaged)));
            Assert.Throws<InvalidDataException>(() => Package.Open(new MemoryStream(sound[..i])));
        }
    }

    [Fact]
    public void A_file_that_was_sound_is_read_through_again_once_it_has_changed()
    {
        using var world = new TestWorld();
        byte[] bytes = Art();
        string path = Save(bytes);
        Package.CheckAhead(File.OpenRead(path));
        Package.Open(path).Dispose();
        // Only the lowest bit of the last byte changes, so the length stays the same and can't
        // give the change away.
        bytes[^1] ^= 1;
        File.WriteAllBytes(path, bytes);
        // Moves the write time well ahead, because two writes in quick succession may carry the
        // same time on a coarse file clock.
        File.SetLastWriteTimeUtc(path, DateTime.UtcNow.AddSeconds(5));
        Assert.Throws<InvalidDataException>(() => Package.Open(path));
        Assert.Throws<InvalidDataException>(() => Package.CheckAhead(File.OpenRead(path)));
    }

    /// As caches and servers hold them since before the index was packed.
    [Fact]
    public void A_package_of_the_first_version_opens()
    {
        using var world = new TestWorld();
        // Built by hand so that it doesn't depend on PackageWriter. Each name follows its length
        // in one byte: 3 for art, 5 for story, 3 for txt. The cast of index.Length below holds
        // only while the index is shorter than 256 bytes.
        byte[] index = [3, .. "art"u8, 1, 0, 0, 0, 5, .. "story"u8, 3, .. "txt"u8, 4, 0, 0, 0, .. BitConverter.GetBytes(Checksum.Of("Once"u8)), 0, 0, 0, 0];
        using var art = Package.Open(new MemoryStream([.. "PACK"u8, 1, 0, 0, 0, (byte)index.Length, 0, 0, 0, .. BitConverter.GetBytes(Checksum.Of(index)), .. index, .. "Once"u8]));
        Assert.Equal("Once", art.Load<TextAsset>("story")!.text);
    }

    /// Sounds share their beginning, texts are packed whole, and what is dense already stays as it is.
    [Fact]
    public void Assets_of_every_size_come_back_as_they_were()
    {
        using var world = new TestWorld();
        var random = new Random(4);
        var writer = new PackageWriter("all");
        // The fixed seed makes the same bytes in each run. The five random files come to 28,194
        // bytes and hardly shrink; the 30,000 zeros must almost vanish. That leaves about 800
        // bytes below the upper limit of 29,000 for the index and the packed zeros.
        byte[][] files = [.. new[] { 0, 1, 4096, 4097, 20_000 }.Select(size => { var bytes = new byte[size]; random.NextBytes(bytes); return bytes; }), new byte[30_000]];
        for (int i = 0; i < files.Length; i++) writer.Add($"file{i}", "bytes", files[i]);
        byte[] package = writer.ToBytes();
        Assert.InRange(package.Length, 28_000, 29_000);
        using var open = Package.Open(new MemoryStream(package));
        for (int i = 0; i < files.Length; i++) Assert.Equal(files[i], open.Load<TextAsset>($"file{i}")!.bytes);
    }

    [Fact]
    public void The_same_assets_give_the_same_bytes()
    {
        // Adds the assets in the opposite order to Art, so ToBytes must not let the order of Add
        // show.
        var package = new PackageWriter("art");
        package.Add("worm", "prefab", "object Worm"u8.ToArray());
        package.Add("story", "txt", "Once"u8.ToArray());
        Assert.Equal(Art(), package.ToBytes());
    }
}
