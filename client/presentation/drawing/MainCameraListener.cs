namespace Client;

/// Hears when the main camera is about to draw, whichever that is.
public abstract class MainCameraListener : Component
{
    Camera? heard;

    protected abstract void OnMainCamera(CameraPicture picture);

    public override void OnFrame()
    {
        if (heard == Camera.Main) return;
        StopListening();
        heard = Camera.Main;
        if (heard != null) heard.AboutToRender += OnMainCamera;
    }

    public override void OnDisable() => StopListening();

    void StopListening()
    {
        if (heard != null) heard.AboutToRender -= OnMainCamera;
        heard = null;
    }
}
