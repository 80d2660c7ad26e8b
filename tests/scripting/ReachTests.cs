using System.Reflection;
using System.Reflection.Emit;

namespace Tests;

/// Every public class is in the reach of downloaded scripts. Whoever adds a helper that touches files or processes must
/// say what scripts may do with it.
public sealed class ReachTests
{
    static readonly HashSet<Type> dangerous =
        [typeof(File), typeof(Directory), typeof(FileStream), typeof(FileInfo), typeof(DirectoryInfo), typeof(StreamWriter), typeof(StreamReader), typeof(System.Diagnostics.Process)];

    [Fact]
    public void No_public_member_lets_scripts_name_a_file_freely()
    {
        ScriptClass.Show(typeof(LuaManager).Assembly);
        var open = from assembly in new[] { typeof(ScriptClass).Assembly, typeof(LuaManager).Assembly }
                   from type in assembly.GetTypes()
                   where ScriptClass.Shows(type) && !type.ContainsGenericParameters
                   from method in type.GetMembers(BindingFlags.Public | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DeclaredOnly).OfType<MethodBase>()
                   where ScriptClass.Shows(method)
                       && method.GetParameters().Any(p => p.ParameterType == typeof(string) && !p.IsOut)
                       && !method.GetParameters().Any(p => p.IsDefined(typeof(OwnPathAttribute)))
                       && Touches(method)
                   select $"{type.Name}.{method.Name}";
        Assert.Equal([], open.Distinct().Except(checkedByHand));
    }

    [Fact]
    public void Every_namespace_of_the_game_has_its_name_in_scripts()
    {
        using var w = new ScriptWorld();
        Assert.Equal(true, w.Eval("""
            (function()
              local o = Engine.GameObject("effect")
              return not IsNil(o:AddComponent(Garu_ArtToolKit.Garu_Delay)) and not IsNil(o:AddComponent(TAKit.ParticleSystemFlyToTarget))
            end)()
            """));
    }

    [Fact]
    public void Calls_by_a_method_s_name_reach_no_other_files()
    {
        using var w = new ScriptWorld();
        var file = Path.Combine(AppContext.BaseDirectory, "outside.txt");
        File.WriteAllText(file, "mine");
        w.Lua.LuaEnv.Globals.Set("file", file);
        w.Eval("""
            (function()
              local call, signal = Engine.EventCall(), Engine.Signal()
              call.target, call.method, call.argument = Client.LogManager.Get(), "EncryptFile", file
              signal.calls:Add(call)
              signal:Invoke()
            end)()
            """);
        Assert.Equal("mine", File.ReadAllText(file));
        Assert.Contains("outside of the user's own folder", Assert.Single(w.Complaints));
    }

    [Theory]
    [InlineData("/etc/hosts")]
    [InlineData("http://../../../../../../../../../../../../etc/hosts")]
    [InlineData("file:///etc/hosts")]
    [InlineData("file:///etc/hosts?/../../OWN/x")]
    [InlineData("file://OWN/x?/../../../../../../../../../../../../../etc/hosts")]
    [InlineData("file://OWN/%2e%2e/%2e%2e/etc/hosts")]
    public void A_path_that_leads_out_is_refused_however_it_is_written(string path)
    {
        using var w = new ScriptWorld();
        w.Lua.LuaEnv.Globals.Set("path", path.Replace("OWN", Folders.Persistent));
        Assert.Contains("outside of the game's own folders", Assert.Throws<LuaException>(() => w.Eval("Client.LuaUtil.FileIsExist(path)")).Text);
        Assert.Equal(false, w.Eval("Client.LuaUtil.FileIsExist('file://" + Folders.Persistent + "/x')"));
    }

    // These check what they are given.
    static readonly string[] checkedByHand =
    [
        "Util.WriteFile", "Util.CameraCaptureToPNG", "Util.ReadFile", "Util.ReadTextFile", "Util.LoadQumoEditorSetting", "AssetRecordList.SaveLoadedStreamName",
        "FilePrefs.FileHasKey", "FilePrefs.FileSetKeyString", "FilePrefs.FildGetKeyString", "FilePrefs.FileDeleteKey",
    ];

    /// Whether its own code, with its lambdas and steps, calls one of the dangerous classes.
    static bool Touches(MethodBase method) =>
        Calls(method) || method.DeclaringType!.GetNestedTypes(BindingFlags.NonPublic).Any(inner => inner.Name.Contains($"<{method.Name}>", StringComparison.Ordinal)
            && inner.GetMethods(BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.DeclaredOnly).Any(Calls))
        || method.DeclaringType.GetNestedTypes(BindingFlags.NonPublic).Append(method.DeclaringType)
            .SelectMany(inner => inner.GetMethods(BindingFlags.Instance | BindingFlags.Static | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            .Any(lambda => lambda.Name.StartsWith($"<{method.Name}>", StringComparison.Ordinal) && Calls(lambda));

    static bool Calls(MethodBase method)
    {
        if (method.GetMethodBody()?.GetILAsByteArray() is not { } code) return false;
        for (int i = 0; i + 5 <= code.Length; i++)
        {
            if (code[i] != OpCodes.Call.Value && code[i] != OpCodes.Callvirt.Value && code[i] != OpCodes.Newobj.Value) continue;
            // A byte that only looks like a call names no method, or some harmless one.
            try
            {
                if (method.Module.ResolveMethod(BitConverter.ToInt32(code, i + 1), method.DeclaringType!.GetGenericArguments(), null)?.DeclaringType is { } called && dangerous.Contains(called)) return true;
            }
            catch (Exception e) when (e is ArgumentException or BadImageFormatException) { }
        }
        return false;
    }
}
