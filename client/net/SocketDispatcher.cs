using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Client;

/// A TCP connection. The main thread sends and takes what has arrived; connecting, receiving, cutting into messages and
/// deciphering happen on other threads.
public sealed class SocketDispatcher(string strKey, IAesDec aesDec, IDataPack dataPack, ILogicDataPack logicDataBale, IGetIpType? getIpType) : IDispatcher
{
    const int Patience = 5000;

    /// Milliseconds that a frame waits for a server that is near.
    const int Moment = 100;

    /// A server that sends faster than frames can deliver is read no further until less than this is waiting.
    const int MostWaiting = 64 << 20;
    /// What a message takes in memory beside its body; the smallest would fill it unnoticed.
    const int MessageOverhead = 64;

    readonly Queue<Decompression> arrived = new(1000);  // shared with the receiving thread: its lock also guards a change of `link`
    readonly List<Decompression> held = [];             // locked when their turn came: older than all that has arrived since
    readonly ConcurrentQueue<SocketStatusInfo> events = new();

    IAesDec aesDec = aesDec;
    IDataPack dataPack = dataPack;
    ILogicDataPack logicPack = logicDataBale;
    volatile Link? link;
    int waitingBytes;
    bool locked;
    List<int> lockedTypes = [];

    string ip = "";
    uint port;
    string aimIp = "";
    uint aimPort;
    List<string> proxyIps = [];
    List<uint> proxyPorts = [];
    int proxyIndex = -1, firstProxy = -1;
    bool proxyMode;

    /// One established connection. What still happens on a closed or replaced one has no effect.
    sealed class Link(Socket socket, IProxy? proxy)
    {
        public readonly Socket Socket = socket;
        public readonly IProxy? Proxy = proxy;
        int closed;

        public bool IsOpen => closed == 0;

        /// True for the first who closes it.
        public bool Close()
        {
            if (Interlocked.Exchange(ref closed, 1) != 0) return false;
            Tasks.Watch(Task.Run(Leave));
            return true;
        }

        /// What was just said still arrives, over a slow line, too. Were the socket closed while something comes in, the system would
        /// throw away what is on its way out.
        async Task Leave()
        {
            using var patience = new CancellationTokenSource(Patience);
            try
            {
                Socket.Shutdown(SocketShutdown.Send);
                for (var rest = new byte[4096]; await Socket.ReceiveAsync(rest.AsMemory(), SocketFlags.None, patience.Token).ConfigureAwait(false) > 0;) { }
            }
            catch (Exception e) when (e is SocketException or OperationCanceledException or ObjectDisposedException) { }        // the other side has gone first, or does not care
            finally { Socket.Close(); }
        }
    }

    public string Key => strKey;

    /// For scripts that call it: what was closed tells nobody anyway.
    public void RemoveReceiveCallBack(object? result) { }

    public bool IsConnect() => link is { IsOpen: true } open && open.Socket.Connected;
    public bool IsProxy() => proxyMode;

    // ---- connecting

    Task<bool> connecting = Task.FromResult(false);
    int turn;                                           // rises when what is being connected to is no longer wanted

    /// False when there is no server. One that takes its time may still come: what became of it is told as an event.
    public bool Connect(string strHost, uint iPort, Action? callBack = null)
    {
        BeginToConnect(strHost, iPort);
        return !connecting.Wait(Moment) || connecting.Result;
    }

    /// For who waits for the event: no frame stands still meanwhile.
    internal void BeginToConnect(string host, uint port)
    {
        if (link is { IsOpen: true } || !connecting.IsCompleted) return;
        if (link != null) dataPack = Fresh(dataPack);   // half a frame of the lost connection may be left
        (proxyMode, proxyIndex, firstProxy) = (false, -1, -1);
        var mine = turn;
        connecting = Task.Run(() => Reach(host, port, mine));
    }

    void GiveUpConnecting()
    {
        lock (arrived) turn++;
        connecting = Task.FromResult(false);
    }

