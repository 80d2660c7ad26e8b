namespace Peers;

/// A mini-game's server, which speaks the shared library's protocol: 12 bytes of head, the type at 4.
public sealed class MiniGameServer : IDisposable
{
    readonly FrameServer frames;

    /// What a login gets: 0 lets the player in.
    public int Answer { get; set; }
    public FrameServer Frames => frames;

    public MiniGameServer(int port = 0)
    {
        frames = new FrameServer(port);
        frames.Received += (client, body) =>
        {
            if (body.U16(4) == 65440) client.Send(Message(65441, 112).U8(12, Answer).I32(16, body.I32(12)).I32(24, 7).I32(28, 8));
        };
    }

    public static Body Message(int type, int size) => new Body(size).U8(0, 3).U16(4, type);
    public void Dispose() => frames.Dispose();
}
