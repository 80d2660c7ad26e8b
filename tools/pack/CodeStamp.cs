/*
 * Computes a digest over the IL that given types can reach in two assemblies. Of starts with the
 * types and their methods; Reach notes each type and method once and queues the methods; Read
 * turns a queued body into text and calls Reach for what it names. When the queue is empty, the
 * digests of the bodies are joined and hashed.
 */
using System.Reflection;
using System.Reflection.Emit;
using System.Security.Cryptography;
using System.Text;

namespace Pack;

/// Tells whether a recipe would still make the same: a digest of all code of ours that it can reach.
/// The build's own number would do, too, but changes with each line of the engine, and music takes a minute.
sealed class CodeStamp
{
    /// <summary>
    /// Value is a signed short, so two-byte codes are negative until masked. `ceq`, the bytes FE
    /// 01, gets the key 0xFE01, which is what Read puts together.
    /// </summary>
    static readonly Dictionary<int, OpCode> codes = typeof(OpCodes).GetFields(BindingFlags.Public | BindingFlags.Static)
        .Select(field => (OpCode)field.GetValue(null)!).ToDictionary(code => code.Value & 0xFFFF);

    /// <summary>
    /// Inherited members are left out here, as Reach goes to the base type itself.
    /// </summary>
    const BindingFlags Own = BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    readonly HashSet<MethodBase> seen = [];
    readonly HashSet<Type> types = [];
    readonly Queue<MethodBase> ahead = [];
    /// <summary>
    /// Sorted, so that the order of the walk doesn't change the result.
    /// </summary>
    readonly SortedSet<string> digests = new(StringComparer.Ordinal);

    public static string Of(params Type[] types)
    {
        var stamp = new CodeStamp();
        foreach (var type in types)
        {
            stamp.Reach(type);
            foreach (var method in type.GetMethods(Own)) stamp.Reach(method);
        }
        while (stamp.ahead.TryDequeue(out var next)) stamp.Read(next);
        return Digest(Encoding.UTF8.GetBytes(string.Join('\n', stamp.digests)));
    }

    /// <summary>
    /// Keeps 32 hex digits, the first 16 bytes of the hash.
    /// </summary>
    static string Digest(ReadOnlySpan<byte> bytes) => Convert.ToHexString(SHA256.HashData(bytes))[..32];

    /// <summary>
    /// The walk ends at other assemblies: a call into them leaves its name in the text, but their
    /// bodies are not read.
    /// </summary>
    static bool IsOurs(Type type) => type.Assembly == typeof(CodeStamp).Assembly || type.Assembly == typeof(Engine.Package).Assembly;

    /// Who touches a type runs its static constructor, and may call what it overrides.
    void Reach(Type type)
    {
        if (type.IsGenericType) type = type.GetGenericTypeDefinition();
        // Noted before going on, so types that lead back to each other don't recurse forever.
        if (!IsOurs(type) || !types.Add(type)) return;
        if (type.TypeInitializer is { } first) Reach(first);
        if (type.BaseType is { } parent) Reach(parent);
        foreach (var method in type.GetMethods(Own))
            if (method.IsVirtual) Reach(method);
    }

    void Reach(MethodBase method)
    {
        if (method is MethodInfo { IsGenericMethod: true } made) method = made.GetGenericMethodDefinition();
        if (method.DeclaringType is not { } type || !IsOurs(type)) return;
        // A method of a constructed type is swapped for the one in the open definition, so
        // `Box<int>` and `Box<string>` share one entry in `seen`.
        if (type.IsGenericType && !type.IsGenericTypeDefinition)
            method = type.Module.ResolveMethod(method.MetadataToken)!;
        if (!seen.Add(method)) return;
        Reach(type);
        ahead.Enqueue(method);
    }

    /// The numbers of members shift with each build, so their names are taken instead.
    void Read(MethodBase method)
    {
        // Abstract methods have no body and add no digest.
        if (method.GetMethodBody()?.GetILAsByteArray() is not { } code) return;
        var text = new StringBuilder().Append(method.DeclaringType).Append(' ').Append(method).Append(':');
        // Tokens in generic code may refer to type parameters, and resolving them needs these
        // arguments.
        Type[]? ofType = method.DeclaringType!.IsGenericType ? method.DeclaringType.GetGenericArguments() : null;
        Type[]? ofMethod = method.IsGenericMethod ? method.GetGenericArguments() : null;
        for (int i = 0; i < code.Length;)
        {
            int number = code[i++];
            if (number == 0xFE) number = 0xFE00 | code[i++];
            var op = codes[number];
            text.Append(op.Name);
            int size = SizeOf(op.OperandType, code, i);
            switch (op.OperandType)
            {
                case OperandType.InlineString:
                    text.Append(method.Module.ResolveString(BitConverter.ToInt32(code, i)));
                    break;
                case OperandType.InlineField or OperandType.InlineMethod or OperandType.InlineTok or OperandType.InlineType:
                    var member = method.Module.ResolveMember(BitConverter.ToInt32(code, i), ofType, ofMethod)!;
                    text.Append(member.DeclaringType).Append(member);
                    // A field or type has no body to queue, but using it can run a static
                    // constructor, so its type is reached.
                    if (member is MethodBase called) Reach(called);
                    else if ((member as Type ?? member.DeclaringType) is { } type) Reach(type);
                    break;
                case OperandType.InlineSig:
                    break;
                default:
                    text.Append(Convert.ToHexString(code, i, size));
                    break;
            }
            // Must match the operand exactly, or the next byte read as an opcode would be part of
            // an operand.
            i += size;
            text.Append(' ');
        }
        digests.Add(Digest(Encoding.UTF8.GetBytes(text.ToString())));
    }

    /// <summary>
    /// A switch holds a count and then that many targets: three take 4 + 4 * 3 = 16 bytes. Tokens,
    /// long branches and short floats fall to the 4 at the end.
    /// </summary>
    static int SizeOf(OperandType kind, byte[] code, int at) => kind switch
    {
        OperandType.InlineNone => 0,
        OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
        OperandType.InlineVar => 2,
        OperandType.InlineI8 or OperandType.InlineR => 8,
        OperandType.InlineSwitch => 4 + 4 * BitConverter.ToInt32(code, at),
        _ => 4,
    };
}
