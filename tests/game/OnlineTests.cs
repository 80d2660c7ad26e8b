using Peers;

namespace Tests;

public class OnlineTests
{
    [Fact]
    public void With_an_empty_cache_everything_comes_from_the_content_server_once()
    {
        string user = Directory.CreateTempSubdirectory("user").FullName;
        using var server = new ContentServer(RealGame.Served);
        Walk();
        Assert.Contains(server.Requests, path => path.Contains("lua_md5_"));

        server.Requests.Clear();
        Walk();
        Assert.All(server.Requests, path => Assert.EndsWith("FileSystemMd5.dorv", path));
        Directory.Delete(user, recursive: true);

        void Walk()
        {
            using var game = new RealGame(server: server.Url, user: user);
            game.Until(() => game.World.World.FindComponent<LoginMain>() is not null, "the login's main script");
            game.World.Frames(60);
        }
    }
}
