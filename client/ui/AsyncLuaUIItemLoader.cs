namespace Client;

/// A widget on its way to a script. Take the result once, after the wait; a plain object stays with the loader.
public sealed class AsyncLuaUIItemLoader : PooledLoader<AsyncLuaUIItemLoader, LuaBehaviour>
{
    GameObject? mLoadedGameObject;

    public void _Load(LuaTable luaTableType, string? assetName, Transform? parentTrans, Canvas? panelCanvas) =>
        Run(async () => mLoadedObject = await (UIManager.Get()?.LoadWidgetInstanceReturnLuaBehaviourAsync(luaTableType, assetName, parentTrans, panelCanvas) ?? Task.FromResult<LuaBehaviour?>(null)));

    public void _Load(string assetName, Transform? parentTrans, Canvas? panelCanvas) =>
        Run(async () => mLoadedGameObject = await (UIManager.Get()?.LoadUIGameObjectAsync(assetName, parentTrans, panelCanvas) ?? Task.FromResult<GameObject?>(null)));

    public LuaBehaviour? GetLuaBehaviour() => Take();
    public LuaTable? GetLuaTable() => GetLuaBehaviour()?.luaTable;
    public GameObject? GetGameObject() => mLoadedGameObject.Live;
}