    /// Up to 5 seconds for the server, then as long for each proxy.
    bool Reach(string strHost, uint iPort, int mine)
    {
        if (Attempt(strHost, iPort, null, mine)) return true;
        while (mine == turn && NextProxy(mine))
        {
            var (proxyIp, proxyPort) = (proxyIps[proxyIndex], proxyPorts[proxyIndex]);
            Log.Info($"连接第{proxyIndex}个代理:{proxyIp}:{proxyPort}");
            var proxy = new HttpProxy();
            proxy.SetConnectInfo(aimIp == "" ? strHost : aimIp, (int)(aimIp == "" ? iPort : aimPort));
            if (Attempt(proxyIp, proxyPort, proxy, mine)) return true;
        }
        var last = proxyIndex < 0 ? ":0" : $"{proxyIps[proxyIndex]}:{proxyPorts[proxyIndex]}";
        Tell(mine, SocketStatusInfo.SOCKET_NOT_LINK, new SocketDetailInfo($"代理模式:{proxyMode}连接失败{last}"));
        return false;
    }

    bool Attempt(string host, uint hostPort, IProxy? proxy, int mine)
    {
        (ip, port) = (host, hostPort);
        Log.Info($"=========SocketDispatcher Connect m_strIp before = {ip} : port={port}");
        Socket? socket = null;
        try
        {
            var family = AddressFamily.InterNetwork;
            if (EngineObject.Alive(getIpType)) getIpType.GetIPType(ip, port.ToString(), out ip, out family);
            Log.Info($"=========SocketDispatcher Connect m_strIp After = {ip} : port={port}");
            var address = Dns.GetHostAddresses(ip, family).FirstOrDefault() ?? throw new SocketException((int)SocketError.HostNotFound);
            // A server that reads nothing must not hold the main thread for ever.
            socket = new Socket(family, SocketType.Stream, ProtocolType.Tcp) { SendTimeout = Patience };
            using var patience = new CancellationTokenSource(Patience);
            socket.ConnectAsync(new IPEndPoint(address, (int)port), patience.Token).AsTask().GetAwaiter().GetResult();

            var fresh = new Link(socket, proxy);
            lock (arrived)
            {
                if (mine != turn) throw new OperationCanceledException();
                link = fresh;
            }
            if (proxy == null) Tell(mine, SocketStatusInfo.SOCKET_LINK_SUCCESS, $"{ip}:{port}");
            else socket.Send(proxy.SendConnectInfo());
            var pieces = (dataPack, aesDec, logicPack);
            Tasks.Watch(Task.Run(() => Receive(fresh, pieces.dataPack, pieces.aesDec, pieces.logicPack)));
            return true;
        }
        catch (Exception e)
        {
            if (mine == turn) Log.Warn("ConnectException " + (e is OperationCanceledException ? "no answer" : e.Message));      // else nobody waits for it any more
            Log.Info("HandleConnectError");
            socket?.Dispose();
            lock (arrived)
                if (mine == turn) link?.Close();
            return false;
        }
    }

    /// Each proxy once, beginning with any of them.
    bool NextProxy(int mine)
    {
        int count = Math.Min(proxyIps.Count, proxyPorts.Count);
        if (count == 0) return false;
        proxyMode = true;
        if (firstProxy < 0)
        {
            firstProxy = proxyIndex = new Random().Next(count);
            Tell(mine, SocketStatusInfo.SOCKET_PROXY, $"{proxyIps[proxyIndex]}:{proxyPorts[proxyIndex]}");
            return true;
        }
        var next = (proxyIndex + 1) % count;
        if (next == firstProxy) return false;
        proxyIndex = next;
        return true;
    }

    public void SetProxyServerInfo(List<string> lisProxyIp, List<uint> lisProxyPort, string aimIp, uint aimPort)
    {
        // A script's nil says that there are none.
        (proxyIps, proxyPorts) = (lisProxyIp ?? [], lisProxyPort ?? []);
        (this.aimIp, this.aimPort) = (aimIp ?? "", aimPort);
    }

    public void RestProxy()
    {
        (proxyMode, proxyIndex, firstProxy) = (false, -1, -1);
        Tell(SocketStatusInfo.SOCKET_NORMAL, $"{ip}:{port}");
    }

