namespace Client;

/// Notes the points that a designer tries out for the mussel's paths. Does nothing in a build for players.
public static class MusselPathDataHelper
{
    const int HeaderLines = 3;

    static string Folder => Folders.Data + "/DataResources/TempResource/Used/config/musselPointInfo";
    static string Used => Folder + "/musselUsedTempPointInfo.txt";
    static string Unused => Folder + "/musselUnusedTempPointInfo.txt";

    public static int GetPathDataToTempNextIndex() => Math.Max(1, LinesOf(Used) + LinesOf(Unused) - HeaderLines);

    public static void WritePathDataToTempConfig(List<string>? contents, bool canUse)
    {
        if (!App.IsDevelopment || !canUse || contents is not { Count: > 0 }) return;
        Directory.CreateDirectory(Folder);
        File.AppendAllLines(Used, contents);
    }

    static int LinesOf(string file) => File.Exists(file) ? File.ReadLines(file).Count() : 0;
}
