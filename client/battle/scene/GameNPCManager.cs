namespace Client;

/// Figures that belong to nobody's seat.
public sealed class GameNPCManager : GameContainManager<GameNPCManager>
{
    public void CreateNPC(int id, Vector3 position) { }
    public void DeleteNPC(int id) { }
}
