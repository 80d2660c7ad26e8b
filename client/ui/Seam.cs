/*
 * Names the render slots panels can open; prefab lookup here gives null and changing a slot's
 * visibility does nothing.
 */
namespace Client;
public sealed partial class LevelStartor
{
    public enum ERenderSlot { Null, Hero, Weapon, Wing, SeasonSupply, Invitation, Count }
    public GameObject? GetCachedPrefab(string key) => null;
    public void SetRenderSlotVisible(ERenderSlot slot, UIBasePanel? panel, bool visible) { }
}
public static class LorqRpgConnect { public static int ROOM_TYPE; }
