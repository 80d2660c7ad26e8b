namespace Client;

// Calls to the activities of an Android host. Where there is none nothing is called, and the answer is false, 0 or null.
public static partial class Util
{
    internal const string MainActivity = "com.norvak.dorv.MainActivity";
    const string InitialActivity = "com.norvak.dorv.InitialActivity";

    /// The game's other name on the home screen, a built-in text of the build.
    static string AliasProductName => BuiltIn.Text("aliasName")?.Trim() ?? "";

    public static bool IsEditor() => App.IsEditor;

    public static void CallAndroid(string funcName, object?[] paramList) => Call<object>(MainActivity, funcName, paramList);
    public static T? CallAndroid<T>(string funcName, object?[] paramList) => Call<T>(MainActivity, funcName, paramList);
    public static void CallAndroidInitialActivity(string funcName, object?[] paramList) => Call<object>(InitialActivity, funcName, paramList);

    static T? Call<T>(string activity, string funcName, object?[] paramList)
    {
        if (IsEditor()) return default;
        try
        {
            return NativeClasses.Call<T>(activity, funcName, paramList);
        }
        catch (Exception e)
        {
            Log.Error(e.Message);
            return default;
        }
    }

    public static void InstallApk(string path)
    {
        Log.Info($"android InstallApk:{path}");
        CallAndroid("InstallApk", [path]);
    }

    public static void InvokeApp(string appBundleID)
    {
        Log.Info($"android InvokeApp:{appBundleID}");
        CallAndroid("invokeApp", [appBundleID]);
    }

    public static bool IsAppInstalled(string appBundleID)
    {
        Log.Info($"android IsAppInstalled:{appBundleID}");
        return CallAndroid<bool>("checkApp", [appBundleID]);
    }

    public static void SwitchToAlias()
    {
        PlayerPrefsUtil.SetString("changedAppName", AliasProductName);
        Log.Info($"SwitchToAlias saved appname:{PlayerPrefsUtil.GetString("changedAppName")}");
        CallAndroidInitialActivity("switchToAlias", []);
    }
}
