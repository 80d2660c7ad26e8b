namespace Client;

/// The records of the running scene: who the player is, who sits where, which servers are spoken to.
/// Each scene has a set of its own, by its name, in classes that it chooses.
public static class GDUtil
{
    static readonly Dictionary<string, FactoryTableItem> _dicTableItem = [];
    static readonly Dictionary<string, FactoryGlobalParams> _dicGlobalParams = [];
    public static readonly Dictionary<string, FactoryPlayerNode> dicPlayerNode = [];

    public static Type? playerClass, tableItemClass, globalParamsClass;
    static string _strLastSceneName = "";

    /// Takes the current scene's set, or starts it anew: all of it unless `bSaveOtherScreen`, else what is of another class.
    public static void init(Type? playerClass, Type? tableItemClass, Type? globalParamsClass, bool bSaveOtherScreen)
    {
        _strLastSceneName = World.Current.Scene.Name;
        Choose(_dicTableItem, tableItemClass, ref GDUtil.tableItemClass, bSaveOtherScreen);
        Choose(_dicGlobalParams, globalParamsClass, ref GDUtil.globalParamsClass, bSaveOtherScreen);
        Choose(dicPlayerNode, playerClass, ref GDUtil.playerClass, bSaveOtherScreen);
    }

    static void Choose<T>(Dictionary<string, T> records, Type? wanted, ref Type? chosen, bool keep) where T : class
    {
        wanted ??= typeof(T);
        if (keep && records.GetValueOrDefault(_strLastSceneName)?.GetType() == wanted) return;
        records[_strLastSceneName] = Make<T>(wanted);
        chosen = wanted;
    }

    static T Make<T>(Type? type) => (T)Activator.CreateInstance(type ?? typeof(T))!;

    /// Null, like the two below, while the scene has no records.
    public static FactoryTableItem tableItem => _dicTableItem.GetValueOrDefault(_strLastSceneName)!;
    public static FactoryGlobalParams globalParams => _dicGlobalParams.GetValueOrDefault(_strLastSceneName)!;

    public static FactoryPlayerNode myPlay
    {
        get => dicPlayerNode.GetValueOrDefault(_strLastSceneName)!;
        set => dicPlayerNode[_strLastSceneName] = value;
    }

    public static ZERER_GamePlayerNode? myPlayerNode => myPlay as ZERER_GamePlayerNode;

    public static Dictionary<string, FactoryTableItem> tableItemAll => _dicTableItem;
    public static Dictionary<string, FactoryGlobalParams> globalParamsAll => _dicGlobalParams;
    public static Dictionary<string, FactoryPlayerNode> myPlayAll => dicPlayerNode;
    public static Type? getPlayerType => playerClass;

    public static void ResetTableItem() => _dicTableItem[_strLastSceneName] = Make<FactoryTableItem>(tableItemClass);
    public static void ResetMyPlay() => dicPlayerNode[_strLastSceneName] = Make<FactoryPlayerNode>(playerClass);

    [ResetStatics]
    static void Reset()
    {
        _dicTableItem.Clear();
        _dicGlobalParams.Clear();
        dicPlayerNode.Clear();
        playerClass = tableItemClass = globalParamsClass = null;
        _strLastSceneName = "";
    }
}

/// The server numbers the seats of a table from 0; on screen the table is turned so that the local player sits at 1.
public static class DealPlayerDataUtil
{
    public static int SChangeC(int serverSeat) => Turn(serverSeat, 1 - GDUtil.myPlay.m_iTableNumExtra);
    public static int CChangeS(int clientSeat) => Turn(clientSeat, GDUtil.myPlay.m_iTableNumExtra - 1);

    static int Turn(int seat, int by)
    {
        var seats = GDUtil.tableItem.GetMaxPlayerNum();
        return ((seat + by) % seats + seats) % seats;
    }
}
