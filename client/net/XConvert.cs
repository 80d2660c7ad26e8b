using System.Buffers.Binary;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Client;

/// A record that reads itself, with the single-value readers of `XConvert`.
public interface ICustomMessage
{
    void Parse(byte[] buffer, int unAlignOffset, ref int offset, ref int alignment, bool needAlign);
}

/// Turns records into bytes and back: fields in order, little-endian, each aligned to its own size.
public static class XConvert
{
    /// A byte array passes as it is. A record that cannot be written is logged and cut short; null when nothing is left.
    public static byte[]? ToByte(object o)
    {
        TryToByte(o, out var bytes);
        return bytes;
    }

    /// False when the bytes are not the whole record: such a stump must not be sent.
    internal static bool TryToByte(object o, out byte[]? bytes)
    {
        bytes = o as byte[];
        if (bytes != null) return bytes.Length > 0;
        var plan = RecordPlan.Of(o.GetType());
        bytes = new byte[plan.WireSize];
        try
        {
            plan.Write(o, bytes);
            if (bytes.Length > 0) return true;
            bytes = null;
        }
        catch (RecordException e)
        {
            Log.Error(e.Message);
            bytes = e.Offset == 0 ? null : bytes![..RecordPlan.Up(e.Offset, plan.Alignment)];
        }
        return false;
    }

    /// Several records as one message, one behind the other; null when one of them cannot be written.
    public static byte[]? Join(IEnumerable<object> records)
    {
        var joined = new MemoryStream();
        foreach (var record in records)
        {
            if (!TryToByte(record, out var bytes)) return null;
            joined.Write(bytes!);
        }
        return joined.Length == 0 ? null : joined.ToArray();
    }

    public static T ToObject<T>(byte[] buffer) where T : class, new()
    {
        var offset = 0;
        return ToObject<T>(buffer, ref offset, true);
    }

    /// Reads one record and moves the offset behind it, so that entries are read one after another.
    public static T ToObject<T>(byte[] buffer, ref int unAlignOffset, bool needAlign) where T : class, new()
    {
        var record = (T)Plan<T>.Of.New();
        ParseObject(record, buffer, ref unAlignOffset, needAlign);
        return record;
    }

    public static void ParseObject<T>(T obj, byte[] buffer) where T : class
    {
        var offset = 0;
        ParseObject(obj, buffer, ref offset, true);
    }

    public static void ParseObject<T>(T obj, byte[] buffer, ref int unAlignOffset, bool needAlign) where T : class
    {
        if ((uint)unAlignOffset > (uint)buffer.Length) throw new RecordException($"{typeof(T).Name} at {unAlignOffset} lies outside {buffer.Length} bytes");
        if (obj is HandleMsgJsonRes json)
        {
            unAlignOffset += json.Read(buffer.AsSpan(unAlignOffset));
            return;
        }
        var plan = typeof(T) == obj.GetType() ? Plan<T>.Of : RecordPlan.Of(obj.GetType());
        if (!needAlign) plan = plan.Loose;
        plan.Read(obj, buffer.AsSpan(unAlignOffset));
        unAlignOffset += plan.WireSize;
    }

    public static void ToObjectCustom(ICustomMessage msg, byte[] buffer)
    {
        var offset = 0;
        ToObjectCustom(msg, buffer, ref offset, true);
    }

    public static void ToObjectCustom(ICustomMessage msg, byte[] buffer, ref int unAlignOffset, bool needAlign)
    {
        int offset = 0, alignment = 1;
        msg.Parse(buffer, unAlignOffset, ref offset, ref alignment, needAlign);
        unAlignOffset += RecordPlan.Up(offset, alignment);
    }

    /// What `ICustomMessage.Parse` of an ordinary record does.
    internal static void ParseFields(object record, byte[] buffer, int unAlignOffset, ref int offset)
    {
        var plan = RecordPlan.Of(record.GetType());
        plan.Read(record, buffer.AsSpan(unAlignOffset + offset));
        offset += plan.DataEnd;
    }

