using System.Collections;
using WebRequest = Engine.WebRequest;

namespace Client;

// What the scene's domain starts, and what panels and scripts call during the scene.
public sealed partial class LevelStartor
{
    public enum ERenderSlot { Null, Hero, Weapon, Wing, SeasonSupply, Invitation, Count }

    /// Whose light is on; see `LightManager`.
    public enum ELightNode
    {
        Null, Hero, Weapon, Pet, Artifacts, Wing, SeasonSupply, Achievement, MagicLamp, VipPrevilegeGift, GrowthFund, FirstRecharge, SummonBoss,
    }

    const double MaintainTimeCheck = 600;

    /// A page that answers whenever the device is online: a setting of the build. Without it the content server answers;
    /// none, where the client has what it needs: one that has no server has not lost it.
    static string? ReachabilityPage =>
        BuiltIn.Text("reachability") is { } page ? page.Trim()
        : File.Exists(AppSetting.GetPkgAssetUrl() + Constant.FILE_SYSTEM_NAME_MD5) ? null
        : AppSetting.GetAssetUrl() + AppSetting.GetFileSystemNameMd5Runtime();

    readonly Dictionary<ERenderSlot, GameObject> mRenderSlotList = [];
    readonly Dictionary<ERenderSlot, HashSet<UIBasePanel>> mRenderSlotRecordList = [];

    // ---- stages for the 3D models of panels, far from everything else

    public void SetRenderSlotVisible(ERenderSlot slot, UIBasePanel? panel, bool visible)
    {
        if (panel == null)
        {
            SetSlotState(slot, visible);
            return;
        }
        if (mRenderSlotRecordList.TryGetValue(slot, out var holders))
        {
            if (visible) holders.Add(panel);
            else holders.Remove(panel);
            SetSlotState(slot, holders.Count > 0);
            return;
        }
        mRenderSlotRecordList[slot] = holders = [];
        if (!visible) return;
        holders.Add(panel);
        SetSlotState(slot, true);
    }

    public void SetSlotState(ERenderSlot slot, bool active)
    {
        if (!mRenderSlotList.TryGetValue(slot, out var stage))
        {
            if (!active || MakeStage(slot) is not { } made) return;
            mRenderSlotList[slot] = stage = made;
        }
        if (stage != null) stage.SetActive(active);
    }

    static GameObject? MakeStage(ERenderSlot slot)
    {
        var lobby = LobbyNode.Get();
        var (placed, asset, place) = slot switch
        {
            ERenderSlot.Hero => (lobby.Live?.heroSlot, "LobbyHeroSlot_prefab", 5000),
            ERenderSlot.Weapon => (lobby.Live?.weaponSlot, "LobbyWeaponSlot_prefab", 2000),
            ERenderSlot.Wing => (lobby.Live?.wingSlot, "LobbyWingSlot_prefab", 1000),
            ERenderSlot.SeasonSupply => (lobby.Live?.seasonSupplySlot, "LobbySeasonSupplySlot_prefab", 8000),
            ERenderSlot.Invitation => (lobby.Live?.invitationSlot, "UIInvitationController_prefab", 10000),
            _ => (null, "", 0),
        };
        if (asset == "") return null;
        var stage = placed.Live ?? ResLoader.TryLoadPrefabInstance(asset, null, false);
        if (stage != null) stage.transform.LocalPosition = new Vector3(place);
        return stage;
    }

    public void CloseAllRenderSlot()
    {
        foreach (var stage in mRenderSlotList.Values)
            if (stage != null) stage.SetActive(false);
        foreach (var holders in mRenderSlotRecordList.Values) holders.Clear();
    }

    // ---- the lobby

    void OnLobbyInit()
    {
        PlaceModelController();
        RPG_SdkManager.Get()?.SetSDKFloatViewActive(true);
        SettingManager.Get()?.Init();
        UILoadingWindow.Get()?.ShowInstant();
        for (var slot = ERenderSlot.Hero; slot < ERenderSlot.Count; slot++) SetRenderSlotVisible(slot, null, true);
        CloseAllRenderSlot();
        if (LightManager.Get() is { } lights)
        {
            lights.CloseAllLights();
            lights.OpenHeroLightShadow(true);
        }
        SetRenderSlotVisible(ERenderSlot.Hero, null, true);
        AppSetting.autoLogin = false;
    }

    void OnBattleInit()
    {
        PlaceModelController();
        Log.Info("init battle------------");
        AppSetting.autoLogin = false;
        ZERER_GlobalData.posForChangeHero.Clear();
        RPG_SdkManager.Get()?.SetSDKFloatViewActive(false);
        SettingManager.Get()?.Init();
        UILoadingWindow.Get()?.ShowInstant();
        for (var slot = ERenderSlot.Hero; slot < ERenderSlot.Count; slot++) SetRenderSlotVisible(slot, null, true);
        if (LightManager.Get() is { } lights)
        {
            lights.CloseAllLights();
            lights.OpenHeroLightShadow(false);
        }
        CloseAllRenderSlot();
    }

