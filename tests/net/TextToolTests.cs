namespace Tests;

public class TextToolTests
{
    class Query { public int a = 1; public string? b = null; [CustomFieldName("C")] public Inner c = new(); }
    class Inner { public string d = "x&y=1 #"; public double e = 1.5; }

    [Fact]
    public void Records_and_maps_become_queries_that_nobody_can_change()
    {
        Assert.Equal("http://h/p?a=1&b=&d=x%26y%3D1%20%23&e=1.5", UrlUtil.GetRequestString("http://h/p", new Query()));
        Assert.Equal("u?a=1&c=%E9%B1%BC", UrlUtil.GetRequestString("u", new Dictionary<string, string?> { ["a"] = "1", ["b"] = null, ["c"] = "鱼" }));
    }

    [Theory]
    [InlineData("https://h:8443/a?b=1", "h", 8443, "/a?b=1")]
    [InlineData("https://h/a", "h", 443, "/a")]
    [InlineData("http://h/", "h", 80, "/")]
    [InlineData("http://h", "h", 80, "/")]
    public void Addresses_are_taken_apart(string url, string host, int port, string path)
    {
        UrlUtil.ParseUrl(url, out var h, out var p, out var rest);
        Assert.Equal((host, port, path), (h, p, rest));
    }

    [Fact]
    public void Streams_read_what_they_write()
    {
        var output = new DataOutputStream();
        output.WriteByte(200);
        output.WriteShort(-2);
        output.WriteInt(int.MinValue);
        output.WriteULong(0x8000000000000001);
        output.WriteFloat(1.5f);
        output.WriteDouble(-0.1);
        output.WriteString("鱼ab", 4);
        output.WriteEmpty(2);
        output.WriteSByte(-1);
        var bytes = output.ToByteArray();
        Assert.Equal(1 + 2 + 4 + 8 + 4 + 8 + 4 + 2 + 1, bytes.Length);

        var input = new DataInputStream(bytes, 0);
        Assert.Equal((200, -2, int.MinValue, 0x8000000000000001, 1.5f, -0.1), (input.ReadByte(), input.ReadShort(), input.ReadInt(), input.ReadULong(), input.ReadFloat(), input.ReadDouble()));
        Assert.Equal("鱼a", input.ReadString(4));
        input.ReadEmpty(2);
        Assert.Equal(-1, input.ReadSByte());
        // Past the end.
        Assert.Equal((255, -1, ""), (input.ReadByte(), input.ReadInt(), input.ReadString(3)));
        input.RelocatePosition(bytes.Length - 1);
        Assert.Equal(0xFFFFFFFF, input.ReadUInt());

        output.RelocatePosition(0);
        output.WriteInt(1);
        Assert.Equal("01000000", Convert.ToHexString(output.ToByteArray(), 0, 4));
        Assert.Equal(bytes.Length, output.ToByteArray().Length);
    }

    [Fact]
    public void Texts_become_digits_and_return()
    {
        using var log = new LogWatch();
        Assert.Equal("C3A9", HexUtil.EncodeHex("é"));
        Assert.Equal("é", HexUtil.DecodeHex("c3a9"));
        Assert.Equal("", HexUtil.DecodeHex("c3a"));
        Assert.DoesNotContain("c3a", log.Text);
        Assert.Equal([0xAB], new DefaultHttpDataPack().unPack("abC"));
        Assert.Equal(0x04030201, LuaDispatcherUtil.HostToNetworkOrder(0x01020304));
    }
}
