namespace Client;

/// Stands for the renderers below it among the widgets of a panel. What the three kinds below share.
public abstract class EffectWidget : UIWidget
{
    protected readonly List<Renderer> renderList = [];
    [NotAuthored] public bool mBDirty = true;
    public bool isShareMaterial = true;
    protected int renderQueue = -1;

    public bool ShareMaterial
    {
        get => isShareMaterial;
        set
        {
            if (isShareMaterial == value) return;
            isShareMaterial = value;
            foreach (var renderer in renderList)
                if (renderer != null) SetQueue(renderer);
        }
    }

    public Material? material
    {
        get
        {
            if (renderList.Count == 0 || renderList[0] == null) return null;
            return isShareMaterial ? renderList[0].sharedMaterial : renderList[0].material;
        }
    }

    public Texture? mainTexture
    {
        get => null;
        set => throw new NotImplementedException($"{GetType().Name} has no mainTexture setter");
    }

    public override void OnEnable()
    {
        base.OnEnable();
        Init();
    }

    public override void OnFrame()
    {
        if (mBDirty) Init();
    }

    public virtual void Init()
    {
        mBDirty = false;
        renderList.Clear();
        FindRenderers(renderList);
        onDrawCallChanged = Follow;
    }

    protected abstract void FindRenderers(List<Renderer> list);

    void Follow(UIDrawCall? call)
    {
        renderQueue = -1;
        if (call is null) return;
        call.DisableMeshRenderer();
        call.onRenderQueueChanged = Apply;
    }

    void Apply(int rq)
    {
        if (rq == renderQueue) return;
        renderQueue = rq;
        BeforeApply();
        foreach (var renderer in renderList)
            if (renderer != null) Apply(renderer);
    }

    protected virtual void BeforeApply() { }
    protected virtual void Apply(Renderer renderer) => SetQueue(renderer);

    /// How many of a renderer's materials follow.
    protected virtual int Slots(Renderer renderer) => renderer.sharedMaterials.Length;

    void SetQueue(Renderer renderer)
    {
        var materials = isShareMaterial || renderer.sharedMaterials.Length == 0 ? renderer.sharedMaterials : renderer.materials;
        for (var i = 0; i < Slots(renderer) && i < materials.Length; i++)
            if (materials[i] != null) materials[i]!.RenderQueue = renderQueue;
    }
}

/// Also gives them the order of the panel; of each renderer the first material counts.
public class UIParticle : EffectWidget
{
    [NotAuthored] public int sortingOrder;

    public static UIParticle Begin(GameObject go, bool isShareMaterial)
    {
        var particle = go.Require<UIParticle>();
        particle.isShareMaterial = isShareMaterial;
        return particle;
    }

    /// All that are on, but for those that have one of their own.
    protected override void FindRenderers(List<Renderer> list)
    {
        foreach (var renderer in gameObject.GetComponentsInChildren<Renderer>())
            if (renderer.GetComponent<UIParticle>() is not { } other || ReferenceEquals(other, this)) list.Add(renderer);
    }

    public int GetParentUIPanelSortOrder()
    {
        if (transform.Parent != null && transform.Parent.gameObject.GetComponentInParent<UIPanel>() is { } panel) return panel.sortingOrder;
        Log.Error("UIParticle Can Not Find UIPanel");
        return 0;
    }

    protected override void BeforeApply() => sortingOrder = GetParentUIPanelSortOrder();

    protected override void Apply(Renderer renderer)
    {
        if (renderer.GetComponent<UIParticleSortOrder>() is not { autoChangeSortOrder: false }) renderer.sortingOrder = sortingOrder;
        base.Apply(renderer);
    }

    protected override int Slots(Renderer renderer) => 1;
}

/// On a renderer below a `UIParticle`: whether it gets the panel's order.
public class UIParticleSortOrder : Component
{
    public bool autoChangeSortOrder = true;
}

public class UI3DParticle : EffectWidget
{
    /// Also those below, whether they are on or not.
    public bool isInfectChildren = true;

    protected override void FindRenderers(List<Renderer> list) =>
        list.AddRange(isInfectChildren ? gameObject.GetComponentsInChildren<Renderer>(true) : gameObject.GetComponents<Renderer>());
}

/// Can give them an order of its own.
public class UIParticleNew : UI3DParticle
{
    public bool isChangeSortOrder;
    public int iNewSortOrder;

    protected override void FindRenderers(List<Renderer> list)
    {
        base.FindRenderers(list);
        if (!isChangeSortOrder) return;
        foreach (var renderer in list) renderer.sortingOrder = iNewSortOrder;
    }
}
