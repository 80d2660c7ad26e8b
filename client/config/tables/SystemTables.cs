/*
 * Answers lookups for windows, lobby pushes, sounds, picture quality, graphics processors and
 * trial fixes. Tables that are asked by a key build dictionaries in LoadContentEnd, while the
 * quality, processor and fix tables search their rows on every call. The processor table instead
 * rewrites its names at load, so that rows and questions are compared in the same form. Lookups of
 * a single row give null when nothing fits, and the caller has to handle that.
 */
namespace Client;

public sealed class ZERER_WindowConfig : TConfigList<ZERER_WindowConfigItem>
{
    readonly Dictionary<string, ZERER_WindowConfigItem> mWindowConfigDic = [];

    protected override void LoadContentEnd() => LastWins(mWindowConfigDic, row => row.windowName);

    /// <summary>
    /// Names must match exactly, including case.
    /// </summary>
    public ZERER_WindowConfigItem? FindWindowConfig(string winName) => mWindowConfigDic.GetValueOrDefault(winName);
}

public sealed class ZERER_WindowConfigItem : ConfigRowAutoParse
{
    public string windowName = "";
    public bool isSpecial, isUIResult;
}

/// Windows that open by themselves in the lobby.
public sealed class ZERER_PushInfo : TConfigList<ZERER_PushInfoItem>
{
    /// <summary>
    /// `ofActivities` keeps one row for each activity, while `m_dicPropInfo` goes by row id.
    /// </summary>
    readonly Dictionary<int, ZERER_PushInfoItem> m_dicPropInfo = [], ofActivities = [];
    readonly Dictionary<int, List<ZERER_PushInfoItem>> groups = [];

    protected override void LoadContentEnd()
    {
        ofActivities.Clear();
        groups.Clear();
        foreach (var row in EachUnique(m_dicPropInfo, row => row.id))
        {
            // Several rows may name the same activity; TryAdd keeps the first in table order.
            ofActivities.TryAdd(row.activityId, row);
            // The group's list is made at its first row; rows keep the table's order, not that of
            // `priority`.
            if (!groups.TryGetValue(row.group, out var rows)) groups[row.group] = rows = [];
            rows.Add(row);
        }
    }

    /// <summary>
    /// Copies, here and in GetGroupList, so that callers can sort or remove entries without
    /// changing the table.
    /// </summary>
    public List<ZERER_PushInfoItem> GetAllPushInfo() => [.. values];
    public List<ZERER_PushInfoItem> GetGroupList(int group) => [.. groups.GetValueOrDefault(group) ?? []];
    public int GetGroupMaxCount(int group) => groups.GetValueOrDefault(group)?.Count ?? 0;
    /// <summary>
    /// The limit for the whole table is read from its first row; `pushLimit` in later rows has no
    /// effect here. An empty table allows 0.
    /// </summary>
    public int GetPushMaxCount() => values is [var first, ..] ? first.pushLimit : 0;
    public ZERER_PushInfoItem? FindActivityBy(int activityId) => ofActivities.GetValueOrDefault(activityId);
}

public sealed class ZERER_PushInfoItem : ConfigRowAutoParse
{
    public int group, priority;
    public string windowName = "";
    public int type, activityId, accomplishType, pushLimit, groupPushLimit, extraPushPriority;
    public string parentWindow = "", childPanel = "";
}

/// The clips that play a sound.
public sealed class ZERER_ConfigAudioKeyValue : BinaryConfig<ZERER_ConfigAudioKeyValueItem>
{
    /// <summary>
    /// One sound name can have several clips, one for each row that carries the name.
    /// </summary>
    readonly Dictionary<string, List<AudioSubItemInfo>> m_audioControllerKeyValue = [];

    protected override void LoadContentEnd()
    {
        m_audioControllerKeyValue.Clear();
        foreach (var row in values)
        {
            if (!m_audioControllerKeyValue.TryGetValue(row.audioItemName, out var clips)) m_audioControllerKeyValue[row.audioItemName] = clips = [];
            clips.Add(new(row.audioItemName, row.categoryIndex, row.itemIndex, row.subItemIndex, row.subItemClipName));
        }
    }

