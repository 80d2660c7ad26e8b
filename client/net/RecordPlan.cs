using System.Collections.Concurrent;
using System.Reflection;
using System.Reflection.Emit;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Client;

/// The fixed length of a text (bytes) or an array (elements) in a wire record.
[AttributeUsage(AttributeTargets.Field)]
public sealed class MyAttribute(int size) : Attribute
{
    public int SizeConst => size;
}

/// A record that does not fit its layout. `Offset` is where writing had to stop.
sealed class RecordException(string message, int offset = 0) : Exception(message)
{
    public int Offset => offset;
}

/// How one record class lies on the wire. Layouts are static, so the offsets are worked out once
/// and turned into code that moves each field straight between record and bytes: nothing is boxed.
sealed class RecordPlan
{
    delegate void Move(object record, ref byte bytes);

    static readonly ConcurrentDictionary<Type, RecordPlan> plans = new();
    static readonly RecordPlan?[] recent = new RecordPlan?[64];

    readonly Type type;
    readonly Func<object> create;
    readonly Move read, write;
    RecordPlan? loose;

    /// Bytes as part of another record, and as a message of its own.
    public int Size { get; }
    public int WireSize { get; }
    public int Alignment { get; private set; } = 1;
    /// Where the last field ends: a peer may leave out the padding behind it.
    public int DataEnd { get; private set; }
    /// Why the fields from `DataEnd` on cannot travel; null for a sound record.
    public string? Fault { get; }

    public static RecordPlan Of(Type type)
    {
        // Few kinds of records make up most of the traffic; a stale entry only costs the long way.
        ref var recent = ref RecordPlan.recent[type.GetHashCode() & 63];
        if (recent is { } plan && plan.type == type) return plan;
        return recent = plans.GetOrAdd(type, t => new RecordPlan(t, true));
    }

    /// The same record with its own 64-bit fields read wherever they happen to lie.
    public RecordPlan Loose => loose ??= new RecordPlan(type, false);

    RecordPlan(Type type, bool align64)
    {
        this.type = type;
        var layout = new Layout(this, align64);
        Fault = layout.Build();
        Size = Up(DataEnd, Math.Min(Alignment, Pack(type)));
        WireSize = Up(Size, Alignment);
        read = layout.Reader.Finish<Move>(this);
        write = layout.Writer.Finish<Move>(this);
        create = Factory(type);
    }

    public object New() => create();

    public void Write(object record, Span<byte> bytes)
    {
        write(record, ref MemoryMarshal.GetReference(bytes));
        if (Fault != null) throw new RecordException(Fault, DataEnd);
    }

    public void Read(object record, ReadOnlySpan<byte> bytes)
    {
        if (Fault != null) throw new RecordException(Fault);
        if (bytes.Length < DataEnd) throw new RecordException($"{type.Name} needs {DataEnd} bytes, {bytes.Length} are there");
        read(record, ref MemoryMarshal.GetReference(bytes));
    }

    public static int Up(int offset, int alignment) => (offset + alignment - 1) & -alignment;

    /// In the order of declaration.
    public static FieldInfo[] Fields(Type type) =>
        [.. type.GetFields(BindingFlags.Public | BindingFlags.Instance).OrderBy(f => f.MetadataToken)];

    static int Pack(Type type) => type.StructLayoutAttribute is { Pack: > 0 } layout ? layout.Pack : 8;

    static int Width(Type type) => type.IsEnum ? 0 : Type.GetTypeCode(type) switch
    {
        TypeCode.Byte or TypeCode.SByte => 1,
        TypeCode.Int16 or TypeCode.UInt16 => 2,
        TypeCode.Int32 or TypeCode.UInt32 or TypeCode.Single => 4,
        TypeCode.Int64 or TypeCode.UInt64 => 8,
        _ => 0,
    };

    static Func<object> Factory(Type type)
    {
        if (type.GetConstructor(Type.EmptyTypes) is not { } constructor) return () => throw new MissingMethodException(type.Name, "constructor without arguments");
        var method = new DynamicMethod("new " + type.Name, typeof(object), [typeof(object)], typeof(RecordPlan).Module, true);
        var il = method.GetILGenerator();
        il.Emit(OpCodes.Newobj, constructor);
        il.Emit(OpCodes.Ret);
        return method.CreateDelegate<Func<object>>(null);
    }

    /// One method under construction: the record is argument 1, the first byte argument 2 (0 is the plan it is bound to).
    sealed class Code
    {
        readonly DynamicMethod method;
        public readonly ILGenerator il;
        public readonly LocalBuilder record;

        public Code(string name, Type type)
        {
            method = new DynamicMethod(name, null, [typeof(RecordPlan), typeof(object), typeof(byte).MakeByRefType()], typeof(RecordPlan).Module, true);
            il = method.GetILGenerator();
            record = il.DeclareLocal(type);
            il.Emit(OpCodes.Ldarg_1);
            il.Emit(OpCodes.Castclass, type);
            il.Emit(OpCodes.Stloc, record);
        }

