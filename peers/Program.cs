using System.Runtime.InteropServices;
using Peers;

// peers [folder with the client's packages] [first port]
// Starts everything that the client can talk to and says where it is. The client as it is built here looks for them at
// these ports; the packages are those that ./play makes.

var folder = args.ElementAtOrDefault(0) ?? "desktop/bin/server";
const int Match = 90;
var port = int.Parse(args.ElementAtOrDefault(1) ?? "9000");

if (!Directory.Exists(folder)) Console.Error.WriteLine($"There are no packages in {Path.GetFullPath(folder)}: ./play makes them");

try { Tables.Read("monsterInfo"); }
catch (IOException e)
{
    // Else each player who sits down would be dropped without a word.
    Console.Error.WriteLine($"The servers need the project's tables: {e.Message}");
    return 1;
}

using var content = new ContentServer(folder, port);
var bank = new Bank(100_000);
using var ledger = new Ledger(bank, Ledger.Usual);
using var web = new WebServer(port + 1) { Reply = bank.Answer, Till = new Till(bank) };
using var game = new GameServer(new Rules { RoomType = 84, Bank = bank, Bet = 50, Tides = true, Crowd = 24, Robots = 4 }, port + 10);
using var glacier = new GameServer(new Rules { RoomType = Tides.Glacier, FromLevel = OpensAt(Tides.Glacier), Bank = bank, Bet = 50, Tides = true, Crowd = 24, Robots = 4 }, port + 40);
using var match = new GameServer(new Rules { RoomType = Match, FromLevel = OpensAt(Match), Bank = bank, Tides = true, Crowd = 24, Robots = 4 }, port + 50);
using var cascade = new CascadeServer(bank, port + 20);
using var bottles = new BottleServer(bank, port + 30);
Console.WriteLine($"""
    content  {content.Url}  ({Path.GetFullPath(folder)})
    web      {web.Url}
    room     127.0.0.1:{game.Port}
    battle   127.0.0.1:{game.Battle.Port}
    glacier  127.0.0.1:{glacier.Port}
    match    127.0.0.1:{match.Port}
    cascade  127.0.0.1:{cascade.Port}
    bottles  127.0.0.1:{bottles.Port}
    accounts {Ledger.Usual}
    Ctrl+C ends them.
    """);
var end = new ManualResetEventSlim();
using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
end.Wait();
return 0;

static int OpensAt(int room) => Tables.Read("functionUnlock").First(row => row.Int("bundleId") == room).Int("unlockLevel");

void End(PosixSignalContext signal)
{
    signal.Cancel = true;       // in good order
    end.Set();
}