    static void OnBattleGuideInit()
    {
        AppSetting.autoLogin = false;
        RPG_SdkManager.Get()?.SetSDKFloatViewActive(false);
    }

    /// Far below everything that is seen.
    static void PlaceModelController()
    {
        if (ResLoader.LoadPrefabInstance("UICommonModelControllerNode_prefab") is { } models) models.transform.Position = new Vector3(0, -1000, 0);
    }

    static void StartCheckCatalogChanged()
    {
        if (!AppSetting.checkCatalogChanged || AssetBundleCatalogMgr.Get() is not { } catalog) return;
        catalog.StartCheckRemoateCatalogChanged();
        VersionUpdateManager.Get()?.GetUpdateInfo();
    }

    public void StartAssetBackgroundLoad()
    {
        if (AppSetting.assetBackgroundLoad) AssetBundleCatalogMgr.Get()?.StartBackgroundLoad();
    }

    void StartCheckMaintainTime()
    {
        if (AppSetting.maintainTimeCheckEnabled) StartRoutine(CoCheckMaintainTime());
    }

    IEnumerator CoCheckMaintainTime()
    {
        while (true)
        {
            yield return new WaitSeconds(MaintainTimeCheck);
            using var request = WebRequest.Get(AppSetting.GetMaintainTimeUrl() + Util.TimeStamp());
            yield return request.Finished;
            if (!request.Succeeded || request.Text == "") continue;
            var table = new ZERER_ConfigMaintainTimeInfo();
            table.LoadContent("", request.Text);
            if (table.IsInMaintainTime()) ResLoader.LoadLogin();
        }
    }

    /// The loading bar listens to nobody here; streams still tell how far they are.
    public void SetLoadingSliderValue(float percent) { }
    public void IncLoadingSliderValue(float increment) { }

    // ---- is the network there?

    IEnumerator CoCheckNet()
    {
        if (ReachabilityPage is not { } page) yield break;
        UICommonNetMsgWindow? window = null;
        for (int failures = 1; ;)
        {
            using (var request = WebRequest.Get(page, 3))
            {
                yield return request.Finished;
                if (request.Succeeded)
                {
                    Log.Info("Success");
                    if (window != null) window.gameObject.SetActive(false);
                    yield break;
                }
            }
            Log.Warn("Error");
            failures++;
            yield return new WaitSeconds(1);
            if (failures % 3 != 0) continue;
            if (window == null) window = MakeNetWindow();
            if (window == null) continue;
            window.gameObject.SetActive(true);
            window.ShowMsgInfo("连接服务器失败，可能因为您的网络状况不佳，请检查网络设置后重启游戏尝试。");
        }
    }

    /// Built into the application: where the network is missing, packages may be too.
    static UICommonNetMsgWindow? MakeNetWindow()
    {
        if (UICommonNetMsgWindow.Get() is { } present) return present;
        if (BuiltIn.Load<GameObject>("main/resources/common/panel/UICommonNetMsgWindow") is not { } template) return null;
        ResLoader.LoadInstance(template, GameObject.Find("UIRoot")?.transform, false, null);
        return UICommonNetMsgWindow.Get();
    }

    // ---- team-up, for scripts

    public void OnTeamUpInit()
    {
        if (GetComponent<TeamUpMain>() is { } main) main.ReConnect();
        else gameObject.AddComponent<TeamUpMain>();
    }

    public void OnTeamUpDestroy() => GetComponent<TeamUpMain>()?.Close();

    // ---- every frame

    public override void OnLateFrame()
    {
        if (!World.Current.Input.Pressed(Key.Escape) || AppSetting.clientSetting is not { escExitGameEnabled: true }) return;
        Log.Info("show exit dialog...");
        RPG_SdkManager.Get()?.GetSDK()?.ExitGame();
    }

    /// Tells testers what is not as shipped.
    public override void OnGui()
    {
        if (AppSetting.cdnOverrided) Gui.Label(new Rect(20, 20, 100, 50), "cdn overrided", Color.Green);
        if (AppSetting.hotfixTbName is not { Length: > 0 } name) return;
        string desc = ZERER_Config.Get()?.HotfixSetting.FindHotfixInfo(name)?.desc ?? "";
        Gui.Label(new Rect(20, 50, 100, 50), $"hotfixTB:{name} {desc}", Color.Green);
    }
}

/// The lobby scene's own stages.
public sealed class LobbyNode : SingletonObject<LobbyNode>
{
    public GameObject weaponSlot, heroSlot, wingSlot, seasonSupplySlot, invitationSlot;
}
