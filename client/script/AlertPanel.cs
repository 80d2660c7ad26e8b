/*
 * Builds message boxes for the script side, which does the drawing. Each public ShowMessage method
 * fills a LuaUIAlertMessage and passes it to Show, the one way out to the scripts. The methods
 * differ in the button type they set, the callbacks they carry and whether the box goes on top.
 * The two exit variants supply their own close callback, which sends an inside message telling the
 * client to quit or return to login.
 */
namespace Client;

public delegate void UIMessageCallBack();

/// What a message box shows; scripts read it and draw the box.
public sealed class LuaUIAlertMessage
{
    /// 0 no button, 1 close, 2 confirm and cancel.
    public int iMsgType;
    /// In seconds; 0 leaves it to the scripts.
    public float fShowTime;
    public string strTitle = "", strContent = "", strConfirm = "", strCancel = "", strClose = "";
    /// "Don't show this again", where there is such a choice.
    public string strNoMoreOption = "";
    /// <summary>
    /// Which ones are set depends on the type: callBackClose goes with types 0 and 1,
    /// callBackConfirm and callBackCancel with type 2. Any of them may be null, so the reader has
    /// to check before calling.
    /// </summary>
    public UIMessageCallBack? callBackConfirm, callBackCancel, callBackClose, callBackNoMoreOption;
    /// Above all other windows.
    public bool showTop;
}

/// The client's message boxes.
public sealed class ZERER_LuaUIAlertPanel : Singleton<ZERER_LuaUIAlertPanel>
{
    /// <summary>
    /// Must stay a constant, because the methods below use it as a default parameter value.
    /// </summary>
    const string Title = "温馨提示";
    /// <summary>
    /// Sent as the payload of the quitGame message, so these numbers have to agree with what its
    /// receiver expects.
    /// </summary>
    const int QuitGame = 0, ReturnToLogin = 1;

    public bool m_bInit;

    public void Init() => m_bInit = true;

    public void ShowMessage(string strContent, float fShowTime = 0, UIMessageCallBack? callBackClose = null, bool showTop = false) =>
        Show(new LuaUIAlertMessage { strTitle = Title, strContent = strContent, fShowTime = fShowTime, callBackClose = callBackClose, showTop = showTop });

    /// <summary>
    /// Showing the box quits nothing by itself: the quit message is sent only when the scripts call
    /// callBackClose. The type stays 0, so there is no button to label.
    /// </summary>
    public void ShowMessageExit(string strContent, float fShowTime = 0) =>
        Show(new LuaUIAlertMessage { strTitle = Title, strContent = strContent, fShowTime = fShowTime, callBackClose = () => Quit(QuitGame), showTop = true });

    /// <summary>
    /// Unlike ShowMessageExit it doesn't ask to be above all other windows.
    /// </summary>
    public void ShowMessageExitToLogin(string strContent, float fShowTime = 0) =>
        Show(new LuaUIAlertMessage { strTitle = Title, strContent = strContent, fShowTime = fShowTime, callBackClose = () => Quit(ReturnToLogin) });

    public void ShowMessageNoButton(string strContent, UIMessageCallBack? callBackClose = null, float fShowTime = 0, string strTitle = Title,
        string strNoMoreOption = "", UIMessageCallBack? callBackNoMoreOption = null, bool showTop = false) =>
        Show(new LuaUIAlertMessage
        {
            strTitle = strTitle, strContent = strContent, fShowTime = fShowTime, callBackClose = callBackClose,
            strNoMoreOption = strNoMoreOption, callBackNoMoreOption = callBackNoMoreOption, showTop = showTop,
        });

    /// <summary>
    /// Callback and time are required here, which keeps the two overloads apart: a number as fourth
    /// argument selects this one, a string there is the title of the other.
    /// </summary>
    public void ShowMessageOneButton(string strContent, string strClose, UIMessageCallBack? callBackClose, float fShowTime, string strTitle = Title,
        string strNoMoreOption = "", UIMessageCallBack? callBackNoMoreOption = null, bool showTop = false) =>
        Show(new LuaUIAlertMessage
        {
            iMsgType = 1, strTitle = strTitle, strContent = strContent, strClose = strClose, fShowTime = fShowTime, callBackClose = callBackClose,
            strNoMoreOption = strNoMoreOption, callBackNoMoreOption = callBackNoMoreOption, showTop = showTop,
        });

    public void ShowMessageOneButton(string strContent, string strClose, UIMessageCallBack? callBackClose = null, string strTitle = Title,
        string strNoMoreOption = "", UIMessageCallBack? callBackNoMoreOption = null, bool showTop = false) =>
        ShowMessageOneButton(strContent, strClose, callBackClose, 0, strTitle, strNoMoreOption, callBackNoMoreOption, showTop);

    /// <summary>
    /// Leaves callBackClose null, so a caller that gives a show time hears only of confirm and
    /// cancel, and of the no-more option if it passed a callback for that.
    /// </summary>
    public void ShowMessageTwoButton(string strContent, string strConfirm, UIMessageCallBack? callBackConfirm, string strCancel, UIMessageCallBack? callBackCancel,
        float fShowTime, string strTitle = Title, string strNoMoreOption = "", UIMessageCallBack? callBackNoMoreOption = null, bool showTop = false) =>
        Show(new LuaUIAlertMessage
        {
            iMsgType = 2, strTitle = strTitle, strContent = strContent, strConfirm = strConfirm, strCancel = strCancel, fShowTime = fShowTime,
            callBackConfirm = callBackConfirm, callBackCancel = callBackCancel,
            strNoMoreOption = strNoMoreOption, callBackNoMoreOption = callBackNoMoreOption, showTop = showTop,
        });

    /// <summary>
    /// The 0 passed on fits only the float parameter, so the call reaches the overload above and
    /// not this one again.
    /// </summary>
    public void ShowMessageTwoButton(string strContent, string strConfirm, UIMessageCallBack? callBackConfirm, string strCancel, UIMessageCallBack? callBackCancel = null,
        string strTitle = Title, string strNoMoreOption = "", UIMessageCallBack? callBackNoMoreOption = null, bool showTop = false) =>
        ShowMessageTwoButton(strContent, strConfirm, callBackConfirm, strCancel, callBackCancel, 0, strTitle, strNoMoreOption, callBackNoMoreOption, showTop);

    static void Show(LuaUIAlertMessage message) => LuaGlobalFunc.CSharpShowMessage(message);
    /// <summary>
    /// The receiver gets the number as a one-element array, so a change of this shape must be made
    /// on both sides.
    /// </summary>
    static void Quit(int how) => InsideMsgUtil.SendInsideMsg("quitGame", new[] { how });
}
