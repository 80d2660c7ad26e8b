namespace Client;

public static class MOXA_Define
{
    /// The multiple, in hundredths of the bet, from which a cluster counts as big.
    public const int WIN_TIME_LV2 = 200;

    /// The mini-game's clock: whole seconds of Unix time.
    public static int GetSysTime() => (int)(Time.UtcNow - DateTime.UnixEpoch).TotalSeconds;

    public static void SwapTwo<T>(ref T d1, ref T d2) => (d1, d2) = (d2, d1);
}

/// What the cards of the treasure box give.
public static class MOXA_PROP_ID
{
    public const int PROP_ID_SECOND_MONEY = 1, PROP_ID_MONEY = 2, PROP_ID_HUAFEI = 3;
    public const int PROP_ID_DT_BAI_JINE = 605, PROP_ID_DT_QING_TONG = 606, PROP_ID_DT_BAI_YIN = 607, PROP_ID_DT_HUANG_JIN = 608;
}

public static class MOXA_GameAssetPath
{
    public const string s_moxa_root = "MOXA";
    public const string s_root_GameUI = s_moxa_root + "/prefab/root/GameUI", s_root_LoadUI = s_moxa_root + "/prefab/root/MOXA_UILoadRoot";
    public const string s_proload_path_xml = s_moxa_root + "/profile/MOXAAssetPath", s_music_defultPath = s_moxa_root + "/sound";
}

public static class MOXA_Asset
{
    public static GameObject? GetAsset(string key) => ResLoader.GetAssetPrefab(key);
}
