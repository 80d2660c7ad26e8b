using System.Net;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Logging;

namespace Peers;

/// A web server on loopback. Only programs of this machine are answered: the pages of other sites could reach it through the player's
/// browser, and spend what he owns.
public abstract class WebPeer : IDisposable
{
    readonly WebApplication app;

    /// Ends with "/".
    public string Url { get; }

    /// What was asked for and sent is kept, for who wants to see it. Where people play it would fill the memory.
    public bool Remembers { get; init; } = true;

    /// Port 0 takes any.
    protected WebPeer(int port)
    {
        var builder = WebApplication.CreateEmptyBuilder(new());             // no files of settings to watch
        builder.WebHost.UseKestrelCore();
        builder.WebHost.UseUrls($"http://127.0.0.1:{port}");
        app = builder.Build();
        app.Run(context =>
        {
            if (!IsForeign(context.Request)) return Answer(context);
            context.Response.StatusCode = StatusCodes.Status403Forbidden;
            return Task.CompletedTask;
        });
        try { Task.Run(() => app.StartAsync()).GetAwaiter().GetResult(); }
        catch (IOException e) when (e.InnerException is AddressInUseException)
        {
            Dispose();
            throw FrameServer.Taken(port);
        }
        Url = app.Services.GetRequiredService<IServer>().Features.Get<IServerAddressesFeature>()!.Addresses.First() + "/";
    }

    protected abstract Task Answer(HttpContext context);

    static bool IsForeign(HttpRequest request) =>
        !IsHere(request.Host.Host) || request.Headers["Sec-Fetch-Site"] == "cross-site"
        || request.Headers.Origin is [{ } origin, ..] && !(Uri.TryCreate(origin, UriKind.Absolute, out var site) && IsHere(site.Host));

    /// A foreign name may lead here, too.
    static bool IsHere(string host) => host == "localhost" || IPAddress.TryParse(host, out var address) && IPAddress.IsLoopback(address);

    public void Dispose()
    {
        using var now = new CancellationTokenSource(0);
        Task.Run(async () => { await app.StopAsync(now.Token); await app.DisposeAsync(); }).Wait();
        GC.SuppressFinalize(this);
    }
}
