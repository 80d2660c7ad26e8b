namespace Client;

// How good the picture may be on this machine.
public static partial class AppSetting
{
    const string QualityKey = "QualitySetting";

    public static int DeviceScreenWidth = Device.ScreenWidth, DeviceScreenHeight = Device.ScreenHeight;
    public static ZERER_QualitySettingItem? mQualitySetting;

    /// What the player chose, else what suits the device.
    public static ZERER_QualitySettingItem? qualitySetting
    {
        get
        {
            if (mQualitySetting == null)
            {
                var level = (EQualitySetting)FilePrefs.FildGetKeyInt(QualityKey);
                bool chosen = Enum.IsDefined(level);            // nobody has, or the file is damaged
                if (!chosen) level = FindDefaultQuality();
                Log.Info($"SetQualitySetting {(chosen ? "haskey" : "default")}:{level}");
                SetQualitySetting(level, false);
            }
            return mQualitySetting;
        }
    }

    public static EQualitySetting FindDefaultQuality()
    {
        Log.Info("[graphic] brand=" + Device.GraphicsName);
        var found = ZERER_Config.Get()?.graphicDeviceLevel.FindGraphicDeviceInfo(Device.GraphicsName);
        switch (found?.level)
        {
            case null: return EQualitySetting.middle;
            case 1: return EQualitySetting.high;
            case 4 or 5: return EQualitySetting.low;
        }
        Log.Info($"[graphic] found info:{found.gpu}, level={found.level}");
        return EQualitySetting.middle;
    }

    /// Remembered in any case.
    public static void SetQualitySetting(EQualitySetting setting, bool save)
    {
        mQualitySetting = ZERER_Config.Get()?.qualitySetting.FindQualitySetting(setting);
        if (mQualitySetting is not { } row) return;
        Log.Info("SetQualitySetting " + setting);
        FilePrefs.FileSetKeyInt(QualityKey, (int)setting);

        LuaGlobalFunc.SetTargetFrameRate(row.fps);
        // Where a processor draws, a smaller picture costs more to enlarge than it saves.
        SetRenderScale(Device.DrawsInSoftware ? 1 : row.screenScale);
        SetRenderAntiAlising(Device.DrawsInSoftware ? 1 : row.antiAliasing);
        Picture.SmoothEdges = row.level != EQualitySetting.low && !Device.DrawsInSoftware;
        SetShadowMap(row.shadowMap);
        Picture.PlainShadows = Device.DrawsInSoftware && row.level == EQualitySetting.middle;
        Picture.PlainBelow = Device.DrawsInSoftware && row.level == EQualitySetting.low ? .15f : 0;
        useDynamicBone = row.dynamicBone;
        SetShowLevel(row.particle);
    }

    static void SetShowLevel(EQualitySetting particles)
    {
        int level = particles switch { EQualitySetting.low => 0, EQualitySetting.middle => 2, EQualitySetting.high => 5, _ => -1 };
        if (level < 0) return;
        EffectQualityManager.SetEnableShowLevel(level);
        DecorationQualityManager.SetEnableShowLevel(level);
    }

    public static void SwitchQualityToNextLevel()
    {
        if (mQualitySetting is { level: > EQualitySetting.low } row) SetQualitySetting(row.level - 1, true);
    }

    public static bool IsCurrentQualitySettingLow() => mQualitySetting?.level == EQualitySetting.low;
    public static bool IsCurrentQualitySettingMiddle() => mQualitySetting?.level == EQualitySetting.middle;
    public static bool IsCurrentQualitySettingHigh() => mQualitySetting?.level == EQualitySetting.high;

    public static void SetRenderScale(float scale) => Picture.RenderScale = scale;
    public static void SetRenderAntiAlising(int v) => Picture.Samples = v;
    public static void SetShadowMap(bool v) => Picture.ShadowDistance = v ? 5 : 0;

    static DrawingSettings Picture => World.Current.Part<Drawing>().Settings;
}
