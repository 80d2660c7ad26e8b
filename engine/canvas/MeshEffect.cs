namespace Engine;

/// Rewrites the mesh of the graphic on the same object before it is drawn. Several work one after another, in their order on the object.
public abstract class MeshEffect : CanvasElement
{
    Graphic? target;

    public Graphic? graphic
    {
        get
        {
            if (target == null) target = GetComponent<Graphic>();
            return target.Live;
        }
    }

    public abstract void ModifyMesh(MeshBuilder vh);

    public override void OnEnable() => graphic?.SetVerticesDirty();
    public override void OnDisable() => graphic?.SetVerticesDirty();
}