        public void Address(int offset)
        {
            il.Emit(OpCodes.Ldarg_2);
            il.Emit(OpCodes.Ldc_I4, offset);
            il.Emit(OpCodes.Add);
        }

        public void Call(string helper, Type? argument, int offset, int count, string field)
        {
            Address(offset);
            il.Emit(OpCodes.Ldc_I4, count);
            il.Emit(OpCodes.Ldc_I4, offset);
            il.Emit(OpCodes.Ldstr, field);
            var method = typeof(RecordPlan).GetMethod(helper, BindingFlags.NonPublic | BindingFlags.Static)!;
            il.Emit(OpCodes.Call, argument == null ? method : method.MakeGenericMethod(argument));
        }

        public T Finish<T>(RecordPlan plan) where T : Delegate
        {
            il.Emit(OpCodes.Ret);
            return method.CreateDelegate<T>(plan);
        }
    }

    /// Walks the fields once, placing each and adding its two instructions. Nested records are laid open in place.
    sealed class Layout(RecordPlan plan, bool align64)
    {
        public readonly Code Reader = new("read " + plan.type.Name, plan.type), Writer = new("write " + plan.type.Name, plan.type);

        public string? Build()
        {
            var (end, alignment, fault) = Place(plan.type, 0, Reader.record, Writer.record, align64);
            plan.DataEnd = end;
            plan.Alignment = alignment;
            return fault;
        }

        (int end, int alignment, string? fault) Place(Type type, int start, LocalBuilder into, LocalBuilder from, bool align64)
        {
            int at = start, alignment = 1, pack = Pack(type);
            foreach (var field in Fields(type))
            {
                var kind = field.FieldType;
                var name = type.Name + "::" + field.Name;
                var element = kind.IsArray ? kind.GetElementType()! : kind;
                var width = Width(element);
                var size = field.GetCustomAttribute<MyAttribute>()?.SizeConst ?? -1;
                if ((kind.IsArray || kind == typeof(string)) && size < 0) return (at, alignment, name + " GetCustomAttributes Error !");

                if (width > 0)
                {
                    if (width > 1 && (width < 8 || align64)) Align(width, pack);
                    if (kind.IsArray) { Array(field, name, element, at, size, into, from); at += width * size; }
                    else { Value(field, at, width, into, from); at += width; }
                }
                else if (kind == typeof(string)) { Text(field, name, at, size, into, from); at += size; }
                else if (element.IsClass && element != typeof(string) && Fields(element).Length > 0)
                {
                    var nested = Of(element);
                    Align(nested.Alignment, pack);
                    if (nested.Fault != null) return (at, alignment, nested.Fault);
                    if (kind.IsArray) { Array(field, name, element, at, size, into, from); at += nested.Size * size; }
                    else { Nested(field, element, at, into, from); at += nested.Size; }
                }
                else if (kind.IsValueType || kind.IsArray) return (at, alignment, name + " not support typeof " + kind.Name);
                else if (!kind.IsClass) return (at, alignment, "not support typeof " + type.Name);
                // What is left is a class without public fields: it takes no room.
            }
            return (at, alignment, null);

            void Align(int natural, int pack)
            {
                at = start + Up(at - start, Math.Min(natural, pack));
                alignment = Math.Max(alignment, natural);
            }
        }

        void Value(FieldInfo field, int at, int width, LocalBuilder into, LocalBuilder from)
        {
            var single = field.FieldType == typeof(float);
            var signed = field.FieldType == typeof(sbyte) || field.FieldType == typeof(short);
            var il = Reader.il;
            il.Emit(OpCodes.Ldloc, into);
            Reader.Address(at);
            if (width > 1) il.Emit(OpCodes.Unaligned, (byte)1);
            il.Emit(width switch
            {
                1 => signed ? OpCodes.Ldind_I1 : OpCodes.Ldind_U1,
                2 => signed ? OpCodes.Ldind_I2 : OpCodes.Ldind_U2,
                4 => single ? OpCodes.Ldind_R4 : OpCodes.Ldind_I4,
                _ => OpCodes.Ldind_I8,
            });
            il.Emit(OpCodes.Stfld, field);

            il = Writer.il;
            Writer.Address(at);
            il.Emit(OpCodes.Ldloc, from);
            il.Emit(OpCodes.Ldfld, field);
            if (width > 1) il.Emit(OpCodes.Unaligned, (byte)1);
            il.Emit(width switch { 1 => OpCodes.Stind_I1, 2 => OpCodes.Stind_I2, 4 => single ? OpCodes.Stind_R4 : OpCodes.Stind_I4, _ => OpCodes.Stind_I8 });
        }

