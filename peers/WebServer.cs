using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using Microsoft.AspNetCore.Http;

namespace Peers;

/// One request of the HTTP game channel, taken apart.
public sealed record GameRequest(int Type, int Time, string Mac, int Platform, int Agent, string Version, int User, string Token, byte[] Record);

/// The web service: the HTTP game channel, the endpoints beside it, and the HTTP-DNS service.
public sealed class WebServer(int port = 0) : WebPeer(port)
{
    const int Signature = 32, Information = 72, User = 36;

    /// What the client's digests are salted with: as shipped in `content/builtin`, like the key below.
    public string Salt { get; set; } = "hunt-local-service";
    /// The account's key at the HTTP-DNS service.
    public string DnsKey { get; set; } = "12345678";
    public string DnsAnswer { get; set; } = "127.0.0.1";
    /// Seconds that every answer takes.
    public double Delay { get; set; }

    /// The reply to a request of the game channel; empty for none, first byte 255 for an error.
    public Func<GameRequest, byte[]> Reply { get; set; } = Welcome;
    /// Who sells gems; without one every order has the number 1 and is never paid.
    public Till? Till { get; set; }
    /// Replaces the answer to everything whose path contains the text: status and body.
    public ConcurrentDictionary<string, (int Status, string Body)> Instead { get; } = new();

    public ConcurrentQueue<GameRequest> GameRequests { get; } = new();
    /// Path and query of all that was asked.
    public ConcurrentQueue<string> Requests { get; } = new();
    public ConcurrentQueue<(string Name, byte[] Bytes)> Uploads { get; } = new();

    protected override async Task Answer(HttpContext context)
    {
        var request = context.Request;
        // Some paths begin with a slash though the base address ends with one.
        var path = request.Path.Value!.TrimStart('/');
        if (Remembers) Requests.Enqueue(path + request.QueryString);
        if (Delay > 0) await Task.Delay(TimeSpan.FromSeconds(Delay), context.RequestAborted);

        foreach (var (part, (status, body)) in Instead)
        {
            if (!path.Contains(part, StringComparison.Ordinal)) continue;
            context.Response.StatusCode = status;
            await context.Response.WriteAsync(body);
            return;
        }
        if (!Remembers) await request.Body.CopyToAsync(Stream.Null);
        else if (path == "upload/uploadLog.do" && request.HasFormContentType)
        {
            var file = (await request.ReadFormAsync()).Files["log_file"]!;
            var bytes = new MemoryStream();
            await file.CopyToAsync(bytes);
            Uploads.Enqueue((file.FileName, bytes.ToArray()));
        }
        if (Endpoint(path, request.Query) is { } answer) await context.Response.WriteAsync(answer);
        else context.Response.StatusCode = 404;
    }

    string? Endpoint(string path, IQueryCollection query) => path switch
    {
        "rpg/handleRpgMsg.do" => Game(query["hex"].ToString()),
        "d" => Convert.ToHexStringLower(Des().EncryptEcb(Encoding.UTF8.GetBytes(DnsAnswer), PaddingMode.PKCS7)),
        "version/getUpdateInfo.do" => """{"updateState":"0","type":"0","updateContent":"","url":""}""",
        "data/pcGameRecord.do" or "upload/uploadLog.do" => "ok",
        "sdk/queryAccount.do" => """{"userName":"guest","openId":"渠道玩家","regType":0,"channelId":1,"identityType":1,"age":30,"allowonlineMinute":600,"channelUserInfo":{"channelUserId":"1"}}""",
        "sdk/getOrderInfo.do" => Order(query["userId"], query["ItemId"], false) is { } order ? $$"""ok_{"appOrderNo":"{{order}}","notifyUrl":"{{Url}}data/pay.do","returnUrl":"{{Url}}"}""" : "没有这个商品",
        "data/appPayNew.do" => Order(query["userId"], query["szCpParams"].ToString().Split('|')[0], true) is { } order ? $"ok_{order}_{Url}data/pay.do?orderNo={order}_x" : "没有这个商品",
        "data/pay.do" => Till?.Pay(query["orderNo"].ToString()) == true ? "订单已支付" : "没有这个订单",
        "data/checkOrder.do" => Till?.IsPaid(query["orderNo"].ToString()) == true ? "paid" : "open",
        "data/appleCheck.do" => """{"resultType":0,"errorMsg":"","orderTypeList":[],"orderNoList":[]}""",
        "client.html" => """<!doctype html><meta charset="utf-8"><title>深海猎场</title><h1>深海猎场</h1><p>运行 <code>desktop --install 文件夹</code>，就能更新到最新版本。</p>""",
        "data/getTestRpgBundleInfo.do" => """{"res":0,"bundleKey":"test","userToken":"token","error":""}""",
        _ => null,
    };

    string? Order(string? user, string? item, bool byPhone) =>
        Till is null ? "1" : Till.Open(int.TryParse(user, out int id) ? id : 0, int.TryParse(item, out int number) ? number : 0, byPhone);

    /// Everybody may log in, under an id that goes with his name, and owns the same. No answer begins with a byte of that id: 255 would
    /// tell an error.
    public static byte[] Welcome(GameRequest request)
    {
        if (request.Type == 6) return new Body(24).Halves(4, 8_000_000).I32(12, 300);
        if (request.Type != 4) return [];
        var name = request.Record.Text(4, 20);
        var id = name.Aggregate(1, (sum, letter) => (sum * 31 + letter) % 1_000_000);
        return [0, .. BitConverter.GetBytes(id), .. Encoding.UTF8.GetBytes($"token{id}\0{name}\0")];
    }

    DES Des()
    {
        var des = DES.Create();
        des.Key = Encoding.ASCII.GetBytes(DnsKey);
        return des;
    }

    /// A packet whose digest is not right is answered like an unknown path.
    string? Game(string hex)
    {
        var packet = Convert.FromHexString(hex);
        if (packet.Length < Signature + Information + User) return null;
        var digest = MD5.HashData([.. packet.AsSpan(Signature), .. Encoding.ASCII.GetBytes(Salt)]);
        if (Encoding.ASCII.GetString(packet, 0, Signature) != Convert.ToHexStringLower(digest)) return null;

        var info = packet[Signature..];
        var user = info[Information..];
        var request = new GameRequest(info.I32(0), info.I32(4), info.Text(8, 40), info.I32(48), info.I32(52), info.Text(56, 16),
            user.I32(0), user.Text(4, 32), user[User..]);
        if (Remembers) GameRequests.Enqueue(request);
        return Convert.ToHexString(Reply(request));
    }
}
