using System.Buffers.Binary;

namespace Client;

/// Frames of all TCP connections: version 3, plain flag, length of the whole frame (big-endian), body.
public class DefaultDataPack : IDataPack
{
    public const int MESSAGE_VER = 3;
    public const int BUFFER_SIZE = 40960;
    public const int HEADER_SIZE = 4;

    /// The start of a frame whose rest has not arrived; a frame has at most 32767 bytes.
    readonly byte[] buffer = new byte[BUFFER_SIZE];
    readonly Queue<byte[]> list = new();
    int length;

    public byte[] Pack(byte[] data, bool bEncrypt)
    {
        var total = data.Length + HEADER_SIZE;
        if (total > short.MaxValue) throw new ArgumentException($"a body of {data.Length} bytes does not fit into a frame");
        var frame = NewFrame(total);
        frame[0] = MESSAGE_VER;
        frame[1] = (byte)(bEncrypt ? 0 : 1);
        BinaryPrimitives.WriteInt16BigEndian(frame.AsSpan(2), (short)total);
        data.CopyTo(frame, HEADER_SIZE);
        return frame;
    }

    protected virtual byte[] NewFrame(int size) => ClassObjectPoolForByteArray.pool.New(size);

    public int PushData(byte[] data, int iLen)
    {
        var chunk = data.AsSpan(0, iLen);
        while (chunk.Length > 0)
        {
            if (length == 0 && chunk.Length >= HEADER_SIZE)
            {
                var whole = FrameLength(chunk);
                if (whole < 0) return -1;
                if (whole <= chunk.Length)
                {
                    list.Enqueue(chunk[HEADER_SIZE..whole].ToArray());
                    chunk = chunk[whole..];
                    continue;
                }
            }

            // A torn frame: first its head is completed, then the rest.
            var wanted = length < HEADER_SIZE ? HEADER_SIZE : FrameLength(buffer);
            var part = Math.Min(wanted - length, chunk.Length);
            chunk[..part].CopyTo(buffer.AsSpan(length));
            chunk = chunk[part..];
            length += part;
            if (length < HEADER_SIZE) continue;

            var size = FrameLength(buffer);
            if (size < 0)
            {
                length = 0;
                return -1;
            }
            if (length < size) continue;
            list.Enqueue(buffer.AsSpan(HEADER_SIZE, size - HEADER_SIZE).ToArray());
            length = 0;
        }
        return list.Count;
    }

    public byte[]? GetData() => list.TryDequeue(out var body) ? body : null;

    static int FrameLength(ReadOnlySpan<byte> head)
    {
        if (head[0] != MESSAGE_VER) return -1;
        var size = BinaryPrimitives.ReadInt16BigEndian(head[2..]);
        if (size >= HEADER_SIZE) return size;
        Log.Warn($"NetConnection.OnRead, exp: a frame of {size} bytes");
        return -1;
    }
}

/// The same frames for the shared library's servers, each in an array of its own.
public sealed class UlmoDataPack : DefaultDataPack
{
    protected override byte[] NewFrame(int size) => new byte[size];
}

/// Holds nothing; some know its name.
public sealed class ClassObjectPoolMgr;

/// Arrays for outgoing frames, kept by length. Main thread only.
public sealed class ClassObjectPoolForByteArray
{
    public static readonly ClassObjectPoolForByteArray pool = new();

    readonly Dictionary<int, Queue<byte[]>> mPool = [];
    readonly List<byte[]> mTmpByteArrayList = [];

    /// An array that was used before keeps its old contents.
    public byte[] New(int n)
    {
        if (!mPool.TryGetValue(n, out var idle)) mPool[n] = idle = new();
        return idle.TryDequeue(out var array) ? array : new byte[n];
    }

    public void Release(byte[] array)
    {
        if (mPool.TryGetValue(array.Length, out var idle)) idle.Enqueue(array);
    }

    public byte[] GetTempByteArray(int n)
    {
        var array = New(n);
        mTmpByteArrayList.Add(array);
        return array;
    }

    public void ReleaseAllTemp()
    {
        foreach (var array in mTmpByteArrayList) Release(array);
        mTmpByteArrayList.Clear();
    }
}

/// Bodies travel as they are.
public class DefaultAesDec : IAesDec
{
    public byte[] Encrypt(byte[] data) => data;
    public byte[] Decrypt(byte[] data) => data;
    public virtual bool IsEnc() => false;
    public virtual bool IsDec() => false;
}

public sealed class ZERER_GameAesDec : DefaultAesDec;

/// Calls its frames enciphered, though their bodies are not.
public sealed class UlmoAesDec : DefaultAesDec
{
    public override bool IsEnc() => true;
    public override bool IsDec() => true;
}

/// One received message.
public readonly record struct Decompression(int iMsgType, byte[] pMsg, int iLen);
