/*
 * Checks what the client asks of its device: built-in files, random numbers, a lasting id, and
 * calls to and from native classes. The tests point the static folder settings at a temporary
 * directory or register a host object, and then use the public functions. Because that state is
 * static and would reach into later tests, Dispose resets it after each one. The last test needs a
 * world, since texts from other threads are handed over on its frames.
 */
namespace Tests;

public sealed class DeviceTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("device").FullName;

    public void Dispose()
    {
        // The folders are reset before the directory is deleted, so the static settings no longer
        // point into it by then.
        Folders.Reset();
        BuiltIn.Reset();
        NativeClasses.Reset();
        Device.Reset();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Built_in_files_are_found_by_path_without_extension_and_only_in_their_folder()
    {
        Directory.CreateDirectory(Path.Combine(folder, "in", "ui"));
        File.WriteAllText(Path.Combine(folder, "in", "sdk.txt"), "PCNormal");
        File.WriteAllText(Path.Combine(folder, "in", "sdkDebugMode.txt"), "1");
        File.WriteAllText(Path.Combine(folder, "in", "ui", "splash.json"), "{}");
        // Lies beside the resource folder, not in it, so that ../secret names a real file and must
        // still give null.
        File.WriteAllText(Path.Combine(folder, "secret.txt"), "x");
        Folders.Resources = Path.Combine(folder, "in");

        Assert.Equal("PCNormal", BuiltIn.Text("sdk"));
        Assert.Equal("{}", BuiltIn.Text("ui/splash"));
        Assert.Null(BuiltIn.Text("cdn"));
        Assert.Null(BuiltIn.Text("../secret"));
        Assert.Null(BuiltIn.Text("nowhere/else"));
        // Putting null hides the file, although sdk.txt is still on the disk.
        BuiltIn.Put("sdk", null);
        Assert.False(BuiltIn.Has("sdk"));
    }

    [Fact]
    public void Draws_keep_their_bounds_and_repeat_with_their_seed()
    {
        var random = new RandomSource(42);
        var first = Enumerable.Range(0, 2000).Select(_ => random.Range(-3, 4)).ToArray();
        // The upper bound is left out, so -3 to 4 gives the seven numbers from -3 to 3, and 2000
        // draws meet them all.
        Assert.Equal(Enumerable.Range(-3, 7), first.Distinct().Order());
        Assert.All(Enumerable.Range(0, 2000), _ => Assert.InRange(random.Range(2f, 3f), 2f, 3f));
        Assert.All(Enumerable.Range(0, 200), _ => Assert.InRange(random.InsideUnitSphere.Length(), 0, 1));
        // A range of one number at the very bottom of int can only give that number.
        Assert.Equal(int.MinValue, Enumerable.Range(0, 99).Select(_ => random.Range(int.MinValue, int.MinValue + 1)).Max());
        // The same seed starts the same series again, however many draws came in between.
        random.Seed(42);
        Assert.Equal(first, Enumerable.Range(0, 2000).Select(_ => random.Range(-3, 4)));
    }

    [Fact]
    public void A_device_keeps_its_id()
    {
        Folders.Persistent = folder;
        var id = Device.UniqueId;
        // The id has to outlive this reset, with the persistent folder the same before and after.
        Device.Reset();
        Assert.Equal(id, Device.UniqueId);
    }

    [Fact]
    public void Native_classes_answer_by_method_name_and_unknown_ones_answer_nothing()
    {
        var host = new Host();
        // Before a class is registered, a call answers the default of its type: false here and
        // null for a string.
        Assert.False(NativeClasses.Call<bool>("host.Main", "isReady"));
        Assert.Null(NativeClasses.Call<string>("host.Main", "echo", "x"));
        NativeClasses.Register("host.Main", host);
        Assert.True(NativeClasses.Call<bool>("host.Main", "isReady"));
        // The overload is picked by the arguments, here a text and a number.
        Assert.Equal("x2", NativeClasses.Call<string>("host.Main", "echo", "x", 2));
        // The brackets pass one argument that is null; a bare null would stand for the whole array
        // of arguments.
        Assert.Equal("-", NativeClasses.Call<string>("host.Main", "echo", [null]));
        using var log = new LogLines();
        // No overload takes a lone number, so the answer is the default 0, with one line in the
        // log.
        Assert.Equal(0, NativeClasses.Call<int>("host.Main", "echo", 5));
        Assert.Single(log.Lines);
    }

    [Fact]
    public void A_text_from_another_thread_reaches_the_named_object_on_the_main_thread()
    {
        using var world = new TestWorld();
        var ear = new GameObject("Ear").AddComponent<Ear>();
        var host = new Thread(() => NativeClasses.Send("Ear", "OnText", "hello"));
        host.Start();
        // Once the thread has ended, the text has been sent but not yet delivered; that takes the
        // next frame.
        host.Join();
        Assert.Equal("", ear.heard);
        world.Frame();
        Assert.Equal("hello", ear.heard);
        // An unknown object and an unknown method each cost one complaint and no exception.
        NativeClasses.Send("Nobody", "OnText", "hello");
        NativeClasses.Send("Ear", "OnNothing", "hello");
        Assert.Equal(2, world.Complaints.Count());
    }

    public class Ear : Component
    {
        public string heard = "";
        /// <summary>
        /// Appends, so a text delivered twice would show.
        /// </summary>
        public void OnText(string text) => heard += text;
    }

    public class Host
    {
        public bool isReady() => true;
        public string echo(string? text) => text ?? "-";
        public string echo(string text, int count) => text + count;
    }
}
