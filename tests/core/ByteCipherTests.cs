namespace Tests;

public class ByteCipherTests
{
    [Fact]
    public void The_key_stream_is_the_one_that_servers_use()
    {
        var data = new byte[300];
        RC4Util.Encrypt(ref data);
        Assert.Equal("ECF3889C3A774CAB", Convert.ToHexString(data, 0, 8));
        Assert.Equal("CD99D22198DF6197", Convert.ToHexString(data, 256, 8));
        Assert.Equal("D1614B9E", Convert.ToHexString(RC4Util.Calculate("钥a", new byte[4])));   // low bytes of the characters, not UTF-8

        RC4Util.Decrypt(ref data);
        Assert.All(data, b => Assert.Equal(0, b));
    }

    [Theory]
    [InlineData(3, 3)]
    [InlineData(0, 10)]
    [InlineData(-1, 10)]
    [InlineData(11, 10)]
    public void Only_the_asked_length_changes(int length, int changed)
    {
        var data = new byte[10];
        RC4Util.Encrypt(ref data, length);
        var whole = RC4Util.Calculate(RC4Util.RC4_KEY, new byte[10]);
        Assert.Equal(whole[..changed], data[..changed]);
        Assert.All(data[changed..], b => Assert.Equal(0, b));
    }

    [Fact]
    public void An_empty_key_leaves_the_data_alone()
    {
        byte[] data = [1, 2, 3];
        Assert.ThrowsAny<ArgumentException>(() => RC4Util.Encrypt("", ref data));
        Assert.Equal([1, 2, 3], data);
    }
}
