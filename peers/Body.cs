using System.Buffers.Binary;
using System.Text;

namespace Peers;

/// The bytes of one message, filled at the offsets of its layout. Little-endian, but for `Be`.
public sealed class Body(int size)
{
    readonly byte[] bytes = new byte[size];

    /// A message of the room server: version 3, type at 2.
    public static Body Room(int type, int size) => new Body(size).U8(0, 3).U16(2, type);
    /// A message of the battle server: the type is its first byte.
    public static Body Battle(int type, int size) => new Body(size).U8(0, type);
    /// One with a sub-type in the second.
    public static Body Union(int type, int sub, int size) => Battle(type, size).U8(1, sub);

    public Body U8(int at, int value)
    {
        bytes[at] = (byte)value;
        return this;
    }

    public Body U16(int at, int value)
    {
        BinaryPrimitives.WriteUInt16LittleEndian(bytes.AsSpan(at), (ushort)value);
        return this;
    }

    public Body I32(int at, long value)
    {
        BinaryPrimitives.WriteInt32LittleEndian(bytes.AsSpan(at), (int)value);
        return this;
    }

    public Body I64(int at, long value)
    {
        BinaryPrimitives.WriteInt64LittleEndian(bytes.AsSpan(at), value);
        return this;
    }

    public Body Be32(int at, int value)
    {
        BinaryPrimitives.WriteInt32BigEndian(bytes.AsSpan(at), value);
        return this;
    }

    public Body Be64(int at, long value)
    {
        BinaryPrimitives.WriteInt64BigEndian(bytes.AsSpan(at), value);
        return this;
    }

    /// Gold travels as two halves, the high one first.
    public Body Halves(int at, long value) => I32(at, value >> 32).I32(at + 4, value);

    public Body Text(int at, int room, string text)
    {
        var utf8 = Encoding.UTF8.GetBytes(text);
        utf8.AsSpan(0, Math.Min(room, utf8.Length)).CopyTo(bytes.AsSpan(at));
        return this;
    }

    public Body Put(int at, ReadOnlySpan<byte> part)
    {
        part.CopyTo(bytes.AsSpan(at));
        return this;
    }

    public static implicit operator byte[](Body body) => body.bytes;
}

/// Reads a received message at the offsets of its layout.
static class Reading
{
    public static int U16(this byte[] body, int at) => BinaryPrimitives.ReadUInt16LittleEndian(body.AsSpan(at));
    public static int I16(this byte[] body, int at) => BinaryPrimitives.ReadInt16LittleEndian(body.AsSpan(at));
    public static int I32(this byte[] body, int at) => BinaryPrimitives.ReadInt32LittleEndian(body.AsSpan(at));
    public static int Be32(this byte[] body, int at) => BinaryPrimitives.ReadInt32BigEndian(body.AsSpan(at));
    public static string Text(this byte[] body, int at, int room) => Encoding.UTF8.GetString(body, at, room).Split('\0')[0];
}
