using Peers;

namespace Tests;

/// The cascade as a player has it: the client with its own content, and the server behind it.
sealed class CascadeGame : IDisposable
{
    public const int User = 42;

    public CascadeGame(Bank? bank = null, double frame = 1 / 20.0, int seed = 1, MiniGameServer? server = null, bool window = false)
    {
        Bank = bank ?? new Bank(1_000_000);
        Server = server ?? new CascadeServer(Bank, seed: seed) { Piece = 20 };
        Game = new RealGame(frame, window: window);
        Game.Until(() => World.World.FindComponent<LoginMain>() is not null, "the login");
        (ZERER_GlobalData.CLIENT_BET, ZERER_GlobalData.m_iUserId) = (1, User);
        (ZERER_GlobalData.m_szIp, ZERER_GlobalData.m_iPort) = ("127.0.0.1", (uint)Server.Port);
        Enter();
    }

    public Bank Bank { get; }
    public MiniGameServer Server { get; }
    public RealGame Game { get; }
    public TestWorld World => Game.World;

    public static MOXA_GamePlayerNode Node => MOXA_GamePlayerNode.GetInstance();
    public static MOXA_GameView View => MOXA_GameView.GetInstance()!;

    public long Purse => Bank[User];

    /// Its curtain takes taps, too.
    public void UntilLobby(string after) => Game.Until(() => Game.Shows("LobbyPanel") && !UILoadingWindow.Need().IsVisible(), "the lobby after " + after);

    public void Enter()
    {
        ResLoader.LoadSceneAsync("MOXA");
        Game.Until(() => ZERER_GlobalData.IsMOXA(), "the scene");
    }

    public void UntilReady() => Game.Until(() => View.gameObject.ActiveInHierarchy && View.btn_start.isEnabled && !Node.m_bPlaying, "the next round");

    /// Fast while stones fall; the server's thread gets its turn between.
    public void Until(Func<bool> holds, string what)
    {
        for (int waits = 0; !holds(); Thread.Sleep(1))
        {
            if (++waits > 20_000) throw new TimeoutException($"Waited for {what}.{World.Seen(what)} The log says: {string.Join("\n", World.LogEntries.TakeLast(40).Select(e => e.Message))}");
            for (int frames = 0; frames < 20 && !holds(); frames++) World.Frame();
        }
    }

    public string Box => World.World.FindComponent<MOXA_MessageBox>()?.m_lbTxt.Live?.text ?? "";

    public void Dispose()
    {
        Game.Dispose();
        Server.Dispose();
    }
}
