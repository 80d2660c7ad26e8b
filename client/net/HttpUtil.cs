using System.Net.Http;
using System.Net.Http.Headers;
using WebRequest = Engine.WebRequest;

namespace Client;

/// Web requests with up to three tries. The answer comes on the main thread: (0, body) or (-1, error).
public static class HttpUtil
{
    /// Shows and hides the window that asks the player to wait.
    internal static Action<bool>? ShowWait;

    static int waiting;

    /// The player waits for an answer: whatever he does to ask again has to wait, too.
    public static bool IsWaiting => waiting > 0;

    /// An answer may well ask the next question: the window stays until the last one is answered.
    static void Wait(int more)
    {
        var before = IsWaiting;
        waiting += more;
        if (IsWaiting != before) ShowWait?.Invoke(IsWaiting);
    }

    public static void Get([OwnPath] string url, Action<int, string> callback, int timeOut = 0, bool showWait = false) =>
        Tasks.Watch(Ask(() => WebRequest.Get(url, timeOut), callback, "", showWait));

    public static void Post([OwnPath] string url, string fileName, byte[] data, Action<int, string> callback) =>
        Tasks.Watch(Ask(() => WebRequest.Post(url, Form(fileName, data)), callback, "error:", false));

    static MultipartFormDataContent Form(string fileName, byte[] data)
    {
        var file = new ByteArrayContent(data);
        file.Headers.ContentType = new MediaTypeHeaderValue("application/x-gzip");
        return new MultipartFormDataContent { { new StringContent("file"), "type" }, { file, "log_file", fileName } };
    }

    static async Task Ask(Func<WebRequest> start, Action<int, string> callback, string complaint, bool showWait)
    {
        if (showWait) Wait(1);
        try
        {
            for (var triesLeft = 2; ; triesLeft--)
            {
                using var request = start();
                // Whoever asks goes on first, however fast the answer is.
                await request.Finished.ConfigureAwait(ConfigureAwaitOptions.ContinueOnCapturedContext | ConfigureAwaitOptions.ForceYielding);
                if (request.Succeeded) callback(0, request.Text);
                else if (triesLeft == 0) callback(-1, complaint + (request.Error == "timed out" ? "Request timeout" : request.Error));
                else continue;
                return;
            }
        }
        finally
        {
            if (showWait) Wait(-1);
        }
    }

    [ResetStatics]
    static void Reset() => (ShowWait, waiting) = (null, 0);
}
