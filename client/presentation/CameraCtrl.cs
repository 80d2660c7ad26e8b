namespace Client;

/// On the battle's camera: whom it follows, what it sees, who else may take the picture.
public sealed class CameraCtrl : SingletonObject<CameraCtrl>
{
    public Camera? Camera => GetComponent<Camera>();

    public bool IsInFrustrum(Renderer renderer) => true;
    public bool IsInFrustrum(Collider collider) => true;
    public void ChangeCameraFollowTarget(Transform? target, bool slow) { }
    public void ChangeCameraFollowTargetFixPos(Vector3 target, bool slow) { }
    public void PushMainCamera(Camera? camera) { }
    public void PopMainCamera(Camera? camera) { }
    public void ShowUICameraEffect(string assetName) { }
    public void HideUICameraEffect() { }
}
