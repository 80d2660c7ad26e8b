using System.Text.Json;
using System.Text.Json.Serialization;

namespace Engine;

/// Whole numbers, floats and texts that outlive the run, by any key text.
/// A change is on disk within a second. The file is written beside the old one and then takes its place,
/// and the old one is kept, so that a crash at any moment costs the last second at most.
/// Several clients may run at once: each writes the keys that it has changed and takes all others from the file.
[NotForScripts]
public sealed class Preferences : IDisposable
{
    const int SaveDelay = 500, RetryDelay = 10_000;

    static readonly JsonSerializerOptions format = new()
    {
        WriteIndented = true,
        Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
    };

    static Preferences? user;

    /// Whoever reads or changes values waits for `gate` only, and nobody holds that while the disk works.
    readonly Lock gate = new(), disk = new();
    readonly string file;
    readonly Timer saver;
    HashSet<string> changed = new(StringComparer.Ordinal);
    Content content;
    (DateTime, long) known;                     // the file as it was last read or written
    bool cleared;
    volatile bool dirty, failing, closed;

    [JsonObjectCreationHandling(JsonObjectCreationHandling.Populate)]
    sealed class Content
    {
        public SortedDictionary<string, int> ints { get; } = new(StringComparer.Ordinal);
        public SortedDictionary<string, float> floats { get; } = new(StringComparer.Ordinal);
        public SortedDictionary<string, string> texts { get; } = new(StringComparer.Ordinal);
    }

    /// Those of the user who is playing, in the persistent folder.
    public static Preferences User => user ??= new Preferences(Path.Combine(Folders.Persistent, "preferences.json"));

    public Preferences(string file)
    {
        this.file = file;
        saver = new Timer(_ => Flush());
        known = StateOf(file);
        content = Read(file) ?? Read(Old) ?? new Content();
    }

    string Old => file + ".old";

    public int GetInt(string key, int fallback = 0) { lock (gate) return content.ints.GetValueOrDefault(key, fallback); }
    public float GetFloat(string key, float fallback = 0) { lock (gate) return content.floats.GetValueOrDefault(key, fallback); }
    public string GetString(string key, string fallback = "") { lock (gate) return content.texts.GetValueOrDefault(key, fallback); }

    public void SetInt(string key, int value) => Set(static c => c.ints, key, value);
    public void SetFloat(string key, float value) => Set(static c => c.floats, key, value);
    public void SetString(string key, string? value) => Set(static c => c.texts, key, value ?? "");

    public bool Has(string key)
    {
        lock (gate) return content.ints.ContainsKey(key) || content.floats.ContainsKey(key) || content.texts.ContainsKey(key);
    }

    public void Delete(string key)
    {
        lock (gate) if (Remove(key)) Changed(key);
    }

    public void DeleteAll()
    {
        lock (gate)
        {
            content.ints.Clear();
            content.floats.Clear();
            content.texts.Clear();
            cleared = true;
            Changed("");
        }
    }

    /// Takes over what another client has written since.
    public void Refresh()
    {
        lock (disk)
        {
            var now = StateOf(file);
            if (now == known || Read(file) is not { } theirs) return;
            lock (gate)
            {
                if (cleared) return;
                known = now;
                var mine = content;
                content = theirs;
                foreach (var key in changed)
                {
                    Remove(key);
                    if (mine.ints.TryGetValue(key, out int i)) content.ints[key] = i;
                    if (mine.floats.TryGetValue(key, out float f)) content.floats[key] = f;
                    if (mine.texts.TryGetValue(key, out string? t)) content.texts[key] = t;
                }
            }
        }
    }

    static (DateTime, long) StateOf(string file) => new FileInfo(file) is { Exists: true } info ? (info.LastWriteTimeUtc, info.Length) : default;

    /// Writes now what is not written yet. False when the disk takes nothing.
    public bool Flush()
    {
        lock (disk)
        {
            if (!dirty || closed) return true;
            try
            {
                Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
                using var turn = TakeTurn();
                if (turn is null)
                {
                    saver.Change(SaveDelay, Timeout.Infinite);
                    return !failing;
                }
                Refresh();
                Write();
                failing = false;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                saver.Change(RetryDelay, Timeout.Infinite);
                if (failing) return false;
                failing = true;
                Log.Error($"preferences cannot be written, they are kept in memory: {e.Message}");
            }
            return !failing;
        }
    }

    /// Null while another client writes.
    FileStream? TakeTurn()
    {
        string name = file + ".lock";
        try { return new FileStream(name, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None, 1, FileOptions.DeleteOnClose); }
        catch (Exception e) when (File.Exists(name) && (e is IOException || OperatingSystem.IsWindows() && e is UnauthorizedAccessException)) { return null; }
    }

    void Write()
    {
        byte[] bytes;
        HashSet<string> written;
        bool wasCleared;
        lock (gate)
        {
            bytes = JsonSerializer.SerializeToUtf8Bytes(content, format);
            (written, changed) = (changed, new(StringComparer.Ordinal));
            (wasCleared, cleared, dirty) = (cleared, false, false);
        }
        string fresh = file + ".new";
        try
        {
            using (var stream = File.Open(fresh, FileMode.Create, FileAccess.Write))
            {
                stream.Write(bytes);
                stream.Flush(flushToDisk: true);
            }
            if (File.Exists(file)) File.Replace(fresh, file, Old);
            else File.Move(fresh, file);
            known = StateOf(file);
        }
        catch
        {
            lock (gate)
            {
                changed.UnionWith(written);
                cleared |= wasCleared;
                dirty = true;
            }
            throw;
        }
    }

    public void Dispose()
    {
        Flush();
        for (int left = 50; left > 0 && dirty && !failing; left--)          // another client's turn is over in a moment
        {
            Thread.Sleep(10);
            Flush();
        }
        lock (disk)
            lock (gate)
            {
                closed = true;
                saver.Dispose();
            }
    }

    /// The persistent folder moved: the next reader opens the file there.
    internal static void Forget()
    {
        user?.Dispose();
        user = null;
    }

    void Set<T>(Func<Content, SortedDictionary<string, T>> of, string key, T value)
    {
        lock (gate)
        {
            var store = of(content);
            if (store.TryGetValue(key, out var old) && EqualityComparer<T>.Default.Equals(old, value)) return;
            Remove(key);                        // a key has one type at a time
            store[key] = value;
            Changed(key);
        }
    }

    bool Remove(string key) => content.ints.Remove(key) | content.floats.Remove(key) | content.texts.Remove(key);

    void Changed(string key)
    {
        changed.Add(key);
        if (closed) return;
        if (!dirty || failing) saver.Change(SaveDelay, Timeout.Infinite);
        dirty = true;
    }

    static Content? Read(string file)
    {
        if (!File.Exists(file)) return null;
        try
        {
            using var stream = File.OpenRead(file);
            return JsonSerializer.Deserialize<Content>(stream, format) ?? throw new JsonException("it holds nothing");
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException or IOException or UnauthorizedAccessException)
        {
            Log.Error($"{Path.GetFileName(file)} is damaged, the copy before it is used: {e.Message}");
            return null;
        }
    }
}
