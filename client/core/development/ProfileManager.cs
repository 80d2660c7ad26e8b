using System.Collections;
using System.Globalization;

namespace Client;

/// Records how long frames take, into a file, after a countdown on screen.
public sealed class ProfileManager : DevelopmentOverlay<ProfileManager>
{
    const double DoublePress = .5;

    string m_DebugInfo = "";
    readonly Key m_keyCode = Key.Escape;
    bool m_bRecord;

    /// What is being recorded, if anything.
    static ProfilerLog? log;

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
            End();
            log = GlobalObject.Need().gameObject.AddComponent<ProfilerLog>();
            m_DebugInfo = "Profiler日志录制中";
            yield break;
        }
        m_DebugInfo = $"保存完毕:{log.Live?.FilePath}";
        Log.Info(m_DebugInfo);
        End();
        yield return new WaitSeconds(1);
        m_DebugInfo = "";
        VISIBLE = false;
    }

    static void End() => DestroyNow(log);

    [ResetStatics] static void Reset() => log = null;
}

/// A line for each frame. It outlives the scene in which it began: a later one ends it.
sealed class ProfilerLog : Component
{
    StreamWriter? file;

    public string FilePath { get; } = $"{AppSetting.GetArchivePath()}profile/profiler_{Time.Now.ToString("yyyyMMddhhmmss", CultureInfo.InvariantCulture)}.log";

    public override void OnCreate() => Try(() =>
    {
        IOUtil.CreateDirectory(Path.GetDirectoryName(FilePath)!);
        file = new StreamWriter(FilePath);
        file.WriteLine("frame\tmilliseconds\tbytes allocated");
    });

    public override void OnFrame() => Try(() =>
        file?.WriteLine(FormattableString.Invariant($"{Time.FrameCount}\t{Time.FrameDelta * 1000:0.###}\t{GC.GetAllocatedBytesForCurrentThread()}")));

    public override void OnDestroy() => Try(() => file?.Dispose());

    /// A disk that is full ends the recording.
    void Try(Action write)
    {
        try
        {
            write();
        }
        catch (IOException e)
        {
            file = null;
            Log.Error($"The profiler log can't be written: {e.Message}");
        }
    }
}
