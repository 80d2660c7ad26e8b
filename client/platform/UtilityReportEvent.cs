using System.Text.Json;

namespace Client;

/// The one place from which analytics go out, under the names that the SDK expects. Without a ready SDK they are dropped.
public static class UtilityReportEvent
{
    static SdkApiBase? ReadySdk => RPG_SdkManager.Get() is { } manager && manager.GetSDK() is { } sdk && sdk.IsSDKInitiated() ? sdk : null;

    /// None while there are no tables, or when this one is broken, which the log tells then: reports must stop nothing.
    static ZERER_ConfigReportEventInfo? Names
    {
        get
        {
            try { return ZERER_Config.Get()?.reportEventInfo; }
            catch (ArgumentException) { return null; }
        }
    }

    static bool IsDevelopment => AppSetting.clientSetting is { isRelease: false };

    public static void ReportEvent(string clientEventName, string? extraInfoJson = null)
    {
        if (Names is not { } names) return;
        string name = names.GetItemByClientEventName(clientEventName)?.sdkReportEventName ?? clientEventName;
        if (IsDevelopment) Log.Info($"ReportSDKCustom: {clientEventName} {extraInfoJson}");
        if (string.IsNullOrEmpty(extraInfoJson)) ReadySdk?.ReportEventCustom(name);
        else ReadySdk?.ReportEventCustomEventWithExtraInfo(name, extraInfoJson);
    }

    public static void ReportUserSet(string? jsonString)
    {
        if (string.IsNullOrEmpty(jsonString)) return;
        if (IsDevelopment) Log.Info($"ReportUserSet: {jsonString}");
        ReadySdk?.ReportEventUserSet(jsonString);
    }

    public static void SetEventSuperProperties(string? jsonString)
    {
        if (string.IsNullOrEmpty(jsonString)) return;
        if (IsDevelopment) Log.Info($"SetEventSuperProperties: {jsonString}");
        ReadySdk?.SetSuperProperties(jsonString);
    }

    public static void UpdateEventSuperProperties(string? jsonString)
    {
        if (!string.IsNullOrEmpty(jsonString)) ReadySdk?.UpdateSuperProperties(jsonString);
    }

    /// In milliseconds, whatever the parameter says.
    public static void ReportEventLoadingSteps(string loadingStep, int loadingTimeSec) =>
        ReportEvent("loading", $"{{\"load_step\":{JsonSerializer.Serialize(loadingStep)},\"load_duration\":{loadingTimeSec}}}");

    public static void ReportEventNewPlayerRoomId(int roomId) => ReportEvent("NewPlayerRoomID", $"{{\"roomId\":{roomId}}}");
}
