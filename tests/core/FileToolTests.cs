/*
 * Exercises the file helpers on real files: packing and unpacking archives, reading text in two
 * encodings, checksums and JSON. Every test gets its own temporary folder, in which At names a
 * path and Make writes a file, and a TestWorld whose complaints show what the helpers logged. The
 * archive tests mostly pack with ZipUtil and unpack again, then look at which files are left on
 * the disk.
 */
using System.Collections;
using ICSharpCode.SharpZipLib.Zip;

namespace Tests;

public sealed class FileToolTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so neither the world nor the
    /// folder is shared.
    /// </summary>
    readonly TestWorld world = new();
    readonly string folder = Directory.CreateTempSubdirectory("files").FullName;

    public void Dispose()
    {
        world.Dispose();
        Directory.Delete(folder, true);
    }

    string At(string name) => Path.Combine(folder, name);

    /// <summary>
    /// Creates missing parent folders, so a name may contain a path, and returns the full path for
    /// use as an argument.
    /// </summary>
    string Make(string name, string text)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(At(name))!);
        File.WriteAllText(At(name), text);
        return At(name);
    }

    [Theory]
    [InlineData("")]
    [InlineData("geheim")]
    public void A_folder_comes_back_out_of_its_archive(string password)
    {
        Make("in/一.txt", "鱼");
        Make("in/sub/b.txt", new string('b', 100_000));
        ZipUtil.ZipDir(At("in"), At("packed/all.zip"), password, false);
        Make("out/old.txt", "old");
        // With true the archive is deleted once it is unpacked. The target's previous content goes
        // as well, and the renaming function is applied to entries in subfolders too.
        ZipUtil.UnZipFile(At("packed/all.zip"), At("out"), password, true, name => name + ".new");
        Assert.Equal("鱼", File.ReadAllText(At("out/一.txt.new")));
        Assert.Equal(100_000, new FileInfo(At("out/sub/b.txt.new")).Length);
        Assert.False(File.Exists(At("out/old.txt")) || File.Exists(At("packed/all.zip")));
        Assert.Empty(world.Complaints);
    }

    [Fact]
    public void A_damaged_archive_or_a_wrong_password_leaves_the_old_files()
    {
        Make("in/a.txt", "new");
        ZipUtil.ZipDir(At("in"), At("a.zip"), "right", false);
        Make("out/a.txt", "old");
        // The same flag as for a successful unpacking, but a failure must delete neither the
        // archive nor the old content of the target. Each of the two failures is logged once.
        ZipUtil.UnZipFile(At("a.zip"), At("out"), "wrong", true);
        ZipUtil.UnZipFile(Make("b.zip", "no zip at all"), At("out"), "", true);
        Assert.Equal("old", File.ReadAllText(At("out/a.txt")));
        Assert.True(File.Exists(At("a.zip")));
        Assert.Equal(2, world.Complaints.Count(c => c.Contains("UnZipFile Exception: ")));
    }

    [Fact]
    public void Nothing_is_written_outside_the_target()
    {
        // Built entry by entry, because the name has to climb out of the target: ../evil.txt under
        // out would land in the test's folder.
        using (var zip = new ZipOutputStream(File.Create(At("evil.zip"))))
            foreach (var name in (string[])["../evil.txt", "good.txt"])
            {
                zip.PutNextEntry(new ZipEntry(name));
                zip.Write("x"u8);
                zip.CloseEntry();
            }
        ZipUtil.UnZipFile(At("evil.zip"), At("out"), "", false);
        // Here the renaming function leads outside: it returns a rooted path that resolves to
        // good.txt in the test's folder, so names have to be checked after renaming.
        ZipUtil.UnZipStream(File.OpenRead(At("evil.zip")), At("out2"), "", name => "/tmp/../" + folder + "/" + name);
        Assert.False(File.Exists(At("evil.txt")) || File.Exists(At("good.txt")));
        // A refused entry is skipped; the ones after it are still unpacked.
        Assert.True(File.Exists(At("out/good.txt")));
    }

    [Fact]
    public void One_entry_a_frame()
    {
        for (var i = 0; i < 4; i++) Make($"in/{i}", "x");
        // The path "missing" does not exist and is left out without ending the packing. Four
        // entries remain, hence the steps of a quarter below.
        ZipUtil.ZipFiles(At("4.zip"), Directory.GetFiles(At("in")).Append("missing"), "", null);
        // Drives the coroutine by hand to its end, without frames, and collects the progress it
        // reports.
        static List<float> Progress(Func<Action<float>, IEnumerator> start)
        {
            var told = new List<float>();
            for (var steps = start(told.Add); steps.MoveNext();) { }
            return told;
        }
        // Unpacking from a file reports 0 before the first entry; from a stream the first report
        // is .25, after one of four entries.
        Assert.Equal([0, 0.25f, 0.5f, 0.75f, 1], Progress(tell => ZipUtil.UnZipFileCoro(At("4.zip"), At("a"), "", false, tell, null)));
        Assert.Equal([0.25f, 0.5f, 0.75f, 1], Progress(tell => ZipUtil.UnZipStreamCoro(File.OpenRead(At("4.zip")), At("b"), "", tell, null)));
        Assert.Equal(4, Directory.GetFiles(At("b"), "*", SearchOption.AllDirectories).Length);

        var error = "";
        // For a missing archive the error callback gets the message, and no progress is reported
        // at all, not even 0.
        Assert.Empty(Progress(tell => ZipUtil.UnZipFileCoro("none", At("a"), "", false, tell, e => error = e)));
        Assert.Equal("不存在的Zip：none", error);
    }

    [Fact]
    public void A_file_can_become_its_own_archive()
    {
        var path = Make("log.txt", "line");
        var called = 0;
        // Source and target are the same path, so the text has to be read before the archive takes
        // its place. The callback also comes when there is no source, which makes two calls.
        ZipUtil.ZipFile(path, path, "", true, () => called++);
        ZipUtil.ZipFile(At("missing"), At("x.zip"), "", true, () => called++);
        Assert.Equal(2, called);
        using var zip = new ZipFile(path);
        Assert.Equal("log.txt", zip[0].Name);
    }

    [Fact]
    public void Texts_in_both_encodings()
    {
        IOUtil.WriteFile(At("a"), "鱼", false);
        // The last argument chooses between replacing and appending; each write ends its text with
        // a line break.
        IOUtil.WriteFile(At("a"), "群", true);
        Assert.Equal($"鱼{Environment.NewLine}群{Environment.NewLine}", IOUtil.ReadFile(At("a")));
        File.WriteAllBytes(At("b"), IOUtil.GB2312.GetBytes("鱼群"));
        // ReadFile gets no hint about the encoding and has to tell GB2312 from UTF-8 by the bytes.
        // A missing file yields a message as the text, not an exception.
        Assert.Equal("鱼群", IOUtil.ReadFile(At("b")));
        Assert.Equal("不存在相应的目录", IOUtil.ReadFile(At("c")));
    }

    [Fact]
    public void Checksums()
    {
        // This is the well-known check value of CRC-32. The hex digits are not padded: no bytes at
        // all give "0", not eight zeros.
        Assert.Equal("cbf43926", CRC32Util.GetString("123456789"));
        Assert.Equal("0", CRC32Util.GetBytes([]));
        Make("d/x/a", "123456789");
        Assert.Equal("x/a|cbf43926|9\n", CRC32Util.GetDirectory(At("d"), true, false));
        // The second flag renames the files on the disk to carry their checksum, so the call
        // without it has to come first.
        Assert.Equal("x/a.cbf43926|cbf43926|9\n", CRC32Util.GetDirectory(At("d"), true, true));
        Assert.True(File.Exists(At("d/x/a.cbf43926")));
    }

    /// <summary>
    /// The read-only property Twice tells the two serializers apart: the first writes it, the
    /// JsonUtility parser leaves it out.
    /// </summary>
    public class Row { public int id; public string? name; public string Twice => name + name; }

    [Fact]
    public void Json_holds_public_fields()
    {
        var row = new Row { id = 3, name = "鱼" };
        Assert.Equal("""{"Twice":"鱼鱼","id":3,"name":"鱼"}""", JsonUtil.SerializeObject(row));
        JsonUtil.SetJsonParser(new JsonParser_JsonUtility());
        // Setting null must keep the parser chosen before; otherwise Twice could turn up again in
        // the next text.
        JsonUtil.SetJsonParser(null);
        Assert.Equal("""{"id":3,"name":"鱼"}""", JsonUtil.SerializeObject(row));
        // A key in other case, a number given as text and an unknown field must not keep the row
        // from being read; below, a number is accepted for a text field.
        Assert.Equal("鱼", JsonUtil.DeserializeObject<Row>("""{"ID":"4","name":"鱼","more":[1]}""")!.name);
        Assert.Equal("12", JsonUtil.DeserializeObject<Dictionary<string, Row>>("""{"a":{"name":12}}""")!["a"].name);
    }
}
