namespace Client;

/// Every scene has exactly one. It builds the scene's managers by its domain, and they end with it.
public sealed partial class LevelStartor : SingletonObject<LevelStartor>
{
    public enum EDomain
    {
        Null = -2, Splash, Login, Lobby, Battle, Loading, Debug, Actor,
        BattleGuide, TeamUpGuide, OpalisGuide, MiniGame, ChallengeBoss, RoleExperience,
    }

    public EDomain domain;

    public void IncLoadingSliderValue(float increment) { }

    /// Whose light is on; see `LightManager`.
    public enum ELightNode
    {
        Null, Hero, Weapon, Pet, Artifacts, Wing, SeasonSupply, Achievement, MagicLamp, VipPrevilegeGift, GrowthFund, FirstRecharge, SummonBoss,
    }
}
