namespace Client;

/// Takes everything but the interface out of the battle's picture. Hiding it twice remembers the first view.
sealed class BlackView
{
    const int OnlyInterface = 1 << Layers.Ui;

    readonly List<(Camera Camera, int Mask)> seen = [];

    public void Hide()
    {
        if (seen.Count > 0) return;
        foreach (var camera in Camera.Main?.GetComponentsInChildren<Camera>(true) ?? [])
            if (camera.Name is "EffectCamera" || camera == Camera.Main) Leave(camera, 0);
        if (UIManager.UI_CAMERA is { } ui) Leave(ui, OnlyInterface);
    }

    void Leave(Camera camera, int mask)
    {
        seen.Add((camera, camera.cullingMask));
        camera.cullingMask = mask;
    }

    public void Show()
    {
        foreach (var (camera, mask) in seen)
            if (camera != null) camera.cullingMask = mask;
        seen.Clear();
    }
}
