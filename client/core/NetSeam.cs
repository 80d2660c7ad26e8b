namespace Client;

// Stands in until the session statics and the application settings are here; goes with their arrival.
public static class ZERER_GlobalData
{
    public static int m_iUserId;
    public static string m_szUserToken = "";
}

public static class AppSetting
{
    public static Row? clientSetting;
    public sealed class Row { public int agentID; public bool isRelease; }
}
