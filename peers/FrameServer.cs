using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;

namespace Peers;

/// Speaks frames: version 3, plain flag, big-endian length of the whole, body. Each client has a thread of its own.
public class FrameServer : IDisposable
{
    readonly TcpListener listener;
    readonly List<Client> clients = [];
    volatile bool closed;

    /// What a client said, and what became of it.
    public event Action<Client>? Joined;
    public event Action<Client, byte[]>? Received;
    public event Action<Client>? Left;

    public int Port { get; }
    public bool IsEmpty { get { lock (clients) return clients.Count == 0; } }

    /// Milliseconds. Who has left megabytes unread must not hold up the others.
    public int Patience { get; init; } = 200;

    /// Port 0 takes any.
    public FrameServer(int port = 0)
    {
        listener = new TcpListener(IPAddress.Loopback, port);
        try { listener.Start(); }
        catch (SocketException e) when (e.SocketErrorCode == SocketError.AddressAlreadyInUse) { throw Taken(port); }
        Port = ((IPEndPoint)listener.LocalEndpoint).Port;
        new Thread(Accept) { IsBackground = true, Name = "frames " + Port }.Start();
    }

    /// The system doesn't say which.
    internal static SocketException Taken(int port) => new((int)SocketError.AddressAlreadyInUse, $"another program has port {port}, please end it");

    void Accept()
    {
        const int Breath = 50;
        while (!closed)
        {
            try
            {
                var client = new Client(listener.AcceptTcpClient(), Patience);
                lock (clients) clients.Add(client);
                new Thread(() => Serve(client)) { IsBackground = true }.Start();
            }
            // Who has gone again before he was let in, or found no room, keeps nobody else out.
            catch (Exception e) when (e is SocketException or IOException or ObjectDisposedException or InvalidOperationException) { Thread.Sleep(Breath); }
        }
    }

    void Serve(Client client)
    {
        try
        {
            Joined?.Invoke(client);
            while (client.Read() is { } body)
            {
                Received?.Invoke(client, body);
                client.Heard++;
            }
        }
        catch (Exception e) when (e is IOException or ObjectDisposedException or SocketException) { }
        // Whatever one sends, the others play on.
        catch (Exception e) { Terminal.Say($"port {Port}: a client sent nonsense and is gone: {e.Message}"); }
        client.Drop();
        lock (clients) clients.Remove(client);
        try { Left?.Invoke(client); }
        catch (Exception e) { Terminal.Say($"port {Port}: {e.Message}"); }
    }

    public void Dispose()
    {
        closed = true;
        listener.Stop();
        DropAll();
        GC.SuppressFinalize(this);
    }

    /// Whoever is there now must come again.
    public void DropAll() { lock (clients) clients.ForEach(c => c.Drop()); }

    public void SendAll(byte[] body)
    {
        Client[] all;
        lock (clients) all = [.. clients];
        foreach (var client in all) client.Send(body);
    }

    public sealed class Client(TcpClient tcp, int patience)
    {
        readonly NetworkStream stream = Stream(tcp, patience);

        /// Messages of his that are dealt with, and those that were sent to him.
        public volatile int Heard, Told;

        /// Whatever the server wants to remember of him.
        public object? Tag;

        static NetworkStream Stream(TcpClient tcp, int patience)
        {
            tcp.NoDelay = true;
            tcp.SendTimeout = patience;
            return tcp.GetStream();
        }

        public static byte[] Frame(byte[] body)
        {
            var frame = new byte[body.Length + 4];
            frame[0] = 3;
            frame[1] = 1;
            BinaryPrimitives.WriteUInt16BigEndian(frame.AsSpan(2), (ushort)frame.Length);
            body.CopyTo(frame, 4);
            return frame;
        }

        public void Send(params byte[][] bodies)
        {
            lock (this) Told += bodies.Length;
            SendRaw([.. bodies.SelectMany(Frame)]);
        }

        /// Bytes as they are, whole frames or not.
        public void SendRaw(byte[] bytes)
        {
            try { lock (this) stream.Write(bytes); }
            catch (Exception e) when (e is IOException or ObjectDisposedException) { Drop(); }
        }

        /// Null when he has gone, or speaks something else.
        internal byte[]? Read()
        {
            var head = new byte[4];
            if (stream.ReadAtLeast(head, 4, throwOnEndOfStream: false) < 4 || head[0] != 3) return null;
            var length = BinaryPrimitives.ReadInt16BigEndian(head.AsSpan(2));
            if (length < 4) return null;
            var body = new byte[length - 4];
            stream.ReadExactly(body);
            return body;
        }

        public void Drop() => tcp.Close();
    }
}
