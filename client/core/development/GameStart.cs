/*
 * Lets a tester type in a server, an account and a room, and enters that room without the normal
 * login. OnEnable refills the fields from the last attempt. Go saves them, sets up the
 * connection's static parameters and asks the test web service for a token. OnAnswer checks the
 * reply, copies token and address into the shared session state and loads the game scene.
 */
using System.Globalization;

namespace Client;

/// A panel to enter a room of a test server by hand. The login's debug window leads here.
public sealed class GameStart : Component
{
    /// Where tokens come from. The panel proposes a room server on the same machine.
    static string TestWebUrl => BuiltIn.Text("testServer")?.Trim() ?? "";
    /// <summary>
    /// Empty when no absolute address is configured, which leaves the proposed server field blank.
    /// </summary>
    static string TestServer => Uri.TryCreate(TestWebUrl, UriKind.Absolute, out var web) ? web.Host : "";

    public InputField ipInput, portInput, userIdInput, passwordInput, roomIdInput;
    public Text errorTxt;
    public Button imgConfirmButton;

    /// <summary>
    /// The shape of the service's reply. A res of 0 means success; otherwise error holds the text
    /// to show.
    /// </summary>
    public sealed class GetRpgBundleInfo
    {
        public int res;
        public string bundleKey = "", userToken = "", error = "";
    }

    public override void OnCreate() => imgConfirmButton.onClick.AddListener(Go);

    public override void OnEnable()
    {
        ipInput.text = PlayerPrefsUtil.GetString("test_login_ip", TestServer);
        portInput.text = PlayerPrefsUtil.GetString("test_login_port", "42000");
        userIdInput.text = PlayerPrefsUtil.GetString("test_login_userid");
        // Stored through ProtectedText.Protect in Go, so it has to be read back through its
        // counterpart.
        passwordInput.text = ProtectedText.Read(PlayerPrefsUtil.GetString("test_login_password"));
        roomIdInput.text = PlayerPrefsUtil.GetString("test_login_roomid", "65");
    }

    void Go()
    {
        // Saved before the request goes out, so a failed attempt is also offered again next time.
        PlayerPrefsUtil.SetString("test_login_ip", ipInput.text);
        PlayerPrefsUtil.SetString("test_login_port", portInput.text);
        PlayerPrefsUtil.SetString("test_login_userid", userIdInput.text);
        PlayerPrefsUtil.SetString("test_login_password", ProtectedText.Protect(passwordInput.text));
        PlayerPrefsUtil.SetString("test_login_roomid", roomIdInput.text);
        // Has to come before the request, whose address contains the BUNDLE_VERSION set here.
        SetParameters();
        LorqRpgConnect.Prepare();
        CenterServerManage.LoadConfig();
        // User id and password are escaped because a character such as & would otherwise end the
        // value early.
        HttpUtil.Get($"{TestWebUrl}data/getTestRpgBundleInfo.do?userId={Uri.EscapeDataString(userIdInput.text)}&password={Uri.EscapeDataString(passwordInput.text)}"
            + $"&bundleVersion={LorqRpgConnect.BUNDLE_VERSION}&platform={Platform.GetPlatformType()}", OnAnswer);
    }

    static void SetParameters()
    {
        LorqRpgConnect.RUN_TYPE = 2;
        LorqRpgConnect.AGENT_ID = 1000000;
        LorqRpgConnect.VERSION = "2.5.0.0";
        LorqRpgConnect.VERSION_CODE = 2500;
        LorqRpgConnect.BUNDLE_VERSION = "1500";
        LorqRpgConnect.ROOM_MIN_GUN_BET = 300;
        LorqRpgConnect.ROOM_MAX_GUN_BET = 10000;
        LorqRpgConnect.TELFARE_ENABLE = LorqRpgConnect.CHAT_ENABLE = true;
        LorqRpgConnect.CHAT_VIP = 4;
        LorqRpgConnect.PPPY_EXTRA_GOLD = 0;
    }

    void OnAnswer(int code, string text)
    {
        // The reply comes later, when the panel may already have been destroyed and its text field
        // can't be used.
        if (this == null) return;
        if (code != 0)
        {
            errorTxt.text = $"GameStart Error:{code}";
            return;
        }
        // Rejects both a reply that gives no object and one whose res isn't 0. In that branch
        // answer is not assigned, so the text is read once more for its error, which is empty if
        // there was no object.
        if (JsonUtil.DeserializeObject<GetRpgBundleInfo>(text) is not { res: 0 } answer)
        {
            errorTxt.text = JsonUtil.DeserializeObject<GetRpgBundleInfo>(text)?.error ?? "";
            return;
        }
        // The numbers are checked only here, after the reply, so a port such as abc shows error -1
        // once the service has accepted the account. Nothing shared is changed before all three
        // parse.
        if (!uint.TryParse(portInput.text, CultureInfo.InvariantCulture, out uint port) || !int.TryParse(userIdInput.text, CultureInfo.InvariantCulture, out int user)
            || !int.TryParse(roomIdInput.text, CultureInfo.InvariantCulture, out int room))
        {
            errorTxt.text = "GameStart Error:-1";
            return;
        }
        (ZERER_GlobalData.m_szIp, ZERER_GlobalData.m_iPort, ZERER_GlobalData.m_iUserId, ZERER_GlobalData.m_szUserToken) = (ipInput.text, port, user, answer.userToken);
        (LorqRpgConnect.ROOM_TYPE, LorqRpgConnect.BUNDLE_KEY) = (room, answer.bundleKey);
        // Comes last, so that address, token, room and bundle key are in place when the scene
        // starts.
        LorqRpgConnect.LoadGameScene();
    }
}
