/*
 * Runs start-up as a chain of coroutines that begins in the first frame. RunStartup rebuilds the
 * root object, starts the SDK and waits for it, then loads the asset catalogue and switches
 * levelStartor on. Meanwhile CoLoading fills the bar on its own and then waits for ShowVideo,
 * which is called from outside. Only when both have happened does CoShowVideo start the login and
 * take the loading picture away.
 */
using System.Collections;

namespace Client;

/// Starts the client in its first scene: a fresh root object, the SDK, the catalogue of assets, and only then the scene.
public sealed class ZERER_Start : SingletonObject<ZERER_Start>
{
    const float LoadingTime = 1;

    /// Inactive until start-up is over.
    public GameObject levelStartor;
    public GameObject loadingImage;
    public Slider slider;
    public GameObject video;

    /// <summary>
    /// Set once and not cleared here. CoLoading polls it, so ShowVideo may come before the bar is
    /// full without being lost.
    /// </summary>
    bool mShowVideoReady;

    public override void OnFirstFrame() => StartRoutine(RunStartup());

    IEnumerator RunStartup()
    {
        yield return new WaitSeconds(.05);
        World.Current.Display.KeepAwake = true;
        Util.LogSystem($"refreshRate:{World.Current.Display.RefreshRate}");
        // The old root must go before the new one is made, and the catalogue manager below is
        // attached to the new one.
        GlobalObject.DestroyInstance();
        GlobalObject.Initialize();
        InitSDK();
        yield return CoWaitSdkInitFinished();
        // Started but not yielded on, so the bar moves while the catalogue loads.
        StartRoutine(CoLoading());
        ComponentExtension.RegisterSingleton<AssetBundleCatalogMgr>(GlobalObject.Need().gameObject);
        var catalog = AssetBundleCatalogMgr.Need();
        while (true)
        {
            yield return catalog.LoadFileSystem();
            // The loop ends when the catalogue is ready or when no window can be made. Otherwise
            // the message stays until the player closes it, and the next turn loads again.
            if (catalog.isReady || UICommonNetMsgWindow.Make() is not { } window) break;
            window.ShowInstant();
            window.ShowMsgInfo("连接服务器失败，可能因为您的网络状况不佳，请检查网络设置后重试。");
            while (window != null && window.gameObject.ActiveSelf) yield return null;
        }
        levelStartor.SetActive(true);
    }

    public void InitSDK()
    {
        PerformanceRecorder.Begin("Login 动态获取权限与初始化sdk");
        // An exception from the SDK is logged and goes no further, so the rest of start-up still
        // runs.
        try
        {
            if (RPG_SdkManager.Need().GetSDK() is { } sdk)
            {
                Preferences.User.SetInt("QUMOSystemPermissionAgreed", 1);
                Preferences.User.SetInt("QUMOPermissionAgreed", 1);
                Preferences.User.SetInt("QUMOUserAgreementAgreed", 1);
                Preferences.User.Flush();
                sdk.Init();
            }
        }
        catch (Exception e)
        {
            Log.Error($"InitSDK failed:{e}");
        }
        PerformanceRecorder.End();
    }

    public IEnumerator CoWaitSdkInitFinished()
    {
        PerformanceRecorder.Begin("Login wait sdk init");
        // Waits only if there is an SDK that asks to be ready before downloads; otherwise the
        // coroutine ends at once.
        if (RPG_SdkManager.Need().GetSDK() is { } sdk && sdk.IsSDKNeedInitBeforeDwnloadAction())
            while (!sdk.IsSDKInitiated()) yield return null;
        PerformanceRecorder.End();
    }

    /// The scene stands: the login may come as soon as the bar is full.
    public void ShowVideo() => mShowVideoReady = true;

    public IEnumerator CoLoading()
    {
        for (float time = 0; time < LoadingTime;)
        {
            time += Time.Delta;
            // Clamped because the last step usually overshoots: with frames of 0.3 seconds the
            // fourth reaches 1.2, and the bar shows 1.
            slider.value = Math.Clamp(time / LoadingTime, 0, 1);
            yield return null;
        }
        while (!mShowVideoReady) yield return null;
        StartRoutine(CoShowVideo());
    }

    public IEnumerator CoShowVideo()
    {
        LevelStartor.LoadLoginMainScript();
        if (video != null)
        {
            Log.Info("login CoShowVideo true");
            video.SetActive(true);
        }
        yield return new WaitSeconds(.5);
        slider.value = 1;
        // Lets a frame with the full bar be finished before the bar is hidden.
        yield return WaitEndOfFrame.Instance;
        loadingImage.SetActive(false);
        slider.gameObject.SetActive(false);
    }
}
