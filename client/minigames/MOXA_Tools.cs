using System.Collections;

namespace Client;

/// What the mini-game's scene does for those who have no routine of their own: delays, locked messages, a late saving.
/// The scene carries one; without it no round begins.
public sealed class MOXA_Tools : Component
{
    static MOXA_Tools? first;

    /// The first one created.
    public static MOXA_Tools? m_instance => first.Live;

    public override void OnCreate()
    {
        if (first == null) first = this;
    }

    public void WaitForSec(float sec, Action cb) => StartRoutine(WaitForSec1(sec, cb));

    IEnumerator WaitForSec1(float sec, Action cb)
    {
        yield return new WaitSeconds(sec);
        cb();
    }

    // ---- messages that wait

    static IDispatcher? Main => DispatcherUtil.GetDispatcher(GDUtil.globalParams?.m_strKey ?? "");

    public void LockMainMsg()
    {
        if (GDUtil.globalParams is MOXA_GameGlobalParams mine) Main?.LockMsgType(mine.m_lisLockMsgType);
    }

    public void LockMainMsgTimer(float sec)
    {
        LockMainMsg();
        WaitForSec(sec, UnLockMsg);
    }

    public void LockMsgTimer(float sec) => LockMainMsgTimer(sec);
    public void UnLockMsg() => Main?.UnlockMsg();

    // ---- saving

    public void StartSaveDataCor() => StartRoutine(SaveDataCor());

    static IEnumerator SaveDataCor()
    {
        if (!MOXA_GameGlobalParams.bLinkServer) MOXA_GameUIMediator.GetInstnace().ReConnect();
        while (!MOXA_GameGlobalParams.bLinkServer) yield return null;
        DispatcherUtil.SendMsg(MOXA_Msg.SAVE_INFO_REQ, new SaveUserInfoReq());
    }

    [ResetStatics]
    static void Reset() => first = null;
}
