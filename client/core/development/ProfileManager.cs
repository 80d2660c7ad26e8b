using System.Collections;
using System.Globalization;

namespace Client;

/// Records how long frames take, into a file, after a countdown on screen.
public sealed class ProfileManager : DevelopmentOverlay<ProfileManager>
{
    const double DoublePress = .5;

    string m_DebugInfo = "", m_filePath = "";
    readonly Key m_keyCode = Key.Escape;
    bool m_bRecord;

    /// Survives the scene: a recording ends when a later one is told to.
    static StreamWriter? log;

    public bool RECORD
    {
        get => m_bRecord;
        set
        {
            if (m_bRecord == value) return;
            m_bRecord = value;
            if (value && !m_bVisible) VISIBLE = true;
            StartRoutine(CoRecord());
        }
    }

    public override void OnFrame()
    {
        Write(FormattableString.Invariant($"{Time.FrameCount}\t{Time.FrameDelta * 1000:0.###}\t{GC.GetAllocatedBytesForCurrentThread()}"));
        if (!InputUtil.GetDoubleKeyDown(m_keyCode, DoublePress) && !InputUtil.GetShake(3)) return;
        m_bVisible = !m_bVisible;
        StartRoutine(CoRecord());
    }

    public override void OnGui()
    {
        if (m_bVisible) Gui.Label(new Rect(10, 10, 600, 40), m_DebugInfo, Color.White, 20);
    }

    IEnumerator CoRecord()
    {
        bool begin = m_bRecord;
        for (int left = 3; left > 0; left--)
        {
            m_DebugInfo = begin ? $"<color=blue>{left}s后开始保存Profiler日志</color>" : $"<color=red>{left}s后结束保存Profiler日志</color>";
            yield return new WaitSeconds(1);
        }
        if (begin)
        {
            m_filePath = $"{AppSetting.GetArchivePath()}profile/profiler_{Time.Now.ToString("yyyyMMddhhmmss", CultureInfo.InvariantCulture)}.log";
            IOUtil.CreateDirectory(Path.GetDirectoryName(m_filePath)!);
            Close();
            log = new StreamWriter(m_filePath);
            m_DebugInfo = "Profiler日志录制中";
            Write("frame\tmilliseconds\tbytes allocated");
            yield break;
        }
        m_DebugInfo = $"保存完毕:{m_filePath}";
        Log.Info(m_DebugInfo);
        Close();
        yield return new WaitSeconds(1);
        m_DebugInfo = "";
        VISIBLE = false;
    }

    static void Write(string line) => Try(() => log?.WriteLine(line));

    [ResetStatics]
    static void Close() => Try(() =>
    {
        var ended = log;
        log = null;
        ended?.Dispose();
    });

    /// A disk that is full ends the recording.
    static void Try(Action write)
    {
        try
        {
            write();
        }
        catch (IOException e)
        {
            log = null;
            Log.Error($"The profiler log can't be written: {e.Message}");
        }
    }
}