    /// Leaves the server, whatever the state of the connection, and forgets what it still had to say.
    public void ChangeConnect(string strHost, uint iPort, string strIntranetHost, uint iIntranetPort)
    {
        GiveUpConnecting();
        link?.Close();
        held.Clear();
        lock (arrived)
        {
            link = null;
            events.Clear();
            arrived.Clear();
            waitingBytes = 0;
        }
        (aesDec, dataPack, logicPack) = (Fresh(aesDec), Fresh(dataPack), Fresh(logicPack));
        SetProxyServerInfo(proxyIps, proxyPorts, strIntranetHost, iIntranetPort);
        RestProxy();
        BeginToConnect(strHost, iPort);
    }

    static T Fresh<T>(T piece) where T : class => (T)Activator.CreateInstance(piece.GetType())!;

    public void Close()
    {
        GiveUpConnecting();
        if (link?.Close() == true) Log.Info("close");
    }

    void Lose(Link lost)
    {
        if (!lost.Close()) return;
        Log.Error("客户端断开连接");
        Tell(lost, SocketStatusInfo.SOCKET_NOT_LINK, new SocketDetailInfo("异常关闭"));
    }

    void Tell(int of, string name, object content)
    {
        lock (arrived)
            if (of == turn) Tell(name, content);
    }

    void Tell(string name, object content) => events.Enqueue(new SocketStatusInfo(name, content));

    /// News of a connection that has been replaced meanwhile would be taken for news of the next.
    void Tell(Link of, string name, object content)
    {
        lock (arrived)
            if (of == link) Tell(name, content);
    }

    // ---- sending

    /// Bytes sent; -1 when there is no connection or the record cannot be written; -3 when the connection broke.
    public int SendMsg(object obj, int iType) =>
        link is { IsOpen: true } && XConvert.TryToByte(obj, out var bytes) ? Send(bytes!, iType, "exception 4") : -1;

    public int SendMsg(List<object> objs, int iType) =>
        link is { IsOpen: true } && objs?.Count > 0 && XConvert.Join(objs) is { } bytes ? Send(bytes, iType, "exception 3") : -1;

    int Send(byte[] bytes, int iType, string complaint)
    {
        logicPack.Pack(bytes, iType);
        bytes = aesDec.Encrypt(bytes);
        var through = link!;
        try
        {
            var frame = dataPack.Pack(bytes, aesDec.IsEnc());
            var sent = through.Socket.Send(frame);
            ClassObjectPoolForByteArray.pool.Release(frame);
            return sent;
        }
        catch (Exception e)
        {
            Log.Warn($"{complaint} {e.Message}");
            Lose(through);
            return -3;
        }
    }

    // ---- receiving

    async Task Receive(Link from, IDataPack frames, IAesDec cipher, ILogicDataPack heads)
    {
        var buffer = new byte[4096];
        var tunnel = from.Proxy == null ? null : new MemoryStream();
        try
        {
            while (from.IsOpen)
            {
                if (Volatile.Read(ref waitingBytes) > MostWaiting)
                {
                    await Task.Delay(5).ConfigureAwait(false);
                    continue;
                }
                var count = await from.Socket.ReceiveAsync(buffer.AsMemory(), SocketFlags.None).ConfigureAwait(false);
                if (count == 0)
                {
                    if (from.IsOpen) Log.Warn("exception 1");
                    Lose(from);
                    return;
                }
                var chunk = buffer;
                if (tunnel != null)
                {
                    tunnel.Write(buffer, 0, count);
                    if (!TunnelAnswered(from, tunnel, out var rest)) continue;
                    (tunnel, chunk, count) = (null, rest, rest.Length);
                }
                var isSound = frames.PushData(chunk, count) >= 0;
                while (frames.GetData() is { } body)        // what came before the nonsense still counts
                {
                    body = cipher.Decrypt(body);
                    var message = new Decompression(heads.UnPack(body), body, body.Length);
                    lock (arrived)
                    {
                        if (from != link || !from.IsOpen) return;
                        arrived.Enqueue(message);
                        waitingBytes += body.Length + MessageOverhead;
                    }
                }
                if (!isSound) throw new InvalidDataException("the stream makes no sense");
            }
        }
        catch (Exception e)
        {
            if (!from.IsOpen)       // closed under the receive
            {
                Log.Info("ObjectDisposedException,but continue " + e.Message);
                return;
            }
            Log.Warn($"exception 2 {e.Message}{(e is SocketException { ErrorCode: var code } ? $" {code}" : "")}");
            Lose(from);
        }
    }

