namespace Client;

/// Holds the place of one material of a renderer among the widgets of a panel.
public abstract class UIParticle_Base : UIWidget
{
    public static readonly int StencilRef = ShaderProperty.Id("_StencilRef"), StencilComps = ShaderProperty.Id("_StencilComp");

    /// Works on the shared material itself, for those who try out effects in the running game.
    [NotAuthored] public bool m_EnableOriginMatMode;

    Renderer? m_renderer;
    Material? m_originMat, m_material;
    int m_matIndex;

    /// Of the material as it was.
    public int OriginRenderQueue { get; private set; }

    public Material? material => m_material.Live;

    public Texture? mainTexture
    {
        get => null;
        set => throw new NotImplementedException($"{GetType().Name} has no mainTexture setter");
    }

    public virtual void Init(Renderer? renderer, bool originMode, int matIndex)
    {
        if (renderer == null || matIndex >= renderer.sharedMaterials.Length) return;
        var shared = renderer.sharedMaterials[matIndex];
        if (shared == null) return;
        if (m_material != null)
        {
            Log.Error("已经初始化过了，请不要重新初始化！");
            return;
        }
        (m_renderer, m_originMat, m_matIndex, m_EnableOriginMatMode) = (renderer, shared, matIndex, originMode);
        OriginRenderQueue = QueueOf(shared);
        m_material = originMode ? shared : renderer.materials[matIndex];
        onDrawCallChanged = OnWidgetDrawCallChangedCall;
    }

    static int QueueOf(Material material) => material.RenderQueue >= 0 ? material.RenderQueue : material.Shader?.Queue ?? 0;

    public virtual void OnWidgetDrawCallChangedCall(UIDrawCall? drawCall)
    {
        if (drawCall is null) return;
        drawCall.DisableMeshRenderer();
        (drawCall.onRenderQueueChanged, drawCall.onRenderQueueDes) = (OnDCRenderQueueChange, OnDCDestroy);
    }

    public virtual void OnDCRenderQueueChange(int rq)
    {
        if (m_material != null) m_material.RenderQueue = rq;
    }

    public virtual void OnDCDestroy() { }

    public virtual void EnableStencilTest(int value, StencilComparison comparison)
    {
        if (m_material == null) return;
        m_material.SetFloat(StencilRef, value);
        m_material.SetFloat(StencilComps, (int)comparison);
    }

    public virtual void DisableStencilTest()
    {
        if (m_material != null) m_material.SetFloat(StencilComps, 0);
    }

    /// Gives the renderer back what it had.
    public virtual void Restore()
    {
        if (m_renderer != null && m_originMat != null && m_matIndex < m_renderer.sharedMaterials.Length) m_renderer.sharedMaterials[m_matIndex] = m_originMat;
        (m_renderer, m_originMat, m_material) = (null, null, null);
        onDrawCallChanged = null;
    }

    public override void OnDestroy() => Restore();
}

/// For particles, which have one material.
public sealed class UIParticle_ParticleSystem : UIParticle_Base;

/// For bodies that bones move: one for each of their materials.
public sealed class UIParticle_Skeleton : UIParticle_Base;

/// For anything else: one for each of its materials.
public sealed class UIParticle_Renderer : UIParticle_Base;

/// By the numbers of the settings in content.
public enum StencilComparison { Disabled = 0, Never, Less, Equal, LessEqual, Greater, NotEqual, GreaterEqual, Always }
