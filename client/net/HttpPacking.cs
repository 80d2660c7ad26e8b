using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;

namespace Client;

// How a request of the HTTP game channel becomes text: record, head, signature, hexadecimal digits.

/// The first fields of every request record.
public class RPGMsgHeadDef
{
    public int iMsgType, iUserID;
    [My(32)] public string szUserToken = "";
}

/// Who asks, as the signed packet says it.
public class NewLBMsgHeadDef
{
    public int iUserID;
    [My(32)] public string szUserToken = "";
}

/// What is asked, when and from where.
public class TempArray
{
    public int msgType, timestamp;
    [My(40)] public string szMac = "";
    public int iPlatform, iAgentID;
    [My(16)] public string szVersion = "";
}

public class RPG_POOK_HEAD
{
    public int msgType, timeStamp;
}

public sealed class HttpLogicDataPackDefault(int iUserID = 0, string szUserToken = "") : ILogicDataPack
{
    const int HeadSize = 40;

    public void Pack(byte[] pData, int iMsgType)
    {
        var head = XConvert.ToByte(new RPGMsgHeadDef { iMsgType = iMsgType, iUserID = iUserID, szUserToken = szUserToken })!;
        head.CopyTo(pData.AsSpan(0, HeadSize));
    }

    /// Replies carry no type: they go by their request.
    public int UnPack(byte[] pData) => 0;
}

/// Signs: digest, information, user and the record without its head.
public sealed class HttpAesDecMD5 : IAesDec
{
    public const int SIGN_LEN = 32, MSGTYPE_LEN = 4, TIMESTAMP_LEN = 4;
    const int HeadSize = 40;

    /// The salt that the web service mixes into the same digest: 18 characters, a setting.
    public static string KEY = "";

    public byte[] Encrypt(byte[] data)
    {
        var info = new TempArray
        {
            msgType = BinaryPrimitives.ReadInt32LittleEndian(data),
            timestamp = Now,
            szMac = CenterServerManage.mac,
            iPlatform = CenterServerManage.m_iLoginType,
            iAgentID = AppSetting.clientSetting?.agentID ?? 0,
            szVersion = CenterServerManage.handleMsgVersion,
        };
        var user = new NewLBMsgHeadDef { iUserID = ZERER_GlobalData.m_iUserId, szUserToken = ZERER_GlobalData.m_szUserToken };
        return Sign([.. XConvert.ToByte(info)!, .. XConvert.ToByte(user)!, .. data.AsSpan(HeadSize)]);
    }

    public byte[] Decrypt(byte[] data) => data;
    public bool IsEnc() => true;
    public bool IsDec() => false;

    /// A request to reset the password, ready to be sent.
    public static string Encrypt(RPG_ResetPwdReqDef obj) =>
        HexUtil.GetHexString(Sign([.. XConvert.ToByte(new RPG_POOK_HEAD { msgType = 1005, timeStamp = Now })!, .. XConvert.ToByte(obj)!]));

    static byte[] Sign(byte[] packet)
    {
        var digest = MD5.HashData([.. packet, .. Encoding.ASCII.GetBytes(KEY)]);
        return [.. Encoding.ASCII.GetBytes(Convert.ToHexStringLower(digest)), .. packet];
    }

    static int Now => (int)new DateTimeOffset(Time.UtcNow).ToUnixTimeSeconds();
}

/// Two upper-case digits a byte.
public class DefaultHttpDataPack : IHttpDataPack
{
    public string Pack(byte[] bytes) => Convert.ToHexString(bytes);

    /// Digits of either case; an odd last one is ignored, and what is no digit counts as 0.
    public byte[] unPack(string data)
    {
        var bytes = new byte[data.Length / 2];
        for (var i = 0; i < bytes.Length; i++) bytes[i] = (byte)(HexUtil.ToDigit(data[2 * i]) << 4 | HexUtil.ToDigit(data[2 * i + 1]));
        return bytes;
    }
}

public sealed class HttpDataPackDefault : DefaultHttpDataPack;

/// Hexadecimal text for scripts: of plain texts, and of requests as the HTTP game channel would send them.
public static class HexUtil
{
    public static ILogicDataPack m_logicDataPack = new HttpLogicDataPackDefault();
    public static IAesDec m_aesDec = new HttpAesDecMD5();
    public static IHttpDataPack m_httpDataPack = new HttpDataPackDefault();

    public static string GetHexString(object obj, int iType)
    {
        if (!XConvert.TryToByte(obj, out var bytes)) return "";
        m_logicDataPack.Pack(bytes!, iType);
        return GetHexString(m_aesDec.Encrypt(bytes!));
    }

    public static string GetHexString(byte[] bytes) => m_httpDataPack.Pack(bytes);

    public static string EncodeHex(string? str) => Convert.ToHexString(Encoding.UTF8.GetBytes(str ?? ""));

    public static string DecodeHex(string? str)
    {
        str ??= "";
        if (str.Length % 2 == 0) return Encoding.UTF8.GetString(m_httpDataPack.unPack(str));
        Log.Error($"decode hex: {str.Length} digits");
        return "";
    }

    public static byte ToDigit(char ch) => char.IsAsciiHexDigit(ch) ? (byte)(ch <= '9' ? ch - '0' : (ch | 0x20) - 'a' + 10) : (byte)0;

    [ResetStatics]
    static void Reset() => (m_logicDataPack, m_aesDec, m_httpDataPack) = (new HttpLogicDataPackDefault(), new HttpAesDecMD5(), new HttpDataPackDefault());
}
