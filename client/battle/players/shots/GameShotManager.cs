namespace Client;

/// Owns every shot in flight.
[Place(Places.BattleManagers + 1)]
public sealed class GameShotManager : GameContainManager<GameShotManager>
{
    /// Shots move once in each frame of the screen, after the battle's frame.
    public override void OnFrame() { }

    public ClassObjectPool<ShotGeneralInfo> shotGeneralInfoPool = new();

    public ZERER_BaseShot? CreateShot(ShotGeneralInfo record) => null;
    public void ClearSelfShot() { }
}
