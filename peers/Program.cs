using System.Net.Sockets;
using System.Runtime.InteropServices;
using Peers;

// peers [folder with the client's packages] [first port] [a game's process]
// Starts everything that the client can talk to and says where it is. The client as it is built here looks for them at
// these ports; the packages are those that ./play makes. Where a game is named they end with it, unless others have come
// to play meanwhile.

// Before anything else: they may be told to end while they start.
using var end = new ManualResetEventSlim();
var serving = new Lock();           // held until all is put away
using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
using var hungUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, End);

var folder = args.ElementAtOrDefault(0) ?? "desktop/bin/server";
var port = int.Parse(args.ElementAtOrDefault(1) ?? "9000");
int? game = args.ElementAtOrDefault(2) is { } process ? int.Parse(process) : null;

if (!Directory.Exists(folder)) Terminal.Say($"There are no packages in {Path.GetFullPath(folder)} yet: the client's build makes them");

try { Tables.Read("monsterInfo"); }
catch (IOException e)
{
    // Else each player who sits down would be dropped without a word.
    Terminal.Say($"The servers need the project's tables: {e.Message}");
    return 1;
}

const int Match = 90, Patience = 10_000;
var began = Environment.TickCount64;
var told = false;
while (!end.IsSet)
{
    try { lock (serving) Serve(); }
    catch (Exception e) when (e is IOException or SocketException)
    {
        // The last ones may still put things away; and of two games that began at once the other one's servers do for both.
        if (game is { } player && (Company.TakesIn(player, port + 2) || !Company.Plays(player))) return 0;
        if (!told && Environment.TickCount64 - began > Patience)
        {
            told = true;
            Terminal.Say($"There are no servers to play with: {e.Message}");
            if (game == null) return 1;
        }
        end.Wait(500);
    }
}
return 0;

void Serve()
{
    using var content = new ContentServer(folder, port) { Remembers = false };
    var bank = new Bank(100_000);
    using var ledger = new Ledger(bank, Ledger.Usual);
    using var web = new WebServer(port + 1) { Remembers = false, Reply = bank.Answer, Till = new Till(bank) };
    using var beach = new GameServer(Table(84), port + 10);
    using var glacier = new GameServer(Table(Tides.Glacier), port + 40);
    using var match = new GameServer(Table(Match), port + 50);
    using var cascade = new CascadeServer(bank, port + 20);
    using var bottles = new BottleServer(bank, port + 30);
    using var company = new Company(port + 2, game);
    Console.WriteLine($"""
        content  {content.Url}  ({Path.GetFullPath(folder)})
        web      {web.Url}
        room     127.0.0.1:{beach.Port}
        battle   127.0.0.1:{beach.Battle.Port}
        glacier  127.0.0.1:{glacier.Port}
        match    127.0.0.1:{match.Port}
        cascade  127.0.0.1:{cascade.Port}
        bottles  127.0.0.1:{bottles.Port}
        accounts {Ledger.Usual}
        Ctrl+C ends them.
        """);
    while (!end.Wait(1000))
        if (company.HasLeft()) end.Set();

    Rules Table(int room) => new() { RoomType = room, FromLevel = OpensAt(room), Bank = bank, Bet = 50, Tides = true, Crowd = 24, Robots = 4, Seed = Random.Shared.Next(), Begins = Tides.Of(room).Before(Random.Shared) };
}

/// Most rooms are open from the start.
static int OpensAt(int room) => Tables.Read("functionUnlock").FirstOrDefault(row => row.Int("bundleId") == room)?.Int("unlockLevel") ?? 0;

void End(PosixSignalContext signal)
{
    signal.Cancel = true;       // in good order
    end.Set();
    lock (serving) { }          // Windows ends them as soon as this returns, when their terminal is closed
}
