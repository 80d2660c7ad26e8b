/*
 * Samples the layout and canvas queues late in each frame and adds up, per widget, how often it
 * was found waiting there. Count builds the key and raises the number in one of two dictionaries.
 * When the component is destroyed, or when Record is called, the totals are written to a text
 * file, busiest first. The counts are not cleared by writing, so a later report includes the
 * earlier ones.
 */
using System.Text;

namespace Client;

/// For developers: counts which widgets have their layout or their mesh made anew, and writes the busiest ones to a file.
[Place(Places.PanelOrder)]
public sealed class CanvasCheck : Component
{
    readonly Dictionary<string, int> LayoutRecord = [], GraphicRecord = [];

    static string FileName => AppSetting.GetArchivePath() + "logs/CanvasRebuild.txt";

    public override void OnLateFrame()
    {
        foreach (var rect in World.Current.Part<LayoutQueue>().Pending) Count(LayoutRecord, rect);
        foreach (var element in World.Current.Part<CanvasUpdates>().Pending) Count(GraphicRecord, element);
    }

    static void Count(Dictionary<string, int> record, Component element)
    {
        // A widget already destroyed, or one with no graphic or canvas to be found, can't be
        // placed in a panel and is left out.
        if (element.IsDestroyed || element.GetComponentInParent<Graphic>()?.canvas is not { } canvas) return;
        // Names make the key, as in Shop/Main/Icon, so widgets with equal names under the same
        // panel and canvas share one count.
        var key = $"{Or(canvas.GetComponentInParent<UIBasePanel>()?.Name, "noWindow")}/{Or(canvas.Name, "noCanvas")}/{Or(element.Name, "noElement")}";
        record[key] = record.GetValueOrDefault(key) + 1;
    }

    static string Or(string? name, string none) => string.IsNullOrEmpty(name) ? none : name;

    public string GetInfo() => $"LayoutRecord:{LayoutRecord.Count} GraphicRecord:{GraphicRecord.Count}";

    public override void OnDestroy() => Record();

    public void Record()
    {
        // With nothing counted, a file from an earlier run stays as it was.
        if (LayoutRecord.Count + GraphicRecord.Count == 0) return;
        var text = new StringBuilder();
        Write(text, "LayoutRebuildList", LayoutRecord);
        Write(text, "GraphicRebuild", GraphicRecord);
        // WriteAllText replaces the file but doesn't create missing folders.
        Directory.CreateDirectory(Path.GetDirectoryName(FileName)!);
        File.WriteAllText(FileName, text.ToString());
    }

    static void Write(StringBuilder text, string title, Dictionary<string, int> record)
    {
        if (record.Count == 0) return;
        text.Append(title).Append('\n').Append("windows名 \t canvas名 \t 节点名 \t 次数\n");
        // Turns the key into columns: Shop/Main/Icon with 12 becomes four fields separated by
        // tabs.
        foreach (var (key, count) in record.OrderByDescending(entry => entry.Value)) text.Append(key.Replace('/', '\t')).Append('\t').Append(count).Append('\n');
        text.Append('\n');
    }
}