        void Text(FieldInfo field, string name, int at, int size, LocalBuilder into, LocalBuilder from)
        {
            Reader.il.Emit(OpCodes.Ldloc, into);
            Reader.il.Emit(OpCodes.Ldflda, field);
            Reader.Call(nameof(ReadText), null, at, size, name);
            Writer.il.Emit(OpCodes.Ldloc, from);
            Writer.il.Emit(OpCodes.Ldfld, field);
            Writer.Call(nameof(WriteText), null, at, size, name);
        }

        void Array(FieldInfo field, string name, Type element, int at, int size, LocalBuilder into, LocalBuilder from)
        {
            Reader.il.Emit(OpCodes.Ldloc, into);
            Reader.il.Emit(OpCodes.Ldflda, field);
            Reader.Call(element.IsClass ? nameof(ReadRecords) : nameof(ReadNumbers), element, at, size, name);
            Writer.il.Emit(OpCodes.Ldloc, from);
            Writer.il.Emit(OpCodes.Ldfld, field);
            Writer.Call(element.IsClass ? nameof(WriteRecords) : nameof(WriteNumbers), element, at, size, name);
        }

        void Nested(FieldInfo field, Type element, int at, LocalBuilder into, LocalBuilder from)
        {
            var make = typeof(RecordPlan).GetMethod(nameof(Existing), BindingFlags.NonPublic | BindingFlags.Static)!.MakeGenericMethod(element);
            var inside = Reader.il.DeclareLocal(element);
            Reader.il.Emit(OpCodes.Ldloc, into);
            Reader.il.Emit(OpCodes.Ldflda, field);
            Reader.il.Emit(OpCodes.Call, make);
            Reader.il.Emit(OpCodes.Stloc, inside);

            // A record that is not there goes out as a new one, and the sender's field stays empty.
            var source = Writer.il.DeclareLocal(element);
            Writer.il.Emit(OpCodes.Ldloc, from);
            Writer.il.Emit(OpCodes.Ldfld, field);
            Writer.il.Emit(OpCodes.Stloc, source);
            Writer.il.Emit(OpCodes.Ldloca, source);
            Writer.il.Emit(OpCodes.Call, make);
            Writer.il.Emit(OpCodes.Pop);

            Place(element, at, inside, source, true);
        }
    }

    static T Existing<T>(ref T? field) where T : class => field ??= (T)Of(typeof(T)).New();

    static void ReadText(ref string? field, ref byte source, int size, int offset, string name)
    {
        var bytes = MemoryMarshal.CreateReadOnlySpan(ref source, size);
        var end = bytes.IndexOf((byte)0);
        if (end != 0 && size > 0) field = Encoding.UTF8.GetString(end < 0 ? bytes : bytes[..end]);
    }

    /// What does not fit is cut behind a whole character.
    static void WriteText(string? value, ref byte target, int size, int offset, string name)
    {
        System.Text.Unicode.Utf8.FromUtf16(value, MemoryMarshal.CreateSpan(ref target, size), out _, out _);
    }

    static void ReadNumbers<T>(ref T[]? field, ref byte source, int count, int offset, string name) where T : unmanaged
    {
        field ??= new T[count];
        Match(field, count, offset, name);
        MemoryMarshal.CreateReadOnlySpan(ref source, count * Unsafe.SizeOf<T>()).CopyTo(MemoryMarshal.AsBytes(field.AsSpan()));
    }

    static void WriteNumbers<T>(T[]? value, ref byte target, int count, int offset, string name) where T : unmanaged
    {
        if (value == null) return;
        Match(value, count, offset, name);
        MemoryMarshal.AsBytes(value.AsSpan()).CopyTo(MemoryMarshal.CreateSpan(ref target, count * Unsafe.SizeOf<T>()));
    }

    static void ReadRecords<T>(ref T?[]? field, ref byte source, int count, int offset, string name) where T : class
    {
        var plan = Of(typeof(T));
        field ??= new T[count];
        Match(field, count, offset, name);
        for (var i = 0; i < count; i++) plan.read(Existing(ref field[i]), ref Unsafe.Add(ref source, i * plan.Size));
    }

    static void WriteRecords<T>(T?[]? value, ref byte target, int count, int offset, string name) where T : class
    {
        var plan = Of(typeof(T));
        if (value != null) Match(value, count, offset, name);
        for (var i = 0; i < count; i++)
        {
            try { plan.write(value?[i] ?? plan.New(), ref Unsafe.Add(ref target, i * plan.Size)); }
            catch (RecordException e) { throw new RecordException(e.Message, offset + i * plan.Size + e.Offset); }
        }
    }

    static void Match(Array array, int count, int offset, string name)
    {
        if (array.Length != count) throw new RecordException(name + " not match array length !", offset);
    }
}
