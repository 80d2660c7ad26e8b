/*
 * Gives client code static methods that reach the script's functions of the same names. Most go
 * through `Tell`, which finds the singleton and calls by name, dropping the result;
 * `IsAvatarSkillAutoUsing` needs an answer and asks through `UtilityLuaGuide` instead. The
 * instance also watches the Escape key every frame. `UtilityLuaGuide` works on any table and turns
 * a missing function into a default value and a warning.
 */
namespace Client;

/// The named functions of the script "LuaGlobalFunc" that the client calls. What the script lacks is skipped.
public sealed class LuaGlobalFunc : LuaSingletonObject<LuaGlobalFunc>
{
    /// <summary>
    /// Without an instance the call is dropped silently, and whether the script had the function is
    /// not passed on.
    /// </summary>
    static void Tell(string name) => GetInstance()?.CallFunc(name);
    static void Tell<T>(string name, T a) => GetInstance()?.CallFunc<T>(name, a);
    /// <summary>
    /// Both values share one type, which C# infers from the arguments.
    /// </summary>
    static void Tell<T>(string name, T a, T b) => GetInstance()?.CallFunc(name, a, b);

    // windows and texts
    public static void ShowWindowInstant(string windowName) => Tell("ShowWindowInstant", windowName);
    public static void HideWindowInstant(string windowName) => Tell("HideWindowInstant", windowName);
    public static void ShowTip(string msg) => Tell("ShowTip", msg);
    public static void CSharpShowMessage(LuaUIAlertMessage msg) => Tell("CSharpShowMessage", msg);
    public static void ShowQRCodePppyInfo(object info) => Tell("ShowQRCodePppyInfo", info);
    public static void ShowWebBrowserWindow(string title, string url) => Tell("ShowWebBrowserWindow", title, url);
    public static void ShowLobbyUI() => Tell("ShowLobbyUI");
    public static void OnReplaceOrder(string order) => Tell("OnReplaceOrder", order);

    /// The script fills the list.
    public static void GetPopupWindowList(List<string> winList) => Tell("GetPopupWindowList", winList);
    public static void RemoveWindow(LuaTable windowTable) => Tell("RemoveWindow", windowTable);
    public static void EnterWindowShowQueue(LuaTable windowTable, LuaTable? parentWindow) => Tell("EnterWindowShowQueue", windowTable, parentWindow);
    public static void UILoadingWindowLoadLobby(object loadingWindow) => Tell("UILoadingWindowLoadLobby", loadingWindow);
    public static void CoBattleWaitHide(object loadingWindow) => Tell("CoBattleWaitHide", loadingWindow);

    // the game
    public static void EnterRoom(int roomId) => Tell("EnterRoom", roomId);
    public static void SyncUIGold() => Tell("SyncUIGold");
    public static void TriggerTalent(int pos) => Tell("TriggerTalent", pos);
    public static void SetTargetFrameRate(int fps) => Tell("SetTargetFrameRate", fps);
    /// <summary>
    /// False may be the script's own answer, or mean that there is no instance, no table or no such
    /// function; only the last of these logs a warning.
    /// </summary>
    public static bool IsAvatarSkillAutoUsing() => GetInstance()?.luaTable is { } table && UtilityLuaGuide.GetBoolFromLuaFunc(table, "IsAvatarSkillAutoUsing");

    // what has changed: the value before, then now
    public static void SendGameEventItemUpdate(int id, int prev, int cur) => GetInstance()?.CallFunc("SendGameEventItemUpdate", id, prev, cur);
    public static void SendGameEventPiboPointUpdate(int prev, int cur) => Tell("SendGameEventPiboPointUpdate", prev, cur);
    /// <summary>
    /// `T` is long here, so an amount above 2,147,483,647 is not narrowed on its way to the call.
    /// </summary>
    public static void SendGameEventGoldUpdate(long prev, long cur) => Tell("SendGameEventGoldUpdate", prev, cur);
    public static void SendGameEventPlayerLevelUp(int prev, int cur) => Tell("SendGameEventPlayerLevelUp", prev, cur);

    // only an editor has a use for these
    public static void EditorLoadUIMonsterWindowAsync(object? msgContent, string msg) { }
    public static void EditorLoadCommonWindowAsync(string windowClassName, object? func, object? paramsDic) { }
    public static void EditorHideMonsterWindow(int monsterType) { }

    public override void OnFrame() => WatchEscapeKey();

    /// <summary>
    /// Acts when Escape is released, not while it is held. A loading window that doesn't exist
    /// counts as not covering, since null compared with true gives false.
    /// </summary>
    void WatchEscapeKey()
    {
        // What the client itself puts before the player is no window to be closed, nor to be passed by.
        bool covered = UILoadingWindow.Get()?.IsVisible() == true || UICommonMsgWindow.CheckIsActive() || UICommonHttpMsgWaitWindow.CheckIsActive();
        if (World.Current.Input.Released(Key.Escape) && !covered) ShowWindowInstant("UICommonSettingWindow");
    }
}

/// Asks a function of any Lua table. One that is missing answers false, 0 or none.
public static class UtilityLuaGuide
{
    public static bool GetBoolFromLuaFunc(LuaTable t, string funcName) => Ask<bool>(t, funcName);
    /// <summary>
    /// A 0 can be a real answer too; only the warning in the log tells it from a missing function.
    /// </summary>
    public static int GetIntFromLuaFunc(LuaTable t, string funcName) => Ask<int>(t, funcName);
    public static LuaTable? GetLuaTableFromLuaFunc(LuaTable t, string funcName) => Ask<LuaTable>(t, funcName);

    /// <summary>
    /// Finds the function by path and passes `t` itself as the only argument. Nothing is caught
    /// here, so an error inside the function reaches the caller; only a missing function, or a
    /// value that is none, gives the default.
    /// </summary>
    static T? Ask<T>(LuaTable t, string funcName)
    {
        if (t.GetPath<object>(funcName) is LuaFunction f) return f.Ask<LuaTable, T>(t);
        Log.Warn($"{t.Get<string>("__className")} has no function {funcName}");
        return default;
    }
}
