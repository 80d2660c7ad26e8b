/*
 * Looks up game servers, room ports, web interfaces and event names, and tells whether maintenance
 * is under way. Most searches scan values and take the first matching row; event names go through
 * a dictionary filled in LoadContentEnd.
 */
using System.Globalization;

namespace Client;

public sealed class ZERER_ConfigGameServerList : TConfigList<ZERER_ConfigGameServerListItem>
{
    /// <summary>
    /// The name must match exactly, including case; null if no row has it.
    /// </summary>
    public string? FindServerIp(string name) => values.Find(row => row.name == name)?.ip;
}

public sealed class ZERER_ConfigGameServerListItem : ConfigRowAutoParse
{
    public string name = "", ip = "";
}

public sealed class ZERER_ConfigGameServerPortList : TConfigList<ZERER_ConfigGameServerPortListItem>
{
    /// <summary>
    /// 0 means that the room has no port configured, so test for it before connecting.
    /// </summary>
    public uint FindRoomServerPort(int roomId) => values.Find(row => row.roomId == roomId)?.port ?? 0;
}

public sealed class ZERER_ConfigGameServerPortListItem : ConfigRowAutoParse
{
    public int roomId;
    public uint port;
}

/// Web interfaces to which the client can be pointed in place of its own.
public sealed class ZERER_ConfigLobbyServerList : TConfigList<ZERER_ConfigLobbyServerListItem>
{
    /// <summary>
    /// Names can repeat in the table; Distinct shows each once, and FindInterface then returns the
    /// first row of that name.
    /// </summary>
    public List<string> GetIntefaceNameList() => [.. values.Select(row => row.name).Distinct()];
    public ZERER_ConfigLobbyServerListItem? FindInterface(string name) => values.Find(row => row.name == name);
}

public sealed class ZERER_ConfigLobbyServerListItem : ConfigRowAutoParse
{
    public string name = "", url = "";
}

/// What an event is called at the platform and at the server.
public sealed class ZERER_ConfigReportEventInfo : TConfigList<ZERER_ConfigReportEventInfoItem>
{
    readonly Dictionary<string, ZERER_ConfigReportEventInfoItem> m_dicAttri = [];

    protected override void LoadContentEnd() => Unique(m_dicAttri, row => row.clientReportEventName);

    public ZERER_ConfigReportEventInfoItem? GetItemByClientEventName(string clientEventName) => m_dicAttri.GetValueOrDefault(clientEventName);
}

public sealed class ZERER_ConfigReportEventInfoItem : ConfigRowAutoParse
{
    public int clientReportEventId;
    public string clientReportEventName = "", clientReportEventDesc = "";
    public int sdkReportEventId;
    public string sdkReportEventName = "";
    public int serverReportEventId;
    public string serverReportEventName = "";
}

/// When the servers are down for maintenance. Downloaded every few minutes, so each table serves one question.
public sealed class ZERER_ConfigMaintainTimeInfo : TConfigList<ZERER_ConfigMaintainTimeInfoItem>
{
    /// <summary>
    /// One matching row is enough. status is tested first, so the times of a switched-off row are
    /// not even parsed.
    /// </summary>
    public bool IsInMaintainTime() => values.Exists(row => row.status && (row.name == "all" || row.name == AppSetting.GetChannelName()) && row.IsInMaintainTime());
}

public sealed class ZERER_ConfigMaintainTimeInfoItem : ConfigRowAutoParse
{
    public string name = ""; // a channel, or "all"
    /// <summary>
    /// Kept as text and parsed at each check, so an unreadable time does not disturb loading.
    /// </summary>
    public string from = "", to = "";
    public bool status;

    /// <summary>
    /// Both ends are exclusive: from 02:00 to 04:00, 03:00 is inside and 04:00 is not. If either
    /// time is unreadable, the row counts as no maintenance. The clock is read once, so both
    /// comparisons use the same moment.
    /// </summary>
    public bool IsInMaintainTime() => Read(from) is { } start && Read(to) is { } end && Time.Now is var now && now > start && now < end;

    /// <summary>
    /// Under the invariant culture the month comes before the day in dates with slashes.
    /// </summary>
    static DateTime? Read(string text) => DateTime.TryParse(text, CultureInfo.InvariantCulture, out var time) ? time : null;
}
