namespace Client;

/// Prepares the map once it is known which room this is.
public sealed class GameMapManager : GameContainManager<GameMapManager>
{
    public override void RegisterInstance()
    {
        base.RegisterInstance();
        SetWhoMeets();
    }

    /// Hunters' projectiles meet monsters, and nothing else of the battle meets anything.
    static void SetWhoMeets()
    {
        int[] battle = [.. from name in new[] { "GameGun", "GameFish", "GameBoss", "GameExtra", "GameScene" } select Layers.Number(name)];
        var contacts = World.Current.Part<Contacts>();
        for (int i = 0; i < battle.Length; i++)
            for (int j = i; j < battle.Length; j++) contacts.SetMeeting(battle[i], battle[j], i == 0 && j is > 0 and < 4);
    }

    public void InitScene() { }
    public void AddCameraCtrl() { }
    public void PlayMapBgm() { }
}
