namespace Client;

/// Stands in the place of the connection to the battle server: whatever is sent goes to the mode's script, inside the call.
public class LocalDispatcher(LocalGameMain main) : IDispatcher
{
    protected LocalGameMain? main = main;

    public bool Connect(string strHost, uint iPort, Action? callBack = null) => true;
    public bool Connect(string strUrl, string strBakUrl) => true;
    public void ChangeConnect(string strHost, uint iPort, string strIntranetHost, uint iIntranetPort) { }
    public void ChangeConnect(string strUrl, string strBakURL) { }

    public virtual int SendMsg(object obj, int bType)
    {
        if (main != null) main.HandleInterceptObjMsg(obj, bType);
        return 0;
    }

    public virtual int SendMsg(List<object> objs, int bType)
    {
        if (main != null) main.HandleInterceptObjListMsg(objs, bType);
        return 0;
    }

    public int SendMsg(object obj, int bType, string otherData) => SendMsg(obj, bType);
    public int SendMsg(object obj, int bType, string otherData, int iTimeOut, int iReplayTime) => SendMsg(obj, bType);
    public int SendMsg(object obj, int bType, int iTimeOut, bool showWait) => SendMsg(obj, bType);
    public int SendMsg(List<object> objs, int bType, string otherData) => SendMsg(objs, bType);
    public int SendMsg(List<object> objs, int bType, string otherData, int iTimeout, int iReplayTime) => SendMsg(objs, bType);

    public void LockMsg() { }
    public void LockMsgType(List<int> msgTypes) { }
    public void UnlockMsg() { }
    public void Close() { }
    public bool IsConnect() => false;
    public bool IsProxy() => false;
    public void SetProxyServerInfo(List<string> proxyIp, List<uint> proxyPort, string aimIp, uint aimPort) { }
    public Decompression? GetMsg() => null;
    public SocketStatusInfo? GetSocketStatus() => null;
}

// Each mode's has a name of its own, and tells which scene it speaks to.

public sealed class BattleGuideDispatcher(BattleGuideGameMain game) : LocalDispatcher(game)
{
    public BattleGuideGameMain? mBattleGuideGameMain { get => main as BattleGuideGameMain; set => main = value; }
}

public sealed class TeamUpBattleGuideDispatcher(TeamUpBattleGuideGameMain game) : LocalDispatcher(game)
{
    public TeamUpBattleGuideGameMain? mTeamUpBattleGuideGameMain { get => main as TeamUpBattleGuideGameMain; set => main = value; }
}

public sealed class RoleExperienceDispatcher(RoleExperienceGameMain game) : LocalDispatcher(game)
{
    public RoleExperienceGameMain? mRoleExperienceGameMain { get => main as RoleExperienceGameMain; set => main = value; }
    public void SetChanllengeBossGameMain(RoleExperienceGameMain? game) => main = game;
}

public sealed class ChallengeBossDispatcher(ChallengeBossGameMain game) : LocalDispatcher(game)
{
    public ChallengeBossGameMain? mChallengeBossGameMain { get => main as ChallengeBossGameMain; set => main = value; }
    public void SetChanllengeBossGameMain(ChallengeBossGameMain? game) => main = game;
}
