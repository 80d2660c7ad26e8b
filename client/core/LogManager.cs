using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Client;

/// Keeps the log stream in two daily files, all entries in one and the errors in the other, and uploads them on request.
/// Lines wait in memory and are written when the application may be stopped, after an exception, and in quiet scenes
/// whenever enough have come together.
public sealed partial class LogManager : GlobalSingletonObject<LogManager>
{
    const string NothingToSend = "本地文件已失效,上传失败";
    const int MostComplaints = 1000, ManyComplaints = 100;

    string m_outputDirPath = "", m_outputFilePath = "", m_outputErrorFilePath = "", m_outputZipPath = "";
    string m_lastLog = "";
    int m_curSame;
    bool m_isRecord, writeFailed;
    readonly Dictionary<string, int> complaints = [];
    readonly List<string> m_outputLogList = new(256);
    readonly List<string> m_outputErrorLogList = [];
    readonly Queue<string> m_outputLogQueue = new();
    string[] paths = [];

    public string UPLOAD_URL { get; set; } = "";
    public string UPLOAD_FILE_HEAD { get; set; } = "";
    public int MAX_SAME_LINE { get; set; } = 5;
    public int MAX_COUNT { get; set; } = 200;

    /// The first day's files serve the whole run, also past midnight.
    public override void Init()
    {
        string archive = AppSetting.GetArchivePath(), date = Time.Now.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);
        m_outputDirPath = archive + "logs/";
        m_outputFilePath = $"{m_outputDirPath}OutputLog_{date}.txt";
        m_outputErrorFilePath = $"{m_outputDirPath}OutputErrorLog_{date}.txt";
        m_outputZipPath = archive + "ziplog/";
        IOUtil.CreateDirectory(m_outputDirPath);
        writeFailed = !Directory.Exists(m_outputDirPath);       // and has been reported
        if (!writeFailed)
        {
            IOUtil.DeleteFileByDay(m_outputDirPath, 2);
            IOUtil.CreateDirectory(m_outputZipPath);
        }
        UPLOAD_URL = AppSetting.clientSetting?.byInterfaceUrl ?? "";
        m_isRecord = false;
        paths = [m_outputFilePath, m_outputErrorFilePath];
        Log.Info($"m_outputDirPath = {m_outputDirPath}");
        Log.Info($"m_outputFilePath = {m_outputFilePath}");
        Log.Info($"m_outputErrorFilePath = {m_outputErrorFilePath}");
    }

    public override void OnEnable() => Log.Received += HandleLog;
    public override void OnDisable() => Log.Received -= HandleLog;

    public override void UnregisterInstance()
    {
        SaveAllLogFile(true);
        base.UnregisterInstance();
    }

    // ---- entries

    void HandleLog(LogEntry entry)
    {
        if (!LogCanRecord(entry.Message) || !IsWorthALine(ref entry)) return;
        string line = GetLogFormat(entry.Message, entry.Stack, entry.Kind);
        if (entry.Kind == LogKind.Error) m_outputErrorLogList.Add(line);

        if (m_outputLogList.Count >= MAX_COUNT)
        {
            m_outputLogQueue.Enqueue(line);
            if (!m_isRecord) SaveLogRightNow();
        }
        else if (m_outputLogQueue.Count == 0) m_outputLogList.Add(line);
        else
        {
            m_outputLogQueue.Enqueue(line);
            for (int moved = Math.Min(m_outputLogQueue.Count, MAX_COUNT); moved > 0; moved--) m_outputLogList.Add(m_outputLogQueue.Dequeue());
        }

        if (entry.Kind == LogKind.Exception && !m_isRecord) SaveAllLogFile(true);      // it may be the last thing we hear
    }

    /// At most `MAX_SAME_LINE` repeats of the same message in a row.
    bool LogCanRecord(string message)
    {
        if (message == "") return false;
        if (message != m_lastLog)
        {
            (m_lastLog, m_curSame) = (message, 0);
            return true;
        }
        return m_curSame++ < MAX_SAME_LINE;
    }

    /// Complaints are also counted where others stand between them: a bad server sets off thousands a second, and each brings
    /// its whole stack. Numbers in a text don't make it another one.
    bool IsWorthALine(ref LogEntry entry)
    {
        if (entry.Kind == LogKind.Log) return true;
        if (complaints.Count >= MostComplaints) complaints.Clear();
        string text = Numbers().Replace(entry.Message, "0");
        int times = complaints[text] = complaints.GetValueOrDefault(text) + 1;
        if (times <= MAX_SAME_LINE + 1) return true;
        entry = entry with { Stack = "" };
        if (times < ManyComplaints) return true;
        entry = entry with { Message = $"{entry.Message} ({times} times)" };
        return times % Math.Pow(10, Math.Floor(Math.Log10(times))) == 0;            // 100, 200 ... 1000, 2000 ...
    }

    [GeneratedRegex("[0-9]+")]
    private static partial Regex Numbers();

    static string GetLogFormat(string message, string stackTrace, LogKind type) =>
        $"[{Time.Now.ToString("HH:mm:ss", CultureInfo.InvariantCulture)}]  {type} {WithoutSecrets(message)}|{WithoutSecrets(stackTrace)}";

    /// Servers want some secrets in addresses, and a failed request's text may hold its address.
    static string WithoutSecrets(string text) => text.Contains('=') ? SecretInQuery().Replace(text, "$1=***") : text;

    [GeneratedRegex("""\b(\w*(?:token|password|passwd|pwd))=[^&\s"']+""", RegexOptions.IgnoreCase)]
    private static partial Regex SecretInQuery();

    // ---- files

    /// Not in battle: there the lines wait.
    void SaveLogRightNow()
    {
        if (LevelStartor.Get()?.domain is LevelStartor.EDomain.Login or LevelStartor.EDomain.Lobby or LevelStartor.EDomain.Loading)
            SaveAllLogFile(false);
    }

    /// While it runs, new entries are only buffered: a failure to write is an entry itself.
    public void SaveAllLogFile(bool clearCache)
    {
        if (m_isRecord) return;
        m_isRecord = true;
        if (clearCache)
            while (m_outputLogQueue.TryDequeue(out string? line)) m_outputLogList.Add(line);
        bool failed = !Save(m_outputLogList, m_outputFilePath, "LogManager SaveLogFile Error: ")
            | !Save(m_outputErrorLogList, m_outputErrorFilePath, "LogManager SaveErrorLogFile Error: ");
        writeFailed = failed;
        m_isRecord = false;
    }

    /// The lines of a failed save wait for the next one. A lasting failure is reported once.
    bool Save(List<string> lines, string path, string complaint)
    {
        if (lines.Count == 0 || path == "") return true;
        int count = lines.Count;
        try
        {
            using (var file = new StreamWriter(path, append: true, new UTF8Encoding(false)))
                for (int i = 0; i < count; i++) file.WriteLine(lines[i]);
            lines.RemoveRange(0, count);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            if (!writeFailed) Log.Error(complaint + e.Message);
            writeFailed = true;
            return false;
        }
    }

    public void OnAppFocus(bool hasFocus)
    {
        if (!hasFocus) SaveAllLogFile(true);
    }

    public void OnAppPause(bool pause)
    {
        if (pause) SaveAllLogFile(true);
    }

    public void OnAppQuit() => SaveAllLogFile(true);
    public void OnAppQuitKeyCode() => SaveAllLogFile(true);

    public string GetOutputLogPath() => m_outputDirPath;

    // ---- upload

    /// Enciphered copies of today's files, in one zip.
    public void UploadTodayLog(Action<int, string>? callback)
    {
        SaveAllLogFile(true);
        IOUtil.DeleteDirectory(m_outputZipPath, false);
        string zipPath = GetZipPath();
        var copies = new List<string>();
        foreach (string path in paths)
        {
            if (!File.Exists(path)) continue;
            string copy = m_outputZipPath + Path.GetFileName(path);
            IOUtil.FileCopy(path, copy);
            EncryptFile(copy);
            copies.Add(copy);
        }
        if (copies.Count == 0)
        {
            callback?.Invoke(-1, NothingToSend);
            return;
        }
        ZipUtil.ZipFiles(zipPath, copies, null, () =>
        {
            if (File.Exists(zipPath)) UploadLog(zipPath, callback);
            else callback?.Invoke(-1, NothingToSend);
        });
    }

    string GetZipPath()
    {
        string name = DateInName().Replace(Path.GetFileNameWithoutExtension(m_outputFilePath), "");
        return $"{m_outputZipPath}{ZERER_GlobalData.m_iUserId}{name}{Time.Now.ToString("yyyy-MM-dd HH-mm-ss", CultureInfo.InvariantCulture)}.zip";
    }

    [GeneratedRegex("([0-9]{4}-[0-9]{2}-[0-9]{2})")]
    private static partial Regex DateInName();

    public void UploadDebugLog() => UploadLog(m_outputFilePath, null);
    public void UploadErrorLog() => UploadLog(m_outputErrorFilePath, null);

    public void UploadLog([OwnPath] string filePath, Action<int, string>? callback)
    {
        if (UPLOAD_URL == "" || !File.Exists(filePath)) return;
        string name = GDUtil.myPlayerNode?.m_strNickName is { Length: > 0 } seated ? seated : ZERER_GlobalData.nickname;      // none before the first table
        string url = $"{UPLOAD_URL}upload/uploadLog.do?userId={ZERER_GlobalData.m_iUserId}"
            + $"&userToken={Uri.EscapeDataString(ZERER_GlobalData.m_szUserToken)}&nickName={Uri.EscapeDataString(name)}&describe=";
        HttpUtil.Post(url, UPLOAD_FILE_HEAD + Path.GetFileName(filePath), File.ReadAllBytes(filePath), (code, text) => callback?.Invoke(code, text));
    }

    public void EncryptFile([UserPath] string fileName) => DecryptFile(fileName);

    /// The cipher is its own reverse.
    public static void DecryptFile([UserPath] string fileName)
    {
        try
        {
            byte[] bytes = File.ReadAllBytes(fileName);
            if (bytes.Length == 0) Log.Error("[error]encrypt file failed, file size is null");
            else File.WriteAllBytes(fileName, RC4Util.Calculate(RC4Util.RC4_KEY, bytes));
        }
        catch (Exception e)
        {
            Log.Error(e.Message);
        }
    }
}
