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
        log?.WriteLine(FormattableString.Invariant($"{Time.FrameCount}\t{Time.FrameDelta * 1000:0.###}\t{GC.GetAllocatedBytesForCurrentThread()}"));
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
            m_DebugInfo = "Profiler日志录制中";
            m_filePath = $"{AppSetting.GetArchivePath()}profile/profiler_{Time.Now.ToString("yyyyMMddhhmmss", CultureInfo.InvariantCulture)}.log";
            IOUtil.CreateDirectory(Path.GetDirectoryName(m_filePath)!);
            log?.Dispose();
            log = new StreamWriter(m_filePath);
            log.WriteLine("frame\tmilliseconds\tbytes allocated");
            yield break;
        }
        m_DebugInfo = $"保存完毕:{m_filePath}";
        Log.Info(m_DebugInfo);
        log?.Dispose();
        log = null;
        yield return new WaitSeconds(1);
        m_DebugInfo = "";
        VISIBLE = false;
    }

    [ResetStatics]
    static void Reset()
    {
        log?.Dispose();
        log = null;
    }
}
