using System.Collections.Concurrent;

namespace Peers;

/// What everybody owns, at the table and in the lobby.
public sealed class Bank(long gold = 8_000_000, int gems = 300)
{
    readonly ConcurrentDictionary<int, long> accounts = new();

    public int Gems => gems;

    public long this[int user]
    {
        get => accounts.GetValueOrDefault(user, gold);
        set => accounts[user] = value;
    }

    /// For the web service: it lets everybody in, and tells him what he has.
    public byte[] Answer(GameRequest request) => request.Type == 6 ? new Body(24).Halves(4, this[request.User]).I32(12, gems) : WebServer.Welcome(request);
}
