/*
 * Connects named moments on a timeline to Lua functions. A ScriptEventEmitter marker carries a
 * name; when it reaches a ScriptEventReceiver, the receiver looks the name up in its map and
 * invokes the ScriptEvent at the same index. That event runs its calls in order and drops those
 * that throw. Each ScriptEventCall finds its Lua table and function and parses its text arguments
 * on first use, then reuses them. The receiver's two lists must keep equal length and order, so
 * changes should go through its methods.
 */
using System.Globalization;

namespace Client;

/// A moment of a timeline at which scripts are called.
public sealed class ScriptEventEmitter : TimelineMarker
{
    public bool retroactive, emitOnce;
    public string eventName = "";

    public bool Retroactive { get => retroactive; set => retroactive = value; }
    public bool EmitOnce { get => emitOnce; set => emitOnce = value; }
    public string EventName { get => eventName; set => eventName = value; }

    /// <summary>
    /// Derived from the name alone, so markers with equal names share an Id. The name "A" gives 17
    /// * 31 + 65 = 592, and an empty name gives 17.
    /// </summary>
    public override int Id => CRC(eventName ?? "");
    public override MarkerFlags Flags => MarkerFlags.InEditMode | (retroactive ? MarkerFlags.Retroactive : 0) | (emitOnce ? MarkerFlags.Once : 0);

    /// The same in every run, unlike a text's own hash.
    static int CRC(string name) => name.Aggregate(17, (hash, c) => unchecked(hash * 31 + c));
}

public sealed class ScriptEventTrack : TimelineTrack;

[Authored]
public struct EventNameStruct
{
    public string EventName;
    public bool BindReceiver, BindEmitter;
}

/// Names and what happens at each; entry i of one list belongs to entry i of the other.
[Authored]
public sealed class ScriptEventMap
{
    /// <summary>
    /// Append and RemoveAtIndex change both lists together; code that edits one directly must edit
    /// the other at the same index.
    /// </summary>
    public List<EventNameStruct> eventNameList = [];
    public List<ScriptEvent> eventReactions = [];
}

/// Hears the markers of the timelines that its object is bound to, and calls Lua functions.
public sealed class ScriptEventReceiver : Component, IMarkerReceiver
{
    public ScriptEventMap mEventDic = new();

    List<EventNameStruct> Names => mEventDic.eventNameList;
    List<ScriptEvent> Reactions => mEventDic.eventReactions;

    public void OnNotify(Director origin, TimelineMarker notification, TimelineNode context)
    {
        // The pattern rejects other marker types and null or empty names, so an unnamed entry does
        // not fire until it is renamed. A name without an entry is ignored.
        if (notification is ScriptEventEmitter { eventName: { Length: > 0 } name } && IndexOf(name) is >= 0 and var at) Reactions[at].Invoke();
    }

    /// <summary>
    /// Gives the first match or -1. A null stored name counts as empty, so searching for "" finds
    /// the first unnamed entry.
    /// </summary>
    int IndexOf(string name) => Names.FindIndex(n => (n.EventName ?? "") == name);

    // ---- for tools and scripts

    public void AddReaction(string eventName, ScriptEvent reaction, bool isBindReceiver, bool isBindEmitter)
    {
        ArgumentException.ThrowIfNullOrEmpty(eventName);
        // Names must be unique because IndexOf stops at the first match and a second entry would
        // not be reached.
        if (IndexOf(eventName) >= 0) throw new ArgumentException($"事件({eventName})已经在该Receiver({Name})中注册过！");
        Append(eventName, reaction, isBindReceiver, isBindEmitter);
    }

    public int AddEmptyReaction(ScriptEvent reaction, bool isBindReceiver, bool isBindEmitter)
    {
        // Goes straight to Append, past the uniqueness test, since several unnamed entries may
        // stand side by side until ChangeEventNameAtIndex names them.
        Append("", reaction, isBindReceiver, isBindEmitter);
        return Names.Count - 1;
    }

    void Append(string name, ScriptEvent reaction, bool isBindReceiver, bool isBindEmitter)
    {
        // An entry needs at least one of the two bindings. Without one, an error is logged and
        // neither list is touched.
        if (!isBindReceiver && !isBindEmitter)
        {
            Log.Error("添加事件时一定要绑定Receiver和Emitter的其中一个！");
            return;
        }
        Names.Add(new EventNameStruct { EventName = name, BindReceiver = isBindReceiver, BindEmitter = isBindEmitter });
        Reactions.Add(reaction);
    }

