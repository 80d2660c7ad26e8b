namespace Client;

/// One value that an author gives to a script-bound component; it becomes the field `key` of the instance.
[Authored]
public sealed class LuaParam
{
    public string key = "";
    public EngineObject? value;
    public float floatValue;
    public int intValue;
    public string strValue = "";
    public bool arrayFold;
    public int arraySize;
    public EngineObject?[] arrayObjects = [];
    /// 0 unset, 1 true, -1 false.
    public int boolValue;
    /// -1 none.
    public int enumValue = -1;
    [Authored] public object? valueObject;

    public bool boolWraper { get => boolValue == 1; set => boolValue = value ? 1 : -1; }
    public Color ColorWrapper { get => valueObject is Color color ? color : default; set => valueObject = value; }

    public void DecObject()
    {
        if (arraySize <= 0) return;
        arraySize--;
        SyncArraySize();
    }

    /// Brings the list to its wanted size; what is set moves up.
    public void SyncArraySize()
    {
        var kept = arrayObjects.Where(o => o != null).Take(Math.Max(0, arraySize)).ToArray();
        Array.Resize(ref kept, Math.Max(0, arraySize));
        arrayObjects = kept;
    }

    /// What the script gets: the first that is set.
    internal object? Value =>
        value != null ? value
        : floatValue != 0 ? floatValue
        : intValue != 0 ? intValue
        : !string.IsNullOrEmpty(strValue) ? strValue
        : boolValue != 0 ? boolValue == 1
        : enumValue == -1 ? valueObject
        : enumValue;
}