    public static void ParseValueCustom(ref byte field, byte[] buffer, int unAlignOffset, ref int offset, ref int alignment, bool needAlign, int pack) => field = Next<byte>(buffer, unAlignOffset, ref offset, pack);
    public static void ParseValueCustom(ref sbyte field, byte[] buffer, int unAlignOffset, ref int offset, ref int alignment, bool needAlign, int pack) => field = Next<sbyte>(buffer, unAlignOffset, ref offset, pack);
    public static void ParseValueCustom(ref short field, byte[] buffer, int unAlignOffset, ref int offset, ref int alignment, bool needAlign, int pack) => field = Next<short>(buffer, unAlignOffset, ref offset, pack);
    public static void ParseValueCustom(ref ushort field, byte[] buffer, int unAlignOffset, ref int offset, ref int alignment, bool needAlign, int pack) => field = Next<ushort>(buffer, unAlignOffset, ref offset, pack);
    public static void ParseValueCustom(ref int field, byte[] buffer, int unAlignOffset, ref int offset, ref int alignment, bool needAlign, int pack) => field = Next<int>(buffer, unAlignOffset, ref offset, pack);
    public static void ParseValueCustom(ref uint field, byte[] buffer, int unAlignOffset, ref int offset, ref int alignment, bool needAlign, int pack) => field = Next<uint>(buffer, unAlignOffset, ref offset, pack);

    static T Next<T>(byte[] buffer, int start, ref int offset, int pack) where T : unmanaged
    {
        var size = Unsafe.SizeOf<T>();
        offset = RecordPlan.Up(offset, Math.Min(size, pack));
        var value = MemoryMarshal.Read<T>(buffer.AsSpan(start + offset, size));
        offset += size;
        return value;
    }

    public static int GetObjectSize<T>() => Plan<T>.Of.WireSize;

    public static int GetAlignSize(Type type) => RecordPlan.Of(type).Alignment;

    public static FieldInfo[] GetTypeFieldList(Type type) => fields.GetValue(type, RecordPlan.Fields);
    static readonly ConditionalWeakTable<Type, FieldInfo[]> fields = [];

    /// One 64-bit number from its two halves; `needRevent` for halves that are still in network order.
    public static long ChangeHighAndLow(uint sourceLow, uint sourceHigh, bool needRevent) => needRevent
        ? (long)((ulong)BinaryPrimitives.ReverseEndianness(sourceHigh) << 32 | BinaryPrimitives.ReverseEndianness(sourceLow))
        : (long)((ulong)sourceHigh << 32 | sourceLow);

    public static string ByteArray2Str(string str) => GetStringWithoutZero(str);

    public static string GetStringWithoutZero(string source)
    {
        var end = source.IndexOf('\0');
        return end < 0 ? source : source[..end];
    }

    static class Plan<T>
    {
        public static readonly RecordPlan Of = RecordPlan.Of(typeof(T));
    }
}

/// The one record of variable length: a result and a JSON text as long as `lenOfJson` says.
public class HandleMsgJsonRes
{
    public int ret, lenOfJson;
    [My(0)] public string jsonStr = "";

    internal int Read(ReadOnlySpan<byte> bytes)
    {
        if (bytes.Length < 8) throw new RecordException("HandleMsgJsonRes needs 8 bytes, " + bytes.Length + " are there");
        ret = BinaryPrimitives.ReadInt32LittleEndian(bytes);
        lenOfJson = BinaryPrimitives.ReadInt32LittleEndian(bytes[4..]);
        if (lenOfJson < 0 || lenOfJson > bytes.Length - 8) throw new RecordException($"HandleMsgJsonRes announces {lenOfJson} bytes of text, {bytes.Length - 8} are there");
        var text = XConvert.GetStringWithoutZero(Encoding.UTF8.GetString(bytes.Slice(8, lenOfJson)));
        if (text != "") jsonStr = text;
        return 8 + lenOfJson;
    }
}
