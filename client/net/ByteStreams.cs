/*
 * Turns byte arrays into numbers and fixed-length texts and back, for scripts that lay out their
 * own records. The reader's typed methods fetch bytes through Next, which moves on by the full
 * width even past the end, so short data gives filler values instead of an exception. The writer
 * gathers bytes in a memory stream until ToByteArray copies them out. The data holds no field
 * marks, so both sides must agree on types, text lengths and order.
 */
using System.Buffers.Binary;
using System.Text;

namespace Client;

/// Little-endian reader for scripts. Bytes past the end read as 255, in texts as 0.
public sealed class DataInputStream
{
    byte[] m_bs;
    long position;

    public DataInputStream() : this([], 0) { }

    public DataInputStream(byte[] bs, int offset)
    {
        m_bs = bs;
        position = offset;
    }

    /// <summary>
    /// Copies the array, whereas the constructor keeps the caller's own, so later changes to that
    /// array show only in a reader built by the constructor.
    /// </summary>
    public void Init(byte[] bs, int offset)
    {
        m_bs = [.. bs];
        position = offset;
    }

    public long Position() => position;
    public void RelocatePosition(long position) => this.position = position;

    public byte ReadByte() => Next(stackalloc byte[1], 255)[0];
    public sbyte ReadSByte() => (sbyte)ReadByte();
    public short ReadShort() => BinaryPrimitives.ReadInt16LittleEndian(Next(stackalloc byte[2], 255));
    public ushort ReadUShort() => (ushort)ReadShort();
    public int ReadInt() => BinaryPrimitives.ReadInt32LittleEndian(Next(stackalloc byte[4], 255));
    public uint ReadUInt() => (uint)ReadInt();
    public long ReadLong() => BinaryPrimitives.ReadInt64LittleEndian(Next(stackalloc byte[8], 255));
    public ulong ReadULong() => (ulong)ReadLong();
    public float ReadFloat() => BinaryPrimitives.ReadSingleLittleEndian(Next(stackalloc byte[4], 255));
    public double ReadDouble() => BinaryPrimitives.ReadDoubleLittleEndian(Next(stackalloc byte[8], 255));

    /// Up to the first zero of the `len` bytes.
    public string ReadString(int len) => GetStringWithoutZero(Encoding.UTF8.GetString(Next(new byte[Math.Max(0, len)], 0)));
    public void ReadEmpty(int len) => position += len;

    public static string GetStringWithoutZero(string source) => XConvert.GetStringWithoutZero(source);

    /// <summary>
    /// With one byte 05 left, ReadShort gets 05 FF, which is -251; wholly past the end, ReadInt
    /// gives -1. A negative position counts as past the end too.
    /// </summary>
    ReadOnlySpan<byte> Next(Span<byte> bytes, byte missing)
    {
        bytes.Fill(missing);
        if (position >= 0 && position < m_bs.Length)
        {
            var there = m_bs.AsSpan((int)position);
            there[..Math.Min(there.Length, bytes.Length)].CopyTo(bytes);
        }
        position += bytes.Length;
        return bytes;
    }
}

/// Little-endian writer for scripts.
public sealed class DataOutputStream
{
    readonly MemoryStream m_ms = new();

    public long Position() => m_ms.Position;
    /// Later writes go over what is there.
    public void RelocatePosition(long position) => m_ms.Position = position;

    public void WriteByte(byte value) => m_ms.WriteByte(value);
    public void WriteSByte(sbyte value) => m_ms.WriteByte((byte)value);
    public void WriteShort(short value) => WriteUShort((ushort)value);
    public void WriteUShort(ushort value) => WriteWhole(value, 2);
    public void WriteInt(int value) => WriteUInt((uint)value);
    public void WriteUInt(uint value) => WriteWhole(value, 4);
    public void WriteLong(long value) => WriteULong((ulong)value);
    public void WriteULong(ulong value) => WriteWhole(value, 8);
    public void WriteFloat(float value) => WriteUInt(BitConverter.SingleToUInt32Bits(value));
    public void WriteDouble(double value) => WriteULong(BitConverter.DoubleToUInt64Bits(value));
    public void WriteBytes(byte[] bs) => m_ms.Write(bs);
    /// <summary>
    /// Writes real zeros over whatever is there, while the reader's ReadEmpty only moves.
    /// </summary>
    public void WriteEmpty(int len) => m_ms.Write(new byte[len]);

    /// Exactly `len` bytes, cut behind a whole character or filled up with zeros.
    public void WriteString(string sz, int len)
    {
        // The array starts as zeros and FromUtf16 stops before a character that does not fit:
        // "né€" with `len` 4 gives the 1 + 2 bytes of "né" and one zero.
        var bytes = new byte[len];
        System.Text.Unicode.Utf8.FromUtf16(sz, bytes, out _, out _);
        m_ms.Write(bytes);
    }

    /// <summary>
    /// Takes the whole stream, wherever RelocatePosition has left the position.
    /// </summary>
    public byte[] ToByteArray() => m_ms.ToArray();

    void WriteWhole(ulong value, int width)
    {
        // Callers cast to the unsigned type of the same width first, so widening adds only zeros:
        // WriteInt(-2) keeps FE FF FF FF of the eight bytes.
        Span<byte> bytes = stackalloc byte[8];
        BinaryPrimitives.WriteUInt64LittleEndian(bytes, value);
        m_ms.Write(bytes[..width]);
    }
}
