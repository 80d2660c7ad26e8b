using System.Collections;

namespace Client;

/// What the player sees of an installation. Its scene is built in, for a fresh folder has no packages: no windows, no scripts.
[NotForScripts]
public sealed class InstallerPage : Component
{
    public StandalonePkg? pkg;
    public Slider? bar;
    public Text? state, error, again;
    public GameObject? failure;

    /// Where to; set before the scene begins.
    internal static string Folder = "";

    [ResetStatics] static void Reset() => Folder = "";

    static string Megabytes(double bytes) => $"{bytes / (1 << 20):0.0}M";

    public override void OnFirstFrame()
    {
        StandalonePkg.SetWindowName("深海猎场 · 安装");
        pkg!.SetProperty(Folder, "", bar);
        pkg.UpdateNetworkSpeed();
        Begin();
    }

    bool isAsked;

    /// The button after a failure comes here again, and so does his consent.
    public void Begin()
    {
        failure!.SetActive(false);
        pkg!.ForgetError();
        if (!isAsked && StagingFolder.IsStrange(Folder))
        {
            isAsked = true;
            Tell($"这个文件夹里已经有别的东西：\n{Folder}\n同名的文件会被替换。还要装在这里吗？", "继续");
        }
        else StartRoutine(CoInstall());
    }

    public void Leave() => World.Current.Quit();

    IEnumerator CoInstall()
    {
        (string Name, Func<Routine?> Begin)[] steps =
        [
            ("正在检查更新...", pkg!.LoadGameName),
            ("正在检查更新...", pkg.Load),
            ("正在检查文件...", pkg.CheckUpdate),
            ("", pkg.Dwnload),
            ("正在解压...", pkg.DecompressFiles),
            ("正在安装...", () => pkg.RestoreGame(false)),
        ];
        foreach (var (name, begin) in steps)
        {
            state!.text = name;
            yield return begin();
            if (!pkg.HasError()) continue;
            // Where the reason is known, the usual advice would lead astray.
            Tell(pkg.advice == "" ? pkg.errorMsg! : $"{pkg.errorMsg!.Split('，')[0]}\n{pkg.advice}");
            yield break;
        }
        state!.text = "正在启动游戏...";
        if (pkg.Program is { } program) pkg.OpenProcess(program, "");
        if (pkg.mCurrentProcess is not null) Leave();
        else Tell($"游戏已经装好，但是无法启动。请自行打开：\n{pkg.Program ?? Folder}");
    }

    void Tell(string text, string button = "重试")
    {
        again!.text = button;
        state!.text = "";
        error!.text = text;
        failure!.SetActive(true);
    }

    public override void OnFrame()
    {
        if (pkg!.GetCurLoadingCount() > 0) state!.text = $"正在下载 {Megabytes(pkg.GetCurSize())} / {Megabytes(pkg.GetMaxSize())}    {Megabytes(pkg.networkSpeed)}/s";
    }
}
