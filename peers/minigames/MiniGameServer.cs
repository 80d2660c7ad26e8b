using System.Net.Sockets;

namespace Peers;

/// A mini-game's server, which speaks the shared library's protocol: 12 bytes of head, the type at 4. Its bulletins come from
/// the next port. It lets players in; what they play, a game of its own adds.
public class MiniGameServer : IDisposable
{
    const int Login = 65440, LoginAnswer = 65441, Removal = 65284, Bulletin = 65328;

    readonly FrameServer frames, bulletins;

    /// What a login gets: 0 lets the player in.
    public int Answer { get; set; }
    public FrameServer Frames => frames;
    public int Port => frames.Port;

    /// What a client gets in place of a message; for who wants to see how it takes nonsense.
    public Func<byte[], IEnumerable<byte[]>>? Instead { get; set; }

    /// Port 0 takes any two neighbours.
    public MiniGameServer(int port = 0)
    {
        for (var tries = 0; ; tries++)
        {
            frames = new FrameServer(port);
            try
            {
                bulletins = new FrameServer(frames.Port + 1);
                break;
            }
            catch (SocketException)
            {
                frames.Dispose();
                if (port != 0 || tries == 20) throw;
            }
        }
        frames.Received += (client, body) =>
        {
            if (body.U16(4) == Login) Enter(client, body.I32(12));
            else if (client.Tag is int user) Hear(client, user, body.U16(4), body);
        };
    }

    void Enter(FrameServer.Client client, int user)
    {
        Say(client, Message(LoginAnswer, 112).U8(12, Answer).I32(16, user).I32(24, 7).I32(28, 8));
        if (Answer != 0) return;
        client.Tag = user;
        Welcome(client, user);
    }

    protected virtual void Welcome(FrameServer.Client client, int user) { }
    protected virtual void Hear(FrameServer.Client client, int user, int type, byte[] body) { }

    protected void Say(FrameServer.Client client, params byte[][] messages) =>
        client.Send(Instead is { } instead ? [.. messages.SelectMany(instead)] : messages);

    /// The client shows the reason and leaves by itself.
    public void Remove(FrameServer.Client client, string reason) => Say(client, Message(Removal, 144).U16(12, 1).Text(16, 127, reason));

    /// To everybody who is there.
    public void Announce(string text) => bulletins.SendAll(Message(Bulletin, 188).Text(57, 127, text));

    public static Body Message(int type, int size) => new Body(size).U8(0, 3).U16(4, type);

    public virtual void Dispose()
    {
        frames.Dispose();
        bulletins.Dispose();
        GC.SuppressFinalize(this);
    }
}
