namespace Client;

/// A model in a panel that the player may turn.
public sealed class UIRotateModel : Component
{
    /// Only while the animator shows the state of this name.
    public bool isTargetStateRotate;
    public Animator? animator;
    public string stateName = "";

    public void IncRotate(float angle)
    {
        if (isTargetStateRotate && (animator == null || !animator.CurrentState.IsName(stateName))) return;
        transform.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle * MathF.PI / 180);
    }
}

/// The widget whose drags turn it.
public sealed class UITouchModel : Component
{
    const float DegreesPerPixel = -.5f;

    public UIRotateModel? rotateModel;

    public override void OnFirstFrame()
    {
        var listener = UIEventSystemListener.Get(gameObject);
        listener.onPress = (_, _, _) => { };
        listener.onDrag = (_, data) =>
        {
            if (rotateModel != null && rotateModel.gameObject.ActiveInHierarchy) rotateModel.IncRotate(DegreesPerPixel * data.delta.X);
        };
    }
}
