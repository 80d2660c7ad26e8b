/*
 * Chooses between two identity forms when the panel is displayed, or skips both if a real name is
 * already known. The normal form is checked locally and then leads straight to OnVerifyIdSuccess,
 * while the other button only asks the SDK to open its own check. Success hides the panel and
 * tells the tutorial guide to go on.
 */
namespace Client;

/// The identity form of the tutorial, after a channel's login the channel's own. What the player writes here is looked at
/// for its form and goes nowhere: it verifies nobody.
public sealed class MOXA_VerifyIdCheck : SingletonPanel<MOXA_VerifyIdCheck>
{
    [NotAuthored] public int curActTab;
    public UIWidget objSDKVerify = null!, objNormalVerify = null!;
    public InputField InputFields = null!, InputFieldsId = null!;
    public UIButton btn_normalVerify = null!, btn_start = null!;

    static MOXA_MainGuide? Guide => MOXA_GameView.GetInstance()?.m_gameMianGuide.Live;

    public override void Display()
    {
        base.Display();
        UtilityReportEvent.ReportEvent("click_identity");
        // The SDK login is asked first, so a known name does not skip the SDK form.
        if (ZERER_GlobalData.m_iSdkLogin == 1) ShowSDKVerifyId();
        else if (ZERER_GlobalData.m_szRealName == "") ShowNormalVerifyId();
        else OnVerifyIdSuccess();
    }

    public void ShowSDKVerifyId() => ShowForm(ofSdk: true);
    public void ShowNormalVerifyId() => ShowForm(ofSdk: false);

    void ShowForm(bool ofSdk)
    {
        objSDKVerify.gameObject.SetActive(ofSdk);
        objNormalVerify.gameObject.SetActive(!ofSdk);
    }

    public override void OnClick(GameObject go)
    {
        if (go == btn_normalVerify.gameObject) OnConfirmNormalVerifyId();
        else if (go == btn_start.gameObject) OnConfirmSDKVerifyId();
    }

    public void OnConfirmNormalVerifyId()
    {
        Log.Error("普通按钮点击！！");
        if (CheckAllInput()) StartNormalVerifyID();
    }

    public bool CheckAllInput()
    {
        // The name is tested before the number, and the first failure ends the check, so one
        // message appears at a time.
        if (InputFields.text == "") return Refuse("真实姓名不能为空");
        return UtilityAccountInfoFormatChecker.CheckIdCode(InputFieldsId.text) || Refuse("身份证号格式错误");
    }

    /// <summary>
    /// Returns false so that a check can show its message and fail in one expression.
    /// </summary>
    bool Refuse(string why)
    {
        MOXA_MessageBox.Show(transform.Parent.Live?.gameObject, why, 0, MOXA_MessageBox.TYPE.MSG_BOX_OK, null, 0);
        return false;
    }

    public void StartNormalVerifyID()
    {
        UtilityReportEvent.ReportEvent("click_identity_Submit");
        OnVerifyIdSuccess();
    }

    /// The answer comes through the mini-game's mediator.
    public void OnConfirmSDKVerifyId()
    {
        Log.Error("SDK按钮点击！！");
        UtilityReportEvent.ReportEvent("click_identity_Submit");
        // Without an initialised SDK the click is reported and nothing more happens.
        if (RPG_SdkManager.Get()?.GetSDK() is { } sdk && sdk.IsSDKInitiated()) sdk.ManuallyCallVerifyIdCheck();
    }

    /// <summary>
    /// Also reached from Display when the name is known. Without a live guide the panel still hides
    /// and reports.
    /// </summary>
    public void OnVerifyIdSuccess()
    {
        Hide();
        UtilityReportEvent.ReportEvent("identity_auth");
        Guide?.CallLuaVerifyOk();
    }

    public void goBattleGuide()
    {
        UtilityReportEvent.ReportEvent("MOXA_goBattleGuide");
        ResLoader.LoadLobby();
    }
}