    /// True once the proxy has answered to the empty line and the tunnel is open; what follows belongs to the server.
    bool TunnelAnswered(Link from, MemoryStream answer, out byte[] rest)
    {
        var bytes = answer.ToArray();
        var end = bytes.AsSpan().IndexOf("\r\n\r\n"u8);
        rest = [];
        if (end < 0 && bytes.Length < 8192) return false;

        var head = end < 0 ? bytes : bytes[..(end + 4)];
        if (from.Proxy!.JudgeConnectInfoSuccess(head) == 0)
        {
            if (from.Close()) Tell(from, SocketStatusInfo.SOCKET_NOT_LINK, new SocketDetailInfo($"代理连接目标失败,信息:{ip}:{port}"));
            return false;
        }
        Tell(from, SocketStatusInfo.SOCKET_LINK_SUCCESS, $"{ip}:{port},代理模式:True");
        rest = bytes[head.Length..];
        return true;
    }

    // ---- delivering

    public Decompression? GetMsg()
    {
        if (locked) return null;
        for (var i = 0; i < held.Count; i++)
        {
            if (lockedTypes.Contains(held[i].iMsgType)) continue;
            var message = held[i];
            held.RemoveAt(i);
            return message;
        }
        lock (arrived)
        {
            while (arrived.TryDequeue(out var message))
            {
                waitingBytes -= message.iLen + MessageOverhead;
                if (!lockedTypes.Contains(message.iMsgType)) return message;
                held.Add(message);
            }
        }
        return null;
    }

    public SocketStatusInfo? GetSocketStatus() => events.TryDequeue(out var status) ? status : null;

    public void LockMsg() => (locked, lockedTypes) = (true, []);
    public void LockMsgType(List<int> msgTypes) => (locked, lockedTypes) = (false, msgTypes);
    public void UnlockMsg() => (locked, lockedTypes) = (false, []);

    // ---- what only HTTP connections know

    public bool Connect(string strUrl, string strBakUrl) => false;
    public void ChangeConnect(string strUrl, string strBakURL) { }
    public int SendMsg(object obj, int iType, string otherData) => SendMsg(obj, iType);
    public int SendMsg(object obj, int iType, string otherData, int iTimeOut, int iReplayTime) => SendMsg(obj, iType);
    public int SendMsg(object obj, int iType, int iTimeOut, bool showWait) => SendMsg(obj, iType);
    public int SendMsg(List<object> objs, int iType, string otherData) => SendMsg(objs, iType);
    public int SendMsg(List<object> objs, int iType, string otherData, int iTimeout, int iReplayTime) => SendMsg(objs, iType);
}

/// Asks an HTTP proxy for a tunnel to the server.
public sealed class HttpProxy : IProxy
{
    string aimIp = "";
    int aimPort;
    bool open;

    public void SetConnectInfo(string ip, int iPort) => (aimIp, aimPort) = (ip, iPort);

    public byte[] SendConnectInfo()
    {
        aimIp = Dns.GetHostAddresses(aimIp)[0].ToString();
        Log.Info("aimResult:" + aimIp);
        return Encoding.UTF8.GetBytes($"CONNECT {aimIp}:{aimPort} HTTP/1.1\r\n\r\n");
    }

    public int JudgeConnectInfoSuccess(byte[] data)
    {
        if (open) return 2;
        var answer = Encoding.UTF8.GetString(data);
        Log.Info("receiveStr:" + answer);
        open = answer.Contains("HTTP/1.0 200 Connection established", StringComparison.Ordinal);
        return open ? 1 : 0;
    }

    public int GetConnectStatus() => open ? 2 : 0;
}
