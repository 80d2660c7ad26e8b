using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Logging;

namespace Peers;

/// A web server on loopback.
public abstract class WebPeer : IDisposable
{
    readonly WebApplication app;

    /// Ends with "/".
    public string Url { get; }

    /// Port 0 takes any.
    protected WebPeer(int port)
    {
        var builder = WebApplication.CreateEmptyBuilder(new());             // no files of settings to watch
        builder.WebHost.UseKestrelCore();
        builder.WebHost.UseUrls($"http://127.0.0.1:{port}");
        app = builder.Build();
        app.Run(Answer);
        Task.Run(() => app.StartAsync()).Wait();
        Url = app.Services.GetRequiredService<IServer>().Features.Get<IServerAddressesFeature>()!.Addresses.First() + "/";
    }

    protected abstract Task Answer(HttpContext context);

    public void Dispose()
    {
        using var now = new CancellationTokenSource(0);
        Task.Run(async () => { await app.StopAsync(now.Token); await app.DisposeAsync(); }).Wait();
        GC.SuppressFinalize(this);
    }
}