    public void Remove(string eventName)
    {
        if (IndexOf(eventName) is not (>= 0 and var at)) throw new ArgumentException($"事件({eventName})，在Receiver({Name})上未注册！移除失败！");
        RemoveAtIndex(at);
    }

    public void RemoveAtIndex(int idx)
    {
        // Checked before either removal, so a bad index throws while the lists still match.
        Check(idx);
        Names.RemoveAt(idx);
        Reactions.RemoveAt(idx);
    }

    public List<string> GetRegisteredEvent() => NamesOf(_ => true);
    public List<string> GetBindReceiverEvent() => NamesOf(n => n.BindReceiver);
    public List<string> GetUnBindReceiverEvent() => NamesOf(n => !n.BindReceiver);
    public List<string> GetBindEmitterEvent() => NamesOf(n => n.BindEmitter);
    public List<string> GetUnBindEmitterEvent() => NamesOf(n => !n.BindEmitter);
    /// <summary>
    /// Builds a new list in entry order, with "" for unnamed entries; changing the result does not
    /// affect the receiver.
    /// </summary>
    List<string> NamesOf(Func<EventNameStruct, bool> wanted) => [.. from n in Names where wanted(n) select n.EventName ?? ""];

    public ScriptEvent GetReactionAtIndex(int idx) { Check(idx); return Reactions[idx]; }
    public string GetSignalAssetAtIndex(int idx) { Check(idx); return Names[idx].EventName ?? ""; }

    public void ChangeEventNameAtIndex(int idx, string eventName)
    {
        Check(idx);
        // The entry is a struct, so this is a copy; a change takes effect only when it is written
        // back through the index.
        var entry = Names[idx];
        // Leaves before the search for duplicates, which would otherwise find this very entry and
        // report its own name as taken.
        if ((entry.EventName ?? "") == (eventName ?? "")) return;
        bool taken = !string.IsNullOrEmpty(eventName) && IndexOf(eventName) >= 0;
        if (!taken || string.IsNullOrEmpty(entry.EventName)) Names[idx] = entry with { EventName = eventName ?? "" };
        if (taken) throw new ArgumentException($"该事件已经在该Receiver({Name})上注册过了!");
    }

    public void ChangeReactionAtIndex(int idx, ScriptEvent reaction)
    {
        Check(idx);
        ArgumentNullException.ThrowIfNull(reaction);
        Reactions[idx] = reaction;
    }

    void Check(int idx)
    {
        // Tests against Names only and relies on Reactions having the same length.
        if (idx < 0 || idx >= Names.Count) throw new IndexOutOfRangeException();
    }
}

[Authored]
public sealed class ScriptEvent
{
    public List<ScriptEventCall> calls = [];

    public int AddListener(ScriptEventCall call)
    {
        calls.Add(call);
        // The index is good only until an earlier call is removed, which shifts the later ones
        // down.
        return calls.Count - 1;
    }

    public void RemoveListener(ScriptEventCall call) => calls.Remove(call);

    public void RemoveListenerAtIndex(int index)
    {
        if (index >= 0 && index < calls.Count) calls.RemoveAt(index);
        else if (index != calls.Count) Log.Error("移除Script监听者的索引不对，index：" + index);
    }

    /// A call that fails is not tried again.
    public void Invoke()
    {
        // The index moves on only after a success. If B in A, B, C throws at i = 1, it is removed,
        // C slides into 1 and is the next to run.
        for (int i = 0; i < calls.Count;)
        {
            var call = calls[i];
            try
            {
                call.Invoke();
                i++;
            }
            catch (Exception e)
            {
                Log.Error(e.ToString());
                // Removes by reference rather than by index, because the call itself may have
                // altered the list while it ran.
                calls.Remove(call);
            }
        }
    }
}

public enum ScriptParameterType { LuaString, LuaFloat, LuaInt, LuaLong, LuaBoolean }

[Authored]
public struct ParameterStruct
{
    public string parameterStr;
    public ScriptParameterType parameterType;
}

[Authored]
public sealed class ScriptFunctionParameter
{
    public List<ParameterStruct> parameterList = [];
}

