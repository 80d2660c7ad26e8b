using System.Security.Cryptography;
using System.Text;
using WebRequest = Engine.WebRequest;

namespace Client;

/// Asks an HTTP-DNS service for the addresses of the endpoint, under DES.
/// The channel is reported as linked when the answer is there, or after 2 seconds without one.
public sealed partial class HttpDispatcher
{
    /// The service's address and the account's key of 8 characters; settings. Without them nobody is asked.
    internal static string DnsUrl = "", DnsKey = "";
    const int DnsAccount = 24;

    public bool m_bUseDPlus = true;
    public List<string> m_lisDplusIPS = [];

    public void GetDPlusIPArr()
    {
        m_lisDplusIPS.Clear();
        CancelDelayedCalls(nameof(CheckDPlusLink));
        DelayCall(nameof(CheckDPlusLink), 2);
        if (DnsUrl != "" && DesEcbPKCS7Encrypt(DnsKey, Host) is { Length: > 0 } name) StartRoutine(AskForAddresses(name));
    }

    System.Collections.IEnumerator AskForAddresses(string name)
    {
        using var request = WebRequest.Get($"{DnsUrl}/d?dn={name}&id={DnsAccount}");
        yield return request.Finished;
        if (m_lisDplusIPS.Count > 0) yield break;
        if (!request.Succeeded)
        {
            Log.Info("GetDPlusIPArr error:" + request.Error);
            m_lisDplusIPS.Add(Host);
        }
        else
        {
            try { m_lisDplusIPS.AddRange(DesEcbPKCS7Decrypt(request.Text.Trim(), DnsKey).Split(';').Where(part => part.Length > 8)); }
            catch (Exception e) when (e is CryptographicException or FormatException)
            {
                Log.Warn("res: " + e.Message);
                m_lisDplusIPS.Add(Host);
            }
        }
        CancelDelayedCalls(nameof(CheckDPlusLink));
        Tell(SocketStatusInfo.SOCKET_LINK_SUCCESS, m_strURL);
        Log.Info("SOCKET_LINK_SUCCESS");
    }

    public void CheckDPlusLink()
    {
        if (m_lisDplusIPS.Count > 0) return;
        m_lisDplusIPS.Add(Host);
        Tell(SocketStatusInfo.SOCKET_LINK_SUCCESS, m_strURL);
    }

    public string? GetDplusIp() => m_lisDplusIPS.Count == 0 ? null : m_lisDplusIPS[new Random(Time.Now.Second).Next(m_lisDplusIPS.Count)];

    /// Lower-case digits; "" when the key is none.
    public static string DesEcbPKCS7Encrypt(string key, string str)
    {
        try
        {
            using var des = Des(key);
            return Convert.ToHexStringLower(des.EncryptEcb(Encoding.UTF8.GetBytes(str), PaddingMode.PKCS7));
        }
        catch (Exception e) when (e is CryptographicException or ArgumentException)
        {
            Log.Error($"DesEcbPKCS7Encrypt {str}: {e.Message}");
            return "";
        }
    }

    public static string DesEcbPKCS7Decrypt(string stringToDecrypt, string sKey)
    {
        if (stringToDecrypt.Length < 10) return "";
        using var des = Des(sKey);
        return Encoding.UTF8.GetString(des.DecryptEcb(Convert.FromHexString(stringToDecrypt), PaddingMode.PKCS7));
    }

    static DES Des(string key)
    {
        var des = DES.Create();
        des.Key = Encoding.UTF8.GetBytes(key);
        return des;
    }
}
