namespace Client;

/// Puts the effects below it between the widgets of their panel. Those whose materials had the same render queue share a
/// depth; higher queues come after them.
public class UIEffectController : Component
{
    /// Proxies of one depth.
    public sealed class DepthList(int depth)
    {
        int m_depth = depth;

        public readonly List<UIParticle_Base> UIParticles = [];

        public int Depth
        {
            get => m_depth;
            set
            {
                m_depth = value;
                ApplyDepth();
            }
        }

        public void ApplyDepth()
        {
            foreach (var particle in UIParticles) particle.depth = m_depth;
        }

        /// Forgets those that are gone.
        public bool CheckParticleExits()
        {
            UIParticles.RemoveAll(static p => p == null);
            return UIParticles.Count > 0;
        }

        public int GetOriginRenderQueue() => UIParticles.Count > 0 && UIParticles[0] != null ? UIParticles[0].OriginRenderQueue : 3000;
    }

    public int Depth;
    public bool EnableStencilTest;
    public int StencilValue;
    public StencilComparison StencilComparison;

    readonly List<DepthList> m_uiParticleList = [];
    readonly List<Renderer> m_renderers = [];
    UIPanel? m_widgetPanel;
    bool m_enableStencilTest, m_isInit;
    int m_stencilValue, m_depth;
    StencilComparison m_stencilComparison;

    public bool HaveInit() => m_isInit;

    public override void OnEnable()
    {
        if (!m_isInit) Init();
        if (Depth != 0 || GetComponent<UIParticle>() is not { } former) return;
        Depth = former.depth;
        Destroy(former);
    }

    public override void OnFrame()
    {
        if (!m_isInit) Init();
        if (m_depth != Depth) RefreshEffectDepth(Depth);
        if ((m_enableStencilTest, m_stencilValue, m_stencilComparison) == (EnableStencilTest, StencilValue, StencilComparison)) return;
        (m_enableStencilTest, m_stencilValue, m_stencilComparison) = (EnableStencilTest, StencilValue, StencilComparison);
        foreach (var group in m_uiParticleList)
            foreach (var particle in group.UIParticles) SetStencil(particle);
    }

    void SetStencil(UIParticle_Base particle)
    {
        if (EnableStencilTest) particle.EnableStencilTest(StencilValue, StencilComparison);
        else particle.DisableStencilTest();
    }

    /// Tried again in each frame until there are a panel and something to put into it.
    public void Init()
    {
        if (GetUIPanelFromParent()) return;
        GetAllRender();
        if (m_renderers.Count == 0) return;
        foreach (var renderer in m_renderers)
        {
            renderer.sortingOrder = m_widgetPanel!.sortingOrder;
            AttachUIParticle(renderer);
        }
        SortUiParticleListByRenderQueue();
        RefreshEffectDepth(Depth);
        m_isInit = true;
    }

    /// True where there is none.
    public bool GetUIPanelFromParent() => (m_widgetPanel = gameObject.GetComponentInParent<UIPanel>()) == null;

    public void GetAllRender()
    {
        m_renderers.Clear();
        GetRenders(transform, m_renderers);
        if (GetComponent<Renderer>() is { } own) m_renderers.Add(own);
    }

    /// Whoever has a controller of his own is left to it.
    public void GetRenders(Transform parent, List<Renderer> list)
    {
        foreach (var child in parent.Children)
        {
            if (child.gameObject.GetComponent<UIEffectController>() is not null) continue;
            GetRenders(child, list);
            if (child.gameObject.GetComponent<Renderer>() is { } renderer && !child.gameObject.GetComponents<IWidget>().Exists(static w => w is not UIParticle_Base)) list.Add(renderer);
        }
    }

    public void AttachUIParticle(Renderer renderer)
    {
        var originMode = PlayerPrefsUtil.GetString("develop_particle_env", "False") == "True";
        if (renderer is ParticleSystem) Attach<UIParticle_ParticleSystem>(renderer, 1, originMode);
        else if (renderer is SkinnedMeshRenderer) Attach<UIParticle_Skeleton>(renderer, renderer.sharedMaterials.Length, originMode);
        else Attach<UIParticle_Renderer>(renderer, renderer.sharedMaterials.Length, originMode);
    }

    void Attach<T>(Renderer renderer, int slots, bool originMode) where T : UIParticle_Base, new()
    {
        var known = renderer.gameObject.GetComponents<T>();
        for (var i = slots; i < known.Count; i++) Destroy(known[i]);
        for (var i = 0; i < slots; i++)
        {
            if (i < known.Count) known[i].Restore();
            var particle = i < known.Count ? known[i] : renderer.gameObject.AddComponent<T>();
            particle.Init(renderer, originMode, i);
            if (EnableStencilTest) SetStencil(particle);
            Join(particle);
        }
    }

    void Join(UIParticle_Base particle)
    {
        var group = m_uiParticleList.Find(g => g.GetOriginRenderQueue() == particle.OriginRenderQueue);
        if (group is null) m_uiParticleList.Add(group = new(Depth));
        group.UIParticles.Add(particle);
        group.ApplyDepth();
    }

    public void SortUiParticleListByRenderQueue()
    {
        if (m_uiParticleList.Count == 0) Log.Error("列表小于0！");
        m_uiParticleList.Sort(static (a, b) => a.GetOriginRenderQueue().CompareTo(b.GetOriginRenderQueue()));
    }

    public void RefreshEffectDepth(int depth)
    {
        m_uiParticleList.RemoveAll(static g => !g.CheckParticleExits());
        for (var i = 0; i < m_uiParticleList.Count; i++) m_uiParticleList[i].Depth = depth + i;
        m_depth = depth;
    }

    public void ClearAllParticle()
    {
        foreach (var group in m_uiParticleList)
            foreach (var particle in group.UIParticles)
                if (particle != null)
                {
                    particle.Restore();
                    Destroy(particle);
                }
        m_uiParticleList.Clear();
    }

    public override void OnDestroy() => ClearAllParticle();
}
