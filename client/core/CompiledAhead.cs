namespace Client;

/// Rows are filled and records sent by methods that are compiled when they are first needed, for a millisecond or ten each.
/// At the login there is time for all of them; in a hunt each would be felt. What only some players need, scripts' calls and
/// copiers, is interpreted at first instead: see `MadeMethod`.
static class CompiledAhead
{
    /// Begins with the first look at it, and only once in a run.
    public static Task Done { get; } = Task.Factory.StartNew(Compile, TaskCreationOptions.LongRunning);

    /// What the scripts call is bound once the login is there.
    public static async Task BindScripts()
    {
        if (StreamMgr.Get() is not { } streams) return;
        var scripts = await streams.ReadScripts();
        await Task.Run(() => BoundAhead.Bind(scripts));
    }

    static void Compile()
    {
        foreach (var type in typeof(CompiledAhead).Assembly.GetTypes())
        {
            if (type.IsAbstract || type.ContainsGenericParameters) continue;
            if (IsRecord(type)) SendToNobody(RecordPlan.Of(type));
            else if (type.IsAssignableTo(typeof(ConfigRowAutoParse))) RowFields.Of(type);
            else if (type.IsAssignableTo(typeof(Component))) Classes.Know(type);
        }
        _ = Environment.StackTrace;         // the first error in the log would wait 20 ms for the symbols
    }

    /// The battle's stand together; the others' fields begin with a head, or tell their size.
    static bool IsRecord(Type type) => type.DeclaringType == typeof(GameNetProtocolUdp)
        || type.GetFields().Any(field => field.FieldType == typeof(MsgHeadDef) || field.IsDefined(typeof(MyAttribute), false));

    static void SendToNobody(RecordPlan plan)
    {
        if (plan.Fault is not null) return;
        var (record, bytes) = (plan.New(), new byte[plan.WireSize]);
        plan.Write(record, bytes);
        plan.Read(record, bytes);
    }
}
