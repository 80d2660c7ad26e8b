namespace Client;

/// Short effects at a place: hits, bursts of coins, marks of clicks.
public sealed class GameHitEffectManager : GameContainManager<GameHitEffectManager>
{
    public void PlayEffect(string assetKey, Vector3 position, int duration) => PlayEffect(assetKey, position, duration, 0, null, 0);
    public void PlayEffect(string assetKey, Vector3 position, int duration, int delay, GameObject? template, int extraData) =>
        PlayEffect(assetKey, position, duration, delay, template, extraData, null);
    public void PlayEffect(string assetKey, Vector3 position, int duration, int delay, GameObject? template, int extraData, GameObject? parent) { }
    public void AddMoneyEff(Vector3 position, int effType, int seat) { }
}
