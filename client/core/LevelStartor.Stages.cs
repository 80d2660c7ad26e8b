/*
 * Switches one stage object per slot on and off for the panels that need it. SetRenderSlotVisible
 * keeps the set of panels holding a slot and passes on whether one is left; SetSlotState does the
 * switching and has MakeStage supply the object at first need. CloseAllRenderSlot turns the stages
 * off and forgets the holders.
 */
namespace Client;

// Stages for the 3D models of panels, far from everything else.
public sealed partial class LevelStartor
{
    public enum ERenderSlot { Null, Hero, Weapon, Wing, SeasonSupply, Invitation, Count }

    /// Whose light is on; see `LightManager`.
    public enum ELightNode
    {
        Null, Hero, Weapon, Pet, Artifacts, Wing, SeasonSupply, Achievement, MagicLamp, VipPrevilegeGift, GrowthFund, FirstRecharge, SummonBoss,
    }

    readonly Dictionary<ERenderSlot, GameObject> mRenderSlotList = [];
    readonly Dictionary<ERenderSlot, HashSet<UIBasePanel>> mRenderSlotRecordList = [];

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
            // With holders A and B, hiding A leaves one and the stage stays on; hiding B then
            // switches it off.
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
            // Hiding doesn't create a stage, and a failed creation isn't stored, so the next
            // activation tries again.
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
        // A stage placed in the lobby scene goes before a loaded prefab; both move to the slot's
        // distance, 1000 for Wing, 2000 for Weapon.
        var stage = placed.Live ?? ResLoader.TryLoadPrefabInstance(asset, null, false);
        if (stage != null) stage.transform.LocalPosition = new Vector3(place);
        return stage;
    }

    public void CloseAllRenderSlot()
    {
        foreach (var stage in mRenderSlotList.Values)
            if (stage != null) stage.SetActive(false);
        // Were A and B left in the set, a late hide from A would still count B and light the stage
        // again.
        foreach (var holders in mRenderSlotRecordList.Values) holders.Clear();
    }
}
