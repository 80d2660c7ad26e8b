namespace Tests;

public class XConvertTests
{
    public class Wide { public byte a; public long b; }
    public class Odd { public byte a; [My(5)] public string t = "as made"; public ushort c; }
    public class Pair { public byte a, b; }
    public class Outer { public byte a; public Wide? inside; [My(2)] public Odd[]? many; public float f; [My(2)] public short[]? s; }
    public class Plain { public byte a; public bool no; public int b; }

    [Fact]
    public void Fields_lie_at_multiples_of_their_size()
    {
        Assert.Equal("01000000000000000200000000000000", Hex(new Wide { a = 1, b = 2 }));
        Assert.Equal("0161620000000300", Hex(new Odd { a = 1, t = "ab", c = 3 }));
        Assert.Equal("0102", Hex(new Pair { a = 1, b = 2 }));
        Assert.Equal(9, XConvert.ToObject<Outer>(XConvert.ToByte(new Outer { many = [new() { c = 9 }, new()] })!).many![0].c);
        // 8 + 16 for the wide one, 2 x 8 for the odd ones, 4 + 4, and 0 behind: a multiple of 8.
        Assert.Equal(48, XConvert.GetObjectSize<Outer>());
    }

    [Fact]
    public void A_record_comes_back_as_it_went()
    {
        var sent = new Outer { a = 200, inside = new() { a = 7, b = long.MinValue }, many = [new() { t = "鱼", c = 1 }, new() { t = "", c = 65535 }], f = 1.5f, s = [-1, 2] };
        var bytes = XConvert.ToByte(sent)!;
        var offset = 3;
        var got = XConvert.ToObject<Outer>([1, 2, 3, .. bytes, 4], ref offset, true);
        Assert.Equal(3 + bytes.Length, offset);
        Assert.Equal((200, 7, long.MinValue, 1.5f, "鱼", 65535, -1), (got.a, got.inside!.a, got.inside.b, got.f, got.many![0].t, got.many[1].c, got.s![0]));
        Assert.Equal("as made", got.many[1].t); // an empty text leaves what the constructor gave
    }

    [Theory]
    [InlineData("abcde", "6162636465", "abcde")]
    [InlineData("abcdefgh", "6162636465", "abcde")]
    [InlineData("ab鱼鱼", "6162E9B1BC", "ab鱼")]
    [InlineData("a\0b", "6100620000", "a")]
    public void Texts_are_cut_to_their_size(string text, string hex, string back)
    {
        var bytes = XConvert.ToByte(new Odd { t = text })!;
        Assert.Equal(hex, Convert.ToHexString(bytes, 1, 5));
        Assert.Equal(back, XConvert.ToObject<Odd>(bytes).t);
    }

    [Fact]
    public void A_record_that_cannot_be_written_is_no_message()
    {
        using var log = new LogWatch();
        var wrong = new UdpShotReqDef { cMsgType = 5, usBetValue = 100, cTmp = new byte[7] };
        Assert.False(XConvert.TryToByte(wrong, out var stump));
        Assert.Equal(20, stump!.Length);
        Assert.Contains("UdpShotReqDef::cTmp not match array length !", log.Text);

        Assert.False(XConvert.TryToByte(new Plain { a = 1 }, out stump));
        Assert.Equal([1], stump);
        Assert.Contains("Plain::no not support typeof Boolean", log.Text);
        Assert.Null(XConvert.ToByte(new object()));
        Assert.Null(XConvert.Join([new Pair(), wrong]));
    }

    [Fact]
    public void Reading_never_leaves_the_buffer()
    {
        Assert.Throws<RecordException>(() => XConvert.ToObject<Wide>(new byte[15]));
        Assert.Throws<RecordException>(() => XConvert.ParseObject(new UdpShotReqDef { cTmp = new byte[9] }, new byte[28]));
        foreach (var at in new[] { -1, 9, int.MaxValue })
        {
            var offset = at;
            Assert.Throws<RecordException>(() => XConvert.ToObject<Wide>(new byte[8], ref offset, true));
        }
        // What pads a record may be missing.
        Assert.Equal(2, XConvert.ToObject<PlayerInfoNoticeDef>([3, 0, 0xE, 0xFE, 0, 0, 0, 0, 2, 0]).cPlayerNum);
    }

    [Fact]
    public void A_json_reply_is_as_long_as_it_says()
    {
        byte[] bytes = [1, 0, 0, 0, 5, 0, 0, 0, .. "{ok:}"u8, 99];
        var offset = 0;
        Assert.Equal("{ok:}", XConvert.ToObject<HandleMsgJsonRes>(bytes, ref offset, true).jsonStr);
        Assert.Equal(13, offset);
        bytes[4] = 7;
        Assert.Throws<RecordException>(() => XConvert.ToObject<HandleMsgJsonRes>(bytes));
        bytes[7] = 0x80;
        Assert.Throws<RecordException>(() => XConvert.ToObject<HandleMsgJsonRes>(bytes));
    }

    [Fact]
    public void Halves_make_a_whole()
    {
        Assert.Equal(0x5566778811223344, XConvert.ChangeHighAndLow(0x11223344, 0x55667788, false));
        Assert.Equal(unchecked((long)0x8877665544332211), XConvert.ChangeHighAndLow(0x11223344, 0x55667788, true));
    }

    class Own : ICustomMessage
    {
        public byte kind;
        public uint value;

        public void Parse(byte[] buffer, int unAlignOffset, ref int offset, ref int alignment, bool needAlign)
        {
            XConvert.ParseValueCustom(ref kind, buffer, unAlignOffset, ref offset, ref alignment, needAlign, 8);
            XConvert.ParseValueCustom(ref value, buffer, unAlignOffset, ref offset, ref alignment, needAlign, 8);
        }
    }

    [Fact]
    public void A_record_may_read_itself()
    {
        var own = new Own();
        var offset = 1;
        XConvert.ToObjectCustom(own, [0, 9, 0, 0, 0, 1, 2, 3, 4, 5], ref offset, true);
        Assert.Equal((9, 0x04030201u, 9), (own.kind, own.value, offset));

        var shot = new UdpShotReqDef { cShotID = 77, usBetValue = 5, cTmp = [1, 2, 3, 4, 5, 6, 7, 8] };
        var read = new UdpShotReqDef();
        XConvert.ToObjectCustom(read, XConvert.ToByte(shot)!);
        Assert.Equal((77, 5u, 8), (read.cShotID, read.usBetValue, read.cTmp[7]));
    }

    static string Hex(object record) => Convert.ToHexString(XConvert.ToByte(record)!);
}
