namespace Tests;

static class Reaching
{
    /// `Connect` says true when the server takes its time, too, as on a busy machine; what is sent before it is there gets lost.
    public static void Reach(this IDispatcher line, TestWorld world, int port)
    {
        Assert.True(line.Connect("127.0.0.1", (uint)port));
        world.Until(line.IsConnect, "the connection");
    }
}