    /// <summary>
    /// The check comes first because a dictionary throws on a null key. The list returned is the
    /// table's own, so callers should only read it.
    /// </summary>
    public List<AudioSubItemInfo>? GetClipInfo(string? strAudioItemName) => string.IsNullOrEmpty(strAudioItemName) ? null : m_audioControllerKeyValue.GetValueOrDefault(strAudioItemName);
}

public sealed class ZERER_ConfigAudioKeyValueItem : ConfigBinaryParse
{
    public string audioItemName = "";
    public int categoryIndex, itemIndex, subItemIndex;
    public string subItemClipName = "";
}

public sealed record AudioSubItemInfo(string audioItemName, int categoryIndex, int itemIndex, int subItemIndex, string subItemClipName);

/// How many sounds of a category may wait; the `id` is the place of the category in the queue.
public sealed class ZERER_AudioQueue : TConfigList<ZERER_AudioQueueItem>
{
    readonly Dictionary<string, ZERER_AudioQueueItem> mDic = [];

    protected override void LoadContentEnd() => LastWins(mDic, row => row.category);

    public ZERER_AudioQueueItem? FindAudioQueueItem(string category) => mDic.GetValueOrDefault(category);
}

public sealed class ZERER_AudioQueueItem : ConfigRowAutoParse
{
    public string category = "";
    public int capacity;
}

/// What the picture is made of at each quality level, device by device.
public sealed class ZERER_QualitySetting : TConfigList<ZERER_QualitySettingItem>
{
    public ZERER_QualitySettingItem? FindQualitySetting(EQualitySetting setting)
    {
        // Read on every call, so a changed client setting takes effect at once. Without a client
        // setting this is null, which equals no row's device, and the result is null.
        var device = AppSetting.clientSetting?.device;
        return values.Find(row => row.device == device && row.level == setting);
    }
}

public sealed class ZERER_QualitySettingItem : ConfigRowAutoParse
{
    public EPlatform device;
    public EQualitySetting level;
    public int fps;
    public bool post;
    public EQualitySetting scene, particle;
    public float screenScale;
    public int antiAliasing;
    public bool shadowMap, dynamicBone;
}

/// How able a graphics processor is.
public sealed class ZERER_ConfigGraphicDeviceLevel : TConfigList<ZERER_ConfigGraphicDeviceLevelItem>
{
    protected override void LoadContentEnd()
    {
        // Rewrites the rows in place. Converting a converted name changes nothing, so repeating
        // this does no harm.
        foreach (var row in values) row.gpu = ConvertStr(row.gpu);
    }

    /// <summary>
    /// The names must be equal after conversion; part of a name is not enough. "GPU X 10" finds a
    /// row written "gpu x10", since both become "gpux10", but "GPU X" does not.
    /// </summary>
    public ZERER_ConfigGraphicDeviceLevelItem? FindGraphicDeviceInfo(string graphicName) => values.Find(row => row.gpu == ConvertStr(graphicName));

    /// Case and blanks don't count.
    public static string ConvertStr(string name) => name.Trim().ToLowerInvariant().Replace(" ", "");
}

public sealed class ZERER_ConfigGraphicDeviceLevelItem : ConfigRowAutoParse
{
    public string gpu = "";
    public int level; // 1 is able, 4 and 5 are not
}

/// Trial fixes that a developer can choose from.
public sealed class ZERER_HotfixInfoList : TConfigList<ZERER_HotfixInfo>
{
    /// <summary>
    /// The first row wins if a name occurs twice.
    /// </summary>
    public ZERER_HotfixInfo? FindHotfixInfo(string tbName) => values.Find(row => row.tbname == tbName);
}

public sealed class ZERER_HotfixInfo : ConfigRowAutoParse
{
    public string tbname = "", desc = "", state = "", deadline = "";
}

/// Which of a model's animations give way to others, state by state. Each model may have a table of its own.
public sealed class ZERER_ConfigOverrideAnimationList : TConfigList<ZERER_ConfigOverrideAnimationListItem>;

public sealed class ZERER_ConfigOverrideAnimationListItem : ConfigRowAutoParse
{
    public string overrideAnimationName = "", baseAnimationName = "", state = "";
}