/// One function of the Lua table behind an object, with its arguments as texts.
[Authored]
public sealed class ScriptEventCall
{
    public GameObject? target;
    public string methodName = "";
    public ScriptFunctionParameter parameter = new();
    /// The table itself goes first.
    public bool needSelf;

    LuaTable? luaTable;
    LuaFunction? function;
    object?[] parameters = [];
    /// <summary>
    /// True once function and parameters are ready. From then on Invoke uses those cached values,
    /// so later edits to methodName or parameter need a new PrepareInvoke to count.
    /// </summary>
    bool updated;

    public ScriptEventCall() { }

    public ScriptEventCall(GameObject target, string methodName, IEnumerable<ParameterStruct> parameter, bool needSelf)
    {
        if (target == null) throw new ArgumentNullException(nameof(target));
        if (string.IsNullOrEmpty(methodName)) throw new ArgumentNullException(nameof(methodName));
        (this.target, this.methodName, this.needSelf) = (target, methodName, needSelf);
        // Copies the arguments into a list of its own, so later changes to the caller's collection
        // have no effect here.
        this.parameter.parameterList = [.. parameter];
    }

    public void Invoke()
    {
        if (!updated) PrepareInvoke();
        if (!updated) return;                     // the target has no table yet
        // Lua errors are logged and thrown on, so that ScriptEvent.Invoke sees the failure and
        // drops the call.
        try { function!.CallWith(parameters); }
        catch (LuaException e)
        {
            Log.Error("Lua事件的回调方法异常！：" + e);
            throw;
        }
    }

    public void PrepareInvoke()
    {
        luaTable = target != null ? target.GetComponent<IScriptTimelineRes>()?.GetLuaTable() : null;
        // A missing table is not an error: updated stays false and the next Invoke tries again.
        if (luaTable is null) return;
        // A name that is absent or not a function throws instead, which makes ScriptEvent.Invoke
        // remove the call.
        function = luaTable.Get<object>(methodName) as LuaFunction
            ?? throw new MissingMethodException($"ScriptEvent寻找方法没找到，方法名：{methodName}找的对象为：{target!.Name}");
        var parsed = Parse(parameter.parameterList);
        // With needSelf, a single LuaInt argument "5" becomes the table followed by 5; without it,
        // just 5.
        parameters = needSelf ? [luaTable, .. parsed] : parsed;
        // Set last, so a failed lookup or parse leaves the call unprepared.
        updated = true;
    }

    public void ResetParam(ParameterStruct[] parameter)
    {
        // The assignment happens only after the whole list has parsed, so one bad text leaves the
        // old arguments in place.
        try { parameters = Parse(parameter); }
        catch (ParamParseException e) { Log.Error("重置方法参数时出现问题！" + e); }
    }

    /// <summary>
    /// Select also passes each position, which ends up in ParamParseException.Index.
    /// </summary>
    static object?[] Parse(IReadOnlyList<ParameterStruct> texts) => [.. texts.Select(Parse)];

    static object Parse(ParameterStruct p, int index)
    {
        string text = p.parameterStr ?? "";
        var plain = CultureInfo.InvariantCulture;
        // Numbers are read with the invariant culture, so "1.5" means the same on every machine. A
        // text that fails its guard, such as "1.5" for LuaInt, falls to the last arm along with
        // undefined types.
        return p.parameterType switch
        {
            ScriptParameterType.LuaString => text,
            ScriptParameterType.LuaFloat when float.TryParse(text, plain, out float f) => f,
            ScriptParameterType.LuaInt when int.TryParse(text, plain, out int i) => i,
            ScriptParameterType.LuaLong when long.TryParse(text, plain, out long l) => l,
            ScriptParameterType.LuaBoolean when bool.TryParse(text, out bool b) => b,
            _ => throw new ParamParseException(p.parameterType, index, text),
        };
    }
}

/// <summary>
/// Enum.IsDefined chooses the message: a known type means that the text was unreadable, an unknown
/// one that the type itself is not handled.
/// </summary>
public sealed class ParamParseException(ScriptParameterType paramType, int index, string paramStr) : Exception(
    Enum.IsDefined(paramType) ? $"解析参数时异常！参数类型为：{paramType}，参数字符串为：{paramStr}，参数索引为：{index}"
        : $"未处理的参数类型！！{paramType}，参数字符串为：{paramStr}，参数索引为：{index}")
{
    public ScriptParameterType ParamType => paramType;
    public int Index => index;
    public string ParamStr => paramStr;
}
