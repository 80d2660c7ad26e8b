namespace Client;

/// Keeps a widget over a thing in the world: names, health, numbers. It moves after the cameras have.
[Place(Places.PictureFollow)]
public sealed class KeepUIPosWith3DGameObject : Component
{
    static readonly Vector2 outOfSight = new(-1e5f);

    /// The camera that sees the thing.
    public Camera? objectCamera;
    public Transform? target3DObject;
    /// The rectangle whose space the widget's place is given in.
    public RectTransform? panelRect;
    /// Added to the thing's place, in the world.
    public float offsetX, offsetY;

    RectTransform? uiRect;

    public override void OnCreate() => uiRect = transform as RectTransform;

    public override void OnLateFrame()
    {
        if (objectCamera == null || target3DObject == null || panelRect == null || uiRect == null) return;
        var screen = objectCamera.WorldToScreen(target3DObject.Position + new Vector3(offsetX, offsetY, 0));
        if (screen.Z <= 0) uiRect.anchoredPosition = outOfSight;            // behind the camera
        else if (panelRect.ScreenToLocal(new(screen.X, screen.Y), UIManager.UI_CAMERA, out var place)) uiRect.anchoredPosition = place;
    }
}
