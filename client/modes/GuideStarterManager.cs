namespace Client;

/// Decides, late in every frame, which of the scripts' tutorials is running, and keeps the guide window out of the way of
/// higher popups.
public sealed class GuideStarterManager : SingletonObject<GuideStarterManager>
{
    const int Nowhere = -10000;
    const string GuideWindow = "UICommonGuideWindow";

    [NotAuthored] public LuaBehaviour? mCurGuideStarter;

    public bool IsGuiding() => mCurGuideStarter != null;
    public LuaBehaviour? GetCurStarter() => mCurGuideStarter.Live;

    LuaTable? Current => mCurGuideStarter != null ? mCurGuideStarter.luaTable : null;

    public override void OnLateFrame()
    {
        if (Current is { } done && UtilityLuaGuide.GetBoolFromLuaFunc(done, "IsCompleted")) mCurGuideStarter = null;
        if (UIManager.Get() is { } windows)
        {
            if (mCurGuideStarter == null || Current is { } idle && UtilityLuaGuide.GetBoolFromLuaFunc(idle, "IsCurAnchorEmpty")) Choose(windows);
            else if (Current is { } guide) MakeWayForPopups(windows, guide);
        }
        if (Current is { } running) Call(running, "UpdateAnchorList");
    }

    void Choose(UIManager windows)
    {
        if (windows.FindTopGuideStarter() is not { luaTable: { } candidate } starter) return;
        if (Current is { } active && UtilityLuaGuide.GetIntFromLuaFunc(candidate, "GetAnchorType") >= UtilityLuaGuide.GetIntFromLuaFunc(active, "GetAnchorType")) return;
        mCurGuideStarter = starter;
        Call(candidate, "OnBegin");
    }

    static void Call(LuaTable guide, string function) => guide.Get<Action<LuaTable>>(function)!(guide);

    static void MakeWayForPopups(UIManager windows, LuaTable guide)
    {
        if (UtilityLuaGuide.GetLuaTableFromLuaFunc(guide, "GetCurAnchor") is not { } anchor || UtilityLuaGuide.GetBoolFromLuaFunc(anchor, "StopCheckPopupWindow")) return;
        int layer = UtilityLuaGuide.GetIntFromLuaFunc(guide, "GetReferencePanelLayer"), group = UtilityLuaGuide.GetIntFromLuaFunc(guide, "GetReferencePanelLayerGroup");
        if (layer == Nowhere || group == Nowhere || windows.FindWindow(GuideWindow) is not { } window) return;
        if (windows.HasAboveLayerWindow(layer, group)) window.Hide();
        else window.Show();
    }
}
