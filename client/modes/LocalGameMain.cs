namespace Client;

/// A battle that no server plays: scripts do, through a server of this process.
public abstract class LocalGameMain : GameMain
{
    public override void ConnectBull() { }
}
