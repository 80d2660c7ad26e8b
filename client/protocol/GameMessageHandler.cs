namespace Client;

/// Base of the message handlers: the session's records in their battle forms. Whoever saw them once keeps them.
public abstract class GameMessageHandler
{
    protected ZERER_GameTableItem? tempTableItem;
    protected ZERER_GamePlayerNode? tempPlayerNode;
    protected ZERER_GameGlobalParam? globalParamTemp;

    public ZERER_GameTableItem? tableItem => tempTableItem ??= GDUtil.tableItem as ZERER_GameTableItem;
    public ZERER_GamePlayerNode? myPlayerNode => tempPlayerNode ??= GDUtil.myPlay as ZERER_GamePlayerNode;
    public ZERER_GameGlobalParam? globalParam => globalParamTemp ??= GDUtil.globalParams as ZERER_GameGlobalParam;
}
