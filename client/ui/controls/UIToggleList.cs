/*
 * Builds toggles from a pooled template, one after another in the order of toggleNames. OnCreate
 * prepares the layout and finds the toggle group; LoadToggleList then fetches each item, binds a
 * Lua behaviour to it and joins its toggle to the group. Scripts can go through CoLoadToggleList,
 * whose pooled loader runs the same method and holds the result until it is taken.
 */
namespace Client;

/// A row or column of toggles that scripts fill with life: one for each name.
public sealed class UIToggleList : Component
{
    public enum ToggleDisplayType { Horizontal, Vertical }

    /// Of the template, without its ending.
    public string toggleAssetName = "";
    public string luaTypeName = "";
    public string[] toggleNames = [];
    public ToggleDisplayType displayType;
    public Padding padding;
    public float spacing;

    ToggleGroup? mToggleGroup;

    public override void OnCreate()
    {
        mToggleGroup = GetComponent<ToggleGroup>();
        // Only the size across the line is controlled: the width in a column, the height in a row.
        var isColumn = displayType == ToggleDisplayType.Vertical;
        LineLayoutGroup line = isColumn ? gameObject.AddComponent<VerticalLayoutGroup>() : gameObject.AddComponent<HorizontalLayoutGroup>();
        (line.padding, line.spacing, line.childControlWidth, line.childControlHeight) = (padding, spacing, isColumn, !isColumn);
    }

    public async Task<List<LuaBehaviour>?> LoadToggleList(Transform? parentTrans, Canvas? panelCanvas, Action<int, string>? toggleCallback)
    {
        // No pool gives null, whereas names that fail to load merely shorten the list.
        if (ObjectPoolManager.Get() is not { } pool) return null;
        var loaded = new List<LuaBehaviour>();
        for (var i = 0; i < toggleNames.Length; i++)
        {
            var item = await pool.GetFreeGameObjectAsync(toggleAssetName + "_prefab", parentTrans != null ? parentTrans : transform);
            if (item == null || LuaManager.Need().GetLuaTable(luaTypeName == "" ? "UICommonToggle" : luaTypeName) is not { } type) continue;
            UIManager.Get()?.SetUIWidgetLayer(item, panelCanvas);
            var behaviour = LuaManager.AddLuaBehaviour(type, item);
            behaviour.SetPanelCanvas(panelCanvas);
            // The index is the place in toggleNames; it runs ahead of the place in the returned
            // list once an entry has been skipped.
            behaviour.CallFunc("SetProperty", i, toggleNames[i], toggleCallback);
            loaded.Add(behaviour);
            if (item.GetComponentInChildren<Toggle>(true) is not { } toggle) continue;
            toggle.group = mToggleGroup.Live;
            // Only the first name starts switched on and is reported here, after its behaviour has
            // been set up. If its item was skipped, no other takes its place.
            if (i > 0) continue;
            toggle.isOn = true;
            toggleCallback?.Invoke(0, toggleNames[0]);
        }
        return loaded;
    }

    /// For scripts, which wait for the loader and then take the list from it.
    public AsyncLuaUIToggleListLoader CoLoadToggleList(Transform? parentTrans, Canvas? panelCanvas, Action<int, string>? toggleCallback)
    {
        var loader = AsyncLuaUIToggleListLoader.pool.New();
        loader._Load(this, parentTrans, panelCanvas, toggleCallback);
        return loader;
    }
}

/// The toggles of a list on their way to a script. Take the result once, after the wait.
public sealed class AsyncLuaUIToggleListLoader : PooledLoader<AsyncLuaUIToggleListLoader, List<LuaBehaviour>>
{
    public void _Load(UIToggleList toggleList, Transform? parentTrans, Canvas? panelCanvas, Action<int, string>? toggleCallback) =>
        Run(async () => mLoadedObject = await toggleList.LoadToggleList(parentTrans, panelCanvas, toggleCallback));

    public List<LuaBehaviour>? GetLuaBehaviours() => Take();
    /// <summary>
    /// Goes through GetLuaBehaviours, so it uses up the one take as well. A missing result gives an
    /// empty list.
    /// </summary>
    public List<LuaTable?> GetLoadedList() => [.. from b in GetLuaBehaviours() ?? [] where b != null select b.luaTable];
}
