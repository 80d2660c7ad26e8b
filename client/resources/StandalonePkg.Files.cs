using System.Buffers.Binary;
using System.Diagnostics;
using SharpCompress.Compressors.LZMA;

namespace Client;

// What the installer does with single files, and the game's process.
public sealed partial class StandalonePkg
{
    /// Of a packed file: the coder's properties and the size of what it holds.
    const int PropertySize = 5, HeadSize = PropertySize + sizeof(long);

    /// More than any encoder takes by itself; a reader has to set as much aside.
    const uint MostDictionary = 1 << 27;

    public Process? mCurrentProcess;

    public void CreateCacheDir()
    {
        string folder = Path.GetDirectoryName(AssetBundleFileInfo.GetDiskFileUrl("x"))!;
        if (Directory.Exists(folder)) return;
        AssetBundleFileInfo.MakeSureCacheDir();
        if (Directory.Exists(folder)) Log.Info("CacheDir create success:" + folder);
        else Log.Error($"the folder {folder} can't be made");
    }

    public static void Copy(string from, string to) => Logged(() =>
    {
        if (!File.Exists(from)) return;
        string copy = $"{to}.{Guid.NewGuid():N}";
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(to))!);
        try
        {
            File.Copy(from, copy);
            InstalledFiles.TakePlace(copy, to);
        }
        finally { File.Delete(copy); }
    });

    static bool Logged(Action work)
    {
        try
        {
            work();
            return true;
        }
        catch (Exception e)
        {
            Log.Error(e.Message);
            return false;
        }
    }

    // ---- files packed by LZMA

    public static void CompressFileLZMA(Stream input, string outFile)
    {
        using (input)
        using (var output = File.Create(outFile))
        {
            var head = new byte[HeadSize];
            BinaryPrimitives.WriteInt64LittleEndian(head.AsSpan(PropertySize), input.Length);
            output.Write(head);
            using (var packing = new LzmaStream(LzmaEncoderProperties.Default, false, output))
            {
                packing.Properties.CopyTo(head, 0);
                input.CopyTo(packing);
            }
            output.Position = 0;
            output.Write(head);
        }
    }

    public static void CompressFileLZMA(string inFile, string outFile) => Logged(() => CompressFileLZMA(File.OpenRead(inFile), outFile));

    public static bool DecompressFileLZMA(string inFile, string outFile) => Logged(() => Unpack(File.OpenRead(inFile), outFile, long.MaxValue));
    public static bool DecompressFileLZMA(Stream input, string outFile) => Logged(() => Unpack(input, outFile, long.MaxValue));
    public static bool DecompressFileLZMA(byte[] bytes, string outFile) => DecompressFileLZMA(new MemoryStream(bytes), outFile);
    public static bool DecompressFileLZMA(WebRequest request, string outFile) => DecompressFileLZMA(request.Bytes, outFile);

    static void Unpack(Stream input, string outFile, long most)
    {
        using (input)
        {
            var head = new byte[HeadSize];
            input.ReadExactly(head);
            long size = BinaryPrimitives.ReadInt64LittleEndian(head.AsSpan(PropertySize));          // -1 where a mark ends it
            if (size < -1 || size > most) throw new InvalidDataException($"it would hold {size} bytes");
            if (BinaryPrimitives.ReadUInt32LittleEndian(head.AsSpan(1)) > MostDictionary) throw new InvalidDataException("its dictionary is too large");
            using var unpacking = new LzmaStream(head[..PropertySize], input, -1, size);
            using var output = File.Create(outFile);
            var buffer = new byte[1 << 16];
            bool isRead = false;
            for (int count; (count = unpacking.Read(buffer)) > 0; output.Write(buffer, 0, count))
            {
                if (count > most - output.Position) throw new InvalidDataException($"it holds more than {most} bytes");
                // The coder reads on behind the end of one that was cut off, and may find something there for ever.
                if (isRead && count == buffer.Length) throw new EndOfStreamException("it was cut off");
                isRead = input.CanSeek && input.Position == input.Length;
            }
        }
    }

    // ---- the game

    public static void SetWindowName(string name) => World.Current.Display.Title = name;

    /// Only what the list names, and only in its folder.
    public void OpenProcess(string path, string args) => Logged(() =>
    {
        path = Path.GetFullPath(path);
        if (!mPkgInfoList.values.Exists(row => PlaceOf(row) == path)) throw new UnauthorizedAccessException($"{path} is no file of the game");
        InstalledFiles.MakeRunnable(path);
        mCurrentProcess = Process.Start(new ProcessStartInfo(path, args) { WorkingDirectory = Path.GetDirectoryName(path) });
    });

    public void CloseProcess()
    {
        if (mCurrentProcess is { HasExited: false } game) Logged(game.Kill);
        mCurrentProcess = null;
    }
}
